#include "events/royale/PopupDiradAdizuz.h"

#include <algorithm>
#include <utility>

#include "core/ExtensionMethod.h"
#include "core/NetworkHelper.h"
#include "data/TimeLeft.h"
#include "data/TimeManager.h"
#include "data/model/ServerModel.h"
#include "data/model/records/races/RoyaleInfo.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/rewards/RoyaleReward.h"
#include "engine/Log.h"
#include "engine/interface/Button.h"
#include "engine/interface/Label.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/templates/Template.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "events/rewards/PopupAngelReward.h"
#include "events/royale/PopupDiradAdizuzDetail.h"
#include "events/royale/PrefabDiradAdizuzRanker.h"
#include "events/royale/PrefabDiradAdizuzTeamCell.h"
#include "events/shared/RewardClaim.h"
#include "events/shared/RoundRequest.h"
#include "locale/ProjectExtensions.h"
#include "server/Server.h"
#include "sound/SoundManager.h"
#include "ui/IndicatorUI.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupManager.h"
#include "ui/rewards/RewardEffector.h"

using EventHelper::DiradAdizuz;
using ProjectExtensions::Locale;

COMPONENT(PopupDiradAdizuz);

static constexpr const char* BADGE = "LAZER_ROYALE_BADGE";

void PopupDiradAdizuz::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, OBJ_block, BTN_close, BTN_sendHeart, BTN_sendHeartDisable, BTN_gameStart, BTN_info, TXT_remainTime,
           TXT_team, TXT_sendHeart, TXT_sendHeartDisable, TXT_sendHeartTime, TXT_gameStart, TXT_title, RT_team1,
           RT_team2, RT_team3, RT_team4, RT_rankerRoot, tableView, rankerPrefab, teamCellPrefab, myTeamCellPrefab,
           effectSprites, posArr, hideposArr);
}

void PopupDiradAdizuz::PrevOpen() {
    QorPopup::PrevOpen();
    TXT_title->SetText(Locale("LAZER_ROYALE_TITLE"));
    TXT_team->SetText(Locale("LAZER_ROYALE_MYTEAM"));
    for (const auto& text : {TXT_sendHeart, TXT_sendHeartDisable}) text->SetText(Locale("LAZER_ROYALE_SEND_HEART"));
    const auto shows = DiradAdizuz::It().Get(false, false);
    if (shows.empty()) {
        ChangePhase(E_PHASE::end);
        _isReady = true;
        return OBJ_block->SetActive(false);
    }
    e = std::make_shared<ServerStatics::PermanentEvent>(*shows.front());
    SoundManager::Instance().PlayThemaBGM("BGM_Ingame_DiradAdizuz");
    ShowStanding();
    _timer.Start(*this, Co_Timer());
}

void PopupDiradAdizuz::PostOpen() {
    QorPopup::PostOpen();
    if (e) tableView->StartAnimation();
}

void PopupDiradAdizuz::PostClose() {
    if (!_nextStage.IsTaken()) SoundManager::Instance().StopThemaBGM();  // it goes on until the stage
    _nextStage.OnPopupClosed();
}

// The time, and what the button does

Routine PopupDiradAdizuz::Co_Timer() {
    ChangePhase(E_PHASE::playing);
    co_await TimeLeft::Co_CountDown(TXT_remainTime, "EVENT_POPUP_END_DATE_1", [this] { return e->GetLeftTime(); });
    ChangePhase(E_PHASE::reward);
    co_await TimeLeft::Co_CountDown(TXT_remainTime, "EVENT_POPUP_END_DATE_2", [this] { return TimeToClaim(); });
    ChangePhase(E_PHASE::end);
}

TimeSpan PopupDiradAdizuz::TimeToClaim() const {
    if (!DiradAdizuz::It().HasUnclaimedResult()) return {};
    return e->GetLeftTime() + TimeSpan::FromHours(DiradAdizuz::It().RewardTime());
}

void PopupDiradAdizuz::ChangePhase(E_PHASE phase) {
    _curPhase = phase;
    if (phase == E_PHASE::playing) {
        TXT_gameStart->SetText(Locale("LAZER_ROYALE_GOSTAGE"));
        return heartTimer.Start(*this, Co_HeartTimer());
    }
    DisableHearts();
    if (phase == E_PHASE::reward)
        return TXT_gameStart->SetText(Locale(DiradAdizuz::It().HasPrize() ? "BT_GET_REWARD" : "BT_CONFIRM_RANK"));
    DiradAdizuz::It().ResetPushCache();
    TXT_gameStart->SetText(Locale("EVENT_DONE"));
    TXT_remainTime->SetText(Locale("EVENT_POPUP_END_DATE_3"));
}

