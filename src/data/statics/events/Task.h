#pragma once

#include <string>
#include <vector>

class Fields;

namespace ServerStatics {

// A task of a quest. The server knows this form, but sends no table of it.
struct Task {
    std::string id, name;
    std::string stage_list;  // ids with ":" between
    int next_quest_id = 0, bubble_type = 0;

    std::vector<std::string> stageList() const;

    const std::string& GetKey() const { return id; }
    void Describe(Fields& field);
};

}  // namespace ServerStatics
