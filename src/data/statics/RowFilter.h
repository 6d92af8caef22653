#pragma once

#include <string_view>
#include <vector>

// Whom a row of a table is meant for. Tables list markets, countries and the like as "KR, US"; "all" or "ALL" in a
// list stands for each of them, and a list without anything ("", "null") for nobody.
namespace RowFilter {

bool Holds(std::string_view list, std::string_view name);  // exactly this name; nothing stands for all
bool HoldsOrAll(std::string_view list, std::string_view name);

// For this client and its player. Both versions are included; without a highest one a row is for nobody.
bool IsForVersion(std::string_view lowest, std::string_view highest);
bool IsForMarket(std::string_view markets);
bool IsForCountry(std::string_view included, std::string_view excluded);
bool IsForDeploy(std::string_view deploys);      // "DEV,STAGE,SERVICE"; "all" is none of them
bool IsForLanguage(std::string_view languages);  // "en,ko"
bool HasBegun(std::string_view startDate);       // by the server's clock; "" has long begun

// All that most tables ask for.
template <class Row> bool IsForClient(const Row& row) {
    return IsForVersion(row.min_version, row.max_version) && IsForMarket(row.market) &&
           IsForCountry(row.inc_country, row.dec_country);
}

// The rows of a table that pass a test, in its order; and the first of them, or none.
template <class Table, class Test> auto Where(const Table& table, Test test) {
    std::vector<decltype(table.begin()->value)> rows;
    for (const auto& [key, row] : table)
        if (test(*row)) rows.push_back(row);
    return rows;
}

template <class Table, class Test> auto First(const Table& table, Test test) -> decltype(table.begin()->value) {
    for (const auto& [key, row] : table)
        if (test(*row)) return row;
    return nullptr;
}

}  // namespace RowFilter
