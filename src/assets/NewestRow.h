#pragma once

#include <memory>

#include "core/platform/QORCommon.h"
#include "engine/values/OrderedMap.h"

// Content that changes with the client has a row for each version. Gives the matching row with the highest
// min_version, the first among equals, or null.
template <class Row, class Matches>
std::shared_ptr<Row> NewestRow(const OrderedMap<int, std::shared_ptr<Row>>& table, Matches matches) {
    const auto versionOf = [](const auto& row) { return QORCommon::ChangeVersionToFloat(row->min_version); };
    std::shared_ptr<Row> newest;
    for (const auto& [key, row] : table)
        if (matches(*row) && (!newest || versionOf(row) > versionOf(newest))) newest = row;
    return newest;
}
