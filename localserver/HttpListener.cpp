#include "localserver/HttpListener.h"

#include <arpa/inet.h>
#include <microhttpd.h>
#include <sys/socket.h>

#include <algorithm>
#include <fstream>
#include <memory>
#include <optional>
#include <stdexcept>

#include "engine/Log.h"
#include "engine/files/Crypto.h"

namespace Local {

// One request on its way. The library calls Step with the headers, with each piece of the body, and at the end.
struct Exchange {
    using EDelivery = HttpListener::EDelivery;
    static constexpr std::size_t PIECE = 64 << 10;  // bytes of a body that go out at a time

    HttpListener::Request request;
    bool knowsSecret = false, isTooLarge = false;
    std::size_t largestBody = HttpListener::LARGEST_BODY;
    std::optional<HttpListener::Response> response;
    std::ifstream file;        // the response's
    std::uint64_t length = 0;  // of what is sent

    static MHD_Result Step(void* listener, MHD_Connection* connection, const char* path, const char* method,
                           const char*, const char* bytes, std::size_t* count, void** state) {
        auto* exchange = static_cast<Exchange*>(*state);
        if (!exchange) {
            auto begun = Begin(*static_cast<HttpListener*>(listener), connection, path, method);
            if (begun->knowsSecret) std::erase(static_cast<HttpListener*>(listener)->_strangers, connection);
            *state = begun.release();
            return MHD_YES;
        }
        if (*count == 0) return exchange->Answer(*static_cast<HttpListener*>(listener), connection);
        exchange->Receive({bytes, std::exchange(*count, 0)});
        return MHD_YES;
    }

    static std::unique_ptr<Exchange> Begin(const HttpListener& listener, MHD_Connection* connection,
                                           std::string_view path, const char* method) {
        auto begun = std::make_unique<Exchange>();
        const std::string& secret = listener._secret;
        begun->knowsSecret = Crypto::SameSecret(path.substr(0, secret.size()), secret);
        if (begun->knowsSecret)
            begun->request = {method, std::string(path.substr(secret.size())), "", Header(connection, "Range"),
                              Header(connection, "X-Custom-Compress")};
        if (begun->request.path == listener._pathOfPictures) begun->largestBody = HttpListener::LARGEST_PICTURES;
        return begun;
    }

    static void End(void*, MHD_Connection*, void** state, MHD_RequestTerminationCode) {
        std::default_delete<Exchange>()(static_cast<Exchange*>(std::exchange(*state, nullptr)));
    }

    static void OnConnection(void* listener, MHD_Connection* connection, void**, MHD_ConnectionNotificationCode what) {
        if (what == MHD_CONNECTION_NOTIFY_STARTED) static_cast<HttpListener*>(listener)->MeetStranger(connection);
        else std::erase(static_cast<HttpListener*>(listener)->_strangers, connection);
    }

    static std::string Header(MHD_Connection* connection, const char* name) {
        const char* value = MHD_lookup_connection_value(connection, MHD_HEADER_KIND, name);
        return value ? value : "";
    }

    void Receive(std::string_view bytes) {
        if (!knowsSecret) return;
        isTooLarge |= request.body.size() + bytes.size() > largestBody;
        if (!isTooLarge) request.body += bytes;
    }

    MHD_Result Answer(HttpListener& listener, MHD_Connection* connection) {
        if (!response) {
            const std::lock_guard answering(listener._answering);
            response = Handle(listener);
            if (response->delivery == EDelivery::HELD) return listener.Hold(connection) ? MHD_YES : MHD_NO;
        }
        if (response->delivery == EDelivery::HANG_UP) return MHD_NO;

        length = response->body.size();
        if (!response->file.empty()) {
            file.open(response->file, std::ios::binary | std::ios::ate);
            if (!file || std::uint64_t(file.tellg()) < response->fileStart) return MHD_NO;
            length = std::uint64_t(file.tellg()) - response->fileStart;
        }
        MHD_Response* made = MHD_create_response_from_callback(length, PIECE, ReadBody, this, nullptr);
        if (!made) return MHD_NO;
        for (const auto& [name, value] : response->headers) MHD_add_response_header(made, name.c_str(), value.c_str());
        const MHD_Result result = MHD_queue_response(connection, static_cast<unsigned>(response->status), made);
        MHD_destroy_response(made);
        return result;
    }

