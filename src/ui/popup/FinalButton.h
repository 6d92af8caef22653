#pragma once

#include <functional>

#include "engine/interface/Button.h"

class QorPopup;

// Stands beside a button that spends (a heart, too), leaves, deletes, loses or sends for good. Whoever makes such a
// button declares it, and what it does has no other way in than the player's press:
//
//     FinalButton::Declare(*BTN_buy, [this] { Buy(); });
//
// Its popup's OnButtonEvent hears of the press first and must not close the popup, or the action does nothing.
//
// A second quick tap was meant for what the player saw before. So near the last tap it counts only once its popup, or
// the popup's new page, has been there long enough to be read. A panel that is no popup declares its button each time
// it opens. It is never the green one, which is safe to press.
class FinalButton : public Component, public IClickJudge {
public:
    static constexpr double SECONDS_TO_READ = 0.8;

    static void Declare(Button& button, std::function<void()> action);

    bool Counts(const PointerEvent& click) const override;

    // Whether a careful player would press what is at this point of the window now.
    static bool IsReadAt(Vector2 point);

private:
    Ref<QorPopup> Popup() const;
    bool IsRead() const;
    bool IsNear(const PointerEvent& click) const;

    std::function<void()> _action;
    double _declaredAt = 0;  // real seconds
};
