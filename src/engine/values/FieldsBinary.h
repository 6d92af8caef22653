#pragma once

#include "engine/values/Fields.h"

// The quick form for caches: all fields but those marked NOT_CACHED, in order. Records that were shared are shared
// again after reading. The names of the fields are in it, once for each type.
std::string WriteBytes(void* value, const FieldType& type);
bool ReadBytes(std::string_view bytes, void* value, const FieldType& type);

// Of a value that is copied as it lies in memory; 0 for the others, and for flags and dates.
size_t CountOfPlainBytes(const FieldType& type);

template <class T> std::string ToBytes(const T& value) {
    return WriteBytes(const_cast<T*>(&value), FieldTypeOf<T>::TYPE);  // a field list doesn't know const
}

// False when the bytes are damaged or were written for another list of fields; the value is then half filled.
template <class T> [[nodiscard]] bool FromBytes(std::string_view bytes, T& value) {
    return ReadBytes(bytes, &value, FieldTypeOf<T>::TYPE);
}
