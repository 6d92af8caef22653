#pragma once

#include <string>

class Fields;

namespace ServerStatics {

// Which content network serves a country, and how long its players wait for the game server.
struct CountryCode {
    std::string country_code;  // "KR"
    std::string continent_code;
    int game_server_id = 0;
    int cdn_id = 0;                            // ServerUrl::code
    int server_response_timeout = 0;           // seconds; 0 for the usual time
    int server_response_timeout_increase = 0;  // seconds more with each retry

    const std::string& GetKey() const { return country_code; }
    void Describe(Fields& field);
};

}  // namespace ServerStatics
