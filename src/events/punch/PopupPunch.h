#pragma once

#include <memory>
#include <string>
#include <vector>

#include "core/CoroutineStarter.h"
#include "engine/values/TimeSpan.h"
#include "events/punch/PunchTableView.h"
#include "events/shared/NextStage.h"
#include "ui/popup/QorPopup.h"

class Button;
class Label;
class PrefabPunchHighRanker;
class Skeleton;
namespace ServerStatics {
struct PermanentEvent;
}

// The Punch race: the machine with the points of each power, the three leaders, and the rest of the group below them.
// Its button leads to the next stage; when the race is over it claims the reward.
class PopupPunch : public QorPopup {
public:
    enum class E_PHASE { playing, reward, end };

    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;
    void PostOpen() override;
    void PostClose() override { _nextStage.OnPopupClosed(); }

private:
    using Group = PunchTableView::Group;
    static constexpr int LEADERS = PunchTableView::LEADERS;
    struct Seen {
        int rank = 0, score = 0;
    };

    // The time, and what the button does
    Routine Co_Timer();
    TimeSpan TimeToClaim() const;
    void ChangePhase(E_PHASE phase);
    void OnMainButton();
    void ClaimReward();
    int ShowFinalStanding();
    void Finish();
    void ShowRules();

    // The machine
    void PrepareMachine();
    void PlaySpineAnimation(int power);
    int Power() const;

    // The standing. A player who joins the leaders slides in from below the others.
    static Seen RememberStanding(int rank);
    void TellOvertakenPlayers(int rank, int prevRank) const;
    void CreateHighRankerCell(int prevRank, int curRank, int prevScore);
    Ref<PrefabPunchHighRanker> CreateLeader();
    Routine ShowHighRankerCell(int prevRank, int prevPoint);
    void RefreshHighRankerCell();

    Ref<GameObject> OBJ_block;  // keeps touches away while players move
    Ref<Button> BTN_close, BTN_info, BTN_gameStart, BTN_spine;
    Ref<Label> TXT_remainTime, TXT_title, TXT_detail, TXT_gameStart;
    Ref<Label> TXT_score1, TXT_score2, TXT_score3, TXT_score4;  // the points of power 0 to 3
    Ref<Skeleton> m_spine;
    Ref<PunchTableView> tableView;
    Ref<Transform> RT_upper_base;
    Ref<PrefabPunchHighRanker> m_highRanker;         // the template
    std::vector<Ref<Transform>> posArr, hideposArr;  // where the leaders stand, and from where they come
    std::vector<Ref<PrefabPunchHighRanker>> highRankers;
    Ref<PrefabPunchHighRanker> tempCell;  // the player at their old place among the leaders

    std::shared_ptr<const ServerStatics::PermanentEvent> e;  // null when there is no race any more
    Group punch_group_list;
    E_PHASE curPhase = E_PHASE::playing;
    CoroutineStarter _timer;
    NextStage _nextStage;
    bool isClickable = false;           // all players have their places
    bool isSpineAnimation = false;      // the machine is being hit
    bool skipMachineAnimation = false;  // its first hit is silent, for the player's entrance
};
