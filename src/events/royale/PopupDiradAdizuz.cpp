/*
 * Shows the team ranking in three steps that depend on each other. ReplaceSeen compares the
 * present standing with the last one seen, remembers the new one and builds the team cells in
 * their old state. Once the ranking is shown, OnStandingShown lets new points fly to the player's
 * team, and MoveTeams then brings the cells up to date. Apart from that, the phase decides whether
 * hearts can be sent, and ShowReward splits the prize into a page for the team and one for its
 * leader.
 */
#include "events/royale/PopupDiradAdizuz.h"

#include <algorithm>

#include "core/ExtensionMethod.h"
#include "core/platform/NetworkHelper.h"
#include "data/OnceADay.h"
#include "data/TimeManager.h"
#include "data/model/ServerModel.h"
#include "data/model/records/races/RoyaleInfo.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/rewards/RoyaleReward.h"
#include "engine/Log.h"
#include "engine/interface/Button.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/templates/Template.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "events/rewards/PopupAngelReward.h"
#include "events/royale/PrefabDiradAdizuzTeamCell.h"
#include "events/shared/RoundRequest.h"
#include "events/shared/races/RaceLeaders.h"
#include "events/shared/races/RaceRow.h"
#include "events/shared/races/RaceTableView.h"
#include "locale/ProjectExtensions.h"
#include "server/Server.h"
#include "sound/SoundManager.h"
#include "ui/IndicatorUI.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/OnOpened.h"
#include "ui/popup/PopupAttribute.h"
#include "ui/rewards/RewardEffector.h"

using EventHelper::DiradAdizuz;
using ProjectExtensions::Locale;

POPUP(PopupDiradAdizuz, "Event/DiradAdizuz", PopupAttribute::NO_BARS);

void PopupDiradAdizuz::Describe(Fields& field) {
    RacePopup::Describe(field);
    FIELDS(field, BTN_sendHeart, BTN_sendHeartDisable, TXT_sendHeartTime, RT_team1, RT_team2, RT_team3, RT_team4,
           teamCellPrefab, myTeamCellPrefab, effectSprites);
}

void PopupDiradAdizuz::ChangePhase(E_PHASE phase) {
    RacePopup::ChangePhase(phase);
    // Only a show in play offers hearts; every other phase stops the countdown and shows that the
    // event is over.
    if (phase == E_PHASE::playing) heartTimer.Start(*this, Co_HeartTimer());
    else DisableHearts();
}

void PopupDiradAdizuz::OnOwnButton(Button& button) {
    if (BTN_sendHeart == &button) SendHearts();
}

// The teams

EventHelper::Standing PopupDiradAdizuz::ReplaceSeen(EventHelper::Standing now) {
    const DiradAdizuz::Teams ranking = DiradAdizuz::It().GetTeams();
    _now.rank = now.rank;
    _now.score = now.points;
    _now.teamRank = DiradAdizuz::It().Rank();
    if (now.rank == 0) Log::Info("[Royale] 그룹내에 자기 자신이 포함되어 있지 않음!!");

    // Ordered by group id, a team keeps its index however the ranking changes, so the remembered
    // ranks and scores can be matched by index. The cells use the same index.
    teamInfos_sortByID = ranking;
    std::ranges::stable_sort(teamInfos_sortByID, {},
                             [](const auto& team) { return ExtensionMethod::LongValue(team->group_id); });
    // The arrays filled below have room for TEAMS entries only.
    if (teamInfos_sortByID.size() > TEAMS) teamInfos_sortByID.resize(TEAMS);
    for (size_t team = 0; team < teamInfos_sortByID.size(); ++team) {
        const auto place = std::ranges::find(ranking, teamInfos_sortByID[team]);
        // Places count from 1. If the ranking is 9, 7, 10, 8, the teams with ids 7, 8, 9, 10 get
        // the ranks 2, 4, 1, 3.
        _now.teamRanks[team] = int(place - ranking.begin()) + 1;
        _now.teamScores[team] = teamInfos_sortByID[team]->TotalScore();
    }

    // Must be read before Remember replaces it, since the lanterns, the push and the cells all
    // need the earlier state.
    SeenRoyale before = SeenRoyale::Of(e->subevent_id);
    // The lower value keeps the difference from going negative: 500 seen and 120 now gives no
    // lanterns, 80 seen and 120 now gives 40.
    before.score = std::min(before.score, _now.score);  // at first it was that of the player's own goal
    _newLanterns = _now.rank > 0 ? _now.score - before.score : 0;
    // Without a rank for both player and team nothing is remembered, so the next look still
    // compares with the last complete standing.
    if (_now.rank > 0 && _now.teamRank > 0) {
        _now.Remember(e->subevent_id);
        TellOvertakenTeam(ranking, before.teamRank);
    }
    CreateTeamCells(before);
    return {before.rank, before.score};
}

