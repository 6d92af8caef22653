#pragma once

#include <map>
#include <vector>

#include "puzzle/obstacles/ObstacleController.h"

class RCReceiverBlock;
class RCSenderBlock;

// The remote controls of a stage. Senders and receivers with the same number are a pair: a hit on any of its senders
// charges all of them by one step, and at the third step every receiver fires along its line.
class RCBlockController : public ObstacleController {
public:
    static constexpr int MAX_HIT_COUNT = 3;

    void Clear() override { _pairs.clear(); }
    bool CheckStable() const override { return !HasShootingRCBlock(); }

    void AddRCBlock(RCSenderBlock& sender);
    void AddRCBlock(RCReceiverBlock& receiver);

    void Charge(int pairNumber, int count, const RCSenderBlock& attacked);  // nothing while the pair is still charging
    bool HasShootingRCBlock() const;

private:
    struct Pair {
        bool HasChargingSendersOrReceivers() const;

        std::vector<Ref<RCSenderBlock>> senders;
        std::vector<Ref<RCReceiverBlock>> receivers;
    };

    std::map<int, Pair> _pairs;
};
