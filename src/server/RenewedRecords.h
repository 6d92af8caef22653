#pragma once

#include <vector>

#include "server/RequestForm.h"

enum class EServerMethod;
class ServerModel;

// What the answer to a call brings whole. A reply only adds to a set, so those who have left a group would stay in it:
// the set is emptied just before the answer is read. A question changes nothing, and neither does a failure.
class RenewedRecords {
public:
    RenewedRecords() = default;
    RenewedRecords(EServerMethod api, const RequestForm::ParameterList& parameters);  // of all calls in a batch

    void Empty(ServerModel& model) const;

private:
    std::vector<void (*)(ServerModel& model)> _empty;
};
