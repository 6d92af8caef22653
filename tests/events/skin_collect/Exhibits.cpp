/*
 * Puts the popups and map banners of the seasonal skin events into the gallery, each in a chosen
 * state of play. A Show function first calls Celebrate to open the event and set its points, then
 * adds owned looks or taken rewards where the scene needs them, and opens the popup last. All of
 * this goes through shared singletons such as Statics, ServerModel and each event's It(), so what
 * one function sets is there for the calls that follow it. The list at the end ties the functions
 * to their exhibits.
 */
#include "data/model/ServerModel.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/world/MissionStat.h"
#include "data/model/records/world/StructureSkins.h"
#include "data/statics/Statics.h"
#include "data/statics/Systems.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/world/WorldStructureSkinV2.h"
#include "engine/interface/Button.h"
#include "engine/values/Text.h"
#include "events/skin_collect/Christmas.h"
#include "events/skin_collect/Halloween.h"
#include "events/skin_collect/PopupSkinCollect.h"
#include "events/skin_collect/PopupSkinCollectDetail.h"
#include "events/skin_collect/PopupValentine.h"
#include "events/skin_collect/Spring.h"
#include "events/skin_collect/Valentine.h"
#include "events/skin_collect/Wedding.h"
#include "gallery/Exhibit.h"
#include "gallery/Schedule.h"
#include "world/WorldMapManager.h"

