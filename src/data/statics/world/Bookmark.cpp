#include "data/statics/world/Bookmark.h"

#include "data/statics/TableReader.h"

static const bool readsBookmark = TableReader::Add("bookmark", &StaticTables::bookmark);

namespace ServerStatics {

void Bookmark::Describe(Fields& field) {
    field("id", id);
    field("side", side);
    field("order", order);
}

}  // namespace ServerStatics
