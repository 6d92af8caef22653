#pragma once

#include <functional>

// Connects the player's Facebook account from the screens of friends and messages: their age, the sign-in, and a notice
// when it fails.
namespace FacebookConnection {

void Connect(std::function<void()> onConnected);

}  // namespace FacebookConnection
