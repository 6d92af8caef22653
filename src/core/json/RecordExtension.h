#pragma once

#include <string>

#include "engine/values/Fields.h"
#include "engine/values/Json.h"

// Small flat records, such as the entries of a cache: only their flags, ints, floats, doubles, texts and enumerations
// take part, each as the member of its name. FromJson and ToJson know every kind of field.
namespace RecordExtension {

// What the object lacks becomes 0, false or "", and doubles stay as they are. False, and a line in the log, for none.
// A GameService::BaseEntity then parses the object itself.
template <class T> bool DecodeTo(const Json& json, T& record);
template <class T> Json EncodeToJsonClass(const T& record);

// All fields, for the log: the name of the type and a line for each, or two lines for a table.
template <class T> std::string Obj2String(const T& record);
template <class T> std::string ToStringTab(const T& record);

// The same by the record's list of fields.
bool Decode(const Json& json, void* record, const FieldType& type);
Json Encode(void* record, const FieldType& type);
std::string ToLines(void* record, const FieldType& type, const std::type_info& name);
std::string ToTable(void* record, const FieldType& type);

template <class T> bool DecodeTo(const Json& json, T& record) {
    if (!Decode(json, &record, FieldTypeOf<T>::TYPE)) return false;
    if constexpr (requires { record.Parse(json); }) record.Parse(json);
    return true;
}

// A list of fields doesn't know const.
template <class T> Json EncodeToJsonClass(const T& record) {
    return Encode(const_cast<T*>(&record), FieldTypeOf<T>::TYPE);
}
template <class T> std::string Obj2String(const T& record) {
    return ToLines(const_cast<T*>(&record), FieldTypeOf<T>::TYPE, typeid(T));
}
template <class T> std::string ToStringTab(const T& record) {
    return ToTable(const_cast<T*>(&record), FieldTypeOf<T>::TYPE);
}

}  // namespace RecordExtension
