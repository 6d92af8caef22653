/*
 * Talks to the server as a second device would, through a form, a request and a blocking wait.
 * Call goes the whole way: Form gathers and scrambles the arguments, Post sends them and DataOf
 * unpacks the reply. Batch and Upload are built on Call. LogIn comes first, as it sets the user id
 * and the log index that later calls use.
 */
#include "WireClient.h"

#include "app/StartOptions.h"
#include "engine/files/Compression.h"
#include "engine/files/Crypto.h"
#include "engine/files/Files.h"
#include "engine/network/Http.h"
#include "engine/network/HttpRequest.h"

Json WireClient::LogIn(const std::string& versions) {
    // A player id set beforehand skips the guest account, so a test can log in as a player of its
    // choice.
    if (playerId.empty()) {
        const Json account = Call("vxp/platform", {{"platform", "QOR_GUEST"}, {"platform_id", "guest of " + device}});
        playerId = account["server_platform_info"]["server_pid"].AsText();
    }
    const Json reply = Call("init", {{"v_s", versions}, {"platform_id", playerId}});
    userId = reply["user_info"]["id"].AsText();
    _logIndex = reply["user_attr"]["tie"].AsLong();
    return reply;
}

Json WireClient::Call(const std::string& path, Arguments arguments) {
    return DataOf(Post(path, Form(std::move(arguments))));
}

Json WireClient::Batch(const std::vector<std::pair<std::string, Arguments>>& calls) {
    Json entries = Json::Array();
    for (const auto& [path, arguments] : calls) {
        Json args = Json::Object().Set("user_id", userId);
        for (const auto& [name, value] : arguments) args.Set(name, value);
        entries.Add(Json::Object().Set("args", args).Set("api", "/" + path + "/v1"));
    }
    return Call("batch", {{"batch_list", entries.Write()}});
}

Json WireClient::Upload(const std::string& entries, const std::string& records) {
    // The count moves by two and the number between is sent: after a "tie" of 10 the first upload
    // carries 11 and the next 13.
    const std::string index = std::to_string((_logIndex += 2) - 1);
    return Call("offline/hb/log",
                {{"logs", entries}, {"timestamp", "1"}, {"log_idx", index}, {"heart_tm", "0"}, {"data", records}});
}

std::string WireClient::Form(Arguments arguments) {
    // Shared by all clients, so two forms with the same arguments still differ. To send the same
    // bytes twice, keep one form and post it again.
    static int ticks = 0;
    if (!userId.empty()) arguments.emplace_back("user_id", userId);
    std::string parameters = "dummy=" + std::to_string(++ticks) + "&device_id=" + device;
    for (const auto& [name, value] : arguments) parameters += "&" + name + "=" + Http::Escape(value);
    return Scramble(parameters);
}

std::string WireClient::Scramble(const std::string& parameters) {
    static const Json keys = Json::Parse(Files::ReadContent("settings/RequestKeys.json").value());
    // The checksum picks one of 100 keys, and its index travels along in _t: a remainder of 67
    // gives "v1_67". The table therefore needs 100 entries, none of them empty.
    const int index = static_cast<int>(Crypto::Crc32(parameters) % 100);
    const std::string key = keys[index].AsText();
    std::string scrambled = parameters;
    for (std::size_t i = 0; i < scrambled.size(); ++i) scrambled[i] ^= key[i % key.size()];
    return "_data=" + Http::Escape(Crypto::ToBase64(scrambled)) + "&_t=v1_" + std::to_string(index) +
           "&_c=" + Crypto::Md5Hex(parameters).substr(0, 8) + "&_ca=a";
}

HttpRequest WireClient::Post(const std::string& path, const std::string& form) const {
    // StartOptions is read at each post, so a client without an address of its own follows a
    // restarted server.
    HttpRequest request((address.empty() ? StartOptions::Given().server : address) + path + "/v1", "POST");
    request.SetHeader("X-Custom-Compress", "gzip");
    request.SetBody(form, "application/x-www-form-urlencoded");
    return Finish(std::move(request));
}

HttpRequest WireClient::Finish(HttpRequest request) {
    request.Send();
    while (!request.IsDone()) Http::Poll(0.05);
    return request;
}

Json WireClient::DataOf(const HttpRequest& answer) {
    if (!answer.IsSuccess()) return {};
    const bool isPacked = answer.Header("Content-Type") == "custom/gzip";
    return Json::Parse(isPacked ? Compression::FromGzip(answer.Body()).value_or("") : answer.Body())["data"];
}
