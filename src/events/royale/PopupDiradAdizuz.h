#pragma once

#include <array>
#include <memory>
#include <vector>

#include "core/CoroutineStarter.h"
#include "engine/values/TimeSpan.h"
#include "events/royale/DiradAdizuzTableView.h"
#include "events/royale/SeenRoyale.h"
#include "events/shared/NextStage.h"
#include "ui/popup/QorPopup.h"

class Button;
class Label;
class PrefabDiradAdizuzRanker;
class PrefabDiradAdizuzTeamCell;
class Sprite;
namespace ServerDatas {
struct RoyaleSectionInfo;
}
namespace ServerStatics {
struct PermanentEvent;
}

// The lantern show for a player who is in a team: the four teams on their columns, and who shines in the player's own.
// What has changed since the last look plays once. Its buttons lead to the next stage, or claim the reward when the
// show is over, and send the team a heart, once a day.
class PopupDiradAdizuz : public QorPopup {
public:
    enum class E_PHASE { playing, reward, end };

    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;
    void PostOpen() override;
    void PostClose() override;

private:
    static constexpr size_t TEAMS = EventHelper::DiradAdizuz::TEAMS;
    using Team = std::shared_ptr<ServerDatas::RoyaleSectionInfo>;

    // The time, and what the button does
    Routine Co_Timer();
    TimeSpan TimeToClaim() const;
    void ChangePhase(E_PHASE phase);
    void OnMainButton();
    void ShowRules();

    // The standing
    void ShowStanding();
    void TellOvertaken(const SeenRoyale& before) const;
    void ShowRanker(int prevRank);
    void CreateTeamCells(const SeenRoyale& before);
    Routine Co_ShowChange(SeenRoyale before);
    void SendLanterns(int count);
    void MoveTeams();

    // Hearts for the team
    Routine Co_HeartTimer();
    void ShowHeartButton(bool canSend);
    void DisableHearts();
    void SendHearts();

    // The reward
    void ClaimReward();
    int ShowFinalStanding();
    void ShowRewards();
    void Finish();

    Ref<GameObject> OBJ_block;  // keeps touches away while players move
    Ref<Button> BTN_close, BTN_sendHeart, BTN_sendHeartDisable, BTN_gameStart, BTN_info;
    Ref<Label> TXT_remainTime, TXT_team, TXT_sendHeart, TXT_sendHeartDisable, TXT_sendHeartTime, TXT_gameStart,
        TXT_title;
    Ref<Transform> RT_team1, RT_team2, RT_team3, RT_team4, RT_rankerRoot;  // the player's team is the first
    Ref<DiradAdizuzTableView> tableView;
    Ref<PrefabDiradAdizuzRanker> rankerPrefab;
    Ref<PrefabDiradAdizuzTeamCell> teamCellPrefab, myTeamCellPrefab;
    std::vector<Ref<Sprite>> effectSprites;          // the lanterns
    std::vector<Ref<Transform>> posArr, hideposArr;  // where the leader stands, and from where they come

    std::shared_ptr<const ServerStatics::PermanentEvent> e;  // null when there is no show any more
    DiradAdizuzTableView::Group groupInfos;
    std::vector<Team> teamInfos_sortByRank, teamInfos_sortByID;
    SeenRoyale _now;
    Ref<PrefabDiradAdizuzRanker> ranker;
    std::array<Ref<PrefabDiradAdizuzTeamCell>, TEAMS> teamCells;  // in the order of their ids
    NextStage _nextStage;
    CoroutineStarter _timer, heartTimer;
    E_PHASE _curPhase = E_PHASE::playing;
    bool _isReady = false;       // all players have their places
    bool isTodaySended = false;  // hearts
};
