#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/Math.h"
#include "engine/SingleValue.h"
#include "engine/interface/Button.h"
#include "ui/popup/QorPopup.h"

class Image;
class InGameItemTutorial;
class InGamePassiveItemHandler;
class Label;
class PanelBase;
class PanelTamsinHelp;
class PopupTalkBox;
class Skeleton;
class UIBookmark;
class UIBookmarkBase;
struct InGamePassiveItemDetail_SelectItem;
namespace ServerStatics {
enum class EBookmarkID;
}

// Stands before every stage, and before its restart: shows the goals, lets the player choose boosters, takes the heart
// and starts. It is about the stage that InGameStarter::Load read last. Whoever closes it leaves for the world map.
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
    bool IsJoiningStage() const { return _isJoiningInGame; }  // nothing may open over it any more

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

    // For the live events around it (EventHooks, PopupInGameStart_Tutorials.cpp). The banner shows a skeleton of the
    // event's bundle over the count; the first one stays.
    Button& VisibleStartButton() const;
    Ref<Label> VisibleStartCaption() const;
    void ShowEventBanner(std::string_view bundleId, const char* skeletonName, int count);
    // Opens a talk box, which the event lets talk and exit. What else there is to introduce waits until it has closed.
    void Introduce(Parameters parameters, std::function<void(PopupTalkBox&)> begin, std::function<void()> onTold);
    void ShowGoals(bool areShown);  // for a talk that shows things in their place; after it they are back
    void CheckSupportTamsin();
    void ShowSidePanel();
    void HideSidePanel();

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
    void DisplayBGM();
    bool HasThemeMusic() const;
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
    void RefreshFerrowCard();
    Routine Co_CloseFerrowTutoPanel();

    Routine Co_TutorialProcess();
    void CheckItemTutorial();
    Routine Co_TutorialItem();
    void OnItemTouched();
    void MakeSidePanels();
    void SetSidePanels(bool areShown);
    bool IsAnyPanelBusy() const;

    Ref<Label> TXT_title, TXT_title_hard, TXT_subtitle_hard, TXT_start, TXT_eventCount;
    Ref<GameObject> OBJ_startNormal, GoalsCaption, OBJ_missionContainer, OBJ_purse;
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

    std::vector<Ref<PanelBase>> _sidePanels;  // of events
    Ref<PanelTamsinHelp> panelTamsin;
    Ref<InGameItemTutorial> _ingameItemTutorial;

    std::string _stageId;
    int _episodeId = 0;
    bool _isRestartPopup = false;
    bool _isJoiningInGame = false;      // it is paid for: nothing closes it or starts again
    bool _btnTouchable = true;          // false until the booster of a tutorial is chosen
    bool _isWatingForAdReward = false;  // an advertisement runs
    bool _ferrowTutoPanelClosing = false;
    bool _isWaitingEventTutorial = false;  // an introduction is on the screen; the next one waits
    int _tutoItemId = -1;                  // the booster that is introduced here
};