namespace {

using namespace EventHelper;
using ServerStatics::EWorldBannerId;

// The schedule, the backup points and the campaign key all use this one number; if they differed,
// the points and rewards would belong to another round than the open one.
constexpr int FEAST_ROUND = 7;

// It ends in two days, and nobody is too new for it.
template <class Event> void Celebrate(int points) {
    Statics::Instance().systems.Remove("skin_event_hurdle_level");
    // The whole list is replaced, so the event knows just this one open round, whatever was shown
    // before.
    Event::It().PreCheckedEvents = {Schedule::Open(Event::EVENT_ID, FEAST_ROUND)};
    Event::It().SetBackupData(FEAST_ROUND, points);

    const auto paved = std::make_shared<ServerDatas::MissionStat>();
    paved->clear = 1;
    ServerModel::Instance().mission_stat_set.Set("AREA01_PAVING", paved);
}

// The id has to exist in the statics, as the row found is used at once. Looks are kept by the
// group of their target, so several looks for one tree share a record.
void Own(const char* skinId) {
    const auto skin = Statics::Instance().world_structure_skin_v2.Get(skinId);
    auto& group = ServerModel::Instance().structure_skins_set[skin->target_group_id];
    // The lookup adds an empty entry for a new group. Because group is a reference, the record
    // made here lands in the set itself.
    if (!group) group = std::make_shared<ServerDatas::StructureSkins>();
    group->data[skin->id] = {};
}

// None of the feast's others. What other events have given stays.
template <class Event> void TakeSteps(std::initializer_list<int> ids) {
    const std::string campaign = Event::It().GetCampaignKey(FEAST_ROUND);
    auto taken = Text::Split(UserFlagExtension::HVN_REWARD_HISTORY.Get(), ',');
    // The underscore keeps the match to whole keys: without it a key ending in 7 would also remove
    // the rewards of one ending in 70. Empty pieces go too, or they would come back as stray
    // commas when the list is joined.
    std::erase_if(taken,
                  [&](const std::string& reward) { return reward.empty() || reward.starts_with(campaign + "_"); });
    for (const int id : ids) taken.push_back(Text::Format("{0}_{1}", campaign, id));
    UserFlagExtension::HVN_REWARD_HISTORY.Set(Text::Join(taken, ","));
    // This comes after the history is stored; called earlier, it would run while the old rewards
    // were still in place.
    Event::It().ServerAPI_info(FEAST_ROUND);
}

void ShowSpring() {
    Celebrate<Spring>(52);
    Own("EVENT_AREA01_BIGTREE_SPRING_01");
    Visitor::Show<PopupSpring>();
}
void ShowChristmas() {
    Celebrate<Christmas>(1240);
    Visitor::Show<PopupChristmas>();
}
void ShowHalloween() {
    Celebrate<Halloween>(85);
    Visitor::Show<PopupHalloween>();
}
// From the second year on many own every look.
template <class Event, class Popup> void ShowOwned() {
    Celebrate<Event>(30);
    // The final look is fetched apart from the others and may be missing for a town, hence the
    // check before it is owned.
    for (const int town : {1, 2}) {
        for (const auto& skin : Event::It().SkinsOf(town)) Own(skin->id.c_str());
        if (const auto last = Event::It().GetFinalSkin_TypeA(town)) Own(last->id.c_str());
    }
    Visitor::Show<Popup>();
}
void ShowValentine() {
    // The two Valentine popups load rows for the round before anything else, so the steps exist by
    // the time the event is set up and rewards are marked as taken.
    Schedule::ReadRows("valentine", FEAST_ROUND);
    Celebrate<Valentine>(6);
    TakeSteps<Valentine>({1});
    Visitor::Show<PopupValentine>();
}
void ShowWedding() {
    Celebrate<Wedding>(12);
    // Wedding's steps count from 3601, where Valentine's count from 1. These are the first three
    // of the six that ShowWeddingDone takes.
    TakeSteps<Wedding>({3601, 3602, 3603});
    Visitor::Show<PopupWedding>();
}
// The feast goes on, and the player has had all its gifts.
void ShowValentineDone() {
    Schedule::ReadRows("valentine", FEAST_ROUND);
    Celebrate<Valentine>(140);
    TakeSteps<Valentine>({1, 2, 3, 4, 5, 6});
    Visitor::Show<PopupValentine>();
}
void ShowWeddingDone() {
    Celebrate<Wedding>(140);
    TakeSteps<Wedding>({3601, 3602, 3603, 3604, 3605, 3606});
    Visitor::Show<PopupWedding>();
}
// Opens the Wedding popup and presses the goal buttons under the object named by row. That object
// has to exist after the wait, since the result of Find is used directly; a row without such a
// button just leaves the popup as it is.
void AskWhatARewardTakes(const char* row) {
    Celebrate<Wedding>(6);
    TakeSteps<Wedding>({3601});
    Visitor::Show<PopupWedding>();
    Visitor::Wait(1);
    for (const auto& button : GameObject::Find(row)->GetComponentsInChildren<Button>())
        if (button->gameObject->name == "BTN_next_goal") button->Click();
}

// Each event keeps its own state, so all five can be open together. They are opened before the
// banners are hung.
void ShowBanners() {
    Celebrate<Spring>(3);
    Celebrate<Christmas>(3);
    Celebrate<Halloween>(3);
    Celebrate<Valentine>(0);
    Celebrate<Wedding>(12);
    Visitor::HangBanners({EWorldBannerId::BANNER_ID_HALLOWEEN, EWorldBannerId::BANNER_ID_CHRISTMAS,
                          EWorldBannerId::BANNER_ID_VALENTINE, EWorldBannerId::BANNER_ID_SPRING,
                          EWorldBannerId::BANNER_ID_WEDDING});
}

// The value itself is not needed: initialising it is what registers the exhibits at program start.
// Popups listed more than once carry a label such as "owned" or "done" to tell them apart, and the
// last two Wedding entries use lambdas because their function takes an argument.
const bool hasFeasts = Exhibit::Add(
    ERoom::MAP, {
                    Exhibit::Popup<PopupSpring>(ShowSpring).After(3),
                    Exhibit::Popup<PopupChristmas>(ShowChristmas).After(3),
                    Exhibit::Popup<PopupHalloween>(ShowHalloween).After(3),
                    Exhibit::Popup<PopupSpring>("owned", ShowOwned<Spring, PopupSpring>).After(3),
                    Exhibit::Popup<PopupChristmas>("owned", ShowOwned<Christmas, PopupChristmas>).After(3),
                    Exhibit::Popup<PopupHalloween>("owned", ShowOwned<Halloween, PopupHalloween>).After(3),
                    Exhibit::Popup<PopupValentine>(ShowValentine).After(3),
                    Exhibit::Popup<PopupWedding>(ShowWedding).After(3),
                    Exhibit::Popup<PopupValentine>("done", ShowValentineDone).After(3),
                    Exhibit::Popup<PopupWedding>("done", ShowWeddingDone).After(3),
                    Exhibit::Popup<PopupWedding>("above", [] { AskWhatARewardTakes("RT_LayoutGrid_Upper"); }),
                    Exhibit::Popup<PopupWedding>("below", [] { AskWhatARewardTakes("RT_LayoutGrid_Under"); }),
                    Exhibit::Popup<PopupSpringDetail>(),
                    Exhibit::Popup<PopupChristmasDetail>(),
                    Exhibit::Popup<PopupHalloweenDetail>(),
                    Exhibit::View("WorldMap_feasts", ShowBanners),
                });

}  // namespace
