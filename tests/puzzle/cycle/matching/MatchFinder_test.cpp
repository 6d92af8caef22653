#include "Board.h"
#include "Headless.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/cycle/BlockBoardManager.h"
#include "puzzle/cycle/BlockSlidingManager.h"

static constexpr std::string_view EMPTY_STAGE = R"(
colours 1 2 3
board
    . 1
)";

// Shapes are drawn in rows: x a block of the colour, S the one that is searched from. In results x is a cell that goes,
// and O one where the match has its source.
class MatchShapes : public Headless {
protected:
    using enum EBlockRemovalType;
    static constexpr int CORNER = 12, WIDTH = 8;  // of the drawing on the board

    static std::vector<int> Read(std::string_view rows, int& source) {
        std::vector<int> map(size_t(BoardSize::cells), -1);
        int cell = CORNER, row = CORNER;
        for (const char mark : rows) {
            if (mark == '/') {
                cell = row += BoardSize::columns;
                continue;
            }
            if (mark != '.') map[size_t(cell)] = 1;
            if (mark == 'S') source = cell;
            ++cell;
        }
        return map;
    }

    // In the same form as it was drawn.
    static std::string Draw(std::string_view like, const BlockRemovalInfo& info) {
        std::string rows(like);
        int cell = CORNER, row = CORNER;
        for (char& mark : rows) {
            if (mark == '/') {
                cell = row += BoardSize::columns;
                continue;
            }
            const bool goes = std::ranges::count(info.indice, cell) > 0;
            mark = cell == info.srcIndex ? 'O' : goes ? 'x' : '.';
            ++cell;
        }
        return rows;
    }
};

TEST_F(MatchShapes, AreFoundFromAnyOfTheirCells) {
    struct Case {
        std::string_view rows;
        bool deep;
        EBlockRemovalType type;
        std::string_view result;  // "" for no match
    };
    static constexpr Case CASES[] = {
        {"Sxx", false, NORMAL_3, "Oxx"},
        {"xSx", true, NORMAL_3, "xOx"},
        {"Sx", true, NORMAL_3, ""},

        // Bends need the fourth corner of a square.
        {"Sx/x.", true, NORMAL_3, ""},
        {"Sx/xx", false, NORMAL_4_RECT, "Ox/xx"},
        {"xx/xS", false, NORMAL_4_RECT, "xx/xO"},
        {"Sxx/x..", false, NORMAL_3, "Oxx/..."},
        {"Sxx/xx.", false, NORMAL_4_RECT, "Oxx/xx."},
        {".x./xSx", false, NORMAL_3, ".../xOx"},
        {".xx/xSx", false, NORMAL_4_RECT, ".xx/xOx"},
        {"x./Sx/xx", false, NORMAL_4_RECT, "x./Ox/xx"},

        // The deep search finds the better middle of a line.
        {"xSxx", false, NORMAL_4, "xOxx"},
        {"Sxxx", false, NORMAL_3, "Oxx."},
        {"Sxxx", true, NORMAL_4, "xxOx"},
        {"S/x/x/x", true, NORMAL_4, "x/x/O/x"},
        {".S./.x./xxx", true, NORMAL_5, ".x./.x./xOx"},

        // Lines of five, and lines that cross.
        {"xxSxx", false, NORMAL_5, "xxOxx"},
        {"Sxx/x../x..", false, NORMAL_5, "Oxx/x../x.."},
        {".x./xSx/.x.", false, NORMAL_5, ".x./xOx/.x."},
        {"xxSxx/..x..", false, NORMAL_5, "xxOxx/....."},
        {"..x../..x../xxSxx/..x../..x..", true, NORMAL_7, "..x../..x../xxOxx/..x../..x.."},
        {".x./Sxx/.x.", false, NORMAL_5, ".x./xOx/.x."},
        {".x./.x./Sxx", false, NORMAL_5, ".x./.x./xOx"},
        {"xxS/.x./.x.", false, NORMAL_5, "xOx/.x./.x."},
        {".S/xx/.x/xx", false, NORMAL_3, ".O/.x/.x/.."},
        {"..S/xxx/..x", false, NORMAL_5, "..x/xxO/..x"},
        {".x../Sxxx/.x..", false, NORMAL_6, ".x../xOxx/.x.."},

        // A line that goes on behind the source has no gap.
        {"x../x../x../S../x../xxx", true, NORMAL_7, "x../x../x../x../x../Oxx"},
    };
    Board board(EMPTY_STAGE);
    for (const Case& shape : CASES) {
        SCOPED_TRACE(std::string(shape.rows) + (shape.deep ? " deep" : ""));
        int source = -1;
        const std::vector<int> map = Read(shape.rows, source);
        MatchFinder finder;
        const RemovalRecord match = finder.Find(source, &map, shape.deep);
        ASSERT_EQ(bool(match), !shape.result.empty());
        if (!match) continue;
        EXPECT_EQ(Draw(shape.rows, *match), shape.result);
        EXPECT_EQ(match->type, shape.type);
    }
}

