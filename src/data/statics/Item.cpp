/*
 * Registers the table "item" with the TableReader during static initialisation.
 */
#include "data/statics/Item.h"

#include "data/statics/TableReader.h"

static const bool readsItem = TableReader::Add("item", &StaticTables::item);
