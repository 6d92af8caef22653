#include "events/punch/PopupPunch.h"

#include <utility>

#include "assets/WorldMapAssetBundleManager.h"
#include "core/ExtensionMethod.h"
#include "data/TimeLeft.h"
#include "data/model/ServerModel.h"
#include "data/model/records/races/PunchInfo.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/files/Preferences.h"
#include "engine/interface/Button.h"
#include "engine/interface/Label.h"
#include "engine/motion/Skeleton.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "events/punch/PopupPunchDetail.h"
#include "events/punch/PrefabPunchHighRanker.h"
#include "events/punch/Punch.h"
#include "events/shared/RewardClaim.h"
#include "locale/ProjectExtensions.h"
#include "server/Server.h"
#include "sound/SoundManager.h"
#include "storage/ELOCAL_DATA_KEY.h"
#include "ui/popup/PopupManager.h"

using EventHelper::Punch;
using ProjectExtensions::Locale;

COMPONENT(PopupPunch);

void PopupPunch::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, OBJ_block, BTN_close, BTN_info, BTN_gameStart, BTN_spine, TXT_remainTime, TXT_title, TXT_detail,
           TXT_gameStart, TXT_score1, TXT_score2, TXT_score3, TXT_score4, m_spine, tableView, RT_upper_base,
           m_highRanker, posArr, hideposArr);
}

void PopupPunch::PrevOpen() {
    QorPopup::PrevOpen();
    TXT_title->SetText(Locale("POPUP_PUNCH_TITLE"));
    TXT_detail->SetText(Locale("POPUP_PUNCH_DETAIL_VIEW"));
    const auto races = Punch::It().Get(false, false);
    if (races.empty()) {
        ChangePhase(E_PHASE::end);
        isClickable = true;
        return OBJ_block->SetActive(false);
    }
    e = std::make_shared<ServerStatics::PermanentEvent>(*races.front());

    auto [rank, group] = Punch::It().GetGroup();
    ServerModel::Instance().punchRank = rank;
    punch_group_list = std::move(group);
    const Seen before = RememberStanding(rank);
    CreateHighRankerCell(before.rank, rank, before.score);
    TellOvertakenPlayers(rank, before.rank);

    OBJ_block->SetActive(true);
    tableView->FixScroll();
    tableView->Init(punch_group_list, rank, before.rank, before.score, [this, before] {
        tableView->UnfixScroll();
        StartRoutine(ShowHighRankerCell(before.rank, before.score));
    });
    skipMachineAnimation = rank >= 1 && rank <= LEADERS && rank < before.rank;
    PrepareMachine();
    _timer.Start(*this, Co_Timer());
}

void PopupPunch::PostOpen() {
    QorPopup::PostOpen();
    if (!e) return;
    m_spine->timeScale = 1;
    PlaySpineAnimation(Power());
    tableView->StartAnimation();
}

// The time, and what the button does

Routine PopupPunch::Co_Timer() {
    ChangePhase(E_PHASE::playing);
    co_await TimeLeft::Co_CountDown(TXT_remainTime, "POPUP_PUNCH_REMAIN_TIME_1", [this] { return e->GetLeftTime(); });
    ChangePhase(E_PHASE::reward);
    co_await TimeLeft::Co_CountDown(TXT_remainTime, "POPUP_PUNCH_REMAIN_TIME_2", [this] { return TimeToClaim(); });
    ChangePhase(E_PHASE::end);
}

TimeSpan PopupPunch::TimeToClaim() const {
    if (Punch::ClaimedRank() != 0 || Punch::Score() < 1) return {};
    return e->GetLeftTime() + TimeSpan::FromHours(Punch::It().RewardTime());
}