    HttpListener::Response Handle(HttpListener& listener) const {
        if (!knowsSecret) return {MHD_HTTP_NOT_FOUND};
        if (isTooLarge) return {MHD_HTTP_CONTENT_TOO_LARGE};
        try {
            return listener._handler(request);
        } catch (const std::exception& error) {
            Log::Error("The local server can't answer now: " + std::string(error.what()));
            return {MHD_HTTP_SERVICE_UNAVAILABLE};
        }
    }

    static ssize_t ReadBody(void* state, std::uint64_t start, char* buffer, std::size_t room) {
        Exchange& exchange = *static_cast<Exchange*>(state);
        const HttpListener::Response& response = *exchange.response;
        const std::uint64_t end = exchange.length / (response.delivery == EDelivery::CUT ? 2 : 1);
        if (start >= end) return MHD_CONTENT_READER_END_WITH_ERROR;
        const auto count = static_cast<ssize_t>(std::min<std::uint64_t>(room, end - start));
        if (response.file.empty()) return static_cast<ssize_t>(response.body.copy(buffer, size_t(count), start));
        exchange.file.seekg(static_cast<std::streamoff>(response.fileStart + start));
        return exchange.file.read(buffer, count) ? count : MHD_CONTENT_READER_END_WITH_ERROR;
    }
};

HttpListener::HttpListener(std::string secret, std::string pathOfPictures,
                           std::function<Response(const Request&)> handler)
    : _secret(std::move(secret)), _pathOfPictures(std::move(pathOfPictures)), _handler(std::move(handler)) {
    sockaddr_in loopback{};
    loopback.sin_family = AF_INET;
    loopback.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    _daemon =
        MHD_start_daemon(MHD_USE_AUTO_INTERNAL_THREAD | MHD_ALLOW_SUSPEND_RESUME, 0, nullptr, nullptr, &Exchange::Step,
                         this, MHD_OPTION_SOCK_ADDR, &loopback, MHD_OPTION_NOTIFY_COMPLETED, &Exchange::End, nullptr,
                         MHD_OPTION_CONNECTION_LIMIT, MOST_CONNECTIONS, MHD_OPTION_CONNECTION_TIMEOUT, IDLE_SECONDS,
                         MHD_OPTION_NOTIFY_CONNECTION, &Exchange::OnConnection, this, MHD_OPTION_END);
    if (!_daemon) throw std::runtime_error("no port of 127.0.0.1 can be opened");
}

// The library must not be stopped while it has a suspended connection.
HttpListener::~HttpListener() {
    {
        const std::lock_guard lock(_lock);
        _isEnding = true;
    }
    ReleaseHeld();
    MHD_stop_daemon(_daemon);
}

int HttpListener::Port() const { return MHD_get_daemon_info(_daemon, MHD_DAEMON_INFO_BIND_PORT)->port; }

// The game names the secret as soon as it is connected. So whoever has been silent for longest makes room for it; the
// library closes the connection when it finds it shut.
void HttpListener::MeetStranger(MHD_Connection* connection) {
    _strangers.push_back(connection);
    if (_strangers.size() <= MOST_STRANGERS) return;
    shutdown(MHD_get_connection_info(_strangers.front(), MHD_CONNECTION_INFO_CONNECTION_FD)->connect_fd, SHUT_RDWR);
    _strangers.erase(_strangers.begin());
}

bool HttpListener::Hold(MHD_Connection* connection) {
    const std::lock_guard lock(_lock);
    if (_isEnding) return false;
    MHD_suspend_connection(connection);
    _held.push_back(connection);
    return true;
}

void HttpListener::ReleaseHeld() {
    const std::lock_guard answering(_answering), lock(_lock);
    for (MHD_Connection* connection : std::exchange(_held, {})) MHD_resume_connection(connection);
}

}  // namespace Local
