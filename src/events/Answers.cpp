/*
 * Registers the answers to the questions of AskEvents, so that code below the events needn't know
 * them. Each static HookAnswer ties one question to a function when the program starts. Some
 * answers look up a single event by its id, others go through all event instances. Paying for a
 * mission and reporting it as bought both work out their round through PayingRound, so that they
 * agree on whose points are meant.
 */
#include <vector>

#include "data/AskEvents.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/world/EventMission.h"
#include "engine/Log.h"
#include "engine/drawing/Sprite.h"
#include "events/EventHelper.h"
#include "world/script/MissionScriptEventManager.h"

// What the floors below ask of all live events. Single events answer in their own files.

namespace EventHelper {

static const HookAnswer IS_OPEN(AskEvents::IsOpen, [](int eventId) { return !RoundsOf(eventId, true).empty(); });

// The number of the first round, or 0 when there is none; callers take 0 as "no round".
static int RunningRound(int eventId) {
    const auto rounds = RoundsOf(eventId, true);
    return rounds.empty() ? 0 : rounds.front()->subevent_id;
}
static const HookAnswer RUNNING_ROUND(AskEvents::RunningRound, RunningRound);

// Gives the picture of the first skin event with a row in the enabled list, or null. It asks the
// schedule directly, so the stage check in EventBase::Get plays no part.
static const HookAnswer PICTURE_OF_FEAST(AskEvents::PictureOfFeast, []() -> Ref<Sprite> {
    for (const EventBase* feast : GetEventBaseByCategory(EventBase::E_EventCategory::SkinCollection))
        if (!PermanentEventExtension::GetEnableList(Statics::Instance().permanent_event, feast->EventId()).empty())
            return feast->GetRewardSprite();
    return nullptr;
});

// The missions of an event's world

// The round may end while a mission's story plays, and pays for it all the same.
static int PayingRound(int eventId) {
    // A positive round from the story goes before the schedule, which may have no running round
    // left by now.
    const int round = MissionScriptEventManager::Instance().RoundOfStory();
    return round > 0 ? round : RunningRound(eventId);
}

static const HookAnswer MISSION_PAYMENT(AskEvents::PayForMission, [](int eventId,
                                                                     const ServerStatics::EventMission& mission) {
    EventBase* event = GetEventBaseByEventId(eventId);
    // An id without an event costs nothing: the mission counts as paid.
    if (!event) return true;
    const int round = PayingRound(eventId);
    if (round == 0 || event->GetBackupData(round) < mission.price) {
        Log::Warning("The event's mission " + mission.id + " can't be paid: the event is over, or points are missing");
        return false;
    }
    // The points are kept as the round's backup data: 50 points and a price of 30 leave 20. The
    // check above keeps the balance from going below zero.
    event->SetBackupData(round, event->GetBackupData(round) - mission.price);
    return true;
});

static const HookAnswer MISSION_BOUGHT(AskEvents::OnMissionBought,
                                       [](int eventId, const ServerStatics::EventMission& mission) {
                                           if (EventBase* event = GetEventBaseByEventId(eventId))
                                               event->OnMissionBought(PayingRound(eventId), mission.id, mission.price);
                                       });

// Notifications and adverts

static const HookAnswer NOTIFICATIONS(AskEvents::PlanNotifications, [] {
    for (const EventBase* event : EventInstances()) event->PlanNotifications();
});

static const HookAnswer IS_ANNOUNCED(AskEvents::IsAnnounced, [](int eventId) {
    // An unknown event counts as announced, so only a known one can hold something back.
    const EventBase* event = GetEventBaseByEventId(eventId);
    return !event || event->IsAnnounced();
});

static const HookAnswer ADVERT_CLOSED(AskEvents::OnAdvertClosed, [](int placement) {
    for (EventBase* event : EventInstances()) event->OnAdvertClosed(placement);
});

static const HookAnswer ADVERT_SEEN(AskEvents::OnAdvertSeen, [](int placement) {
    for (EventBase* event : EventInstances()) event->OnAdvertSeen(placement);
});

static Routine Co_TakeAdvertReward(int placement, std::string itemIds) {
    // Works on a copy of the list, because it may change while an event is awaited. The events
    // take their turn one after another, and itemIds comes by value so that it lives as long as
    // the routine.
    for (EventBase* event : std::vector(EventInstances())) co_await event->Co_TakeAdvertReward(placement, itemIds);
}
static const HookAnswer REWARD_OF_ADVERT(AskEvents::Co_TakeAdvertReward, Co_TakeAdvertReward);

}  // namespace EventHelper
