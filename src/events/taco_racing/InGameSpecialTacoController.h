#pragma once

#include "stage/events/InGameEventController.h"

// Lets some matches of four leave a taco in place of plain stripes. The race counts them.
class InGameSpecialTacoController : public InGameEventController {
public:
    void Init() override;

    bool IsCreatable(int blockType) const override;  // draws anew at every call; both types have the same chance

private:
    float _ratio = 0;
};
