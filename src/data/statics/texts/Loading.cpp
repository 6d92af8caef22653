#include "data/statics/texts/Loading.h"

#include <algorithm>

#include "core/ExtensionMethod.h"
#include "data/statics/RowFilter.h"
#include "data/statics/TableReader.h"
#include "engine/values/Text.h"

static const bool readsLoading = TableReader::Add("loading", &StaticTables::loading);

namespace ServerStatics {

void Loading::Describe(Fields& field) {
    field("id", id);
    field("assetbundle_key", assetbundle_key);
    field("sprite_name", sprite_name);
    field("description", description);
    field("level", level);
    field("season", season);
    field("weight", weight);
    field("market", market);
    field("min_version", min_version);
    field("max_version", max_version);
    field("inc_country", inc_country);
    field("dec_country", dec_country);
    field("language", language);
}

bool Loading::CheckEnabled() const { return RowFilter::IsForClient(*this) && RowFilter::IsForLanguage(language); }

bool Loading::ContainsStage(int stage) const {
    if (level == ALL) return true;
    return std::ranges::any_of(Text::Split(Text::Replace(level, " ", ""), ','), [&](const std::string& range) {
        const auto ends = Text::Split(range, '-');
        const std::string& last = ends[ends.size() > 1 ? 1 : 0];
        return ExtensionMethod::IntValue(ends[0]) <= stage && stage <= ExtensionMethod::IntValue(last);
    });
}

}  // namespace ServerStatics
