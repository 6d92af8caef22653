#pragma once

#include "core/QORBehaviour.h"

// A shield over one cell.
class ZarUzuziDhield : public QORBehaviour {
public:
    int Index() const { return -1; }
    void Clear() {}
};
