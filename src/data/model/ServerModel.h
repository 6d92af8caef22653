#pragma once

#include <memory>
#include <string>

namespace ServerDatas {

// What the player owns.
struct UserAttr {
    int cash = 0;
    int star = 0;
    int GetStarCount() const { return star; }
};

// The player's place in the ranking event.
struct Ranking {
    std::string stage;                   // the level, as a number
};

}

// What the game server knows of the player.
class ServerModel {
public:
    static ServerModel& Instance() {
        static ServerModel model;
        return model;
    }

    ServerDatas::UserAttr user_attr;
    std::shared_ptr<ServerDatas::Ranking> ranking;               // none for who never took part
};
