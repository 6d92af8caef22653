#include "world/MapUnderPopups.h"

#include "engine/objects/ComponentClasses.h"
#include "engine/objects/MessageBroker.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/QorPopup.h"
#include "world/WorldMapManager.h"
#include "world/WorldMapWeatherManager.h"
#include "world/camera/CameraUtil.h"
#include "world/hud/WorldMapUI.h"
#include "world/hud/banners/UIBanner.h"
#include "world/script/MissionScriptEventManager.h"

COMPONENT(MapUnderPopups);

// What a cover lets through of white light
static Color Through(Color cover) {
    const auto part = [&cover](float channel) { return 1 + (channel - 1) * cover.a; };
    return {part(cover.r), part(cover.g), part(cover.b), 1};
}

void MapUnderPopups::Awake() {
    MessageBroker::Subscribe<MessageTopPopup>(*this, FollowWithBars);
    MessageBroker::Subscribe<MessageFindBackdrop>(*this, [](const MessageFindBackdrop& question) {
        const auto map = WorldMapManager::Instance();
        const auto weather = map ? map->WeatherManager() : nullptr;
        question.answer = {CameraUtil::Camera(), weather ? Through(weather->BrightnessColor()) : Color()};
    });
}

void MapUnderPopups::FollowWithBars(const MessageTopPopup& top) {
    const auto map = WorldMapManager::Instance();
    if (!map || map->IsSkinSelectionActive()) return;
    const auto bars = map->worldMapUI();
    if (!top.Popup) {  // a story's reward has only called up the counters
        const bool areShown = !MissionScriptEventManager::Instance().playingEvent();
        if (bars && PopupManager::Instance().hasNoPopup()) bars->SetWorldMapUI(areShown, areShown, false);
        return;
    }
    if (const auto banners = map->uiBanner(); banners && map->IsActiveAndEnabled()) banners->Hide(false);
    if (bars && top.Popup->Bars() != PopupAttribute::EBars::AS_THEY_ARE)
        bars->SetWorldMapUI(top.Popup->Bars() == PopupAttribute::EBars::TOP_BAR, false, false);
}
