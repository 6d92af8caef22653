#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/Math.h"
#include "engine/SingleValue.h"
#include "engine/interface/Button.h"
#include "ui/popup/QorPopup.h"

class HeroStart;
class Image;
class InGameItemTutorial;
class InGamePassiveItemHandler;
class Label;
class PanelLevelUp;
class PanelPunch;
class PanelTamsinHelp;
class PopupTalkBox;
class RectTransform;
class Skeleton;
class UIBookmark;
class UIBookmarkBase;
struct InGamePassiveItemDetail_SelectItem;
namespace ServerStatics {
enum class EBookmarkID;
}

// Stands before every stage, and before its restart: shows the goals, lets the player choose boosters, takes the heart
// and starts. It is about the stage that InGameStarter::Load read last. Who closes it leaves for the world map.
//
//   if (InGameStarter::Load(stageId, episode))
//       PopupInGameStart::PreProcess([] { PopupManager::Instance().Show<PopupInGameStart>(); });
class PopupInGameStart : public QorPopup {
public:
    enum class EParam { CLOSED_BY, IS_HIGH_STAGE, IS_RESTART, PARAM_KEY_CLICK_BUTTON };

    // Under CLOSED_BY.
    static constexpr const char* CLOSED_BY_BTN_CLOSE = "CLOSED_BY_BTN_CLOSE";
    static constexpr const char* CLOSED_BY_BTN_START = "CLOSED_BY_BTN_START";
    static constexpr const char* CLOSED_BY_POPUP_HEART = "CLOSED_BY_POPUP_HEART";
    static constexpr const char* CLOSED_BY_POPUP_ITEM_SHOP = "CLOSED_BY_POPUP_ITEM_SHOP";

    // The ways here (PopupInGameStart_Entry.cpp). GoStage leads from another popup to the player's next stage, or to
    // what there is for those who have cleared all; without showOrReserved it waits until that popup has gone.
    static void GoStage(std::function<void(bool isHighLevel)> onCheckHighLevel, std::function<void()> onGoReadyPopup,
                        std::function<void()> onGoHighLevelPopup, bool showOrReserved);
    static void PreProcess(std::function<void()> onReady);  // brings the team's event up to date
    static inline SingleValue<bool> IsPreProcessing{false};

    void OnStart();  // PopupInGameStart_Start.cpp
    void OnClose();
    void OnCloseGotoItemShop();
    bool IsRestartPopup() const { return _isRestartPopup; }

    void RefreshItemCounts();
    void UnselectAllItems();
    void RefreshBookmarks();
    Ref<UIBookmarkBase> FindBookmark(ServerStatics::EBookmarkID id) const;

    // Ferrow's booster for an advertisement (PopupInGameStart_Advert.cpp).
    static bool IsFerrowAdAvailable();
    void SetFerrowAdReward();
    void CancelAds() { _isWatingForAdReward = false; }
    void DisplayFerrowTutoPanel();
    void HideAdFerrowTutoPanel();

    // What live events put beside it, and their introductions (PopupInGameStart_Tutorials.cpp).
    void SetTamsinEventPanel();
    void CheckSupportTamsin();
    void ShowSidePanel();
    void HideSidePanel();
    void ConfirmQuillonTuto(int doneStep) { quillonTutorialStep = doneStep + 1; }

    Ref<Button> BTN_start, BTN_close;

    void Describe(Fields& field) override;
    void OnButtonEvent(Button& button) override;
    void OnAndroidBackbutton() override { OnClose(); }

protected:
    void PrevOpen() override;
    void PostOpen() override;
    void PrevClose() override;
    void PostClose() override;

private:
    enum class UiBodyType { Normal, Hard };

    static constexpr float MISSION_ICON_SPACING = 80;
    static constexpr Vector2 TAMSIN_BALLOON_POSITION{120, -33.5f};
    static constexpr const char* INGAME_ITEM_TUTO_PREFAB = "Prefabs/UI/Popup/InGame/InGameItemTutorial";

    void SetTitle();
    void SetBodyParts(UiBodyType look);
    void SetStartCaptions();
    void SetMissionBlocks();
    void InitItemHandler();
    void CheckHeroStartButton();
    void SetEventBanner();
    bool SetEventSpineBanner(const char* bundleId, const char* skeletonName);
    void DisplayBGM();
    bool HasThemeMusic() const;
    Button& VisibleStartButton() const;
    void CloseBy(const char* reason);
    static void LeaveRunningStage();

