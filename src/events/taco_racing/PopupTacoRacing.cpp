#include "events/taco_racing/PopupTacoRacing.h"

#include <algorithm>
#include <utility>

#include "assets/WorldMapAssetBundleManager.h"
#include "core/ExtensionMethod.h"
#include "data/TimeLeft.h"
#include "data/model/ServerModel.h"
#include "data/model/records/races/GroupRaceInfo.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/Time.h"
#include "engine/drawing/ParticleSystem.h"
#include "engine/files/Preferences.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "events/shared/RewardClaim.h"
#include "events/taco_racing/PopupTacoRacingDetail.h"
#include "events/taco_racing/TacoRacing.h"
#include "events/taco_racing/TacoRacingTableView.h"
#include "locale/ProjectExtensions.h"
#include "server/Server.h"
#include "sound/SoundManager.h"
#include "stage/popups/PopupInGameStart.h"
#include "storage/ELOCAL_DATA_KEY.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupManager.h"
#include "world/WorldMapManager.h"
#include "world/hud/WorldMapUI.h"
#include "world/script/MissionScriptEventManager.h"

using EventHelper::TacoRacing;
using ProjectExtensions::Locale;

COMPONENT(PopupTacoRacing);

static constexpr int PARTICLES_ABOVE = 10;        // the popup, in its sorting order
static constexpr float SECONDS_UNTIL_SHOWN = 20;  // the loading layer's spinner
static constexpr float SHUTTER_SPEED = 3;         // openings a second

void PopupTacoRacing::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, BTN_close, BTN_detail, BTN_goStage, BTN_getReward, TXT_title, TXT_noti_1, TXT_detail, TXT_goStage,
           TXT_getReward, TXT_remainTime, RT_shutter, m_spine, flowerParticle, _tableView);
}

void PopupTacoRacing::PrevOpen() {
    QorPopup::PrevOpen();
    BTN_close->gameObject->SetActive(false);
    flowerParticle->gameObject->SetActive(false);
    TXT_title->SetText(Locale("POPUP_TACO_RACE_TITLE"));
    TXT_noti_1->SetText(Locale("POPUP_TACO_RACE_NOTI"));
    TXT_detail->SetText(Locale("POPUP_TACO_RACE_DETAIL"));
    TXT_goStage->SetText(Locale("BT_COLLECT_EVENT"));
    const auto races = TacoRacing::It().Get(false, false);
    if (races.empty()) return ChangePhase(E_PHASE::end);
    e = std::make_shared<ServerStatics::PermanentEvent>(*races.front());

    SetBlocked(true);
    auto [rank, group] = TacoRacing::It().GetSortedUsers();
    ServerModel::Instance().tacoRaceRank = rank;
    race_group_list = std::move(group);
    const bool hasPrize = !ExtensionMethod::IsNullOrEmpty(TacoRacing::It().PrizeOf(rank));
    TXT_getReward->SetText(Locale(hasPrize ? "BT_GET_REWARD" : "BT_CONFIRM_RANK"));
    PrepareCharacter();
    _timer.Start(*this, Co_Timer());
}

void PopupTacoRacing::PostOpen() {
    QorPopup::PostOpen();
    BTN_close->gameObject->SetActive(true);
    if (!e) return;
    m_spine->timeScale = 1;
    _tableView->FixScroll();
    _tableView->Init([this](int rank, int prevRank) { OnRanked(rank, prevRank); });
    StartRoutine(Co_ShowUpShutter());
}

// The time, and which button there is

Routine PopupTacoRacing::Co_Timer() {
    ChangePhase(E_PHASE::playing);
    co_await TimeLeft::Co_CountDown(TXT_remainTime, "POPUP_TACO_RACE_END_DATE_1", [this] { return e->GetLeftTime(); });
    ChangePhase(E_PHASE::reward);
    co_await TimeLeft::Co_CountDown(TXT_remainTime, "POPUP_TACO_RACE_END_DATE_2", [this] { return TimeToClaim(); });
    ChangePhase(E_PHASE::end);
}

TimeSpan PopupTacoRacing::TimeToClaim() const {
    if (!TacoRacing::It().HasUnclaimedResult()) return {};
    return e->GetLeftTime() + TimeSpan::FromHours(TacoRacing::It().RewardTime());
}

void PopupTacoRacing::ChangePhase(E_PHASE phase) {
    BTN_goStage->gameObject->SetActive(phase == E_PHASE::playing);
    BTN_getReward->gameObject->SetActive(phase == E_PHASE::reward);
    if (phase != E_PHASE::end) return;
    TXT_remainTime->SetText(Locale("POPUP_TACO_RACE_END_DATE_3"));
    TacoRacing::It().ResetPushCache();
}

void PopupTacoRacing::OnButtonEvent(Button& button) {
    if (SimpleLoading::IsShowing() || IsAnimating() || isClosing) return;
    QorPopup::OnButtonEvent(button);
    if (BTN_close == &button) CloseWithAnimation();
    if (BTN_detail == &button) ShowRules();
    if (BTN_goStage == &button) GoToNextStage();
    if (BTN_getReward == &button) ClaimReward();
}

