/*
 * Shows the missions of one event and pays its rewards as a gauge fills. PrevOpen gathers the
 * missions, sets the bar to the width last seen and queues the rewards due; PostOpen then starts
 * Co_SetGage, which fills the bar and stops for each reward. If any were queued, _isRewardProcess
 * blocks the buttons, the back button and StartMission until the bar is done. A chosen mission
 * leaves as a parameter of the closed popup. The derived popup changes only the event, the details
 * and the character.
 */
#include "events/mission_event/PopupMissionEvent.h"

#include <algorithm>

#include "assets/AssetbundleUrlExtension.h"
#include "core/ExtensionMethod.h"
#include "core/routines/WaitForSignal.h"
#include "data/TimeLeft.h"
#include "data/statics/RowFilter.h"
#include "data/statics/Statics.h"
#include "data/statics/rewards/SkinCollectReward.h"
#include "data/statics/world/EventMission.h"
#include "data/statics/world/Mission.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Text.h"
#include "events/mission_event/Halloween19.h"
#include "events/mission_event/MissionEventRewardIcon.h"
#include "events/mission_event/PopupMissionEventFinalReward.h"
#include "events/mission_event/PopupMissionEventTableView.h"
#include "events/mission_event/PopupSummerDetail.h"
#include "events/mission_event/Summer19.h"
#include "events/rewards/PopupAngelReward.h"
#include "locale/ProjectExtensions.h"
#include "shop/offers/PopupSeasonOffer.h"
#include "shop/offers/SeasonOffer.h"
#include "storage/LocalDataManager.h"
#include "ui/popup/OnOpened.h"
#include "ui/popup/PopupAttribute.h"
#include "ui/popup/PopupManager.h"

POPUP(PopupMissionEvent, "Event/MissionEvent", PopupAttribute::TOP_BAR);
POPUP(PopupHalloween19, "Event/Halloween19", PopupAttribute::TOP_BAR);

using ProjectExtensions::Locale;
using ServerStatics::EventMission;
using ServerStatics::SkinCollectReward;

void PopupMissionEvent::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, OBJ_rewardIcon, IMG_title, BTN_close, BTN_final_reward, BTN_hottime, BTN_info, TXT_hottime, TXT_point,
           TXT_remainTime, TXT_title, RT_gage, RT_mission_gage_bg, _tableView, _spine_wendel);
}

// Texts, missions and gauge are all looked up through this, so one override turns the popup into
// another event's.
EventHelper::MissionEvent& PopupMissionEvent::Event() const { return EventHelper::Summer19::It(); }
EventHelper::MissionEvent& PopupHalloween19::Event() const { return EventHelper::Halloween19::It(); }

// Opening

void PopupMissionEvent::PrevOpen() {
    QorPopup::PrevOpen();
    // Needed first: the gauge, the timer and the rewards below all use this round.
    _event = GetParam<ServerStatics::PermanentEvent>(EParam::event_data);
    _missionList = RowFilter::Where(Statics::Instance().event_mission, [this](const EventMission& mission) {
        return mission.CheckEnabled() && mission.event_id == Event().EventId() &&
               mission.type == ServerStatics::Mission::NORMAL;
    });
    RT_gage->SetSize({ShownGauge(), GAUGE_HEIGHT});
    TXT_title->SetText(Event().Text("TITLE"));
    // Measured after the text is set: a title 300 wide gets a picture 500 wide.
    IMG_title->GetRect().SetSize({TXT_title->PreferredSize().x + 200, IMG_title->GetRect().Size().y});
    RefreshData();
    StartRoutine(Co_Timer());
    SetHotTimeMode(Event().IsHotTimeEvent());
    // Needs the mission list, and must run before PostOpen, whose routine works off the queue
    // filled here.
    SetRewardIcons();
    _tableView->FixScroll();
    _tableView->Init(*this, _missionList);
    PlayCharacter();
}

void PopupMissionEvent::PostOpen() {
    QorPopup::PostOpen();
    _tableView->UnfixScroll();
    StartRoutine(Co_SetGage());
}

void PopupMissionEvent::PostClose() {
    QorPopup::PostClose();
    for (const auto& icon : _rewardIconList) GameObject::Destroy(Ref(icon->gameObject));
    _rewardIconList.clear();
}

void PopupMissionEvent::RefreshData() { TXT_point->SetText(Text::From(Event().TotalScore())); }

void PopupMissionEvent::PlayCharacter() {
    if (!GetParam<bool>(EParam::after_reward)) return _spine_wendel->Play("idle1", true);
    _spine_wendel->Play("idle2");
    _spine_wendel->Queue("idle1", true);
}

void PopupHalloween19::PlayCharacter() { StartRoutine(Co_SpineAnim()); }

Routine PopupHalloween19::Co_SpineAnim() {
    // The first gesture plays once, the second every ten seconds after it; the loop has no end of
    // its own.
    for (const char* gesture = "popup_idle1";; gesture = "popup_idle2") {
        _spine_wendel->Play(gesture, false);
        co_await Seconds(SECONDS_BETWEEN_GESTURES);
    }
}

// Time

