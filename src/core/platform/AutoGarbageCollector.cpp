/*
 * Compares the used memory with the device's limit on every 30th frame, and warns once per
 * crossing.
 */
#include "core/platform/AutoGarbageCollector.h"

#include "core/platform/QORCommon.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/platform/Device.h"
#include "engine/values/Text.h"

COMPONENT(AutoGarbageCollector);

void AutoGarbageCollector::Update() {
    if (Time::frame % FRAMES_BETWEEN_LOOKS != 0) return;
    const std::int64_t limit = QORCommon::GcLimit(), used = Device::UsedMemory();
    // A limit of 0 is none. Falling back to the limit or below lets the next rise warn again.
    const bool wasAbove = std::exchange(_isAbove, limit > 0 && used > limit);
    if (_isAbove && !wasAbove) Log::Warning(Text::Format("{0:N0} bytes in use, and the limit is {1:N0}", used, limit));
}
