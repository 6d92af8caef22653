#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/values/Json.h"

class HttpRequest;

// A device that only speaks the wire form, and none of the game's code: a second player, or the one whom a test of the
// server needs. It talks to the server of the Online fixture. Every call waits for its answer without running a frame.
//
//   WireClient anna("anna");
//   anna.LogIn();
//   EXPECT_EQ(anna.Call("userattr")["user_attr"]["heart"].AsInt(), 5);
class WireClient {
public:
    using Arguments = std::vector<std::pair<std::string, std::string>>;

    explicit WireClient(std::string device) : device(std::move(device)) {}

    std::string device;
    std::string playerId, userId;  // known after LogIn
    std::string address;           // empty: that of the fixture's server

    // These give the reply's "data", or none without a reply. Calls name the user id by themselves.
    Json LogIn(const std::string& versions = R"({"0":0})");  // as a guest, unless there is a player id
    Json Call(const std::string& path, Arguments arguments = {});
    Json Batch(const std::vector<std::pair<std::string, Arguments>>& calls);
    // The next upload of the offline log: Upload("1012:1:0:30:30:0;", R"({"stage_info": {"current_stage": "2"}})")
    Json Upload(const std::string& entries, const std::string& records = "");

    // The steps of Call, for sending the same bytes again or damaged ones.
    std::string Form(Arguments arguments = {});
    HttpRequest Post(const std::string& path, const std::string& form) const;
    static Json DataOf(const HttpRequest& answer);

    static std::string Scramble(const std::string& parameters);  // into a form
    static HttpRequest Finish(HttpRequest request);              // sends it and waits

private:
    std::int64_t _logIndex = 0;
};
