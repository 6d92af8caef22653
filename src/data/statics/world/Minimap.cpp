/*
 * Reads the list of worlds and tells which can be listed, entered or, for an event, played now.
 * The dates are kept as text and parsed at each question, against the local server time from
 * ServerModel.
 */
#include "data/statics/world/Minimap.h"

#include "core/platform/QORCommon.h"
#include "data/model/ServerModel.h"
#include "data/statics/RowFilter.h"
#include "data/statics/RowTime.h"
#include "data/statics/Statics.h"
#include "data/statics/TableReader.h"

static const bool readsMinimap = TableReader::Add("minimap", &StaticTables::minimap);

namespace ServerStatics {

void Minimap::Describe(Fields& field) {
    FIELDS(field, id, order, type, world_id, title, main_icon, price_icon, start, end, min_version, accessible_version);
}

// Takes the first row that passes all three tests, so when two event worlds are open at once only
// one is returned.
std::shared_ptr<Minimap> Minimap::GetEventMinimap() {
    return RowFilter::First(Statics::Instance().minimap, [](const Minimap& world) {
        return world.IsEventWorld() && !world.isExpired() && world.CheckMinVersion();
    });
}

bool Minimap::CheckMinVersion() const { return QORCommon::CompareVersion(min_version) >= 0; }
bool Minimap::CheckAccessibleVersion() const { return QORCommon::CompareVersion(accessible_version) >= 0; }

bool Minimap::isComingSoon() const {
    // HasDates has to come first, since it keeps a text that is no date from being parsed and
    // dereferenced. The comparison is strict: at the very moment of start the world is already
    // open, and at that of end it still is.
    return !HasDates() || ServerModel::Instance().localServerTime() < *DateTime::Parse(start);
}
bool Minimap::isEndEvent() const {
    return !HasDates() || *DateTime::Parse(end) < ServerModel::Instance().localServerTime();
}
bool Minimap::HasDates() const { return RowTime::IsDate(start) && RowTime::IsDate(end); }

// Dates matter only for event worlds. Empty ones are accepted here, yet such a world counts as
// expired.
const char* Minimap::Nonsense() const {
    if (!IsEventWorld()) return nullptr;
    return !RowTime::IsDateOrEmpty(start) ? "start" : !RowTime::IsDateOrEmpty(end) ? "end" : nullptr;
}

}  // namespace ServerStatics
