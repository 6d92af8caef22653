/*
 * Takes JSON calls, carries them out through Device, Notifications and the log, and posts a JSON
 * answer to one of two receivers. sendMessageToNative first looks for an outcome that a test has
 * set for the action; without one, CarryOut does the work and makes the result. LookAtNetwork
 * sends a message that nobody called for, and needs INITIALIZE to have stored a first status.
 */
#include "engine/platform/NativePlugin.h"

#include <cmath>

#include "engine/Log.h"
#include "engine/MainThread.h"
#include "engine/Single.h"
#include "engine/platform/Device.h"
#include "engine/platform/Notifications.h"
#include "engine/values/DateTime.h"
#include "engine/values/OrderedMap.h"

namespace NativePlugin {

namespace {

struct Plugin {
    Receiver onCompleted, onError;
    OrderedMap<std::string, Json> outcomes;  // whole answers by action; none stays silent
    OrderedMap<std::string, std::string> lastCalls;
    std::optional<std::string> knownNetwork;
};

Plugin& ThePlugin() { return Single<Plugin>(); }

// Builds {"action": ..., "result": {...}}, or the same with "error". Deliver chooses the receiver
// by whether "error" is there.
Json Envelope(const std::string& action, const char* part, const Json& content) {
    return Json::Object().Set("action", action).Set(part, content);
}

void Deliver(const Json& answer) {
    MainThread::Post([text = answer.WriteCompact(), isError = answer.Has("error")] {
        // The receiver is looked up at delivery, so one set after the call still gets the answer.
        // It is copied so that it may call createInstance while it runs.
        if (const Receiver receiver = isError ? ThePlugin().onError : ThePlugin().onCompleted) receiver(text);
    });
}

// The two clocks are read a moment apart, so nine hours may come out as 539.9999 minutes; rounding
// first gives 540 and then 9, where cutting would give 8. Half hours are dropped toward zero: 330
// minutes give 5.
int HoursFromUtc() { return int(std::lround((DateTime::Now() - DateTime::UtcNow()).TotalMinutes())) / 60; }

Json CarryOut(const std::string& action, const Json& call) {
    // An action that matches no branch below does nothing and still answers with status 0.
    Json result = Json::Object().Set("status", 0);
    if (action == "INITIALIZE") {
        // This starts the comparison in LookAtNetwork, which does nothing while no status is
        // known.
        ThePlugin().knownNetwork = getNetworkStatus();
        result.Set("install_referer", "").Set("app_params", "");
        result.Set("country", Device::Country()).Set("timeoffset", HoursFromUtc());
    } else if (action == "GET_LANGUAGE") {
        result.Set("language", Device::Language() + "_" + Device::Country());
    } else if (action == "SHOW_ALERT") {
        Log::Warning(call["title"].AsText() + ": " + call["message"].AsText());
        result.Set("button", 0);
    } else if (action == "LOCAL_NOTIFICATION_ADD") {
        Notifications::Plan(call["alarmId"].AsInt(), call["time"].AsInt(), call["title"].AsText(),
                            call["message"].AsText());
    } else if (action == "LOCAL_NOTIFICATION_CANCEL") {
        Notifications::Cancel(call["alarmId"].AsInt());
    } else if (action == "LOCAL_NOTIFICATION_ALL_CANCEL") {
        Notifications::CancelAll();
    } else if (action == "SET_TEXT_TO_SYSTEM_CLIPBOARD") {
        Device::SetClipboard(call["text"].AsText());
    }
    return result;
}

}  // namespace

void createInstance(Receiver onCompleted, Receiver onError) {
    ThePlugin().onCompleted = std::move(onCompleted);
    ThePlugin().onError = std::move(onError);
}

void sendMessageToNative(const std::string& call) {
    Plugin& plugin = ThePlugin();
    const Json read = Json::Parse(call);
    const std::string action = read["action"].AsText();
    // Recorded before the outcome is chosen, so LastCall also sees calls that are refused or stay
    // silent.
    plugin.lastCalls.Set(action, call);
    // A set outcome replaces the work as well as the answer: a refused LOCAL_NOTIFICATION_ADD
    // plans nothing.
    if (!plugin.outcomes.Has(action)) Deliver(Envelope(action, "result", CarryOut(action, read)));
    else if (const Json answer = plugin.outcomes.Get(action)) Deliver(answer);
}

void LookAtNetwork() {
    auto& known = ThePlugin().knownNetwork;
    const std::string status = getNetworkStatus();
    if (!known || known == status) return;
    // Stored with the message, so going from WIFI to NOT_CONNECTED is told once and later looks
    // stay quiet until the next change.
    known = status;
    Deliver(Envelope("CHANGED_NETWORK_STATUS", "result", Json::Object().Set("status", 0).Set("networkType", status)));
}

std::string getNetworkStatus() { return Device::NetworkStatus(); }

void Refuse(const std::string& action, int code, const std::string& message) {
    const Json error = Json::Object().Set("code", code).Set("message", message);
    ThePlugin().outcomes.Set(action, Envelope(action, "error", error));
}

void StaySilent(const std::string& action) { ThePlugin().outcomes.Set(action, Json()); }

void AnswerWith(const std::string& action, const Json& result) {
    // The result is sent as given; no "status" is added to it, unlike in CarryOut.
    ThePlugin().outcomes.Set(action, Envelope(action, "result", result));
}

void AnswerAsUsual(const std::string& action) { ThePlugin().outcomes.Remove(action); }

std::optional<std::string> LastCall(const std::string& action) {
    const auto& all = ThePlugin().lastCalls;
    return all.Has(action) ? std::optional(all.Get(action)) : std::nullopt;
}

}  // namespace NativePlugin
