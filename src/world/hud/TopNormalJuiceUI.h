#pragma once

#include "world/hud/TopCounterUI.h"

// The player's stars at the top of the world map.
class TopNormalJuiceUI : public TopCounterUI {
public:
    struct MessageUpdateCount {
        int Count = 0;
        bool isPlayAnim = false;
    };

    void Describe(Fields& field) override;

protected:
    void Start() override;

private:
    static constexpr float MARGINS = 100;

    void SetJuiceCount();
    void SetJuiceCount(const MessageUpdateCount& message);

    Ref<QORBitmapFont> _txtJuiceCount;
    Ref<RectTransform> _parent;
};
