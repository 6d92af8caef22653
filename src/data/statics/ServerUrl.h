#pragma once

#include <string>

#include "engine/values/Fields.h"

namespace ServerStatics {

// Where downloads come from, by kind of build and by the number that the player's country has for it.
struct ServerUrl {
    int index = 0;
    std::string deploy;  // "DEV", "STAGE" or "SERVICE"
    int code = 0;        // CountryCode::cdn_id
    std::string domain;

    int GetKey() const { return index; }
    void Describe(Fields& field) { FIELDS(field, index, deploy, code, domain); }
};

// Another game server for some of the calls.
struct ServerDetourUrl {
    int index = 0;
    std::string game_server;  // for which editions of the game: "EU,US"
    std::string api_ids;      // the calls, by their names in EServerMethod: "INIT,BATCH"
    std::string server_url;   // without a "/" at its end
    std::string min_version, max_version, inc_country, dec_country;

    bool CheckEnabled() const;  // for this client and its player
    bool ContainsApiId(std::string_view call) const;

    int GetKey() const { return index; }
    void Describe(Fields& field) {
        FIELDS(field, index, game_server, api_ids, server_url, min_version, max_version, inc_country, dec_country);
    }
};

}  // namespace ServerStatics
