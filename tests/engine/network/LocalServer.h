#pragma once

#include <atomic>
#include <functional>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

// A server on this machine that answers each connection with what the test gives for its request, then closes it.
//
//   LocalServer server([](const std::string& request) { return "HTTP/1.1 200 OK\r\n\r\nhello"; });
//   HttpRequest request(server.Address("/a"));
class LocalServer {
public:
    // What `send` gets goes out at once, so that an answer can come in pieces.
    using Send = std::function<void(const std::string& bytes)>;

    explicit LocalServer(std::function<std::string(const std::string& request)> answer);
    explicit LocalServer(std::function<void(const std::string& request, const Send& send)> answer);
    explicit LocalServer(std::function<void(int connection)> serve);  // speaks for itself
    ~LocalServer();

    std::string Address(const std::string& path) const;
    int Port() const { return _port; }
    std::vector<std::string> Requests() const;

private:
    void Serve();
    std::string ReadRequest(int connection);

    std::function<void(int)> _serve;
    int _socket = -1;
    int _port = 0;
    std::atomic<bool> _ended = false;
    mutable std::mutex _lock;
    std::vector<std::string> _requests;
    std::thread _thread;
};
