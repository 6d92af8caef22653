#pragma once

#include <functional>
#include <string>

// Messages outside the game: sent by the server or planned by the game. Here the player never sees one.
namespace Notifications {

void FindPushToken(std::function<void(std::string token)> done);  // empty: the server can't reach this device
void Plan(int id, int seconds, std::string title, std::string message);
void Cancel(int id);
void CancelAll();

}  // namespace Notifications
