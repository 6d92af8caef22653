#include "data/statics/downloads/CountryCode.h"

#include "data/statics/TableReader.h"

static const bool readsCountryCode = TableReader::Add("country_code", &StaticTables::country_code);

namespace ServerStatics {

void CountryCode::Describe(Fields& field) {
    field("country_code", country_code);
    field("continent_code", continent_code);
    field("game_server_id", game_server_id);
    field("cdn_id", cdn_id);
    field("server_response_timeout", server_response_timeout);
    field("server_response_timeout_increase", server_response_timeout_increase);
}

}  // namespace ServerStatics
