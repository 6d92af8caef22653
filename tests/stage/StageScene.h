/*
 * Gives a test a whole stage to play on, without the real world map. Enter writes a stage as
 * readable text, converts it to the game's own format and puts it into the table; Open and Play
 * start it from there by its number. The waiting helpers run the game until the stage can be
 * touched or the map is back. Game state lies in singletons, so the destructor takes down the
 * controllers and then empties the table.
 */
#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "Headless.h"
#include "WithoutMap.h"
#include "app/LoadingManager.h"
#include "data/model/ServerModel.h"
#include "data/model/records/UserAttr.h"
#include "data/statics/Statics.h"
#include "engine/interface/Label.h"
#include "engine/objects/Scene.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockStableJudgeManager.h"
#include "puzzle/cycle/BlockSwapManager.h"
#include "puzzle/stage/StageFileExporter.h"
#include "puzzle/stage/StageText.h"
#include "stage/InGame.h"
#include "stage/InGameController.h"
#include "stage/InGameStarter.h"
#include "stage/InGameTouchController.h"
#include "stage/InGameTurnCounter.h"
#include "stage/display/InGameUI.h"
#include "storage/LocalDataManager.h"

// A player with five hearts, in a game whose table of stages has STAGE_7, with a full board and 25 turns.
class StageScene : public Headless {
protected:
    // Stage 7 is entered here already. A test that wants it different enters it again, which
    // replaces the row with that number.
    StageScene() {
        LocalDataManager::Instance().Init("player");
        ServerModel::Instance().user_attr->heart = 5;
        StandInForTheMap();
        Enter(7);
    }
    ~StageScene() override {
        InGameController::ClearControllers(InGameManagerHandler::EClearType::REMOVE_ALL);
        Statics::Instance().stage.Clear();
    }

    // A row of the table. The lines stand in the stage's text, in the place of those above them.
    static ServerStatics::Stage& Enter(int number, std::string_view lines = "turns 25") {
        // Nine rows of eleven letters fill all 99 cells.
        std::string board;
        for (int row = 0; row < 9; ++row) board += "    o o o o o o o o o o o\n";
        return Enter(number, lines, board);
    }
    static ServerStatics::Stage& Enter(int number, std::string_view lines, std::string_view board) {
        const std::string id = "STAGE_" + std::to_string(number);
        // Enter(8, "turns 9", ...) gives the lines name STAGE_8, colours, goal, turns 9, board,
        // and then the picture. The given lines have to stand before the word board.
        std::string text = "name " + id + "\ncolours 1 2 3 4 5\ngoal apple 30\n";
        text += std::string(lines) + "\nboard\n" + std::string(board);
        auto row = std::make_shared<ServerStatics::Stage>();
        row->number = number;
        row->id = id;
        row->data = StageFileExporter::ToText(StageText::Read(text).value(), true);
        // The reference stays good while the table holds the row; entering the same number again
        // puts another row in its place.
        return *Statics::Instance().stage.Set(number, row);
    }

    // Both say what is missing.
    static testing::AssertionResult IsPlayable() {
        const Ref<InGameTouchController>& touch = InGameController::Instance().Touch();
        // Asked before the layers are, since the effect layer belongs to a stage that has been
        // built.
        if (!InGame::isInitialized) return testing::AssertionFailure() << "the stage isn't built";
        if (!touch || !touch->IsTouchable()) return testing::AssertionFailure() << "it takes no touches yet";
        if (LoadingManager::Instance().IsShowing())
            return testing::AssertionFailure() << "the loading screen covers it";
        if (LayerManager::it().EffectLayer()->IsInitialMotionDisplaying())
            return testing::AssertionFailure() << "its first motion plays";
        return testing::AssertionSuccess();
    }
    static testing::AssertionResult IsAtRest() {
        // Asked apart from the judging, so that a swap under way is named as the reason.
        if (BlockSwapManager::it().HasSwappingBlock()) return testing::AssertionFailure() << "two blocks are swapped";
        if (BlockStableJudgeManager::it().StableJudgeRequired())
            return testing::AssertionFailure() << "the board isn't judged yet: " << Unrest();
        return testing::AssertionSuccess();
    }
    static std::string_view Unrest() { return NameOf(BlockStableJudgeManager::it().CheckStable(true)); }

    static void Open(int number) {  // what it shows first is still to come
        Frames(1);                  // a stage that has just ended asks for the map one frame later
        InGameStarter::Start("STAGE_" + std::to_string(number), 1);
    }
    // If the wait fails, ASSERT_TRUE leaves this helper but not the test that called it, which
    // then runs on with a stage that isn't ready.
    static void Play(int number) {
        Open(number);
        ASSERT_TRUE(WaitUntil(IsPlayable));
    }

    // The map counts as reached when the loading screen is gone too, because the scene is loaded
    // behind it.
    static void Leave() {
        LayerManager::it().InGameUI()->EndStage();
        ASSERT_TRUE(WaitUntil([] { return Scene::IsLoaded("WorldMap") && !LoadingManager::Instance().IsShowing(); }));
    }

    // Looked up with each call, so it belongs to the controller of the moment. Don't keep the
    // reference over a change of stage.
    static InGameTurnCounter& Turns() { return *InGameController::Instance().TurnCounter(); }

    // In the window; the offset is in units, from the cell's middle.
    static Vector2 PointOf(int cell, Vector2 offset = {}) {
        // The offset is added before the conversion, so it means the same at whatever size the
        // window has.
        return WindowPoint(Coordinate::ToBlockPosition(cell) + offset);
    }

    // The name has to belong to an object that carries a Label.
    static std::string TextOf(std::string_view name) {
        return GameObject::Find(name)->GetComponent<Label>()->GetText();
    }
};