void PopupTacoRacing::GoToNextStage() {
    const auto remember = [self = Ref(this)](bool isHighLevel) {
        if (self) self->isHighLevel = isHighLevel;
    };
    const auto driveAway = [self = Ref(this)] {
        if (self) self->CloseWithAnimation();
    };
    const auto close = [self = Ref(this)] {
        if (self) self->Close();
    };
    PopupInGameStart::GoStage(remember, driveAway, close, false);
}

void PopupTacoRacing::PostClose() {
    const auto map = WorldMapManager::Instance();
    if (isHighLevel && map && map->worldMapUI() && !MissionScriptEventManager::Instance().playingEvent())
        map->worldMapUI()->OnHighLevel();
}

void PopupTacoRacing::ShowRules() {
    PopupManager::Instance().Show<PopupTacoRacingDetail>(nullptr, [self = Ref(this)](const Parameters&) {
        if (self) self->_tableView->ChangeMyName();
    });
}

// The reward

void PopupTacoRacing::ClaimReward() {
    const EventHelper::GroupRace::KeptGroup group(TacoRacing::It());
    const auto standing = [raceId = e->subevent_id] {
        Json calls = Json::Array();
        TacoRacing::It().AddStandingCalls(calls, raceId);
        return calls;
    };
    RewardClaim{.popup = this,
                .standing = standing,
                .putBack = [group] { group.PutBack(); },
                .showRank = [this] { return ShowFinalStanding(); },
                .claim = [](int rank, auto answered) { Server::Instance().taco_reward(answered, rank, false); },
                .settledRank = TacoRacing::ClaimedRank,
                .prize = [](int rank) { return TacoRacing::It().PrizeOf(rank); },
                .finish = [this] { Finish(); }}
        .Start();
}

int PopupTacoRacing::ShowFinalStanding() {
    const int rank = TacoRacing::It().GetSortedUsers().first;
    ServerModel::Instance().tacoRaceRank = rank;
    _tableView->Init({});
    _tableView->StartAnimation();
    return rank;
}

void PopupTacoRacing::Finish() {
    _timer.Stop();
    ChangePhase(E_PHASE::end);
    Preferences::SetInt(ELOCAL_DATA_KEY::TACO_RACING_PREV_RANK, 0);
    Preferences::SetInt(ELOCAL_DATA_KEY::TACO_RACING_PREV_TACO_CNT, 0);
    Close();
}

// The character

void PopupTacoRacing::PrepareCharacter() {
    flowerParticle->SetSortingLayer(sortingLayerName());
    flowerParticle->sortingOrder = sortingOrder() + PARTICLES_ABOVE;
    m_spine->SetData(WorldMapAssetBundleManager::GetObject<SkeletonData>(TacoRacing::It().AssetBundlePath(),
                                                                         "UI_EVENTPOPUP_QUENBY_SkeletonData"));
    m_spine->SetSkin("hat2");
    m_spine->timeScale = 0;  // until the popup has opened
    const auto celebrate = [this](const std::string& event) {
        if (event != "paticle") return;
        flowerParticle->gameObject->SetActive(true);
        flowerParticle->Play();
    };
    const bool isRunning = e->GetLeftTime() > TimeSpan();
    if (isRunning) m_spine->Play("TOBBLE_idle", true);
    else m_spine->Play("TOBBLE_reward", true, {}, celebrate);
}

void PopupTacoRacing::CloseWithAnimation() {
    if (!e) return Close();
    if (std::exchange(isClosing, true)) return;
    m_spine->Play("TOBBLE_hide", false, [this](const std::string&) { Close(); });
    StartRoutine(Co_Crash());
}

Routine PopupTacoRacing::Co_Crash() {
    co_await Seconds(0.5);
    SoundManager::Instance().PlaySFX("Truck_hitted");
}

// The ranking

Routine PopupTacoRacing::Co_ShowUpShutter() {
    const Vector2 shut = RT_shutter->SizeDelta();
    for (float part = 0; part < 1;) {
        co_await NextFrame();
        part = std::min(1.0f, part + float(Time::delta) * SHUTTER_SPEED);
        RT_shutter->SetSizeDelta({shut.x, shut.y * (1 - part)});
    }
    _tableView->StartAnimation();
    _tableView->UnfixScroll();
}

void PopupTacoRacing::OnRanked(int rank, int prevRank) {
    SetBlocked(false);
    ServerModel::Instance().tacoRaceRank = rank;
    std::vector<EventHelper::PushUserData> players;
    for (const auto& member : race_group_list)
        players.push_back({member->user_id, ExtensionMethod::IntValue(member->taco_cnt()), member->lang, member->tz});
    TacoRacing::It().CheckAndSendPushMsgOverRank(players, rank, prevRank);
}

void PopupTacoRacing::SetBlocked(bool isBlocked) {
    if (std::exchange(_isBlocked, isBlocked) == isBlocked) return;
    if (isBlocked) SimpleLoading::Show(SECONDS_UNTIL_SHOWN);
    else SimpleLoading::Hide();
}
