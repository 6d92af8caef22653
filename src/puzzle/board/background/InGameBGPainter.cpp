/*
 * Decides which background a stage shows and draws its still parts: backdrop, special picture,
 * board tiles and, through EdgeTileMaker, the frame. GetBgEpisodeId is the root of it all; it is
 * worked out anew at each call from what is downloaded, the running events and the player's area.
 * Tiles are sprites lent by the sprite controller, which Init creates, so Init must come before
 * anything is loaded or drawn. Update has the controller draw them each frame.
 */
#include "puzzle/board/background/InGameBGPainter.h"

#include <algorithm>
#include <optional>

#include "core/ExtensionMethod.h"
#include "core/GameConfig.h"
#include "data/model/ServerModel.h"
#include "data/statics/Setting.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "events/EventHelper.h"
#include "puzzle/BoardConfig.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/background/BackgroundBundle.h"
#include "puzzle/board/background/InGameBGSpriteImporter.h"
#include "puzzle/stage/StageDataManager.h"
#include "stage/records/InGameDataManager.h"
#include "stage/tube/EveryoneTubeManager.h"

COMPONENT(InGameBGPainter);

namespace {

constexpr int BOARD_TILE_DEPTH = 1, BASE_TILE_DEPTH = 0;
constexpr float BOARD_TILE_SCALE = 1.002f;  // so that no seams show
constexpr int MIDDLE_CELL = 49;
constexpr float SPECIAL_IMAGE_DEPTH = 405;

struct BackgroundColor {
    int id;
    unsigned rgba;
};
// Red, green, blue and alpha from the highest byte to the lowest.
constexpr BackgroundColor BACKGROUND_COLORS[] = {
    {2, 0xE7CCA705},
    {4, 0xE1D5BAFF},
    {5, 0xEEE3D2FF},
    {6, 0x6C945F05},
    {7, 0xE2D3C905},
    {InGameBGPainter::BG_ID_EVENT_QUILLON, 0xBB593105},
    {InGameBGPainter::BG_ID_EVENT_LAZER_ROYALE, 0x44666DFF},
    {InGameBGPainter::BG_ID_EVENT_HIGH_LEVEL, 0xC9C4B205},
};
constexpr unsigned USUAL_BACKGROUND_COLOR = 0x9BC16905;

bool IsOneOf(int id, std::initializer_list<int> ids) { return std::find(ids.begin(), ids.end(), id) != ids.end(); }

std::optional<int> BackgroundOfEvent() {
    // The tube comes before all events; among those, the first in order that names a background
    // other than 0 wins.
    if (EveryoneTubeManager::it().IsPlaying()) return InGameBGPainter::BG_ID_EVENT_DIRU1_TUBE;
    for (const auto* event : EventHelper::EventsInOrder(&EventHelper::EventFacts::atOpening))
        if (const int background = event->StageBackground()) return background;
    return std::nullopt;
}

// The background itself or the one whose art it shares, whichever the game has.
std::optional<int> WithArt(int background) {
    if (BackgroundBundle::Has(background)) return background;
    const int twin = InGameBGPainter::ConvertBgId(background);
    return BackgroundBundle::Has(twin) ? std::optional(twin) : std::nullopt;
}

}  // namespace

bool InGameBGPainter::IsDividingByLineStyle(int id) { return IsOneOf(id, {3, 4, 5, 7, BG_ID_EVENT_LAZER_ROYALE}); }
// Each id here has dividing lines too, so the second colour needs its full pictures under the
// names for lined backgrounds.
bool InGameBGPainter::HasVariousColorStyle(int id) { return IsOneOf(id, {5, 7, BG_ID_EVENT_LAZER_ROYALE}); }
bool InGameBGPainter::UseDefaultBoardTile(int id) { return (id >= 1 && id <= 5) || id == BG_ID_EVENT_HIGH_LEVEL; }
int InGameBGPainter::GetDecoTileCount(int id) { return id == BG_ID_WORLD_2_AREA_3 ? 3 : 0; }