Routine PopupMissionEvent::Co_Timer() {
    co_await TimeLeft::Co_CountDown(TXT_remainTime, "EVENT_POPUP_END_DATE_1", [this] { return _event.GetLeftTime(); });
    TXT_remainTime->SetText(Locale("EVENT_DONE"));
}

void PopupMissionEvent::SetHotTimeMode(bool isOn) {
    BTN_hottime->gameObject->SetActive(isOn);
    // Stopped first, so that two timers never write to one label.
    _hotTimer.Stop();
    if (isOn) _hotTimer = StartRoutine(Co_HotTimer());
}

Routine PopupMissionEvent::Co_HotTimer() {
    co_await TimeLeft::Co_Tick(TXT_hottime, [this] { return Event().HotTimeLeftTime(); });
    BTN_hottime->gameObject->SetActive(false);
}

// The gauge and its rewards

int PopupMissionEvent::DoneMissions() const {
    return int(std::ranges::count_if(_missionList, [](const auto& mission) { return mission->IsCleared(); }));
}

float PopupMissionEvent::DoneRatio() const {
    // Without missions the ratio is 0 instead of a division by zero.
    return _missionList.empty() ? 0 : float(DoneMissions()) / float(_missionList.size());
}

// A background 344 wide leaves 340 for the bar, with 2 on either side.
float PopupMissionEvent::FullGauge() const { return RT_mission_gage_bg->Size().x - 2 * GAUGE_MARGIN; }

float PopupMissionEvent::ShownGauge() const {
    const auto parts =
        Text::Split(LocalDataManager::Instance().GetUserData<std::string>(Event().GetSeason().gauge), '/');
    // "1/340" gives 340 in round 1 but 0 in round 2, so a new round starts with an empty bar.
    // Anything that isn't two parts counts as 0 too.
    const bool isOfThisRound = parts.size() == 2 && ExtensionMethod::IntValue(parts[0]) == _event.subevent_id;
    return isOfThisRound ? ExtensionMethod::FloatValue(parts[1]) : 0;
}

void PopupMissionEvent::RememberGauge(float width) const {
    LocalDataManager::Instance().SetUserData<std::string>(Event().GetSeason().gauge,
                                                          Text::Format("{0}/{1}", _event.subevent_id, width), true);
}

// It names a mission instead of items.
bool PopupMissionEvent::IsFinal(const SkinCollectReward& reward) { return !Text::Contains(reward.item_ids, ":"); }

void PopupMissionEvent::SetRewardIcons() {
    auto rewards = RowFilter::Where(Statics::Instance().skin_collect_reward, [this](const SkinCollectReward& reward) {
        return reward.event_id == Event().EventId();
    });
    const float width = RT_mission_gage_bg->Size().x, count = float(std::max<size_t>(_missionList.size(), 1));
    const int done = DoneMissions();
    for (const auto& reward : rewards) {
        // Stopping here relies on the table listing rewards by rising total_point.
        if (reward->total_point > done) break;
        // The stop lies 0.1 short of the exact width, so rounding can't keep the bar from reaching
        // it: a reward for 5 of 10 missions on a bar of 340 is due at 169.9.
        if (!Event().IsTaken(_event.subevent_id, reward->id))
            _rewardList.push_back({reward->id, FullGauge() * float(reward->total_point) / count - 0.1f});
    }
    // Set before PostOpen, so the buttons are blocked before the bar starts to move.
    _isRewardProcess = !_rewardList.empty();

    // Largest first: the original icon takes the last reward, and each further one is a copy.
    std::ranges::stable_sort(rewards, std::greater(), &SkinCollectReward::total_point);
    for (const auto& reward : rewards) {
        const int place = int(_rewardIconList.size());
        auto icon = OBJ_rewardIcon;
        if (place > 0)
            icon = GameObject::Clone(*OBJ_rewardIcon->gameObject, icon->transform->Parent())
                       ->GetComponent<MissionEventRewardIcon>();
        _rewardIconList.push_back(icon);
        icon->SetRewardItems(reward->item_ids, std::string(Event().ASSETBUNDLE_KEY()), place == 0);
        // Every step takes 0.07 off the scale, so the third icon has 0.86. The mark stays on the
        // last reward until every listed mission is done.
        icon->Place(width * float(reward->total_point) / count, 1 - SHRINKING_PER_ICON * float(place),
                    place == 0 && done < int(_missionList.size()));
    }
}

// The bar stops at each reward while it is handed over.
Routine PopupMissionEvent::Co_SetGage() {
    const float from = RT_gage->Size().x, to = FullGauge() * DoneRatio();
    // Runs on past half a second while rewards wait; the bar then stands at its end. A handover
    // adds no more than one frame's delta to the time, so the bar goes on from where it stopped.
    for (float time = 0; time < SECONDS_TO_FILL || !_rewardList.empty(); time += float(Time::delta)) {
        RT_gage->SetSize({from + (to - from) * std::min(time / SECONDS_TO_FILL, 1.f), GAUGE_HEIGHT});
        co_await NextFrame();
        // The bar never gets beyond its target, so a place above that is cut down to it; otherwise
        // the queue would never empty.
        if (_rewardList.empty() || RT_gage->Size().x < std::min(_rewardList.front().place, to)) continue;
        co_await Co_GetMissionClearReward(_rewardList.front().id);
        _rewardList.pop_front();
    }
    RT_gage->SetSize({to, GAUGE_HEIGHT});
    // Stored only after every queued reward, so leaving earlier shows the bar from its old width
    // again.
    RememberGauge(to);
    // Must be cleared first, since StartMission does nothing while it is set.
    _isRewardProcess = false;
    StartFinalMission();
    if (!IsClosed()) IntroduceSeasonOffer();
}

