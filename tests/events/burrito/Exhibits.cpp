#include "data/model/ServerModel.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/values/FieldsJson.h"
#include "events/burrito/Burrito.h"
#include "gallery/Exhibit.h"
#include "stage/popups/PopupInGameStart.h"
#include "world/hud/bookmarks/UIBookmark.h"

namespace {

using EventHelper::Burrito;

// A player without a team, who is far enough to join one.
void ShowBookmark() {
    const auto round = std::make_shared<ServerStatics::PermanentEvent>();
    FromJson(Json::Parse(R"({"id": 736, "event_id": 736, "subevent_id": 7, "enabled": 1, "market": "google",
        "max_version": "999.0.0", "inc_country": "all", "week_days": "0,1,2,3,4,5,6", "start": "00:00",
        "end": "00:00", "ui_out": "00:00", "checker": "true", "start_date": "2020-01-01"})")
                 .Set("end_date", ServerModel::Instance().serverTime().AddDays(2).ToText()),
             *round);
    Statics::Instance().permanent_event.Set(round->id, round);
    Burrito::It().PreCheck(false);
    PopupInGameStart::GoStage([](bool) {}, {}, {}, true);
    Visitor::AwaitPopup(typeid(PopupInGameStart));
    const auto column = GameObject::FindComponent<UIBookmark>();
    column->AddBookmark(ServerStatics::EBookmarkID::BURRITO);
    column->CheckAllEvent();
}

const bool hasBurrito =
    Exhibit::Add(ERoom::MAP, {Exhibit::Popup<PopupInGameStart>("burrito", ShowBookmark).After(1.5)});

}  // namespace
