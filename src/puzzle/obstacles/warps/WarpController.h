#pragma once

class Block;

// One end of a warp: its cell, or the index of a place outside the board, and the edge over which blocks go.
// Not built: warps
struct WarpLinkInfo {
    int index = -1;
    int direction = -1;
};

// The warps of a stage.
class WarpController {
public:
    WarpLinkInfo GetDstWarpIndex(int /*entrance*/, int /*direction*/) const { return {}; }
    WarpLinkInfo GetSrcWarpIndex(int /*exit*/, int /*fedCell*/) const { return {}; }
    bool HasBlockOnDstWarpExit(int /*entrance*/, int /*direction*/) const { return false; }

    // The block comes out as a new one with the old one's data, and slides on.
    void CreateNewBlockAtWarp(int /*exit*/, int /*exitDirection*/, Block& /*block*/, float /*speed*/) {}
};