void PopupDiradAdizuz::TellOvertakenTeam(const DiradAdizuz::Teams& ranking, int prevTeamRank) const {
    // The rank counts from 1 and the list from 0, so the rank itself is the index of the team just
    // behind. Rising from 3 to 2 addresses ranking[2], the team now third. Nothing is sent without
    // a rise, or when no team is behind. The caller makes sure that the rank is above 0.
    if (_now.teamRank >= prevTeamRank || size_t(_now.teamRank) >= ranking.size()) return;
    using enum EventHelper::OverRankPush;
    const bool isFirst = _now.teamRank == 1;
    const auto group = ExtensionMethod::LongValue(ranking[size_t(_now.teamRank)]->group_id);
    Server::Instance().royale_sendPushToGroup({}, e->subevent_id, group,
                                              int(isFirst ? Royale_Team_Top : Royale_Team_Other), false);
    Log::Warning(
        Text::Format("Royale 팀 역전 푸시 : {0} : {1}", group, isFirst ? "Royale_Team_Top" : "Royale_Team_Other"));
}

void PopupDiradAdizuz::CreateTeamCells(const SeenRoyale& before) {
    const Ref<Transform> places[] = {RT_team2, RT_team3, RT_team4};
    size_t others = 0;
    for (size_t team = 0; team < teamInfos_sortByID.size(); ++team) {
        const auto& info = *teamInfos_sortByID[team];
        const bool isMine = info.IsMyTeam();
        // There are only three places for other teams. If the player's own team is not in the
        // list, a fourth one gets no cell and its entry in teamCells stays null.
        if (!isMine && others == std::size(places)) continue;  // without the player's team
        const auto& original = isMine ? myTeamCellPrefab : teamCellPrefab;
        const auto copy = GameObject::Clone(*original->gameObject, (isMine ? RT_team1 : places[others]).Get());
        copy->SetActive(true);
        copy->transform->SetLocalPosition({});
        if (!isMine) ++others;
        teamCells[team] = copy->GetComponent<PrefabDiradAdizuzTeamCell>();
        // The cell starts with the rank and score last seen, so that MoveTeams has a change to
        // show.
        teamCells[team]->Init(int(others), before.teamRanks[team], before.teamScores[team], info);
    }
}

void PopupDiradAdizuz::OnStandingShown() {
    // With new points the cells wait until the lanterns have landed; otherwise they move at once.
    if (_newLanterns > 0) SendLanterns(_newLanterns);
    else MoveTeams();
}

