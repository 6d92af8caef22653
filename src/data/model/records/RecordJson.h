#pragma once

#include "engine/values/FieldsJson.h"

// The player's records are structures with a list of their fields and no more. What a reply names is read, the rest
// stays as it is; so a part of a record changes just that:
//
//   DecodeFromJson(*model.user_attr, Json::Object().Set("heart", 4));
//
// The game server gets all values as texts, and no empty ones.
namespace ServerDatas {

template <class T> void DecodeFromJson(T& record, const Json& json) { FromJson(json, record); }
template <class T> Json EncodeAsJson(const T& record) { return ToJson(record, EEmptyTexts::LEFT_OUT); }

}  // namespace ServerDatas
