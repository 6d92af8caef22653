#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

// What the command line asks for. A new option is a field here and a row of the table in the source file.
struct StartOptions {
    bool help = false;
    bool headless = false;
    std::string scene;         // empty: the game's first one
    int frames = 0;            // 0: until the player leaves
    std::uint32_t seed = 0;    // 0: another game each time
    int width = 1136;
    int height = 640;
    std::string shot;          // picture of the last frame

    // None, with the reason in `error`, when the arguments can't be understood.
    static std::optional<StartOptions> Read(const std::vector<std::string>& arguments, std::string& error);
    static std::string Help();
};