    void ClearNewStageSign();
    void GoToHeartShop();
    Routine Co_TryToStartGame(bool usesHeart);
    void PayAndSend(bool usesHeart);
    Routine Co_SendActionMsg();
    void AddStartOnClose();

    void DescribeAdvert(Fields& field);
    void SetAdFerrowContents();
    void SetAdButtonUsable(bool isUsable);
    void OnGetSelectMsg(const InGamePassiveItemDetail_SelectItem& message);
    void ViewFerrowAd();
    Routine Co_CloseFerrowTutoPanel();

    void DescribeTutorials(Fields& field);
    Routine Co_TutorialProcess();
    void Introduce(Parameters parameters, void (PopupInGameStart::*begin)(PopupTalkBox&), std::function<void()> onTold);
    void BeginLevelUpTalk(PopupTalkBox& talkBox);
    void TalkBox_OnEndDialogue();
    void OnLevelUpTalkEnd() { bShowingTamsinEvent = true; }
    Routine Co_LevelUpTutorial();
    Routine Co_CheckPizzaEventTutorial();
    void BeginPizzaTalk(PopupTalkBox& talkBox);
    void OnPizzaTutoEnd();
    Routine Co_CheckQuillonEventTutorial();
    Routine Co_SetQuillonTuto(int step);
    void CheckItemTutorial();
    Routine Co_TutorialItem();
    void OnItemTouched();
    void CheckPunchPanel();
    void SetSidePanels(bool areShown);
    bool IsLevelUpProcessing() const;

    Ref<Label> TXT_title, TXT_title_hard, TXT_subtitle_hard, TXT_start, TXT_eventCount;
    Ref<GameObject> OBJ_startNormal, OBJ_missionContainer, OBJ_purse;
    Ref<InGamePassiveItemHandler> _itemHandler;
    std::vector<Ref<Image>> _bodyParts;
    std::vector<Ref<Sprite>> _normalBodyPartsImages, _hardBodyPartsImages;  // one for each part
    Ref<UIBookmark> bookmarkParent;
    Ref<Skeleton> _spine_eventBanner;

    // In place of OBJ_startNormal while an advertisement is on offer, and what explains it once.
    Ref<GameObject> OBJ_ferrowAd, OBJ_adFerrowTuto, OBJ_adFerrowTutoCard;
    Ref<Button> BTN_startObjFerrow, BTN_ferrowByAd, BTN_ferrowByAdDisabled, BTN_adFerrowTuto;
    Ref<Label> TXT_startByFerrow, TXT_ferrowByAdStart, TXT_ferrowByAdStartDisabled;
    Ref<Image> IMG_ferrowAd1, IMG_ferrowAd2, IMG_ferrowAd1Disabled, IMG_ferrowAd2Disabled;
    Ref<Image> IMG_adFerrowTutoDimmed, IMG_adFerrowTutoAd1, IMG_adFerrowTutoAd2;
    Ref<Label> TXT_adFerrowTutoTitle, TXT_adFerrowTutoContents, TXT_adFerrowButton, TXT_adFerrowTutoFree;

    Ref<GameObject> OBJ_quillonTuto;
    Ref<Button> BTN_quillonTutoDimmed, BTN_quillonTutoConfirm;
    Ref<Label> TXT_quillonTuto1, TXT_quillonTuto2;
    Ref<RectTransform> RT_quillonTuto1, RT_quillonTuto2, RT_quillonMaskingImage;

    Ref<PanelLevelUp> panelLevelup;
    Ref<PanelPunch> panelPunch;
    Ref<PanelTamsinHelp> panelTamsin;
    Ref<HeroStart> heroStart;
    Ref<InGameItemTutorial> _ingameItemTutorial;

    std::string _stageId;
    int _episodeId = 0;
    bool _isRestartPopup = false;
    bool _isJoiningInGame = false;      // it is paid for: nothing closes it or starts again
    bool _btnTouchable = true;          // false until the booster of a tutorial is chosen
    bool _isWatingForAdReward = false;  // an advertisement runs
    bool _ferrowTutoPanelClosing = false;
    bool _isWaitingEventTutorial = false;  // an introduction is on the screen; the next one waits
    bool bShowingTamsinEvent = false;      // Tamsin has said her last line
    int _tutoItemId = -1;                  // the booster that is introduced here
    int quillonTutorialStep = 0;
};
