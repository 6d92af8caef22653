#pragma once

#include <vector>

#include "engine/Single.h"

// Quietly helps a player who keeps failing: new blocks then come in colours that go well with the board.
// Not built: the quiet help
class InGameSupporterManager {
public:
    static InGameSupporterManager& it() { return Single<InGameSupporterManager>(); }

    void Init() {}
    void Clear() {}
    bool SupportRequired() const { return false; }

    // For a new block, while support is required.
    int GetBlockType(const std::vector<int>& /*excluded*/ = {}) const { return FIRST_COLOUR; }

private:
    static constexpr int FIRST_COLOUR = 1;
};
