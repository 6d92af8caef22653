/*
 * Adds the table "bookmark" and names the three columns that place an event's bookmark.
 */
#include "data/statics/world/Bookmark.h"

#include "data/statics/TableReader.h"

static const bool readsBookmark = TableReader::Add("bookmark", &StaticTables::bookmark);

namespace ServerStatics {

void Bookmark::Describe(Fields& field) { FIELDS(field, id, side, order); }

}  // namespace ServerStatics
