/*
 * Merges the values that two devices have made of one flag, starting from the value both had
 * before. If only one side has changed, its value holds; otherwise the flag's ETogether chooses
 * how to merge. Points and lists apply the changes of both sides to the common start, and
 * IsTakenTwice tells where both have spent the same thing.
 */
#include "data/model/FlagVersions.h"

#include <algorithm>
#include <cstdint>
#include <utility>
#include <vector>

#include "data/OnceADay.h"
#include "engine/values/Text.h"

namespace {

// "7_", or "" for a number without a round, which is always of the same one
std::string RoundOf(const std::string& text) { return text.substr(0, text.rfind('_') + 1); }

// Rounds are compared as numbers, so "10_" is later than "9_", which as text it wouldn't be. No
// round is -1 and comes before all numbered ones.
std::int64_t NumberOf(const std::string& round) {
    return round.empty() ? -1 : Text::ParseLong(round.substr(0, round.size() - 1)).value_or(0);
}

// What each version has in one round.
struct Points {
    std::string round;
    std::int64_t before = 0, here = 0, there = 0;

    Points(const FlagVersions& flag, std::string ofRound) : round(std::move(ofRound)) {
        before = In(flag.before), here = In(flag.here), there = In(flag.there);
    }
    // With "7_20" before, "8_5" here and "7_30" there, round "8_" is chosen. Only here has points
    // in it, so the result is "8_5".
    static Points OfLaterRound(const FlagVersions& flag) {
        return {flag, std::ranges::max(RoundOf(flag.here), RoundOf(flag.there), {}, NumberOf)};
    }
    // Only a streak that broke is below 0. What never was, such as a gauge that was lost on both, doesn't get there.
    std::int64_t Together() const {
        // With 5 before, 2 here and 1 there the sum is -2 and becomes 0. If one of the three is
        // itself below 0, the sum stays as it is.
        const bool isStreak = std::min({before, here, there}) < 0;
        return isStreak ? Sum() : std::max<std::int64_t>(Sum(), 0);
    }
    // True when both changes together cross 0 from the side on which before lay: of 5 points, 3
    // taken here and 4 there are more than there were. From 0 nothing can be taken twice.
    bool AreTakenTwice() const { return before < 0 ? Sum() > 0 : before > 0 && Sum() < 0; }
    // The start plus both changes: 30 before, 40 here and 25 there make 35.
    std::int64_t Sum() const { return there + here - before; }

private:
    // A text of another round counts as 0 points in this one, and so does a number that can't be
    // read.
    std::int64_t In(const std::string& text) const {
        return text.starts_with(round) ? Text::ParseLong(text.substr(round.size())).value_or(0) : 0;
    }
};

// Empty parts are dropped, so that "" is a list of nothing.
std::vector<std::string> PartsOf(const std::string& text, char separator) {
    auto parts = Text::Split(text, separator);
    std::erase(parts, "");
    return parts;
}

bool IsAnyRemovedTwice(const FlagVersions& flag, char separator) {
    const auto here = PartsOf(flag.here, separator), there = PartsOf(flag.there, separator);
    return std::ranges::any_of(PartsOf(flag.before, separator), [&](const std::string& part) {
        return std::ranges::count(here, part) == 0 && std::ranges::count(there, part) == 0;
    });
}

// Parts of before that here lacks were removed here, and the rest of here was added. From "a,b",
// with "a,c" here and "a,b,d" there, b is removed and c added: "a,d,c". Equal parts are matched
// one by one.
std::string JoinLists(const FlagVersions& flag, char separator) {
    std::vector<std::string> removed = PartsOf(flag.before, separator), all = PartsOf(flag.there, separator);
    for (const std::string& part : PartsOf(flag.here, separator)) {
        if (const auto known = std::ranges::find(removed, part); known != removed.end()) removed.erase(known);
        else all.push_back(part);
    }
    for (const std::string& part : removed)
        if (const auto left = std::ranges::find(all, part); left != all.end()) all.erase(left);
    return Text::Join(all, std::string(1, separator));
}

}  // namespace

std::string FlagVersions::Together(const std::string& key, ETogether how) const {
    // Two equal values that both differ from before are still merged, since each device made its
    // change itself: 30 before and 35 on both gives 40.
    if (here == before) return there;
    if (there == before) return here;
    switch (how) {
        case ETogether::DAY: return OnceADay::Together(key, *this);
        case ETogether::POINTS: {
            const Points points = Points::OfLaterRound(*this);
            return points.round + Text::From(points.Together());
        }
        case ETogether::LIST: return JoinLists(*this, ',');
        case ETogether::BAR_LIST: return JoinLists(*this, '|');
        case ETogether::LATER: break;
    }
    return isHereLater ? here : there;
}

bool FlagVersions::IsTakenTwice(ETogether how) const {
    if (here == before || there == before) return false;
    switch (how) {
        // The later round alone would hide what was spent in the earlier one, so a loss there
        // counts too.
        case ETogether::POINTS: return Points::OfLaterRound(*this).AreTakenTwice() || LeftBehind(how).points < 0;
        case ETogether::LIST: return IsAnyRemovedTwice(*this, ',');
        case ETogether::BAR_LIST: return IsAnyRemovedTwice(*this, '|');
        case ETogether::DAY:
        case ETogether::LATER: break;
    }
    return false;
}

// With "7_10" before, "8_5" here and "7_14" there it gives round 7 and 4 points. Points without a
// round give nothing, as there is no round to name.
auto FlagVersions::LeftBehind(ETogether how) const -> RoundPoints {
    const std::string earlier = std::ranges::min(RoundOf(here), RoundOf(there), {}, NumberOf);
    if (how != ETogether::POINTS || RoundOf(here) == RoundOf(there) || earlier.empty()) return {};
    return {int(NumberOf(earlier)), int(Points(*this, earlier).Sum())};
}
