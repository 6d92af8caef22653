/*
 * Registers two map exhibits of the hot time roulette, the wheel popup and its banner. Both open
 * the event first, for a round that has prizes.
 */
#include "data/PermanentEventExtension.h"
#include "data/statics/Statics.h"
#include "data/statics/rewards/RouletteReward.h"
#include "events/roulette/PopupHotTimeRoulette.h"
#include "gallery/Exhibit.h"
#include "gallery/Schedule.h"
#include "world/hud/banners/UIBanner.h"

namespace {

// Whatever the day and hour, the wheel of a round that the table has.
void OpenHotTime() {
    // Takes the round from the first prize row, so the table must hold at least one; a round
    // without prizes would leave the wheel empty.
    const int round = Statics::Instance().roulette_reward.begin()->value->event_id;
    Schedule::Open(PermanentEventExtension::HOT_TIME_ROULETTE, round);
}

void ShowWheel() {
    OpenHotTime();
    Visitor::Show<PopupHotTimeRoulette>();
}

void ShowBanner() {
    OpenHotTime();
    GameObject::FindComponent<UIBanner>()->AddBanner(ServerStatics::EWorldBannerId::BANNER_ID_ROULETTE);
}

const bool hasRoulette = Exhibit::Add(ERoom::MAP, {
                                                      Exhibit::Popup<PopupHotTimeRoulette>(ShowWheel).After(3),
                                                      Exhibit::View("WorldMap_roulette", ShowBanner),
                                                  });

}  // namespace
