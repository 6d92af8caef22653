#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <mutex>
#include <string>
#include <utility>
#include <vector>

struct MHD_Connection;
struct MHD_Daemon;

namespace Local {

// Speaks HTTP on 127.0.0.1, on a port that the system chooses. The handler runs on the listener's own thread, for one
// request at a time. This is the only code that knows the HTTP library.
//
// Everybody on this machine can reach the port. So all paths begin with a secret: whoever doesn't know it gets status
// 404, and nobody keeps their body. Of connections that haven't named it, only the newest stay open.
class HttpListener {
public:
    static constexpr std::size_t LARGEST_BODY = 4 << 20;  // bytes; more is answered with status 413
    static constexpr std::size_t LARGEST_PICTURES = 32 << 20;
    static constexpr unsigned MOST_CONNECTIONS = 128;  // each takes one of the files that the game may open
    static constexpr std::size_t MOST_STRANGERS = 64;  // among them
    static constexpr unsigned IDLE_SECONDS = 10;       // then a connection is closed

    struct Request {
        std::string method, path, body;  // the path after the secret
        std::string range, compression;  // the headers "Range" and "X-Custom-Compress"
    };

    enum class EDelivery {
        WHOLE,
        CUT,      // the connection ends in the middle of the body
        HANG_UP,  // the connection ends without a byte
        HELD,     // whole, once ReleaseHeld is called
    };

    struct Response {
        int status = 200;
        std::string body = {};
        std::vector<std::pair<std::string, std::string>> headers = {};
        EDelivery delivery = EDelivery::WHOLE;
        std::string file = {};        // its path; it is sent piece by piece, in the place of the body
        std::uint64_t fileStart = 0;  // the bytes before it are left out
    };

    // The secret is a folder: "/secret/". One path may take pictures. Throws when it can't listen.
    HttpListener(std::string secret, std::string pathOfPictures, std::function<Response(const Request&)> handler);
    ~HttpListener();
    HttpListener(const HttpListener&) = delete;

    int Port() const;
    void ReleaseHeld();

private:
    friend struct Exchange;
    bool Hold(MHD_Connection* connection);  // false while the listener ends
    void MeetStranger(MHD_Connection* connection);

    const std::string _secret, _pathOfPictures;
    const std::function<Response(const Request&)> _handler;
    std::mutex _lock;       // guards the two fields below
    std::mutex _answering;  // so that a release also finds the request that is about to be held
    std::vector<MHD_Connection*> _held;
    std::vector<MHD_Connection*> _strangers;  // the oldest first; only for the listener's thread
    bool _isEnding = false;
    MHD_Daemon* _daemon = nullptr;
};

}  // namespace Local
