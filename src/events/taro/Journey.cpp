/*
 * Enters the card event in the event tour during static initialisation. The tour is given two
 * functions: StandingInCards reads the player's progress from ServerModel, and AddCardCalls adds
 * the requests that refresh it.
 */
#include "core/ExtensionMethod.h"
#include "data/model/ServerModel.h"
#include "data/model/records/events/TaroInfo.h"
#include "data/statics/events/PermanentEvent.h"
#include "events/taro/Taro.h"
#include "server/Server.h"
#include "tools/journey/EventTour.h"

using EventHelper::Taro;

// The points are cards that were drawn.
static EventTour::Standing StandingInCards() {
    const ServerModel& model = ServerModel::Instance();
    // Without a record of the event there is no standing, whatever cards the model holds.
    if (!model.taro_info) return {};
    int drawn = 0;
    // Only received cards count: three out of five give 3 points.
    for (const auto& [id, card] : model.taro_card_set) drawn += card->IsReceived();
    return {ExtensionMethod::IntValue(model.taro_info->race_id), drawn, !model.taro_info->taro_final_reward.empty()};
}

static void AddCardCalls(Json& calls) {
    // Rounds in their reward time are asked for too, as their final reward may still be waiting.
    for (const auto& round : Taro::It().RunningOrInRewardTime())
        calls.Add(Server::Instance().taro({}, round->subevent_id, true));
}

[[maybe_unused]] static const bool isToured =
    EventTour::Enter({.event = Taro::EVENT_ID,
                      .name = "Cards",
                      .classes = "Taro",
                      .finalReward = "taro/getfinalreward",
                      .otherRewards = "taro/drawcard",
                      .waysOut = {{"PopupTaro", "BTN_ready BTN_reward BTN_cash BTN_close BTN_TaroCard1 BTN_TaroCard2 "
                                                "BTN_TaroCard3 BTN_TaroCard4 BTN_TaroCard5"}},
                      .standing = StandingInCards,
                      .addCalls = AddCardCalls});
