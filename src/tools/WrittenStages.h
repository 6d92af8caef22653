#pragma once

#include <string>

// The stages that this game's developers write by hand, as tables of the local server: JSON arrays, by stage number.
namespace WrittenStages {

std::string Rows();  // "stage": content/stages, with their tutorials
std::string Runs();  // "diru1_tube_stage": the short ones of the tube, content/events/tube/runs; TUBE_204 is of tier 2

}  // namespace WrittenStages
