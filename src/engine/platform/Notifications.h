#pragma once

#include <functional>
#include <string>
#include <vector>

// Messages outside the game: planned by the game or sent by the server. Here the player never sees one: they end in
// the log, and the device has no push token unless a test gives it one.
namespace Notifications {

struct Notification {
    int id;
    int seconds;  // from when it was planned
    std::string title, message;
};

void Plan(int id, int seconds, std::string title, std::string message);  // in the place of one with the same id
void Cancel(int id);
void CancelAll();
const std::vector<Notification>& Planned();

// The push service. Its answers come in a later frame; a token that the device has already comes to each new listener.
using Receiver = std::function<void(const std::string&)>;
void ListenToPush(Receiver onToken, Receiver onMessageFrom);
void FindPushToken(Receiver done);  // empty: the server can't reach this device
void Subscribe(const std::string& topic);
void Unsubscribe(const std::string& topic);

// The maker's own plugin for the same service. A call is a JSON text that names its "action".
void sendMessageToNative(const std::string& call, Receiver onCompleted, Receiver onError);

// What the service does, for tests.
void GivePushToken(const std::string& token);
void Push(const std::string& topic);  // reaches the device if it has subscribed

}  // namespace Notifications
