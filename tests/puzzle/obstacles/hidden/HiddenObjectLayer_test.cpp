/*
 * Runs the hidden objects against small boards: when they count as found, how they are laid under
 * the ice, and what happens when they don't fit. The placing tests call the initiator themselves
 * on the data of the board just built, so the Board has to be alive first. The last test plays a
 * written stage.
 */
#include "puzzle/obstacles/hidden/HiddenObjectLayer.h"

#include "Board.h"
#include "engine/values/Random.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/obstacles/ObstacleStage.h"
#include "puzzle/obstacles/hidden/HiddenObjectInitiator.h"

namespace {

class HiddenObjects : public ObstacleStage {
protected:
    static int Found() { return MissionManager::it().GetCollectItemCount(HiddenObjectLayer::WENDEL_GOAL); }

    // Without the goal, so that nothing is placed before the test asks.
    static std::string Frozen(const std::string& lines) {
        return "colours 1 2 3 4\ni ice\nW ice\ne ice\n" + lines +
               "\nboard\n  i i i i o o o o o o i\n  i i i i o W W o e e i\n  i o o o o o o o o o o";
    }
    static std::vector<HiddenObjInfo> Place() {
        return HiddenObjectInitiator::InitHiddenObjects(StageDataManager::it().stageData.hiddenObjData);
    }
};

TEST_F(HiddenObjects, AreFoundUnderTheirLastIce) {
    const Board board(
        "colours 1 2 3 4\ngoal wendel 2\na ice\nb ice 2\nwendel ab\nboard\n  o o o o o\n  a b o o o\n  o o o o o");
    // Cell 47 has one layer of ice and 48 has two, so the count has to stay 0 until the third
    // removal.
    for (const int cell : {47, 48, 48}) {
        EXPECT_EQ(Found(), 0);
        LayerManager::it().BoardLayer()->RemoveAt(cell);
    }
    EXPECT_EQ(Found(), 1);
    EXPECT_FALSE(LayerManager::it().HiddenObjectLayer()->GetObjectAt(47));
}

TEST_F(HiddenObjects, FindFreeIceInOneRowAndShrinkToFit) {
    // Eleven ice cells are left beside W and e. Three objects of 2x4 would need 24, so they shrink
    // to two cells each.
    const Board board(Frozen("wendel W\nwendels 3 2x4\n  not e"));
    for (int seed = 1; seed <= 30; ++seed) {
        Random::Seed(std::uint64_t(seed));
        const auto objects = Place();
        ASSERT_EQ(objects.size(), 4u);
        // Starts with the excluded cells, so a failed insert tells of an object on the letter e as
        // well as of two that overlap.
        std::set<int> covered{52, 53};  // the letter e
        for (const HiddenObjInfo& object : objects) {
            EXPECT_EQ(object.width * object.height, 2);
            // Cells 43 and 44 are neighbours by number but lie in different rows, so an object
            // must not run over the right edge.
            EXPECT_LE(object.index % 11 + object.width, 11);
            for (const int cell : object.GetOccupiedIndice()) {
                EXPECT_EQ(LayerManager::it().BoardLayer()->GetTypeAt(cell), 11) << cell;
                EXPECT_TRUE(covered.insert(cell).second) << cell;
            }
        }
    }
    // Shrinking must leave the stage data as written, or the next seed would start from smaller
    // sizes.
    EXPECT_EQ(StageDataManager::it().stageData.hiddenObjData.kinds[0].sizes[0].y, 4);
}

TEST_F(HiddenObjects, GiveUpWhereNoShrinkingHelps) {
    // Fifteen cells have ice, but no nine of them form a square. Two 4x4 would need 32, and
    // without i and e just the two cells of W remain for three objects.
    const std::pair<const char*, const char*> cases[] = {{"wendels 1 3x3", "only 0 of 1 hidden objects"},
                                                         {"wendels 2 4x4", "not enough place"},
                                                         {"wendels 3\n  not ie", "not enough place"}};
    for (const auto& [lines, error] : cases) {
        const Board board(Frozen(lines));
        EXPECT_TRUE(Place().empty()) << lines;
        ExpectLog(ELog::ERROR, error);
    }
}

TEST_F(HiddenObjects, BearRoughPlay) {
    int sinceFound = 0;
    everyFrame = [&] {
        // Counts on from the first find, and takes the picture once, at the 25th frame.
        if ((sinceFound > 0 || Found() > 0) && ++sinceFound == 25) Picture("wendel");
    };
    PlayRoughly(Written(51), 1, 1);
    EXPECT_GT(sinceFound, 0);
}

}  // namespace
