#pragma once

#include <algorithm>
#include <memory>
#include <string>
#include <vector>

#include "data/model/records/races/GroupMember.h"
#include "engine/values/OrderedMap.h"

namespace EventHelper {

// The group of a race, the best first.
using GroupRanking = std::vector<std::shared_ptr<const ServerDatas::GroupMember>>;

// Where the player stands in it: their place from 1, 0 outside the group, and their points.
struct Standing {
    int rank = 0, points = 0;
};

int RankOfPlayer(const GroupRanking& ranking);

// More points first, then whoever had them earlier.
bool IsAhead(const ServerDatas::GroupMember& one, const ServerDatas::GroupMember& other);

// A group that the server has sent, in that order. Its members may still be changed.
template <class Member>
std::vector<std::shared_ptr<Member>> Ranked(const OrderedMap<std::string, std::shared_ptr<Member>>& group) {
    std::vector<std::shared_ptr<Member>> members;
    for (const auto& [userId, member] : group) members.push_back(member);
    std::ranges::stable_sort(members, [](const auto& one, const auto& other) { return IsAhead(*one, *other); });
    return members;
}
template <class Members> GroupRanking RankingOf(const Members& group) {
    const auto members = Ranked(group);
    return {members.begin(), members.end()};
}

}  // namespace EventHelper
