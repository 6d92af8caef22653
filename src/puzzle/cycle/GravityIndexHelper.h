#pragma once

// Steps from a cell as its gravity sees them: BOTTOM is straight on, BOTTOM_LEFT and BOTTOM_RIGHT are the diagonals
// ahead, LEFT and RIGHT go sideways.
namespace GravityIndexHelper {

int GetNextIndex(int cell, int gravity, int relativeDirection);  // -1 off the board and for any other step

}
