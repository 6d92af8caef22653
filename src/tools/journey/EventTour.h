#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "tools/journey/Sight.h"

class Json;

// What the journey knows of a live event. Each has its own in its folder, in Journey.cpp:
//
//   [[maybe_unused]] static const bool isToured = EventTour::Enter({.event = Punch::EVENT_ID,
//                                                                   .name = "Punch",
//                                                                   .classes = "Punch",
//                                                                   .finalReward = "punch/reward",
//                                                                   .errands = {{"PopupPunch", "BTN_go"}},
//                                                                   .welcome = "PopupPunch"});
//
// Several names stand in one text, with spaces between them. Where the name of a class has parts of several events in
// it, the longest one counts.
struct EventTour {
    int event;
    const char* name;
    const char* classes;  // parts of the names of what shows it: popups, panels, banners and bookmarks

    // Reasons in the server's table "gains": of the reward that each round pays once, and of all others.
    const char *finalReward = "", *otherRewards = "";
    bool paysEverybody = true;  // whoever has points in a round gets a place, and its reward

    // Buttons by the popup in which they are, or by Errands::MAP: of the errands (Errands.cpp), and of the way out for
    // a player who spends nothing (Journey.cpp).
    using Buttons = std::vector<std::pair<std::string_view, std::string_view>>;
    Buttons errands, waysOut;
    // A popup that is played by drags, and ends by itself. None while it waits for no drag.
    const char* playedPopup = "";
    std::function<std::optional<Sight::Move>()> nextDrag = {};

    // Popups and tutorials that ask for attention when they open by themselves on the map, under this name, and those
    // that don't: the player has won something, or hears of their place (Attention.cpp).
    const char *asks = "", *asker = name;
    const char* welcome = "";
    std::function<bool()> isNew = {};      // then also the welcome ones ask
    std::function<bool()> wasPlayed = {};  // before this arrival; the player stays with it for a while

    std::function<bool()> isOpen = {};  // to this player, while it runs; empty for all

    // The player's standing in a round of the server's, and the calls that bring it up to date.
    struct Standing {
        int round = 0, points = 0;
        bool hasPlace = false;
    };
    std::function<Standing()> standing = {};
    std::function<void(Json& calls)> addCalls = {};

    static bool Enter(EventTour tour);
    static const std::vector<EventTour>& All();  // by their events' numbers
    // That with the longest part of the class's name in one of its texts, such as &EventTour::classes; or null.
    static const EventTour* Of(std::string_view className, const char* EventTour::*parts);
    static std::string ButtonsIn(std::string_view popup, Buttons EventTour::*list);  // "" for none
};
