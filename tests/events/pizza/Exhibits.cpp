#include "data/model/ServerModel.h"
#include "data/model/UserFlagExtension.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/values/FieldsJson.h"
#include "events/pizza/Pizza.h"
#include "events/pizza/PopupPizzaDron.h"
#include "gallery/Exhibit.h"
#include "server/Server.h"
#include "stage/popups/PopupInGameStart.h"
#include "storage/ELOCAL_DATA_KEY.h"
#include "storage/LocalDataManager.h"

namespace {

using EventHelper::Pizza;

// A player who has cleared so many stages in a row, and knows the drone.
void Fly(int wins) {
    const auto round = std::make_shared<ServerStatics::PermanentEvent>();
    FromJson(Json::Parse(R"({"id": 35, "event_id": 35, "subevent_id": 7, "enabled": 1, "market": "google",
        "max_version": "999.0.0", "inc_country": "all", "week_days": "0,1,2,3,4,5,6", "start": "00:00",
        "end": "00:00", "ui_out": "00:00", "checker": "true", "start_date": "2020-01-01"})")
                 .Set("end_date", ServerModel::Instance().serverTime().AddDays(2).ToText()),
             *round);
    Statics::Instance().permanent_event.Set(round->id, round);
    Pizza::It().PreCheck(false);
    Pizza::It().SetBackupData(7, wins);
    LocalDataManager::Instance().SetUserData<int>(ELOCAL_DATA_KEY::PIZZA_DRON_PREV_WIN_CNT, wins, true);
    Server::Instance().userflag_update({}, UserFlagExtension::PIZZA_DRON_TUTORIAL, "1", false);
}

template <int WINS> void ShowLevels() {
    Fly(WINS);
    Visitor::Show<PopupPizzaDron>();
}

void ShowBookmark() {
    Fly(4);
    PopupInGameStart::GoStage([](bool) {}, {}, {}, true);
}

const bool hasPizza = Exhibit::Add(ERoom::MAP, {
                                                   Exhibit::Popup<PopupPizzaDron>(ShowLevels<2>),
                                                   Exhibit::Popup<PopupPizzaDron>("first", ShowLevels<0>),
                                                   Exhibit::Popup<PopupInGameStart>("pizza", ShowBookmark).After(3),
                                               });

}  // namespace
