#include "data/model/UserFlagExtension.h"
#include "events/pizza/Pizza.h"
#include "events/pizza/PopupPizzaDron.h"
#include "gallery/Exhibit.h"
#include "gallery/Schedule.h"
#include "server/Server.h"
#include "stage/popups/PopupInGameStart.h"
#include "storage/ELOCAL_DATA_KEY.h"

namespace {

using EventHelper::Pizza;

// A player who has cleared so many stages in a row, and knows the drone.
void Fly(int wins) {
    Schedule::Open(Pizza::EVENT_ID, 7);
    Pizza::It().SetBackupData(7, wins);
    ELOCAL_DATA_KEY::PIZZA_DRON_PREV_WIN_CNT.Set(wins);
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