void PopupDiradAdizuz::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (IsAnimating() || SimpleLoading::IsShowing()) return;
    if (BTN_close == &button) return Close();
    if (!_isReady) return;
    if (BTN_gameStart == &button) OnMainButton();
    if (BTN_info == &button) ShowRules();
    if (BTN_sendHeart == &button) SendHearts();
}

void PopupDiradAdizuz::OnMainButton() {
    if (_curPhase == E_PHASE::playing) _nextStage.Go(*this);
    if (_curPhase == E_PHASE::reward) ClaimReward();
    if (_curPhase == E_PHASE::end) Close();
}

void PopupDiradAdizuz::ShowRules() {
    PopupManager::Instance().Show<PopupDiradAdizuzDetail>(nullptr, [self = Ref(this)](const Parameters&) {
        if (!self) return;
        self->tableView->ChangeMyName();
        if (self->ranker && self->ranker->isMine) self->ranker->ChangeMyName();
    });
}

// The standing

void PopupDiradAdizuz::ShowStanding() {
    DiradAdizuz& show = DiradAdizuz::It();
    std::tie(_now.rank, groupInfos) = show.GetGroup();
    std::tie(_now.teamRank, teamInfos_sortByRank) = show.GetTeams();
    show.FindRank();
    _now.score = show.Score();

    teamInfos_sortByID = teamInfos_sortByRank;
    std::ranges::stable_sort(teamInfos_sortByID, {},
                             [](const Team& team) { return ExtensionMethod::LongValue(team->group_id); });
    if (teamInfos_sortByID.size() > TEAMS) teamInfos_sortByID.resize(TEAMS);
    for (size_t team = 0; team < teamInfos_sortByID.size(); ++team) {
        const auto place = std::ranges::find(teamInfos_sortByRank, teamInfos_sortByID[team]);
        _now.teamRanks[team] = int(place - teamInfos_sortByRank.begin()) + 1;
        _now.teamScores[team] = teamInfos_sortByID[team]->TotalScore();
    }

    SeenRoyale before = SeenRoyale::Of(e->subevent_id);
    before.score = std::min(before.score, _now.score);  // at first it was that of the player's own goal
    if (_now.rank > 0 && _now.teamRank > 0) {
        _now.Remember();
        TellOvertaken(before);
    }
    ShowRanker(before.rank);
    CreateTeamCells(before);
    OBJ_block->SetActive(true);
    tableView->FixScroll();
    tableView->Init(groupInfos, _now.rank, before.rank, before.score, [this, before] {
        tableView->UnfixScroll();
        StartRoutine(Co_ShowChange(before));
    });
}

void PopupDiradAdizuz::TellOvertaken(const SeenRoyale& before) const {
    std::vector<EventHelper::PushUserData> players;
    for (const auto& member : groupInfos)
        players.push_back({member->user_id, ExtensionMethod::IntValue(member->cnt), member->lang, member->tz});
    DiradAdizuz::It().CheckAndSendPushMsgOverRank(players, _now.rank, before.rank);

    if (_now.teamRank >= before.teamRank || size_t(_now.teamRank) >= teamInfos_sortByRank.size()) return;
    using enum EventHelper::OverRankPush;
    const bool isFirst = _now.teamRank == 1;
    const auto group = ExtensionMethod::LongValue(teamInfos_sortByRank[size_t(_now.teamRank)]->group_id);
    Server::Instance().royale_sendPushToGroup({}, e->subevent_id, group,
                                              int(isFirst ? Royale_Team_Top : Royale_Team_Other), false);
    Log::Warning(
        Text::Format("Royale 팀 역전 푸시 : {0} : {1}", group, isFirst ? "Royale_Team_Top" : "Royale_Team_Other"));
}

// Who has just taken the lead waits behind the list.
void PopupDiradAdizuz::ShowRanker(int prevRank) {
    if (!ranker) {
        const auto copy = GameObject::Clone(*rankerPrefab->gameObject, RT_rankerRoot.Get());
        copy->SetActive(true);
        ranker = copy->GetComponent<PrefabDiradAdizuzRanker>();
    }
    ranker->Init(groupInfos.empty() ? nullptr : groupInfos.front().get(), 1, _now.rank == 1);
    ranker->isHided = _now.rank == 1 && prevRank > 1;
    ranker->transform->SetLocalPosition((ranker->isHided ? hideposArr : posArr).at(0)->LocalPosition());
}

