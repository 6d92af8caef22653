#pragma once

// The keyboard that a phone slides over the game. This machine has a real one, so nothing is ever covered.
namespace ScreenKeyboard {

bool IsVisible();
float GetKeyboardHeight();  // pixels that it covers, from the bottom
float GetDecorHeight();     // pixels of the system's own input line above it

void Pretend(float keyboardHeight, float decorHeight);  // for tests, until the engine is reset

}  // namespace ScreenKeyboard
