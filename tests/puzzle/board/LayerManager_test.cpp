/*
 * Clears the layers before a stage exists, while one of them is missing, and after the board and
 * its scene are gone, since the manager outlives them all and has to cope each time.
 */
#include "puzzle/board/LayerManager.h"

#include <optional>

#include "Board.h"
#include "Headless.h"

namespace {

class Layers : public Headless {};

TEST_F(Layers, AreClearedAsFarAsTheyExist) {
    LayerManager::it().Clear();  // no stage yet

    std::optional<Board> board("colours 1 2 3\nboard\n    1 2 3\n    2 3 1");
    LayerManager::it().SetEffectLayer(nullptr);
    LayerManager::it().Clear();
    EXPECT_FALSE(LayerManager::it().BlockLayer()->IsStable()) << "no blocks are left";
    board.reset();
    Frames(1);
    EXPECT_FALSE(LayerManager::it().BlockLayer());
    LayerManager::it().Clear();  // its scene is gone
}

}  // namespace
