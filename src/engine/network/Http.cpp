#include "engine/network/Http.h"

#include <arpa/inet.h>
#include <curl/curl.h>
#include <ifaddrs.h>

#include <algorithm>
#include <charconv>
#include <chrono>
#include <csignal>
#include <functional>

#include "engine/Guard.h"
#include "engine/SingleValue.h"
#include "engine/Time.h"
#include "engine/files/Crypto.h"
#include "engine/files/Files.h"
#include "engine/network/HttpRequest.h"
#include "engine/network/HttpTransfer.h"
#include "engine/values/Text.h"

namespace {

using TransferPointer = std::shared_ptr<HttpTransfer>;

constexpr int MOST_REDIRECTS = 5;
// When the first address of a name is dead, libcurl tries the next after half of it, and callers wait for 15 seconds.
constexpr long CONNECT_SECONDS = 20;
constexpr long READ_AT_ONCE = 256 * 1024;
// A frame lasts 16 ms; fast downloads may take this much of it.
constexpr std::chrono::milliseconds TIME_PER_FRAME(4);

std::vector<TransferPointer> runningTransfers;
std::vector<HttpRequest> requestsNobodyKeeps;
std::chrono::steady_clock::time_point lastLoss;  // of a request that was left without its whole answer
SingleValue<bool> plainAddressesAllowed{false};

std::shared_ptr<void> OpenLoop() {
    static const std::shared_ptr<void> loop = [] {
        std::signal(SIGPIPE, SIG_IGN);  // a server that hangs up fails its request, not the game
        curl_global_init(CURL_GLOBAL_DEFAULT);
        return std::shared_ptr<void>(curl_multi_init(), [](void* multi) { curl_multi_cleanup(multi); });
    }();
    return loop;
}

// Which addresses are opened

struct HttpAddress {
    std::string scheme;
    std::string host;
};

std::optional<HttpAddress> SplitAddress(const std::string& address) {
    const std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> url(curl_url(), curl_url_cleanup);
    if (curl_url_set(url.get(), CURLUPART_URL, address.c_str(), 0) != CURLUE_OK) return std::nullopt;
    const auto part = [&](CURLUPart which) {
        char* text = nullptr;
        curl_url_get(url.get(), which, &text, 0);
        const std::string copy = text ? text : "";
        curl_free(text);
        return Text::ToLower(copy);
    };
    return HttpAddress{part(CURLUPART_SCHEME), part(CURLUPART_HOST)};
}

std::string EscapedByte(char c) { return "%" + Crypto::ToHex({&c, 1}); }

// Blanks and letters beyond ASCII may stand in an address of the game, but not in one that is sent.
std::string PlainAddress(const std::string& address) {
    std::string plain;
    for (const char c : address)
        if (c > ' ' && c < 0x7f) plain += c;
        else plain += EscapedByte(c);
    return plain;
}

std::string HostOf(const std::string& address) {
    const auto parts = SplitAddress(address);
    return parts ? parts->host : "nobody";
}

bool IsThisMachine(const std::string& host) {
    in_addr number{};
    if (inet_pton(AF_INET, host.c_str(), &number) == 1) return ntohl(number.s_addr) >> 24 == 127;
    return host == "localhost" || host == "[::1]";
}

// Empty when the game may talk to this address. Paths may hold secrets, so they are not named.
std::string WhyNotAllowed(const std::string& address) {
    const auto parts = SplitAddress(address);
    if (!parts || parts->host.empty()) return "This is no address";
    if (parts->scheme == "https") return "";
    if (parts->scheme != "http") return "Addresses that begin with " + parts->scheme + " are not opened";
    if (plainAddressesAllowed || IsThisMachine(parts->host)) return "";
    return "The address of " + parts->host + " is not secure";
}

// The answer

bool IsSuccessStatus(int status) { return status >= 200 && status < 300; }

void EndTransfer(HttpTransfer& transfer, std::string error) {
    transfer.Disconnect();
    transfer.error = std::move(error);
    transfer.ended = true;
}

std::size_t OnHeader(char* bytes, std::size_t, std::size_t count, void* user) {
    auto& transfer = *static_cast<HttpTransfer*>(user);
    const std::string_view line = Text::Trim(std::string_view(bytes, count));
    if (line.starts_with("HTTP/")) {
        transfer.answerHeaders.clear();
        transfer.statusText = line.find(' ') == std::string_view::npos ? "" : line.substr(line.find(' ') + 1);
        transfer.status = 0;
        std::from_chars(transfer.statusText.data(), transfer.statusText.data() + transfer.statusText.size(),
                        transfer.status);
        return count;
    }
    const std::size_t colon = line.find(':');
    if (colon == std::string_view::npos) return count;
    std::string& value = transfer.answerHeaders[Text::ToUpper(Text::Trim(line.substr(0, colon)))];
    if (!value.empty()) value += ", ";
    value += Text::Trim(line.substr(colon + 1));
    return count;
}

std::size_t OnBody(char* bytes, std::size_t, std::size_t count, void* user) {
    auto& transfer = *static_cast<HttpTransfer*>(user);
    transfer.received += count;
    if (transfer.received > transfer.largestBody) return 0;
    if (transfer.answer.empty()) transfer.answer.reserve(std::min(transfer.ExpectedBytes(), transfer.largestBody));
    transfer.answer.append(bytes, count);
    return count;
}

int OnProgress(void* user, curl_off_t, curl_off_t received, curl_off_t, curl_off_t sent) {
    static_cast<HttpTransfer*>(user)->moved = static_cast<std::uint64_t>(received + sent);
    return 0;
}

// From start to end

// By which other machines know this one. It has others in another network.
std::string OwnAddresses() {
    ifaddrs* first = nullptr;
    if (getifaddrs(&first) != 0) return "";
    const std::unique_ptr<ifaddrs, decltype(&freeifaddrs)> all(first, freeifaddrs);
    std::string addresses;
    for (const ifaddrs* one = first; one; one = one->ifa_next) {
        const int family = one->ifa_addr ? one->ifa_addr->sa_family : AF_UNSPEC;
        if (family == AF_INET || family == AF_INET6)
            addresses.append(reinterpret_cast<const char*>(one->ifa_addr),
                             family == AF_INET ? sizeof(sockaddr_in) : sizeof(sockaddr_in6));
    }
    return addresses;
}

// A network that goes takes all connections with it. So none that lay idle when an answer was lost, or when the machine
// was seen to have other addresses, is used again. Whole seconds will do, since an answer isn't missed sooner.
long LongestIdleSeconds() {
    constexpr std::chrono::seconds USUAL(118);  // libcurl's own limit
    static std::string lastAddresses = OwnAddresses();
    std::string addresses = OwnAddresses();
    if (std::exchange(lastAddresses, addresses) != addresses) lastLoss = std::chrono::steady_clock::now();
    const auto sinceLoss = std::chrono::steady_clock::now() - lastLoss;
    return std::min(USUAL, std::chrono::floor<std::chrono::seconds>(sinceLoss)).count();
}

void ConnectTransfer(HttpTransfer& transfer, const std::string& address) {
    transfer.loop = OpenLoop();
    transfer.answered = false;
    CURL* connection = transfer.connection = curl_easy_init();
    curl_easy_setopt(connection, CURLOPT_PRIVATE, &transfer);
    curl_easy_setopt(connection, CURLOPT_URL, address.c_str());
    curl_easy_setopt(connection, CURLOPT_PROTOCOLS_STR, "http,https");
    // With HTTP/2 all requests share one connection, and it stays when one of them is given up, dead or not.
    curl_easy_setopt(connection, CURLOPT_HTTP_VERSION, CURL_HTTP_VERSION_1_1);
    curl_easy_setopt(connection, CURLOPT_NOSIGNAL, 1L);
    // For other hosts this would take the place of the player's own "no_proxy".
    if (IsThisMachine(HostOf(address))) curl_easy_setopt(connection, CURLOPT_NOPROXY, "*");
    curl_easy_setopt(connection, CURLOPT_CONNECTTIMEOUT, CONNECT_SECONDS);
    const long longestIdle = LongestIdleSeconds();
    curl_easy_setopt(connection, CURLOPT_MAXAGE_CONN, longestIdle);
    if (longestIdle == 0) {  // which is no limit from libcurl 8.15 on
        curl_easy_setopt(connection, CURLOPT_FRESH_CONNECT, 1L);
        curl_easy_setopt(connection, CURLOPT_FORBID_REUSE, 1L);  // or they pile up until the server takes no more
    }
    curl_easy_setopt(connection, CURLOPT_QUICK_EXIT, 1L);  // or giving up would wait for a silent name server
    curl_easy_setopt(connection, CURLOPT_BUFFERSIZE, READ_AT_ONCE);
    if (transfer.timeLimit > 0)
        curl_easy_setopt(connection, CURLOPT_TIMEOUT_MS, std::max(1L, static_cast<long>(transfer.timeLimit * 1000)));

    curl_easy_setopt(connection, CURLOPT_HEADERFUNCTION, OnHeader);
    curl_easy_setopt(connection, CURLOPT_HEADERDATA, &transfer);
    curl_easy_setopt(connection, CURLOPT_WRITEFUNCTION, OnBody);
    curl_easy_setopt(connection, CURLOPT_WRITEDATA, &transfer);
    curl_easy_setopt(connection, CURLOPT_XFERINFOFUNCTION, OnProgress);
    curl_easy_setopt(connection, CURLOPT_XFERINFODATA, &transfer);
    curl_easy_setopt(connection, CURLOPT_NOPROGRESS, 0L);

    if (transfer.method == "HEAD") {
        curl_easy_setopt(connection, CURLOPT_NOBODY, 1L);
    } else if (transfer.method != "GET") {
        curl_easy_setopt(connection, CURLOPT_POSTFIELDS, transfer.body.data());
        curl_easy_setopt(connection, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(transfer.body.size()));
        curl_easy_setopt(connection, CURLOPT_CUSTOMREQUEST, transfer.method.c_str());
    }

    curl_slist* headers = curl_slist_append(nullptr, "Expect:");  // or a large body waits a second for an answer
    for (const auto& [name, value] : transfer.headers)            // "name;" is how an empty value is written
        headers = curl_slist_append(headers, (value.empty() ? name + ";" : name + ": " + value).c_str());
    if (!transfer.contentType.empty())
        headers = curl_slist_append(headers, ("Content-Type: " + transfer.contentType).c_str());
    if (transfer.offset > 0)
        headers = curl_slist_append(headers, ("Range: bytes=" + std::to_string(transfer.offset) + "-").c_str());
    transfer.sentHeaders = headers;
    curl_easy_setopt(connection, CURLOPT_HTTPHEADER, headers);

    curl_multi_add_handle(transfer.loop.get(), connection);
}

void ReadBuiltIn(HttpTransfer& transfer) {
    const std::string_view path = std::string_view(transfer.address).substr(sizeof("file://") - 1);
    const std::string below = Files::ContentFolder() + "/";
    auto bytes = path.starts_with(below) ? Files::ReadContent(path.substr(below.size())) : std::nullopt;
    if (!bytes) return EndTransfer(transfer, "There is no built-in file " + transfer.address);

    transfer.status = 200;
    transfer.answerHeaders["CONTENT-LENGTH"] = std::to_string(bytes->size());
    if (transfer.method != "HEAD") {
        if (transfer.offset > 0) bytes->erase(0, static_cast<std::size_t>(transfer.offset));
        transfer.received = transfer.moved = bytes->size();
        transfer.answer = std::move(*bytes);
    }
    EndTransfer(transfer, "");
}

// Goes on at another address of the same host. False when the answer stands as it is.
bool FollowRedirect(HttpTransfer& transfer) {
    char* redirect = nullptr;
    char* current = nullptr;
    curl_easy_getinfo(transfer.connection, CURLINFO_REDIRECT_URL, &redirect);
    curl_easy_getinfo(transfer.connection, CURLINFO_EFFECTIVE_URL, &current);
    if (!redirect || !current || transfer.redirects == MOST_REDIRECTS) return false;
    const std::string next = redirect;
    const auto from = SplitAddress(current), to = SplitAddress(next);
    if (!from || !to || from->host != to->host || (from->scheme == "https" && to->scheme != "https")) return false;
    if (!WhyNotAllowed(next).empty()) return false;

    const bool asksAnew = transfer.status == 303 || (transfer.status <= 302 && transfer.method == "POST");
    if (asksAnew && transfer.method != "HEAD") {
        transfer.method = "GET";
        transfer.body.clear();
        transfer.contentType.clear();
    }
    ++transfer.redirects;
    transfer.Disconnect();
    transfer.movedBefore += transfer.moved;
    transfer.moved = transfer.received = 0;
    transfer.answer.clear();
    ConnectTransfer(transfer, next);
    return true;
}

void OnConnectionEnd(HttpTransfer& transfer, CURLcode result) {
    transfer.answered = result == CURLE_OK;
    if (result != CURLE_OK) {
        if (transfer.received > transfer.largestBody) return EndTransfer(transfer, "The answer is too long");
        return EndTransfer(transfer, curl_easy_strerror(result));
    }
    if (FollowRedirect(transfer)) return;
    if (!IsSuccessStatus(transfer.status)) return EndTransfer(transfer, "The server answered " + transfer.statusText);
    EndTransfer(transfer, "");
}

void MoveBytes(double waitSeconds) {
    CURLM* loop = OpenLoop().get();
    const auto end = std::chrono::steady_clock::now() + TIME_PER_FRAME;
    int wait = static_cast<int>(waitSeconds * 1000);
    for (int ready = 1; ready > 0 && std::chrono::steady_clock::now() < end; wait = 0) {
        int active = 0, left = 0;
        curl_multi_perform(loop, &active);
        while (const CURLMsg* message = curl_multi_info_read(loop, &left)) {
            if (message->msg != CURLMSG_DONE) continue;
            HttpTransfer* transfer = nullptr;
            curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
            OnConnectionEnd(*transfer, message->data.result);
            wait = 0;
        }
        curl_multi_poll(loop, nullptr, 0, wait, &ready);
    }
}

}  // namespace

