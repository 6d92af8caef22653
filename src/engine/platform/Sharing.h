#pragma once

#include <functional>
#include <string>

// Hands a text or a picture to another app. Here there is none that takes it.
namespace Sharing {

void Share(std::string text, std::string picturePath, std::function<void(bool shared)> done);

struct Sheet {
    std::string body, subject, mimeType, chooserTitle;
};
void ShowSheet(const Sheet& sheet);                             // lets the player choose the app
void SetSheetViewer(std::function<void(const Sheet&)> viewer);  // shows it in the system's place

}  // namespace Sharing
