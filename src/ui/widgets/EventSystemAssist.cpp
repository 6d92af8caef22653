#include "ui/widgets/EventSystemAssist.h"

#include "engine/Log.h"
#include "engine/interface/Pointer.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/platform/Device.h"
#include "engine/values/Text.h"

COMPONENT(EventSystemAssist);

void EventSystemAssist::Awake() { Pointers::dragThreshold = float(CalcPixelDragThreshold()); }

int EventSystemAssist::CalcPixelDragThreshold() {
    constexpr float CENTIMETRES = 0.5f, CENTIMETRES_PER_INCH = 2.54f;
    const float threshold = Device::DotsPerInch() * CENTIMETRES / CENTIMETRES_PER_INCH;
    Log::Info("dragThreshold: " + Text::From(threshold));
    return int(threshold);
}
