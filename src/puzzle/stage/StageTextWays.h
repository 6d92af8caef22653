#pragma once

#include <functional>
#include <string>

class StageData;
struct Outline;

// The lines of a written stage (StageText.h) about warps, water and rain. Their letters are those of the board; one
// that nothing else explains is a plain cell.
//
//   warp   A a              # what falls out of the cells A comes into the cells a: the first into the first, and so on
//   warp   B b > v          # over these edges, whatever the gravity there
//
//   gully  g                # fills while it rains; "gully g full" never dries
//   rain   16 11            # from 16 remaining turns down to 11; a line for each shower
//   bare   x                # water without a leaf, and so without a block
//
//   waterway                # "waterway rain" has water only while it rains
//       . > > v . . > > >   # as large as the board; rings, or ways whose last arrow leads to no other
//       . ^ < < . . . . .
//
// Where several letters are meant, they stand in one word: "gully gx".
namespace StageTextWays {

bool IsWayLine(const Outline& line);
std::string LettersOf(const Outline& line);

// The board has one letter for each cell, and gridBelow gives the same for the rows below a line. Throws what is wrong.
void Read(const Outline& text, const std::string& board, const std::function<std::string(const Outline&)>& gridBelow,
          StageData& stage);

}  // namespace StageTextWays
