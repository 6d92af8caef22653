/*
 * Holds the sprites that make up one piece of the frame: up to four quarters, a whole picture and
 * an ornament. They are borrowed from InGameBGPainter's pool and must go back through Clear before
 * the tile is dropped, as destroying a tile returns nothing. A picture that the painter can't
 * supply leaves its slot empty.
 */
#include "puzzle/board/background/EdgeTile.h"

#include "core/GameConfig.h"
#include "engine/values/Random.h"
#include "engine/values/Text.h"
#include "puzzle/board/background/InGameBGPainter.h"
#include "stage/InGameStarter.h"
#include "stage/tube/EveryoneTubeManager.h"

namespace {

constexpr float QUARTER = 16.5f;  // from the tile's centre to that of a quarter
// Indexed by quarter / 2, with y pointing up: quarter 3 of a tile at (100, 50) has its centre at
// (116.5, 33.5).
constexpr Vector2 QUARTER_PLACES[] = {
    {QUARTER, QUARTER}, {QUARTER, -QUARTER}, {-QUARTER, -QUARTER}, {-QUARTER, QUARTER}};

constexpr int DECO_PERCENT = 10, DECO_PERCENT_HIGH_LEVEL = 25;
constexpr float DECO_SCALE = 0.8f;

int DecoCount(int background) {
    switch (background) {
        case InGameBGPainter::BG_ID_WORLD_1_AREA_1: return 13;
        case InGameBGPainter::BG_ID_WORLD_1_AREA_2: return 5;
        case InGameBGPainter::BG_ID_EVENT_QUILLON:
        case InGameBGPainter::BG_ID_EVENT_HIGH_LEVEL: return 6;
        default: return 0;
    }
}

InGameBGPainter& Painter() { return *InGameBGPainter::Instance(); }

// Empties the slot as it gives the sprite back, so that no sprite is returned twice through the
// same slot.
void Return(InGameBgSprite*& sprite) { Painter().ReturnToPool(std::exchange(sprite, nullptr)); }

}  // namespace

void EdgeTile::PaintQuarter(int quarter, std::string_view name, bool isMirrored, int depth, float raisedBy) {
    auto*& sprite = _quarters[size_t(quarter / 2)];
    Return(sprite);
    sprite = Painter().GetSprite(name, depth);
    if (!sprite) return;
    sprite->pos = pos + QUARTER_PLACES[quarter / 2];
    sprite->offset = {0, raisedBy};
    // A negative width mirrors the picture left to right.
    sprite->scaleX = isMirrored ? -SCALE_FACTOR : SCALE_FACTOR;
    sprite->scaleY = SCALE_FACTOR;
}

void EdgeTile::PaintWhole(std::string_view name) {
    _oneTile = Painter().GetSprite(name, DEPTH);
    if (!_oneTile) return;
    _oneTile->pos = pos;
    _oneTile->SetScale(SCALE_FACTOR);
}

void EdgeTile::UpdateDeco() {
    if (GameConfig::INGAME_MAP_EDITOR || EveryoneTubeManager::it().IsPlaying()) return;
    // The numbers drawn are 0 to 99, so a limit of 10 gives one tile in ten. A failed draw also
    // removes the ornament from an earlier call.
    if (Random::Int(0, 100) >= (InGameStarter::IsHighLevel() ? DECO_PERCENT_HIGH_LEVEL : DECO_PERCENT))
        return Return(_deco);

    const int background = InGameBGPainter::GetBgEpisodeId(), count = DecoCount(background);
    Vector2 place = pos;
    if (background == InGameBGPainter::BG_ID_WORLD_1_AREA_1) {
        place.x += float(Random::Int(-20, 20));
        place.y += float(Random::Int(-20, 20));
    }
    Return(_deco);
    if (count == 0) return;
    _deco = Painter().GetSprite(Text::Format("tile_deco_{0}", Random::Int(0, count)), DEPTH_DECO);
    if (!_deco) return;
    _deco->pos = place;
    _deco->scaleX = Random::Int(0, 2) == 0 ? -DECO_SCALE : DECO_SCALE;
    _deco->scaleY = DECO_SCALE;
}

void EdgeTile::Clear() {
    Return(_deco);
    for (auto*& quarter : _quarters) Return(quarter);
    Return(_oneTile);
}
