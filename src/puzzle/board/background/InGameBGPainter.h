#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "core/QORBehaviour.h"
#include "engine/Math.h"
#include "puzzle/board/background/EdgeTileMaker.h"
#include "puzzle/board/background/InGameBGSpriteController.h"

class InGameBGSpriteImporter;
class SpriteRenderer;

// Paints what lies behind the blocks: the floor of the board, its frame, and the scenery beside it. It decides which
// background a stage has; everything else about the background asks it.
class InGameBGPainter : public QORBehaviour {
public:
    enum : int {
        BG_ID_WORLD_1_AREA_1 = 1,
        BG_ID_WORLD_1_AREA_2,
        BG_ID_WORLD_1_AREA_3,
        BG_ID_WORLD_2_AREA_1,
        BG_ID_WORLD_2_AREA_2,
        BG_ID_WORLD_2_AREA_3,
        BG_ID_WORLD_2_AREA_4,
        INGAME_BG_COUNT_SEASON_1 = 3,
        INGAME_BG_LAST_ID = 7,
        BG_ID_EVENT_QUILLON = 9996,
        BG_ID_EVENT_LAZER_ROYALE,
        BG_ID_EVENT_DIRU1_TUBE,
        BG_ID_EVENT_HIGH_LEVEL,
    };

    static Ref<InGameBGPainter> Instance() { return _instance; }  // that of the stage at hand

    // The background of the stage that is being set up; always one that the game has. An event without art gets that of
    // the player's area, and an area without art that of the area before it.
    static int GetBgEpisodeId();
    static int GetBgIdOfArea(int world, int area);  // whether it has art or not
    static int ConvertBgId(int id);                 // the one whose art it may share, as the server says
    static Color GetBackgroundColor();
    int GetLastBgId() const { return _lastBgId; }  // the one that was painted last; -1 before the first

    // A stage is painted in this order.
    void Init();
    void LoadBgSprites();
    void DrawBackdrop();
    void DrawSpecialBgImage();
    void DrawBaseTiles();
    void DrawEdgeTiles();

    void ClearTiles();  // takes the board away; the scenery beside it stays

    // Pictures by their name, for those who paint. Null, and a warning, when the background lacks it.
    InGameBgSprite* GetSprite(std::string_view name, int depth);
    void ReturnToPool(InGameBgSprite* sprite);
    std::vector<const InGameBgSprite*> GetPlacedSprites() const;  // from back to front

    // What differs from background to background.
    static bool IsDividingByLineStyle(int id);  // lines between the tiles of the frame
    static bool HasVariousColorStyle(int id);   // tiles of two colours
    static bool UseDefaultBoardTile(int id);
    static int GetDecoTileCount(int id);  // ornaments in holes
    static bool HasLongFullType2Tile(int colorType);

    void Describe(Fields& field) override;

protected:
    void Update() override;

private:
    Ref<SpriteRenderer> _backdrop, _specialBgImage;
    std::vector<Ref<InGameBGSpriteImporter>> _spriteListByDepth;
    std::unique_ptr<InGameBGSpriteController> _spriteController;
    std::vector<InGameBgSprite*> _baseTiles;
    EdgeTileMaker _edgeTileMaker;
    int _lastBgId = -1;
    static inline Ref<InGameBGPainter> _instance;
};
