/*
 * Keeps each flag as one bit, so a single argument can carry several: after Add(5), Remove(4)
 * leaves 1.
 */
#pragma once

#include <cstdint>

// Up to 32 flags in one value.
class Flags {
public:
    explicit Flags(uint32_t value = 0) : _data(value) {}

    void Reset(uint32_t value = 0) { _data = value; }
    void Clear() { _data = 0; }
    void Add(uint32_t flags) { _data |= flags; }
    void Remove(uint32_t flags) { _data &= ~flags; }
    // With only 1 held, Has(3) is false; Has(0) is true for any value.
    bool Has(uint32_t flags) const { return (_data & flags) == flags; }  // all of them
    bool IsEmpty() const { return _data == 0; }
    uint32_t Value() const { return _data; }

private:
    uint32_t _data;
};
