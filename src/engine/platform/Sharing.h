#pragma once

#include <functional>
#include <string>

// Hands a text or a picture to another app. Here there is none that takes it.
namespace Sharing {

void Share(std::string text, std::string picturePath, std::function<void(bool shared)> done);

}  // namespace Sharing
