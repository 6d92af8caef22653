#include "data/PermanentEventExtension.h"

#include "data/statics/RowFilter.h"
#include "data/statics/events/PermanentEvent.h"

namespace PermanentEventExtension {

using ServerStatics::PermanentEvent;

static constexpr EnumName EVENT_NAMES[] = {
    {"NONE", NONE},
    {"HOT_TIME_ROULETTE", HOT_TIME_ROULETTE},
    {"SPECIAL_OFFER", SPECIAL_OFFER},
    {"INFINITY_HEART", INFINITY_HEART},
    {"FIND_WENDEL", FIND_WENDEL},
    {"TAMSIN_SUPPORT", TAMSIN_SUPPORT},
    {"LEVELUP_EVENT", LEVELUP_EVENT},
    {"CASH_SHOP_ONE_PLUS_ONE", CASH_SHOP_ONE_PLUS_ONE},
    {"CASH_SHOP_N_PERCENT", CASH_SHOP_N_PERCENT},
    {"HIGH_LEVEL", HIGH_LEVEL},
    {"DAILY_REWARDS", DAILY_REWARDS},
    {"MSG_SPECIAL_OFFER", MSG_SPECIAL_OFFER},
    {"UPDATE_REWARD", UPDATE_REWARD},
    {"SNS_SHARE", SNS_SHARE},
    {"PUNCH", PUNCH},
    {"TACO_RACING", TACO_RACING},
    {"HALLOWEEN", HALLOWEEN},
    {"HERO_EVENT", HERO_EVENT},
    {"CASH_SHOP_PREMIUM_PACK", CASH_SHOP_PREMIUM_PACK},
    {"BRIEF_SPECIAL_OFFER", BRIEF_SPECIAL_OFFER},
    {"GROWTH_PACKAGE", GROWTH_PACKAGE},
    {"CHRISTMAS_EVENT", CHRISTMAS_EVENT},
    {"INFINITY_ZUDAVU", INFINITY_ZUDAVU},
    {"INFINITY_SKUNK", INFINITY_SKUNK},
    {"INFINITY_CLEANER", INFINITY_CLEANER},
    {"LAZER_ROYALE", LAZER_ROYALE},
    {"VALENTINE_EVENT", VALENTINE_EVENT},
    {"EVERYONE_TUBE_EVENT", EVERYONE_TUBE_EVENT},
    {"AD_FERROW", AD_FERROW},
    {"SPRING_EVENT", SPRING_EVENT},
    {"PIZZA_DRON", PIZZA_DRON},
    {"WEDDING", WEDDING},
    {"TARO", TARO},
    {"QUILLON_EVENT", QUILLON_EVENT},
    {"INFINITY_FERROW", INFINITY_FERROW},
    {"COFFEE_EVENT", COFFEE_EVENT},
    {"COFFEE_EVENT_HOTTIME", COFFEE_EVENT_HOTTIME},
    {"SEASON_OFFER", SEASON_OFFER},
    {"INFINITY_SEASONAL_DECO_DOUBLE_EVENT", INFINITY_SEASONAL_DECO_DOUBLE_EVENT},
    {"SUMMER_19", SUMMER_19},
    {"HALLOWEEN_19", HALLOWEEN_19},
    {"TEAM_BURRITO", TEAM_BURRITO},
    {"COMMUNITY", COMMUNITY},
};

EnumNames NamesOf(EEventId) { return EVENT_NAMES; }

Runs GetEnableList(const Schedule& schedule, int eventId, int endHourOffset) {
    return RowFilter::Where(
        schedule, [&](const PermanentEvent& run) { return run.event_id == eventId && run.IsEnabled(endHourOffset); });
}

Runs GetEnableListForUI(const Schedule& schedule, int eventId) {
    return RowFilter::Where(schedule,
                            [&](const PermanentEvent& run) { return run.event_id == eventId && run.IsUIEnabled(); });
}

Runs GetCandidateList(const Schedule& schedule, int eventId) {
    return RowFilter::Where(schedule, [&](const PermanentEvent& run) {
        return run.event_id == eventId && run.serverTimeLocalOrGmt() < run.start() && run.CheckEnabledDate(0) &&
               run.CheckWeek();
    });
}

Runs GetEnableListBySubEventId(const Schedule& schedule, int subeventId) {
    return RowFilter::Where(
        schedule, [&](const PermanentEvent& run) { return run.subevent_id == subeventId && run.IsEnabled(); });
}

std::string GetEventName(const Schedule& schedule, int eventId) {
    const auto first = RowFilter::First(schedule, [&](const PermanentEvent& run) { return run.event_id == eventId; });
    return first ? first->event_name : "EVENT";
}

}  // namespace PermanentEventExtension
