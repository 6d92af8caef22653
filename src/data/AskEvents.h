#pragma once

#include <string>

#include "core/Hook.h"
#include "engine/objects/Object.h"
#include "engine/objects/Routine.h"

class Json;
class Sprite;
namespace ServerDatas {
struct Batch;
}
namespace ServerStatics {
struct EventMission;
}

// What the floors below ask of the live events, or tell them. Each answer stands beside what it is about, in
// src/events/.
namespace AskEvents {

inline Hook<bool(int eventId)> IsOpen;  // to the player, now

// What the cards of the day do for hearts (Taro)
struct HeartCard {
    bool isKnown;                 // false until the cards were looked at
    bool isTodays, isYesterdays;  // it is the one of hearts
    float factor;                 // of the time in which a heart grows
};
inline Hook<HeartCard()> CardOfHearts;

inline Hook<std::string()> DefaultPlayerName;  // of whoever has not told theirs
inline Hook<Ref<Sprite>()> PictureOfFeast;     // of what is collected in the one that runs; null for none
inline Hook<std::string()> RewardOfGrowth;     // of one card of the growth package, as item ids

inline Hook<int(int eventId)> RunningRound;  // its number; 0 for none

// The missions of an event's world cost its points. False when they are missing, or there was no round to begin in.
inline Hook<bool(int eventId, const ServerStatics::EventMission& mission)> PayForMission;
inline Hook<void(int eventId, const ServerStatics::EventMission& mission)> OnMissionBought;

// Points on their way to the server (StagePoints)
inline Hook<void(Json& calls, const ServerDatas::Batch& call, int season, const std::string& level)> AddLevelOfRanking;
inline Hook<void(const std::string& flag, int round, int points)> AddLatePoints;

// Notifications and adverts, as EventHooks explains them
inline Hook<void()> PlanNotifications;
inline Hook<bool(int eventId)> IsAnnounced;  // also what is no live event
inline Hook<void(int placement)> OnAdvertClosed, OnAdvertSeen;
inline Hook<Routine(int placement, std::string itemIds)> Co_TakeAdvertReward;

}  // namespace AskEvents
