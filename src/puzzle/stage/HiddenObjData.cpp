/*
 * Gathers the hidden objects of a stage by type, with one Kind for each. The writing methods reach
 * their entry through Of, which appends a missing one, and Merge rebuilds the whole list through
 * the same path.
 */
#include "puzzle/stage/HiddenObjData.h"

#include <algorithm>
#include <utility>

#include "core/lists/StringHelper.h"
#include "puzzle/stage/StageLists.h"

bool HiddenObjData::HasAutoData() const {
    return std::ranges::any_of(kinds, [](const Kind& kind) { return kind.count > 0; });
}

const HiddenObjData::Kind* HiddenObjData::Find(int type) const {
    return StageLists::FindFirst(kinds, [type](const Kind& kind) { return kind.type == type; });
}

HiddenObjData::Kind& HiddenObjData::Of(int type) {
    const auto known = std::ranges::find(kinds, type, &Kind::type);
    if (known != kinds.end()) return *known;
    kinds.emplace_back().type = type;
    return kinds.back();
}

void HiddenObjData::AddPredefinedObj(const HiddenObjInfo& object) { Of(object.type).predefined.push_back(object); }

void HiddenObjData::AddIndexUnableToPut(int type, int cell) { StageLists::AddOnce(Of(type).unableToPut, cell); }

void HiddenObjData::AddIndiceUnableToPut(int type, std::string_view cells) {
    if (!cells.empty()) Of(type).unableToPut = StringHelper::StringToList(cells, ',').value_or(std::vector<int>());
}

void HiddenObjData::AddAutoObjectSize(int type, int x, int y, int count) {
    auto& sizes = Of(type).sizes;
    // Adds count entries of the same size, so 3 gives three; a negative count becomes 0, since the
    // cast to size_t would make it huge.
    sizes.insert(sizes.end(), size_t(std::max(count, 0)), {x, y});
}

void HiddenObjData::ClearType(int type) {
    Kind& kind = Of(type);
    kind = {type, std::move(kind.predefined), 0, {}, {}};
}

void HiddenObjData::Merge() {
    for (const Kind& read : std::exchange(kinds, {})) {
        Kind& kind = Of(read.type);
        // A later count above 0 wins: 3 then 5 gives 5, 3 then 0 stays 3.
        if (read.count > 0) kind.count = read.count;
        kind.sizes.insert(kind.sizes.end(), read.sizes.begin(), read.sizes.end());
        for (const int cell : read.unableToPut) StageLists::AddOnce(kind.unableToPut, cell);
        // Must stay last: an object goes by its own type, and a new type can grow kinds and leave
        // the reference kind dangling.
        for (const HiddenObjInfo& object : read.predefined) AddPredefinedObj(object);
    }
}
