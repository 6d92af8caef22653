#include "data/model/ServerModel.h"
#include "data/model/records/events/TaroInfo.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/values/Text.h"
#include "events/taro/PopupTaro.h"
#include "events/taro/Taro.h"
#include "gallery/Exhibit.h"
#include "gallery/Schedule.h"
#include "stage/popups/PopupInGameStart.h"

namespace {

// The player is in the so manieth of five days, and has drawn these cards, the first of them on the first day.
void ReadCards(int day, const std::vector<int>& drawn) {
    ServerModel& model = ServerModel::Instance();
    const DateTime first = model.localServerTime().Date().AddDays(1 - day);
    const auto round = Schedule::Open(EventHelper::Taro::EVENT_ID, 7);
    round->timer_type = 0;
    round->start_date = RoundTime(first);
    round->end_date = round->start_date.AddDays(5).AddSeconds(-1);
    EventHelper::Taro::It().PreCheck(false);

    model.taro_info = std::make_shared<ServerDatas::TaroInfo>();
    model.taro_info->race_id = "7";
    model.taro_card_set.Clear();
    for (int id = 1; id <= 6; ++id) {
        const auto place = std::ranges::find(drawn, id);
        const auto card = std::make_shared<ServerDatas::TaroCard>();
        card->id = id;
        if (place != drawn.end())
            card->received_date = first.AddDays(double(place - drawn.begin())).AddHours(12).ToText();
        card->DecodeFromCustomData({});
        model.taro_card_set.Set(Text::From(id), card);
    }
    EventHelper::Taro::It().CheckTodayCardID();
}

void ShowCards(int day, const std::vector<int>& drawn) {
    ReadCards(day, drawn);
    Visitor::Show<PopupTaro>();
}

void GoToStageWithCard() {
    ReadCards(2, {3, 5});
    PopupInGameStart::GoStage([](bool) {}, {}, {}, true);
}

void ShowTaroBanner() {
    ReadCards(2, {3});
    Visitor::HangBanners({ServerStatics::EWorldBannerId::BANNER_ID_TARO});
}

const bool hasTaro =
    Exhibit::Add(ERoom::MAP, {
                                 Exhibit::Popup<PopupTaro>("",
                                                           [] {
                                                               ShowCards(3, {4, 2});
                                                           })
                                     .After(3),
                                 Exhibit::Popup<PopupTaro>("today",
                                                           [] {
                                                               ShowCards(3, {4, 2, 1});
                                                           })
                                     .After(3),
                                 Exhibit::Popup<PopupTaro>("gift",
                                                           [] {
                                                               ShowCards(5, {4, 2, 1, 3, 5});
                                                           })
                                     .After(3),
                                 Exhibit::Popup<PopupInGameStart>("taro", GoToStageWithCard).After(2.5),
                                 Exhibit::View("WorldMap_taro", ShowTaroBanner),
                             });

}  // namespace
