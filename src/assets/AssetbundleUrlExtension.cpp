/*
 * Looks up bundles in a table, either the newest row of one id or the whole list in download
 * order.
 */
#include "assets/AssetbundleUrlExtension.h"

#include <algorithm>

#include "assets/NewestRow.h"
#include "data/statics/Statics.h"
#include "data/statics/downloads/AssetbundleUrl.h"

AssetbundleUrlExtension::Row AssetbundleUrlExtension::Get(const Table& table, std::string_view id) {
    return NewestRow(table, [id](const ServerStatics::AssetbundleUrl& row) { return row.id == id; });
}

// Rows whose order is zero or less are left out. Orders 3, 0, 1 give 1, 3, and rows of equal order
// keep their sequence in the table.
std::vector<AssetbundleUrlExtension::Row> AssetbundleUrlExtension::GetList(const Table& table) {
    std::vector<Row> rows;
    for (const auto& [index, row] : table)
        if (row->order > 0) rows.push_back(row);
    std::stable_sort(rows.begin(), rows.end(), [](const Row& a, const Row& b) { return a->order < b->order; });
    return rows;
}

std::string AssetbundleUrlExtension::GetPath(std::string_view id) {
    const Row row = Get(Statics::Instance().assetbundle_url, id);
    return row ? row->path() : "";
}
