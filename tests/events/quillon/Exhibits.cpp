#include "data/model/ServerModel.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/events/QuestInfo.h"
#include "data/model/records/events/QuillonInfo.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/values/FieldsJson.h"
#include "events/quillon/PopupQuillon.h"
#include "events/quillon/PopupQuillonQuestRefresh.h"
#include "events/quillon/Quillon.h"
#include "gallery/Exhibit.h"
#include "server/Server.h"
#include "stage/popups/PopupInGameStart.h"

namespace {

using EventHelper::Quillon;

void OpenRound() {
    const auto round = std::make_shared<ServerStatics::PermanentEvent>();
    FromJson(Json::Parse(R"({"id": 38, "event_id": 38, "subevent_id": 7, "enabled": 1, "market": "google",
        "max_version": "999.0.0", "inc_country": "all", "week_days": "0,1,2,3,4,5,6", "start": "00:00",
        "end": "00:00", "ui_out": "00:00", "checker": "true", "start_date": "2020-01-01", "end_date": "2090-01-01"})"),
             *round);
    Statics::Instance().permanent_event.Set(round->id, round);
    Quillon::It().PreCheck(false);
}

void ShowInfo() {
    OpenRound();
    Visitor::Show<PopupQuillon>();
}

void GoToStage(const char* quest, int tier, int goal, int point, int gauge) {
    OpenRound();
    ServerModel& model = ServerModel::Instance();
    model.quillon_info = std::make_shared<ServerDatas::QuillonInfo>();
    model.quillon_info->race_id = "7";
    model.quillon_info->gauge = gauge;
    model.quest_info = std::make_shared<ServerDatas::QuestInfo>();
    model.quest_info->id = quest;
    model.quest_info->tier = std::to_string(tier);
    model.quest_info->goal = goal;
    model.quest_info->point = point;
    Server::Instance().userflag_update({}, UserFlagExtension::QUILLON_TUTORIAL, "1", false);
    PopupInGameStart::GoStage([](bool) {}, {}, {}, true);
}

const bool hasQuillon = Exhibit::Add(
    ERoom::MAP,
    {
        Exhibit::Popup<PopupQuillon>("", ShowInfo).After(8),
        Exhibit::Popup<PopupQuillonQuestRefresh>(),
        Exhibit::Popup<PopupInGameStart>("quillon", [] { GoToStage("12", 2, 220, 84, 2); }).After(5),
        Exhibit::Popup<PopupInGameStart>("quillon_clear", [] { GoToStage("21", 3, 6, 4, 4); }).After(5),
        Exhibit::Popup<PopupInGameStart>("quillon_ready", [] { GoToStage("12", 2, 220, 220, 5); }).After(4),
    });

}  // namespace
