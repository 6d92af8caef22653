#pragma once

#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Engine.h"
#include "engine/Log.h"
#include "engine/templates/Template.h"
#include "puzzle/InGameManagerHandler.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/Block.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/goals/InGameMissionChecker.h"
#include "puzzle/goals/MissionManager.h"
#include "puzzle/stage/StageDataManager.h"
#include "puzzle/stage/StageText.h"
#include "stage/InGame.h"
#include "stage/InGameController.h"
#include "stage/LayerHandler.h"

// The board of a stage, written like the stages in content/, without the displays and popups around it:
//
//   Board board(R"(
//       colours 1 2 3
//       board
//           1 2 .
//           2 1 3)");
//   Frames(60);
//   EXPECT_EQ(Board::TypeAt(1), 2);
class Board {
public:
    explicit Board(std::string_view stage) : Board(Read(stage)) {}

    explicit Board(StageData stage) {
        StageDataManager::it().stageData = std::move(stage);
        const Ref<Template> scene = Template::FromText("Board", LAYERS);
        _layers = scene->Instantiate()->GetComponent<LayerHandler>();
        InGameManagerHandler::it().Init();
        MissionManager::it().Init();
        InGameController::Instance().Init();
        InGameObjectPoolManager::it().Init();
        _layers->PreInit();
        InGameManagerHandler::it().InitManagers();
        _layers->Init(false);
        _layers->PostInit();
        InGameController::Instance().MissionChecker()->Clear();  // there is nothing on which to win or lose
        // A board without a move is lost all the same, and the popup that says so lists the goals.
        MissionData& goals = StageDataManager::it().stageData.missionData;
        if (goals.MissionTypes().empty()) goals.SetCollectItem(7, 9999);
        InGame::isInitialized = true;
    }
    // A stage for the test to change. One that can't be read ends the test, which says why.
    static StageData Read(std::string_view text) {
        Log::Recorder log;
        if (auto stage = StageText::Read(text)) return *std::move(stage);
        throw std::runtime_error(log.Text());
    }

    // The text of a stage with a block of any of these colours in each cell.
    static std::string Full(const std::string& colours) {
        std::string stage = "colours " + colours + "\nboard\n";
        for (int row = 0; row < 9; ++row) stage += "    o o o o o o o o o o o\n";
        return stage;
    }

    // A stage into which no new blocks come.
    static StageData WithoutPlants(std::string_view stage) {
        StageData data = Read(stage);
        for (const BlockPlantData& plant : std::vector(data.BlockPlantDatas()))
            data.RemoveBlockPlantDataAt(plant.index);
        return data;
    }
    // The same with a single row, in the cells from 46 on: the lines name what lies there. It is lost as soon as it
    // rests without a move; a bomb is one.
    static StageData Row(const std::string& lines, std::string_view cells) {
        return WithoutPlants("colours 1 2 3\n" + lines + "board\n  " + std::string(cells));
    }
    ~Board() {
        InGame::isInitialized = false;
        InGameController::ClearControllers(InGameManagerHandler::EClearType::REMOVE_ALL);
        GameObject::Destroy(_layers->gameObject);
    }
    Board(const Board&) = delete;

    static Ref<Block> At(int cell) { return LayerManager::it().BlockLayer()->GetBlockAt(cell); }
    static int TypeAt(int cell) { return LayerManager::it().BlockLayer()->GetBlockTypeAt(cell); }

    static std::vector<int> CellsWith(int type) {
        std::vector<int> cells;
        for (int cell = 0; cell < BoardSize::cells; ++cell)
            if (TypeAt(cell) == type) cells.push_back(cell);
        return cells;
    }
    static int Count(int type) { return int(CellsWith(type).size()); }

    // Another block in place of the one that stands there; -1 for none.
    static Ref<Block> Put(int cell, int type) {
        if (const Ref<Block> old = At(cell)) {
            LayerManager::it().BlockLayer()->SetNullAt(cell, old, true);
            InGameObjectPoolManager::it().PushBlock(old, 0);
        }
        const Ref<Block> block = type < 0 ? nullptr : InGameObjectPoolManager::it().GetBlockAt(cell, type);
        LayerManager::it().BlockLayer()->SetBlockAt(cell, block);
        return block;
    }

private:
    static constexpr std::string_view LAYERS = R"(
Board:
  LayerHandler
  boardLayer:
    BoardLayer
    floatingObjectContainer:
    tileContainer:
    effector:
      BoardEffector  container=.
  hiddenObjectLayer:
    HiddenObjectLayer
  blockLayer:
    BlockLayer
    effector:
      BlockEffector
    foreLayer:
  environmentLayer:
    EnvironmentLayer
  obstacleLayer:
    ObstacleLayer
    foreLayer:
  foreObjectLayer:
    ForeObjectLayer
  effectLayer:
    EffectLayer
)";

    Ref<LayerHandler> _layers;
};
