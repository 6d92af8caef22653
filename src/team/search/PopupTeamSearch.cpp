#include "team/search/PopupTeamSearch.h"

#include "data/model/ServerModel.h"
#include "engine/interface/Button.h"
#include "engine/interface/InputField.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Text.h"
#include "locale/ProjectExtensions.h"
#include "server/Server.h"
#include "team/search/TeamSearchTableView.h"
#include "ui/IndicatorUI.h"
#include "ui/SimpleLoading.h"

COMPONENT(PopupTeamSearch);

using ProjectExtensions::Locale;

void PopupTeamSearch::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, BTN_close, BTN_search, IF_search, TXT_search, IMG_nothing, OBJ_noResult, _tableView);
}

void PopupTeamSearch::PrevOpen() {
    QorPopup::PrevOpen();
    IMG_nothing->SetActive(IF_search->GetText().empty());
    OBJ_noResult->SetActive(false);
    Cast<Label>(IF_search->placeholder)->SetText(Locale("TEAM_SEARCH_PLACEHOLDER"));
    IF_search->onSubmit = [this] { Search(); };
}

void PopupTeamSearch::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (BTN_close == &button) Close();
    else if (BTN_search == &button) Search();
}

void PopupTeamSearch::Search() {
    const std::string keyword = IF_search->GetText();
    const bool isTooShort = Text::Length(keyword) < FEWEST_CHARACTERS;
    ServerModel::Instance().team_info_list.clear();
    IMG_nothing->SetActive(isTooShort);
    OBJ_noResult->SetActive(false);
    _tableView->Reset();
    if (isTooShort) return IndicatorUI::Show(IndicatorText::INDICATOR_TEAM_SEARCH_TOO_SHORT);

    const auto onAnswered = SimpleLoading::ShowUntil(WhileThere(*this, [this](bool isSuccess) {
        if (!isSuccess) return IMG_nothing->SetActive(true);
        _tableView->Reset();
        OBJ_noResult->SetActive(ServerModel::Instance().team_info_list.empty());
    }));
    Server::Instance().team_searchTeam(onAnswered, keyword, "", false);
}
