#pragma once

#include <optional>

#include "data/statics/Setting.h"
#include "data/statics/world/Bookmark.h"
#include "data/statics/world/WorldmapBanner.h"

namespace EventHelper {

enum class E_EventCategory { Unclassified, CommonCompetition, Offer, SkinCollection, SeasonOffer };

// What a player is told when they are overtaken in a ranking: the column "type" of the table push_msg.
enum class OverRankPush {
    None,
    Punch_Other,
    Punch_Top,
    Taco_Other,
    Taco_Top,
    Hero_Other,
    Hero_Top,
    Royale_Heart,
    Royale_Top,
    Royale_Team_Other,
    Royale_Team_Top,
    Coffee_Other = 14,
    Coffee_Top,
};

// What tells one live event from another before any of its code runs. Where it needs code, there is a hook
// (EventHooks.h).
struct EventFacts {
    static constexpr int LAST = 100;

    E_EventCategory category;                      // chooses the stage from which it is open
    const char* bundle;                            // its pictures, in the table assetbundle_url
    std::optional<Setting<int>> rewardHours = {};  // how long its rewards can be collected once a round is over
    OverRankPush defaultPush = OverRankPush::None, topPush = OverRankPush::None;

    // The map looks after it while a round runs, or for as long as its rewards wait: it shows the banner, if there is
    // one. A new event gives its banner and its bookmark numbers of their own, such as EWorldBannerId{29}.
    enum class EOnMap { NEVER, WHILE_IT_RUNS, UNTIL_ITS_REWARDS_END };
    EOnMap onMap = EOnMap::NEVER;
    ServerStatics::EWorldBannerId banner{};
    ServerStatics::EBookmarkID bookmark{};

    const char* stageMusic = nullptr;    // of the stages in which it acts
    const char* friendAtLoss = nullptr;  // the skin of whoever tells of a lost stage, in place of "quenby"

    // Its place among the others where that isn't the one in EventHelper.cpp: as a stage opens, and after that, from
    // the steps between moves to the rewards of the clear. Smaller ones come first.
    int atOpening = LAST, inStage = LAST;

    int RewardTime() const { return rewardHours ? (*rewardHours)() : 0; }
};

}  // namespace EventHelper
