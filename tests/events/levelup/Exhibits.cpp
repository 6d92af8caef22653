#include "data/model/ServerModel.h"
#include "data/model/UserFlagExtension.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/values/FieldsJson.h"
#include "engine/values/Text.h"
#include "events/levelup/LevelUp.h"
#include "events/levelup/PopupLevelUpIntro.h"
#include "gallery/Exhibit.h"
#include "server/Server.h"
#include "stage/popups/PopupInGameStart.h"

namespace {

using EventHelper::LevelUp;

// A round in which the player has cleared seven stages and opened two boxes.
void OpenRound() {
    const auto round = std::make_shared<ServerStatics::PermanentEvent>();
    FromJson(Json::Parse(R"({"id": 8, "event_id": 8, "subevent_id": 7, "enabled": 1, "market": "google",
        "max_version": "999.0.0", "inc_country": "all", "week_days": "0,1,2,3,4,5,6", "start": "00:00",
        "end": "00:00", "ui_out": "00:00", "checker": "true", "start_date": "2020-01-01"})")
                 .Set("end_date", ServerModel::Instance().serverTime().AddDays(2).ToText()),
             *round);
    Statics::Instance().permanent_event.Set(round->id, round);
    LevelUp::It().PreCheck(false);
    LevelUp::It().SetProgressData(7, 7, false);
    Server& server = Server::Instance();
    server.userflag_update({}, UserFlagExtension::LEVELUP_EVENT_INTRO, "7", false);
    for (const int id : {1, 2})
        server.wreward_reward({}, LevelUp::It().GetCampaignKey(7), id, LevelUp::REWARD_SHEET_NAME, false);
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
