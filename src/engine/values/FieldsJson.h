#pragma once

#include "engine/values/Fields.h"

// Records from JSON and back, by their list of fields.
//
//   StageRow row;
//   FromJson(json, row);
//   Json again = ToJson(row);
//
// Reading sets the fields whose keys the object has and leaves the others alone. A list is replaced, a map keeps
// what the object doesn't name, and a shared record becomes a new one, so whoever holds the old one keeps it unchanged.
// A record with a public DecodeFromCustomData(const Json&) or EncodeToCustomData(Json&) has it called after its fields.
enum class EEmptyTexts {
    WRITTEN,
    LEFT_OUT,  // also "null" and "none", as player records are written
};

void ReadJson(const Json& json, void* value, const FieldType& type);
Json WriteJson(void* value, const FieldType& type, EEmptyTexts emptyTexts);

template <class T> void FromJson(const Json& json, T& value) { ReadJson(json, &value, FieldTypeOf<T>::TYPE); }

template <class T> Json ToJson(const T& value, EEmptyTexts emptyTexts = EEmptyTexts::WRITTEN) {
    return WriteJson(const_cast<T*>(&value), FieldTypeOf<T>::TYPE, emptyTexts);  // a field list doesn't know const
}
