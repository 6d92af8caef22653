#pragma once

#include <functional>

#include "core/QORBehaviour.h"

class Image;

// An emblem that a leader can choose.
class TeamEmblumCell : public QORBehaviour {
public:
    using OnClickButtonDelegate = std::function<void(int index)>;
    OnClickButtonDelegate OnDelegate;

    void Init(int index, bool inSelected);
    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

private:
    static constexpr Color SELECTED_COLOR{0.35f, 0.35f, 0.35f, 1};

    Ref<Image> _spr;
    Ref<GameObject> _check;
    int _index = 0;
    bool _isSelected = false;
};
