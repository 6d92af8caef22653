#include "data/statics/events/WendelLevelHvn.h"

#include "data/statics/RowFilter.h"
#include "data/statics/TableReader.h"

static const bool readsWendelLevelHvn = TableReader::Add("wendel_level_hvn", &StaticTables::wendel_level_hvn);

void ServerStatics::WendelLevelHvn::Describe(Fields& field) {
    field("id", id);
    field("bomb", bomb);
    field("wendel", wendel);
    field("google_c_ver", google_c_ver);
    field("market", market);
    field("min_version", min_version);
    field("max_version", max_version);
    field("google_chk", google_chk);
    field("ios_c_ver", ios_c_ver);
    field("ios_chk", ios_chk);
}

bool ServerStatics::WendelLevelHvn::CheckEnabled() const {
    return RowFilter::IsForVersion(min_version, max_version) && RowFilter::IsForMarket(market);
}
