#include "localserver/Goods.h"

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

}  // namespace Local
