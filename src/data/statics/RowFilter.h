#pragma once

#include <string_view>

// Whom a row of a table is meant for. Tables list markets, countries and the like as "KR, US"; "all" or "ALL" in a
// list stands for each of them, and a list without anything ("", "null") for nobody.
namespace RowFilter {

bool Holds(std::string_view list, std::string_view name);  // exactly this name; nothing stands for all
bool HoldsOrAll(std::string_view list, std::string_view name);

// For this client and its player. Both versions are included; without a highest one a row is for nobody.
bool IsForVersion(std::string_view lowest, std::string_view highest);
bool IsForMarket(std::string_view markets);
bool IsForCountry(std::string_view included, std::string_view excluded);
bool IsForDeploy(std::string_view deploys);  // "DEV,STAGE,SERVICE"; "all" is none of them
bool HasBegun(std::string_view startDate);   // by the server's clock; "" has long begun

// All that most tables ask for.
template <class Row> bool IsForClient(const Row& row) {
    return IsForVersion(row.min_version, row.max_version) && IsForMarket(row.market) &&
           IsForCountry(row.inc_country, row.dec_country);
}

}  // namespace RowFilter
