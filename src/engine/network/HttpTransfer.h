#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/network/HttpRequest.h"

// What a request and the loop that runs it share. Only Http.cpp and HttpRequest.cpp know it.
struct HttpTransfer {
    // The question.
    std::string address;
    std::string method;
    std::vector<std::pair<std::string, std::string>> headers;
    std::string body;
    std::string contentType;
    double timeLimit = 0;
    double longestSilence = 0;
    std::uint64_t offset = 0;
    std::uint64_t largestBody = HttpRequest::LARGEST_TEXT;
    std::function<void(const HttpRequest&)> onDone;

    // The answer.
    int status = 0;
    std::string statusText;
    std::map<std::string, std::string, std::less<>> answerHeaders;  // by upper-case name
    std::string answer;
    std::string error;
    std::uint64_t received = 0;
    std::uint64_t movedBefore = 0;  // bytes moved before the last redirect
    std::uint64_t moved = 0;
    std::uint64_t movedAtLastLook = 0;
    double lastLook = 0, silence = 0;  // by the game's clock, seconds

    bool sent = false;
    bool answered = false;  // to the last byte
    bool ended = false;     // libcurl has finished with it
    bool done = false;      // the main thread has been told
    bool abandoned = false;

    // The connection, while there is one.
    std::shared_ptr<void> loop;
    void* connection = nullptr;
    void* sentHeaders = nullptr;
    int redirects = 0;

    HttpTransfer() = default;
    HttpTransfer(const HttpTransfer&) = delete;
    HttpTransfer& operator=(const HttpTransfer&) = delete;
    ~HttpTransfer() { Disconnect(); }

    static void Start(std::shared_ptr<HttpTransfer> transfer);
    static void Tell(const std::shared_ptr<HttpTransfer>& transfer);  // runs the callback
    std::uint64_t ExpectedBytes() const;
    void CountSilence();
    void Abandon();
    void Disconnect();
};
