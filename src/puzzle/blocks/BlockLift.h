#pragma once

class Block;

// Takes a block in front of the board, where it bursts or flies, and keeps its place on the screen. The end of the
// stage returns whatever is still up there to its pool.
void LiftToEffectLayer(Block& block, float depth = 0);