void PopupPunch::ChangePhase(E_PHASE phase) {
    curPhase = phase;
    if (phase == E_PHASE::playing) TXT_gameStart->SetText(Locale("POPUP_PUNCH_GO_STAGE"));
    const auto hasPrize = [] { return !ExtensionMethod::IsNullOrEmpty(Punch::It().PrizeOf(Punch::It().Rank())); };
    if (phase == E_PHASE::reward) TXT_gameStart->SetText(Locale(hasPrize() ? "BT_GET_REWARD" : "BT_CONFIRM_RANK"));
    if (phase != E_PHASE::end) return;
    Punch::It().ResetPushCache();
    TXT_gameStart->SetText(Locale("EVENT_DONE"));
    TXT_remainTime->SetText(Locale("POPUP_PUNCH_REMAIN_TIME_3"));
}

void PopupPunch::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (IsAnimating()) return;
    if (BTN_close == &button) return Close();
    if (!isClickable) return;
    if (BTN_gameStart == &button) OnMainButton();
    if (BTN_info == &button) ShowRules();
    if (BTN_spine == &button && e && !isSpineAnimation) PlaySpineAnimation(Power());
}

void PopupPunch::OnMainButton() {
    if (curPhase == E_PHASE::playing) _nextStage.Go(*this);
    if (curPhase == E_PHASE::reward) ClaimReward();
    if (curPhase == E_PHASE::end) Close();
}

void PopupPunch::ShowRules() {
    PopupManager::Instance().Show<PopupPunchDetail>(nullptr, [self = Ref(this)](const Parameters&) {
        if (!self) return;
        self->tableView->ChangeMyName();
        self->RefreshHighRankerCell();
    });
}

// The reward

void PopupPunch::ClaimReward() {
    const EventHelper::GroupRace::KeptGroup group(Punch::It());
    const auto standing = [raceId = e->subevent_id] {
        Json calls = Json::Array();
        Punch::It().AddStandingCalls(calls, raceId);
        return calls;
    };
    RewardClaim{.popup = this,
                .standing = standing,
                .putBack = [group] { group.PutBack(); },
                .showRank = [this] { return ShowFinalStanding(); },
                .claim = [](int rank, auto answered) { Server::Instance().punch_reward(answered, rank, false); },
                .settledRank = Punch::ClaimedRank,
                .prize = [](int rank) { return Punch::It().PrizeOf(rank); },
                .finish = [this] { Finish(); }}
        .Start();
}

int PopupPunch::ShowFinalStanding() {
    auto [rank, group] = Punch::It().GetGroup();
    ServerModel::Instance().punchRank = rank;
    if (rank == 0) return 0;
    punch_group_list = std::move(group);
    CreateHighRankerCell(0, rank, 0);
    tableView->Init(punch_group_list, rank, 0, 0, {});
    tableView->StartAnimation();
    return rank;
}

void PopupPunch::Finish() {
    _timer.Stop();
    ChangePhase(E_PHASE::end);
    for (const char* key :
         {ELOCAL_DATA_KEY::PUNCH_PREV_RANK, ELOCAL_DATA_KEY::PUNCH_PREV_SCORE, ELOCAL_DATA_KEY::PUNCH_PREV_SEASON})
        Preferences::Delete(key);
    Close();
}

// The machine

int PopupPunch::Power() const { return Punch::It().GetPower(e->subevent_id); }

void PopupPunch::PrepareMachine() {
    const Ref<Label> scores[] = {TXT_score1, TXT_score2, TXT_score3, TXT_score4};
    for (int power = 0; power <= Punch::MAX_POWER; ++power)
        scores[power]->SetText(Text::From(Punch::It().GetScoreTable(power)));
    m_spine->SetData(WorldMapAssetBundleManager::GetObject<SkeletonData>(Punch::It().AssetBundlePath(),
                                                                         "UI_SMASHHANDS_POPUP_SkeletonData"));
    m_spine->timeScale = 0;  // until the popup has opened
    m_spine->Play("idle1", true);
}

void PopupPunch::PlaySpineAnimation(int power) {
    isSpineAnimation = true;
    if (!std::exchange(skipMachineAnimation, false)) SoundManager::Instance().PlaySFX("Smash_Machine");
    m_spine->Play("start" + Text::From(power + 1), false, [this, power](const std::string&) {
        isSpineAnimation = false;
        m_spine->Play("idle" + Text::From(power + 2), true);
    });
}

// The standing

