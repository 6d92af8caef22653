#include "events/shared/NextStage.h"

#include "stage/popups/PopupInGameStart.h"
#include "world/WorldMapManager.h"
#include "world/hud/WorldMapUI.h"
#include "world/script/MissionScriptEventManager.h"

void NextStage::Go(QorPopup& popup) {
    const auto leave = [this, popup = Ref(&popup)] {
        if (!popup) return;
        _isTaken = true;
        popup->Close();
    };
    const auto remember = [this, popup = Ref(&popup)](bool isRanking) {
        if (popup) isHighLevel = isRanking;
    };
    PopupInGameStart::GoStage(remember, leave, leave, false);
}

void NextStage::OnPopupClosed() const {
    const auto map = WorldMapManager::Instance();
    if (isHighLevel && map && map->worldMapUI() && !MissionScriptEventManager::Instance().playingEvent())
        map->worldMapUI()->OnHighLevel();
}