bool InGameBGPainter::HasLongFullType2Tile(int colorType) {
    return colorType == EdgeTile::TYPE_2 && IsOneOf(GetBgEpisodeId(), {INGAME_BG_LAST_ID, BG_ID_EVENT_LAZER_ROYALE});
}

void InGameBGPainter::Describe(Fields& field) {
    FIELDS(field, _backdrop, _specialBgImage);
    field("layers", _spriteListByDepth);
}

int InGameBGPainter::GetBgEpisodeId() {
    if (!BackgroundBundle::IsDownloaded()) return BG_ID_WORLD_1_AREA_1;  // the one that comes with the game
    // An event whose art is missing, even under its twin's id, is passed over, and the stage shows
    // the background of its area.
    if (const std::optional<int> event = BackgroundOfEvent())
        if (const std::optional<int> drawn = WithArt(*event)) return *drawn;

    // Goes down from the wanted background until one has art. With the pair "7:6", 7 is drawn as 6
    // if only 6 is there; if neither is, the search goes on at 6 and then 5.
    int area = GameConfig::INGAME_TESTER
                   ? INGAME_BG_LAST_ID
                   : GetBgIdOfArea(InGameDataManager::it().CurrentEpId(), ServerModel::Instance().currentEpisode());
    while (!WithArt(area)) --area;  // ends at the kitchen
    return *WithArt(area);
}

// Backgrounds that are drawn as another one: "7:6"
static constexpr Setting INGAME_DUPLICATE_BG_INFO{"ingame_duplicate_bg_info", "7:6"};

int InGameBGPainter::ConvertBgId(int id) {
    const std::string pairs = INGAME_DUPLICATE_BG_INFO();
    // With "7:6,9:4", 9 becomes 4, and an id that isn't listed stays as it is. Only one step is
    // taken, so a twin isn't converted again, and entries that aren't pairs are skipped.
    for (const std::string& pair : Text::Split(pairs, ",")) {
        const auto ids = Text::Split(pair, ":");
        if (ids.size() == 2 && ExtensionMethod::IntValue(ids[0]) == id) return ExtensionMethod::IntValue(ids[1]);
    }
    return id;
}

// World 2 continues the numbers of world 1, so its first area comes right after
// INGAME_BG_COUNT_SEASON_1. Areas below 1 count as 1, those beyond a world's last background keep
// that one, and other worlds get the last of all.
int InGameBGPainter::GetBgIdOfArea(int world, int area) {
    area = std::max(area, 1);
    switch (world) {
        case 1: return std::min(area, int(INGAME_BG_COUNT_SEASON_1));
        case 2: return std::min(area + INGAME_BG_COUNT_SEASON_1, int(INGAME_BG_LAST_ID));
        default: return INGAME_BG_LAST_ID;
    }
}

Color InGameBGPainter::GetBackgroundColor() {
    if (GameConfig::INGAME_MAP_EDITOR) return {0, 0, 0, 0};
    const int id = GetBgEpisodeId();
    const auto* found =
        std::find_if(std::begin(BACKGROUND_COLORS), std::end(BACKGROUND_COLORS), [&](auto& c) { return c.id == id; });
    const unsigned rgba = found == std::end(BACKGROUND_COLORS) ? USUAL_BACKGROUND_COLOR : found->rgba;
    // The shift is done before the mask: for 0xE7CCA705, part(24) is 0xE7, or 231 / 255, about
    // 0.91, and part(0) is 5 / 255, about 0.02.
    const auto part = [&](int shift) { return float(rgba >> shift & 255) / 255; };
    return {part(24), part(16), part(8), part(0)};
}

void InGameBGPainter::Init() {
    _instance = this;
    // Created once and kept if Init runs again, so sprites already lent out stay with the same
    // controller.
    if (!_spriteController) _spriteController = std::make_unique<InGameBGSpriteController>(_spriteListByDepth);
    _lastBgId = GetBgEpisodeId();
}

