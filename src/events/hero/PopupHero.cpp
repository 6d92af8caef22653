#include "events/hero/PopupHero.h"

#include <utility>

#include "core/ExtensionMethod.h"
#include "data/TimeLeft.h"
#include "data/model/ServerModel.h"
#include "data/model/records/races/HeroInfo.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/files/Preferences.h"
#include "engine/interface/Button.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "events/hero/Hero.h"
#include "events/hero/HurdleRun.h"
#include "events/hero/PopupHeroDetail.h"
#include "events/hero/PrefabHeroHighRanker.h"
#include "events/shared/RewardClaim.h"
#include "locale/ProjectExtensions.h"
#include "server/Server.h"
#include "sound/SoundManager.h"
#include "storage/ELOCAL_DATA_KEY.h"
#include "ui/popup/PopupManager.h"

using EventHelper::Hero;
using ProjectExtensions::Locale;

COMPONENT(PopupHero);

void PopupHero::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, OBJ_block, BTN_close, BTN_info, BTN_gameStart, TXT_remainTime, TXT_title, TXT_detail, TXT_gameStart,
           TXT_done, RT_leftProgress, RT_leftDone, RT_done, tableView, RT_upper_base, m_highRanker, posArr, hideposArr);
}

void PopupHero::PrevOpen() {
    QorPopup::PrevOpen();
    TXT_title->SetText(Locale("POPUP_HERO_TITLE"));
    TXT_detail->SetText(Locale("POPUP_HERO_DETAIL_VIEW"));
    const auto races = Hero::It().Get(false, false);
    if (races.empty()) {
        ChangePhase(E_PHASE::end);
        isClickable = true;
        return OBJ_block->SetActive(false);
    }
    e = std::make_shared<ServerStatics::PermanentEvent>(*races.front());

    auto [rank, group] = Hero::It().GetGroup();
    ServerModel::Instance().heroRank = rank;
    hero_group_list = std::move(group);
    const Seen before = RememberStanding(rank);
    CreateHighRankerCell(before.rank, rank, before.clearCount);
    TellOvertakenPlayers(rank, before.rank);

    OBJ_block->SetActive(true);
    tableView->FixScroll();
    tableView->Init(hero_group_list, rank, before.rank, before.clearCount, [this, before] {
        tableView->UnfixScroll();
        StartRoutine(ShowHighRankerCell(before.rank, before.clearCount));
    });
    RT_leftProgress->Prepare();
    SoundManager::Instance().PlayThemaBGM("BGM_Event_Hero");
    _timer.Start(*this, Co_Timer());
}

void PopupHero::PostOpen() {
    QorPopup::PostOpen();
    if (!e) return;
    RT_leftProgress->Run(curPhase == E_PHASE::playing);
    tableView->StartAnimation();
}

// The time, and what the button does

Routine PopupHero::Co_Timer() {
    ChangePhase(E_PHASE::playing);
    co_await TimeLeft::Co_CountDown(TXT_remainTime, "POPUP_HERO_REMAIN_TIME_1", [this] { return e->GetLeftTime(); });
    ChangePhase(E_PHASE::reward);
    co_await TimeLeft::Co_CountDown(TXT_remainTime, "POPUP_HERO_REMAIN_TIME_2", [this] { return TimeToClaim(); });
    ChangePhase(E_PHASE::end);
}

TimeSpan PopupHero::TimeToClaim() const {
    if (Hero::ClaimedRank() != 0 || Hero::ClearCount() < 1) return {};
    return e->GetLeftTime() + TimeSpan::FromHours(Hero::It().RewardTime());
}

