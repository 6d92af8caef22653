#include "core/ExtensionMethod.h"
#include "data/model/ServerModel.h"
#include "data/model/records/races/RoyaleInfo.h"
#include "data/statics/events/PermanentEvent.h"
#include "events/royale/DiradAdizuz.h"
#include "tools/journey/EventTour.h"

using EventHelper::DiradAdizuz;
using ExtensionMethod::IntValue;

static EventTour::Standing StandingInDiradAdizuz() {
    const auto& entry = ServerModel::Instance().royale_race_info;
    return entry ? EventTour::Standing{IntValue(entry->race_id), IntValue(entry->cnt), IntValue(entry->rank) > 0}
                 : EventTour::Standing();
}

static void AddDiradAdizuzCalls(Json& calls) {
    for (const auto& round : DiradAdizuz::It().Get(false, false))
        DiradAdizuz::It().AddStandingCalls(calls, round->subevent_id);
}

[[maybe_unused]] static const bool isToured = EventTour::Enter(
    {.event = DiradAdizuz::EVENT_ID,
     .name = "Royale",
     .classes = "DiradAdizuz",
     .finalReward = "royale/reward",
     .otherRewards = "royale/completeprivatemission",
     .errands = {{"PopupDiradAdizuz", "BTN_sendHeart BTN_go"}, {"PopupDiradAdizuzIntro", "BTN_reward BTN_gameStart"}},
     .asks = "DiradAdizuzIntro",
     .welcome = "PopupDiradAdizuz",
     .standing = StandingInDiradAdizuz,
     .addCalls = AddDiradAdizuzCalls});
