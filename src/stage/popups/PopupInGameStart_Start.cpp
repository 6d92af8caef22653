#include <algorithm>
#include <map>

#include "app/AppControllers.h"
#include "assets/AssetbundleManager.h"
#include "core/ResourceName.h"
#include "data/TimeManager.h"
#include "data/model/ServerModel.h"
#include "data/model/clocks/HeartSimulator.h"
#include "data/statics/service/OfflineAction.h"
#include "device/AnalyticsManager.h"
#include "engine/values/Text.h"
#include "events/EventHelper.h"
#include "server/LeavingAlert.h"
#include "server/Server.h"
#include "server/offline/OfflineValidationDataManager.h"
#include "server/offline/UploadOfflineLog.h"
#include "shop/PopupHeartShop.h"
#include "sound/SoundManager.h"
#include "stage/InGameController.h"
#include "stage/InGameMissionFinisher.h"
#include "stage/InGameStarter.h"
#include "stage/items/InGameItemManager.h"
#include "stage/items/slots/InGamePassiveItemHandler.h"
#include "stage/popups/PopupInGameStart.h"
#include "stage/records/Attempt.h"
#include "stage/tutorials/InGameTutoManager.h"
#include "storage/ELOCAL_DATA_KEY.h"
#include "ui/popup/PopupManager.h"
#include "world/WorldMapManager.h"
#include "world/hud/WorldMapUI.h"

void PopupInGameStart::OnStart() {
    if (_isJoiningInGame || IsClosed() || !_btnTouchable || _isWatingForAdReward || IsAnyPanelBusy()) return;
    const bool isTutorial = _tutoItemId > 0;
    if (isTutorial) {
        InGameItemManager::SetTutorialProcessed(_tutoItemId);
        InGameTutoManager::it().SetItemTutorialMode();
    }
    ClearNewStageSign();

    // A tutorial has no other way out, so it lets a player without hearts in.
    const ServerModel& model = ServerModel::Instance();
    if (!model.HasHeart() && !isTutorial) return GoToHeartShop();
    StartRoutine(Co_TryToStartGame(model.HasHeart() && !model.AreHeartsEndless()));
}

// The map's start button raises the flag when the stages have run out, and shows a sign once there are new ones.
void PopupInGameStart::ClearNewStageSign() {
    if (!ELOCAL_DATA_KEY::WAIT_FOR_NEW_STAGE1.Get()) return;
    ELOCAL_DATA_KEY::WAIT_FOR_NEW_STAGE1.Set(false);
    if (const auto map = WorldMapManager::Instance(); map && map->worldMapUI())
        map->worldMapUI()->UpdateNewStageIcon(_episodeId, false);
}

void PopupInGameStart::GoToHeartShop() {
    SoundManager::Instance().StopSFX("UI_Heart_Short");
    AnalyticsManager::HeartShop(AnalyticsManager::Path::START);

    const std::function<void()> comeBack = [parameters = Param()] {
        PopupManager::Instance().Reserve<PopupInGameStart>(parameters);
    };
    // Whoever buys nothing would be left before a finished stage or the title.
    const std::function<void()> leave = [isRestart = _isRestartPopup] {
        const PopupManager& popups = PopupManager::Instance();
        if (popups.reservedPopupCount() > 0 || popups.displayedPopupCount() > 1) return;
        if (isRestart) LeaveRunningStage();
        else AssetbundleManager::Instance().WaitDownloadAndMoveWorldMap(false);
    };
    PopupManager::Instance().Reserve<PopupHeartShop>(
        {{PopupHeartShop::EParam::C_FROM_POPUP, comeBack}, {PopupHeartShop::EParam::C_NOTHING_BOUGHT, leave}});
    if (HasThemeMusic()) SoundManager::Instance().StopThemaBGM();
    CloseBy(CLOSED_BY_POPUP_HEART);
}

// The stage starts whatever the server answers: what was paid is in the offline log.
Routine PopupInGameStart::Co_TryToStartGame(bool usesHeart) {
    _isJoiningInGame = true;
    _itemHandler->SetTouchable(false);
    _itemHandler->Clear();  // an endless booster that runs out from now on still comes along
    PayAndSend(usesHeart);
    co_await Co_SendActionMsg();

    AddStartOnClose();
    CloseBy(CLOSED_BY_BTN_START);
    constexpr std::int64_t KIND_UTC = std::int64_t(1) << 62;  // a stored date has its kind in the two highest bits
    ELOCAL_DATA_KEY::INGAME_DATA_LATEST_START_TIME.Set(TimeManager::GetUtcNow().Ticks() | KIND_UTC);
}

// A booster that the player doesn't have, or whose use is refused, stays at home. Gives those that were paid.
static std::vector<std::string> PayBoosters(int stage, Json& calls) {
    InGameItemManager& items = InGameItemManager::it();
    std::map<int, int> ownedBefore;
    for (const auto& booster : std::vector(items.EquippedPassiveItems())) {
        if (!items.IsPaidFromStock(booster.itemId)) continue;
        if (const int owned = InGameItemManager::OwnedCount(booster.itemId)) ownedBefore[booster.itemId] = owned;
        else items.UnequipPassiveItem(booster.itemId);
    }
    if (const Json counts = items.ConvertEquippedItemToJSON())
        calls.Add(Server::Instance().item_use({}, stage, counts, true));
    std::vector<std::string> paid;
    for (const auto& [itemId, owned] : ownedBefore) {
        if (InGameItemManager::OwnedCount(itemId) == owned) items.UnequipPassiveItem(itemId);
        else paid.push_back(Text::Format("{0}:{1}:1", ServerStatics::OfflineAction::TYPE_ITEM, itemId));
    }
    return paid;
}

void PopupInGameStart::PayAndSend(bool usesHeart) {
    Server& server = Server::Instance();
    ServerModel& model = ServerModel::Instance();
    Json calls = Json::Array();
    {
        const OfflineValidationDataManager::OneChange change;
        Attempt::GiveBack();
        std::vector<std::string> paid = PayBoosters(ResourceName::GetReverseStageID(_stageId), calls);
        if (usesHeart) {
            calls.Add(server.userAttr_heart_decr({}, 1, model.heartSimulator->IsFull(), true));
            paid.push_back(Text::Format("{0}:0:1", ServerStatics::OfflineAction::TYPE_HEART));
        }
        EventHelper::PreCheck(false);  // a round may have begun since the player was on the map
        Attempt::Begin(Text::Join(paid, ","));
        if (InGameItemManager::it().GetEquippedItemByAds() > 0) Attempt::NoteAdvert();
    }
    for (auto* event : EventHelper::EventInstances()) event->AddStartCalls(calls);

    UploadOfflineLog();
    model.Dispatch("user_attr");
    if (calls.Count() > 0) server.batch({}, calls);
}

Routine PopupInGameStart::Co_SendActionMsg() {
    co_await AppControllers::Instance().Co_LeftLobby();
    co_await AppControllers::Instance().Co_StartGame();
}

void PopupInGameStart::AddStartOnClose() {
    const bool isLoadedAnew = !_isRestartPopup || (_episodeId == 1 && _stageId == "STAGE_3");
    AddClosedCallback([isLoadedAnew, stageId = _stageId, episode = _episodeId](const Parameters&) {
        if (LeavingAlert::isOpen) return;
        if (isLoadedAnew) InGameStarter::Start(stageId, episode);
        else InGameController::Instance().MissionFinisher()->RestartGameScene();
    });
}
