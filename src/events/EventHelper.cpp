#include "events/EventHelper.h"

#include <algorithm>

#include "assets/AssetbundleManager.h"
#include "assets/WorldMapAssetBundleManager.h"
#include "data/Invitations.h"
#include "data/model/ServerModel.h"
#include "data/statics/Setting.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/world/WorldStructureSkinV2.h"
#include "events/EventInvitation.h"
#include "events/burrito/Burrito.h"
#include "events/coffee_cave/CoffeeCave.h"
#include "events/hero/Hero.h"
#include "events/high_level/HighLevel.h"
#include "events/levelup/LevelUp.h"
#include "events/mission_event/Halloween19.h"
#include "events/mission_event/Summer19.h"
#include "events/pizza/Pizza.h"
#include "events/punch/Punch.h"
#include "events/quillon/Quillon.h"
#include "events/royale/DiradAdizuz.h"
#include "events/shared/SelfSettlingEvent.h"
#include "events/skin_collect/Christmas.h"
#include "events/skin_collect/Halloween.h"
#include "events/skin_collect/Spring.h"
#include "events/skin_collect/Valentine.h"
#include "events/skin_collect/Wedding.h"
#include "events/taco_racing/TacoRacing.h"
#include "events/taro/Taro.h"
#include "events/tube/EveryoneTube.h"
#include "server/UnseenRewards.h"
#include "server/offline/OfflineValidationDataManager.h"
#include "shop/offers/GrowthPackage.h"
#include "shop/offers/JukeboxPackage.h"
#include "shop/offers/SeasonOffer.h"
#include "stage/records/InGameDataManager.h"
#include "ui/popup/PopupManager.h"
#include "world/entry/ArrivalRewards.h"

