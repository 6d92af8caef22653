/*
 * Keeps the planned notifications in a list and plays the push service with one token and a set of
 * topics. Nothing here counts the seconds down; a plan stays until it is cancelled or replaced.
 * Push answers, tokens and messages go through TellLater, which posts them to the main thread. The
 * JSON entry point is built on FindPushToken and so shares its delay.
 */
#include "engine/platform/Notifications.h"

#include <set>

#include "engine/Log.h"
#include "engine/MainThread.h"
#include "engine/Single.h"
#include "engine/values/Json.h"
#include "engine/values/Text.h"

namespace {

struct NotificationService {
    std::vector<Notifications::Notification> planned;
    std::string token;
    std::set<std::string> topics;
    Notifications::Receiver onToken, onMessageFrom;
};

NotificationService& TheNotifications() { return Single<NotificationService>(); }

void TellLater(Notifications::Receiver receiver, std::string text) {
    // Receiver and text are fixed now, so a listener replaced before the post runs doesn't get
    // this message; the old one does. An empty receiver is passed over.
    if (receiver) MainThread::Post([receiver = std::move(receiver), text = std::move(text)] { receiver(text); });
}

}  // namespace

void Notifications::Plan(int id, int seconds, std::string title, std::string message) {
    Log::Info(Text::Format("[Notifications] {0} in {1} s: {2} / {3}", id, seconds, title, message));
    // Removing first keeps each id in the list once. Planning id 5 again leaves one entry for it,
    // now at the end.
    Cancel(id);
    TheNotifications().planned.push_back({id, seconds, std::move(title), std::move(message)});
}

void Notifications::Cancel(int id) {
    std::erase_if(TheNotifications().planned, [id](const Notification& planned) { return planned.id == id; });
}

void Notifications::CancelAll() {
    // Logged before clearing, while the count is still there, and not at all for an empty list.
    if (!Planned().empty()) Log::Info(Text::Format("[Notifications] {0} cancelled", int(Planned().size())));
    TheNotifications().planned.clear();
}

const std::vector<Notifications::Notification>& Notifications::Planned() { return TheNotifications().planned; }

void Notifications::ListenToPush(Receiver onToken, Receiver onMessageFrom) {
    NotificationService& service = TheNotifications();
    service.onToken = std::move(onToken);
    service.onMessageFrom = std::move(onMessageFrom);
    // Covers a token given before anyone listened; GivePushToken tells only the listener of its
    // own moment.
    if (!service.token.empty()) TellLater(service.onToken, service.token);
}

void Notifications::FindPushToken(Receiver done) { TellLater(std::move(done), TheNotifications().token); }
void Notifications::Subscribe(const std::string& topic) { TheNotifications().topics.insert(topic); }
void Notifications::Unsubscribe(const std::string& topic) { TheNotifications().topics.erase(topic); }

void Notifications::sendMessageToNative(const std::string& call, Receiver onCompleted, Receiver onError) {
    // The action is parsed at once, and the token is the one known at the call, even if another
    // arrives before the answer.
    FindPushToken([action = Json::Parse(call)["action"].AsText(), onCompleted, onError](const std::string& token) {
        Json answer = Json::Object().Set("action", action);
        const bool asksForToken = action == "GET_FCM_TOKEN";
        // Only the request for a token can fail. Other actions do nothing here and complete with
        // status 0.
        if (asksForToken && token.empty())
            return onError(answer.Set("error", Json::Object().Set("status", -1).Set("msg", "no token")).Write());
        Json result = Json::Object().Set("status", 0);
        if (asksForToken) result.Set("registration_id", token);
        onCompleted(answer.Set("result", result).Write());
    });
}

void Notifications::GivePushToken(const std::string& token) {
    TheNotifications().token = token;
    TellLater(TheNotifications().onToken, token);
}

void Notifications::Push(const std::string& topic) {
    // The subscription is tested now, not at delivery. A push to "news" arrives as "/topics/news".
    if (TheNotifications().topics.contains(topic)) TellLater(TheNotifications().onMessageFrom, "/topics/" + topic);
}
