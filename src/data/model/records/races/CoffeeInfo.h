#pragma once

#include <string>
#include <utility>

#include "data/model/records/races/GroupMember.h"

class Fields;

namespace ServerDatas {

// The player's state in the coffee cave, where beans from the stages are poured into mugs for points.
struct CoffeeInfo {
    std::string race_id, group_id, user_id, score, bean;
    std::string mug;         // clean ones; at 0 they are being washed
    std::string wash_start;  // seconds since 1970
    std::string rank;        // "" until the server has settled it at the end
    std::string tuto_clear;  // 0 before the tutorial; below 2 they pour for practice
    std::string updated;
    int game = 0;  // what each second of pouring may still add for the last coffees; 0 once it was played

    void Describe(Fields& field);
};

// A coffee that they have just poured.
struct Coffee {
    std::string id;  // of its row in coffee_cave

    void Describe(Fields& field);
};

// A member of their group.
struct GroupCoffeeInfo : GroupMember {
    std::string score, parlo_member_id;

    int Points() const override;
    void SetScore(std::string value) { score = std::move(value); }  // shows their own points before the next reply

    void Describe(Fields& field);
};

}  // namespace ServerDatas
