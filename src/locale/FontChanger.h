#pragma once

#include <string>
#include <string_view>

#include "core/QORBehaviour.h"
#include "engine/drawing/Font.h"

class Bundle;

// Gives all texts below its object the fonts of the player's language, now and whenever that changes. A text names the
// font it was designed in, "Title" or "Contents"; fonts are kept by that name, without regard to letter case.
class FontChanger : public QORBehaviour {
public:
    // Published as a text when fonts and texts change.
    static constexpr const char* CHANGE_FONTS = "CHANGE_FONTS";

    static void SetFont(std::string_view key, Ref<Font> font);
    static Ref<Font> GetFont(std::string_view key);  // null for an unknown one
    static void ChangeAllFonts();

    // The fonts of most languages come from a bundle, which stays open as long as the language is in use.
    static void SetFontAssetBundle(Owned<Bundle> bundle);
    static void UnloadFontAssetBundle(bool unloadsLoadedObjects);

    void ChangeFonts();

protected:
    void Awake() override;
};
