#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/values/DateTime.h"
#include "engine/values/Json.h"

namespace Local {

class Call;
class Player;
class Tables;

// One of the townsfolk of content/server/neighbours.json, who are the player's friends, teammates and rivals. In the
// database they are ordinary players, but nobody can sign in as one. What they do is in Promise.h.
struct Neighbour {
    static std::vector<Neighbour> All(const Tables& tables);  // in the order of the file
    static std::optional<Neighbour> WithUserId(const Tables& tables, std::string_view userId);

    std::string userId;    // "1" for the first of the file
    std::string playerId;  // "1001"
    std::string name;
    std::string picture;   // a text key and sprite, "neighbour_nell"; "neighbour_default" for whoever isn't drawn
    std::string team;      // the name of one; empty for none
    std::string facebook;  // an account there; only those who have one can be friends
    int minutes = 0;       // until an answer

    // As the device's language writes it. Whoever is no neighbour keeps the name that they have chosen.
    static std::string ShownName(Call& call, std::string_view userId, const std::string& name);

    std::string PictureAddress() const;  // below the content network; "" for whoever isn't drawn
    int StageAt(DateTime now, const Player& self, const Tables& tables) const;

private:
    Neighbour(const Json& row, int place);

    int _firstStage = 0, _daysAStage = 1;
};

// The stage that any player has reached.
int StageOf(const Tables& tables, const Player& player, DateTime now);

}  // namespace Local
