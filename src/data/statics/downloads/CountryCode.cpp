/*
 * Enters the table of countries under the server's name and lists the columns that are read into
 * each row.
 */
#include "data/statics/downloads/CountryCode.h"

#include "data/statics/TableReader.h"

static const bool readsCountryCode = TableReader::Add("country_code", &StaticTables::country_code);

namespace ServerStatics {

void CountryCode::Describe(Fields& field) {
    FIELDS(field, country_code, continent_code, game_server_id, cdn_id, server_response_timeout,
           server_response_timeout_increase);
}

}  // namespace ServerStatics