void PopupDiradAdizuz::CreateTeamCells(const SeenRoyale& before) {
    const Ref<Transform> places[] = {RT_team2, RT_team3, RT_team4};
    size_t others = 0;
    for (size_t team = 0; team < teamInfos_sortByID.size(); ++team) {
        const auto& info = *teamInfos_sortByID[team];
        const bool isMine = info.IsMyTeam();
        if (!isMine && others == std::size(places)) continue;  // without the player's team
        const auto& original = isMine ? myTeamCellPrefab : teamCellPrefab;
        const auto copy = GameObject::Clone(*original->gameObject, (isMine ? RT_team1 : places[others]).Get());
        copy->SetActive(true);
        copy->transform->SetLocalPosition({});
        if (!isMine) ++others;
        teamCells[team] = copy->GetComponent<PrefabDiradAdizuzTeamCell>();
        teamCells[team]->Init(int(others), before.teamRanks[team], before.teamScores[team], info);
    }
}

Routine PopupDiradAdizuz::Co_ShowChange(SeenRoyale before) {
    static constexpr double SLIDE = 0.5;
    if (std::exchange(ranker->isHided, false)) {
        SoundManager::Instance().PlaySFX("Smash_Ranking", 400);
        Tween::MoveLocal(*ranker->transform, posArr.at(0)->LocalPosition(), SLIDE).Ease(EEase::OUT_BACK);
        co_await Seconds(SLIDE);
    } else if (ranker->isMine && before.score != _now.score) {
        co_await ranker->Co_ChangePoint(before.score, _now.score);
    }
    OBJ_block->SetActive(false);
    _isReady = true;
    if (_now.rank > 0 && _now.score > before.score) SendLanterns(_now.score - before.score);
    else MoveTeams();
}

// What the player has added flies to their team, and then the columns move.
void PopupDiradAdizuz::SendLanterns(int count) {
    const auto mine = std::ranges::find_if(teamCells, [](const auto& cell) { return cell && cell->IsMine; });
    const Vector3 from = ranker->isMine ? ranker->GetEffectPosition() : tableView->GetMyCellEffectPosition();
    const Vector3 goal = mine == teamCells.end() ? RT_team1->Position() : (*mine)->GetEffectPosition();
    const auto effector = Template::Load(RewardEffector::TEMPLATE)->Instantiate<RewardEffector>(transform);
    effector->transform->SetPosition(from);
    effector->SetOrder(sortingOrder() + 11);
    effector->onFinished = [this] { MoveTeams(); };
    effector->Play(effectSprites, count, {goal.x, goal.y}, false);
    SoundManager::Instance().PlaySFX("Object_Miravel_Rescue");
}

void PopupDiradAdizuz::MoveTeams() {
    for (size_t team = 0; team < teamInfos_sortByID.size(); ++team)
        if (teamCells[team])
            teamCells[team]->SetRank(_now.teamRanks[team], _now.teamScores[team], *teamInfos_sortByID[team], false);
}

// Hearts for the team

static bool HasSentToday() {
    const auto own = ServerModel::Instance().royale_private_info;
    if (!own || ExtensionMethod::IsNullOrEmpty(own->send_heart_time)) return false;
    const double sent = ExtensionMethod::DoubleValue(own->send_heart_time);
    return TimeManager::GetTimeFromUnixTimeStamp(sent, false).Date() == ServerModel::Instance().serverTime().Date();
}

void PopupDiradAdizuz::ShowHeartButton(bool canSend) {
    BTN_sendHeart->gameObject->SetActive(canSend);
    BTN_sendHeartDisable->gameObject->SetActive(!canSend);
}

Routine PopupDiradAdizuz::Co_HeartTimer() {
    isTodaySended = HasSentToday();
    const DateTime tomorrow = e->serverTimeLocalOrGmt().Date().AddDays(1);
    while (isTodaySended) {
        const int left = int((tomorrow - e->serverTimeLocalOrGmt()).TotalSeconds());
        if (left < 1) break;
        ShowHeartButton(false);
        TXT_sendHeartTime->SetText(TimeManager::GetTimeString(left));
        co_await Seconds(1);
    }
    isTodaySended = false;
    ShowHeartButton(true);
}

