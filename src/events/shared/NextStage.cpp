#include "events/shared/NextStage.h"

#include "stage/popups/PopupInGameStart.h"
#include "world/WorldMapManager.h"
#include "world/hud/WorldMapUI.h"
#include "world/script/MissionScriptEventManager.h"

void NextStage::Go(QorPopup& popup) { Go(popup, nullptr, false); }
void NextStage::GoAtOnce(QorPopup& popup, QorPopup* below) { Go(popup, below, true); }

void NextStage::Go(QorPopup& popup, QorPopup* below, bool isAtOnce) {
    const auto leave = [this, popup = Ref(&popup), below = Ref(below)] {
        if (!popup) return;
        if (below) below->Close();
        _isTaken = true;
        popup->Close();
    };
    const auto remember = [this, popup = Ref(&popup)](bool isRanking) {
        if (popup) isHighLevel = isRanking;
    };
    PopupInGameStart::GoStage(remember, leave, leave, isAtOnce);
}

void NextStage::OnPopupClosed() const {
    const auto map = WorldMapManager::Instance();
    if (isHighLevel && map && map->worldMapUI() && !MissionScriptEventManager::Instance().playingEvent())
        map->worldMapUI()->OnHighLevel();
}
