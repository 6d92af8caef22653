#pragma once

// The paint buckets of a stage. A bucket that was hit only once closes again after a while.
// Not built: paint
class PaintBucketController {
public:
    void Init() {}
    void Clear() {}
    bool HasWeakBlocks() const { return false; }
    void RecoverWeakBlocks() {}
};
