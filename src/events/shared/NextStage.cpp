#include "events/shared/NextStage.h"

#include "stage/popups/PopupInGameStart.h"
#include "world/WorldMapManager.h"
#include "world/hud/WorldMapUI.h"
#include "world/script/MissionScriptEventManager.h"

// A team's burrito may have to be asked about first. Until the stage's popup opens over it, this one stays.
static Routine Co_CloseBelowTheNext(std::function<void()> close) {
    co_await Until([] { return !PopupInGameStart::IsPreProcessing; });
    close();
}

void NextStage::Go(QorPopup& popup, QorPopup* below, bool isAtOnce, std::function<void()> leave) {
    const auto close = [this, popup = Ref(&popup), below = Ref(below)] {
        if (!popup) return;
        if (below) below->Close();
        _isTaken = true;
        popup->Close();
    };
    const auto goToStage = [popup = Ref(&popup), close, isAtOnce, leave = std::move(leave)] {
        if (!popup) return;
        if (leave) leave();
        else if (isAtOnce) popup->StartRoutine(Co_CloseBelowTheNext(close));
        else close();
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
