/*
 * Turns an X11 key press into SDL's key code, the held modifiers and the text it writes. Other
 * events, and presses with Alt or Super, give an empty key.
 */
#include "engine/platform/SystemKey.h"

#include <SDL_syswm.h>
#include <X11/Xutil.h>
#include <X11/keysym.h>

#include <cctype>

static SDL_Keycode CodeOf(KeySym key) {
    switch (key) {
        case XK_Return: return SDLK_RETURN;
        case XK_KP_Enter: return SDLK_KP_ENTER;
        case XK_BackSpace: return SDLK_BACKSPACE;
        case XK_Delete: return SDLK_DELETE;
        case XK_Insert: return SDLK_INSERT;
        case XK_Left: return SDLK_LEFT;
        case XK_Right: return SDLK_RIGHT;
        case XK_Home: return SDLK_HOME;
        case XK_End: return SDLK_END;
        // X11 names Latin letters by their ASCII codes, and SDL's codes use the small ones: Shift
        // and A arrive as 0x41 and become 0x61, while the text stays "A".
        default: return key < 0x80 ? std::tolower(int(key)) : SDLK_UNKNOWN;
    }
}

SystemKey SystemKey::Of(const SDL_SysWMEvent& event) {
    if (event.msg->subsystem != SDL_SYSWM_X11 || event.msg->msg.x11.event.type != KeyPress) return {};
    // XLookupString wants an event it may write to, and this one is const.
    XKeyEvent press = event.msg->msg.x11.event.xkey;
    char letter = 0;
    KeySym name = 0;
    const int count = XLookupString(&press, &letter, 1, &name, nullptr);
    SystemKey key{CodeOf(name), KMOD_NONE, {}};
    if (press.state & ShiftMask) key.held |= KMOD_LSHIFT;
    if (press.state & ControlMask) key.held |= KMOD_LCTRL;
    if (press.state & (Mod1Mask | Mod4Mask)) return {};  // the desktop's own
    if (count == 1 && std::isprint(static_cast<unsigned char>(letter)) && !(key.held & KMOD_CTRL)) key.text = letter;
    return key;
}
