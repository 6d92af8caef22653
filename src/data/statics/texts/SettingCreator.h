#pragma once

#include <string>

class Fields;

namespace ServerStatics {

// A page of the credits: up to three roles, each with its names. A backslash and an n are a line break, and
// "[user_name]" is the player.
struct SettingCreator {
    int id = 0;
    std::string job1, name1, job2, name2, job3, name3;

    int GetKey() const { return id; }
    void Describe(Fields& field);
};

}  // namespace ServerStatics
