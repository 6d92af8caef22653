/*
 * Writes a random stage from a seed, plays it and checks after each move that the blocks are in
 * order and that nothing got lost. WriteStage picks a room, scatters some kinds of things over its
 * free cells and returns the text, which is read back into a stage for the Board. Stock counts
 * what can't be replaced when the play begins, and compares that with what is there and collected
 * later. All choices come from Random, so a seed gives the same stage and game again.
 */
#include <algorithm>
#include <cstdlib>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "Headless.h"
#include "Player.h"
#include "engine/values/Random.h"
#include "engine/values/Text.h"
#include "puzzle/board/BoardLayer.h"

// Stages that nobody has written: whatever the written form knows lies on them in any order, and a player follows the
// hints until the turns run out or no move is left. The cheapest guard that a new block can have; it only has to enter
// the list of things below.

namespace {

using namespace EBlockType;

// The frame of a stage. Things come in place of the cells o.
struct Room {
    bool hasPlainFloor;  // else rails, water and the like lie there, and no thing may bring a floor of its own
    const char* text;
};
// Lower-case letters, Y and Z belong to the rooms; the things get A to I, so the two don't clash.
// A section after the board has to start at the beginning of its line, because this is how Scatter
// knows where the board ends.
constexpr Room ROOMS[] = {
    {true, R"(
board
    o o o o o o o o o o o
    o o o o o o o o o o o
    o o o o o o o o o o o
    o o o o o o o o o o o
    o o o o o o o o o o o
    o o o o o o o o o o o
    o o o o o o o o o o o
    o o o o o o o o o o o
    o o o o o o o o o o o)"},
    {true, R"(
b bush
c bush 2
i ice 2
k 1 ice 3
y sign
Y baby
goal baby 9
limit baby 2
bunnies 2
wendels 2
board
    . o o o Y o Y o o o .
    o o o o o o o o o o o
    o o o . o o o . o o o
    o o o o o o o o o o o
    . o o o o o o o o o .
    o o i i i o k k k o o
    o o i i i o k k k o o
    o b o o o o o o o c b
    . y y y y . y y y y .
sticks
    . . . . . . . . . . .
    . . | . . _ . . . . .
    . . . . . . . . . . .
    . . . . J . . . . . .
    . . . . . . . . . . .
    . . . . . . . . . . .
    . . . . . . . . . . .
    . . . . . . . . . . .
    . . . . . . . . . . .)"},
    {true, R"(
p paint
g bucket 2
goal paint 40
board
    o o o o o o o o o o o
    o o o o o o o o o o o
    o o o o o + o o o o o
    p p o o o o o o o p p
    p g o o o . o o o g p
    o o o o o o o o o o o
    o o o o o o o o o o o
    o o o o o o o o o o o
    o o o o o o o o o o o
gravity
    v v v v v v < < < < <
    v v v v v v < < < < <
    v v v v v v < < < < <
    v v v v v v < < < < <
    v v v v v v < < < < <
    v v v v v v < < < < <
    v v v v v v < < < < <
    v v v v v v < < < < <
    v v v v v v < < < < <)"},
    {false, R"(
w sea
s shore
z seal
Z seal pretzel
goal seal 9
board
    o o o o o o o o o o o
    o o o o o o o o o o o
    o o o o o o o o o o o
    o o o o o o o o s s s
    o z o o o Z o s w w w
    o o o o o o o s w w w
    s s s o o o o o s s s
    w w s z z o o o o o o
    w w s o o o o o o Z z)"},
    {false, R"(
t tram
goal tram 9
line 3 2
    . . . . . . . . . . .
    . . . . . . . . . . .
    . . . . . . . . . . .
    > > > > > > > > > > .
    . . . . . . . . . . .
    . . . . . . . . . . .
    . . . . . . . . . . .
    . . . . . . . . . . .
    . . . . . . . . . . .
board
    . o o o o o o o o o .
    . o o o o o o o o o .
    . o o o o o o o o o .
    . t t t o o o o o o .
    . o o o o o o o o o .
    . o o o o o o o o o .
    . o o o o o o o o o .
    . o o o o o o o o o .
    . o o o o o o o o o .)"},
    {false, R"(
gully g
warp a e
rain 14 11
rain 8 6
board
    o o o o o o o o o o o
    o o o o o o o o o o o
    g g g o o o o o g g g
    o o o o o o o o o o o
    a a a a a a a a a a a
    . . . . . . . . . . .
    e e e e e e e e e e e
    o o o o o o o o o o o
    o o o o o o o o o o o
waterway
    . . . . . . . . . . .
    . . > > > > > > v . .
    . . . . . . . . . . .
    . . . . . . . . . . .
    . . . . . . . . . . .
    . . . . . . . . . . .
    . . . . . . . . . . .
    . . . . . . . . . . .
    . . . . . . . . . . .
waterway rain
    . . . . . . . . . . .
    . . . . . . . . . . .
    . . . . . . . . . . .
    . . . . . . . . . . .
    . . . . . . . . . . .
    . . . . . . . . . . .
    . . . . . . . . . . .
    . . . > > > > v . . .
    . . . ^ < < < < . . .)"},
    {false, R"(
rain 15 9
board
    o o o o o o o o o o o
    o o o o o o o o o o o
    o o o o o o o o o o o
    o o o o o o o o o o o
    o o o o o o o o o o o
    o o o o o o o o o o o
    o o o o o o o o o o o
    o o o o o o o o o o o
    o o o o o o o o o o o
waterway rain
    . . . . . . . . . . .
    . . . . . . . . . . .
    . > > > v . . . . . .
    . ^ . . v . . . . . .
    . ^ < < < . . . . . .
    . . . . . . . . . . .
    . . . . . . > > > > >
    . . . . . . . . . . .
    . . . . . . . . . . .)"},
};

// @ is its letter, # a level.
struct Thing {
    // Further lines of a thing are indented, and WriteThing puts a lock at the end of the first
    // one.
    const char* lines;
    // The highest level; one from 1 up to it is drawn.
    int levels = 1;
    // Empty for a thing that isn't made a goal.
    const char* goal = "";
    // Such a thing is left out of rooms without a plain floor.
    bool hasFloor = false;
};
constexpr Thing KINDS[] = {
    {"@ crate #", 5, "crate"},
    {"@ bush #", 3, "bush"},
    {"@ jelly #", 2, "jelly"},
    {"@ candy #", 2, "candy"},
    {"@ pigeon", 1, "pigeon"},
    {"@ boss #", 2},
    {"@ cupcake #", 3, "cupcake"},
    {"@ honey #", 3, "honey"},
    {"@ bucket #", 2},
    {"@ blender #", 4, "juice"},
    {"@ popped", 1, "popped"},
    {"@ cheese #", 2, "cheeseball"},
    {"@ cheeseball", 1, "cheeseball"},
    {"@ popcorn\n    popcorn_count 3", 1, "popped"},
    {"@ toaster\n    count 2", 1, "bread"},
    {"@ book 2\n    count 3\n    direction right", 1, "book"},
    {"@ book 2\n    count 2\n    direction top", 1, "book"},
    {"@ box #\n    types row cross pigeon jelly cheeseball", 3, "box"},
    {"@ book 2 box #\n    types 567\n    count 2\n    direction left", 3, "box"},
    {"@ icebox #\n    types 0", 3, "icebox"},
    {"@ icebox #\n    types candy honey bomb", 3, "icebox"},
    {"@ remote 2"},
    {"@ shark 2\n    direction left"},
    {"@ shark 2\n    direction top"},
    {"@ drone\n    collects apple 4\n    drops bomb cleaner\n    indice 12 13 14"},
    {"@ drone\n    collects pear 5\n    drops honey rainbow\n    indice 24 25"},
    {"@ rainbow"},
    {"@ cross"},
    {"@ column"},
    {"@ 1 pretzel #", 2},
    {"@ 0 wrap"},
    {"@ ice #", 5, "ice", true},
    {"@ 0 bread #", 2, "bread", true},
};
// Each begins with a space, since it is added straight behind the words of a line.
constexpr const char* LOCKS[] = {" pretzel", " pretzel 2", " wrap"};
constexpr const char* LIMITS[] = {"limit honey 2\n", "limit cheeseball 2\n", "limit icebox 2\n"};

// Gives 0 to count - 1, so it fits as an index; InOneOf(6) is true for one of six values.
int Below(int count) { return Random::Int(0, count); }
bool InOneOf(int count) { return Below(count) == 0; }

std::string WriteThing(const Thing& thing, char letter) {
    std::string lines = thing.lines;
    lines = Text::Replace(lines, "@", std::string(1, letter));
    // With the letter C and a draw of 2 of 5 levels, "@ crate #" becomes "C crate 3".
    lines = Text::Replace(lines, "#", std::to_string(1 + Below(thing.levels)));
    if (InOneOf(6) && !Text::Contains(lines, "pretzel") && !Text::Contains(lines, "wrap"))
        lines.insert(std::min(lines.find('\n'), lines.size()), LOCKS[Below(3)]);
    return lines + "\n";
}

// The rows of the board are all that follows its name and is indented.
void Scatter(std::string& room, char letter, int count) {
    std::vector<size_t> places;
    // Starts behind the word and its line break, six characters, so that the o in words such as
    // goal or colours is left alone.
    for (size_t place = room.find("board\n") + 6; place < room.size(); ++place) {
        // A line break before anything but a space ends the board. At the very end of the text,
        // the character after it is the closing zero of the string, which ends it too.
        if (room[place] == '\n' && room[place + 1] != ' ') break;
        if (room[place] == 'o') places.push_back(place);
    }
    for (; count > 0 && !places.empty(); --count) {
        const auto chosen = places.begin() + Below(int(places.size()));
        room[*chosen] = letter;
        // A place that was used is struck out, so no cell is taken twice. If the places run out,
        // fewer things are put down than asked for.
        places.erase(chosen);
    }
}

std::string WriteStage() {
    const Room& frame = ROOMS[Below(int(std::size(ROOMS)))];
    std::string room = frame.text, lines = "turns 16\ncolours 1 3 4 6";
    if (InOneOf(2)) lines += " 2";
    lines += "\ncleaner 0.8\n";
    int goals = 0;
    for (char letter = 'A'; letter < 'A' + 5 + Below(5); ++letter) {
        const Thing& thing = KINDS[Below(int(std::size(KINDS)))];
        // Passes over the letter as well, so a stage may have gaps among its letters and fewer
        // than five things.
        if (thing.hasFloor && !frame.hasPlainFloor) continue;
        lines += WriteThing(thing, letter);
        // Only things with a goal are counted, and from the fourth on they lie on the board
        // without one. The room may have brought goals of its own.
        if (*thing.goal && ++goals <= 3) lines += "goal " + std::string(thing.goal) + " 99\n";
        Scatter(room, letter, 1 + Below(5));
    }
    if (InOneOf(3)) lines += LIMITS[Below(3)];
    return lines + room;
}

// As in the bonus phase: what one blast leaves behind, the next one hits.
int SetOffFireworks() {
    // Eight tries, of which those that hit something other than a colour are dropped. There is no
    // wait between the blasts; the board comes to rest once, at the end, and the result of Rest is
    // handed on.
    for (int i = 0; i < 8; ++i) {
        const int cell = Below(BoardSize::cells);
        if (!EBlockTypeUtil::IsNormalBlock(Board::TypeAt(cell))) continue;
        Board::Put(cell, i % 2 == 0 ? EBlockType::SPECIAL_MATCH_4_V : EBlockType::SPECIAL_MATCH_4_H);
        BlockRemovalManager::it().RemoveAt(cell, EBlockRemovalType::NOT_DEFINED);
    }
    return Player::Rest();
}

// What nobody can make anew, such as crates: collected and still there is what was there at first.
class Stock {
public:
    // Reads the board and the stage data, so it must be made after the Board and before the first
    // move.
    Stock() {
        for (const int goal : {WOOD_LV_1, BUSH_LV_1, CANDY_LV_1, PIGEON_NORMAL, CUP_CAKE_LV_1, HONEY_LV_1, BOOK_LV_1,
                               DELIVERY_BOX_LV_1, ICE_BOX_LV_1, SEAL})
            if (MissionManager::it().IsMissionItem(goal) && !ComesAnew(goal)) _atFirst[goal] = Count(goal);
    }
    // Empty while the sum holds: of six crates at first, four on the board and two collected still
    // make six. Both too few and too many are reported.
    std::string Differences() const {
        std::string differences;
        for (const auto& [goal, count] : _atFirst)
            if (const int now = Count(goal) + MissionManager::it().GetCollectItemCount(goal); now != count)
                differences += Text::Format("{0} of type {1}, not {2}; ", now, goal, count);
        return differences;
    }

private:
    // Leaves out goals whose number can grow: those with a limit, which are supplied again, those
    // that a box may or may not hold, and honey if a drone can drop it. A box with a single type
    // is no reason, as its contents are known from the start.
    static bool ComesAnew(int goal) {
        const StageData& stage = StageDataManager::it().stageData;
        const auto mayHold = [goal](const DeliveryBoxData& box) {
            return box.types.size() > 1 && std::ranges::count(box.types, goal) > 0;  // it is drawn when the box opens
        };
        return stage.missionData.GetMaxBlockCount(goal) > 0 ||
               std::ranges::any_of(stage.missionObjectData.deliveryBoxDatas, mayHold) ||
               (goal == HONEY_LV_1 && stage.HasDroneBlock());
    }
    static int Count(int goal) {
        const auto counts = [goal](int type) {
            // Brings each level down to the first one: the third level is LV_1 + 2, and with three
            // layers 2 - 3 + 1 = 0 leads back to LV_1. The second level of candy is named apart,
            // as it has to count as candy too.
            return type - EBlockTypeUtil::GetLayerCount(type) + 1 == goal || (type == CANDY_LV_2 && goal == CANDY_LV_1);
        };
        int count = 0;
        for (int cell = 0; cell < BoardSize::cells; ++cell) {
            const Ref<Block> block = Board::At(cell);
            if (!block) continue;
            count += counts(block->Type());
            // What is still packed inside a block counts as being there.
            count += int(std::ranges::count_if(block->Contents(), counts));
        }
        return count;
    }

