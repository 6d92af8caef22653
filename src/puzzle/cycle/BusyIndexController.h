#pragma once

#include <vector>

// What an obstacle plays while its cell is busy.
enum class EBlockBusyBy : int {
    UNDEFINED,
    CREATE_CHEESE_BALL,
    EXPLODE_DELIVERY_BOX,
    UPDATE_CUPCAKE_COVER,
    UPDATE_BOOK_COVER,
    CREATE_BOOK_PAPER,
    USE_AX_ITEM,
    CREATE_ICE_BLOCK_CHILD,
};

// The cells on which an obstacle is at work: no block may leave or enter them.
class BusyIndexController {
public:
    void SetAsBusy(int cell, bool busy, EBlockBusyBy reason);  // one release ends all marks of the cell
    void ReleaseBusy(int cell);
    void Clear() { _busyIndice.clear(); }

    bool IsBusy(int cell) const;
    bool HasBusyIndex() const { return !_busyIndice.empty(); }

private:
    struct Mark {
        int cell;
        EBlockBusyBy reason;
    };
    std::vector<Mark> _busyIndice;
};
