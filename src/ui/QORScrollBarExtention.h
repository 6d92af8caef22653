#pragma once

#include "core/QORBehaviour.h"

class CanvasGroup;

// A scroll bar that shows while its list moves.
class QORScrollBarExtention : public QORBehaviour {
public:
    void Show();  // for a moment; the list calls it in every frame in which it moves
    void Describe(Fields& field) override;

protected:
    void Awake() override;
    void Update() override;

private:
    static constexpr float ALPHA_PER_FRAME = 0.1f;

    Ref<CanvasGroup> _canvasGroup;
    float _showTime = 0.1f;  // seconds
    float _currentShowTime = 0;
    bool _animated = false;
};
