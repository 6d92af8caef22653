/*
 * Changes the look of a selection group on the map, either by swapping ground covers or by
 * animating its live objects. SetWorldMapSkin is the full sequence: it locks the controls, flies
 * the camera, then passes through SetResultAnimation to ShowSkin, whose completion unlocks them
 * again. ShowSkin can also be called directly for a skin that is not new.
 */
#include "core/ExtensionMethod.h"
#include "data/statics/Statics.h"
#include "data/statics/world/WorldStructure.h"
#include "data/statics/world/WorldStructureSkinV2.h"
#include "engine/values/Text.h"
#include "world/TilePlaces.h"
#include "world/WorldMapManager.h"
#include "world/camera/WorldCameraController.h"
#include "world/ground/TileSetObject.h"
#include "world/hud/WorldMapUI.h"
#include "world/objects/WorldObjectManager.h"
#include "world/touch/WorldTouchController.h"

std::vector<Ref<WorldObject>> WorldObjectManager::GetGroup(std::string_view groupId) const {
    std::vector<Ref<WorldObject>> group;
    // Walks the whole table, so the cost grows with its rows and not with the group. Rows without
    // a live object are left out.
    for (const auto& [id, row] : Statics::Instance().world_structure)
        if (row->selection_group_id == groupId && GetObject(id)) group.push_back(GetObject(id));
    return group;
}

void WorldObjectManager::ShowCover(std::string_view groupId, std::string_view skinId, Ref<Transform> particleParent) {
    const auto* covers = TileCoverSet.Find(groupId);
    if (!covers) return;
    for (const auto& [index, cover] : *covers) {
        // Covers are matched by the name of their object, so an id that matches none hides the
        // whole group.
        const bool isShown = cover->gameObject->name == skinId;
        cover->gameObject->SetActive(isShown);
        if (isShown && particleParent) cover->CreateTileCoverParticle({}, particleParent, skinId);
    }
}

void WorldObjectManager::SetWorldMapSkin(Ref<WorldObject> object, std::shared_ptr<const Skin> skin,
                                         std::string_view cameraPosition) {
    WorldTouchController::Instance()->SetTouchEnable(false);
    WorldMapManager::Instance()->worldMapUI()->SetWorldMapUIEnable(false);

    // Without an object or a position the target stays zero, which PlayCameraMotion takes as no
    // flight at all.
    Vector2 target = object ? Vector2(object->CameraPivotPos()) : Vector2();
    float zoom = 0;
    if (!ExtensionMethod::IsNullOrEmpty(cameraPosition)) {
        using namespace ExtensionMethod;
        auto parts = Text::Split(cameraPosition, ',');
        // Pads or cuts to three parts: "3,4" gets an empty third one, so reading the zoom stays in
        // range.
        parts.resize(3);
        target = ConvertToWorldPosition(ConvertToIndex(Vector2{FloatValue(parts[0]), FloatValue(parts[1])}));
        zoom = FloatValue(parts[2]);
    }

    const auto giveBack = [] {
        WorldTouchController::Instance()->SetTouchEnable(true);
        const auto bars = WorldMapManager::Instance()->worldMapUI();
        bars->SetWorldMapUIEnable(true);
        bars->SetWorldMapUI(true, true, false);
    };
    // Holds the skin by shared pointer, because it is needed only after the flight.
    const auto build =
        WhileThere(*this, [this, object, skin, giveBack] { SetResultAnimation(object, *skin, giveBack); });
    PlayCameraMotion(target, build, zoom);
}

void WorldObjectManager::PlayCameraMotion(Vector2 position, Completion callback, float zoom) {
    if (position == Vector2()) return CompletingOnce(std::move(callback))();
    const auto camera = WorldCameraController::Instance();
    camera->StopMoving();
    camera->StopZooming();
    camera->DoMove(CAMERA_SECONDS, position.x, position.y, EEase::OUT_EXPO, {});
    // Move and zoom last equally long, so the callback on the zoom alone marks the end of both.
    camera->DoZoom(CAMERA_SECONDS, zoom, EEase::OUT_EXPO, std::move(callback));
}

void WorldObjectManager::SetResultAnimation(Ref<WorldObject> object, const Skin& skin, Completion callback) {
    std::vector<Ref<WorldObject>> group;
    // An object without a table row leaves the group empty, and ShowSkin then completes at once.
    if (object && object->Data()) group = GetGroup(object->Data()->selection_group_id);
    ShowSkin(group, skin, true, std::move(callback));
}

void WorldObjectManager::ShowSkin(std::span<const Ref<WorldObject>> group, const Skin& skin, bool isNew,
                                  Completion callback) {
    // Shared by the whole group: the first member to finish calls back, the others' calls do
    // nothing.
    const Completion first = CompletingOnce(std::move(callback));
    if (group.empty()) return first();
    for (const Ref<WorldObject>& object : group) {
        if (!object) continue;
        // One object can stand in for ground covers. It plays no animation here, so it counts as
        // finished immediately.
        if (object->StandsForCovers()) {
            ShowCover(skin.target_group_id, skin.id, isNew ? Ref(object->transform) : nullptr);
            first();
            continue;
        }
        // Copies the layer, since the skin is only a reference and may be gone when the animation
        // ends.
        const auto rest = [object, layer = skin.layer_id, first] {
            if (object) object->ChangeAnimation(Skin::result_ani_key, layer, 0.f);
            first();
        };
        object->ChangeAnimation(isNew ? Skin::building_ani_key : Skin::selection_ani_key, skin.layer_id, rest);
    }
}

void WorldObjectManager::SkipAnimatedObject(std::string_view id) {
    if (const Ref<WorldObject> object = GetObject(id)) object->SkipAnimated();
}
