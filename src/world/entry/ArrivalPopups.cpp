#include "world/entry/ArrivalPopups.h"

#include "app/LoadingManager.h"
#include "core/routines/Unasked.h"
#include "ui/popup/SimplePopup.h"
#include "world/WorldMapManager.h"
#include "world/script/MissionScriptEventManager.h"

bool ArrivalPopups::IsMapBusy() {
    const auto map = WorldMapManager::Instance();
    return map && map->IsSkipCondition();
}

Until ArrivalPopups::Room(const std::type_info& popupType) {
    return Until([type = &popupType, isUnasked = Unasked::IsNow()] {
        const bool isBusy = isUnasked ? IsMapBusy() : MissionScriptEventManager::Instance().playingEvent();
        return !isBusy && !LoadingManager::Instance().IsShowing() && !PopupManager::Instance().GetOpenedPopup(*type);
    });
}

// A change of scenes takes popups away too, and then nothing of the arrival may go on.
Until ArrivalPopups::End(const std::type_info& popupType, WaitForSignal closed) {
    return Until([type = &popupType, closed] {
        return closed.GetSignal() ||
               (!PopupManager::Instance().GetOpenedPopup(*type) && !LoadingManager::Instance().IsSceneLoading());
    });
}

Routine ArrivalPopups::Co_Alert(std::string text, std::string title, bool isLoadingLayer) {
    co_await Room(typeid(PopupSimple));
    WaitForSignal closed;
    SimplePopup::Alert(text, closed, title, isLoadingLayer);
    co_await End(typeid(PopupSimple), closed);
}
