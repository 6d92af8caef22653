#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "app/StreamingVideo.h"
#include "core/routines/CoroutineStarter.h"
#include "data/statics/events/CoffeeCave.h"
#include "engine/motion/Skeleton.h"
#include "events/shared/NextStage.h"
#include "events/shared/races/SeenStanding.h"
#include "server/UnseenRewards.h"
#include "storage/ELOCAL_DATA_KEY.h"
#include "ui/popup/QorPopup.h"

class Button;
class CoffeeCaveTableView;
class Image;
class Label;
class RectTransform;
namespace ServerStatics {
struct PermanentEvent;
}

// Quenby's cellar: on one side the ranking, on the other the counter with her, the machine and ten cups. Beans and
// clean cups become coffee; used cups are washed (PopupCoffeeCave_Making.cpp). When the race is over a curtain falls,
// and the player claims their reward.
class PopupCoffeeCave : public QorPopup {
public:
    enum class E_PHASE { PLAYING, REWARD, END };
    static constexpr EventHelper::SeenStanding SEEN{ELOCAL_DATA_KEY::COFFEE_CAVE_PREV_SEASON,
                                                    ELOCAL_DATA_KEY::COFFEE_CAVE_PREV_RANK,
                                                    ELOCAL_DATA_KEY::COFFEE_CAVE_PREV_SCORE};

    void OnButtonEvent(Button& button) override;
    void OnAndroidBackbutton() override;
    void Describe(Fields& field) override;

    // A film over everything that comes and goes with a motion. The game's sounds pause for it.
    static Routine Co_ShowVideo(std::string videoName, StreamingVideo::ESHOW_TYPE showType, int width, int height);

protected:
    void PrevOpen() override;
    void PostOpen() override;
    void PrevClose() override;
    void PostClose() override;

private:
    using EType = ServerStatics::CoffeeCave::EType;

    // The time
    Routine Co_Timer();
    void ChangePhase(E_PHASE phase);
    int Race() const;  // its id; 0 when there is none any more

    // The hot time
    Routine Co_CheckHotTimeEvent();
    Routine Co_HotTimer();
    void SetHotTimeMode(bool isOn);

    // What the cellar shows
    void PrepareCups();
    void RefreshData();
    void RefreshButtons();
    void RefreshQuenbySkin(bool skipAnimation, bool afterWashing);
    void SetSpineQuenbyIdleMotion();
    void RefreshCoffeeMachine(bool skipAnimation);
    void ShowCurtain(bool bShow, float delay, float duration, bool isClosed, std::function<void()> callback);
    void ShowCleanCups();
    void SetCollider(bool block);  // keeps touches away while something happens
    void PlayQuenby(const char* animation, const char* inHotTime, bool loops, std::function<void()> onEnd = {});

    // The ranking
    void RefreshTableView(bool skipAnimation, bool sendPush);
    void FetchStanding();

    // At the opening: beans once a day, and Quenby's word to whoever is new
    void CheckAttendReward();
    Routine Co_ShowGift();
    bool ShowGift();  // the beans that have come and were not seen
    void CheckTutorial();
    void TalkBox_OnEndDialogue();

    void ClaimReward();
    void ShowReward(const UnseenRewards::Reward& prize);

    // Making coffee, and washing up
    EType MakingType() const;
    bool TakesTouches() const;
    bool IsTableMoving() const;
    void Brew(bool isOneShot);
    void TakeCoffee(bool isOneShot);
    void OnCoffeeMade(bool isSuccess, EType type, bool isOneShot);
    Routine Co_RemoveCup(int removeCount);
    Routine MakeCoffee(EType type, bool isOneShot, int usedCups);
    bool PourForLastCoffees();  // false when there is nothing to pour
    Routine Co_PourForLastCoffees(int pointsPerSecond);
    static int MiniGamePoints(bool isOneShot);
    void UseCash(EType type);
    void OnCashUsed(EType type, const Parameters& answer);
    void GoToCashShop();
    void StopWashing();
    Routine Co_WashTime();
    Routine Co_Wash();

    Ref<GameObject> OBJ_hottime, OBJ_cup_bottom, OBJ_cup_top, OBJ_tutorial, OBJ_tutorial_mask;
    Ref<Image> IMG_window, IMG_closed, IMG_collider;
    Ref<Button> BTN_take_coffee, BTN_take_coffee_multi, BTN_wash, BTN_reward, BTN_play_game, BTN_close, BTN_info;
    Ref<Label> TXT_hottime_title;
    Ref<Label> TXT_coffeeCount, TXT_cupCount, TXT_remainTime, TXT_wash_time, TXT_hottime_timer, TXT_reward;
    Ref<RectTransform> RT_dimmed;  // the tub, which comes into view for the washing
    Ref<RectTransform> RT_bean_icon, RT_cup_layout, RT_curtain;
    Ref<Skeleton> m_spine_quenby, m_spine_machine, m_spine_sign;
    Ref<CoffeeCaveTableView> _tableView;

    E_PHASE _phase = E_PHASE::PLAYING;
    std::shared_ptr<const ServerStatics::PermanentEvent> _eventData;     // null when there is no race any more
    std::shared_ptr<const ServerStatics::PermanentEvent> _hotTimeEvent;  // null for none
    std::vector<Ref<GameObject>> cupList;
    CoroutineStarter _timer, _hotTimer, _washing, _making;
    bool isHotTimeMode = false;
    bool _isTutorial = false;
    bool _isUncertain = false;  // whether the last coffee was made or washed for: the answer was lost
    NextStage _nextStage;
};
