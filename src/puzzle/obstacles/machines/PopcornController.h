#pragma once

// The popcorn machines of a stage and their popcorn.
class PopcornController {
public:
    void Init() {}
    void Clear() {}
};
