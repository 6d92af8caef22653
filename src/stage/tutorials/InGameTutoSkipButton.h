#pragma once

#include "core/QORBehaviour.h"

// Ends a tutorial for a player who knows all that.
class InGameTutoSkipButton : public QORBehaviour {
public:
    void Init();
    void Leave();  // deaf at once

    void OnButtonEvent(Button& button) override;

private:
    static constexpr float FADE_TIME = 0.3f;  // seconds
    static constexpr float DEAF_TIME = 0.5f;  // against a tap that was meant for something else

    bool _isActive = false;
};
