/*
 * Turns the shape chosen for a quarter of an edge tile into a picture name, a mirror flag and a
 * depth, and hands them to EdgeTile, which places the sprite. Curves and straight stretches go
 * through a table with one entry per quarter, while full quarters work out their name from the
 * background and the tile's colour. Nothing is kept between calls: whether the background has
 * dividing lines is asked at the time of painting.
 */
#include "puzzle/board/background/EdgePainters.h"

#include <string>

#include "engine/values/Text.h"
#include "puzzle/board/background/EdgeTile.h"
#include "puzzle/board/background/InGameBGPainter.h"

namespace {

struct PieceLook {
    const char* name;  // mirrored, where it says so
    bool isMirrored;
    const char* lined;  // the picture of backgrounds with dividing lines, never mirrored; none
                        // when they use the same
};

// By quarter: upper right, lower right, lower left, upper left.
using PieceLooks = PieceLook[4];
constexpr PieceLooks IN_CURVE = {{"in_curve_top", true, nullptr},
                                 {"in_curve_bottom", true, nullptr},
                                 {"in_curve_bottom", false, nullptr},
                                 {"in_curve_top", false, nullptr}};
constexpr PieceLooks TOP_BOTTOM = {{"out_curve_top", false, "out_curve_top"},
                                   {"out_curve_bottom", false, "out_curve_bottom"},
                                   {"out_curve_bottom", true, "out_curve_bottom_1"},
                                   {"out_curve_top", true, "out_curve_top_1"}};
constexpr PieceLooks SIDE = {{"out_curve_side_top", true, nullptr},
                             {"out_curve_side_bottom", true, nullptr},
                             {"out_curve_side_bottom", false, nullptr},
                             {"out_curve_side_top", false, nullptr}};
constexpr PieceLooks EDGE = {{"out_curve_top_edge", true, "out_curve_top_edge_1"},
                             {"out_curve_bottom_edge", true, "out_curve_bottom_edge_1"},
                             {"out_curve_bottom_edge", false, "out_curve_bottom_edge"},
                             {"out_curve_top_edge", false, "out_curve_top_edge"}};
// Left and right share one unmirrored picture here; with dividing lines the right quarters have
// pictures of their own, ending in _1.
constexpr PieceLooks MID_ROW = {{"mid_top", false, "mid_top_1"},
                                {"mid_bottom", false, "mid_bottom_1"},
                                {"mid_bottom", false, "mid_bottom"},
                                {"mid_top", false, "mid_top"}};
constexpr PieceLooks MID_COLUMN = {{"mid_side", true, "mid_side_right_0"},
                                   {"mid_side", true, "mid_side_right_1"},
                                   {"mid_side", false, "mid_side_left_1"},
                                   {"mid_side", false, "mid_side_left_0"}};

bool HasLines() { return InGameBGPainter::IsDividingByLineStyle(InGameBGPainter::GetBgEpisodeId()); }

void PaintPiece(EdgeTile& tile, int quarter, const PieceLooks& looks, int depth = EdgeTile::DEPTH) {
    // Halving turns the quarters 1, 3, 5, 7 into 0, 1, 2, 3, the order of the tables. A quarter
    // above 7 would read past the end.
    const PieceLook& look = looks[quarter / 2];
    if (look.lined && HasLines()) tile.PaintQuarter(quarter, look.lined, false, depth);
    else tile.PaintQuarter(quarter, look.name, look.isMirrored, depth);
}

}  // namespace

void InCurvePainter::Draw(EdgeTile& tile, int quarter) { PaintPiece(tile, quarter, IN_CURVE); }
void OutCurvePainter::DrawTopBottom(EdgeTile& tile, int quarter) { PaintPiece(tile, quarter, TOP_BOTTOM); }
void OutCurvePainter::DrawSide(EdgeTile& tile, int quarter) { PaintPiece(tile, quarter, SIDE); }
void OutCurvePainter::DrawEdge(EdgeTile& tile, int quarter) { PaintPiece(tile, quarter, EDGE); }

// Straight stretches lie at depth 3, one in front of the curves and full quarters at 2.
void MidTilePainter::Draw(EdgeTile& tile, int quarter, bool alongRow) {
    PaintPiece(tile, quarter, alongRow ? MID_ROW : MID_COLUMN, EdgeTile::DEPTH + 1);
}

void FullTilePainter::DrawFull(EdgeTile& tile, int quarter) {
    static constexpr const char* LINED[] = {"full_right", "full_right_bottom", "full_bottom", "full_normal"};
    static constexpr float LONG_TILE_RISE = 3.1f;
    // The upper left quarter, index 3, has the same picture with lines as without.
    const char* name = HasLines() ? LINED[quarter / 2] : "full_normal";
    if (tile.tileColorType == EdgeTile::NORMAL) return tile.PaintQuarter(quarter, name, false);
    // Only the two upper quarters are raised, and only where the background's second colour has
    // the taller picture.
    const bool isRaised = (quarter == 7 || quarter == 1) && InGameBGPainter::HasLongFullType2Tile(tile.tileColorType);
    // The colour becomes part of the name: the lower right quarter of a lined background in colour
    // 2 is "full_right_bottom_type_2". It lies at depth 12, in front of ordinary quarters at 2.
    tile.PaintQuarter(quarter, Text::Format("{0}_type_{1}", name, tile.tileColorType), false, EdgeTile::DEPTH + 10,
                      isRaised ? LONG_TILE_RISE : 0);
}

void FullTilePainter::DrawFullOneTile(EdgeTile& tile) { tile.PaintWhole("full_1_tile"); }
