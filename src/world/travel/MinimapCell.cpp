/*
 * Fills a card for one world and starts the ride there when it is tapped. Init works out the
 * status, clears what an earlier world left on the card, and then shows the picture, the player's
 * whereabouts and any event marks. OnButtonEvent acts on the status stored by Init and doesn't
 * work it out again. CanEnter applies the status and version rules without needing a card, so a
 * tutorial can test its target beforehand. _minimap, world_id and _status belong together and are
 * set only in Init.
 */
#include "world/travel/MinimapCell.h"

#include <algorithm>

#include "app/AppManager.h"
#include "app/LoadingManager.h"
#include "assets/loaders/BundleAsset.h"
#include "core/GameConfig.h"
#include "core/platform/NetworkHelper.h"
#include "data/TimeManager.h"
#include "data/model/ServerModel.h"
#include "data/statics/Statics.h"
#include "data/statics/world/EventMission.h"
#include "data/statics/world/Minimap.h"
#include "data/statics/world/Mission.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "events/EventHelper.h"
#include "locale/ProjectExtensions.h"
#include "ui/IndicatorUI.h"
#include "ui/popup/SimplePopup.h"

COMPONENT(MinimapCell);

using ServerStatics::EventMission;
using ServerStatics::Minimap;

namespace {

constexpr const char* MINIMAP_BUNDLE = "minimap";

// An id that names no world gives the enum's zero value, which callers can't tell from a real
// match with that value.
GameConfig::EWorldInfo WorldNamed(std::string_view id) {
    return FindEnum<GameConfig::EWorldInfo>(id).value_or(GameConfig::EWorldInfo());
}

}  // namespace

MinimapCell::STATUS MinimapCell::StatusOf(const Minimap& world) {
    if (!world.IsEventWorld()) return STATUS::playing;
    // Whoever has begun it goes on between the seasons.
    if (world.isExpired() && EventMission::CheckAttendOnce(world.world_id)) return STATUS::playing;
    // The order decides which reason the player is told. An ended event is closed at any level,
    // and at stage 20 with a hurdle of 30 a world that is also coming soon gives low_level.
    if (world.isEndEvent()) return STATUS::closed;
    if (ServerModel::Instance().currentStage() < EventHelper::SkinEventHurdleLevel()) return STATUS::low_level;
    return world.isComingSoon() ? STATUS::comingsoon : STATUS::playing;
}

bool MinimapCell::CanEnter(const std::string& worldId) {
    // The world the player is in is refused, because ShowWhetherHere makes the button of its card
    // inactive.
    return WorldNamed(worldId) != GameConfig::GetWorldInfo() &&
           std::ranges::any_of(Statics::Instance().minimap, [&](const auto& row) {
               const Minimap& world = *row.value;
               return world.world_id == worldId && world.CheckMinVersion() && world.CheckAccessibleVersion() &&
                      StatusOf(world) == STATUS::playing;
           });
}

void MinimapCell::Init(std::shared_ptr<Minimap> minimap, const std::string& tutorialWorldId) {
    _minimap = std::move(minimap);
    _status = StatusOf(*_minimap);
    // PopupChangeWorld looks for the tutorial's card by this object name, so it has to be the
    // plain world id.
    gameObject->name = world_id = _minimap->world_id;
    _button->SetEnabled(tutorialWorldId.empty() || tutorialWorldId == world_id);
    // A timer left from an earlier world would go on writing that world's time here, and would
    // hide the mark when it ran out.
    _timer.Stop();
    for (const auto& mark : {OBJ_closed, OBJ_closed_mini, OBJ_remainTime, OBJ_gage_base}) mark->SetActive(false);
    for (const auto& mark : {IMG_comingsoon, IMG_allClear, IMG_eventEffect, IMG_newIcon})
        mark->gameObject->SetActive(false);

    IMG_world->sprite = BundleAsset<Sprite>(MINIMAP_BUNDLE, _minimap->main_icon);
    TXT_title->SetText(ProjectExtensions::Locale(_minimap->title));
    TXT_title->color = _fontColor.at(_minimap->IsEventWorld() ? 0 : 1);
    ShowWhetherHere();
    if (_minimap->IsEventWorld()) ShowEvent();
}

