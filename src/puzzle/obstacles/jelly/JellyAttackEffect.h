#pragma once

#include <functional>
#include <string>

#include "core/QORBehaviour.h"

class Skeleton;

// A moving jelly in one cell: one that spreads, arrives, bursts or shakes.
class JellyAttackEffect : public QORBehaviour {
public:
    using Callback = std::function<void()>;

    // The two halves of a spread: in the jelly's cell and in the one that it takes.
    void DisplayCreatingAnimation(int source, int destination, int type, Callback onComplete);
    void DisplayMoveAnimation(int source, int destination, Callback onComplete);
    int Index() const { return _index; }  // the cell of its last spread

    void DisplayAnimation(const std::string& label, Callback onComplete);  // where it stands
    void Clear();

    void Describe(Fields& field) override;

private:
    static std::string GetDirectionValue(int source, int destination);
    Routine Co_DisplayAfterFewFrame(int index, std::string label, Callback onComplete);

    Ref<Skeleton> _skeleton;
    int _index = -1;
};
