#pragma once

#include <string>

#include "engine/objects/Object.h"

class Sprite;

// The picture of the day on the loading screen, drawn by weight from the rows of the table "loading" that fit the
// player's world and stage. The built-in picture serves when there is no row, or its bundle is not there yet.
struct LoadingPicture {
    Ref<Sprite> sprite;
    std::string tip;  // in the player's language; may be empty

    static LoadingPicture Choose();
    static Ref<Sprite> Background();  // by the hour
    static bool IsDaytime();          // where the player is
};
