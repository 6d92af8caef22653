#pragma once

#include <functional>

#include "data/model/QorServerModel.h"
#include "engine/values/Fields.h"

// Lets the player's state take a key of the replies. The source file of a record has one for each key that brings it,
// named like the key:
//
//   static const ReplyKey STAGE_INFO("stage_info", &QorServerModel::stage_info);
//
// From then on it is read, reset and kept in the cache with all others.
class ReplyKey {
public:
    template <class T>
    ReplyKey(const char* key, T QorServerModel::*value)
        : ReplyKey(key, [key, value](QorServerModel& model, Fields& field) { field(key, model.*value); }) {}

private:
    using Describe = std::function<void(QorServerModel& model, Fields& field)>;
    ReplyKey(const char* key, Describe describe);
};
