/*
 * Registers the wendel_level_hvn table and decides whether a level is meant for this client, for
 * which both its version range and its market must fit.
 */
#include "data/statics/events/WendelLevelHvn.h"

#include "data/statics/RowFilter.h"
#include "data/statics/TableReader.h"

static const bool readsWendelLevelHvn = TableReader::Add("wendel_level_hvn", &StaticTables::wendel_level_hvn);

void ServerStatics::WendelLevelHvn::Describe(Fields& field) {
    FIELDS(field, id, bomb, wendel, google_c_ver, market, min_version, max_version, google_chk, ios_c_ver, ios_chk);
}

bool ServerStatics::WendelLevelHvn::CheckEnabled() const {
    return RowFilter::IsForVersion(min_version, max_version) && RowFilter::IsForMarket(market);
}
