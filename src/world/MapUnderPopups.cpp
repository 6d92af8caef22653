#include "world/MapUnderPopups.h"

#include <algorithm>

#include "engine/Time.h"
#include "engine/interface/Image.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/MessageBroker.h"
#include "engine/values/Fields.h"
#include "stage/popups/PopupInGameStart.h"
#include "ui/popup/OnOpened.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/QorPopup.h"
#include "world/WorldMapManager.h"
#include "world/WorldMapWeatherManager.h"
#include "world/camera/CameraUtil.h"
#include "world/hud/WorldMapUI.h"
#include "world/hud/banners/UIBanner.h"
#include "world/script/MissionScriptEventManager.h"
#include "world/talk/PictureUI.h"
#include "world/touch/WorldTouchController.h"

COMPONENT(MapUnderPopups);

// What a cover lets through of white light
static Color Through(Color cover) {
    const auto part = [&cover](float channel) { return 1 + (channel - 1) * cover.a; };
    return {part(cover.r), part(cover.g), part(cover.b), 1};
}

void MapUnderPopups::Awake() {
    MessageBroker::Subscribe<MessageTopPopup>(*this, FollowWithBars);
    MessageBroker::Subscribe<MessageFindBackdrop>(*this, [this](const MessageFindBackdrop& question) {
        const auto map = WorldMapManager::Instance();
        const auto weather = map ? map->WeatherManager() : nullptr;
        const Color light = weather ? Through(weather->BrightnessColor()) : Color();
        question.answer = {CameraUtil::Camera(), light * Through({0, 0, 0, _shade->color.a})};
    });
}

void MapUnderPopups::Describe(Fields& field) { FIELDS(field, _shade, _picture); }

// In a story or an arrival, where another page may follow the last, or on the way back to a stage's page
static bool IsGuided() {
    const auto leadsOn = [](const auto& popup) { return popup && popup->IsClosed() && popup->HasParam(LEADS_ON); };
    if (PopupInGameStart::IsPreProcessing) return true;
    if (std::ranges::any_of(PopupManager::Instance().opendPopupList(), leadsOn)) return true;
    const auto map = WorldMapManager::Instance();
    const auto touch = WorldTouchController::Instance();
    return (map && map->IsArriving) || (touch && !touch->TouchEnable());
}

// Until the next page has opened, the map stays as dark as it was and doesn't light up between them. If none comes, it
// gets light after a moment, or as soon as the player has the map back, and as softly as under a popup that closes.
void MapUnderPopups::LateUpdate() {
    constexpr double SECONDS_TO_WAIT = 0.1, SECONDS_TO_LIFT = 0.3;  // the latter from black
    const PopupManager& manager = PopupManager::Instance();
    const auto& popups = manager.opendPopupList();
    const bool isPicture = _picture->gameObject->IsActive();
    const bool isAlone = popups.empty() && !isPicture && !PopupInGameStart::IsPreProcessing;
    _secondsAlone = isAlone ? _secondsAlone + Time::delta : 0;
    bool isBetween = !isAlone || (IsGuided() && _secondsAlone < SECONDS_TO_WAIT);
    bool isClosing = false, isOpening = false;
    float light = 1;  // that the pages let through
    const auto lookAt = [&](const auto& page) {
        light *= 1 - page.Darkness();
        isBetween &= page.IsAnimating();
        if (page.IsClosed()) isClosing = true;
        else isOpening |= page.IsAnimating();
    };
    for (const auto& popup : popups)
        if (popup) lookAt(*popup);
    if (isPicture) lookAt(*_picture);
    if (isClosing) _mayGoOn = isOpening || IsGuided() || manager.reservedPopupCount() > 0;
    const double lift = !_mayGoOn ? 1 : isBetween ? 0 : Time::delta / SECONDS_TO_LIFT;
    _darkness = std::max(1 - light, _darkness - float(lift));
    _mayGoOn &= isBetween || _darkness > 1 - light;
    const float shade = _darkness > 1 - light ? 1 - (1 - _darkness) / light : 0;
    if (shade == _shade->color.a) return;
    _shade->SetAlpha(shade);
    for (const auto& popup : popups)
        if (popup) popup->LightPicture();  // it lies over the shade
}

// One page of an arrival follows another, and the bars would only come in to leave again.
static Routine Co_ShowBarsUnlessAnotherOpens() {
    co_await Seconds(0.4);
    co_await Until([] { return !PopupInGameStart::IsPreProcessing; });
    const auto map = WorldMapManager::Instance();
    const bool isFree = PopupManager::Instance().hasNoPopup() && !MissionScriptEventManager::Instance().playingEvent();
    if (isFree && map && !map->IsSkinSelectionActive()) map->worldMapUI()->SetWorldMapUI(true, true, false);
}

void MapUnderPopups::FollowWithBars(const MessageTopPopup& top) {
    const auto map = WorldMapManager::Instance();
    if (!map || map->IsSkinSelectionActive()) return;
    const auto bars = map->worldMapUI();
    if (!top.Popup) {  // a story's reward has only called up the counters
        if (!bars || !PopupManager::Instance().hasNoPopup()) return;
        const bool areShown = !MissionScriptEventManager::Instance().playingEvent();
        if (areShown && IsGuided()) map->StartRoutine(Co_ShowBarsUnlessAnotherOpens());
        else bars->SetWorldMapUI(areShown, areShown, false);
        return;
    }
    if (const auto banners = map->uiBanner(); banners && map->IsActiveAndEnabled()) banners->Hide(false);
    if (bars && top.Popup->Bars() != PopupAttribute::EBars::AS_THEY_ARE)
        bars->SetWorldMapUI(top.Popup->Bars() == PopupAttribute::EBars::TOP_BAR, false, false);
}
