#pragma once

#include <string>

#include "engine/objects/Object.h"

class Image;

namespace ExtensionMethod {

// Shows a picture from the network as soon as it is there; of several asked for, the last one.
void SetUrlImage(Ref<Image> image, const std::string& address, bool showsDefault = true, int downloadLimit = 0,
                 bool isMasked = true);

// For an image that shows something else now: the picture that it still waits for is not shown.
void ForgetUrlImage(Ref<Image> image);

}  // namespace ExtensionMethod
