/*
 * Draws the bed of a gully or sea cell, its corner banks and the animations of its water. A corner
 * has two layers that are switched together: a plain edge sprite, and a WaterEdge made over it on
 * demand, which carries the motion. Draw sets both up, and the open and end effects then run on
 * the active corners alongside the effect in the middle. Rotate turns only the bed and that
 * effect, so the corner flags have to be given as they lie on the board.
 */
#include "puzzle/obstacles/water/tiles/StaticWayTile.h"

#include <string>

#include "core/routines/DelayedCall.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/templates/Template.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "puzzle/InGameResourceManager.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/board/tiles/BoardTilePainter.h"
#include "puzzle/obstacles/water/tiles/WaterEdge.h"
#include "puzzle/obstacles/water/tiles/WaterwayAnimationObject.h"

COMPONENT(StaticWayTile);

void StaticWayTile::Describe(Fields& field) {
    FIELDS(field, _mainSprite);
    // Draw and CreateEdgeTile list their corner values in this same order. Changing it in one
    // place alone would put banks into the wrong corners.
    field("topRight", _edgeSprites[0]);
    field("bottomRight", _edgeSprites[1]);
    field("bottomLeft", _edgeSprites[2]);
    field("topLeft", _edgeSprites[3]);
    FIELDS(field, _effect);
}

void StaticWayTile::Rotate(float degrees) {
    _mainSprite->transform->SetLocalRotation(degrees);
    if (_effect) _effect->transform->SetLocalRotation(degrees);
}

// Empty for a floor without banks.
static std::string_view GetEdgeSpriteNameByType(int type, bool drawWater) {
    using enum WaterEdge::EType;
    // Only a gully changes its bank with drawWater; the sea and plain water types keep theirs
    // whatever it says.
    if (EBoardTileTypeUtil::IsGully(type)) return WaterEdge::GetSpriteName(drawWater ? WATER : GULLY);
    if (EBoardTileTypeUtil::IsSealSea(type)) return WaterEdge::GetSpriteName(SEA);
    return EBoardTileTypeUtil::IsWaterTypeValue(type) ? WaterEdge::GetSpriteName(WATER) : "";
}

// The water that lies in a gully of this shape.
static int WaterTypeOf(int type) {
    return EBoardTileTypeUtil::IsGully(type) ? type - EBoardTileType::GULLY_WATER_WAY_DELTA : type;
}

// The sea lies in the beds of gullies.
void StaticWayTile::Draw(int type, const Shape& corners, bool drawWater) {
    // Stored before the corners are set, because CreateEdgeTile reads it to decide whether a
    // corner loops.
    _type = type;
    const bool isSea = EBoardTileTypeUtil::IsSealSea(type);
    // A sea shape keeps its offset when it moves to the gully range: SEAL_SEA_START + 3 takes the
    // picture of GULLY_START + 3.
    const int bed = isSea ? type - EBoardTileType::SEAL_SEA_START + EBoardTileType::GULLY_START : type;
    _mainSprite->sprite = BoardTilePainter::GetSprite(std::to_string(bed));
    if (const auto water = Cast<WaterwayAnimationObject>(_effect))
        water->Renderer()->sprite = BoardTilePainter::GetSprite(std::to_string(WaterTypeOf(type)));

    const bool isActive[CORNERS] = {corners.rightTop, corners.rightBottom, corners.leftBottom, corners.leftTop};
    const std::string_view spriteName = GetEdgeSpriteNameByType(type, drawWater);
    for (size_t corner = 0; corner < CORNERS; ++corner)
        SetEdge(isActive[corner] && !spriteName.empty(), corner, spriteName);
    SetEnabled(true);
}

// A corner that is switched off keeps its sprite and tile, only hidden, so that switching it on
// again reuses the tile instead of making another.
void StaticWayTile::SetEdge(bool isActive, size_t corner, std::string_view spriteName) {
    _edgeSprites[corner]->gameObject->SetActive(isActive);
    if (_waterEdges[corner]) _waterEdges[corner]->gameObject->SetActive(isActive);
    if (!isActive) return;
    _edgeSprites[corner]->sprite = InGameResourceManager::it().GetSprite(spriteName);
    CreateEdgeTile(corner, spriteName);
}