// A transfer

void HttpTransfer::Start(TransferPointer transfer) {
    runningTransfers.push_back(transfer);
    transfer->lastLook = Time::real;
    if (transfer->address.starts_with("file://")) return;  // read with the next frame
    const std::string address = PlainAddress(transfer->address);
    if (const std::string reason = WhyNotAllowed(address); !reason.empty()) return EndTransfer(*transfer, reason);
    if (Http::onSend) Http::onSend(address);
    ConnectTransfer(*transfer, address);
}

std::uint64_t HttpTransfer::ExpectedBytes() const {
    const auto length = answerHeaders.find("CONTENT-LENGTH");
    std::uint64_t bytes = 0;
    if (length != answerHeaders.end())
        std::from_chars(length->second.data(), length->second.data() + length->second.size(), bytes);
    return bytes;
}

void HttpTransfer::Tell(const TransferPointer& transfer) {
    if (const auto callback = std::exchange(transfer->onDone, nullptr))
        Guarded("the answer of " + HostOf(transfer->address), [&] { callback(HttpRequest(transfer)); });
}

// While the computer sleeps, or a frame takes long, nobody can say that the server is silent.
void HttpTransfer::CountSilence() {
    const double passed = std::min(Time::real - std::exchange(lastLook, Time::real), Time::LONGEST_FRAME);
    const std::uint64_t total = movedBefore + moved;
    silence = std::exchange(movedAtLastLook, total) == total ? silence + passed : 0;
    if (longestSilence > 0 && silence > longestSilence) EndTransfer(*this, "The server has fallen silent");
}

