#include "localserver/GameServer.h"

#include <algorithm>
#include <mutex>

#include "engine/files/Compression.h"
#include "engine/files/Crypto.h"
#include "engine/files/Files.h"
#include "engine/values/Text.h"
#include "localserver/Database.h"
#include "localserver/Dispatcher.h"
#include "localserver/Downloads.h"
#include "localserver/HttpListener.h"
#include "localserver/Refusal.h"
#include "localserver/SharedPictures.h"
#include "localserver/Tables.h"

namespace Local {

namespace {

using HttpRequest = HttpListener::Request;
using Response = HttpListener::Response;

constexpr std::string_view DOWNLOAD_FOLDER = "content/", SHARE_SERVICE = "content/share";
constexpr std::size_t SECRET_BYTES = 16;
constexpr std::size_t PACKED_FROM = 4096;  // bytes of a reply
constexpr int PARTIAL_CONTENT = 206, NOT_FOUND = 404, RANGE_NOT_SATISFIABLE = 416;

Response Reply(const Json& data, bool mayBePacked = false) {
    const auto time = static_cast<std::int64_t>(DateTime::UtcNow().UnixMilliseconds());
    const std::string text = Json::Object().Set("_stm", time).Set("data", data).Write();
    if (mayBePacked && text.size() >= PACKED_FROM)
        return {200, Compression::ToGzip(text), {{"Content-Type", "custom/gzip"}}};
    return {200, text, {{"Content-Type", "application/json; charset=utf-8"}}};
}

// Only "bytes=N-" is understood; any other range gets the whole file.
Response FileFrom(const std::string& file, std::string_view range) {
    constexpr std::string_view UNIT = "bytes=";
    const auto size = static_cast<std::int64_t>(Files::Size(file).value());
    const bool isOpenRange = range.starts_with(UNIT) && range.ends_with('-');
    const auto start =
        isOpenRange ? Text::ParseLong(range.substr(UNIT.size(), range.size() - UNIT.size() - 1)) : std::nullopt;
    Response response{.headers = {{"Content-Type", "application/octet-stream"}}, .file = file};
    if (!start || *start < 0) return response;
    if (*start >= size) return {RANGE_NOT_SATISFIABLE, "", {{"Content-Range", Text::Format("bytes */{0}", size)}}};

    response.status = PARTIAL_CONTENT;
    response.fileStart = static_cast<std::uint64_t>(*start);
    response.headers.emplace_back("Content-Range", Text::Format("bytes {0}-{1}/{2}", *start, size - 1, size));
    return response;
}

Response Suffer(const Fault& fault, const std::string& path, const std::function<Response()>& serve) {
    using enum HttpListener::EDelivery;
    const auto deliver = [](Response response, HttpListener::EDelivery delivery) {
        response.delivery = delivery;
        return response;
    };
    switch (fault.kind) {
        case Fault::DROP: return deliver(Reply(Json::Object()), CUT);
        case Fault::GARBAGE:
            return {200, "<html>Welcome to the hotel's network</html>", {{"Content-Type", "text/html"}}};
        case Fault::STATUS: return {fault.code};
        case Fault::ERROR: return Reply(Dispatcher::ErrorReply({fault.code, "a test ordered it", path}));
        case Fault::REJECT: return Reply(Json::Object().Set("success", false).Set("fail_reason", fault.reason));
        case Fault::LOSE_REPLY: return deliver(serve(), CUT);
        case Fault::HANG_UP: return deliver(serve(), HANG_UP);
        case Fault::HOLD: return deliver(serve(), HELD);
    }
    return serve();
}

}  // namespace

class GameServer::Running {
public:
    explicit Running(const Options& options)
        : _tables(_downloads, options.tables),
          _database(options.database, options.isDurable, options.hasPlayers),
          _dispatcher(_database, _tables, options.seed),
          _keepsJournal(options.keepsJournal),
          _misfortune(options.misfortune),
          _sharedPictures(options.pictures),
          listener(_root, std::string(SHARE_SERVICE), [this](const HttpRequest& request) { return Handle(request); }),
          address("http://127.0.0.1:" + std::to_string(listener.Port()) + _root) {}

private:
    Response Handle(const HttpRequest& request) {
        const std::string& path = request.path;
        if (request.method == "POST" && path == SHARE_SERVICE)
            return Serve(path, {}, [&] { return _sharedPictures.Keep(request.body); });
        try {
            if (request.method == "POST") return HandlePost(request, Post::Read(path, request.body, _keys));
        } catch (const BadRequest& bad) {
            return {bad.status};
        }
        if (!path.starts_with(DOWNLOAD_FOLDER) || (request.method != "GET" && request.method != "HEAD"))
            return {NOT_FOUND};
        return Serve(path, {}, [&] {
            const auto file = _downloads.Find(path.substr(DOWNLOAD_FOLDER.size()));
            return file ? FileFrom(*file, request.range) : Response{NOT_FOUND};
        });
    }

