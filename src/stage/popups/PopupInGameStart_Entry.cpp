#include <algorithm>

#include "core/GameConfig.h"
#include "core/ResourceName.h"
#include "core/platform/NetworkHelper.h"
#include "data/model/ServerModel.h"
#include "events/EventHelper.h"
#include "events/shared/StagePoints.h"
#include "server/ServerReach.h"
#include "stage/InGameStarter.h"
#include "stage/popups/PopupInGameStart.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/SimplePopup.h"
#include "ui/rewards/PopupAllClear.h"

using EventHelper::EventInstances;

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
    } else if (std::ranges::any_of(EventInstances(), [](auto* event) { return event->LeadsBeyondLastStage(); })) {
        if (onCheckHighLevel) onCheckHighLevel(true);
        if (onGoHighLevelPopup) onGoHighLevelPopup();
    } else {
        SimplePopup::Alert("POPUP_COMMON_WAIT_FOR_UPDATE", [showOrReserved, onGoReadyPopup] {
            ShowOrReserve<PopupAllClear>(showOrReserved);
            if (onGoReadyPopup) onGoReadyPopup();
        });
    }
}

void PopupInGameStart::PreProcess(std::function<void()> onReady) {
    Json calls = Json::Array();
    if (NetworkHelper::IsOnline())
        for (auto* event : EventInstances()) event->AddPreparingCalls(calls);
    if (calls.Count() == 0) {
        if (onReady) onReady();
        return;
    }

    IsPreProcessing = true;
    const std::shared_ptr<void> flag(nullptr, [](void*) { IsPreProcessing = false; });  // also when the title drops it
    const auto onAnswered = [onReady, flag](bool) {
        IsPreProcessing = false;
        if (onReady) onReady();
    };
    StagePoints::Send(ServerReach::Briefly(SimpleLoading::ShowUntil(onAnswered, 1)), calls);
}
