#pragma once

#include "core/QORBehaviour.h"
#include "engine/objects/ComponentClasses.h"

// A shield over one cell.
// Not built: high_level
class ZarUzuziDhield : public QORBehaviour {
public:
    int Index() const { return -1; }
    void Clear() {}
};

COMPONENT(ZarUzuziDhield);
