#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Math.h"
#include "engine/objects/GameObject.h"

// What a player sees and can reach in this frame. Points are pixels of the window.
namespace Sight {

struct Control {
    std::string name;  // of its object
    Vector2 point;
    Ref<GameObject> object;
};

std::vector<Control> Buttons();         // that take a tap: not covered, not shut, and inside the window
std::vector<Control> Controls();        // the same with switches and fields
bool IsCovered(std::string_view name);  // such a button is there, but something lies over it
std::vector<Control> EmptyFields();     // that wait for the player to write something
// The first of these names, separated by blanks, that a button has; letter case doesn't count.
std::optional<Vector2> Find(const std::vector<Control>& buttons, std::string_view names);

struct Move {
    Vector2 from, to;  // the same for a special block that is tapped
};
std::optional<Move> Hint();    // while a stage waits for a move
std::optional<Move> Lesson();  // while a tutorial of a stage waits for a move or a tap

std::string TopPopup();  // its class, or ""
std::string Describe();  // scene, popups and buttons in one line

}  // namespace Sight
