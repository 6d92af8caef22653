#include "social/FriendManager.h"

#include <algorithm>

#include "data/model/ServerModel.h"
#include "data/model/records/Friend.h"
#include "engine/values/Text.h"

using ServerDatas::Friend;

namespace {

// Whether the player may send to a friend or ask them, and how long they have to wait otherwise.
struct Action {
    bool (Friend::*isAvailable)() const;
    TimeSpan (Friend::*timeLeft)() const;
};
constexpr Action SEND{&Friend::IsAvailableHeartSend, &Friend::GetTimeSpan_AvailableHeartSend};
constexpr Action REQUEST{&Friend::IsAvailableHeartRequest, &Friend::GetTimeSpan_AvailableHeartRequest};

int Compare(FriendManager::ESortingType order, const Friend& x, const Friend& y) {
    if (order == FriendManager::ESortingType::level) return FriendManager::CompareLevel(x, y);
    if (order == FriendManager::ESortingType::friendly) return FriendManager::CompareFriendlyPoint(x, y);
    return FriendManager::CompareNickName(x, y);
}

void Sort(FriendManager::Friends& friends, FriendManager::ESortingType order, const Action& action) {
    std::ranges::stable_sort(friends, [&](const auto& x, const auto& y) {
        const bool isFirstAvailable = ((*x).*action.isAvailable)(), isOtherAvailable = ((*y).*action.isAvailable)();
        if (isFirstAvailable != isOtherAvailable) return isFirstAvailable;
        return isFirstAvailable ? Compare(order, *x, *y) < 0 : ((*x).*action.timeLeft)() < ((*y).*action.timeLeft)();
    });
}

FriendManager::Friends ListFor(FriendManager::ESortingType order, const Action& action) {
    FriendManager::Friends friends;
    for (const auto& [userId, known] : ServerModel::Instance().friend_set_by_user_id)
        if (!known->platform_id.empty()) friends.push_back(known);
    Sort(friends, order, action);
    return friends;
}

bool BeginsWithHangul(const std::string& name) {
    const char16_t first = Text::UnitAt(name, 0);
    return (first >= 0xAC00 && first <= 0xD7A3) || (first >= 0x3131 && first <= 0x318E);
}

}  // namespace

FriendManager::Friend FriendManager::GetFriendDataBy(const std::string& userId) {
    return userId.empty() ? nullptr : ServerModel::Instance().friend_set_by_user_id.Get(userId);
}

FriendManager::Friends FriendManager::GetHeartSendFriends(ESortingType order) { return ListFor(order, SEND); }
FriendManager::Friends FriendManager::GetHeartRequestFriend(ESortingType order) { return ListFor(order, REQUEST); }
void FriendManager::SortForSending(Friends& friends, ESortingType order) { Sort(friends, order, SEND); }

int FriendManager::CompareNickName(const ServerDatas::Friend& x, const ServerDatas::Friend& y) {
    const std::string first = x.GetNickname(), other = y.GetNickname();
    const int hangul = int(BeginsWithHangul(other)) - int(BeginsWithHangul(first));
    return hangul != 0 ? hangul : Text::ToUpper(first).compare(Text::ToUpper(other));
}

int FriendManager::CompareFriendlyPoint(const ServerDatas::Friend& x, const ServerDatas::Friend& y) {
    return y.GetClosenessPt() - x.GetClosenessPt();
}

int FriendManager::CompareLevel(const ServerDatas::Friend& x, const ServerDatas::Friend& y) {
    if (x.IsHighRanker() && y.IsHighRanker()) return x.GetHighLevelRank() - y.GetHighLevelRank();
    if (x.IsHighRanker() != y.IsHighRanker()) return x.IsHighRanker() ? -1 : 1;
    if (x.HasRoyaleBadge() != y.HasRoyaleBadge()) return x.HasRoyaleBadge() ? -1 : 1;
    return y.GetStageNumber() - x.GetStageNumber();
}