    std::map<int, int> _atFirst;
};

class RandomMixes : public Headless, public testing::WithParamInterface<int> {};

// MIXES=n in the environment tries so many.
TEST_P(RandomMixes, ComeToTheirEnd) {
    // Must come before WriteStage, so that the text follows from the seed as well. The trace
    // prints both, and a failure can be played again from either.
    Random::Seed(std::uint64_t(GetParam()));
    const std::string text = WriteStage();
    SCOPED_TRACE("seed " + std::to_string(GetParam()) + "\n" + text);
    const auto stage = StageText::Read(text);
    ASSERT_TRUE(stage);

    // Made before the board, so that warnings from laying it are caught too.
    const Log::Recorder log;
    const Board board(*stage);
    const Stock stock;
    for (int move = 1; move <= stage->turnCount; ++move) {
        // About one move in eight is a round of fireworks, the others are a player's.
        const int frames = InOneOf(8) ? SetOffFireworks() : Player::Move(InOneOf(3));
        // A negative number means that the board didn't come to rest; zero, further down, ends the
        // play early.
        ASSERT_GE(frames, 0) << "move " << move
                             << " never ends: " << int(BlockStableJudgeManager::it().CheckStable(true));
        for (int cell = 0; cell < BoardSize::cells; ++cell) {
            const Ref<Block> block = Board::At(cell);
            if (!block) continue;
            ASSERT_EQ(block->Index(), cell) << "type " << block->Type() << " after move " << move;
            ASSERT_FALSE(block->IsRemoving()) << "type " << block->Type() << " in cell " << cell << " after " << move;
        }
        // The result of the wait isn't used: if the sums still differ after it, the next line
        // fails and prints them.
        WaitUntil([&stock] { return stock.Differences().empty(); }, 10);  // a seal counts before it dives
        ASSERT_EQ(stock.Differences(), "") << "after move " << move;
        // Stands behind the checks, so that the last state of the board is looked at as well.
        if (frames == 0) break;
    }
    // Read only after the last move, so one pass covers the whole game.
    for (const Log::Line& line : log.Lines()) {
        if (line.level != ELog::WARNING || Text::Contains(line.text, "-> 246")) continue;  // a tram runs over sharks
        for (const char* collision : {"SetBlockAt", "NULL", "disorder"})
            EXPECT_FALSE(Text::Contains(line.text, collision)) << line.text;
    }
}

int Count() {
    const char* count = std::getenv("MIXES");
    // A text that isn't a number gives 0, and then the range below is empty.
    return count ? std::atoi(count) : 36;
}

// The end of Range is exclusive, hence the + 1: by default the seeds are 1 to 36. The seed is also
// the end of the test's name, so a single one can be chosen by a filter.
INSTANTIATE_TEST_SUITE_P(Each, RandomMixes, testing::Range(1, Count() + 1), testing::PrintToStringParamName());

}  // namespace
