/*
 * Stands a map object on its cell from its record, then hangs a building from the world's bundle
 * beneath it, at once or through the manager's queue. SetObject goes first: it sets position and
 * tap bounds, then the animation id, and only then asks for the building. Both ways of loading end
 * in TakeBuilding, which applies again the animation and the light of the area, since they may
 * have been set before there was a picture. The animation id also selects the blocked cells and
 * what a tap finds in the record.
 */
#include "world/objects/WorldObject.h"

#include <algorithm>

#include "assets/AssetbundleUrlExtension.h"
#include "assets/WorldMapAssetBundleManager.h"
#include "core/ExtensionMethod.h"
#include "core/GameConfig.h"
#include "data/statics/Statics.h"
#include "data/statics/world/WorldStructure.h"
#include "engine/Log.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Collider.h"
#include "engine/objects/IsoTransform.h"
#include "engine/templates/Template.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "world/TilePlaces.h"
#include "world/WorldMapManager.h"
#include "world/animals/IStationaryAnimal.h"
#include "world/animals/LandingPoint.h"
#include "world/animals/LandingPointManager.h"
#include "world/map/BaseMapObjectData.h"
#include "world/objects/WorldObjectManager.h"

static std::string BundleOfBuildings() {
    return AssetbundleUrlExtension::GetPath(GameConfig::GetAssetBundlePath(GameConfig::EAssetBundlePath::worldmap));
}

void WorldObject::Describe(Fields& field) { FIELDS(field, _detailPositionBody, _clickBody); }

void WorldObject::Awake() { _isoTransform = GetComponent<IsoTransform>(); }

// Switched on again, a building starts its current animation from time 0. Before a building has
// been taken there is no animator, and nothing is replayed.
void WorldObject::OnEnable() {
    if (_animator) {
        ChangeAnimation(_currentAniId, _currentLayer, 0.f);
        DisableTransparentSprites();
    }
    // _opened starts as false, so _knowsArea is what keeps an object from being dimmed before
    // anyone has told it about its area.
    if (_knowsArea && !_opened) CheckArea(false);
}

void WorldObject::Init(std::string id) { gameObject->name = _id = std::move(id); }

void WorldObject::Init(Ref<WorldObjectManager> manager, std::string id, bool inBlindOptionEnable) {
    _manager = manager;
    Init(std::move(id));
    _data = Statics::Instance().world_structure.Get(_id);
    _blindOptionEnabled = inBlindOptionEnable;
}

// Place must come before ChangeAnimation, because the latter blocks cells and these are counted
// from _gridPos. The callback's true only says that the record names a building; with ASYNC it may
// not have come yet. A negative layer counts as 0.
void WorldObject::SetObject(const std::function<void(bool)>& inCallback, const BaseMapObjectData& data,
                            int animationLayer, std::string animationId, EBuildingCreationType inBuildingCreationType) {
    _mapObjectData = &data;
    // Without a resource name the object counts as failed from the start, so BuildObjectAsync
    // never queues it.
    _hasFailed = data.ResourceName.empty();
    Place();
    ChangeAnimation(std::move(animationId), std::max(0, animationLayer), 0.f);
    UpdateBuildingObject(inBuildingCreationType);
    if (inCallback) inCallback(!data.ResourceName.empty());
}

void WorldObject::Place() {
    const BaseMapObjectData& record = *_mapObjectData;
    SetSize({1, 1});
    _gridPos = {float(record.Index.x), float(record.Index.y)};
    _isoTransform->SetPosition(ExtensionMethod::ConvertToIsoPosition(record.Index + record.DepthIndex));

    // The depth index shifts the sorting point but not the picture. With Index (10, 4) and
    // DepthIndex (1, 0) the transform stands at cell (11, 4), and the world position of (1, 0) is
    // taken off the picture's offset again. _gridPos stays (10, 4).
    const Vector2 offset = record.DetailPosition - Vector2(ExtensionMethod::ConvertToWorldPosition(record.DepthIndex));
    _detailPositionBody->SetLocalPosition(offset);
    _missionUIPosition = record.MissionUIPosition + Vector3(offset);

    const Ref<Collider> tapTarget = GetComponent<Collider>();
    if (!tapTarget) return;
    // What can't be tapped loses its collider altogether; TakeTapArea copes with that. For the
    // rest, the record's bounds serve until a building brings a shape of its own.
    if (!record.Interactable) return GameObject::Destroy(Ref<Component>(tapTarget));
    tapTarget->offset = offset + record.Edge.Center();
    tapTarget->size = record.Edge.Size();
}

