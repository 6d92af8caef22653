#pragma once

#include <functional>
#include <string>

#include "ui/popup/QorPopup.h"

class Button;
class Image;
class InputField;
class Label;

// Asks under which name a team will know the player, and whether it sees the picture of their linked account.
class PopupTeamUserProfile : public QorPopup {
public:
    // Not called when the player changes their mind.
    using OnChosen = std::function<void(const std::string& nickname, bool showsPicture)>;
    static void Ask(OnChosen onChosen);

    // The popup's answer, unless they change their mind.
    static constexpr const char* PARAM_KEY_NICKNAME = "Nickname";
    static constexpr const char* PARAM_KEY_IS_PUBLIC = "Public";  // a bool: the team sees the picture

    // A picture of the teams' bundle, until the account's own has loaded.
    static void ShowAccountPicture(Ref<Image> image);

    void OnButtonEvent(Button& button) override;
    void OnInputFieldEnd(InputField& field) override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;

private:
    void SetData();
    void ChangeProfileVisibility(bool isPublic);
    void Confirm();

    Ref<Button> BTN_close, BTN_ok, BTN_nickname, BTN_public, BTN_private;
    Ref<InputField> IF_nickname;
    Ref<Label> TXT_public, TXT_private, TXT_desc;
    Ref<Image> IMG_topProfile, IMG_userProfile;
    Ref<GameObject> IMG_selected;  // lies around the chosen picture
    bool _isPublic = false;
};
