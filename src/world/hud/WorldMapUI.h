#pragma once

#include <functional>
#include <string>
#include <vector>

#include "core/QORBehaviour.h"
#include "core/listeners/ObserverManager.h"
#include "core/routines/CoroutineStarter.h"
#include "data/model/ServerModelListeners.h"
#include "device/adverts/ADsWrapper.h"
#include "engine/motion/Ease.h"
#include "world/hud/SettingIconController.h"
#include "world/hud/WorldMapMissionButton.h"

class Animator;
class BubbleGuard;
class GIFRecordUI;
class Image;
class Label;
class NextMissionUI;
class PictureUI;
class Skeleton;
class SkinSelection;
class TopGameCenterUI;
class WorldMapBottomRightUI;
class WorldMapTouchProgressBar;
namespace MessageWorldMapUI {
struct MessageShowPicture;
}
namespace ServerStatics {
struct PermanentEvent;
}

// All that lies over the world map: the top bar with its counters, the buttons to the missions and to the next stage,
// and the layers that the story draws on. Others reach it through WorldMapManager, or by the messages of
// MessageWorldMapUI.h.
class WorldMapUI : public QORBehaviour, public IHashReceiver, public IServerModelListener {
public:
    enum class E_START_BT_SKIN { NORMAL = 1, TAMSIN, HALLOWEEN, CHRISTMAS, ALL_CLEAR };
    using Callback = std::function<void()>;  // all callbacks may be empty

    // The bars. While the interface is locked these calls are dropped. The banners show when both bars do.
    void SetWorldMapUIEnable(bool enable);  // false hides them and keeps them hidden; true shows nothing by itself
    void SetWorldMapUI(bool topShow, bool bottomShow, bool bForce);  // force plays the motion again
    void SetWorldmapUIHideImmediately();
    bool isTopUIShowing() const { return _isTopUIShowing; }
    bool isBottomUIShowing() const { return _isBottomUIShowing; }
    bool CloseMenu();  // the one of the game services; false when it was closed
    bool LockedUI() const { return _lockedUI; }

    // A fade out covers the map with the colour and the text, a fade in clears it. One that is replaced calls back.
    void FadeInOut(bool isFadeIn, Color c, float time, const std::string& text, EEase ease, Callback callBack);

    bool IsShowingMissionUI() const;
    bool IsSkinSelectionActive() const;
    Vector2 ConvertWorldToCanvasPosition(Vector3 position) const;  // from the pivot of the canvas
    Ref<GameObject> bubbleUI() const { return _bubbleUI; }         // the layer of the bubbles
    std::vector<Ref<BubbleGuard>> BubbleGuards;  // parts of the screen that speech bubbles avoid, each once

    // The ways to the missions and into a stage (WorldMapUI_Play.cpp). Those without arguments are the buttons.
    void ShowNormalMissionList();
    void ShowNormalMissionList(std::function<void(bool hasPlayed)> inCallback, bool inTutorial);
    void StartPuzzle();
    void ShowPopupPuzzle(Callback endCallBack);
    void PlayWaitAMinute(Callback inCallback);

    // The other buttons, their signs, and the looks of the seasons (WorldMapUI_Buttons.cpp).
    bool TakesTap() const;  // no finger is down, no skin is being chosen, and the last tap is half a second ago
    void OnTouchSetting();
    void OnTouchMessage();
    void OnTouchShare();
    void OnClickChangeWorld();
    void OnButtonClickTeamBadge();
    void OnClickEveryoneTube();
    void ShowTeamBadge();
    void CheckEveryoneTube(bool bShow, const ServerStatics::PermanentEvent* e);
    void SetADsUI(ADsWrapper::AdsType adtype, float coolTime);  // seconds; below 0 when there is no advertisement
    void SetSettingNoticeNewIcon();
    Ref<SettingIconController> SettingNoticeController() const {
        return _settingNoticeController.get();
    }  // may be null
    void SetMissionIconSkin(WorldMapMissionButton::EMISSION_SKIN inSkinName);
    void ChangeGameStartSkin(E_START_BT_SKIN skin);
    E_START_BT_SKIN GetStartBtSkinName() const;
    void UpdateNewStageIcon(int inEpId, bool inVisible);

    // The ranking of those who have cleared all stages (WorldMapUI_HighLevel.cpp). The callback comes once, however
    // the visit ends.
    void CheckHighLevelStage(bool bShow, const ServerStatics::PermanentEvent* e);
    void OnHighLevel(Callback inCallBack = {}, bool autoGetReward = false);

    void ReceiveEvent(EObserverEventKey key, const Parameters& parameters) override;
    void ReceiveEvent(EEventListenerKey key) override;
    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    void Awake() override;
    void OnEnable() override;
    void Start() override;
    void OnDestroy() override;

private:
    enum class ESPIDER_STATE { _in, _out, _idle1, _idle2 };

    static constexpr float FAST_FORWARD_PITCH = 2;
    static constexpr int TEAM_MIN_LEVEL = 40;  // unless the table team says otherwise

    void FitToWindow();
    void ListenToTheStory();
    void ListenToTheMap();
    void ShowPicture(const MessageWorldMapUI::MessageShowPicture& message);
    void SetBtnFastForwardEnabled(bool b);
    void FollowPopups();

    Routine Co_SetWorldMapUI(bool topShow, bool bottomShow, bool bForce);
    void SetTopUIActive(bool bShow, bool bForce);
    void SetBottomUIActive(bool bShow, bool bForce);

    Routine Co_ShowNormalMissionList(std::function<void(bool)> inCallback, bool inTutorial);
    void PlayMission(int area, const std::string& missionId, std::function<void(bool)> inCallback);
    void OnMissionPlayed(std::function<void(bool)> inCallback);

    void DescribeButtons(Fields& field);
    bool TakesTopButton() const;
    void HalloweenSpiderAnimation(ESPIDER_STATE state);

    Ref<Animator> topUI_ani, bottomUI_ani;
    Ref<WorldMapBottomRightUI> _rightBottomUI;
    Ref<TopGameCenterUI> _topGameCenterUI;  // may be absent
    Ref<Image> _fadeInOut, _RecordBI;
    Ref<Label> _fadeText;
    Ref<GameObject> _bubbleUI, _btnFastForward, _noiseFilter;
    Ref<NextMissionUI> _nextMissionUI;  // may be absent
    Ref<PictureUI> _pictureUI;
    Ref<GIFRecordUI> _gifRecordUI;
    Ref<SkinSelection> _skinSelection;
    Ref<WorldMapTouchProgressBar> _progressBar;

    Ref<Button> BTN_mission, BTN_stage, BTN_highLevel, BTN_everyone;
    Ref<Button> BTN_setting, BTN_message, BTN_teamBadge, BTN_changeWorld, BTN_share;
    Ref<Image> IMG_teamBadge, newTeamIcon, newNoticeIcon;
    Ref<GameObject> newMessageIcon, advertiseMessageBubble;
    Ref<Image> IMG_deco_halloween;
    std::vector<Ref<Image>> IMG_deco_christmas;
    Ref<Skeleton> spine_hud_deco;

    bool _isTopUIShowing = false, _isBottomUIShowing = false;
    bool _isWorldMapUIEnable = false;
    bool _lockedUI = false;
    bool _hidesCharacters = false;  // for the popups that are open
    Callback _onFaded;
    Owned<SettingIconController> _settingNoticeController;
    Ref<Component> _adClock;
    CoroutineStarter _missionListRoutine, adMessageBadgeRoutine, adMissionBadgeRoutine;
};
