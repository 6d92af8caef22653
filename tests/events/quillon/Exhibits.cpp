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
#include "events/quillon/UIBookmarkQuillon.h"
#include "gallery/Exhibit.h"
#include "server/Server.h"
#include "stage/popups/PopupInGameStart.h"

namespace {

using EventHelper::Quillon;

constexpr int ROW = 738;

void OpenRound() {
    const auto round = std::make_shared<ServerStatics::PermanentEvent>();
    FromJson(Json::Parse(R"({"id": 738, "event_id": 38, "subevent_id": 7, "enabled": 1, "market": "google",
        "max_version": "999.0.0", "inc_country": "all", "week_days": "0,1,2,3,4,5,6", "start": "00:00",
        "end": "00:00", "ui_out": "00:00", "checker": "true", "timer_type": 1, "start_date": "2020-01-01"})")
                 .Set("end_date", ServerModel::Instance().serverTime().AddDays(2).AddHours(5).ToText()),
             *round);
    Statics::Instance().permanent_event.Set(ROW, round);
    Quillon::It().PreCheck(false);
}

// The bookmark would hang in the pictures of others.
void CloseRound(const Parameters&) {
    Statics::Instance().permanent_event.Remove(ROW);
    Quillon::It().PreCheck(false);
}

void ShowInfo() {
    OpenRound();
    PopupManager::Instance().Show<PopupQuillon>(nullptr, CloseRound);
}

// The server knows nothing of this round, so the player's state comes after its answer.
void GoToStage(const char* quest, int tier, int goal, int point, int gauge) {
    OpenRound();
    ServerModel& model = ServerModel::Instance();
    Server::Instance().userflag_update({}, UserFlagExtension::QUILLON_TUTORIAL, "1", false);
    PopupInGameStart::GoStage([](bool) {}, {}, {}, true);
    const auto popup = Visitor::AwaitPopup(typeid(PopupInGameStart));
    popup->AddClosedCallback(CloseRound);
    Visitor::Wait(2);

    model.quillon_info = std::make_shared<ServerDatas::QuillonInfo>();
    model.quillon_info->race_id = "7";
    model.quillon_info->gauge = gauge;
    model.quest_info = std::make_shared<ServerDatas::QuestInfo>();
    model.quest_info->id = quest;
    model.quest_info->tier = std::to_string(tier);
    model.quest_info->goal = goal;
    model.quest_info->point = point;
    const auto bookmark = GameObject::FindComponent<UIBookmarkQuillon>();
    bookmark->StartRoutine(bookmark->Co_RefreshInfo(true));
}

const bool hasQuillon = Exhibit::Add(
    ERoom::MAP, {
                    Exhibit::Popup<PopupQuillon>("", ShowInfo).After(8),
                    Exhibit::Popup<PopupQuillonQuestRefresh>(),
                    Exhibit::Popup<PopupInGameStart>("quillon", [] { GoToStage("12", 2, 220, 84, 2); }).After(5),
                    Exhibit::Popup<PopupInGameStart>("quillon_none", [] { GoToStage("0", 1, 0, 0, 0); }).After(2),
                    Exhibit::Popup<PopupInGameStart>("quillon_clear", [] { GoToStage("21", 3, 6, 4, 4); }).After(5),
                    Exhibit::Popup<PopupInGameStart>("quillon_ready", [] { GoToStage("12", 2, 220, 220, 5); }).After(4),
                });

}  // namespace
