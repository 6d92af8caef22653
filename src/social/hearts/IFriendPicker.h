#pragma once

#include <memory>
#include <set>
#include <string>
#include <vector>

#include "engine/objects/Object.h"

namespace ServerDatas {
struct Friend;
}

// A popup in which the player picks friends. It keeps who is picked, and the cards of the friends show it.
class IFriendPicker {
public:
    virtual ~IFriendPicker() = default;

    bool SelectHeartFriend(const std::string& pid, bool select);  // false, and nothing changes, without an id
    bool IsSelectedHeartFriend(const std::string& pid) const;
    void ClearSelectedHeartFriend();

    virtual bool AsksForHearts() const { return false; }                   // else it sends them
    virtual void DiscardRequest(const ServerDatas::Friend& /*asking*/) {}  // the player has said so

protected:
    virtual void ShowSelection() = 0;
    std::vector<std::shared_ptr<ServerDatas::Friend>> PickedFriends() const;
    std::set<std::string> _selectedFriend;  // platform ids
};
