#include "Figure.h"
#include "engine/Engine.h"
#include "engine/templates/Template.h"
#include "puzzle/InGameManagerHandler.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/Block.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/EBlockAnimationType.h"
#include "puzzle/blocks/effects/BlockEffector.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/stage/StageDataManager.h"

// In every frame one block comes in, lands, bursts with all that is to be seen of it, and goes back to its pool. Nobody
// looks on, as when whole stages are played for research.
static void PassingBlocks(benchmark::State& state) {
    const Ref<BlockLayer> layer = GameObject::Create("BlockLayer")->AddComponent<BlockLayer>();
    const Ref<BlockEffector> effector = GameObject::Create("effector", layer->transform)->AddComponent<BlockEffector>();
    LayerManager::it().SetBlockLayer(layer);
    StageDataManager::it().stageData.SetDefaultBoard();
    InGameManagerHandler::it().Init();  // as a stage begins; an earlier one may have left its end behind
    InGameObjectPoolManager::it().Init();
    effector->Preload();

    int cell = 0;
    const auto pass = [&] {
        cell = (cell + 1) % 99;
        const int type = 1 + cell % 7;
        const Ref<Block> block = InGameObjectPoolManager::it().GetBlockAt(cell, type);
        block->ShowCutionAnimation(4);
        block->Animate(EBlockAnimationType::EXPLOSION_DEFAULT);
        effector->DisplayBlockRemovalEffect(cell, type, -1);
        InGameObjectPoolManager::it().PushBlock(block, 0);
        Engine::Frame(Engine::FRAME, true);
    };
    for (int i = 0; i < 500; ++i) pass();
    const long before = Figure::Allocations();
    for (auto _ : state) pass();
    state.counters["allocations a block"] = double(Figure::Allocations() - before) / double(state.iterations());
    Engine::Reset();
}
BENCHMARK(PassingBlocks);
static const Figure PASSING = Figure::AtMostMicroseconds("block from its pool and back", "PassingBlocks", 3);
static const Figure ALLOCATIONS =
    Figure::AtMost("block from its pool and back", "PassingBlocks", "allocations a block", 0);
