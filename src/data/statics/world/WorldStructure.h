#pragma once

#include <string>

#include "engine/values/EnumNames.h"

class Fields;

namespace ServerStatics {

struct EventStructure;

// Something on the world map that the story can build, change or remove.
struct WorldStructure {
    enum class EType { None, Structure, TileCover, Carpet };

    std::string id;
    std::string world_id;  // "world_1"
    std::string name, resource_name;
    std::string selection_group_id;  // those of one group take a skin together
    int group_sort_order = 0;
    std::string default_animation_name;
    bool enable_from_start =
        false;  // it stands there before the story begins; the world clears this when it is removed

    EType type() const;
    static WorldStructure& ConvertEventStructureToWorldStructure(WorldStructure& structure,
                                                                 const EventStructure& ofEvent);

    const std::string& GetKey() const { return id; }
    void Describe(Fields& field);

private:
    std::string _type;
};

// The same in the world of an event. The title adds them to the others.
struct EventStructure : WorldStructure {};

constexpr EnumNames NamesOf(WorldStructure::EType) { return MembersOf<WorldStructure::EType>(); }

}  // namespace ServerStatics
