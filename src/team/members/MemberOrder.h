#pragma once

#include <algorithm>

// How the lists of members are ordered: the farthest first. Whoever only waits to be let in is left out.
namespace MemberOrder {

template <class Members> void AddMembers(Members& list, const Members& all) {
    const auto before = std::ssize(list);
    std::ranges::copy_if(all, std::back_inserter(list), [](const auto& member) { return member->IsValidMember(); });
    std::stable_sort(list.begin() + before, list.end(),
                     [](const auto& a, const auto& b) { return a->TotalLevel() > b->TotalLevel(); });
}

}  // namespace MemberOrder
