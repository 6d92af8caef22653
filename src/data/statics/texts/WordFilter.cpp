#include "data/statics/texts/WordFilter.h"

#include "data/statics/TableReader.h"

static const bool readsHardWordFilter = TableReader::Add("hard_word_filter", &StaticTables::hard_word_filter);
static const bool readsSoftWordFilter = TableReader::Add("soft_word_filter", &StaticTables::soft_word_filter);

namespace ServerStatics {

void WordFilter::Describe(Fields& field) {
    field("id", id);
    field("word", word);
    field("check_name", check_name);
    field("check_content", check_content);
}

}  // namespace ServerStatics