// What one match has taken isn't there for the next one, and lines don't go on in the next row.
TEST_F(MatchShapes, CountEachCellOnce) {
    Board board(EMPTY_STAGE);
    int source = -1;
    std::vector<int> map = Read("Sxx/x../x..", source);
    MatchFinder finder;
    ASSERT_TRUE(finder.Find(source + 1, &map, false));  // the row
    EXPECT_FALSE(finder.Find(source + 22, &map, false));
    finder.ClearMatchedIndice();
    EXPECT_TRUE(finder.Find(source + 22, &map, false));

    std::ranges::fill(map, -1);
    map[9] = map[10] = map[11] = map[12] = 2;
    for (const int cell : {9, 10, 11, 12}) EXPECT_FALSE(finder.Find(cell, &map, true)) << cell;
}

// After the bonus phase was skipped nothing matches any more, until the stage has ended.
TEST_F(MatchShapes, EndWithTheBonusPhase) {
    Board board(R"(
colours 1 2 3
board
    1 1 2
    . . 1
)");
    LayerManager::it().BlockLayer()->SwapBlock(39, 50);
    BlockBoardManager& manager = BlockBoardManager::it();
    const std::vector<int> row = {37, 38, 39};
    EXPECT_EQ(manager.GetMatchedBlockInfos(row).size(), 1u);
    ObserverManager::it().Dispatch(EObserverEventKey::INGAME_SKIP_LASTPANG);
    EXPECT_TRUE(manager.GetMatchedBlockInfos(row).empty());
    EXPECT_TRUE(manager.GetMatchedBlockInfos(-1, -1).empty());
    manager.Clear();
    EXPECT_EQ(manager.GetMatchedBlockInfos(-1, -1).size(), 1u);
}

// A block that falls counts for its cell a little before it is there, and not at all for those that it passes.
TEST_F(MatchShapes, TakeBlocksThatAreAboutToLand) {
    static constexpr int START = 26, PASSED = 37, END = 48;  // a column, with two blocks beside each
    Board board(Board::WithoutPlants(R"(
colours 1 2 3 4
board
    1 2 3
    4 1 1
    2 1 1
    3 2 4
)"));
    Board::Put(PASSED, -1);
    Board::Put(END, -1);
    const Ref<Block> block = Board::At(START);
    BlockSlidingManager::it().SlideAllBlocks();
    const auto distance = [&block] { return block->transform->LocalPosition().y - Coordinate::ToBlockPosition(END).y; };
    const auto hasMatch = [](int row) {
        return !BlockBoardManager::it().GetMatchedBlockInfos({row + 1, row + 2}).empty();
    };
    while (distance() > 50) {
        ASSERT_FALSE(hasMatch(PASSED)) << distance();
        ASSERT_FALSE(hasMatch(END)) << distance();
        Frames(1);
    }
    EXPECT_GT(distance(), 33);
    EXPECT_TRUE(hasMatch(END));
}
