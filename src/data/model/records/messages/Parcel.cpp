/*
 * Lists the fields of parcels and of their counts, and works out what the plain fields don't give.
 */
#include "data/model/records/messages/Parcel.h"

#include "core/ExtensionMethod.h"
#include "engine/values/Fields.h"
#include "engine/values/FieldsJson.h"
#include "engine/values/Text.h"

namespace ServerDatas {

void Parcel::Describe(Fields& field) { FIELDS(field, id, npc_id, status, updated); }

void ParcelStat::Describe(Fields& field) {
    FIELDS(field, opened_npc, total_cnt, unread_cnt);
    // The list has no key of its own in a reply; DecodeFromCustomData fills it from opened_npc.
    field("openedNpc", openedNpc, Fields::ONLY_CACHED);
}

// An id that ends in "_1500" gives 1500.
double Parcel::created() const { return ExtensionMethod::IntValue(Text::Split(id, '_').back()); }

void ParcelStat::DecodeFromCustomData(const Json& json) { FromJson(json["opened_npc"], openedNpc); }

}  // namespace ServerDatas