void PopupDiradAdizuz::SendLanterns(int count) {
    const auto mine = std::ranges::find_if(teamCells, [](const auto& cell) { return cell && cell->IsMine; });
    // The player's row is among the leaders or in the table. If neither has it, the lanterns start
    // from the table itself, and without a cell for the team they fly to its empty place.
    const auto row = leaders->MyRow() ? leaders->MyRow() : tableView->MyRow();  // null while it is out of view
    const Vector3 from = row ? row->GetEffectPosition() : tableView->transform->Position();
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

static std::optional<OnceADay::Last> FindSentHearts() {
    const auto& own = ServerModel::Instance().royale_private_info;
    // No record or no time means that hearts have not been sent yet.
    if (!own || ExtensionMethod::IsNullOrEmpty(own->send_heart_time)) return std::nullopt;
    const double sent = ExtensionMethod::DoubleValue(own->send_heart_time);
    return OnceADay::Last{TimeManager::GetTimeFromUnixTimeStamp(sent, false)};
}

static void SetSentHeartsBack(DateTime now) {
    // The time is kept as text in whole seconds, as FindSentHearts reads it: 1700000000123
    // milliseconds become "1700000000". The record must exist.
    ServerModel::Instance().royale_private_info->send_heart_time =
        Text::From(std::int64_t(now.UnixMilliseconds() / 1000));
}

// Takes the last sending from the server's record of the player, through the two functions above.
static const OnceADay SENT("royale_private_info", OnceADay::OfTheServer,
                           OnceADay::Record{FindSentHearts, SetSentHeartsBack});

void PopupDiradAdizuz::ShowHeartButton(bool canSend) {
    BTN_sendHeart->gameObject->SetActive(canSend);
    BTN_sendHeartDisable->gameObject->SetActive(!canSend);
}

Routine PopupDiradAdizuz::Co_HeartTimer() {
    // Runs while today's hearts are already sent, and tests again each second. When the day
    // changes, the loop ends and the button returns without reopening the popup.
    while (SENT.HasCome()) {
        ShowHeartButton(false);
        TXT_sendHeartTime->SetText(TimeManager::GetTimeString(int(SENT.UntilTomorrow().TotalSeconds())));
        co_await Seconds(1);
    }
    ShowHeartButton(true);
}

void PopupDiradAdizuz::DisableHearts() {
    // Stopped first, or the countdown would overwrite the closing text and could bring the button
    // back.
    heartTimer.Stop();
    ShowHeartButton(false);
    TXT_sendHeartTime->SetText(Locale("EVENT_DONE"));
}

void PopupDiradAdizuz::SendHearts() {
    // Without a network the player is told so, and the retry calls this method again only while
    // the popup is there.
    if (!NetworkHelper::IsOnline()) return RoundRequest::TellOffline(WhileThere(*this, [this] { SendHearts(); }));
    const auto onAnswered = SimpleLoading::ShowUntil([self = Ref(this)](bool isSuccess) {
        // A successful answer is not enough: the record must also show today's sending before the
        // player is told that the hearts are out.
        if (!isSuccess || !SENT.HasCome()) return;
        IndicatorUI::Show(IndicatorText::INDICATOR_ROYALE_TEAM_HEART, {}, 0.75f);
        // The popup may have closed before the answer, or the show may have ended. The countdown
        // has to be started anew because it finished when it showed the button.
        if (self && self->curPhase == E_PHASE::playing) self->heartTimer.Start(*self, self->Co_HeartTimer());
    });
    Server::Instance().royale_sendHeart(onAnswered, e->subevent_id, false);
}

// The reward

// For the place of the team, and for leading it.
void PopupDiradAdizuz::ShowReward(const UnseenRewards::Reward& prize) {
    using enum PopupAngelReward::EParam;
    static constexpr const char* BADGE = "LAZER_ROYALE_BADGE";
    std::vector<Parameters> pages;
    const auto subtitle = [](const char* key, int rank) {
        return Text::Replace(Locale(key), "[rank]", Text::From(rank));
    };
    const DiradAdizuz& show = DiradAdizuz::It();
    const auto leader = show.ClaimedRank() == 1 ? DiradAdizuz::RewardFor("leader") : nullptr;
    // Takes the leader's items out of the prize so that each page lists its own. Without a
    // leader's reward the text is empty and there is nothing to separate.
    const auto [ofTeam, ofLeader] = prize.Split(leader ? leader->item_ids : "");
    if (ofTeam) {
        // A reference into the vector, so it must not be used after another page is added.
        Parameters& page = pages.emplace_back(PopupAngelReward::Paid(ofTeam));
        page.Set(S_SUB_TITLE, subtitle("LAZER_ROYALE_TEAM_REWARD", show.Rank()));
        page.Set(S_SKIN_NAME, std::string("DiradAdizuz"));
    }
    // The leader gets this page for the badge even if no items came with it; items are set only
    // when there are some.
    if (leader) {
        const std::string warning = Text::Replace(Locale("EVENT_BADGE_WARNING"), "[badge]", Locale(BADGE));
        Parameters page{{S_SUB_TITLE, subtitle("LAZER_ROYALE_LEADER_REWARD", 1)},
                        {S_SUB_TITLE_CONTENT, ProjectExtensions::ConvertPost(warning)},
                        {S_SKIN_NAME, std::string("DiradAdizuz")},
                        {B_UPDATE_FROM_SERVER_DATA, true},
                        {S_REWARD_BADGE, Text::Format("{0},{1},{2}", BADGE, DiradAdizuz::EVENT_ID, 1)},
                        {ON_OPENED, ofLeader.receipt}};
        if (ofLeader) page.Set(S_REWARD_ITEM_IDS, ofLeader.items);
        pages.push_back(std::move(page));
    }
    // With no page to close, nothing would call Finish later, so it is called here.
    if (pages.empty()) return Finish();
    const auto finish = WhileThere(*this, [this] { Finish(); });
    PopupAngelReward::Show(finish, true, std::move(pages));
}
