/*
 * Enters the team royale in the race tour while static objects are initialised, so nothing has to
 * call it. The popups and buttons are given by name and must match those of the classes.
 */
#include "data/model/records/races/RoyaleInfo.h"
#include "events/royale/DiradAdizuz.h"
#include "events/shared/races/RaceTour.h"

using EventHelper::DiradAdizuz;

[[maybe_unused]] static const bool isToured = EnterRace<DiradAdizuz, &ServerModel::royale_race_info>(
    {.event = DiradAdizuz::EVENT_ID,
     .name = "Royale",
     .classes = "DiradAdizuz",
     .finalReward = "royale/reward",
     .otherRewards = "royale/completeprivatemission",
     .errands = {{"PopupDiradAdizuz", "BTN_sendHeart BTN_go"}, {"PopupDiradAdizuzIntro", "BTN_reward BTN_gameStart"}},
     .asks = "DiradAdizuzIntro",
     .welcome = "PopupDiradAdizuz"});
