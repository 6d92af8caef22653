#include "puzzle/board/background/EdgeExtraTileMaker.h"

#include "core/GameConfig.h"
#include "puzzle/board/background/InGameBGPainter.h"

namespace {

// A picture, or a field of the same ones.
struct SceneryRow {
    int background;
    const char* name;
    int depth;
    float x, y;
    float scaleX = 1, scaleY = 1;
    float rotation = 0;
    int columns = 1;
    float stepX = 0;
    int rows = 1;
    float stepY = 0;
    bool isLaidByRows = false;  // not by columns; what comes later lies below
};

constexpr SceneryRow SCENERY[] = {
    {1, "boardTiles_bg_left_ep1", 10, 20, 320, 1.2f, 1.2f},
    {2, "boardTiles_bg_left_ep2", 10, -15, 320, 1.3f, 1.3f},
    {3, "boardTiles_bg_left_ep3_bar_1", 10, 170, 557},
    {3, "boardTiles_bg_left_ep3_bar_2", 10, 170, 303},
    {3, "boardTiles_bg_left_ep3_bar_3", 10, 170, 51},
    {3, "boardTiles_bg_left_ep3_deco_1", 10, 45, 525, 1.1f, 1.1f},
    {3, "boardTiles_bg_left_ep3_deco_2", 10, 49.4f, 247, 1.1f, 1.1f},
    {3, "boardTiles_bg_left_ep3_deco_3", 10, 49.2f, 31, 1.1f, 1.1f},
    {3, "boardTiles_bg", 9, 105, 620, 1, 1, 0, 5, -128, 6, -128, true},
    {3, "boardTiles_bg", 9, 1258, 711, 1, 1, 0, 5, 128, 7, -128, true},
    {4, "boardTiles_bg_left", 4, 0, 320},  // in front of the frame, behind the rest
    {4, "boardTiles_bg_left", 8, -120, 640, 1.05f, 1.1f, 0, 1, 0, 11, -66},
    {4, "boardTiles_bg_left", 8, -77, 640, 1.05f, 1.1f, 0, 4, 63, 11, -66},
    {4, "boardTiles_bg_left_ep4_spare", 9, -178, 640, 1, 1, 0, 5, -66, 11, -66},
    {4, "boardTiles_bg_left_ep4_spare", 9, 1160, 640, 1, 1, 0, 5, 66, 11, -66},
    {4, "boardTiles_bg_left_ep4_bar", 10, 140, 122, 1, 1, 0, 1, 0, 9, 66},
    {4, "boardTiles_bg_left_ep4_bar", 10, -133, -10, -1, 1, 0, 1, 0, 11, 66},
    {4, "boardTiles_bg_left_ep4_cross_line", 10, 85, 320, 1, 1, 0, 3, -82},
    {4, "boardTiles_bg_left_ep4_center_line", 10, 3, 624},
    {4, "boardTiles_bg_left_ep4_center_line", 10, 3, 558},
    {4, "boardTiles_bg_left_ep4_center_line", 10, 3, 493},
    {4, "boardTiles_bg_left_ep4_center_line", 10, 3, 149},
    {4, "boardTiles_bg_left_ep4_center_line", 10, 3, 83},
    {4, "boardTiles_bg_left_ep4_center_line", 10, 3, 18},
    {4, "boardTiles_bg_left_ep4_curve", 10, 208.2f, 30},
    {4, "boardTiles_bg_left", 8, 118, 20, 1.02f, 1.02f},
    {4, "boardTiles_bg_left", 8, 138, -20, 1.02f, 1.02f},
    {5, "boardTiles_bg_left_deco_ep5", 15, 140, 640, 1, 1, 0, 1, 0, 11, -66},
    {5, "boardTiles_bg_left_deco_2_ep5", 15, 80, 640, 1, 1, 0, 5, -66, 11, -66},
    {5, "boardTiles_bg_left_bar_2_ep5", 16, 165, 640, 1, 1, 0, 1, 0, 6, -120},
    {5, "boardTiles_bg_left_fence_connector_ep5", 20, 90, 715},
    {5, "boardTiles_bg_left_fence_connector_shadow_ep5", 19, 118, 688},
    {5, "boardTiles_bg_left_fence_mid_ep5", 21, 63, 596},
    {5, "boardTiles_bg_left_fence_connector_ep5", 22, 90, 442},
    {5, "boardTiles_bg_left_fence_connector_shadow_ep5", 20, 118, 442},
    {5, "boardTiles_bg_left_fence_mid_ep5", 23, 63, 320},
    {5, "boardTiles_bg_left_fence_connector_ep5", 24, 90, 165.5f},
    {5, "boardTiles_bg_left_fence_connector_shadow_ep5", 20, 118, 165},
    {5, "boardTiles_bg_left_fence_mid_ep5", 25, 63, 50},
    {5, "boardTiles_bg_left_fence_connector_ep5", 26, 90, -105},
    {5, "boardTiles_bg_left_fence_connector_shadow_ep5", 20, 118, -105},
    {5, "boardTiles_bg_leaf_deco_ep5", 16, 10, 470},
    {5, "boardTiles_bg_leaf_deco_ep5", 16, 10, 160},
    {6, "boardTiles_bg_left_0", 10, 142, 633, 1.02f, 1.02f, 0, 4, -66, 11, -66},
    {6, "boardTiles_bg_left_bar_0", 11, 171, 604, 1, 1.02f, 0, 1, 0, 6, -123},
    {6, "boardTiles_bg_left_store_0", 15, -14, -2, 1, 1, -60},
    {6, "boardTiles_bg_left_tree_0", 14, -14, 187},
    {6, "boardTiles_bg_left_tree_0", 13, -14, 370},
    {6, "boardTiles_bg_left_tree_0", 12, -14, 550},
    {7, "boardTiles_bg_left_deco_ep7", 20, -40, 320, 1.3f, 1.3f},
    {7, "boardTiles_bg_right_deco_ep7", 11, 106, 651, 1.02f, 1.02f, 0, 6, -66, 11, -66},
    {7, "boardTiles_bg_right_deco_ep7", 11, 1145, 651, 1.02f, 1.02f, 0, 4, 66, 11, -66},
    {9996, "boardTiles_bg_deco_0_ep9996", 10, 40, 369, 1.2f, 1.2f},
    {9996, "boardTiles_bg_deco_0_ep9996", 9, -59, 306, 1.2f, 1.2f},
    {9996, "boardTiles_bg_deco_1_ep9996", 10, 5, 576},
    {9996, "boardTiles_bg_deco_2_ep9996", 10, 8, -14},
    {9996, "boardTiles_bg_deco_3_ep9996", 11, 110, 586},
    {9996, "boardTiles_bg_deco_3_ep9996", 11, 71, 82, 1, -1},
    {9996, "boardTiles_bg_deco_4_ep9996", 11, 154, 634},
    {9996, "boardTiles_bg_deco_4_ep9996", 11, 40, 145, 1, -1},
    {9996, "boardTiles_bg_deco_4_ep9996", 11, 128, 34, 1, -1},
    {9996, "boardTiles_bg_deco_bg_ep9996", 8, -110, 320, -1, 750},
    {9996, "boardTiles_bg_deco_bg_ep9996", 8, 1240, 320, 1, 750},
    {9996, "boardTiles_bg_deco_crack_0_ep9996", 9, 122, 477},
    {9996, "boardTiles_bg_deco_crack_0_ep9996", 9, 97, 31, 1, -1, 20},
    {9996, "boardTiles_bg_deco_crack_1_ep9996", 9, 89, 150},
    {9996, "boardTiles_bg_deco_crack_2_ep9996", 9, 145, 587},
    {9996, "boardTiles_bg_deco_5_ep9996_0", 9, -52, 502, 1, 1.6f},
    {9996, "boardTiles_bg_deco_5_ep9996_1", 9, -1, 142, 1, 1.6f},
    {9996, "boardTiles_bg_deco_5_ep9996_1", 10, 1177, 340, 1, 1.6f},
    {9996, "boardTiles_bg_deco_crack_0_ep9996", 9, 1057, 566, 1, 1, -33},
    {9996, "boardTiles_bg_deco_crack_2_ep9996", 9, 1080, 113, 1, 1, -120},
    {9996, "full_normal", 8, 85, 320, 6.35f, 23.4f},
    {9997, "boardTiles_bg_left_ep9997", 13, 0, 320, 1.3f, 1.3f},
    {9997, "boardTiles_bg_left_ep9997_extra_1", 14, 140, 684, 1.2f, 1.2f},
    {9998, "extra_top_0", 20, 319, 597},
    {9998, "extra_top_1", 20, 575, 597},
    {9998, "extra_top_2", 20, 765, 597},
    {9998, "extra_left_0", 20, 167, 570},
    {9998, "extra_left_1", 20, 166.5f, 442},
    {9998, "extra_left_2", 20, 166, 314.1f, 1, 1.01f},
    {9998, "extra_left_3", 20, 167, 186.4f},
    {9998, "extra_left_4", 20, 167, 63},
    {9998, "extra_right_top", 20, 940, 599.5f},
    {9998, "extra_right_list_left", 20, 830.4f, 321},
    {9998, "extra_right_list_right_0", 20, 1034, 501},
    {9998, "extra_right_list_right_1", 20, 1033.5f, 373.3f},
    {9998, "extra_right_list_right_2", 20, 1033.5f, 245.3f},
    {9998, "extra_right_list_right_3", 20, 1033.5f, 129.3f},
    {9998, "extra_right_bottom", 20, 939.5f, 38},
    {9998, "extra_right_list_top", 20, 924.3f, 424.3f},
    {9998, "extra_black", 21, 924.6f, 552.8f, 46.4f, 5.8f},
    {9998, "extra_black", 21, 924.6f, 92.4f, 47, 7.4f},
    {9998, "extra_white", 21, 924.5f, 260.2f, 46.4f, 80},
    {9998, "extra_bottom_0", 20, 286, 21},
    {9998, "extra_bottom_1", 20, 430, 21},
    {9998, "extra_bottom_2", 20, 526, 21},
    {9998, "extra_bottom_3", 20, 670, 21},
    {9998, "extra_bottom_4", 20, 797, 21},
    {9998, "extra_bottom_slide", 20, 508.5f, 55.3f, 160},
    {9998, "extra_bottom_volume_icon", 21, 250, 52},
    {9998, "extra_icon_1", 20, 110, 201.8f},
    {9998, "extra_icon_2", 20, 99.7f, 376.1f},
    {9998, "extra_icon_3", 20, 104.7f, 532},
    {9998, "extra_icon_5", 20, 1079, 552},
    {9998, "extra_icon_4", 20, 1085, 472},
    {9998, "extra_icon_3", 20, 1082, 382},
    {9998, "extra_icon_3", 20, 1088, 272},
    {9998, "extra_icon_1", 20, 1049, 158},
    {9998, "extra_icon_6", 20, 1081, 49},
    {9999, "boardTiles_bg_left_ep9999", 10, 50, 320, 1.3f, 1.3f},
};

}  // namespace

void EdgeExtraTileMaker::DrawExtraTiles() {
    if (GameConfig::INGAME_MAP_EDITOR) return;
    const int background = InGameBGPainter::GetBgEpisodeId();
    for (const SceneryRow& scenery : SCENERY) {
        if (scenery.background != background) continue;
        for (int i = 0; i < scenery.rows * scenery.columns; ++i) {
            const int column = scenery.isLaidByRows ? i % scenery.columns : i / scenery.rows;
            const int row = scenery.isLaidByRows ? i / scenery.columns : i % scenery.rows;
            auto* sprite = InGameBGPainter::Instance()->GetSprite(scenery.name, scenery.depth);
            if (!sprite) break;
            sprite->pos = {scenery.x + float(column) * scenery.stepX, scenery.y + float(row) * scenery.stepY};
            sprite->scaleX = scenery.scaleX;
            sprite->scaleY = scenery.scaleY;
            sprite->rotation = scenery.rotation;
        }
    }
}
