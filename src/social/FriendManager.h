#pragma once

#include <memory>
#include <string>
#include <string_view>

namespace ServerDatas {
struct Friend;
}

// The player's friends, as the screens of hearts and messages look for them.
class FriendManager {
public:
    using Friend = std::shared_ptr<ServerDatas::Friend>;

    static Friend GetFriendDataBy(const std::string& userId);  // null for who is none
};
