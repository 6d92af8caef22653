#pragma once

// The scenery beside the board, which belongs to the background and not to cells.
namespace EdgeExtraTileMaker {

void DrawExtraTiles();

}
