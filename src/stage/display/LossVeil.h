#pragma once

#include "engine/objects/Component.h"

struct MessageOpenedPopup;

// Keeps a lost stage as dark as behind a popup until the player goes on or leaves. The popups that follow each other
// then bring no veil of their own, or the board would light up between them.
class LossVeil : public Component {
public:
    static void Set(bool isOn);

protected:
    void Awake() override;

private:
    void TakeVeilOff(const MessageOpenedPopup& opened) const;

    bool _isOn = false;
};