    Response HandlePost(const HttpRequest& request, const Post& post) {
        return Serve(post.path, post.arguments, [&] {
            return Reply(_dispatcher.Answer(post, DateTime::UtcNow()), request.compression == "gzip");
        });
    }

    Response Serve(const std::string& path, const Arguments& arguments, const std::function<Response()>& serve) {
        std::unique_lock guard(lock);
        if (_keepsJournal) journal.push_back({path, arguments});
        const auto order = std::ranges::find_if(orders, [&](const auto& order) {
            const std::string& wanted = order.first;
            return wanted.empty() || wanted == path ||
                   (wanted.starts_with(DOWNLOAD_FOLDER) && path.starts_with(wanted));
        });
        std::optional<Fault> fault;
        if (order != orders.end()) {
            fault = order->second;
            orders.erase(order);
        } else if (_misfortune) {
            fault = _misfortune({path, arguments});
        }
        guard.unlock();
        return fault ? Suffer(*fault, path, serve) : serve();
    }

    const std::string _root = "/" + Crypto::ToHex(Crypto::RandomBytes(SECRET_BYTES)) + "/";
    const std::vector<std::string> _keys = Post::LoadKeys();
    const Downloads _downloads;
    const Tables _tables;
    Database _database;
    Dispatcher _dispatcher;
    const bool _keepsJournal;
    const std::function<std::optional<Fault>(const Visit&)> _misfortune;
    const SharedPictures _sharedPictures;

public:
    std::mutex lock;  // guards the two lists, which tests reach from their own thread
    std::vector<std::pair<std::string, Fault>> orders;
    std::vector<Visit> journal;
    HttpListener listener;  // after all that its thread uses, so that it starts last and stops first
    const std::string address;
};

std::vector<std::string> GameServer::Visit::Calls() const {
    std::vector<std::string> calls;
    for (const Json call : Json::Parse(arguments.Get("batch_list")).Items())
        calls.push_back(Post::PathOf(call["api"].View()));
    return calls.empty() ? std::vector{path} : calls;
}

GameServer::GameServer(const Options& options) : _running(std::make_unique<Running>(options)) {}

GameServer::~GameServer() = default;

const std::string& GameServer::Address() const { return _running->address; }

void GameServer::Order(std::string path, Fault fault) {
    const std::lock_guard guard(_running->lock);
    _running->orders.emplace_back(std::move(path), std::move(fault));
}

// A request that is still on its way here must not be held any more either.
void GameServer::ReleaseHeld() {
    {
        const std::lock_guard guard(_running->lock);
        std::erase_if(_running->orders, [](const auto& order) { return order.second.kind == Fault::HOLD; });
    }
    _running->listener.ReleaseHeld();
}

std::vector<GameServer::Visit> GameServer::Journal() const {
    const std::lock_guard guard(_running->lock);
    return _running->journal;
}

}  // namespace Local
