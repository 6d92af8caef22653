#pragma once

#include <functional>
#include <vector>

#include "core/QORBehaviour.h"
#include "puzzle/obstacles/hidden/HiddenObjInfo.h"

class BlockAnimator;

// Wendel, frozen in under the ice. When he is found he jumps for joy, and then to the goal panel.
class HiddenWendelObject : public QORBehaviour {
public:
    void Init(const HiddenObjInfo& info);
    void Clear();

    int Type() const { return _info.type; }
    std::vector<int> GetOccupiedIndice() const { return _info.GetOccupiedIndice(); }
    bool OccupyAt(int cell) const;

    void Catch(std::function<void()> onSettled);

    void Describe(Fields& field) override;

private:
    static constexpr float JOY_TIME = 1, SETTLE_TIME = 1;  // seconds

    Routine Co_Catch(std::function<void()> onSettled);
    void OnMovedToUI();
    void SetSortingLayer(std::string_view layer);

    Ref<BlockAnimator> _animator;        // on the board
    Ref<BlockAnimator> _settleAnimator;  // on the goal panel
    HiddenObjInfo _info;
    bool _isRemoving = false;
};