void WorldObject::SetSize(Vector2 cells) { _size = cells; }

// An object set up by the short Init has no manager, and then only gives up its landing points.
void WorldObject::Dispose() {
    UnregisterLandingPoint();
    if (_manager) _manager->RemoveWorldObject(*this);
}

std::string WorldObject::GetObjectName() const { return _mapObjectData ? _mapObjectData->Name : ""; }

bool WorldObject::StandsForCovers() const {
    return _data && _data->type() == ServerStatics::WorldStructure::EType::TileCover;
}

bool WorldObject::HasName() const { return _data && !ExtensionMethod::IsNullOrEmpty(_data->name); }

Vector3 WorldObject::Position() const { return _isoTransform->Position(); }

Vector3 WorldObject::CameraPivotPos() const {
    if (!_child) return transform->Position();
    const Transform* pivot = _child->transform->Find(CAMERA_PIVOT);
    return pivot ? pivot->Position() : _child->transform->Position();
}

// Looks for the cells under the bare id, then under the id with its layer, then under "Idle_1";
// for "Complete_1" on layer 2 the second key is "Complete_1_2". If none is listed the span is
// empty, but the manager is told all the same. The span points into the record.
void WorldObject::Reblock() {
    if (!_mapObjectData) return;
    const CellLists& areas = _mapObjectData->Areas;
    auto* cells = areas.Find(_currentAniId);
    if (!cells) cells = areas.Find(ConvertAnimationId(_currentAniId, _currentLayer));
    if (!cells) cells = areas.Find(ANIM_IDLE);
    _blockedAreaIndexList = cells ? std::span<const TileIndexer>(**cells) : std::span<const TileIndexer>();
    _manager->AddWorldObject(*this);
}

void WorldObject::UpdateBuildingObject(EBuildingCreationType inBuildingCreationType) {
    if (inBuildingCreationType == EBuildingCreationType::ASYNC) BuildObjectAsync();
    else if (inBuildingCreationType == EBuildingCreationType::SYNC) BuildObject();
    else if (_manager) _manager->AddWorldObject(*this);
}

void WorldObject::BuildObject() {
    if (HasBuilding() || !_mapObjectData || _mapObjectData->ResourceName.empty()) return;
    const std::string bundle = BundleOfBuildings();
    const auto building = WorldMapAssetBundleManager::GetObject<Template>(bundle, _mapObjectData->ResourceName);
    // TakeBuilding sets _hasFailed when it gets null, so a second attempt at the same missing
    // building isn't reported again.
    if (!building && !_hasFailed) WorldObjectManager::ReportMissingBuilding(_mapObjectData->ResourceName, bundle);
    TakeBuilding(building);
}

void WorldObject::BuildObjectAsync() {
    if (HasBuilding() || _hasFailed || !_mapObjectData || !_manager) return;
    // The cells are blocked while the building is still in the queue, not only when it arrives.
    Reblock();
    const auto take = WhileThere(*this, [this](Ref<Template> building) {
        // BuildObject may have made the building while this request was waiting; a second one
        // would replace it in _child.
        if (!HasBuilding()) TakeBuilding(building);
    });
    _manager->AddAsyncWorldObjectBuilding(take, BundleOfBuildings(), _mapObjectData->ResourceName, this);
}

