#pragma once
// LocalSessionTest: sessions of one device with a local service. The test sees each request and can cut the
// device off; time stands still unless it moves it. No secret may reach a log: that is looked at after every
// test.

#include "Kest/Sdk/Orchestration/Requests.h"
#include "Kest/Sdk/SdkSession.h"
#include "LocalService/Server/Server.h"
#include "Platform/Testing/Testing.h"

#include <QCoreApplication>
#include <QDeadlineTimer>
#include <QRegularExpression>
#include <QSet>

// The device's way to its network and its disk.
class Outside : public Object, public System::IHttpClient, public System::IFolder {
public:
    explicit Outside(const System::Machine& machine) : http_(machine.Http), folder_(machine.Cache) {}

    static constexpr int NoEnd = std::numeric_limits<int>::max();

    int StepsLeft = NoEnd; // before the program is gone; its last request still arrives
    QStringList Requests;  // their paths
    QStringList Written;   // the names of files
    QStringList Deleted;
    std::optional<Completion<>> MayDelete; // else a deletion waits
    QString Telemetry;                     // all that was sent of it
    QSet<QString> Secrets;                 // all that the service has handed out

    bool IsGone() const { return StepsLeft < 0; }
    int Count(const QString& path) const { return int(Requests.count(path)); }

    Task<Ref<System::HttpResponse>> Send(
        System::HttpRequest request, CancellationToken cancellation, System::Until until
    ) override {
        if (IsGone())
            throw System::NetworkFailure();
        if (request.Url.path().startsWith("/telemetry/"))
            Telemetry += QString::fromUtf8(request.Body);
        Requests += request.Url.path();
        const auto response = co_await http_->Send(request, cancellation, until);
        const QByteArray body = co_await response->Body(cancellation);
        Collect(QString::fromUtf8(body));
        Step();
        co_return response;
    }

    Task<QByteArray> ReadAsync(QString name, CancellationToken cancellation) override {
        Step();
        co_return co_await folder_->ReadAsync(name, cancellation);
    }

    Task<> WriteAsync(QString name, QByteArray content, CancellationToken cancellation) override {
        Step();
        Written += name;
        co_await folder_->WriteAsync(name, content, cancellation);
    }

    Task<bool> DeleteAsync(QString name) override {
        Step();
        if (MayDelete)
            co_await MayDelete->Task();
        const bool existed = co_await folder_->DeleteAsync(name);
        Deleted += name;
        co_return existed;
    }

    Task<QStringList> ListAsync(QString folder) override { return folder_->ListAsync(folder); }
    QString PathOf(const QString& name) const override { return folder_->PathOf(name); }

private:
    void Step() {
        if (StepsLeft != NoEnd && --StepsLeft < 0)
            throw System::NetworkFailure();
    }

    void Collect(const QString& body) {
        static const QRegularExpression secret(
            R"re("(?:access_?token|refresh_?token|id_token|assertion|actionGrant)":"([^"]+)")re",
            QRegularExpression::CaseInsensitiveOption
        );
        for (const auto& found : secret.globalMatch(body))
            Secrets += found.captured(1);
    }

    Ref<System::IHttpClient> http_;
    Ref<System::IFolder> folder_;
};

struct WholeLog : Object, Kest::Sdk::ILogSink {
    void Log(const Ref<Kest::Sdk::LogEvent>& event) override {
        const auto mervo = event.As<Kest::Sdk::MervoLogEvent>();
        QString line = event->Message;
        for (const Json& data :
             {event->ExtraData, mervo && mervo->ServerData ? ToJson(*mervo->ServerData) : Json()})
            if (!data.IsNull())
                line += u' ' + QString::fromUtf8(data.Write());
        Text += line + u'\n';
        if (qEnvironmentVariableIsSet("LOG"))
            std::puts(qPrintable(line));
    }

    QString Text;
};

class LocalSessionTest : public testing::Test {
protected:
    static constexpr char Email[] = "robin@quillon.example";
    static constexpr char Password[] = "lantern-harbour-7";

    LocalSessionTest() { Clock::Freeze(Clock::Now()); }

    ~LocalSessionTest() override { Clock::Thaw(); }

    void TearDown() override {
        const QString text = log_->Text + alerts_.Lines.join(u'\n') + outside_->Telemetry;
        EXPECT_GE(outside_->Secrets.size(), 3);
        outside_->Secrets += {Password, R"("2468")", ApiKey}; // the PIN in quotes: numbers may hold it
        for (const QString& secret : std::as_const(outside_->Secrets))
            EXPECT_FALSE(text.contains(secret)) << secret.toStdString();
    }

    // As the application does when it starts.
    Ref<Kest::Sdk::SdkSession> Create() {
        Kest::Sdk::BootstrapConfiguration bootstrap;
        bootstrap.ClientId = "quillon";
        bootstrap.ClientApiKey = ApiKey;
        bootstrap.Environment = "prod";
        bootstrap.IsDebugEnabled = true;
        Kest::Sdk::ConfigDomains domains;
        domains.Prod = service_->Origin();
        System::Machine machine = machine_;
        machine.Http = outside_;
        machine.Cache = machine.Local = outside_;
        const auto session =
            RunToEnd(Kest::Sdk::SdkSessionFactory::CreateAsync(bootstrap, domains, {}, {}, {}, &machine));
        session->Core.Logger->BaseLogLevel = Kest::Sdk::LogLevel::Trace;
        session->Logging->AddLogSink(log_);
        return session;
    }

    Ref<Kest::Sdk::SdkSession> Start() {
        const auto session = Create();
        RunToEnd(session->InitializeAsync());
        return session;
    }

    // The program is gone, and its device with it as it was: what still runs reaches nothing any more.
    void Kill() {
        outside_->StepsLeft = -1;
        const auto secrets = outside_->Secrets;
        outside_ = New<Outside>(machine_);
        outside_->Secrets = secrets;
    }

    // Whether the work ends by itself: what waits in a circle would keep RunToEnd for ever.
    static bool Ends(const AnyTask& work) {
        for (const QDeadlineTimer limit(10'000); !work.IsCompleted() && !limit.hasExpired();)
            QCoreApplication::processEvents(QEventLoop::AllEvents, 20);
        return work.IsCompleted();
    }

    // As the service's control address takes it: {"where": "token/exchange", "status": 503, "times": 1}
    void AddFault(const QByteArray& fault) {
        service_->Faults.Add(*FromJson<LocalService::Fault>(Json::Parse(fault)));
    }

    static void LogIn(const Ref<Kest::Sdk::SdkSession>& session) {
        using namespace Kest::Sdk::Orchestration;
        const auto input = New<Models::LoginInput>();
        input->Email = Email;
        input->Password = Password;
        RunToEnd(session->Orchestration->QueryAsync(Requests::LoginRequest, input));
    }

    Testing::AlertLog alerts_;
    Ref<LocalService::Server> service_ = New<LocalService::Server>();
    System::Machine machine_ = System::MakeMachine();
    Ref<Outside> outside_ = New<Outside>(machine_);
    Ref<WholeLog> log_ = New<WholeLog>();

private:
    static constexpr char ApiKey[] = "the-client-key";
};
