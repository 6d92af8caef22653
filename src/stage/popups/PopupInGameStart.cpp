#include "stage/popups/PopupInGameStart.h"

#include <algorithm>

#include "assets/AssetbundleManager.h"
#include "assets/loaders/BundleAsset.h"
#include "core/GameConfig.h"
#include "core/ResourceName.h"
#include "data/model/ServerModel.h"
#include "data/model/clocks/InfinityItemChecker.h"
#include "data/model/records/Ranking.h"
#include "device/AnalyticsManager.h"
#include "engine/Log.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/MessageBroker.h"
#include "engine/objects/Scene.h"
#include "engine/templates/Template.h"
#include "events/EventHelper.h"
#include "locale/ProjectExtensions.h"
#include "puzzle/stage/StageDataManager.h"
#include "puzzle/stage/details/MissionItemDetail.h"
#include "sound/SoundManager.h"
#include "stage/InGame.h"
#include "stage/InGameController.h"
#include "stage/InGameFlowController.h"
#include "stage/InGameStarter.h"
#include "stage/items/slots/InGamePassiveItemDetail.h"
#include "stage/items/slots/InGamePassiveItemHandler.h"
#include "stage/popups/PopupInGameLoseFerrow.h"
#include "stage/records/InGameDataManager.h"
#include "stage/tutorials/InGameItemTutorial.h"
#include "ui/Fading.h"
#include "ui/popup/FinalButton.h"
#include "ui/popup/PopupManager.h"
#include "world/WorldMapUserFlagDataManager.h"
#include "world/hud/TopCoinUI.h"
#include "world/hud/bookmarks/UIBookmark.h"

COMPONENT(PopupInGameStart);

void PopupInGameStart::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, OBJ_startNormal, OBJ_missionContainer, BTN_start, BTN_close, TXT_start, TXT_eventCount, TXT_title,
           TXT_title_hard, TXT_subtitle_hard, _itemHandler, _bodyParts, _normalBodyPartsImages, _hardBodyPartsImages,
           bookmarkParent, _spine_eventBanner, GoalsCaption, OBJ_purse);
    DescribeAdvert(field);
}

static std::vector<EventHelper::EventBase*> EventsAroundStages() {
    return EventHelper::EventsInOrder(&EventHelper::EventFacts::inStage);
}

// Opening

void PopupInGameStart::PrevOpen() {
    QorPopup::PrevOpen();
    const InGameDataManager& stage = InGameDataManager::it();
    _stageId = stage.CurrentStageId();
    _episodeId = stage.CurrentEpId();
    _isRestartPopup = GetParam<bool>(EParam::IS_RESTART);

    RaiseCounters({ECounter::Heart});  // only to be seen
    RaiseCounters({ECounter::Cash}, 1, true);
    MessageBroker::Publish(TopCoinUI::MessageEventBanner{true});
    if (!_isRestartPopup) InGameStarter::SetHighLevel(GetParam<bool>(EParam::IS_HIGH_STAGE));

    OBJ_purse->SetActive(Scene::Active().Name() != ResourceName::SCENE_WORLDMAP);  // its bars show as much

    SetTitle();
    SetBodyParts(InGameStarter::IsHard() ? UiBodyType::Hard : UiBodyType::Normal);
    SetStartCaptions();
    SetAdFerrowContents();
    SetMissionBlocks();
    // Before the slots: one that is endless chooses itself, and the advertisement has to hear of that.
    MessageBroker::Subscribe<InGamePassiveItemDetail_SelectItem>(
        *this, [this](const InGamePassiveItemDetail_SelectItem& message) { OnGetSelectMsg(message); });
    InitItemHandler();
    for (const auto& button : {BTN_start, BTN_startObjFerrow}) FinalButton::Declare(*button, [this] { OnStart(); });
    _spine_eventBanner->gameObject->SetActive(false);
    for (auto* event : EventsAroundStages()) event->OnStartPopup(*this);
    if (!_isRestartPopup) CheckItemTutorial();
    bookmarkParent->PrevOpen(*this);
    RefreshBookmarks();
}

void PopupInGameStart::SetTitle() {
    const bool isHighLevel = InGameStarter::IsHighLevel();
    const int number = isHighLevel ? ServerDatas::Ranking::GetMyLevel() : ResourceName::GetReverseStageID(_stageId);
    const std::string title = ProjectExtensions::Locale(isHighLevel ? "BATTLE" : "STAGE_NUMBER",
                                                        Text::Format("<color=#ffffff>{0}</color>", number));
    TXT_title->SetText(title);
    TXT_title_hard->SetText(title);
}

void PopupInGameStart::SetBodyParts(UiBodyType look) {
    const bool isHard = look == UiBodyType::Hard;
    const auto& sprites = isHard ? _hardBodyPartsImages : _normalBodyPartsImages;
    for (size_t i = 0; i < std::min(_bodyParts.size(), sprites.size()); ++i)
        if (_bodyParts[i]) _bodyParts[i]->sprite = sprites[i];
    TXT_title->gameObject->SetActive(!isHard);
    TXT_title_hard->gameObject->SetActive(isHard);
    TXT_subtitle_hard->gameObject->SetActive(isHard);
}

void PopupInGameStart::SetStartCaptions() {
    const std::string plain = ProjectExtensions::Locale(_isRestartPopup ? "POPUP_TEXT_RESTART" : "POPUP_TEXT_START");
    const std::string withFerrow =
        ProjectExtensions::Locale(_isRestartPopup ? "POPUP_TEXT_RESTART_AD_FERROW" : "POPUP_TEXT_START_AD_FERROW");
    for (const auto& label : {TXT_start, TXT_startByFerrow}) label->SetText(plain);
    for (const auto& label : {TXT_ferrowByAdStart, TXT_ferrowByAdStartDisabled}) label->SetText(withFerrow);
}

