#pragma once

#include <vector>

#include "core/ExtensionMethod.h"
#include "engine/values/Json.h"
#include "engine/values/Text.h"

// Plain lists as JSON arrays of texts, and back.
namespace PTExtension {

template <class T> Json ToJSONArray(const std::vector<T>& list) {
    Json array = Json::Array();
    for (const T& item : list) array.Add(Text::Value(item).ToText());
    return array;
}

// Throws std::runtime_error for an item that isn't a T.
template <class T> std::vector<T> ToList(const Json& array) {
    std::vector<T> list;
    for (const Json item : array.Items()) list.push_back(ExtensionMethod::Convert<T>(item.View()));
    return list;
}

}  // namespace PTExtension
