#pragma once
// HttpTransfer: one request and its answer. It follows no redirect, and ends with its last reference.

#include "ConnectionPool.h"
#include "HttpClient.h"

namespace System {

class HttpTransfer final : public HttpResponse {
public:
    HttpTransfer(Ref<ConnectionPool> pool, HttpRequest request, const QUrl& proxy, qsizetype mostBytes);
    ~HttpTransfer() override;

    bool IsSent() const { return isSent_; }
    Task<> Head() const { return headArrived_.Task(); }
    Task<QByteArray> Body(CancellationToken cancellation) override;
    Task<QByteArray> Read(qint64 count, CancellationToken cancellation) override;

private:
    template <class T>
    void Set(CURLoption option, T value) {
        Curl::EasySetOption(handle_.get(), option, value);
    }
    void SetMethodAndBody();
    void SetHeaders();
    void SetSecurity();

    static int OnNewSocket(void*, curl_socket_t socket, curlsocktype);
    static int BeforeSending(void* transfer, char*, char*, int, int);
    static std::size_t OnHeaderLine(char* data, std::size_t, std::size_t size, void* transfer);
    static std::size_t OnBytes(char* data, std::size_t, std::size_t size, void* transfer);
    void ReadHeaderLine(const QByteArray& line);
    void OnArrival();
    void WakeReader();
    void End(CURLcode result);
    void Fail(std::exception_ptr failure);

    Ref<ConnectionPool> pool_;
    HttpRequest request_; // libcurl reads the body from here
    qsizetype mostBytes_;
    std::unique_ptr<curl_slist, void (*)(curl_slist*)> headerList_;
    std::unique_ptr<CURL, void (*)(CURL*)> handle_;
    char errorText_[CURL_ERROR_SIZE] = {};
    QString refusal_; // why a callback has ended the transfer

    bool isSent_ = false;
    bool hasHead_ = false;
    int headLines_ = 0;
    std::vector<HttpHeader> received_;
    QByteArray body_;
    Completion<> headArrived_;
    Completion<> bodyArrived_;
    std::optional<Completion<>> reader_; // waits for so many bytes of the body:
    qsizetype awaited_ = 0;
    Timer limit_;
};

} // namespace System
