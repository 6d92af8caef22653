#include "data/model/UserFlagExtension.h"
#include "events/levelup/LevelUp.h"
#include "events/levelup/PopupLevelUpIntro.h"
#include "gallery/Exhibit.h"
#include "gallery/Schedule.h"
#include "server/Server.h"
#include "stage/popups/PopupInGameStart.h"

namespace {

using EventHelper::LevelUp;

// A round in which the player has cleared seven stages and opened two boxes.
void OpenRound() {
    Schedule::Open(LevelUp::EVENT_ID, 7);
    LevelUp::It().SetProgressData(7, 7, false);
    Server::Instance().userflag_update({}, UserFlagExtension::LEVELUP_EVENT_INTRO, "7", false);
    for (const int id : {1, 2}) LevelUp::It().ServerAPI_reward(7, id);
}

void ShowGauge() {
    OpenRound();
    PopupInGameStart::GoStage([](bool) {}, {}, {}, true);
}

void ShowBox() {
    ShowGauge();
    Visitor::AwaitPopup(typeid(PopupInGameStart));
    Visitor::Wait(5);
    Visitor::Press("BTN_info");
}

const bool hasLevelUp =
    Exhibit::Add(ERoom::MAP, {
                                 Exhibit::Popup<PopupLevelUpIntro>(),
                                 Exhibit::Popup<PopupInGameStart>("levelup", ShowGauge).After(5),
                                 Exhibit::Popup<PopupInGameStart>("levelup_box", ShowBox).After(0.8),
                             });

}  // namespace
