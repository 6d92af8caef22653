/*
 * Works on the entries that a Record has gathered: name, untyped address and type. The helpers
 * compare the type before they touch the value, and the operations build JSON, a map or
 * tab-separated lines from them. Parsing goes the other way and writes through the same addresses,
 * straight into the described record.
 */
#include "core/json/JsonParseObject.h"

#include <stdexcept>

#include "engine/values/FieldsJson.h"
#include "engine/values/Text.h"

namespace {

using RecordField = JsonParseObject::Record::Entry;

// The cast is unchecked, so the caller must have asked Holds or HoldsInt first.
template <class T> T& ValueOf(const RecordField& field) { return *static_cast<T*>(field.value); }
// Compares the addresses of type descriptions, so only exactly this type matches.
template <class T> bool Holds(const RecordField& field) { return field.type == &FieldTypeOf<T>::TYPE; }

// An enumeration is read and written through an int, which is only possible at the same size; a
// smaller one would have its neighbours overwritten.
bool HoldsInt(const RecordField& field) {
    return Holds<int>(field) || (field.type->kind == FieldType::EKind::ENUMERATION && field.type->size == sizeof(int));
}

// An optional text without a value counts as an empty text; none means that the field is of
// another type.
std::optional<std::string> TextIn(const RecordField& field) {
    if (Holds<std::string>(field)) return ValueOf<std::string>(field);
    if (Holds<std::optional<std::string>>(field)) return ValueOf<std::optional<std::string>>(field).value_or("");
    return std::nullopt;
}

// None for a field that isn't plain.
Json PlainValue(const RecordField& field) {
    if (Holds<bool>(field)) return ValueOf<bool>(field);
    if (HoldsInt(field)) return ValueOf<int>(field);
    if (Holds<float>(field)) return ValueOf<float>(field);
    const auto text = TextIn(field);
    return text ? Json(*text) : Json();
}

std::string CellOf(const RecordField& field) {
    // Flags are plain too, so they have to be caught before PlainValue to get the wording of
    // Text::From.
    if (Holds<bool>(field)) return Text::From(ValueOf<bool>(field));
    if (const Json plain = PlainValue(field)) return plain.AsText();
    const Json other = WriteJson(field.value, *field.type, EEmptyTexts::WRITTEN);
    // A text goes in without quotes, while lists and objects become JSON without indentation, so
    // that the record keeps to one line.
    return !other || other.IsText() ? other.AsText() : other.WriteCompact();
}

template <class T> void SetParsed(const RecordField& field, std::optional<T> value) {
    // Thrown before the assignment, so the field with the unreadable cell keeps its old value.
    if (!value) throw std::runtime_error(std::string("The cell of ") + field.name + " is unreadable");
    ValueOf<T>(field) = *value;
}

}  // namespace

Json JsonParseObject::EncodeToJsonClass(const Record& record) {
    Json object = Json::Object();
    for (const auto& field : record.entries)
        if (const Json value = PlainValue(field)) object.Set(field.name, value);
    return object;
}

OrderedMap<std::string, std::string> JsonParseObject::EncodeToDictionary(const Record& record) {
    OrderedMap<std::string, std::string> texts;
    // Every field gets a key, so an empty text can't be told from a number here.
    for (const auto& field : record.entries) texts.Set(field.name, TextIn(field).value_or(""));
    return texts;
}

// Both lines grow in the same step, which keeps the columns aligned: an id of 7 and a name of "a"
// give "id\tname\t" above "7\ta\t".
std::string JsonParseObject::ToStringTab(const Record& record) {
    std::string names, values;
    for (const auto& field : record.entries) {
        names += std::string(field.name) + '\t';
        values += CellOf(field) + '\t';
    }
    return names + '\n' + values + '\n';
}

void JsonParseObject::ParseFromTsv(std::span<const std::string> lines, const Record& record) {
    if (lines.size() < 2) throw std::runtime_error("A line of names and one of values are needed");
    // Lines after the second are ignored, and so are values beyond the last name.
    const auto names = Text::Split(lines[0], '\t'), values = Text::Split(lines[1], '\t');
    if (values.size() < names.size()) throw std::runtime_error("There are fewer values than names");
    // Cells are found by name, so the columns may stand in another order than the fields, and
    // those without a field are passed over. Up to here the record is untouched.
    OrderedMap<std::string, std::string> cells;
    for (std::size_t i = 0; i < names.size(); ++i)
        if (!cells.Add(names[i], values[i])) throw std::runtime_error("Two cells are named " + names[i]);

    for (const auto& field : record.entries) {
        const std::string* cell = cells.Find(field.name);
        // Holds for fields that aren't plain as well: they need a cell although it isn't read.
        if (!cell) throw std::runtime_error(std::string("No cell is named ") + field.name);
        if (Holds<bool>(field)) SetParsed(field, Text::ParseBool(*cell));
        else if (HoldsInt(field)) SetParsed(field, Text::ParseInt(*cell));
        else if (Holds<float>(field)) SetParsed(field, Text::ParseFloat(*cell));
        else if (Holds<std::string>(field)) ValueOf<std::string>(field) = *cell;
        else if (Holds<std::optional<std::string>>(field)) ValueOf<std::optional<std::string>>(field) = *cell;
    }
}
