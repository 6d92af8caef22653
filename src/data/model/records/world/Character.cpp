#include "data/model/records/world/Character.h"

#include <string_view>

#include "core/ExtensionMethod.h"
#include "data/model/ReplyKey.h"
#include "data/statics/Statics.h"
#include "data/statics/world/Character.h"
#include "engine/Log.h"
#include "engine/values/Text.h"

static const ReplyKey CHARACTER_SET("character_set", &QorServerModel::character_set);

namespace {

// In December 2026 the story left some people on a friend's head or in a treetop, and Quenby at the mill for ever.
// Whoever played it then still has them there, so they stand where it leaves them now.
struct StepAside {
    std::string_view id;
    Vector2 from, to;
};
constexpr StepAside STEPS_ASIDE[] = {
    {"NPC_FERROW", {26, 31}, {27, 29}},    {"CHAR_QUENBY", {42, 30}, {32, 31}},   {"CHAR_PIBBO_2", {33, 23}, {33, 30}},
    {"CHAR_TOBBLE_2", {32, 22}, {34, 29}}, {"CHAR_QUENBY_2", {32, 24}, {32, 31}}, {"NPC_PIPWICK_2", {31, 33}, {32, 33}},
    {"NPC_FERROW_2", {26, 37}, {29, 32}},
};

}  // namespace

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
    const Vector2 cell(ExtensionMethod::FloatValue(parts[0]), ExtensionMethod::FloatValue(parts[1]));
    for (const StepAside& step : STEPS_ASIDE)
        if (step.id == id && step.from == cell) return step.to;
    return cell;
}

}  // namespace ServerDatas