// Its gift has points for the missions.
void PopupMissionEvent::IntroduceSeasonOffer() {
    const auto& offer = EventHelper::SeasonOffer::It();
    if (GameConfig::GetWorldInfo() != Event().GetSeason().world || !offer.IsActive() || !offer.IsTutorialRequired())
        return;
    PopupSeasonOffer::Open(WhileThere(*this, [this](bool) { RefreshData(); }));
}

// What isn't granted can be claimed when the popup opens again.
Routine PopupMissionEvent::Co_GetMissionClearReward(int reward_id) {
    using enum PopupAngelReward::EParam;
    const auto reward = Statics::Instance().skin_collect_reward.Get(reward_id);
    if (!reward) {
        Log::Error("No SkinCollectReward : " + Text::From(reward_id));
        co_return;
    }
    if (!Event().ServerAPI_reward(_event.subevent_id, reward_id)) co_return;

    const auto& season = Event().GetSeason();
    Parameters page{{S_SKELETON_NAME, std::string(season.friends)}};
    // The last reward has no items to show, so the page gets a picture instead: bundle path, name
    // and picture, with the mission id serving as the text key of the name.
    if (IsFinal(*reward)) {
        page.Set(V_CUSTOM_REWARD_SIZE, Vector2(300, 192));
        page.Set(COMMON_BUNDLE_REWARD, Text::Format("{0},{1},{2}", AssetbundleUrlExtension::GetPath(season.finalBundle),
                                                    Locale(reward->item_ids), season.finalReward));
    } else {
        page.Set(S_REWARD_ITEM_IDS, reward->item_ids);
        page.Set(B_UPDATE_FROM_SERVER_DATA, true);
    }
    page.Set(ON_OPENED, Event().Unseen(_event.subevent_id, reward_id).receipt);
    WaitForSignal closed;
    PopupAngelReward::Show(closed, true, {page});
    co_await closed.Wait();
    Event().LogReward(_event.subevent_id, Text::From(reward_id), true);
}

// The last reward is one more mission. It is still due when the game was left before its story was told.
void PopupMissionEvent::StartFinalMission() {
    // Looks for a last reward that was taken while its mission is not cleared; rewards made of
    // items are passed over.
    for (const auto& [id, reward] : Statics::Instance().skin_collect_reward) {
        if (reward->event_id != Event().EventId() || !IsFinal(*reward)) continue;
        if (!Event().IsTaken(_event.subevent_id, reward->id)) continue;
        const auto mission = Statics::Instance().event_mission.Get(reward->item_ids);
        // Such a mission has type 1000, so the list, which holds the normal ones, never shows it.
        if (!mission || !mission->CheckEnabled() || mission->type != FINAL_MISSION || mission->IsCleared()) continue;
        if (GameConfig::GetWorldInfo() == Event().GetSeason().world) return StartMission(mission);
        return Event().AskToRide();
    }
}

// Leaving

void PopupMissionEvent::StartMission(std::shared_ptr<EventMission> mission) {
    if (_isRewardProcess || IsClosed()) return;
    // The answer goes in before Close, so it is there for whoever opened the popup.
    SetParam(EParam::mission, std::move(mission));
    Close();
}

void PopupMissionEvent::OnButtonEvent(Button& inButton) {
    QorPopup::OnButtonEvent(inButton);
    // The base has already had the button; only the ones below are blocked.
    if (_isRewardProcess) return;
    if (BTN_close == &inButton) Close();
    else if (BTN_info == &inButton || BTN_hottime == &inButton) ShowDetail();
    else if (BTN_final_reward == &inButton) ShowFinalReward();
}

void PopupMissionEvent::OnAndroidBackbutton() {
    // Swallowed while rewards are handed over, as closing would cut off the queue.
    if (!_isRewardProcess) QorPopup::OnAndroidBackbutton();
}

void PopupMissionEvent::ShowFinalReward() const {
    using enum PopupMissionEventFinalReward::EParam;
    PopupManager::Instance().Show<PopupMissionEventFinalReward>(
        {{ANIM_OPEN_KEY, std::string("Open2")},
         {ANIM_CLOSE_KEY, std::string("Close2")},
         {sprite_name, std::string(Event().GetSeason().finalPicture)},
         {bundle, std::string(Event().ASSETBUNDLE_KEY())}});
}

void PopupMissionEvent::ShowDetail() const { PopupManager::Instance().Show<PopupSummerDetail>(); }
void PopupHalloween19::ShowDetail() const { PopupManager::Instance().Show<PopupHalloween19Detail>(); }
