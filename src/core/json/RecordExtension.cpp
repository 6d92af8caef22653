/*
 * Walks through the fields of a record by its type description and hands each to a small function
 * that reads or writes it. Decoding and encoding pick the fields by kind, while the two log forms
 * take all of them. The record comes as an untyped pointer, so the description passed with it must
 * be that of its real type.
 */
#include "core/json/RecordExtension.h"

#include <functional>

#include "engine/Log.h"
#include "engine/values/FieldsJson.h"
#include "engine/values/Text.h"
#include "engine/values/TypeName.h"

namespace {

using EFieldKind = FieldType::EKind;
using Visit = std::function<void(const char* name, void* value, const FieldType& type)>;

class FieldVisitor final : public Fields {
public:
    explicit FieldVisitor(const Visit& visit) : _visit(visit) {}

private:
    void Field(const char* name, void* value, const FieldType& type, EUse) override { _visit(name, value, type); }

    // Only a reference: the function must outlive the visitor, as it does within VisitFields.
    const Visit& _visit;
};

// Calls visit once for each field that the description reports, before it returns, so lambdas may
// capture locals by reference.
void VisitFields(void* record, const FieldType& type, const Visit& visit) {
    FieldVisitor visitor(visit);
    type.describe(record, visitor);
}

// Enumerations take part only at the size of an int. Doubles are missing here and Encode adds them
// itself, so a double that was encoded isn't restored by Decode.
bool IsReadBack(const FieldType& type) {
    return type.kind == EFieldKind::FLAG || type.kind == EFieldKind::INT || type.kind == EFieldKind::FLOAT ||
           type.kind == EFieldKind::TEXT || (type.kind == EFieldKind::ENUMERATION && type.size == sizeof(int));
}

std::string TextOf(void* value, const FieldType& type) {
    if (type.kind == EFieldKind::FLAG) return Text::From(*static_cast<bool*>(value));
    const Json json = WriteJson(value, type, EEmptyTexts::WRITTEN);
    // Lists and nested records are written without indentation, to fit on one line or in one cell;
    // other values appear as bare text.
    return json.IsArray() || json.IsObject() ? json.WriteCompact() : json.AsText();
}

}  // namespace

bool RecordExtension::Decode(const Json& json, void* record, const FieldType& type) {
    // Tested before the walk, so a record is left as it was when there is no object.
    if (!json.IsObject()) {
        Log::Info("Not JsonClass!!!");
        return false;
    }
    VisitFields(record, type, [&](const char* name, void* value, const FieldType& field) {
        // The record's fields lead, not the object's members: members without a field are ignored,
        // and a missing one is still passed to ReadJson, which resets the field.
        if (IsReadBack(field)) ReadJson(json[name], value, field);
    });
    return true;
}

Json RecordExtension::Encode(void* record, const FieldType& type) {
    Json json = Json::Object();
    VisitFields(record, type, [&](const char* name, void* value, const FieldType& field) {
        if (IsReadBack(field) || field.kind == EFieldKind::DOUBLE)
            json.Set(name, WriteJson(value, field, EEmptyTexts::WRITTEN));
    });
    return json;
}

// An id of 7 gives the line "id:7" below the type's name.
std::string RecordExtension::ToLines(void* record, const FieldType& type, const std::type_info& name) {
    std::string lines = TypeName(name) + "\n";
    VisitFields(record, type, [&](const char* field, void* value, const FieldType& fieldType) {
        lines += Text::Format("{0}:{1}\n", field, TextOf(value, fieldType));
    });
    return lines;
}

// Names and values are gathered in one walk, so the n-th cell of both lines belongs to the same
// field. A tab follows the last cell too.
std::string RecordExtension::ToTable(void* record, const FieldType& type) {
    std::string names, values;
    VisitFields(record, type, [&](const char* name, void* value, const FieldType& field) {
        names += std::string(name) + "\t";
        values += TextOf(value, field) + "\t";
    });
    return names + "\n" + values + "\n";
}
