#pragma once

#include <string>

class StageData;
struct Outline;

// The tram lines of a written stage (StageText.h), each with a grid as large as the board:
//
//   T  tram                 # a car of a line's first train; those that are missing wait in the source tunnel
//
//   line  3 2               # the cars of each train, in the order in which they run
//       > > > > v . .       # the first arrow is the source tunnel, and the last one points at the destination tunnel
//       . . . . v . .
//       . . . . > > .
//
//   board
//       . T T o o o o       # both tunnels stand where the board has no cell
//       o o o o o o o       # each turn gets a tunnel too, and holds no block
//       o o o o o o .
//
// Two lines may cross where both run straight.
namespace StageTextTrams {

// The arrows have one letter for each cell. Throws what is wrong.
void ReadLine(const Outline& line, const std::string& arrows, StageData& stage);

}  // namespace StageTextTrams