void PopupHero::ChangePhase(E_PHASE phase) {
    curPhase = phase;
    SetupLeftUI(phase != E_PHASE::playing);
    if (phase == E_PHASE::playing) TXT_gameStart->SetText(Locale("POPUP_HERO_GO_STAGE"));
    const auto hasPrize = [] { return !ExtensionMethod::IsNullOrEmpty(Hero::It().PrizeOf(Hero::It().Rank())); };
    if (phase == E_PHASE::reward) TXT_gameStart->SetText(Locale(hasPrize() ? "BT_GET_REWARD" : "BT_CONFIRM_RANK"));
    if (phase != E_PHASE::end) return;
    Hero::It().ResetPushCache();
    TXT_gameStart->SetText(Locale("EVENT_DONE"));
    TXT_remainTime->SetText(Locale("POPUP_HERO_REMAIN_TIME_3"));
}

void PopupHero::SetupLeftUI(bool isEventDone) {
    if (RT_leftDone->IsActive() == isEventDone) return;
    RT_leftProgress->gameObject->SetActive(!isEventDone);
    RT_leftDone->SetActive(isEventDone);
    if (!isEventDone) return;
    static constexpr Vector2 CURTAIN{400, 252};
    TXT_done->SetText(Locale("POPUP_HERO_DATE_DONE"));
    RT_done->SetSize({0, CURTAIN.y});
    Tween::Size(*RT_done, CURTAIN, 1).Ease(EEase::OUT_BOUNCE);
}

void PopupHero::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (IsAnimating()) return;
    if (BTN_close == &button) return Close();
    if (!isClickable) return;
    if (BTN_gameStart == &button) OnMainButton();
    if (BTN_info == &button) ShowRules();
}

void PopupHero::OnMainButton() {
    if (curPhase == E_PHASE::playing) _nextStage.Go(*this);
    if (curPhase == E_PHASE::reward) ClaimReward();
    if (curPhase == E_PHASE::end) Close();
}

void PopupHero::PostClose() {
    if (e && !_nextStage.IsTaken()) SoundManager::Instance().StopThemaBGM();
    _nextStage.OnPopupClosed();
}

void PopupHero::ShowRules() {
    PopupManager::Instance().Show<PopupHeroDetail>(nullptr, [self = Ref(this)](const Parameters&) {
        if (!self) return;
        self->tableView->ChangeMyName();
        self->RefreshHighRankerCell();
    });
}

// The reward

void PopupHero::ClaimReward() {
    const EventHelper::GroupRace::KeptGroup group(Hero::It());
    const auto standing = [raceId = e->subevent_id] {
        Json calls = Json::Array();
        Hero::It().AddStandingCalls(calls, raceId);
        return calls;
    };
    RewardClaim{
        .popup = this,
        .standing = standing,
        .putBack = [group] { group.PutBack(); },
        .showRank = [this] { return ShowFinalStanding(); },
        .claim = [raceId = e->subevent_id](
                     int rank, auto answered) { Server::Instance().hero_reward(answered, raceId, rank, false); },
        .settledRank = Hero::ClaimedRank,
        .prize = [](int rank) { return Hero::It().PrizeOf(rank); },
        .finish = [this] { Finish(); }}
        .Start();
}

int PopupHero::ShowFinalStanding() {
    auto [rank, group] = Hero::It().GetGroup();
    ServerModel::Instance().heroRank = rank;
    if (rank == 0) return 0;
    hero_group_list = std::move(group);
    CreateHighRankerCell(0, rank, 0);
    tableView->Init(hero_group_list, rank, 0, 0, {});
    tableView->StartAnimation();
    return rank;
}

void PopupHero::Finish() {
    _timer.Stop();
    ChangePhase(E_PHASE::end);
    for (const char* key :
         {ELOCAL_DATA_KEY::HERO_PREV_RANK, ELOCAL_DATA_KEY::HERO_PREV_CLEAR_COUNT, ELOCAL_DATA_KEY::HERO_PREV_SEASON})
        Preferences::Delete(key);
    Close();
}

// The standing

