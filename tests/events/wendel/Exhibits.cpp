#include "data/PermanentEventExtension.h"
#include "events/wendel/PopupWendel.h"
#include "events/wendel/PopupWendelReward.h"
#include "gallery/Exhibit.h"
#include "gallery/Schedule.h"
#include "server/Server.h"

namespace {

void HideWendel() { Server::Instance().wendel_reward({}, false); }

void ShowPantry() {
    HideWendel();
    Visitor::Show<PopupWendel>();
}

void ShowReward() {
    using enum PopupWendelReward::EParam;
    Visitor::Show<PopupWendelReward>({{S_REWARD_ITEM_IDS, "1:0:70,5:0:1,3:3004:1"}, {B_IS_FIND_WENDEL, true}});
}

void ShowBanner() {
    Schedule::Open(PermanentEventExtension::FIND_WENDEL);
    HideWendel();
    Visitor::HangBanners({ServerStatics::EWorldBannerId::BANNER_ID_FIND_WENDEL});
}

const bool hasWendel = Exhibit::Add(ERoom::MAP, {
                                                    Exhibit::Popup<PopupWendel>("greets", ShowPantry).After(1.6),
                                                    Exhibit::Popup<PopupWendel>("tutorial", ShowPantry).After(7),
                                                    Exhibit::Popup<PopupWendelReward>(ShowReward).After(2),
                                                    Exhibit::View("WorldMap_wendel", ShowBanner),
                                                });

}  // namespace
