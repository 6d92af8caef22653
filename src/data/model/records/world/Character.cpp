#include "data/model/records/world/Character.h"

#include "core/ExtensionMethod.h"
#include "data/model/ReplyKey.h"
#include "data/statics/Statics.h"
#include "data/statics/world/Character.h"
#include "engine/Log.h"
#include "engine/values/Text.h"

static const ReplyKey CHARACTER_SET("character_set", &QorServerModel::character_set);

namespace ServerDatas {

void Character::Describe(Fields& field) {
    FIELDS(field, id, current_skin, status, tm);
    field("fixed", Fixed);
    field("visible", Visible);
    FIELDS(field, _index);
    field("animation", Animation);
    field("direction", Direction);
    FIELDS(field, world_id);
}

void Character::DecodeFromCustomData(const Json& json) {
    if (ExtensionMethod::IsNullOrEmpty(_index)) _index = "0,0";
    if (json.Has("world_id")) return;
    if (const auto row = Statics::Instance().character.Get(id)) world_id = row->world_id;
    else if (world_id.empty()) Log::Error("[" + id + "] Character has no world_id");
}

// Here "None" is a name like any other.
void Character::EncodeToCustomData(Json& json) const {
    if (!Animation.empty()) json.Set("animation", Animation);
    if (!Direction.empty()) json.Set("direction", Direction);
}

Vector2 Character::Index() const {
    auto parts = Text::Split(_index, ',');
    parts.resize(2);
    return {ExtensionMethod::FloatValue(parts[0]), ExtensionMethod::FloatValue(parts[1])};
}

}  // namespace ServerDatas
