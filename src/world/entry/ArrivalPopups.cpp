#include "world/entry/ArrivalPopups.h"

#include "ui/popup/SimplePopup.h"
#include "world/script/MissionScriptEventManager.h"

bool ArrivalPopups::IsStoryPlaying() { return MissionScriptEventManager::Instance().playingEvent(); }

Routine ArrivalPopups::Co_Alert(std::string text, std::string title, bool isLoadingLayer) {
    co_await Until([] { return !IsStoryPlaying(); });
    WaitForSignal closed;
    SimplePopup::Alert(
        text, [closed]() mutable { closed.Signal(); }, title, isLoadingLayer);
    co_await closed.Wait();
}
