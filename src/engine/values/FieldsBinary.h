#pragma once

#include "engine/values/Fields.h"

// The quick form for caches: all fields but those marked NOT_CACHED, in order. Records that were shared are shared
// again after reading. The names of the fields are in it, once for each type, so that an update reads what the version
// before has written: a field that is new keeps its usual value. The others stay, in their order.
std::string WriteBytes(void* value, const FieldType& type);
bool ReadBytes(std::string_view bytes, void* value, const FieldType& type);

// Of a value that is copied as it lies in memory; 0 for the others, and for flags and dates.
size_t CountOfPlainBytes(const FieldType& type);

template <class T> std::string ToBytes(const T& value) {
    return WriteBytes(const_cast<T*>(&value), FieldTypeOf<T>::TYPE);  // a field list doesn't know const
}

// False when the bytes are damaged or have a field that the type lacks; the value is then half filled.
template <class T> [[nodiscard]] bool FromBytes(std::string_view bytes, T& value) {
    return ReadBytes(bytes, &value, FieldTypeOf<T>::TYPE);
}
