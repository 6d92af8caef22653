#include "events/shared/WayToStage.h"

#include "stage/popups/PopupInGameStart.h"
#include "ui/popup/QorPopup.h"
#include "world/WorldMapManager.h"
#include "world/hud/WorldMapUI.h"
#include "world/script/MissionScriptEventManager.h"

void WayToStage::Go(QorPopup& popup, std::function<void()> leave) {
    const auto whileItIsThere = [self = Ref(&popup)](auto step) {
        return [self, step = std::move(step)](auto... answer) {
            if (self) step(answer...);
        };
    };
    const auto goOn = whileItIsThere(std::move(leave));
    PopupInGameStart::GoStage(whileItIsThere([this](bool isHighLevel) { _isHighLevel = isHighLevel; }), goOn, goOn,
                              true);
}

void WayToStage::OnClosed() const {
    const auto map = WorldMapManager::Instance();
    if (_isHighLevel && map && !MissionScriptEventManager::Instance().playingEvent()) map->worldMapUI()->OnHighLevel();
}
