#include "gallery/Exhibit.h"
#include "locale/ProjectExtensions.h"
#include "ui/popup/PopupSimple.h"
#include "ui/popup/SimplePopup.h"

// What a player reads when something that the server hasn't answered is lost.

using ProjectExtensions::Locale;

static const bool hasQuestions = Exhibit::Add(
    ERoom::MAP,
    {
        Exhibit::Popup<PopupSimple>(
            "move_keeps_stages",
            [] { SimplePopup::Alert(Locale("E_CHANGED_DEVICE") + "\n\n" + Locale("MOVE_KEEPS_STAGES")); }),
        Exhibit::Popup<PopupSimple>("sign_out_without_rewards",
                                    [] { SimplePopup::Confirm({.text = "CONFIRM_LOGOUT_WITHOUT_REWARDS"}, [] {}); }),
    });