// Its picture is that of the upper left corner.
void StaticWayTile::CreateEdgeTile(size_t corner, std::string_view spriteName) {
    static constexpr float X[CORNERS] = {1, 1, -1, -1}, Y[CORNERS] = {1, -1, -1, 1};
    // Each step clockwise turns the picture by a further -90 degrees. The upper right corner lies
    // at (27, 27) and is turned by -90, the lower left one at (-27, -27) by 90.
    static constexpr float ROTATION[CORNERS] = {-90, 180, 90, 0};
    Ref<WaterEdge>& edge = _waterEdges[corner];
    if (!edge) {
        const Ref<Template> plan = Template::Load(PREFAB_EDGE_POINT_PATH);
        // Without the template the corner still shows its plain edge sprite.
        if (!plan) return;
        edge = plan->Instantiate<WaterEdge>(transform);
    }
    edge->Init(spriteName);
    edge->transform->SetLocalPosition({X[corner] * EDGE_POS, Y[corner] * EDGE_POS, -5});
    edge->transform->SetLocalRotation(ROTATION[corner]);
    // Sea corners move from the start. Those of a gully stand still until the water opens or
    // closes.
    if (EBoardTileTypeUtil::IsSealSea(_type)) edge->DisplayLoopAnimation();
}

// A state that the end of the last stage has cut short must not go on in the next one.
void StaticWayTile::Clear(bool /*isRestart*/) {
    _mainSprite->sprite = nullptr;
    for (const Ref<WaterEdge>& edge : _waterEdges)
        if (edge) GameObject::Destroy(edge->gameObject);
    if (_effect) _effect->Stop(true);
    transform->SetLocalRotation(0);
    SetEnabled(false);
}

// The water

void StaticWayTile::DisplayWaterWayEffect(int type, const char* motion, std::function<void()> onComplete) {
    // The shapes here have no sense of turn, so the suffix is a fixed 1, as in "open1". With no
    // effect the callback runs at once.
    if (_effect)
        _effect->Play(Text::Format("FX1_boardTiles{0}_{1}1", WaterTypeOf(type), motion), std::move(onComplete));
    else if (onComplete) onComplete();
}

// Only the upper layer of a corner turns wet here. The plain sprite below keeps the picture that
// Draw gave it.
void StaticWayTile::DisplayWaterOpenEffect(int type, std::function<void()> onOpened) {
    for (const Ref<WaterEdge>& edge : _waterEdges)
        if (edge && edge->gameObject->IsActiveSelf())
            edge->DisplayOpenAnimation(WaterEdge::GetSpriteName(WaterEdge::EType::WATER));
    DisplayWaterWayEffect(type, "open", std::move(onOpened));
}

void StaticWayTile::DisplayWaterIdleEffect(const Shape& shape) {
    const bool hasCorner = shape.leftTop || shape.rightTop || shape.leftBottom || shape.rightBottom;
    // A gully curve with at least one inner corner loops under the name of WATER_EDGE_POINT. A
    // curve without corners, like the other shapes, loops under its own type.
    const bool isBend = shape.type == EBoardTileType::GULLY_CURVE && hasCorner;
    DisplayWaterWayEffect(isBend ? int(EBoardTileType::WATER_EDGE_POINT) : shape.type, "loop");
}

// The wet corners fade, and the dry ones show below them.
void StaticWayTile::DisplayWaterEndEffect(int type, std::function<void()> onClosed) {
    for (size_t corner = 0; corner < CORNERS; ++corner) {
        if (!_waterEdges[corner] || !_waterEdges[corner]->gameObject->IsActiveSelf()) continue;
        _edgeSprites[corner]->sprite =
            InGameResourceManager::it().GetSprite(WaterEdge::GetSpriteName(WaterEdge::EType::GULLY));
        _waterEdges[corner]->DisplayCloseAnimation();
    }
    // The animation gets no callback. The caller is answered by a timer of 1.2 seconds instead,
    // whatever the length of the animation and even when there is no effect.
    DisplayWaterWayEffect(type, "close");
    if (onClosed) DelayedCall::Instance().Call(TIME_TO_CLOSE_WAY, std::move(onClosed));
}
