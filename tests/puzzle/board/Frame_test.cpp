/*
 * Checks the rounded frame that is painted around a board and its holes by turning the placed
 * sprites into text. Picture() maps the position of each known sprite to characters, two by two
 * for a cell, and the result is compared with a drawing in the test. Overlapping pieces and pieces
 * in the wrong half of a cell fail on the way. A second test checks which look belongs to which
 * world and area.
 */
#include <algorithm>
#include <cctype>

#include "Board.h"
#include "Headless.h"
#include "puzzle/BoardConfig.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/background/InGameBGPainter.h"

namespace {

// A letter for each piece, a capital for a mirrored one. Every cell and every piece around it shows as two by two.
struct PieceLetter {
    std::string_view name;
    char letter;
};
// Sprites whose names aren't listed are left out of the picture. Top and bottom pieces share a
// letter, so the picture alone can't tell them apart. Signs such as '-' have no capital, so their
// mirroring doesn't show either.
constexpr PieceLetter LETTERS[] = {
    {"board_tile", '#'},         {"full_1_tile", 'o'},
    {"full_normal", '.'},        {"mid_top", '-'},
    {"mid_bottom", '-'},         {"mid_side", 'l'},
    {"in_curve_top", 'i'},       {"in_curve_bottom", 'i'},
    {"out_curve_top", 'v'},      {"out_curve_bottom", 'v'},
    {"out_curve_side_top", 's'}, {"out_curve_side_bottom", 's'},
    {"out_curve_top_edge", 'e'}, {"out_curve_bottom_edge", 'e'},
};

class Frame : public Headless {
protected:
    static std::string Picture(const InGameBGPainter& painter) {
        constexpr float QUARTER = GameConfig::BLOCK_WIDTH / 2;
        // Two characters for each cell and a margin of two on every side. A board of 11 by 9 cells
        // gives 26 by 22 characters.
        const int width = 2 * BoardSize::columns + 4, height = 2 * BoardSize::rows + 4;
        std::vector<std::string> lines(size_t(height), std::string(size_t(width), ' '));
        for (const InGameBgSprite* sprite : painter.GetPlacedSprites()) {
            const std::string& name = sprite->picture->name;
            const auto* known =
                std::find_if(std::begin(LETTERS), std::end(LETTERS), [&](auto& l) { return l.name == name; });
            if (known == std::end(LETTERS)) continue;
            // These two cover a whole cell and fill four characters; the others fill one.
            const bool isWhole = known->letter == '#' || known->letter == 'o';
            // A whole piece is placed by its centre, so this moves to the centre of its upper left
            // quarter. The y axis points up, hence the opposite sign.
            const Vector2 corner = sprite->pos - Vector2{isWhole ? QUARTER / 2 : 0, isWhole ? -QUARTER / 2 : 0};
            // For a whole piece at the start position the quotient is -0.5, and -0.5 + 3 = 2.5 is
            // cut to 2, the first character after the margin. The extra half keeps the value away
            // from whole numbers, where rounding errors could shift it.
            const int left = int((corner.x - float(GameConfig::START_POS_X)) / QUARTER + 3);
            const int top = int((float(GameConfig::START_POS_Y) - corner.y) / QUARTER + 3);
            for (int y = top; y < top + (isWhole ? 2 : 1); ++y)
                for (int x = left; x < left + (isWhole ? 2 : 1); ++x) {
                    if (x >= width) continue;  // the filler on the right
                    // at() throws if a piece lies outside the picture, so a misplaced one can't go
                    // unnoticed.
                    char& spot = lines.at(size_t(y)).at(size_t(x));
                    EXPECT_EQ(spot, ' ') << name << " lies on another piece";
                    spot = sprite->scaleX < 0 ? char(std::toupper(known->letter)) : known->letter;
                }
            // Even lines are the upper halves of cells and odd lines the lower ones. A piece named
            // for the top may not lie in a lower half, nor one for the bottom in an upper half.
            if (!isWhole) EXPECT_EQ(name.find(top % 2 == 0 ? "bottom" : "top"), std::string::npos) << name;
        }
        std::string picture = "\n";
        for (const std::string& line : lines) picture += line + "\n";
        return picture;
    }
};

TEST_F(Frame, BendsAroundTheBoardAndItsHoles) {
    const Board board(R"(
colours 1 2 3 4 5
board
    o o o o o o o o o o .
    o o o o o o o o o o o
    o o . o o o . . o o o
    o o o o o o o o o o o
    o o . . o o o o o o o
    o o o . o o o o o o o
    o o o o o o o o o o o
    o o o o o o o o o o o
    o o o o o . o o o o o)");
    // The hole of a single cell in the third row is filled with one whole piece, "oo" on two
    // lines. The wider hole beside it gets four corners with edges between them. A capital marks
    // the mirrored right or left counterpart.
    constexpr std::string_view EXPECTED = R"(
..........................
.EV------------------ve...
.S####################s...
.L####################ive.
.L######################s.
.L######################l.
.L####oo######i--I######l.
.L####oo######i--I######l.
.L######################l.
.L######################l.
.L####i--I##############l.
.L####iveL##############l.
.L######sL##############l.
.L######iI##############l.
.L######################l.
.L######################l.
.L######################l.
.L######################l.
.L##########iI##########l.
.S##########sS##########s.
.EV--------veEV--------ve.
..........................
)";
    const Ref<InGameBGPainter> painter = Template::FromText("Background", R"(
Background:
  InGameBGPainter  layers=[boardTiles frame]
  boardTiles:
    InGameBGSpriteImporter  layer=boardTiles
  frame:
    InGameBGSpriteImporter  layer=background
)")
                                             ->Instantiate<InGameBGPainter>();
    // The sprites have to be loaded before anything is drawn. The base tiles and the edges are
    // separate steps, and the picture needs both.
    painter->Init();
    painter->LoadBgSprites();
    painter->DrawBaseTiles();
    painter->DrawEdgeTiles();
    EXPECT_EQ(Picture(*painter), EXPECTED);
    // Drawing the edges again has to replace the earlier pieces. If they were added on top,
    // Picture() would report them as lying on one another.
    painter->DrawEdgeTiles();
    EXPECT_EQ(Picture(*painter), EXPECTED) << "painted again";
}

TEST_F(Frame, ItsLookFollowsThePlayersArea) {
    // World, area and background. This is the plain assignment, whether or not the art is there;
    // worlds 3 and 9998 both get 7.
    const int cases[][3] = {{1, 1, 1}, {1, 5, 3}, {2, 1, 4}, {2, 2, 5}, {2, 6, 7}, {3, 1, 7}, {9998, 1, 7}};
    for (const auto& [world, area, background] : cases)
        EXPECT_EQ(InGameBGPainter::GetBgIdOfArea(world, area), background) << world << ", " << area;
}

}  // namespace
