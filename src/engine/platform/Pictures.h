#pragma once

#include <functional>
#include <string>

// Where the player keeps the pictures that this game gives them.
namespace Pictures {

std::string Folder();                            // it need not exist yet
std::string AddressOf(const std::string& path);  // "file:///home/anna/Pictures/Sweet%20Kitchen"
// Shows that folder in the system's file manager, and nothing else. False when there is none to show.
bool OpenFolder();

// Another folder and another way to show it: for games without a screen, and for tests.
void Use(std::string folder, std::function<void()> show);

}  // namespace Pictures
