#pragma once

#include <atomic>
#include <deque>
#include <memory>
#include <mutex>

#include "Headless.h"
#include "app/StartOptions.h"
#include "data/model/ServerModel.h"
#include "data/model/records/UserInfo.h"
#include "data/statics/Statics.h"
#include "engine/Time.h"
#include "engine/files/Crypto.h"
#include "engine/network/LocalServer.h"
#include "engine/values/Text.h"
#include "server/Server.h"
#include "server/ServerRequestManager.h"
#include "tools/journey/BadNetwork.h"

// The game of user 7, connected to a peer that answers with the bytes a test has lined up, and then with success.
class ScriptedServer : public Headless {
protected:
    ScriptedServer() {
        StartOptions::Given().server = peer.Address("/");
        model.user_info = std::make_shared<ServerDatas::UserInfo>();
        model.user_info->id = "7";
        model._stm = 1.7e12;
        Connect("DEV");
    }
    ~ScriptedServer() override {
        network.Set("ok");  // the peer's thread may wait for it
        StartOptions::Given().server.clear();
    }

    void Connect(const char* deploy) { transport.Initialize(model, deploy); }

    static std::string Reply(const std::string& body, const std::string& type = "application/json", int status = 200) {
        return Text::Format("HTTP/1.1 {0} X\r\nConnection: close\r\n{1}Content-Length: {2}\r\n\r\n{3}", status,
                            type.empty() ? "" : "Content-Type: " + type + "\r\n", int(body.size()), body);
    }
    static std::string Success() { return Reply(R"({"_stm": 1700000000000, "data": {}})"); }
    static std::string Refusal(const std::string& code) {
        return Reply(R"({"data": {"error": {"code": ")" + code + R"(", "msg": "why", "api": "there"}}})");
    }
    void LineUp(std::initializer_list<std::string> replies) {
        const std::lock_guard guard(_lock);
        _replies.insert(_replies.end(), replies);
    }

    static void Rows(const std::string& table, const std::string& rows) {
        const Json content = Json::Object().Set("version", 1).Set("data", Json::Parse("[" + rows + "]"));
        ASSERT_TRUE(Statics::Instance().Parse(Json::Object().Set(table, content)));
    }

    // Notes "a+ " or "a- " in `outcomes`.
    Server::Callback Note(const std::string& name) {
        return [this, name](bool isSuccess) { outcomes += name + (isSuccess ? "+ " : "- "); };
    }
    // Lets time pass while the network keeps answers back.
    void Run(double seconds) {
        for (const double end = Time::real + seconds; Time::real < end; Frames(1)) network.AwaitAnswers();
    }
    bool Drain() {
        return WaitUntil([&] { return !transport.IsWaitingForServerResponse(); }, 2);
    }

    // What the peer has got.
    std::string Paths() const {
        std::string paths;
        for (const auto& request : peer.Requests()) paths += Text::Split(request, ' ')[1] + " ";
        return paths;
    }
    static std::string BodyOf(const std::string& request) { return request.substr(request.find("\r\n\r\n") + 4); }
    static std::string PlainTextOf(const std::string& request) {
        const auto fields = Text::Split(BodyOf(request), '&');
        std::string data = fields.at(0).substr(6);
        for (const auto& [escape, sign] : {std::pair("%2b", "+"), {"%2f", "/"}, {"%3d", "="}})
            data = Text::Replace(data, escape, sign);
        const std::string& key = RequestForm::KeyTable().at(std::stoul(fields.at(1).substr(6)));
        std::string plain = Crypto::FromBase64(data).value();
        for (size_t i = 0; i < plain.size(); ++i) plain[i] ^= key[i % 40];
        return plain;
    }
    // Those of a request, without the two that each begins with.
    std::string ParametersOf(size_t request) const {
        const auto all = Text::Split(PlainTextOf(peer.Requests().at(request)), '&');
        return Text::Join(std::span(all).subspan(2), "&");
    }

private:
    std::string NextReply() {
        network.Meet();
        const std::lock_guard guard(_lock);
        if (_replies.empty()) return Success();
        const std::string reply = _replies.front();
        _replies.pop_front();
        return reply;
    }

    std::mutex _lock;
    std::deque<std::string> _replies;

protected:
    BadNetwork network;  // on the way to the peer
    LocalServer peer{[this](const std::string&) { return NextReply(); }};
    ServerModel& model = ServerModel::Instance();
    Server& server = Server::Instance();
    ServerRequestManager& transport = ServerRequestManager::Instance();
    std::string outcomes;
};
