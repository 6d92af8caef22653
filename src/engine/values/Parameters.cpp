/*
 * Stores values by key in a table that copies of a Parameters share. Without a table lookups find
 * nothing, and Set makes one when it is needed. A copy taken before that first Set therefore
 * doesn't see what it stores.
 */
#include "engine/values/Parameters.h"

#include "engine/values/OrderedMap.h"

bool ParameterKey::operator==(const ParameterKey& other) const {
    // A text never equals a member: one _enumeration is null and the other isn't. Two texts have
    // both null.
    if (!_enumeration || !other._enumeration) return _enumeration == other._enumeration && _text == other._text;
    return _member == other._member && *_enumeration == *other._enumeration;
}

std::size_t ParameterKey::Hash() const {
    if (_enumeration) return _enumeration->hash_code() + static_cast<std::size_t>(_member);
    return std::hash<std::string>()(_text);
}

template <> struct std::hash<ParameterKey> {
    std::size_t operator()(const ParameterKey& key) const { return key.Hash(); }
};

struct Parameters::Table {
    OrderedMap<ParameterKey, std::any> values;
};

Parameters::Parameters(std::initializer_list<std::pair<ParameterKey, std::any>> values)
    : _table(std::make_shared<Table>()) {
    for (const auto& [key, value] : values) Set(key, value);
}

int Parameters::Count() const { return _table ? _table->values.Count() : 0; }

const std::any* Parameters::Find(const ParameterKey& key) const { return _table ? _table->values.Find(key) : nullptr; }

void Parameters::Set(const ParameterKey& key, std::any value) {
    // Literals and views become std::string, so Get<std::string> finds them and no pointer to the
    // caller's characters is kept.
    if (const auto* text = std::any_cast<const char*>(&value)) value = std::string(*text ? *text : "");
    else if (const auto* view = std::any_cast<std::string_view>(&value)) value = std::string(*view);
    if (!_table) _table = std::make_shared<Table>();
    _table->values.Set(key, std::move(value));
}

bool Parameters::Remove(const ParameterKey& key) { return _table && _table->values.Remove(key); }

// The emptied table stays shared, so copies lose their values too.
void Parameters::Clear() {
    if (_table) _table->values.Clear();
}
