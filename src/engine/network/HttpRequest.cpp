#include "engine/network/HttpRequest.h"

#include <utility>

#include "engine/network/Http.h"
#include "engine/network/HttpTransfer.h"
#include "engine/values/Text.h"

HttpRequest::HttpRequest() : HttpRequest("") {}

HttpRequest::HttpRequest(std::string address, std::string method) : _transfer(std::make_shared<HttpTransfer>()) {
    _transfer->address = std::move(address);
    _transfer->method = std::move(method);
}

HttpRequest::HttpRequest(std::shared_ptr<HttpTransfer> transfer) : _transfer(std::move(transfer)) {}
HttpRequest::HttpRequest(HttpRequest&& other) noexcept : _transfer(std::move(other._transfer)) {}

HttpRequest& HttpRequest::operator=(HttpRequest&& other) noexcept {
    if (this != &other) {
        Abandon();
        _transfer = std::move(other._transfer);
    }
    return *this;
}

HttpRequest::~HttpRequest() { Abandon(); }

void HttpRequest::SetHeader(std::string name, std::string value) {
    const auto endsLine = [](char c) { return c == '\r' || c == '\n'; };  // or a text could add headers of its own
    std::erase_if(name, endsLine);
    std::erase_if(value, endsLine);
    _transfer->headers.emplace_back(std::move(name), std::move(value));
}

void HttpRequest::SetBody(std::string bytes, std::string contentType) {
    _transfer->body = std::move(bytes);
    _transfer->contentType = std::move(contentType);
}

void HttpRequest::AddField(std::string_view name, std::string_view value) {
    if (!_transfer->body.empty()) _transfer->body += '&';
    _transfer->body += Http::Escape(name) + "=" + Http::Escape(value);
    _transfer->contentType = "application/x-www-form-urlencoded";
}

void HttpRequest::SetTimeLimit(double seconds) { _transfer->timeLimit = seconds; }
void HttpRequest::SetLongestSilence(double seconds) { _transfer->longestSilence = seconds; }
void HttpRequest::SetLargestBody(std::uint64_t bytes) { _transfer->largestBody = bytes; }
void HttpRequest::ResumeFrom(std::uint64_t offset) { _transfer->offset = offset; }
void HttpRequest::OnDone(std::function<void(const HttpRequest&)> callback) { _transfer->onDone = std::move(callback); }

void HttpRequest::Send() {
    if (_transfer->sent) return;
    _transfer->sent = true;
    HttpTransfer::Start(_transfer);
}

void HttpRequest::Abandon() {
    if (_transfer) _transfer->Abandon();
}

bool HttpRequest::IsDone() const { return _transfer->done; }
bool HttpRequest::IsSuccess() const { return _transfer->done && _transfer->error.empty(); }
int HttpRequest::Status() const { return _transfer->status; }
const std::string& HttpRequest::Error() const { return _transfer->error; }
const std::string& HttpRequest::Address() const { return _transfer->address; }

std::optional<std::string> HttpRequest::Header(std::string_view name) const {
    const auto found = _transfer->answerHeaders.find(Text::ToUpper(name));
    return found == _transfer->answerHeaders.end() ? std::nullopt : std::optional(found->second);
}

std::uint64_t HttpRequest::ExpectedBytes() const { return _transfer->ExpectedBytes(); }
std::uint64_t HttpRequest::ReceivedBytes() const { return _transfer->received; }
std::uint64_t HttpRequest::MovedBytes() const { return _transfer->movedBefore + _transfer->moved; }
const std::string& HttpRequest::Body() const { return _transfer->answer; }
std::string HttpRequest::TakeBody() { return std::exchange(_transfer->answer, {}); }
std::string HttpRequest::Text() const { return Text::Repair(_transfer->answer); }
