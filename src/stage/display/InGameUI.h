#pragma once

#include <functional>

#include "core/QORBehaviour.h"
#include "engine/Math.h"
#include "puzzle/goals/InGameMissionUI.h"
#include "stage/events/EventBlockGaugeUI.h"
#include "stage/events/InGameEventUIController.h"

class CleanerGaugeUI;
class ComboCharacterEffect;
class Image;
class InGameDimmedLayer;
class InGameEveryoneTubeUI;
class InGameSettingPanel;
class InGameStageInfo;
class InGameTestModeUI;
class InGameTopUI;
class ItemRemoveAtInfo;
class LastPicture;

// All that a stage shows around its board. Others find the part that they need here, through the layer manager.
class InGameUI : public QORBehaviour {
public:
    void Init();  // at each build of the stage
    void Clear();

    // The panels at the left slide in when play begins, and out when it ends.
    void ShowUI();
    void HideUI();
    void SetVisible(bool visible);
    void RevealStageInfo();  // moves and goals, which the very first stage hides until its tutorial comes to them
    void SetUIButtonTouchable(bool touchable);

    // What the player owns, in bars above the board. The heart bar never shows.
    void ShowTopUI(bool heart, bool cash, bool star);
    void HideTopUI();

    void ShowDimmedImage(float seconds);  // darkens everything, for the celebration
    void HideDimmedImage(float seconds);
    void TurnOffLights(float seconds);  // the dimmed stage; what is cleared then goes unseen
    void KeepLastPicture();             // of a stage with lights, until a loading screen covers it

    void UpdateTime(float secondsLeft);
    Ref<Transform> GetTurnCountTransform() const;
    Vector3 GetTurnCountPosition() const;  // in the world

    // The gauge of the robot cleaner.
    void UpdateProgressUI(float value);
    void CutProgressBar();
    void FlyCleaner(int cell, std::function<void()> onArrived);
    Vector3 GetComboGaugePos() const;

    // The gauge of a live event.
    Ref<EventBlockGaugeUI> EventGaugeUI() const { return _eventUIController->EventGaugeUI(); }
    void MoveEventBlockGaugeToScene(float seconds) { _eventUIController->MoveEventBlockGaugeToScene(seconds); }
    void UpdateEventBlockGauge(int count) { _eventUIController->UpdateEventBlockGauge(count); }
    Vector3 GetEventBlockGaugePos() const { return _eventUIController->GetEventBlockGaugePos(); }
    bool IsEventBlockGaugeActive() const { return _eventUIController->IsEventBlockGaugeActive(); }

    bool IsStable() const;  // no cleaner and no event is on its way in

    // The ax.
    void OnItemRemoveAtClicked();
    void UpdateAxButtonData(bool decrease);
    void UnselectAxButton();

    void EndStage();  // leaves it without a result

    Ref<Transform> CanvasTransform() const { return transform; }
    const Ref<InGameTopUI>& TopUI() const { return _topUI; }
    const Ref<InGameStageInfo>& StageInfo() const { return _stageInfo; }
    const Ref<InGameMissionUI>& MissionUI() const { return _inGameMissionUI; }
    const Ref<::InGameDimmedLayer>& InGameDimmedLayer() const { return _normalDimmedLayer; }
    const Ref<::ItemRemoveAtInfo>& ItemRemoveAtInfo() const { return _itemRemoveAtInfo; }
    const Ref<InGameSettingPanel>& SettingPanel() const { return _settingPanel; }
    const Ref<InGameTestModeUI>& TestModeUI() const { return _testModeUI; }
    const Ref<::CleanerGaugeUI>& CleanerGaugeUI() const { return _cleanerGaugeUI; }
    const Ref<InGameEveryoneTubeUI>& EveryoneTubeUI() const { return _everyoneTubeUI; }  // null outside a tube run
    InGameEventUIController& EventUI() const { return *_eventUIController; }
    const Ref<ComboCharacterEffect>& ComboTobbleEffect() const { return _comboTobbleEffect; }
    const Ref<ComboCharacterEffect>& ComboQuenbyEffect() const { return _comboQuenbyEffect; }
    const Ref<ComboCharacterEffect>& ComboPibbosticEffect() const { return _comboPibbotasticEffect; }

    void Describe(Fields& field) override;

protected:
    void Start() override;
    void Update() override;

private:
    static constexpr float LEFT_UI_POS_X = 90;             // of the panels at the left; -90 hides them
    static constexpr float LEFT_UI_POS_Y = -16.75f;        // from the top
    static constexpr float LEFT_UI_POS_Y_4_3_RATIO = 285;  // from the middle, on nearly square screens
    static constexpr float STAGE_INFO_HALF_WIDTH = 84;
    static constexpr float SECONDS_BEFORE_SLIDE = 0.3f, SLIDE_TIME = 0.5f;
    static constexpr float DIMMED_ALPHA = 0.8f;

    void FitToScreen();
    void SetUIInitialPosition();
    float StageInfoScale();
    Routine Co_ShowUI();
    Routine Co_HideUI();
    bool TakesBackKey() const;

    Ref<InGameStageInfo> _stageInfo;
    Ref<InGameMissionUI> _inGameMissionUI;
    Ref<::CleanerGaugeUI> _cleanerGaugeUI;
    Ref<::InGameDimmedLayer> _normalDimmedLayer;
    Ref<Image> _canvasDimmedImage;
    Ref<LastPicture> _lastPicture;
    Ref<::ItemRemoveAtInfo> _itemRemoveAtInfo;
    Ref<InGameSettingPanel> _settingPanel;
    Ref<InGameTopUI> _topUI;
    Ref<ComboCharacterEffect> _comboTobbleEffect, _comboQuenbyEffect, _comboPibbotasticEffect;
    Ref<InGameTestModeUI> _testModeUI;
    Ref<InGameEveryoneTubeUI> _everyoneTubeUI;
    Owned<InGameEventUIController> _eventUIController = MakeOwned<InGameEventUIController>();
};
