/*
 * Registers the two address tables with the TableReader, and tests whether a detour row applies to
 * this client and to a given call.
 */
#include "data/statics/ServerUrl.h"

#include "core/platform/QorPaymentSettings.h"
#include "data/statics/RowFilter.h"
#include "data/statics/TableReader.h"

static const bool readsServerUrl = TableReader::Add("server_url", &StaticTables::server_url);
static const bool readsServerDetourUrl = TableReader::Add("server_detour_url", &StaticTables::server_detour_url);

bool ServerStatics::ServerDetourUrl::CheckEnabled() const {
    const bool isEuropean = QorPaymentSettings::BuildGroup() == QorPaymentSettings::REGION::EU;
    // Version, country and edition must all fit. Each build that isn't of the EU group counts as
    // "US" here.
    return RowFilter::IsForVersion(min_version, max_version) && RowFilter::IsForCountry(inc_country, dec_country) &&
           RowFilter::Holds(game_server, isEuropean ? "EU" : "US");
}

bool ServerStatics::ServerDetourUrl::ContainsApiId(std::string_view call) const {
    return RowFilter::Holds(api_ids, call);
}
