/*
 * Answers loopback connections on a background thread, one at a time. The two constructors that
 * take an answer function wrap it in one that takes a connection, so all of them end in the last
 * constructor, which opens the socket and starts Serve. ReadRequest adds to _requests on that
 * thread while the test may be reading it, so both sides take _lock.
 */
#include "engine/network/LocalServer.h"

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <stdexcept>

std::string LocalServer::ReadRequest(int connection) {
    std::string request;
    std::size_t length = std::string::npos;
    char buffer[65536];
    // The length stays at npos until the blank line after the headers arrives, so a request may
    // come in any number of pieces. With that blank line at 40 and a Content-Length of 5, it
    // becomes 40 + 4 + 5 = 49.
    while (request.size() < length) {
        const ssize_t got = read(connection, buffer, sizeof buffer);
        if (got <= 0) break;
        request.append(buffer, static_cast<std::size_t>(got));
        const std::size_t head = request.find("\r\n\r\n");
        if (head == std::string::npos) continue;
        const std::size_t field = request.find("Content-Length: ");
        length = head + 4 + (field < head ? std::stoul(request.substr(field + 16)) : 0);
    }
    const std::lock_guard lock(_lock);
    return _requests.emplace_back(request);
}

LocalServer::LocalServer(std::function<std::string(const std::string&)> answer)
    : LocalServer([answer](const std::string& request, const Send& send) { send(answer(request)); }) {}

LocalServer::LocalServer(std::function<void(const std::string&, const Send&)> answer)
    : LocalServer([this, answer](int connection) {
          answer(ReadRequest(connection), [connection](std::string_view bytes) {
              while (!bytes.empty()) {
                  const ssize_t sent = send(connection, bytes.data(), bytes.size(), MSG_NOSIGNAL);
                  if (sent <= 0) return;
                  bytes.remove_prefix(static_cast<std::size_t>(sent));
              }
          });
      }) {}

LocalServer::LocalServer(std::function<void(int)> serve) : _serve(std::move(serve)) {
    _socket = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t length = sizeof address;
    // The port in the zeroed address is 0, so the system picks a free one and getsockname reads it
    // back.
    if (bind(_socket, reinterpret_cast<sockaddr*>(&address), length) != 0 || listen(_socket, 16) != 0 ||
        getsockname(_socket, reinterpret_cast<sockaddr*>(&address), &length) != 0)
        throw std::runtime_error("no local server");
    _port = ntohs(address.sin_port);
    _thread = std::thread([this] { Serve(); });
}

LocalServer::~LocalServer() {
    // Set before the shutdown, so that Serve finds it when accept returns. The socket is closed
    // only after the join, because the thread uses it until then.
    _ended = true;
    shutdown(_socket, SHUT_RDWR);
    _thread.join();
    close(_socket);
}

void LocalServer::Serve() {
    while (!_ended) {
        const int connection = accept4(_socket, nullptr, nullptr, SOCK_CLOEXEC);
        if (connection < 0) continue;
        _serve(connection);
        close(connection);
    }
}

std::string LocalServer::Address(const std::string& path) const {
    return "http://127.0.0.1:" + std::to_string(_port) + path;
}

std::vector<std::string> LocalServer::Requests() const {
    const std::lock_guard lock(_lock);
    return _requests;
}
