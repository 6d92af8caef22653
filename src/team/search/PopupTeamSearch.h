#pragma once

#include "ui/popup/QorPopup.h"

class Button;
class InputField;
class Label;
class TeamSearchTableView;

// Finds teams by a part of their names.
class PopupTeamSearch : public QorPopup {
public:
    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;

private:
    static constexpr int FEWEST_CHARACTERS = 2;

    void Search();

    Ref<Button> BTN_close, BTN_search;
    Ref<InputField> IF_search;
    Ref<Label> TXT_search;         // in the field
    Ref<GameObject> IMG_nothing;   // before a search, and after one that has failed
    Ref<GameObject> OBJ_noResult;  // after one that has found nothing
    Ref<TeamSearchTableView> _tableView;
};