void InGameBGPainter::LoadBgSprites() {
    // The tiles give back their sprites first, so that none of them is still in use when the
    // controller loads.
    ClearTiles();
    _spriteController->LoadBgSprites();
}

void InGameBGPainter::ClearTiles() {
    for (auto* tile : _baseTiles) ReturnToPool(tile);
    _baseTiles.clear();
    _edgeTileMaker.Clear();
}

void InGameBGPainter::DrawBackdrop() {
    const auto sheet = BackgroundBundle::LoadBackdrop(GetBgEpisodeId());
    _backdrop->sprite = sheet.empty() ? nullptr : sheet.front();  // without one the camera's colour shows
}

void InGameBGPainter::DrawSpecialBgImage() {
    if (GameConfig::INGAME_MAP_EDITOR || !_specialBgImage) return;
    Ref<Sprite> picture;
    if (GetBgEpisodeId() == BG_ID_EVENT_DIRU1_TUBE)
        picture = BackgroundBundle::LoadSprite("background_ep9998_special_bg");
    // Switched off when there is no picture, so one from an earlier background doesn't stay on
    // screen.
    _specialBgImage->gameObject->SetActive(bool(picture));
    if (!picture) return;
    _specialBgImage->sprite = picture;
    _specialBgImage->transform->SetLocalPosition(
        {GameConfig::RESOLUTION_WIDTH * 0.5f, GameConfig::RESOLUTION_HEIGHT * 0.5f, SPECIAL_IMAGE_DEPTH});
    _specialBgImage->transform->SetLocalScale({1000, 1, 1});
}

void InGameBGPainter::DrawBaseTiles() {
    // Makes it possible to draw again after the board has changed without losing sprites or
    // doubling tiles.
    for (auto* tile : _baseTiles) ReturnToPool(tile);
    _baseTiles.clear();
    for (int cell = 0; cell < BoardSize::cells; ++cell) {
        if (StageDataManager::it().stageData.GetBoardDataAt(cell) == 0) continue;
        auto* tile = GetSprite("board_tile", BOARD_TILE_DEPTH);
        // Without this picture the base below is left out as well.
        if (!tile) return;
        tile->pos = Coordinate::ToBlockPosition(cell);
        tile->SetScale(BOARD_TILE_SCALE);
        _baseTiles.push_back(tile);
    }

    auto* base = GetSprite("base_tile", BASE_TILE_DEPTH);
    if (!base) return;
    const bool isTube = GetBgEpisodeId() == BG_ID_EVENT_DIRU1_TUBE;
    // One picture, stretched under the whole board. For the tube it is smaller and sits one block
    // further left.
    base->pos = Coordinate::ToBlockPosition(MIDDLE_CELL) - Vector2{isTube ? float(GameConfig::BLOCK_WIDTH) : 0, 0};
    base->scaleX = isTube ? 135 : 160;
    base->scaleY = isTube ? 110 : 130;
    _baseTiles.push_back(base);
}

void InGameBGPainter::DrawEdgeTiles() {
    // CreateTiles adds to the list, so the old frame has to go first.
    _edgeTileMaker.Clear();
    _edgeTileMaker.CreateTiles();
}

// Gives null before Init, which callers have to expect.
InGameBgSprite* InGameBGPainter::GetSprite(std::string_view name, int depth) {
    return _spriteController ? _spriteController->GetSprite(name, depth) : nullptr;
}

std::vector<const InGameBgSprite*> InGameBGPainter::GetPlacedSprites() const {
    return _spriteController ? _spriteController->GetPlacedSprites() : std::vector<const InGameBgSprite*>();
}

void InGameBGPainter::ReturnToPool(InGameBgSprite* sprite) {
    // Null is accepted, so callers can hand in empty slots.
    if (sprite && _spriteController) _spriteController->ReturnToPool(sprite);
}

void InGameBGPainter::Update() {
    if (_spriteController) _spriteController->Draw();
}
