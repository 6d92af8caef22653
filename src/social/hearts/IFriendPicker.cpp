/*
 * Keeps the set of picked platform ids, through which a popup and its cards agree on who is
 * picked. Selecting and clearing both end in ShowSelection, and PickedFriends turns the ids into
 * records.
 */
#include "social/hearts/IFriendPicker.h"

#include "data/model/ServerModel.h"
#include "engine/Log.h"

static bool IsId(const std::string& pid) {
    if (pid.empty()) Log::Error("[ERROR] pid is null");
    return !pid.empty();
}

bool IFriendPicker::SelectHeartFriend(const std::string& pid, bool select) {
    if (!IsId(pid)) return false;
    if (select) _selectedFriend.insert(pid);
    else _selectedFriend.erase(pid);
    ShowSelection();
    return true;
}

bool IFriendPicker::IsSelectedHeartFriend(const std::string& pid) const {
    return IsId(pid) && _selectedFriend.contains(pid);
}

void IFriendPicker::ClearSelectedHeartFriend() {
    _selectedFriend.clear();
    ShowSelection();
}

std::vector<std::shared_ptr<ServerDatas::Friend>> IFriendPicker::PickedFriends() const {
    std::vector<std::shared_ptr<ServerDatas::Friend>> friends;
    // An id whose friend isn't in the model is skipped, so the result can be shorter than the
    // selection.
    for (const std::string& pid : _selectedFriend)
        if (const auto known = ServerModel::Instance().friend_set.Get(pid)) friends.push_back(known);
    return friends;
}
