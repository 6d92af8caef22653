#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "data/statics/Setting.h"
#include "ui/popup/QorPopup.h"

class Button;
class Label;
class LanguageSelectItem;
class RectTransform;

// Lets the player choose the language of the game. Another one than theirs is downloaded where the device lacks it, and
// the game starts again at its title. When a download fails they are told, and keep their language.
class PopupSelectLanguage : public QorPopup {
public:
    enum class ELoadingCallback { NONE, SUCCESS, DISK_FULL, NETWORK_CONNECTION_ERROR };

    // Languages go by their English names: "Korean".
    static std::string GetSavedUserLanguage();
    static void SaveSelectedUserLanguage(int deviceLanguage);

    void OnTouchItem(std::string_view language) { SelectItem(language); }
    void SelectItem(std::string_view language);
    void UnselectAllItem();
    std::string SelectedItem() const;  // "English" while none is marked

    Routine Co_InitializeLanguage(std::function<void(bool isInstalled)> callback);  // the selected one
    static Routine LoadLocaleFromRemote(std::function<void(ELoadingCallback)> callback, std::string address);

    void Describe(Fields& field) override;
    void OnButtonEvent(Button& button) override;
    void OnAndroidBackbutton() override;

protected:
    void PrevOpen() override;

private:
    void HideIfSwitchedOff(Setting<int> setting, std::string_view language);
    void Confirm();

    static constexpr Vector2 CELL_SIZE{200, 50};
    static constexpr int COLUMNS = 3;

    Ref<Button> BTN_close, BTN_confirm;
    Ref<Label> TXT_title, TXT_confirm;
    Ref<RectTransform> RT_grid;
    std::vector<Ref<LanguageSelectItem>> languageItems;
    bool _isInstalling = false;
};
