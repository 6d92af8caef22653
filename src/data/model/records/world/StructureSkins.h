#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/values/OrderedMap.h"

class Fields;
class Json;

namespace ServerDatas {

// The skins that the player owns for a group of structures. In JSON each stands under its id, beside "id" and "tm":
// {"id": "ROOF", "ROOF_2": {"use": "1"}}
struct StructureSkins {
    struct Data {
        std::optional<std::string> tm, created;  // ms since 1970
        bool use = false;

        void Describe(Fields& field);
    };

    std::string id;  // of the group
    std::string tm;

    OrderedMap<std::string, Data> data;  // by the ids of the skins

    std::optional<std::string> usingSkinId() const;
    bool hasSkin() const { return !data.IsEmpty(); }
    bool HasSkin(std::string_view skinId) const { return data.Has(skinId); }
    static bool IsSkinChangeable(std::string_view groupId);  // a tap on one of the group offers a choice

    void Describe(Fields& field);
    void DecodeFromCustomData(const Json& json);
    void EncodeToCustomData(Json& json) const;
};

}  // namespace ServerDatas
