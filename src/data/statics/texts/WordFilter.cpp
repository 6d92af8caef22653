/*
 * Fills a hard and a soft word list from two tables. Both row types inherit the one Describe, so a
 * column added there applies to both.
 */
#include "data/statics/texts/WordFilter.h"

#include "data/statics/TableReader.h"

static const bool readsHardWordFilter = TableReader::Add("hard_word_filter", &StaticTables::hard_word_filter);
static const bool readsSoftWordFilter = TableReader::Add("soft_word_filter", &StaticTables::soft_word_filter);

namespace ServerStatics {

void WordFilter::Describe(Fields& field) { FIELDS(field, id, word, check_name, check_content); }

}  // namespace ServerStatics
