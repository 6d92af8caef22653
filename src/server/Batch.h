#pragma once

#include <string>

#include "engine/values/Json.h"

namespace ServerDatas {

// A call to the game server that travels with others in one request. Without a path there is nothing to send.
struct Batch {
    std::string api;
    Json args = Json::Object();

    Json PublishToJsonClass() const { return Json::Object().Set("args", args).Set("api", api); }
    operator Json() const { return PublishToJsonClass(); }  // calls.Add(server.item({}, true))
};

// Calls that have acted on the device are empty, and stay here.
inline Json ForServer(const Json& calls) {
    Json sent = Json::Array();
    for (const Json call : calls.Items())
        if (!call["api"].View().empty()) sent.Add(call);
    return sent;
}

}  // namespace ServerDatas
