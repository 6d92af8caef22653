#pragma once

#include <optional>
#include <string_view>

#include "puzzle/stage/StageData.h"

// Stages as people write them, in content/stages:
//
//   turns    22                       # or: seconds 90
//   colours  1 2 3 5                  # 1 apple, 2 star, 3 pear, 4 drop, 5 gem, 6 toffee, 7 flower
//   goal     pear 20
//   goal     crate 5
//   limit    honey 3                  # comes in while there are fewer than 3
//
//   W  crate 2                        # a letter of this stage: a block, a floor, an obstacle, or several of them
//   i  ice
//   B  icebox 3
//       types pear 5                  # and what the record of such a block says
//   K  book 2
//       count 3
//       type 1
//       direction right               # top, right, bottom, left
//       indice i 40                   # cells: by their letter, or by number
//   T  toaster
//       count 3                       # slices of a throw, and "indice" for where they go first
//   P  popcorn                        # the machine
//       popcorn_count 4
//   R  remote 2                       # charges each "shark 2", which needs a direction
//   D  drone
//       collects apple 12
//       drops bomb row                # one of these, onto one of its "indice"; the lower "order" fills first
//   s  sign                           # a baby leaves the board here
//
//   board
//       . . o o o o o . .             # . no cell, o any colour of the stage, 1 to 7 this colour
//       . o o W W W o o .
//       o o o i B i o o o
//       o o o . + . o o o             # + no cell, but new blocks come out of it
//       . . . . o . . . .
//
//   gravity                           # when not all blocks fall down: v ^ < >
//       v v v v v v < < <
//       ...
//
//   sticks                            # | on a cell's right, _ below it, J both, < on its left, ^ above it, . none
//       . . | . _ _ J . .
//       ...
//
// A board below the usual size stands in the middle of it. New blocks come in wherever a flow begins at the rim.
// Two flows that meet head on end there.
// Neighbours of the same letter lie under one bubble wrap, and so do those with the same number ("crate wrap 2").
// A box whose content needs a record names it first: "book 2 box 3".
// Blocks have the names that their rules (BlockRules.h) give them, and StageTextCell.cpp lists the others; there are
// also "name STAGE_1", "tutorial 1" and "cleaner 1.5": what fills the robot cleaner's gauge, where a bomb gives 0.2.
// Below that line "indice" says where new cleaners land, and "forbidden" where they never do.
//
// Warps, water and rain have lines of their own: StageTextWays.h. So have trams: StageTextTrams.h.
// Bunnies and Wendel hide as StageTextHiding.h says.
//
// StageFileExporter::ToText packs a stage for the table of stages.
namespace StageText {

// As if it came from its stage file. None, with one line in the log, when something in it isn't understood.
std::optional<StageData> Read(std::string_view text);

}  // namespace StageText
