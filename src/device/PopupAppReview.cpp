#include "device/PopupAppReview.h"

#include "device/AppReview.h"
#include "engine/interface/Button.h"
#include "engine/objects/ComponentClasses.h"

[[maybe_unused]] static const bool isPopupAppReviewKnown = ComponentClasses::Add<PopupAppReview>("PopupAppReview");

void PopupAppReview::Describe(Fields& field) {
    QorPopup::Describe(field);
    field("BTN_yes", BTN_yes);
}

void PopupAppReview::OnButtonEvent(Button& button) { BTN_yes == &button ? OnYes() : OnLater(); }

void PopupAppReview::OnYes() {
    AppReview::OpenMarket();
    AppReview::SendToServerWithEnd([self = Ref(this)](bool) {
        if (self) self->Exit();
    });
}
