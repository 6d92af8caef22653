#pragma once

#include <memory>
#include <string>

#include "data/model/ServerModel.h"
#include "data/statics/world/WorldmapBanner.h"
#include "engine/objects/GameObject.h"
#include "world/hud/banners/UIBanner.h"

// What the exhibits of races have in common: the group in which the player has their place, and the banner. The race
// itself is a Schedule::Open of round 7.
namespace ShownRace {

constexpr int ROUND = 7, PLAYERS = 16;

// The first has so many points, and each of the others fewer than the one before.
struct Points {
    int first, step;
};

// Gives the player's entry.
template <class Member>
std::shared_ptr<Member> FillGroup(OrderedMap<std::string, std::shared_ptr<Member>>& group, int playersRank,
                                  std::string Member::*points, Points many) {
    group.Clear();
    std::shared_ptr<Member> mine;
    for (int rank = 1; rank <= PLAYERS; ++rank) {
        const auto member = std::make_shared<Member>();
        member->race_id = std::to_string(ROUND);
        member->user_id = rank == playersRank ? ServerModel::Instance().user_id() : std::to_string(rank);
        (*member).*points = std::to_string(many.first - (rank - 1) * many.step);
        member->updated = "2026-01-05 10:00:00";
        group.Set(member->user_id, member);
        if (rank == playersRank) mine = member;
    }
    return mine;
}

inline void HangBanner(ServerStatics::EWorldBannerId banner) {
    const auto banners = GameObject::FindComponent<UIBanner>();
    banners->RemoveBanner(banner);
    banners->AddBanner(banner);
}

}  // namespace ShownRace
