#pragma once

#include <memory>
#include <vector>

#include "core/routines/DelayedCall.h"
#include "engine/objects/Object.h"

class Block;

// A chain of special blocks that set each other off.
class ComboMatchInfo : public std::enable_shared_from_this<ComboMatchInfo> {
public:
    ComboMatchInfo(int id, bool checkLastComboRequired) : _id(id), _checkLastCombo(checkLastComboRequired) {}

    int Id() const { return _id; }
    void AddBlock(const Ref<Block>& block);
    bool HasBlock(const Ref<Block>& block) const;

    void AddDisplayedIndex(int cell);  // a combo was shown there, which puts off the end
    int GetLastComboCount() const { return int(_displayed.size()); }
    void CheckLastCombo(float seconds);  // ends it then, unless it is put off

    static constexpr float LAST_COMBO_CHECK_TIME = 0.2f;  // seconds

private:
    void OnLastCombo();

    int _id;
    std::vector<Ref<Block>> _targetBlocks;
    std::vector<int> _displayed;  // cells; there is a combo for each
    bool _checkLastCombo;         // the chain of a robot cleaner ends with its bomb instead
    DelayedCallObject _lastComboChecker;
};
