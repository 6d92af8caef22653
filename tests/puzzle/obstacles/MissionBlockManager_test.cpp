/*
 * Checks which obstacle controllers MissionBlockManager creates for a stage, and that Clear takes
 * them and the bees in flight away again. The manager is a single shared object that reads the
 * stage from StageDataManager, so the stage data has to be written before Init, and each test must
 * leave the manager cleared for the next.
 */
#include "puzzle/obstacles/MissionBlockManager.h"

#include "Board.h"
#include "Headless.h"

class MissionBlocks : public Headless {
protected:
    // Clears also after a failed assertion, so that no controller outlives its test.
    ~MissionBlocks() override { manager.Clear(); }

    MissionBlockManager& manager = MissionBlockManager::it();
};

// Which controllers there are, in the order of the manager's getters.
static std::string Controllers(const MissionBlockManager& manager) {
    // Each name is followed by a space, also the last, so the expected texts end with one, and an
    // empty text means no controller at all.
    std::string names;
    // The controllers have different classes; as const void* they can all be tested for null by
    // one function.
    const auto add = [&](const char* name, const void* controller) {
        if (controller) names += std::string(name) + " ";
    };
    add("blenders", manager.BlenderController());
    add("bunnies", manager.BushBunnyController());
    add("cheese", manager.CheeseBallController());
    add("jelly", manager.JellyBlockController());
    add("pigeons", manager.PigeonBlockController());
    add("remote", manager.RCBlockController());
    add("toasters", manager.ToasterController());
    add("trams", manager.TramController());
    return names;
}

TEST_F(MissionBlocks, AStageHasTheControllersThatItNeeds) {
    struct Case {
        int type;
        const char* controllers;
    };
    for (const Case& c : {Case{EBlockType::WOOD_LV_1, ""},
                          {EBlockType::PIGEON_NORMAL, "pigeons "},
                          {EBlockType::PIGEON_BOSS_LV_2, "pigeons "},
                          {EBlockType::JELLY_LV_2, "jelly "},
                          {EBlockType::TRAM, "trams "},
                          {EBlockType::CHEESE_BALL_MACHINE_LV_2, "cheese "},
                          {EBlockType::TOASTER, "toasters "},
                          {EBlockType::BLENDER_4, "blenders "},
                          {EBlockType::RC_SENDER_1, "remote "}}) {
        // The assignment yields the manager's own stage data, so the reference writes to what Init
        // reads. Starting from an empty StageData keeps the block of the case before out of this
        // one.
        StageData& stage = StageDataManager::it().stageData = StageData();
        stage.SetDefaultBoard();
        stage.SetBlockDataAt(20, c.type);
        manager.Init();
        EXPECT_EQ(Controllers(manager), c.controllers) << c.type;
        manager.Clear();
        EXPECT_EQ(Controllers(manager), "") << c.type;
    }

    StageData& stage = StageDataManager::it().stageData = StageData();
    // Bunnies are listed apart from the blocks of the board, so this list alone calls for their
    // controller. Cell 20 has no bush, which is logged as an error, yet the controller is there.
    stage.missionObjectData.bushBunnyData = {.bunnyCount = 1, .bunnyIndice = {20}};
    manager.Init();
    EXPECT_EQ(Controllers(manager), "bunnies ");
    ExpectLog(ELog::ERROR, "only 0 of 1 bunnies have a bush");
}

TEST_F(MissionBlocks, BeesInFlightGoBackToTheirPool) {
    Board board(R"(
        colours 1 2 3 4 5
        board
            1 2 3
            2 3 1)");
    std::vector<Ref<Block>> bees;
    for (int i = 0; i < 3; ++i) {
        bees.push_back(InGameObjectPoolManager::it().GetBlockAt(0, 1));
        // A bee that is registered as active keeps the manager from being stable until it is taken
        // out.
        manager.AddActiveHoneyBeeBlock(bees.back());
    }
    EXPECT_FALSE(manager.CheckStable());
    manager.Clear();
    EXPECT_TRUE(manager.CheckStable());
    // The test still holds the bees, so it can see that Clear has hung them under the pool's
    // container and not destroyed them.
    for (const Ref<Block>& bee : bees)
        EXPECT_EQ(bee->transform->Parent(), InGameObjectPoolManager::it().Pool()->BlockContainer().Get());
}
