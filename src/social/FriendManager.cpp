#include "social/FriendManager.h"

#include "data/model/ServerModel.h"
#include "data/model/records/Friend.h"

FriendManager::Friend FriendManager::GetFriendDataBy(const std::string& userId) {
    return userId.empty() ? nullptr : ServerModel::Instance().friend_set_by_user_id.Get(userId);
}
