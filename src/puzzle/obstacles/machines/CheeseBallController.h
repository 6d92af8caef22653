#pragma once

// The cheese-ball machines of a stage and their balls.
// Not built: cheese balls
class CheeseBallController {
public:
    void Init() {}
    void Clear() {}
    bool IsIndexOnCreatingList(int /*cell*/) const { return false; }
};