namespace EventHelper {

namespace {

using FlowStatus = EventBase::FlowStatus;

struct ListedEvent {
    EventBase& (*instance)();
    bool isOld = false;  // only there while "old_event_enable" is 1
};

template <class Event> EventBase& The() { return Event::It(); }
constexpr bool OLD = true;

constexpr ListedEvent EVENTS_IN_ORDER[] = {
    {The<SeasonOffer>},    {The<Summer19>},       {The<Halloween19>},  {The<Taro>},          {The<Spring>, OLD},
    {The<Halloween>, OLD}, {The<Christmas>, OLD}, {The<EveryoneTube>}, {The<GrowthPackage>}, {The<JukeboxPackage>, OLD},
    {The<Pizza>},          {The<CoffeeCave>},     {The<Burrito>},      {The<HighLevel>},     {The<Valentine>, OLD},
    {The<Wedding>, OLD},   {The<DiradAdizuz>},    {The<TacoRacing>},   {The<Punch>},         {The<Hero>},
    {The<LevelUp>},        {The<Quillon>},
};

struct EventRegistry {
    std::vector<EventBase*> events;  // empty until somebody asks
    std::string userId;              // at the last pre-check
};

constexpr Setting OLD_EVENT_ENABLE{"old_event_enable", 0};  // 1: the five feasts and the jukebox run
// The stage from which races run
constexpr Setting COMPETITION_EVENT_HURDLE_LEVEL{"competition_event_hurdle_level", 3};
constexpr Setting OFFER_EVENT_HURDLE_LEVEL{"offer_event_hurdle_level", 3};  // the stage from which offers come

template <class Test> std::vector<EventBase*> EventsWhere(Test test) {
    std::vector<EventBase*> found = EventInstances();
    std::erase_if(found, [&](const EventBase* event) { return !test(*event); });
    return found;
}

// What an event wanted to show when the flow asked.
struct DueEvent {
    EventBase* event;
    FlowStatus reason;
    int raceId;
};

std::vector<DueEvent> DueEvents() {
    std::vector<DueEvent> due;
    for (EventBase* event : EventInstances()) due.push_back({event, event->WorldMapFlowReason(), event->RoundOnMap()});
    return due;
}

}  // namespace

// The registry

std::vector<EventBase*>& EventInstances() {
    std::vector<EventBase*>& events = Single<EventRegistry>().events;
    if (!events.empty()) return events;
    const bool hasOldEvents = OLD_EVENT_ENABLE() == 1;
    for (const auto& [instance, isOld] : EVENTS_IN_ORDER) {
        instance().Reset();
        if (hasOldEvents || !isOld) events.push_back(&instance());
    }
    for (const auto instance : GuestEvents) {
        instance().Reset();
        events.push_back(&instance());
    }
    return events;
}

std::vector<EventBase*> EventsInOrder(int EventFacts::*place) {
    std::vector<EventBase*> events = EventInstances();
    std::ranges::stable_sort(events, {}, [place](const EventBase* event) { return event->Facts().*place; });
    return events;
}

std::vector<EventBase*> GetActives() {
    return EventsWhere([](const EventBase& event) { return event.IsActive(); });
}

std::vector<std::string> GetActiveKeyList() {
    std::vector<std::string> keys;
    for (const EventBase* event : GetActives()) keys.push_back(event->EVENT_KEY());
    return keys;
}

EventBase* GetEventBaseByEventId(int eventId) {
    const auto found = std::ranges::find(EventInstances(), eventId, &EventBase::EventId);
    return found == EventInstances().end() ? nullptr : *found;
}

std::vector<EventBase*> GetEventBaseByCategory(EventBase::E_EventCategory category) {
    return EventsWhere([category](const EventBase& event) { return event.EventCategory() == category; });
}

int CompetitionEventHurdleLevel() { return COMPETITION_EVENT_HURDLE_LEVEL(); }
int OfferEventHurdleLevel() { return OFFER_EVENT_HURDLE_LEVEL(); }
int SkinEventHurdleLevel() { return SKIN_EVENT_HURDLE_LEVEL(); }

void PreCheck(bool withSaveToCache) {
    EventRegistry& registry = Single<EventRegistry>();
    if (const std::string user = ServerModel::Instance().user_id(); user != registry.userId) registry = {{}, user};

    AssetbundleManager& downloads = AssetbundleManager::Instance();
    if (withSaveToCache && !WorldMapAssetBundleManager::CheckCachDataDownloadDone())
        downloads.SaveCachDataToLocal(true);
    if (downloads.SkipGoToWorldMap()) return;
    for (const EventBase* event : EventInstances()) event->PreCheck(false);
}

PermanentEventExtension::Runs RoundsOf(int eventId, bool uiOutOrEndTime) {
    const EventBase* event = GetEventBaseByEventId(eventId);
    return event ? event->Get(uiOutOrEndTime, false) : PermanentEventExtension::Runs();
}

int BoosterCount(int itemId, int usual) {
    int count = usual;
    for (const EventBase* event : EventInstances()) count = event->BoosterCount(itemId, count);
    return count;
}

// On the world map

bool CheckKickToWorldMap() {
    PreCheck(true);
    return std::ranges::any_of(DueEvents(), [](const DueEvent& due) {
        return due.reason != FlowStatus::Off && due.reason != FlowStatus::RankUpOrEtc;
    });
}

bool HasPrizeToShow() {
    return std::ranges::any_of(DueEvents(), [](const DueEvent& due) { return due.reason == FlowStatus::EndReward; });
}

Routine Co_CheckEventFlow(std::function<bool()> skipConditionFunc) {
    PreCheck(true);
    // The burrito comes last: it may invite there, and another device first hears of a race's prize at these checks.
    std::vector<EventBase*> events = EventInstances();
    std::ranges::stable_partition(events, [](const EventBase* event) { return event != &Burrito::It(); });
    const std::string seenBefore = UnseenRewards::FLAG.Get();
    co_await SelfSettlingEvent::Co_SettleAll();
    if (UnseenRewards::FLAG.Get() != seenBefore)  // the next round is introduced after what the last one has brought
        co_await ArrivalRewards::Co_ShowUnseen(skipConditionFunc);
    for (EventBase* event : events) co_await event->Co_CheckEvent(FlowStatus::EssentialCheck, skipConditionFunc);
    co_await ArrivalRewards::Co_ShowUnseen(skipConditionFunc);
    if (!HasPrizeToShow()) co_await CheckOfferFlow(skipConditionFunc);

    // A reward is marked first, so that one which is cut short doesn't call the player back to the map for ever. Each
    // waits until the player has closed the last. One that the map has no time for comes at the next arrival.
    const std::vector<DueEvent> all = DueEvents();
    for (const FlowStatus reward : {FlowStatus::EndReward, FlowStatus::IntermediateReward})
        for (const DueEvent& due : all) {
            if (due.reason != reward) continue;
            co_await Until([] { return PopupManager::Instance().hasNoPopup(); });
            if (skipConditionFunc()) continue;
            due.event->ConfirmRewardPopup(due.raceId, reward == FlowStatus::EndReward);
            co_await due.event->Co_CheckEvent(reward, skipConditionFunc);
        }

    // News of the player's own place needs no invitation. A busy map refuses an introduction, or lets it wait; then it
    // may come again today.
    auto news = all.end();
    if (Invitations::HasRoom()) news = std::ranges::find(all, FlowStatus::Intro, &DueEvent::reason);
    if (news != all.end() && !skipConditionFunc()) Invitations::Take(InvitationOf(*news->event));
    if (news == all.end()) news = std::ranges::find(all, FlowStatus::RankUpOrEtc, &DueEvent::reason);
    if (news != all.end()) co_await news->event->Co_CheckEvent(news->reason, skipConditionFunc);
}

// At the end of a stage. The events' changes go to the disk at once, so that ten of them cost no more than one.

using OneChange = OfflineValidationDataManager::OneChange;

void UpdateClearBatch(Json& jsonCalls, bool afterUpdated) {
    const OneChange change(false);
    for (EventBase* event : EventInstances())
        InGameDataManager::it().AddClearReward(event->EventId(), event->UpdateClear(jsonCalls, afterUpdated));
}

void UpdateLastMovesBatch(Json& jsonCalls) {
    const OneChange change(false);
    for (EventBase* event : EventInstances())
        InGameDataManager::it().AddClearReward(event->EventId(), event->UpdateLastMoves(jsonCalls));
}

void UpdateFailBatch(Json& jsonCalls) {
    const OneChange change(false);
    for (EventBase* event : EventInstances()) event->UpdateFail(jsonCalls, false);
}

void UpdateExitBatch(Json& jsonCalls) {
    const OneChange change(false);
    for (EventBase* event : EventInstances()) event->UpdateExit(jsonCalls);
}

}  // namespace EventHelper
