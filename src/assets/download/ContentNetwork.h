#pragma once

#include <string>

// The servers from which the game downloads.
namespace ContentNetwork {

// Sets the address of all downloads to that of the player's country. Without rows for it the last one stays.
void Choose();

std::string AddressOf(const std::string& file);  // a whole address stays as it is, and so does ""

}  // namespace ContentNetwork
