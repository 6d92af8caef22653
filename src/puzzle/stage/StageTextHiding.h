#pragma once

#include <string>

class StageData;
struct Outline;

// The lines of a written stage (StageText.h) about who hides on it. Their letters are those of the board, and say what
// stands there as any other does: bushes for bunnies, ice for Wendel.
//
//   bunny    aB             # one in each cell with one of these letters
//   bunnies  3              # or so many, each in any bush
//
//   wendel   Aa             # one below the rectangle that these letters form; a line for each
//   wendels  3 2x4 4x2      # so many more below any ice, with width and height; the rest are 2x1
//       not  e              # but not below these letters
namespace StageTextHiding {

bool IsHidingLine(const Outline& line);

// The board has one letter for each cell. Throws what is wrong.
void Read(const Outline& text, const std::string& board, StageData& stage);

}  // namespace StageTextHiding
