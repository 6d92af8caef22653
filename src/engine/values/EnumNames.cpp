/*
 * Searches the rows from the first on, by value, exact name or loose name; no match gives an empty
 * result.
 */
#include "engine/values/EnumNames.h"

#include "engine/values/Text.h"

std::string_view EnumNames::NameOf(std::int64_t value) const {
    for (const EnumName& row : *this)
        if (row.value == value) return row.name;
    return {};
}

const EnumName* EnumNames::Find(std::string_view name) const {
    // Numbers between the members can have the name "", which must not be found.
    for (const EnumName& row : *this)
        if (row.name == name && !name.empty()) return &row;
    return nullptr;
}

const EnumName* EnumNames::FindLoosely(std::string_view name) const {
    name = Text::Trim(name);
    if (name.empty()) return nullptr;
    const EnumName* found = nullptr;
    for (const EnumName& row : *this)  // of names that differ in case only, the smallest value counts
        if (Text::EqualsIgnoringCase(row.name, name) && (!found || row.value < found->value)) found = &row;
    return found;
}
