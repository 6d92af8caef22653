/*
 * Drives the map banner of a mission event: time left, points, animation, and the round trip from
 * popup to story and back. A press opens the popup, whose answer may carry a mission; its story is
 * told, and OnMissionComplete then decides whether the popup comes back. The subclasses name the
 * event and the popup, and Halloween adds an invitation and missions that follow by themselves.
 * Because the banner can vanish during a story, the callbacks check that it is still there before
 * they use it.
 */
#include "events/mission_event/UIBannerMissionEvent.h"

#include "core/GameConfig.h"
#include "data/statics/world/EventMission.h"
#include "data/statics/world/Mission.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Random.h"
#include "engine/values/Text.h"
#include "events/mission_event/Halloween19.h"
#include "events/mission_event/PopupMissionEvent.h"
#include "events/mission_event/Summer19.h"
#include "locale/ProjectExtensions.h"
#include "ui/popup/PopupManager.h"
#include "world/WorldMapManager.h"
#include "world/missions/MissionEventManager.h"
#include "world/script/MissionScriptEventManager.h"
#include "world/script/WorldMapScriptEventManager.h"

COMPONENT(UIBannerSummer19);
COMPONENT(UIBannerHalloween19);

using ServerStatics::EventMission;

EventHelper::MissionEvent& UIBannerSummer19::Event() const { return EventHelper::Summer19::It(); }
EventHelper::MissionEvent& UIBannerHalloween19::Event() const { return EventHelper::Halloween19::It(); }
const std::type_info& UIBannerSummer19::Popup() const { return typeid(PopupMissionEvent); }
const std::type_info& UIBannerHalloween19::Popup() const { return typeid(PopupHalloween19); }

void UIBannerMissionEvent::StartBanner() {
    const auto round = Event().RoundToShow();
    if (!round) return;
    _event = *round;
    // UpdateBannerInfo gives up on a negative remainTime, so it is set to 0 before the call.
    remainTime = 0;
    UpdateBannerInfo();
}

void UIBannerMissionEvent::ShowPoints() {
    Say(EventMission::IsAllClear(Event().EventId())
            ? ""
            : ProjectExtensions::Locale("MISSION_EVENT_BANNER_POINTS", Event().TotalScore()));
}

// Time

void UIBannerMissionEvent::UpdateBannerInfo() {
    if (!IsActiveAndEnabled() || remainTime < 0) return;
    ShowTimeLeft(_event.GetLeftTime());
    ShowPoints();  // also those that come from elsewhere, as with the gift of the season's offer
}

bool UIBannerMissionEvent::IsBannerDisable() {
    if (remainTime < 0) _hotTime.Stop();
    return remainTime < 0;
}

void UIBannerMissionEvent::OnEnable() {
    UIBannerBase::OnEnable();
    if (remainTime >= 0) ShowPoints();
    // Enabling again starts the check afresh, so that the hot time left is measured from now.
    _hotTime.Stop();
    _hotTime = StartRoutine(Co_CheckHotTimeEvent());
}

Routine UIBannerMissionEvent::Co_CheckHotTimeEvent() {
    // With 90 seconds left, "hottime" loops for 90 seconds; with none left, the idle starts at
    // once.
    if (const TimeSpan left = Event().HotTimeLeftTime(); left > TimeSpan()) {
        spine->Play("hottime", true);
        co_await Seconds(left.TotalSeconds());
    }
    PlayIdle("idle_1");
}

// Plays once and then calls itself with a new draw, so one idle follows another: above 6 gives
// idle_2, anything else idle_1.
void UIBannerMissionEvent::PlayIdle(const char* animation) {
    spine->Play(animation, false,
                [this](const std::string&) { PlayIdle(Random::Int(0, 10) > 6 ? "idle_2" : "idle_1"); });
}

// Missions

void UIBannerMissionEvent::OnClickButton() {
    // The bars may still be there when a story has begun; a second one would take its place.
    if (MayOpenPopup() && !MissionScriptEventManager::Instance().playingEvent()) ShowMissionPopup(false);
}

static void LetTownsfolkIdle(bool isAllowed) {
    const auto map = WorldMapManager::Instance();
    if (!map || !map->ScriptEventManager()) return;
    if (isAllowed) map->ScriptEventManager()->StartIdleEvent();
    else map->ScriptEventManager()->StopIdleEvent();
}

// The banners of the map come and go while a story plays, so its end may find another one in this one's place.
void UIBannerMissionEvent::ShowMissionPopup(bool isAfterStory) {
    using enum PopupMissionEvent::EParam;
    if (remainTime < 0) return;
    if (IsInvitation()) return Event().AskToRide();
    const auto onClosed = [self = Ref(this)](const Parameters& answer) {
        // Closed without a choice, so the idling that was stopped for the popup starts again here.
        if (!answer.Has(mission)) return LetTownsfolkIdle(true);
        const auto onTold = [self] {
            // The townsfolk resume in either case, but only a banner that still exists goes on.
            LetTownsfolkIdle(true);
            if (self) self->OnMissionComplete();
        };
        const auto chosen = answer.Get<std::shared_ptr<EventMission>>(mission);
        MissionScriptEventManager::Instance().StartEventMission(onTold, *chosen);
    };
    LetTownsfolkIdle(false);
    Event().ServerAPI_info(_event.subevent_id);
    PopupManager::Instance().Show(Popup(), {{event_data, _event}, {after_reward, isAfterStory}}, onClosed);
}

static Routine Co_GoOnWhenFree(std::function<void()> goOn) {
    co_await Until([] { return PopupManager::Instance().hasNoPopup(); });
    // A story that has begun by then wins, and the popup isn't opened again.
    if (!MissionScriptEventManager::Instance().playingEvent()) goOn();
}

// The player may have opened something else while the story's end was recorded.
void UIBannerMissionEvent::ReturnToMissions() {
    const auto show = WhileThere(*this, [this] { ShowMissionPopup(true); });
    // Run by the PopupManager, so the wait doesn't hang on this banner; WhileThere drops the call
    // if the banner is gone.
    PopupManager::Instance().StartRoutine(Co_GoOnWhenFree(show));
}

void UIBannerMissionEvent::OnMissionComplete() {
    if (!EventMission::IsAllClear(Event().EventId())) ReturnToMissions();
}

// Lantern Wood

bool UIBannerHalloween19::IsInvitation() const {
    const auto world = Event().GetSeason().world;
    // Holds only in another world, and no more once CheckAttendOnce is true for this one.
    return GameConfig::GetWorldInfo() != world && !EventMission::CheckAttendOnce(NameOf(world));
}

// Missions that play by themselves follow at once.
void UIBannerHalloween19::OnMissionComplete() {
    if (EventMission::IsAllClear(Event().EventId())) return;
    const auto connections = MissionEventManager::Instance().GetEventMissionList(ServerStatics::Mission::CONNECTION);
    if (connections.empty()) return ReturnToMissions();
    // Each story's end comes back here and reads the list anew, so the popup returns only when no
    // connecting mission is left in it.
    const auto goOn = WhileThere(*this, [this] { OnMissionComplete(); });
    MissionScriptEventManager::Instance().StartEventMission(goOn, *connections.front());
}
