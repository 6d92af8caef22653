#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/values/EnumNames.h"
#include "engine/values/OrderedMap.h"

namespace ServerStatics {
struct PermanentEvent;
}

// The live events by the numbers of their schedule, and which of its rows count now.
namespace PermanentEventExtension {

enum EEventId : int {
    NONE = -1,
    HOT_TIME_ROULETTE = 1,
    SPECIAL_OFFER = 2,
    INFINITY_HEART = 4,
    FIND_WENDEL = 5,
    TAMSIN_SUPPORT = 7,
    LEVELUP_EVENT = 8,
    CASH_SHOP_ONE_PLUS_ONE = 9,
    CASH_SHOP_N_PERCENT = 10,
    HIGH_LEVEL = 13,
    DAILY_REWARDS = 14,
    MSG_SPECIAL_OFFER = 15,
    UPDATE_REWARD = 16,
    SNS_SHARE = 17,
    PUNCH = 18,
    TACO_RACING = 19,
    HALLOWEEN = 20,
    HERO_EVENT = 21,
    CASH_SHOP_PREMIUM_PACK = 23,
    BRIEF_SPECIAL_OFFER = 24,
    GROWTH_PACKAGE = 25,
    CHRISTMAS_EVENT = 26,
    INFINITY_ZUDAVU = 27,
    INFINITY_SKUNK = 28,
    INFINITY_CLEANER = 29,
    LAZER_ROYALE = 30,
    VALENTINE_EVENT = 31,
    EVERYONE_TUBE_EVENT = 32,
    AD_FERROW = 33,
    SPRING_EVENT = 34,
    PIZZA_DRON = 35,
    WEDDING = 36,
    TARO = 37,
    QUILLON_EVENT = 38,
    INFINITY_FERROW = 39,
    COFFEE_EVENT = 40,
    COFFEE_EVENT_HOTTIME = 41,
    SEASON_OFFER = 44,
    INFINITY_SEASONAL_DECO_DOUBLE_EVENT = 45,
    SUMMER_19 = 734,
    HALLOWEEN_19 = 735,
    TEAM_BURRITO = 736,
    COMMUNITY = 100,
};
EnumNames NamesOf(EEventId);  // as scripts name them
inline EEventId ConvertToEventId(int eventId) { return EEventId(eventId); }

using Schedule = OrderedMap<int, std::shared_ptr<ServerStatics::PermanentEvent>>;  // Statics::permanent_event
using Runs = std::vector<std::shared_ptr<ServerStatics::PermanentEvent>>;

Runs GetEnableList(const Schedule& schedule, int eventId, int endHourOffset = 0);  // open now
Runs GetEnableListForUI(const Schedule& schedule, int eventId);                    // may be shown now
Runs GetCandidateList(const Schedule& schedule, int eventId);                      // open later today
Runs GetEnableListBySubEventId(const Schedule& schedule, int subeventId);          // open now, of whatever event
std::string GetEventName(const Schedule& schedule, int eventId);                   // "EVENT" when it has no row

}  // namespace PermanentEventExtension
