#include "data/statics/Stage.h"
#include "events/high_level/HighLevel.h"
#include "tools/journey/Errands.h"
#include "tools/journey/EventTour.h"

[[maybe_unused]] static const bool isToured =
    EventTour::Enter({.event = EventHelper::HighLevel::EVENT_ID,
                      .name = "Ranking",
                      .classes = "HighLevel",
                      .finalReward = "ranking/getfinalreward",
                      .otherRewards = "ranking/stageclear",
                      .errands = {{Errands::MAP, "BTN_highLevel*"}, {"PopupHighLevel", "BTN_startGame"}},
                      .welcome = "PopupHighLevel",
                      .isOpen = ServerStatics::Stage::IsLastStage});