void WorldObject::TakeBuilding(Ref<Template> building) {
    _hasFailed = true;
    if (building) _child = building->Instantiate(_clickBody.Get());
    if (!_child) return;
    _hasFailed = false;
    _child->transform->SetLocalPosition({});
    WorldMapAssetBundleManager::RebindShader(_child);

    // The parts are recorded before ChangeAnimation below can move them, so the list holds them as
    // the template made them.
    _childTransformInitializer.clear();
    InitChildTransform(*_child->transform);
    TakeTapArea();
    RegisterLandingPoint();
    _nonFlyingObject = _child->GetComponentInChildren<IStationaryAnimal>();
    _animator = _child->GetComponent<Animator>();
    _spriteList = _child->GetComponentsInChildren<SpriteRenderer>(true);
    _autoDisabledSpriteList.clear();
    for (const Ref<Renderer>& renderer : _child->GetComponentsInChildren<Renderer>(true))
        renderer->sortingOrder = SortingLayer();

    ChangeAnimation(_currentAniId, _currentLayer, 0.f);
    if (_knowsArea) CheckArea(_opened);
}

// Goes down depth first, parents before their children. The building's root itself isn't recorded.
void WorldObject::InitChildTransform(const Transform& parent) {
    for (int i = 0; i < parent.ChildCount(); ++i) {
        Transform* part = parent.Child(i);
        _childTransformInitializer.push_back(
            {part, part->LocalPosition(), part->LocalScale(), part->LocalAngles(), part->gameObject->IsActiveSelf()});
        InitChildTransform(*part);
    }
}

// Whoever finds a collider under the finger looks for the world object beside it, so the shape moves up to there.
void WorldObject::TakeTapArea() {
    const Transform* area = _child->transform->Find(TAP_AREA);
    const Ref<Collider> drawn = area ? area->GetComponent<Collider>() : nullptr, own = GetComponent<Collider>();
    if (!drawn) return;
    drawn->SetEnabled(false);
    if (!own) return;
    own->shape = drawn->shape;
    own->size = drawn->size;
    own->points = drawn->points;
    // The offset has to count from this object instead of from the area: a drawn offset of (0, 1),
    // an area at (2, 0) and a body at (0.5, 0) give (2.5, 1).
    own->offset = drawn->offset + Vector2(area->LocalPosition() + _detailPositionBody->LocalPosition());
}

void WorldObject::RegisterLandingPoint() {
    if (_mapObjectData->IsIgnoreLandingPoint) return;
    _landingPoints = _child->GetComponentsInChildren<LandingPoint>(true);
    if (const auto map = WorldMapManager::Instance()) map->landingPointManager()->Register(_landingPoints);
}

void WorldObject::UnregisterLandingPoint() {
    if (const auto map = WorldMapManager::Instance()) map->landingPointManager()->Unregister(_landingPoints);
}

void WorldObject::SetActive(bool b) {
    if (_animator && !isInside) _animator->SetEnabled(b);
}

// The state is stored even when the blind option is off or no sprites exist yet, as Opened and
// TakeBuilding rely on it.
void WorldObject::CheckArea(bool isOpen) {
    _opened = isOpen;
    _knowsArea = true;
    if (!_blindOptionEnabled) return;
    for (const Ref<SpriteRenderer>& sprite : _spriteList) {
        if (!sprite) continue;
        Color& color = sprite->color;
        if (!isOpen) color = dimmedColor;
        else if (color.WithAlpha(1) == dimmedColor) color = Color().WithAlpha(color.a);
    }
    if (_nonFlyingObject) _nonFlyingObject->CheckArea(isOpen);
}

// The script data is looked up by the id without the layer, so all skins of a state share one
// entry.
bool WorldObject::CheckPlayingInterableAnimation() const {
    return _mapObjectData && _mapObjectData->Interactable && _mapObjectData->ScriptData.Has(_currentAniId);
}

std::string WorldObject::GetCurrentScriptName() const {
    return _mapObjectData ? _mapObjectData->ScriptData.Get(_currentAniId).ScriptName : "";
}

ECharacterType WorldObject::GetTargetCharacterType() const {
    return _mapObjectData ? _mapObjectData->ScriptData.Get(_currentAniId).CharacterType : ECharacterType::NONE;
}
