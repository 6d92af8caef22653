#pragma once

#include <string>

#include "ui/popup/QorPopup.h"

class GaugeBar;
class Image;
class Label;
class RectTransform;
class Skeleton;
class TableViewNormalMissionList;

// The missions of the player's chapter, with its gauge and its chest; Pibbo and Tobble look on. It spends nothing: it
// closes with S_MISSION_ID when the player has chosen a mission, and its opener has that played and charged.
class PopupNormalMissionList : public QorPopup {
public:
    enum class EParam {
        I_AREA_ID,
        S_MISSION_ID,     // the answer
        B_TUTORIAL,       // the player can't leave without a mission
        ASSETBUNDLE_URL,  // path of the bundle with the scenery
        WORLD_ID,         // a GameConfig::EWorldInfo as an int
    };

    // From the table and its cells.
    struct StartMission {
        std::string MissionId;
    };
    struct MessageNotEnoughStar {};
    struct MessageNotEnoughCoin {};
    struct MessageInteraction {
        bool Interaction = false;
    };

    int animationDelay = 0;  // motions that are still to end; no button answers meanwhile
    void SetAnimationDelay(bool isPush);

    Routine Co_ProgressBarMove();                    // adds the missions that were done since the last visit
    void SetCommingSoon(int prevClearMissionCount);  // there is nothing left to do in this world

    // The chest and the onlookers (PopupNormalMissionList_Scenery.cpp).
    void PipwickMissionClearAnimation(bool bShow);
    void OnMissionClearShowGift(bool showNow);  // false lets the chest arrive once the gauge is full
    void SetSpineRewardClickable(const std::string& missionId) { _reward_mission_id = missionId; }
    bool isGetableMissionReward() const { return isGetableReward; }
    void OpenChest(const std::string& missionId);  // shows what is in it, and then starts that mission

    void OnButtonEvent(Button& button) override;
    void OnAndroidBackbutton() override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;
    void PostOpen() override;
    void PrevClose() override;
    void PostClose() override;

private:
    static constexpr float GAUGE_CORRECTION_RATIO = 0.95f;  // the gift covers the rest of the gauge

    void ListenToTheCells();
    void SetInteraction(bool isOpen);
    void ExitWithMission(const std::string& missionId);
    void ExitWithNotEnoughStar();
    void ExitWithNotEnoughCoin();

    int ShowProgress(int withheld, bool isAnimated);  // gives the number of the chapter's missions
    void ShowWhatComesNext();

    void FreezeScenery();
    void DressScenery();
    void WakeScenery();
    void PlayProp(const std::string& motion);
    void PlayThenIdle(const char* animation);
    void PlayThenLoop(const char* animation, const char* loop);
    void AnimationState_Complete_Pibbo();
    void AnimationState_Complete_Tobble();
    void PlayComingSoon();
    void GetMissionReward();
    Routine Co_GiftBox();

    Ref<GameObject> OBJ_giftIcon, OBJ_noMission, OBJ_noMission_overDepth, OBJ_collider;
    Ref<Image> IMG_missionBG, IMG_table, IMG_LumerlineDesc;
    Ref<Image> IMG_MissionAllClear_S1, IMG_MissionAllClear_S2, IMG_MissionAllClear, IMG_appUpdate, IMG_comingSoon;
    Ref<Button> BTN_spine_reward, BTN_MoveSeason, BTN_AppUpdate, BTN_close;
    Ref<Label> TXT_title, TXT_chapter, TXT_mission_progress;
    Ref<Label> TXT_comingSoon, TXT_otherSeason;
    Ref<RectTransform> RT_rewardAppearPos;
    Ref<GaugeBar> _progressBar;
    Ref<TableViewNormalMissionList> _tableView;
    Ref<Animator> m_mission_animator;
    Ref<Skeleton> m_spine_pibbo, m_spine_tobble, m_spine_crab, m_spine_pipwick;
    Ref<Skeleton> m_spine_reward, m_spine_prob, m_spine_congratulation;

    int _areaId = 0, m_world_id = 0;
    bool _isTutorial = false;
    bool bStartMissionEventDialog = false;  // it closes with a mission
    bool isAnimationPlaying = true;         // the back key is deaf
    bool progressMoveStart = false, progressMoveEnd = false;
    bool alreadyAnimationPlay = false;              // the onlookers have something better to do than idle
    int animation_tobble = 1, animation_pibbo = 1;  // the numbers of their last idle motions
    std::string _reward_mission_id;
    bool isGetableReward = false;
    RoutineHandle _giftBox;
};
