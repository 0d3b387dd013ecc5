#include "HttpTransfer.h"

#include "Certificates.h"
#include "RequestHeaders.h"

#include <netinet/in.h>
#include <netinet/tcp.h>

namespace System {

static bool ChangesNothing(const QByteArray& method) {
    return method == "GET" || method == "HEAD" || method == "OPTIONS";
}

HttpTransfer::HttpTransfer(
    Ref<ConnectionPool> pool, HttpRequest request, const QUrl& proxy, qsizetype mostBytes
)
    : pool_(std::move(pool)),
      request_(std::move(request)),
      mostBytes_(mostBytes),
      headerList_(nullptr, [](curl_slist* list) { Curl::ListFree(list); }),
      handle_(Curl::EasyInit(), [](CURL* handle) { Curl::EasyCleanup(handle); }) {
    Url = request_.Url;
    Set(CURLOPT_URL, Url.toEncoded().constData());
    Set(CURLOPT_ERRORBUFFER, errorText_);
    Set(CURLOPT_NOSIGNAL, 1L);
    Set(CURLOPT_QUICK_EXIT, 1L); // a cancelled transfer does not wait for its name to be resolved
    Set(CURLOPT_TCP_KEEPALIVE, 1L);
    Set(CURLOPT_SOCKOPTFUNCTION, &OnNewSocket);
    Set(CURLOPT_BUFFERSIZE, 128 * 1024L);
    Set(CURLOPT_PIPEWAIT, long(Url.scheme() == "https")); // rather share a connection of HTTP/2
    Set(CURLOPT_PROXY, proxy.toEncoded().constData());
    Set(CURLOPT_SUPPRESS_CONNECT_HEADERS, 1L);
    Set(CURLOPT_PREREQFUNCTION, &BeforeSending);
    Set(CURLOPT_PREREQDATA, this);
    Set(CURLOPT_HEADERFUNCTION, &OnHeaderLine);
    Set(CURLOPT_HEADERDATA, this);
    Set(CURLOPT_WRITEFUNCTION, &OnBytes);
    Set(CURLOPT_WRITEDATA, this);
    SetMethodAndBody();
    SetHeaders();
    SetSecurity();

    // Settling resumes others, who may drop the last reference: these functions hold one while they run.
    const Weak<HttpTransfer> weak(this);
    pool_->Add(handle_.get(), [weak](std::optional<CURLcode> result) {
        const Ref<HttpTransfer> self = weak.Lock();
        if (self && result)
            self->End(*result);
        else if (self)
            self->OnArrival();
    });
    if (request_.Limit != Forever)
        limit_ = Timer(request_.Limit, [weak] {
            TimeoutFailure late;
            late.IsTransient = true;
            weak.Lock()->Fail(std::make_exception_ptr(late));
        });
}

HttpTransfer::~HttpTransfer() {
    pool_->Remove(handle_.get());
}

Task<QByteArray> HttpTransfer::Body(CancellationToken cancellation) {
    co_await Wait(bodyArrived_.Task(), cancellation);
    co_return body_;
}

Task<QByteArray> HttpTransfer::Read(qint64 count, CancellationToken cancellation) {
    awaited_ = read_ + count;
    while (body_.size() < awaited_ && !bodyArrived_.IsSettled()) {
        const Completion<> enough;
        reader_ = enough;
        co_await Wait(enough.Task(), cancellation);
    }
    if (body_.size() < awaited_) // it has ended, or failed
        co_await Body(cancellation);
    const QByteArray part = body_.mid(read_, count);
    read_ += part.size();
    co_return part;
}

void HttpTransfer::OnArrival() {
    headArrived_.Set();
    WakeReader();
}

void HttpTransfer::WakeReader() {
    if (const auto reader = std::exchange(reader_, {}))
        reader->Set();
}

// ---- The request

void HttpTransfer::SetMethodAndBody() {
    const QByteArray& method = request_.Method;
    if (!std::ranges::all_of(method, [](unsigned char letter) { return std::isalpha(letter); }))
        throw ArgumentFailure("Method", "A method is one word.");
    if (method == "HEAD") {
        Set(CURLOPT_NOBODY, 1L);
    } else if (!request_.Body.isEmpty() || method == "POST" || method == "PUT" || method == "PATCH") {
        Set(CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(request_.Body.size()));
        Set(CURLOPT_POSTFIELDS, request_.Body.constData());
    }
    Set(CURLOPT_CUSTOMREQUEST, method.constData());
}

void HttpTransfer::SetHeaders() {
    const auto add = [this](const QByteArray& line) {
        headerList_.reset(Curl::ListAppend(headerList_.release(), line.constData()));
    };
    for (const auto& [name, value] : HeadersToSend(request_.Headers)) {
        if (name.compare("Cookie", Qt::CaseInsensitive) == 0)
            Set(CURLOPT_COOKIE, value.constData()); // in one header with those that services have set
        else
            add(value.isEmpty() ? name + ';' : name + ": " + value);
    }
    add("Expect:"); // large bodies do not wait for permission
    if (request_.Headers.Value("Content-Type").isNull())
        add("Content-Type:"); // else libcurl calls every body a form
    Set(CURLOPT_HTTPHEADER, headerList_.get());
    Set(CURLOPT_COOKIEFILE, "");           // cookies are kept, in memory
    Set(CURLOPT_USERAGENT, "Mozilla/5.0"); // unless the request has its own
    Set(CURLOPT_ACCEPT_ENCODING, "");      // all that libcurl can unpack
}

// Certificates are checked. The machine's authorities are looked up in their folder one by one: reading the
// file with all of them would hold up the main thread for each new connection.
void HttpTransfer::SetSecurity() {
    Set(CURLOPT_PROTOCOLS_STR, "http,https");
    if (Curl::VersionInfo(CURLVERSION_NOW)->capath)
        Set(CURLOPT_CAINFO, static_cast<const char*>(nullptr));
    if (QByteArray authority = AdditionalAuthority(); !authority.isEmpty()) {
        curl_blob blob{authority.data(), std::size_t(authority.size()), CURL_BLOB_COPY};
        Set(CURLOPT_CAINFO_BLOB, &blob);
    }
}

// When packets vanish, as after a router has got another address, the system would go on trying for a quarter
// of an hour, and all requests to that host with it.
int HttpTransfer::OnNewSocket(void*, curl_socket_t socket, curlsocktype) {
    constexpr int Patience = 10'000; // ms until what is sent must have arrived
    setsockopt(socket, IPPROTO_TCP, TCP_USER_TIMEOUT, &Patience, sizeof Patience);
    return CURL_SOCKOPT_OK;
}

// When a connection that it has kept closes without an answer, libcurl sends the request again. The service
// may have acted on the first.
int HttpTransfer::BeforeSending(void* transfer, char*, char*, int, int) {
    auto& self = *static_cast<HttpTransfer*>(transfer);
    if (!std::exchange(self.isSent_, true) || ChangesNothing(self.request_.Method))
        return CURL_PREREQFUNC_OK;
    self.refusal_ = "The connection closed before the answer.";
    return CURL_PREREQFUNC_ABORT;
}

// ---- The answer

std::size_t HttpTransfer::OnHeaderLine(char* data, std::size_t, std::size_t size, void* transfer) {
    constexpr int MostLines = 1000;
    auto& self = *static_cast<HttpTransfer*>(transfer);
    self.mostBytes_ -= qsizetype(size);
    if (self.mostBytes_ < 0 || ++self.headLines_ > MostLines) {
        self.refusal_ = "The answer's head is too large.";
        return CURL_WRITEFUNC_ERROR;
    }
    if (!self.hasHead_) // later ones are trailers
        self.ReadHeaderLine(QByteArray(data, qsizetype(size)).trimmed());
    return size;
}

void HttpTransfer::ReadHeaderLine(const QByteArray& line) {
    if (line.startsWith("HTTP/")) {
        const QByteArrayList words = line.split(' ');
        Status = words.value(1).toInt();
        Reason = words.mid(2).join(' ');
        received_.clear(); // those of an interim answer
    } else if (const qsizetype colon = line.indexOf(':'); colon > 0) {
        const HttpHeader header{line.left(colon), line.mid(colon + 1).trimmed()};
        if (header.Name.compare("Set-Cookie", Qt::CaseInsensitive) == 0)
            received_.push_back(header);
        else
            JoinHeader(received_, header);
    } else if (line.isEmpty() && Status >= 200) {
        for (const auto& [name, value] : received_)
            Headers.Add(name, value);
        hasHead_ = true;
        pool_->NoteArrival(handle_.get());
    }
}

std::size_t HttpTransfer::OnBytes(char* data, std::size_t, std::size_t size, void* transfer) {
    auto& self = *static_cast<HttpTransfer*>(transfer);
    if (self.body_.size() + qsizetype(size) > self.mostBytes_) {
        self.refusal_ = "The answer is too large.";
        return CURL_WRITEFUNC_ERROR;
    }
    if (self.body_.isEmpty()) { // growing step by step would touch several times as much memory
        constexpr qint64 Most = 16 << 20;
        self.body_.reserve(std::clamp<qint64>(self.Headers.Value("Content-Length").toLongLong(), 0, Most));
    }
    self.body_.append(data, qsizetype(size));
    if (self.reader_ && self.body_.size() >= self.awaited_)
        self.pool_->NoteArrival(self.handle_.get());
    return size;
}

void HttpTransfer::End(CURLcode result) {
    if (result == CURLE_OK && hasHead_) {
        limit_ = {};
        bodyArrived_.Set();
        WakeReader();
        return;
    }
    const char* cause = *errorText_ ? errorText_ : Curl::EasyErrorText(result ? result : CURLE_GOT_NOTHING);
    const QString text = refusal_.isEmpty() ? QString::fromUtf8(cause) : refusal_;
    Fail(
        isSent_ ? std::make_exception_ptr(NetworkFailure(text))
                : std::make_exception_ptr(NotSentFailure(text))
    );
}

void HttpTransfer::Fail(std::exception_ptr failure) {
    limit_ = {};
    pool_->Remove(handle_.get());
    body_.clear();
    for (const Completion<>& arrived : {bodyArrived_, headArrived_}) {
        arrived.Fail(failure);
        if (arrived.IsSettled())
            (void)arrived.Task().Failure(); // Send waits for one of them and tells
    }
    WakeReader();
}

} // namespace System
