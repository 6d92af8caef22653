#include "data/model/records/world/StructureSkins.h"

#include "core/ExtensionMethod.h"
#include "data/model/ReplyKey.h"
#include "data/model/ServerModel.h"
#include "data/model/records/world/MissionStat.h"
#include "data/statics/Statics.h"
#include "data/statics/world/WorldStructureSkinV2.h"
#include "engine/values/FieldsJson.h"

static const ReplyKey STRUCTURE_SKINS_SET("structure_skins_set", &QorServerModel::structure_skins_set);

namespace ServerDatas {

void StructureSkins::Describe(Fields& field) {
    FIELDS(field, id, tm);
    field("data", data, Fields::ONLY_CACHED);
}

void StructureSkins::Data::Describe(Fields& field) {
    FIELDS(field, tm, created);
    field("use", use, Fields::ONLY_CACHED);  // in JSON it is a number
}

void StructureSkins::DecodeFromCustomData(const Json& json) {
    for (const auto& [key, skin] : json.Members()) {
        if (key == "id" || key == "tm") continue;
        FromJson(skin, data[key]);
        if (skin.Has("use")) data[key].use = skin["use"].AsInt() != 0;
    }
}

void StructureSkins::EncodeToCustomData(Json& json) const {
    for (const auto& [skinId, skin] : data) json.Set(skinId, ToJson(skin).Set("use", skin.use ? "1" : "0"));
}

std::optional<std::string> StructureSkins::usingSkinId() const {
    for (const auto& [skinId, skin] : data)
        if (skin.use) return skinId;
    return std::nullopt;
}

// There is a choice once the player owns one of several skins, or has done the mission of one. An event's skin counts
// twice, as it comes besides the group's plain look.
bool StructureSkins::IsSkinChangeable(std::string_view groupId) {
    int choices = 0;
    for (const auto& [skinId, skin] : Statics::Instance().world_structure_skin_v2) {
        if (skin->target_group_id != groupId || !skin->CheckEnabled()) continue;
        if (!ExtensionMethod::IsNullOrEmpty(skin->mission) && MissionStat::CheckMissionClearState(skin->mission))
            return true;
        choices += ExtensionMethod::IsNullOrEmpty(skin->event_check) ? 1 : 2;
    }
    const auto owned = ServerModel::Instance().structure_skins_set.Get(groupId);
    return owned && owned->hasSkin() && choices > 1;
}

}  // namespace ServerDatas
