#include "data/model/FlagVersions.h"

#include <algorithm>
#include <cstdint>
#include <vector>

#include "data/OnceADay.h"
#include "engine/values/Text.h"

namespace {

// What each version has in the later of their rounds. A number without a round is always of the same one.
struct Points {
    std::string round;  // "7_"
    std::int64_t before = 0, here = 0, there = 0;

    explicit Points(const FlagVersions& flag) {
        const auto number = [](const std::string& round) { return Text::ParseLong(round.substr(0, round.size() - 1)); };
        for (const std::string& text : {flag.here, flag.there}) {
            const std::string own = text.substr(0, text.rfind('_') + 1);
            if (!own.empty() && (round.empty() || number(own) > number(round))) round = own;
        }
        before = In(flag.before), here = In(flag.here), there = In(flag.there);
    }
    // Only a streak that broke is below 0. What never was, such as a gauge that was lost on both, doesn't get there.
    std::int64_t Together() const {
        const bool isStreak = std::min({before, here, there}) < 0;
        return isStreak ? Sum() : std::max<std::int64_t>(Sum(), 0);
    }
    bool AreTakenTwice() const { return before < 0 ? Sum() > 0 : before > 0 && Sum() < 0; }

private:
    std::int64_t Sum() const { return there + here - before; }
    std::int64_t In(const std::string& text) const {
        return text.starts_with(round) ? Text::ParseLong(text.substr(round.size())).value_or(0) : 0;
    }
};

std::string JoinLists(const FlagVersions& flag, char separator) {
    const auto partsOf = [separator](const std::string& text) {
        auto parts = Text::Split(text, separator);
        std::erase(parts, "");
        return parts;
    };
    std::vector<std::string> removed = partsOf(flag.before), all = partsOf(flag.there);
    for (const std::string& part : partsOf(flag.here)) {
        if (const auto known = std::ranges::find(removed, part); known != removed.end()) removed.erase(known);
        else all.push_back(part);
    }
    for (const std::string& part : removed)
        if (const auto left = std::ranges::find(all, part); left != all.end()) all.erase(left);
    return Text::Join(all, std::string(1, separator));
}

}  // namespace

std::string FlagVersions::Together(const std::string& key, ETogether how) const {
    if (here == before) return there;
    if (there == before) return here;
    switch (how) {
        case ETogether::DAY: return OnceADay::Together(key, *this);
        case ETogether::POINTS: {
            const Points points(*this);
            return points.round + Text::From(points.Together());
        }
        case ETogether::LIST: return JoinLists(*this, ',');
        case ETogether::BAR_LIST: return JoinLists(*this, '|');
        case ETogether::LATER: break;
    }
    return isHereLater ? here : there;
}

bool FlagVersions::IsTakenTwice(ETogether how) const {
    return how == ETogether::POINTS && Points(*this).AreTakenTwice();
}
