#pragma once

#include "engine/SingleValue.h"

// An answer of the server that ends the session is told in an alert, and closing that leads to the title or out of the
// game. Nothing begins behind it.
struct LeavingAlert {
    static inline SingleValue<bool> isOpen{false};
};
