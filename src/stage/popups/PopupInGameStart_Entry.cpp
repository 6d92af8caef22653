#include "core/GameConfig.h"
#include "core/ResourceName.h"
#include "core/platform/NetworkHelper.h"
#include "data/model/ServerModel.h"
#include "data/statics/events/PermanentEvent.h"
#include "events/burrito/Burrito.h"
#include "events/high_level/HighLevel.h"
#include "events/shared/StagePoints.h"
#include "server/Server.h"
#include "stage/InGameStarter.h"
#include "stage/popups/PopupInGameStart.h"
#include "team/TeamSystemHelper.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/SimplePopup.h"
#include "ui/rewards/PopupAllClear.h"
#include "world/WorldMapManager.h"
#include "world/hud/WorldMapUI.h"

template <class Popup> static void ShowOrReserve(bool isAtOnce) {
    if (isAtOnce) PopupManager::Instance().Show<Popup>();
    else PopupManager::Instance().Reserve<Popup>();
}

void PopupInGameStart::GoStage(std::function<void(bool)> onCheckHighLevel, std::function<void()> onGoReadyPopup,
                               std::function<void()> onGoHighLevelPopup, bool showOrReserved) {
    if (onCheckHighLevel) onCheckHighLevel(false);
    const std::string stageId = ResourceName::GetStageID(ServerModel::Instance().currentStage());
    if (InGameStarter::Load(stageId, GameConfig::PrevWorldMapInfo())) {
        PreProcess([showOrReserved] { ShowOrReserve<PopupInGameStart>(showOrReserved); });
        if (onGoReadyPopup) onGoReadyPopup();
    } else if (const auto season = EventHelper::HighLevel::It().EnterSeason(true)) {
        if (onCheckHighLevel) onCheckHighLevel(true);
        if (const auto map = WorldMapManager::Instance(); map && map->worldMapUI())
            map->worldMapUI()->CheckHighLevelStage(true, season.get());
        if (onGoHighLevelPopup) onGoHighLevelPopup();
    } else {
        SimplePopup::Alert("POPUP_COMMON_WAIT_FOR_UPDATE", [showOrReserved, onGoReadyPopup] {
            ShowOrReserve<PopupAllClear>(showOrReserved);
            if (onGoReadyPopup) onGoReadyPopup();
        });
    }
}

// The team's burrito, with the points that the player has gathered for it.
void PopupInGameStart::PreProcess(std::function<void()> onReady) {
    EventHelper::Burrito& burrito = EventHelper::Burrito::It();
    if (!NetworkHelper::IsOnline() || !burrito.IsActive() || !TeamSystemHelper::IsValidMember()) {
        if (onReady) onReady();
        return;
    }

    Json calls = Json::Array();
    calls.Add(Server::Instance().team({}, true));
    burrito.AddRefreshCalls(calls, burrito.GetRaceId());

    IsPreProcessing = true;
    const std::shared_ptr<void> flag(nullptr, [](void*) { IsPreProcessing = false; });  // also when the title drops it
    SimpleLoading::Show(1);
    const auto onAnswered = [onReady, flag](bool) {
        SimpleLoading::Hide();
        IsPreProcessing = false;
        if (onReady) onReady();
    };
    StagePoints::Send(onAnswered, calls);
}
