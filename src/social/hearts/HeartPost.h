#pragma once

#include <functional>
#include <memory>
#include <vector>

namespace ServerDatas {
struct Friend;
enum class EMessageType : int;
}  // namespace ServerDatas

// Sends a heart to each of some friends, or asks them for one, and tells the player so with a toast. Hearts also answer
// what these friends have asked for. When it fails, everything is as before, and the player can try again.
namespace HeartPost {

using Friends = std::vector<std::shared_ptr<ServerDatas::Friend>>;
void Send(const Friends& friends, ServerDatas::EMessageType kind, std::function<void(bool isSuccess)> onAnswered);

}  // namespace HeartPost
