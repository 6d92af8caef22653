#pragma once

#include <memory>
#include <string>
#include <vector>

#include "core/CoroutineStarter.h"
#include "engine/values/TimeSpan.h"
#include "events/hero/HeroTableView.h"
#include "events/shared/NextStage.h"
#include "ui/popup/QorPopup.h"

class Button;
class HurdleRun;
class Label;
class PrefabHeroHighRanker;
class RectTransform;
namespace ServerStatics {
struct PermanentEvent;
}

// The hero race: Tobble on the track, the three leaders, and the rest of the group below them.
// Its button leads to the next stage; when the race is over it claims the reward.
class PopupHero : public QorPopup {
public:
    enum class E_PHASE { playing, reward, end };

    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;
    void PostOpen() override;
    void PostClose() override;

private:
    using Group = HeroTableView::Group;
    static constexpr int LEADERS = HeroTableView::LEADERS;
    struct Seen {
        int rank = 0, clearCount = 0;
    };

    // The time, and what the button does
    Routine Co_Timer();
    TimeSpan TimeToClaim() const;
    void ChangePhase(E_PHASE phase);
    void SetupLeftUI(bool isEventDone);
    void OnMainButton();
    void ClaimReward();
    int ShowFinalStanding();
    void Finish();
    void ShowRules();

    // The standing. A player who joins the leaders slides in from below the others.
    static Seen RememberStanding(int rank);
    void TellOvertakenPlayers(int rank, int prevRank) const;
    void CreateHighRankerCell(int prevRank, int curRank, int prevClearCount);
    Ref<PrefabHeroHighRanker> CreateLeader();
    Routine ShowHighRankerCell(int prevRank, int prevPoint);
    void RefreshHighRankerCell();

    Ref<GameObject> OBJ_block;  // keeps touches away while players move
    Ref<Button> BTN_close, BTN_info, BTN_gameStart;
    Ref<Label> TXT_remainTime, TXT_title, TXT_detail, TXT_gameStart, TXT_done;
    Ref<HurdleRun> RT_leftProgress;  // the picture while the race runs,
    Ref<GameObject> RT_leftDone;     // and afterwards,
    Ref<RectTransform> RT_done;      // when a curtain opens
    Ref<HeroTableView> tableView;
    Ref<Transform> RT_upper_base;
    Ref<PrefabHeroHighRanker> m_highRanker;          // the template
    std::vector<Ref<Transform>> posArr, hideposArr;  // where the leaders stand, and from where they come
    std::vector<Ref<PrefabHeroHighRanker>> highRankers;
    Ref<PrefabHeroHighRanker> tempCell;  // the player at their old place among the leaders

    std::shared_ptr<const ServerStatics::PermanentEvent> e;  // null when there is no race any more
    Group hero_group_list;
    E_PHASE curPhase = E_PHASE::playing;
    CoroutineStarter _timer;
    NextStage _nextStage;
    bool isClickable = false;  // all players have their places
};
