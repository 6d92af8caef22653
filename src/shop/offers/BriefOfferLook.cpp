#include "shop/offers/BriefOfferLook.h"

#include "core/ExtensionMethod.h"
#include "engine/values/Text.h"

namespace BriefOfferLook {

int Entry::Number(size_t place, int otherwise) const {
    return place < values.size() ? ExtensionMethod::IntValue(values[place]) : otherwise;
}

std::vector<Entry> Read(std::string_view text) {
    std::vector<Entry> entries;
    if (ExtensionMethod::IsNullOrEmpty(text)) return entries;
    for (const auto& part : Text::Split(text, ',')) {
        Entry entry;
        for (const auto& word : Text::Split(part, ':')) entry.values.emplace_back(word);
        entry.key = entry.values.front();
        entry.values.erase(entry.values.begin());
        entries.push_back(std::move(entry));
    }
    return entries;
}

ExtraImageInfo GetExtraImageName(std::string_view text, std::string_view country) {
    ExtraImageInfo forTheRest;
    for (const Entry& entry : Read(text)) {
        if (entry.values.empty()) continue;
        const ExtraImageInfo image{entry.Word(0), entry.Shift(1)};
        if (Text::Contains(entry.key, "all") || Text::Contains(entry.key, "ALL")) forTheRest = image;
        else if (Text::Contains(entry.key, country)) return image;
    }
    return forTheRest;
}

}  // namespace BriefOfferLook
