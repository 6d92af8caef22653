#pragma once

#include <algorithm>

// Steps that the records of a stage share. Their lists are short, and keep the order of the file.
namespace StageLists {

template <class List, class Value> void AddOnce(List& list, const Value& value) {
    if (std::ranges::find(list, value) == list.end()) list.push_back(value);
}

// nullptr when there is none.
template <class List, class Matches> auto* FindFirst(List& list, Matches matches) {
    const auto found = std::ranges::find_if(list, matches);
    return found == list.end() ? nullptr : &*found;
}
template <class List> auto* FindAt(List& records, int cell) {
    return FindFirst(records, [cell](const auto& record) { return record.index == cell; });
}

template <class List, class Matches> void RemoveFirst(List& list, Matches matches) {
    const auto found = std::ranges::find_if(list, matches);
    if (found != list.end()) list.erase(found);
}
template <class List> void RemoveAt(List& records, int cell) {
    RemoveFirst(records, [cell](const auto& record) { return record.index == cell; });
}

}  // namespace StageLists
