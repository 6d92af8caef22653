#pragma once

#include <functional>
#include <string>

#include "engine/Log.h"
#include "engine/MainThread.h"

// A message with one button.
namespace SimplePopup {

inline void Alert(const std::string& text, std::function<void()> onClosed = {}) {
    Log::Warning(text);
    if (onClosed) MainThread::Post(std::move(onClosed));
}

}
