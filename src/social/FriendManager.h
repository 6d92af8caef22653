#pragma once

#include <memory>
#include <string>
#include <vector>

#include "social/PopupHeartBox.h"

namespace ServerDatas {
struct Friend;
}

// The player's friends, as the screens of hearts and messages list them. Those who can be served now come first, then
// those who have to wait, the shortest wait first.
class FriendManager {
public:
    using Friend = std::shared_ptr<ServerDatas::Friend>;
    using Friends = std::vector<Friend>;
    using ESortingType = PopupHeartBox::ESortingType;

    static Friend GetFriendDataBy(const std::string& userId);  // null for somebody who is none
    static Friends GetHeartSendFriends(ESortingType inSortingType);
    static Friends GetHeartRequestFriend(ESortingType inSortingType);
    static void SortForSending(Friends& friends, ESortingType inSortingType);

    // Below 0 when x comes first, above 0 when y does.
    static int CompareNickName(const ServerDatas::Friend& x, const ServerDatas::Friend& y);  // Hangul before the others
    static int CompareFriendlyPoint(const ServerDatas::Friend& x, const ServerDatas::Friend& y);
    static int CompareLevel(const ServerDatas::Friend& x, const ServerDatas::Friend& y);
};
