#pragma once

// The popcorn machines of a stage and their popcorn.
// Not built: popcorn
class PopcornController {
public:
    void Init() {}
    void Clear() {}
};
