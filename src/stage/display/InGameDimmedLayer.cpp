#include "stage/display/InGameDimmedLayer.h"

#include <algorithm>
#include <utility>

#include "core/GameConfig.h"
#include "engine/Time.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/Transform.h"
#include "engine/values/Fields.h"
#include "events/high_level/ZarUzuziDhield.h"
#include "puzzle/blocks/Block.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/EBlockType.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/special/SpecialBlockCreator.h"
#include "puzzle/obstacles/MissionBlockManager.h"
#include "puzzle/obstacles/ObstacleLayer.h"
#include "puzzle/obstacles/bubblewrap/BubbleWrap.h"
#include "puzzle/obstacles/bunnies/BushBunnyController.h"
#include "puzzle/obstacles/bunnies/BushBunnyObject.h"
#include "puzzle/obstacles/locks/PretzelObject.h"
#include "stage/items/InGameItemManager.h"

COMPONENT(InGameDimmedLayer);

static void SetWorldZ(Transform& object, float z) {
    const Vector3 place = object.Position();
    object.SetPosition({place.x, place.y, z});
}

void InGameDimmedLayer::Describe(Fields& field) { FIELDS(field, _dimmedSprite); }

void InGameDimmedLayer::Init() {
    Tween::Kill(*_dimmedSprite);
    _dimmedSprite->color.a = 0;
    _dimmedSprite->SetVisible(false);
    _originZPos.clear();
    _isDark = false;
}

void InGameDimmedLayer::ShowClickPangDimmedLayer() {
    if (GameConfig::INGAME_MAP_EDITOR) return;
    Darken();
    for (int cell = 0; cell < BoardSize::cells; ++cell)
        if (InGameItemManager::CheckRemovableByRemoveAtItem(cell)) AddBlockAt(cell, false);
}

void InGameDimmedLayer::ShowCleanerDimmedLayer(const std::vector<int>& path) {
    Darken();
    PutBack();
    AddBlocks(path);
}

void InGameDimmedLayer::Darken() {
    LayerManager::it().EffectLayer()->StopHint();
    _dimmedSprite->SetVisible(true);
    TweenDimmedLayerAlpha(DIMMED_ALPHA, SHOW_TIME, {})
        .Delay(_isDark ? 0 : _darkSince + BETWEEN_DARKNESSES - Time::scene)
        .OnStart([this] {
            if (!std::exchange(_isDark, true)) _darkSince = Time::scene;
        });
}

void InGameDimmedLayer::Close() {
    _isDark = false;
    if (!_dimmedSprite->IsVisible() && _originZPos.empty()) return;
    TweenDimmedLayerAlpha(0, CLOSE_TIME, [this] {
        PutBack();
        _dimmedSprite->SetVisible(false);
    });
}

Tween InGameDimmedLayer::TweenDimmedLayerAlpha(float alpha, float seconds, std::function<void()> onDone) {
    Tween::Kill(*_dimmedSprite);
    Tween fade = Tween::Colour(*_dimmedSprite, {1, 1, 1, alpha}, seconds);
    if (onDone) fade.OnComplete(std::move(onDone));
    return fade;
}

float InGameDimmedLayer::GetDimmedLayerZPos() const { return _dimmedSprite->transform->Position().z; }

// Lifting

void InGameDimmedLayer::AddBlocks() {
    for (int cell = 0; cell < BoardSize::cells; ++cell) AddBlockAt(cell, false);
}

void InGameDimmedLayer::AddBlocks(const std::vector<int>& cells) {
    for (const int cell : cells) AddBlockAt(cell, false);
}

void InGameDimmedLayer::AddBlockAt(int cell, bool isForced) {
    const BlockLayer& blocks = *LayerManager::it().BlockLayer();
    const ObstacleLayer& obstacles = *LayerManager::it().ObstacleLayer();
    const Ref<Block> block = blocks.GetBlockAt(cell);
    if (!block || IsLifted(*block->transform)) return;
    const int type = blocks.GetBlockTypeAt(cell);
    if ((!isForced && EBlockTypeUtil::StaysInDark(type)) || obstacles.HasTramTunnelAt(cell)) return;

    const auto add = [this](const auto& part, float extraDepth) {
        if (part) AddTransform(part->transform, extraDepth);
    };
    const MissionBlockManager& missionBlocks = MissionBlockManager::it();
    if (EBlockTypeUtil::IsBushBlock(type) && missionBlocks.HasBunnyAt(cell))
        add(missionBlocks.BushBunnyController()->GetBunnyAt(cell), 0);
    if (obstacles.HasPretzelAt(cell)) add(obstacles.GetPretzelObject(cell), COVER_DEPTH);
    if (obstacles.HasBubbleWrapAt(cell)) add(obstacles.GetBubbleWrapAt(cell), COVER_DEPTH);
    if (obstacles.HasZarUzuziDhieldAt(cell)) add(obstacles.GetZarUzuziDhieldAt(cell), COVER_DEPTH);

    if (type == EBlockType::SPECIAL_CLEANER)
        AddTransformWithOriginPosZ(block->transform, SpecialBlockCreator::CLEANER_POS_Z);
    else add(block, 0);
}

void InGameDimmedLayer::AddTransform(Ref<Transform> object, float extraDepth) {
    if (object) Lift(*object, object->Position().z, extraDepth);
}

void InGameDimmedLayer::AddTransformWithOriginPosZ(Ref<Transform> object, float zToRestore) {
    if (object) Lift(*object, zToRestore, 0);
}

// A hundredth of the old depth keeps the lifted ones in their order.
void InGameDimmedLayer::Lift(Transform& object, float zToRestore, float extraDepth) {
    if (IsLifted(object)) return;
    _originZPos.push_back({&object, zToRestore});
    SetWorldZ(object, transform->Position().z + LIFT_DEPTH + object.Position().z * 0.01f + extraDepth);
}

bool InGameDimmedLayer::IsLifted(const Transform& object) const {
    return std::ranges::any_of(_originZPos, [&](const Lifted& lifted) { return lifted.object.Get() == &object; });
}

void InGameDimmedLayer::PutBack() {
    for (const Lifted& lifted : std::exchange(_originZPos, {}))
        if (lifted.object) SetWorldZ(*lifted.object, lifted.z);
}