void PopupInGameStart::SetMissionBlocks() {
    const MissionData& goals = StageDataManager::it().stageData.missionData;
    if (goals.MissionTypes().empty()) return Log::Error("mission type is wrong");
    float x = -MISSION_ICON_SPACING * float(goals.MissionTypes().size() - 1) / 2;
    for (const int type : goals.MissionTypes()) {
        const int count = goals.GetCount(type);
        if (count < 1) return Log::Error("mission type is wrong");
        const auto icon = Template::Load("Prefabs/UI/Popup/InGame/Contents/MissionItemDetail")
                              ->Instantiate<MissionItemDetail>(OBJ_missionContainer->transform);
        icon->Show(type, count);
        icon->transform->SetLocalPosition({x, 0, 0});
        x += MISSION_ICON_SPACING;
    }
}

void PopupInGameStart::InitItemHandler() {
    _itemHandler->Init(_isRestartPopup, [this] { OnCloseGotoItemShop(); });
}

void PopupInGameStart::PostOpen() {
    DisplayFerrowTutoPanel();
    for (auto* event : EventsAroundStages()) event->OnStartPopupShown(*this);
    QorPopup::PostOpen();
    CheckSupportTamsin();
    MakeSidePanels();
    DisplayBGM();
    StartRoutine(Co_TutorialProcess());
    bookmarkParent->PostOpen();
}

static void ReturnToTheMapsMusic() {
    SoundManager& sound = SoundManager::Instance();
    if (!sound.IsPlayingByClipAtGroup(WorldMapUserFlagDataManager::Instance().WorldMapBGMClipAtGroup()))
        sound.StopThemaBGM();
}

void PopupInGameStart::DisplayBGM() {
    if (InGameStarter::IsHighLevel()) return SoundManager::Instance().PlayThemaBGM("BGM_Ingame_VivEredi");
    const std::string& scene = Scene::Active().Name();
    if (!InGame::isInitialized && scene != ResourceName::SCENE_TITLE && scene != ResourceName::SCENE_INTRO)
        ReturnToTheMapsMusic();
}

bool PopupInGameStart::HasThemeMusic() const {
    return InGameStarter::IsHighLevel() ||
           std::ranges::any_of(EventHelper::EventInstances(), [](const auto* event) { return event->HasStartMusic(); });
}

// While it is open

void PopupInGameStart::RefreshItemCounts() {
    _itemHandler->Clear();
    InitItemHandler();
}

void PopupInGameStart::UnselectAllItems() { _itemHandler->UnselectAll(); }

void PopupInGameStart::RefreshBookmarks() {
    if (!GameConfig::INGAME_TESTER) bookmarkParent->CheckAllEvent();
}

Ref<UIBookmarkBase> PopupInGameStart::FindBookmark(ServerStatics::EBookmarkID id) const {
    return bookmarkParent->FindBookmark(id);
}

void PopupInGameStart::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (BTN_ferrowByAd == &button) ViewFerrowAd();
    else if (BTN_close == &button && button.gameObject->IsActiveSelf()) OnClose();
    else if (BTN_adFerrowTuto == &button) HideAdFerrowTutoPanel();
}

// Closing

void PopupInGameStart::OnClose() {
    if (_isJoiningInGame || !IsOpened() || IsClosed()) return;
    if (InGameItemManager::it().GetEquippedFreeItemByPopupInduce() >= 1)
        return PopupInGameLoseFerrow::Ask(WhileThere(*this, [this] {
            UnselectAllItems();
            OnClose();
        }));

    if (_isRestartPopup) AddClosedCallback([](const Parameters&) { LeaveRunningStage(); });
    else
        for (auto* event : EventHelper::EventInstances()) event->OnStartPopupLeft();
    CloseBy(CLOSED_BY_BTN_CLOSE);
    AnalyticsManager::Level_N_Cancel(ResourceName::GetReverseStageID(_stageId));
}

void PopupInGameStart::LeaveRunningStage() {
    InGameDataManager::it().SetLastGameResult(0);
    if (const auto flow = InGameController::Instance().Flow()) flow->MoveToWorldMap(false, true);
}

void PopupInGameStart::OnCloseGotoItemShop() {
    if (!_isJoiningInGame) CloseBy(CLOSED_BY_POPUP_ITEM_SHOP);
}

void PopupInGameStart::CloseBy(const char* reason) {
    SetParam(EParam::CLOSED_BY, std::string(reason));
    Exit();
}

// On the way into the stage the side panels stay until the loading screen covers them.
void PopupInGameStart::PrevClose() {
    if (_isJoiningInGame) SetMainCameraEnable(true);
    else QorPopup::PrevClose();
    _itemHandler->Clear();
    bookmarkParent->PrevClose();
    if (_ingameItemTutorial) Fading::Hide(*_ingameItemTutorial->gameObject);
}

void PopupInGameStart::PostClose() {
    if (GetParam<std::string>(EParam::CLOSED_BY) == CLOSED_BY_BTN_CLOSE && !GameConfig::INGAME_TESTER)
        AssetbundleManager::Instance().WaitDownloadAndMoveWorldMap(false);
    if (!_isJoiningInGame) QorPopup::PostClose();
    if (!_isRestartPopup && HasThemeMusic()) ReturnToTheMapsMusic();
}
