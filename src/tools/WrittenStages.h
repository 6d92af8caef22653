#pragma once

#include <string>

// The stages that this game's developers write by hand, in content/stages, with their tutorials, for the local
// server's table "stage".
namespace WrittenStages {

std::string Rows();  // a JSON array, by stage number

}