// What the player saw the last time, in the same race. Without a place in the group that stays for another time.
PopupPunch::Seen PopupPunch::RememberStanding(int rank) {
    using namespace ELOCAL_DATA_KEY;
    const auto entry = ServerModel::Instance().punch_info;
    if (!entry || rank == 0) return {};
    Seen before, now;
    if (const int race = ExtensionMethod::IntValue(entry->race_id); Preferences::GetInt(PUNCH_PREV_SEASON) == race) {
        before = {Preferences::GetInt(PUNCH_PREV_RANK), Preferences::GetInt(PUNCH_PREV_SCORE)};
        now = {rank, Punch::Score()};
    } else {
        Preferences::SetInt(PUNCH_PREV_SEASON, race);
    }
    Preferences::SetInt(PUNCH_PREV_RANK, now.rank);
    Preferences::SetInt(PUNCH_PREV_SCORE, now.score);
    return before;
}

void PopupPunch::TellOvertakenPlayers(int rank, int prevRank) const {
    std::vector<EventHelper::PushUserData> players;
    for (const auto& member : punch_group_list)
        players.push_back({member->user_id, ExtensionMethod::IntValue(member->score), member->lang, member->tz});
    Punch::It().CheckAndSendPushMsgOverRank(players, rank, prevRank);
}

Ref<PrefabPunchHighRanker> PopupPunch::CreateLeader() {
    const auto copy = GameObject::Clone(*m_highRanker->gameObject, RT_upper_base.Get());
    copy->SetActive(true);
    return copy->GetComponent<PrefabPunchHighRanker>();
}

void PopupPunch::CreateHighRankerCell(int prevRank, int curRank, int prevScore) {
    const std::string bundle = Punch::It().AssetBundlePath();
    const bool hasClimbed = curRank >= 1 && curRank <= LEADERS && prevRank > curRank;
    while (highRankers.size() < LEADERS) highRankers.push_back(CreateLeader());
    for (int i = 0; i < LEADERS; ++i) {
        const auto& leader = highRankers[size_t(i)];
        const bool isMine = i + 1 == curRank;
        const auto* data = size_t(i) < punch_group_list.size() ? punch_group_list[size_t(i)].get() : nullptr;
        leader->Init(data, i + 1, bundle, isMine);
        leader->isHided = hasClimbed && isMine;
        const auto& places = leader->isHided ? hideposArr : posArr;
        leader->transform->SetLocalPosition(places.at(size_t(i))->LocalPosition());
    }
    if (!hasClimbed || prevRank > LEADERS) return;
    if (!tempCell) tempCell = CreateLeader();
    tempCell->transform->SetLocalPosition(posArr.at(size_t(prevRank - 1))->LocalPosition());
    tempCell->Init(punch_group_list.at(size_t(curRank - 1)).get(), prevRank, bundle, true);
    tempCell->SetPrevData(bundle, prevRank, prevScore);
}

Routine PopupPunch::ShowHighRankerCell(int prevRank, int prevPoint) {
    static constexpr double SLIDE = 0.5;
    if (tempCell) {
        co_await tempCell->Co_ChangePoint(prevPoint, Punch::Score());
        const Vector3 below = hideposArr.at(size_t(prevRank - 1))->LocalPosition();
        Tween::MoveLocal(*tempCell->transform, below, SLIDE).Ease(EEase::IN_BACK);
        co_await Seconds(SLIDE);
    }
    for (int i = 0; i < LEADERS; ++i) {
        const auto leader = highRankers[size_t(i)];
        if (!std::exchange(leader->isHided, false)) continue;
        SoundManager::Instance().PlaySFX("Smash_Ranking", 400);
        Tween::MoveLocal(*leader->transform, posArr.at(size_t(i))->LocalPosition(), SLIDE).Ease(EEase::OUT_BACK);
        co_await Seconds(SLIDE);
    }
    isClickable = true;
    OBJ_block->SetActive(false);
}

void PopupPunch::RefreshHighRankerCell() {
    for (const auto& leader : highRankers)
        if (leader->isMine) leader->ChangeMyName();
}
