#pragma once

#include <unordered_map>

#include "engine/objects/Object.h"

class Block;

// One end of a warp: its cell, or the index of a place outside the board, and the edge over which blocks go.
struct WarpLinkInfo {
    int index = -1;
    int direction = -1;

    bool IsNull() const { return index == -1 && direction == -1; }
    int Cradle() const;  // of an exit: the cell into which its blocks fall; -1 for none
    bool operator==(const WarpLinkInfo&) const = default;
};

// The warps of a stage. A block that leaves an entrance cell over the warp's edge vanishes, and in the same moment its
// copy comes out of the exit. Where there is no warp, the answer is the null link.
class WarpController {
public:
    void Init();
    void Clear();

    // By the entrance.
    WarpLinkInfo GetDstWarpIndex(int entrance, int direction) const;
    bool HasSrcWarpAt(int entrance, int direction) const { return !GetDstWarpIndex(entrance, direction).IsNull(); }
    bool HasBlockOnDstWarpExit(int entrance, int direction) const;  // or one on its way there

    // By the exit.
    WarpLinkInfo GetSrcWarpIndex(int exit, int fedCell) const;
    bool HasDstWarpAt(int exit, int fedCell) const { return !GetSrcWarpIndex(exit, fedCell).IsNull(); }
    Ref<Block> GetBlockOnSrcWarpEntrance(int exit, int fedCell) const;

    // The block comes out as a new one with the old one's data, and slides on.
    void CreateNewBlockAtWarp(WarpLinkInfo exit, Block& block, float speed);

private:
    static constexpr float SECONDS_TO_VANISH = 0.07f;

    struct Hash {
        size_t operator()(WarpLinkInfo link) const { return size_t(link.index) * 4 + size_t(link.direction); }
    };
    using Links = std::unordered_map<WarpLinkInfo, WarpLinkInfo, Hash>;
    static WarpLinkInfo Follow(const Links& links, WarpLinkInfo end);

    Links _srcData;  // from entrances to exits
    Links _dstData;  // from exits to entrances
};
