#pragma once

#include "engine/SingleValue.h"
#include "ui/rewards/CounterMessages.h"
#include "world/hud/TopCounterUI.h"

// The player's cash at the top of the world map. A tap opens the shop.
class TopCoinUI : public TopCounterUI {
public:
    using MessageUpdateCount = MessageUpdateCashCount;
    struct MessageEventBanner {  // the balloon of a running sale
        bool bShow = false;
        std::string msg = {};
        std::string eventStart = {};  // "start", "end", or "" when the event is as it was
    };
    struct MessageNewOffer {
        bool hasNewOffer = false;
    };

    static inline SingleValue<bool> skipRewardSfx{false};  // the sound of a reward was played already

    void OnClick();

    void OnButtonEvent(Button&) override { OnClick(); }
    void Describe(Fields& field) override;

protected:
    void Awake() override;
    void Start() override;

private:
    static constexpr float MIN_WIDTH = 180, MARGINS = 140;

    void SetCoinCount();
    void SetCoinCount(const MessageUpdateCount& message);
    void Show(int count, bool sounds);
    void SetNewOfferIcon(const MessageNewOffer& message);
    void SetNewSign();
    Routine Co_WatchNewSign();

    Ref<QORBitmapFont> _txtCoinCount;
    Ref<RectTransform> _parent;
    Ref<Animator> _newOfferAnim;
    int _coinCount = 0;
    bool _newOfferVisible = false;
    RoutineHandle _newSignWatch;
};
