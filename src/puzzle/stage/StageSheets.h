#pragma once

#include <functional>
#include <string>
#include <vector>

class StageData;

// The sprite sheets that only some stages need. They are read while such a stage loads, and never for the others.
// Each obstacle enters its own (content/art/NAME.svg), in one of its source files:
//
//   static const bool loadsCrates = StageSheets::Add("crates", EBlockType::WOOD_LV_1, EBlockType::WOOD_LV_5);
//   static const bool loadsSticks = StageSheets::Add("sticks", [](const StageData& stage) { return ...; });
namespace StageSheets {

bool Add(std::string sheet, int firstBlockType, int lastBlockType);  // also when such a block only comes in later
bool Add(std::string sheet, std::function<bool(const StageData& stage)> isNeeded);

std::vector<std::string> Of(const StageData& stage);

}  // namespace StageSheets
