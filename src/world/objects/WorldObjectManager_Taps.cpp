/*
 * Turns touches on the world map into clicks, scripts and the choice of skins. The first touch
 * stores the collider and arms a hold; while the finger stays, OnLongTapEvent adds up time and at
 * last opens the skin selection for the stored object. A tap or a cancelled touch disarms the hold
 * through SetLongTouchEnable(false), which also clears the gauge. While a skin selection is
 * active, holds are ignored and a tap can only move the selection to another object.
 */
#include "core/ExtensionMethod.h"
#include "core/GameConfig.h"
#include "data/model/records/world/StructureSkins.h"
#include "data/statics/world/Character.h"
#include "data/statics/world/WorldStructure.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "engine/drawing/Camera.h"
#include "engine/objects/Collider.h"
#include "engine/objects/MessageBroker.h"
#include "ui/input/TouchUtil.h"
#include "world/WorldMapManager.h"
#include "world/characters/CharacterManager.h"
#include "world/characters/CharacterObject.h"
#include "world/hud/MessageWorldMapUI.h"
#include "world/hud/WorldMapUI.h"
#include "world/map/BaseMapObjectData.h"
#include "world/objects/CarpetObject.h"
#include "world/objects/StructureObject.h"
#include "world/objects/WorldDecoManager.h"
#include "world/objects/WorldObjectManager.h"
#include "world/script/WorldMapScriptEventManager.h"

// Null unless the player has a choice of skins for it.
static Ref<WorldObject> SkinChangeableAt(const Collider& collider) {
    const Ref<WorldObject> object = collider.GetComponent<WorldObject>();
    if (!object || !object->Data()) return nullptr;
    const std::string& group = object->Data()->selection_group_id;
    const bool hasChoice =
        !ExtensionMethod::IsNullOrEmpty(group) && ServerDatas::StructureSkins::IsSkinChangeable(group);
    return hasChoice ? object : nullptr;
}

// OnTouchObjectEvent hides these; the way back is the callback that AskForSkinSelection sends
// along, so whoever ends the selection has to call it.
static void ShowAllButTheTown(bool isShown) {
    const auto map = WorldMapManager::Instance();
    map->DecoManager()->SetVisible(isShown);
    map->CharacterManager()->SetVisible(isShown);
    map->worldMapUI()->SetWorldMapUI(isShown, isShown, false);
}

// Reads Data() without a test, so callers check it first: OnTouchObjectEvent does it itself,
// OnTapEvent by way of SkinChangeableAt.
static void AskForSkinSelection(const WorldObject& object, int order) {
    MessageBroker::Publish(MessageWorldMapUI::MessagePlaySkinSelection{
        object.Data()->selection_group_id, [](const std::string&) { ShowAllButTheTown(true); }, false,
        object.CameraPivotPos(), order});
}

static void HideTouchGauge() { MessageBroker::Publish(MessageWorldMapUI::MessageUpdateTouchProgressBarRatio{}); }

void WorldObjectManager::OnFirstTouchEvent(Vector2 /*position*/, Ref<Collider> touched) {
    // Without the reset, time held on an earlier object would count towards this hold.
    _touchElapsedTime = 0;
    _longTouchEnable = true;
    _tappedObject = touched;
}

// Enabling sets only the flag. The object forgotten on disabling comes back with the next first
// touch, and until then OnLongTapEvent stops at its null test.
void WorldObjectManager::SetLongTouchEnable(bool b) {
    _longTouchEnable = b;
    if (b) return;
    _tappedObject = nullptr;
    HideTouchGauge();
}

void WorldObjectManager::OnLongTapEvent(Vector2 /*position*/, Ref<Collider> /*touched*/) {
    const auto map = WorldMapManager::Instance();
    if (map->IsSkinSelectionActive() || !_longTouchEnable) return;
    if (!_tappedObject) return Log::Info(" 선택한 오브젝트가 없습니다. ");
    const Ref<WorldObject> object = SkinChangeableAt(*_tappedObject);
    if (!object) return Log::Info("선택한 오브젝트는 변경할 수 없습니다.");

    // Each call adds one frame's time, so this must run once per frame while the finger is down.
    _touchElapsedTime += Time::delta;
    if (_touchElapsedTime >= GameConfig::LONG_TAP_TIME) {
        // Disarmed before the selection opens, or the same hold would go on counting. The local
        // reference keeps the object, though _tappedObject is cleared here.
        SetLongTouchEnable(false);
        return OnTouchObjectEvent(object, -1);
    }
    // Negative until the delay has passed, so a brief touch draws no gauge.
    const float shownFor = _touchElapsedTime - PROGRESS_BAR_DELAY_TIME;
    if (const auto touch = TouchUtil::GetTouch0(); touch && shownFor >= 0)
        MessageBroker::Publish(MessageWorldMapUI::MessageUpdateTouchProgressBarRatio{
            shownFor / GameConfig::LONG_TAP_TIME, map->uiCamera()->ScreenToWorld(touch->Position)});
}

void WorldObjectManager::OnTouchObjectEvent(Ref<WorldObject> object, int order) {
    // Tested before anything is hidden, since without a selection no callback would show the town
    // again.
    if (!object || !object->Data()) return Log::Error("skins were asked for without a structure");
    ShowAllButTheTown(false);
    AskForSkinSelection(*object, order);
}

void WorldObjectManager::OnTapEvent(Vector2 /*position*/, Ref<Collider> tapped) {
    SetLongTouchEnable(false);
    if (!tapped) return MessageBroker::Publish(MessageWorldMapUI::MessageCancelSkinSelection{});

    const auto map = WorldMapManager::Instance();
    if (map->IsSkinSelectionActive()) {
        const Ref<WorldObject> object = SkinChangeableAt(*tapped);
        // During a selection, a tap on something without a choice of skins is swallowed and the
        // selection stays as it is.
        if (!object) return;
        object->ClickObject();
        return AskForSkinSelection(*object, 0);
    }

    Ref<WorldObject> object = tapped->GetComponent<StructureObject>();
    if (!object) object = tapped->GetComponent<CarpetObject>();
    // An object that isn't interactable doesn't end the tap: the same collider is still tried as a
    // character.
    if (object && object->MapObjectData() && object->MapObjectData()->Interactable) return object->ClickObject();
    if (const auto character = tapped->GetComponent<CharacterObject>(); character && map->ScriptEventManager())
        map->ScriptEventManager()->PlayCharacterClickEvent(character->characterData()->id);
}

void WorldObjectManager::OnTouchCancelEvent() { SetLongTouchEnable(false); }

void WorldObjectManager::PlayScript(const std::string& name) {
    if (const auto scripts = WorldMapManager::Instance()->ScriptEventManager()) scripts->PlayObjectClickEvent(name);
}
