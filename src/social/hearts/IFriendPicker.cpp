#include "social/hearts/IFriendPicker.h"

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
