#pragma once

#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/Log.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "engine/values/TypeName.h"

namespace ServerStatics {

struct SVersion {
    std::string version;
};

// A table that carries its own version. It is read with all its rows in data; OnSyncEnd then files them under their
// keys, after each row had its own OnSyncEnd.
template <class K, class V> class SDictionary : public SVersion {
public:
    using Rows = OrderedMap<K, std::shared_ptr<V>>;

    std::vector<std::shared_ptr<V>> data;

    void OnSyncEnd() {
        _rows.Clear();
        for (auto& row : std::exchange(data, {})) {
            row->OnSyncEnd();
            _rows.Set(row->GetKey(), row);
        }
    }

    // None, and an error in the log, when there is no such row.
    std::shared_ptr<V> operator[](const K& key) const {
        const std::string name = ShortTypeName(typeid(*this));
        if (!ContainsKey(key)) Log::Error(Text::Format("{0} not contains key - {1}", name, key));
        return _rows.Get(key);
    }
    bool ContainsKey(const K& key) const { return _rows.Has(key); }
    const Rows& Values() const { return _rows; }
    int Count() const { return _rows.Count(); }
    void Clear() {
        data.clear();
        _rows.Clear();
    }

    void Describe(Fields& field) { FIELDS(field, version, data); }

private:
    Rows _rows;
};

// What an item or a photo of the album is worth.
struct AlbumItem {
    int id = 0;
    int value = 0;

    int GetKey() const { return id; }
    void OnSyncEnd() {}
    void Describe(Fields& field) { FIELDS(field, id, value); }
};
struct AlbumPhoto : AlbumItem {};

using AlbumItemDic = SDictionary<int, AlbumItem>;
using AlbumPhotoDic = SDictionary<int, AlbumPhoto>;

}  // namespace ServerStatics
