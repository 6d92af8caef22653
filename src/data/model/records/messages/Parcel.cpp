#include "data/model/records/messages/Parcel.h"

#include "core/ExtensionMethod.h"
#include "engine/values/Fields.h"
#include "engine/values/FieldsJson.h"
#include "engine/values/Text.h"

namespace ServerDatas {

void Parcel::Describe(Fields& field) {
    field("id", id);
    field("npc_id", npc_id);
    field("status", status);
    field("updated", updated);
}

void ParcelStat::Describe(Fields& field) {
    field("opened_npc", opened_npc);
    field("total_cnt", total_cnt);
    field("unread_cnt", unread_cnt);
    field("openedNpc", openedNpc, Fields::ONLY_CACHED);
}

double Parcel::created() const { return ExtensionMethod::IntValue(Text::Split(id, '_').back()); }

void ParcelStat::DecodeFromCustomData(const Json& json) { FromJson(json["opened_npc"], openedNpc); }

}  // namespace ServerDatas