void PopupDiradAdizuz::DisableHearts() {
    heartTimer.Stop();
    ShowHeartButton(false);
    TXT_sendHeartTime->SetText(Locale("EVENT_DONE"));
}

void PopupDiradAdizuz::SendHearts() {
    if (!NetworkHelper::IsOnline()) return RoundRequest::TellOffline();
    SimpleLoading::Show(3);
    const auto onAnswered = [self = Ref(this)](bool isSuccess) {
        SimpleLoading::Hide();
        if (!isSuccess || !HasSentToday()) return;
        IndicatorUI::Show(IndicatorText::INDICATOR_ROYALE_TEAM_HEART, {}, 0.75f);
        if (self && self->_curPhase == E_PHASE::playing) self->heartTimer.Start(*self, self->Co_HeartTimer());
    };
    Server::Instance().royale_sendHeart(onAnswered, e->subevent_id, false);
}

// The reward

void PopupDiradAdizuz::ClaimReward() {
    const EventHelper::GroupRace::KeptGroup group(DiradAdizuz::It());
    const int raceId = e->subevent_id;
    const auto standing = [raceId] {
        Json calls = Json::Array();
        DiradAdizuz::It().AddStandingCalls(calls, raceId);
        return calls;
    };
    RewardClaim{.popup = this,
                .standing = standing,
                .putBack = [group] { group.PutBack(); },
                .showRank = [this] { return ShowFinalStanding(); },
                .claim = [raceId](int, auto answered) { Server::Instance().royale_reward(answered, raceId, false); },
                .settledRank = [] { return DiradAdizuz::It().ClaimedRank(); },
                .prize = [](int) { return std::string(); },  // ShowRewards has the pages
                .finish = [this] { ShowRewards(); }}
        .Start();
}

int PopupDiradAdizuz::ShowFinalStanding() {
    DiradAdizuz& show = DiradAdizuz::It();
    std::tie(_now.rank, groupInfos) = show.GetGroup();
    _now.teamRank = show.FindRank();
    if (_now.rank == 0 || _now.teamRank == 0) return 0;
    _now.score = show.Score();
    ShowRanker(0);
    tableView->Init(groupInfos, _now.rank, _now.rank, _now.score, {});
    tableView->StartAnimation();
    return _now.rank;
}

void PopupDiradAdizuz::ShowRewards() {
    using enum PopupAngelReward::EParam;
    std::vector<Parameters> pages;
    const auto subtitle = [](const char* key, int rank) {
        return Text::Replace(Locale(key), "[rank]", Text::From(rank));
    };
    if (const std::string items = DiradAdizuz::It().PrizeOf(_now.teamRank); !items.empty())
        pages.push_back({{S_SUB_TITLE, subtitle("LAZER_ROYALE_TEAM_REWARD", _now.teamRank)},
                         {S_SKIN_NAME, std::string("DiradAdizuz")},
                         {B_UPDATE_FROM_SERVER_DATA, true},
                         {S_REWARD_ITEM_IDS, items}});
    if (const auto reward = DiradAdizuz::RewardFor("leader"); reward && DiradAdizuz::It().ClaimedRank() == 1) {
        const std::string warning = Text::Replace(Locale("EVENT_BADGE_WARNING"), "[badge]", Locale(BADGE));
        Parameters page{{S_SUB_TITLE, subtitle("LAZER_ROYALE_LEADER_REWARD", 1)},
                        {S_SUB_TITLE_CONTENT, ProjectExtensions::ConvertPost(warning)},
                        {S_SKIN_NAME, std::string("DiradAdizuz")},
                        {B_UPDATE_FROM_SERVER_DATA, true},
                        {S_REWARD_BADGE, Text::Format("{0},{1},{2}", BADGE, DiradAdizuz::EVENT_ID, 1)}};
        if (!ExtensionMethod::IsNullOrEmpty(reward->item_ids)) page.Set(S_REWARD_ITEM_IDS, reward->item_ids);
        pages.push_back(std::move(page));
    }
    if (pages.empty()) return Finish();
    const auto finish = [self = Ref(this)] {
        if (self) self->Finish();
    };
    PopupAngelReward::Show(finish, true, std::move(pages));
}

void PopupDiradAdizuz::Finish() {
    _timer.Stop();
    ChangePhase(E_PHASE::end);
    SeenRoyale::Forget();
    Close();
}
