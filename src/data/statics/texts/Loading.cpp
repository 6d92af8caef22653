/*
 * Reads the rows of the table "loading" and answers two separate questions about one: whether it
 * is meant for this client and language, and whether its level text covers a stage.
 */
#include "data/statics/texts/Loading.h"

#include <algorithm>

#include "core/ExtensionMethod.h"
#include "data/statics/RowFilter.h"
#include "data/statics/TableReader.h"
#include "engine/values/Text.h"

static const bool readsLoading = TableReader::Add("loading", &StaticTables::loading);

namespace ServerStatics {

void Loading::Describe(Fields& field) {
    FIELDS(field, id, assetbundle_key, sprite_name, description, level, season, weight, market, min_version,
           max_version, inc_country, dec_country, language);
}

bool Loading::CheckEnabled() const { return RowFilter::IsForClient(*this) && RowFilter::IsForLanguage(language); }

// With "1-3, 7" the spaces go first, then each part is tested: stage 2 lies within 1 to 3, stage 5
// within neither. Both ends count.
bool Loading::ContainsStage(int stage) const {
    if (level == ALL) return true;
    return std::ranges::any_of(Text::Split(Text::Replace(level, " ", ""), ','), [&](const std::string& range) {
        const auto ends = Text::Split(range, '-');
        // A part without a dash, such as "7", is its own upper end and so covers one stage.
        const std::string& last = ends[ends.size() > 1 ? 1 : 0];
        return ExtensionMethod::IntValue(ends[0]) <= stage && stage <= ExtensionMethod::IntValue(last);
    });
}

}  // namespace ServerStatics