void MinimapCell::ShowWhetherHere() {
    const bool isHere = WorldNamed(world_id) == GameConfig::GetWorldInfo();
    _button->interactable = !isHere;
    IMG_base->sprite = BundleAsset<Sprite>(MINIMAP_BUNDLE, isHere ? "img_bg_select" : "img_bg");
    // Null does two things on the other cards: it hides the skeleton and replaces the data that an
    // earlier world may have left.
    const auto cursor = isHere ? BundleAsset<SkeletonData>(MINIMAP_BUNDLE, "UI_CURSOR_ICON_SkeletonData") : nullptr;
    m_skeleton->gameObject->SetActive(bool(cursor));
    m_skeleton->SetData(cursor);
    if (cursor) m_skeleton->Play("idle1", true);
}

void MinimapCell::ShowEvent() {
    if (_status == STATUS::closed) {
        OBJ_closed->SetActive(true);
    } else if (_status != STATUS::playing) {
        IMG_comingsoon->gameObject->SetActive(true);
    } else if (_minimap->isExpired()) {
        SetGage(EventMission::IsAllClear(world_id));
        OBJ_closed_mini->SetActive(true);
    } else {
        IMG_eventEffect->gameObject->SetActive(true);
        IMG_newIcon->gameObject->SetActive(true);
        OBJ_remainTime->SetActive(true);
        _timer = StartRoutine(Co_Timer());
        // With false the bar is shown even when everything is cleared.
        SetGage(false);
    }
}

void MinimapCell::SetGage(bool isAllClear) {
    if (isAllClear) return IMG_allClear->gameObject->SetActive(true);
    int total = 0, cleared = 0;
    for (const auto& [id, mission] : Statics::Instance().event_mission) {
        if (mission->world_id != world_id || mission->type != ServerStatics::Mission::NORMAL ||
            !mission->CheckEnabled())
            continue;
        ++total;
        cleared += mission->IsCleared();
    }
    // A world without countable missions shows 0% instead of dividing by zero.
    total = std::max(total, 1);
    OBJ_gage_base->SetActive(true);
    // With 5 of 8 cleared the bar is 174 * 5 / 8 = 108.75 wide, while the label's whole-number
    // division gives 62%. As it rounds down, 100% appears only when all are cleared.
    RT_gage->SetSize({FULL_GAGE.x * float(cleared) / float(total), FULL_GAGE.y});
    TXT_percent->SetText(Text::Format("{0}%", 100 * cleared / total));
}

Routine MinimapCell::Co_Timer() {
    const DateTime end = *DateTime::Parse(_minimap->end);  // a world without it has ended
    for (;; co_await Seconds(1)) {
        // Taken anew from the server's time in each round, so late wake-ups don't add up. At zero
        // or below the loop ends before the label is written.
        const TimeSpan remaining = end - ServerModel::Instance().localServerTime();
        if (remaining <= TimeSpan()) break;
        TXT_remainTime->SetText(TimeManager::GetTimeStringV2(remaining));
    }
    OBJ_remainTime->SetActive(false);
}

void MinimapCell::OnButtonEvent(Button& button) {
    QORHorizontalTableViewCell::OnButtonEvent(button);
    switch (_status) {
        case STATUS::comingsoon: return IndicatorUI::Show(IndicatorText::INDICATOR_MINIMAP_COMINGSOON);
        case STATUS::low_level: return IndicatorUI::Show(IndicatorText::INDICATOR_MINIMAP_LOW_LEVEL);
        case STATUS::closed: return IndicatorUI::Show(IndicatorText::INDICATOR_MINIMAP_CLOSED);
        case STATUS::playing: return Enter();
    }
}

void MinimapCell::Enter() const {
    // StatusOf doesn't look at the app's version, so a world that counts as playing may still need
    // an update. The alert then offers the market and no ride starts.
    if (!_minimap->CheckAccessibleVersion())
        return SimplePopup::Alert(
            "E_FORCE_UPDATE", [] { AppManager::GoToMarket(); }, "BT_UPDATE");
    // The cast holds only while ESceneType and EWorldInfo give the same world the same number.
    LoadingManager::Instance().MoveWorld(LoadingManager::ESceneType(WorldNamed(world_id)));
}

void MinimapCell::Describe(Fields& field) {
    QORHorizontalTableViewCell::Describe(field);
    FIELDS(field, OBJ_gage_base, OBJ_remainTime, OBJ_closed, OBJ_closed_mini, IMG_world, IMG_comingsoon, IMG_allClear,
           IMG_eventEffect, IMG_newIcon, IMG_base, TXT_title, TXT_percent, TXT_remainTime, RT_gage, _fontColor, _button,
           m_skeleton);
}
