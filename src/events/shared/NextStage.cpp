#include "events/shared/NextStage.h"

#include "stage/popups/PopupInGameStart.h"
#include "world/WorldMapManager.h"
#include "world/hud/WorldMapUI.h"
#include "world/script/MissionScriptEventManager.h"

void NextStage::Go(QorPopup& popup, QorPopup* below, bool isAtOnce, std::function<void()> leave) {
    const auto close = [this, popup = Ref(&popup), below = Ref(below)] {
        if (!popup) return;
        if (below) below->Close();
        _isTaken = true;
        popup->Close();
    };
    const auto goToStage = [popup = Ref(&popup), close, leave = std::move(leave)] {
        if (!leave) close();
        else if (popup) leave();
    };
    const auto remember = [this, popup = Ref(&popup)](bool isRanking) {
        if (popup) isHighLevel = isRanking;
    };
    PopupInGameStart::GoStage(remember, goToStage, close, isAtOnce);
}

void NextStage::OnPopupClosed() const {
    const auto map = WorldMapManager::Instance();
    if (isHighLevel && map && map->worldMapUI() && !MissionScriptEventManager::Instance().playingEvent())
        map->worldMapUI()->OnHighLevel();
}
