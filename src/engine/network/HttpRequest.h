#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

struct HttpTransfer;

// One request to a server. Set it up, send it, and ask it once a frame, or wait for its callback:
//
//   HttpRequest request(address);
//   request.OnDone([](const HttpRequest& answer) { if (answer.IsSuccess()) Show(answer.Text()); });
//   request.Send();
//
// It goes on while this object lives; destroying or abandoning it ends it without a callback. One that nobody
// keeps is sent with Http::Send. Answers only change between frames.
class HttpRequest {
public:
    static constexpr std::uint64_t LARGEST_TEXT = 4 << 20;   // bytes; the limit unless another one is set
    static constexpr std::uint64_t LARGEST_FILE = 64 << 20;  // for bundles and films

    HttpRequest();  // an empty request, which never completes
    explicit HttpRequest(std::string address, std::string method = "GET");
    HttpRequest(HttpRequest&&) noexcept;
    HttpRequest& operator=(HttpRequest&&) noexcept;
    ~HttpRequest();

    void SetHeader(std::string name, std::string value);
    void SetBody(std::string bytes, std::string contentType = "application/octet-stream");
    void AddField(std::string_view name, std::string_view value);   // a form, sent in this order
    void SetTimeLimit(double seconds);                              // for the whole request; none by default
    void SetLongestSilence(double seconds);                         // without a byte in either direction; it fails then
    void SetLargestBody(std::uint64_t bytes);                       // a longer answer fails
    void ResumeFrom(std::uint64_t offset);                          // asks only for the bytes from there on
    void OnDone(std::function<void(const HttpRequest&)> callback);  // runs once, in a later frame

    void Send();
    void Abandon();

    bool IsDone() const;
    bool IsSuccess() const;            // done with a status of 200 to 299
    int Status() const;                // 0 until there is an answer, and when there was none
    const std::string& Error() const;  // empty unless it failed; names the status

    const std::string& Address() const;
    // A header of the answer by its name, in any letter case; there as soon as it has come.
    std::optional<std::string> Header(std::string_view name) const;
    std::uint64_t ExpectedBytes() const;  // length of the body as the server gave it, 0 when it didn't
    std::uint64_t ReceivedBytes() const;  // of the body
    std::uint64_t MovedBytes() const;     // sent and received; changes whenever anything moves

    const std::string& Body() const;  // also of a failed answer
    std::string TakeBody();           // without a copy; Body is empty then
    std::string Text() const;         // the body as UTF-8; invalid bytes become U+FFFD

private:
    friend struct HttpTransfer;
    explicit HttpRequest(std::shared_ptr<HttpTransfer> transfer);
    std::shared_ptr<HttpTransfer> _transfer;
};