void HttpTransfer::Abandon() {
    onDone = nullptr;
    if (done) return;
    abandoned = true;
    Disconnect();
}

void HttpTransfer::Disconnect() {
    if (!connection) return;
    if (!answered) lastLoss = std::chrono::steady_clock::now();
    curl_multi_remove_handle(loop.get(), connection);
    curl_easy_cleanup(connection);
    curl_slist_free_all(static_cast<curl_slist*>(sentHeaders));
    connection = sentHeaders = nullptr;
}

// All requests

void Http::Send(HttpRequest request) {
    request.Send();
    requestsNobodyKeeps.push_back(std::move(request));
}

void Http::Poll(double waitSeconds) {
    std::erase_if(runningTransfers, [](const TransferPointer& transfer) { return transfer->abandoned; });
    if (runningTransfers.empty()) return;

    for (const TransferPointer& transfer : runningTransfers)
        if (!transfer->ended && !transfer->connection) ReadBuiltIn(*transfer);
    const auto hasEnded = [](const TransferPointer& transfer) { return transfer->ended; };
    MoveBytes(std::any_of(runningTransfers.begin(), runningTransfers.end(), hasEnded) ? 0 : waitSeconds);
    for (const TransferPointer& transfer : runningTransfers)
        if (!transfer->ended) transfer->CountSilence();

    const auto firstEnded =
        std::stable_partition(runningTransfers.begin(), runningTransfers.end(), std::not_fn(hasEnded));
    const std::vector<TransferPointer> ended(firstEnded, runningTransfers.end());
    runningTransfers.erase(firstEnded, runningTransfers.end());
    for (const TransferPointer& transfer : ended) transfer->done = true;
    for (const TransferPointer& transfer : ended) HttpTransfer::Tell(transfer);
    std::erase_if(requestsNobodyKeeps, [](const HttpRequest& request) { return request.IsDone(); });
}

int Http::OpenRequests() {
    return static_cast<int>(std::count_if(runningTransfers.begin(), runningTransfers.end(),
                                          [](const TransferPointer& transfer) { return !transfer->abandoned; }));
}

void Http::Reset() {
    requestsNobodyKeeps.clear();
    for (const TransferPointer& transfer : std::exchange(runningTransfers, {})) transfer->Abandon();
    lastLoss = {};
}

// Addresses and forms

void Http::AllowPlainAddresses(bool allow) { plainAddressesAllowed = allow; }

bool Http::IsSecure(const std::string& address) {
    const auto parts = SplitAddress(PlainAddress(address));
    return parts && (parts->scheme == "https" || (parts->scheme == "http" && IsThisMachine(parts->host)));
}

std::string Http::Escape(std::string_view text) {
    static constexpr std::string_view RESERVED = "@&;:<>=?\"'/\\!#%+$,{}|^[]`";
    std::string escaped;
    for (const char c : text) {
        if (c == ' ') escaped += '+';
        else if (c > 0x20 && c < 0x7f && RESERVED.find(c) == std::string_view::npos) escaped += c;
        else escaped += EscapedByte(c);
    }
    return escaped;
}