// What the player saw the last time, in the same race. Without a place in the group that stays for another time.
PopupHero::Seen PopupHero::RememberStanding(int rank) {
    using namespace ELOCAL_DATA_KEY;
    const auto entry = ServerModel::Instance().hero_info;
    if (!entry || rank == 0) return {};
    Seen before, now;
    if (const int race = ExtensionMethod::IntValue(entry->race_id); Preferences::GetInt(HERO_PREV_SEASON) == race) {
        before = {Preferences::GetInt(HERO_PREV_RANK), Preferences::GetInt(HERO_PREV_CLEAR_COUNT)};
        now = {rank, Hero::ClearCount()};
    } else {
        Preferences::SetInt(HERO_PREV_SEASON, race);
        Preferences::SetInt(HERO_HURDLE_INDEX, 0);
    }
    Preferences::SetInt(HERO_PREV_RANK, now.rank);
    Preferences::SetInt(HERO_PREV_CLEAR_COUNT, now.clearCount);
    return before;
}

void PopupHero::TellOvertakenPlayers(int rank, int prevRank) const {
    std::vector<EventHelper::PushUserData> players;
    for (const auto& member : hero_group_list)
        players.push_back({member->user_id, member->ClearCount(), member->lang, member->tz});
    Hero::It().CheckAndSendPushMsgOverRank(players, rank, prevRank);
}

Ref<PrefabHeroHighRanker> PopupHero::CreateLeader() {
    const auto copy = GameObject::Clone(*m_highRanker->gameObject, RT_upper_base.Get());
    copy->SetActive(true);
    return copy->GetComponent<PrefabHeroHighRanker>();
}

void PopupHero::CreateHighRankerCell(int prevRank, int curRank, int prevClearCount) {
    const bool hasClimbed = curRank >= 1 && curRank <= LEADERS && prevRank > curRank;
    while (highRankers.size() < LEADERS) highRankers.push_back(CreateLeader());
    for (int i = 0; i < LEADERS; ++i) {
        const auto& leader = highRankers[size_t(i)];
        const bool isMine = i + 1 == curRank;
        const auto* data = size_t(i) < hero_group_list.size() ? hero_group_list[size_t(i)].get() : nullptr;
        leader->Init(data, i + 1, isMine);
        leader->isHided = hasClimbed && isMine;
        const auto& places = leader->isHided ? hideposArr : posArr;
        leader->transform->SetLocalPosition(places.at(size_t(i))->LocalPosition());
    }
    if (!hasClimbed || prevRank > LEADERS) return;
    if (!tempCell) tempCell = CreateLeader();
    tempCell->transform->SetLocalPosition(posArr.at(size_t(prevRank - 1))->LocalPosition());
    tempCell->Init(hero_group_list.at(size_t(curRank - 1)).get(), prevRank, true);
    tempCell->SetPrevData(prevClearCount, prevRank);
}

Routine PopupHero::ShowHighRankerCell(int prevRank, int prevPoint) {
    static constexpr double SLIDE = 0.5;
    if (tempCell) {
        co_await tempCell->Co_ChangePoint(prevPoint, Hero::ClearCount());
        const Vector3 below = hideposArr.at(size_t(prevRank - 1))->LocalPosition();
        tempCell->TurnOnLight(true);
        Tween::MoveLocal(*tempCell->transform, below, SLIDE).Ease(EEase::IN_BACK);
        co_await Seconds(SLIDE);
        tempCell->TurnOnLight(false);
    }
    for (int i = 0; i < LEADERS; ++i) {
        const auto leader = highRankers[size_t(i)];
        if (!std::exchange(leader->isHided, false)) continue;
        SoundManager::Instance().PlaySFX("Smash_Ranking", 400);
        leader->TurnOnLight(true);
        Tween::MoveLocal(*leader->transform, posArr.at(size_t(i))->LocalPosition(), SLIDE).Ease(EEase::OUT_BACK);
        co_await Seconds(SLIDE);
        leader->TurnOnLight(false);
    }
    isClickable = true;
    OBJ_block->SetActive(false);
}

void PopupHero::RefreshHighRankerCell() {
    for (const auto& leader : highRankers)
        if (leader->isMine) leader->ChangeMyName();
}
