/*
 * Keeps the two heights that Pretend sets, both zero until then; visibility follows from the
 * keyboard's height alone, so a decor height by itself doesn't count.
 */
#include "engine/platform/ScreenKeyboard.h"

#include "engine/Single.h"

namespace {

struct CoveredByKeyboard {
    float keyboard = 0, decor = 0;
};

}  // namespace

bool ScreenKeyboard::IsVisible() { return GetKeyboardHeight() > 0; }
float ScreenKeyboard::GetKeyboardHeight() { return Single<CoveredByKeyboard>().keyboard; }
float ScreenKeyboard::GetDecorHeight() { return Single<CoveredByKeyboard>().decor; }

void ScreenKeyboard::Pretend(float keyboardHeight, float decorHeight) {
    Single<CoveredByKeyboard>() = {keyboardHeight, decorHeight};
}
