#include "localserver/Goods.h"

#include <algorithm>
#include <stdexcept>

#include "engine/values/Text.h"

namespace Local {

std::vector<Goods> Goods::Parse(std::string_view list) {
    std::vector<Goods> all;
    if (list.empty() || Text::EqualsIgnoringCase(list, "null") || Text::EqualsIgnoringCase(list, "none")) return all;
    for (const std::string& entry : Text::Split(list, ',')) {
        const std::vector<std::string> parts = Text::Split(entry, ':');
        const auto number = [&](std::size_t i) {
            return parts.size() == 3 ? Text::ParseInt(parts[i]).value_or(-1) : -1;
        };
        const Goods goods{number(0), number(1), number(2)};
        if (!goods.IsKnown() || goods.item < 0 || goods.count < 0)
            throw std::runtime_error("a table names the unknown goods \"" + entry + "\"");
        all.push_back(goods);
    }
    return all;
}

std::string Goods::Beyond(std::string_view paid, std::string_view due) {
    std::vector<std::string> missing;
    const auto known = Parse(paid);
    for (const Goods& goods : Parse(due)) {
        const auto same = std::ranges::find_if(
            known, [&](const Goods& one) { return one.type == goods.type && one.item == goods.item; });
        const std::int64_t count = goods.count - (same == known.end() ? 0 : same->count);
        if (count > 0) missing.push_back(Text::Format("{0}:{1}:{2}", goods.type, goods.item, count));
    }
    return Text::Join(missing, ",");
}

}  // namespace Local
