#pragma once

#include <functional>
#include <memory>

#include "core/routines/CoroutineStarter.h"
#include "data/statics/events/PermanentEvent.h"
#include "events/shared/races/SeenStanding.h"
#include "storage/ELOCAL_DATA_KEY.h"
#include "ui/popup/QorPopup.h"

class Button;
class EveryoneTubeTableView;
class Image;
class Label;
class Skeleton;
namespace ServerDatas {
struct TubeInfo;
}

// The tube race: Pibbo's shop window in the colours of the player's tier, and the ranking of their group. Its button
// starts a run; after the season it shows the result. The parameter "event" is the season, a PermanentEvent.
class PopupEveryoneTube : public QorPopup {
public:
    enum class E_PHASE {
        tuto,    // the first run, which explains itself
        none,    // a free run
        cash,    // the next free one is not ready yet
        reward,  // the season is over, and its result unclaimed
        end,
    };
    static constexpr EventHelper::SeenStanding SEEN{ELOCAL_DATA_KEY::TUBE_PREV_SEASON, ELOCAL_DATA_KEY::TUBE_PREV_RANK,
                                                    ELOCAL_DATA_KEY::TUBE_PREV_LIKE_CNT};

    void OnButtonEvent(Button& button) override;
    void OnAndroidBackbutton() override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;
    void PostOpen() override;
    void PrevClose() override;
    void PostClose() override;

private:
    int RaceId() const { return _event.subevent_id; }
    std::shared_ptr<ServerDatas::TubeInfo> Entry() const;  // null until the player has joined the season
    int CurrentTier() const;

    // The shop window
    void ShowTier(int tier);
    void ShowRanking();
    void ShowAdvert();
    void SetPause(bool inPause, bool check_sound);
    void AnimationState_Complete();
    void AnimationComplete_Tobble();
    void AnimationComplete_Quenby();

    // What the button does, and when that changes
    void ChangePhase(E_PHASE status);
    Routine Co_Timer();
    Routine Co_PlayTimer();
    Routine Co_ADsTimer();

    // A run
    bool TakesTouches() const;
    void OnPlay();
    void RequestRun(const char* method);
    void PayForRun();
    void GoToInGame(E_PHASE inPhase);

    // The first time (PopupEveryoneTube_Tutorial.cpp)
    void PlayTutorial();
    void PointAtPlay();
    void Say(const char* speaker, const char* animation, int place, int line, const char* sound);
    void TalkBox_OnEndDialogue2();
    void TalkBox_OnEndDialogue3();
    void TalkBox_OnEndDialogue4();

    // The result of a season (PopupEveryoneTube_Result.cpp)
    void ShowSeasonEnd();
    void CloseWindow();
    void OnReward();
    void ClaimReward();
    void ShowResult();
    void OnClaimFailed();
    void ShowRewardPopup(std::function<void()> endCallBack, int inCurTier, int inNextTier);
    void TellOfTierChange();

    Ref<GameObject> OBJ_loading360, OBJ_prev_league, OBJ_tutorial, OBJ_tutorial_mask;
    Ref<Image> IMG_bg, IMG_table, IMG_pause, IMG_play, IMG_tier_bg, IMG_computer, IMG_tier_title;
    Ref<Image> IMG_wait;  // beside the time until the next free show
    Ref<Button> BTN_detail, BTN_close, BTN_play, BTN_play_ads, BTN_reward, BTN_skip, BTN_stop;
    Ref<Label> TXT_remainTime, TXT_tier_title, TXT_play, TXT_play_ads, TXT_reward, TXT_prev_league;
    Ref<Skeleton> m_spine, m_spine_tobble, m_spine_quenby;
    Ref<EveryoneTubeTableView> _tableView;

    ServerStatics::PermanentEvent _event;  // a copy: the schedule may be read anew
    E_PHASE _status = E_PHASE::tuto;
    int action_tobble = 1, action_quenby = 1;  // which of their two idles plays
    int finalRank = 0;                         // 0 while it isn't known
    bool bPause = false, endThemaBGM = true;
    bool _hasClaimFailed = false;  // then the cross only closes
    CoroutineStarter _playTimer, _adsTimer;
};
