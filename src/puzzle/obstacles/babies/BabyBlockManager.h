#pragma once

#include "engine/Single.h"

// The baby blocks of a stage: when they come, and where they want to go.
// Not built: baby blocks
class BabyBlockManager {
public:
    static BabyBlockManager& it() { return Single<BabyBlockManager>(); }

    void Init() {}
    void Clear() {}

    static constexpr int FIRST_BABY_BLOCK_TYPE = 301;

    int GetBabyBlockType() const { return FIRST_BABY_BLOCK_TYPE; }   // of the next one, whatever the place
    bool HasNewBabyBlock() const { return false; }                   // one is due
    int GetNewBabyBlockType(int /*plantIndex*/) const { return 0; }  // 0 where none may come in
    bool HasBabyBlockDstAt(int /*cell*/, int /*blockType*/) const { return false; }
    void UpdateBabyBlockCount(int /*blockType*/) {}  // one has arrived
};
