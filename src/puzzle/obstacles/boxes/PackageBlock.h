#pragma once

class Block;

// What came out of a box takes its cell and falls on. A colour that stays there may complete a match at once.
void PlacePackageBlock(Block& package, Block& box);
