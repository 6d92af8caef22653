/*
 * Registers the table "team_chat_macro" and serves the macros by page and group. GetPages gives
 * the pages, GetGroups one macro for each group of a page, and PickFromGroup turns such a macro
 * into a random one of its group.
 */
#include "data/statics/team/TeamChatMacro.h"

#include <algorithm>
#include <set>

#include "data/statics/RowFilter.h"
#include "data/statics/Statics.h"
#include "data/statics/TableReader.h"
#include "engine/values/Random.h"

static const bool readsTeamChatMacro = TableReader::Add("team_chat_macro", &StaticTables::team_chat_macro);

namespace ServerStatics {

void TeamChatMacro::Describe(Fields& field) {
    FIELDS(field, id, page, group, group_locale, message_locale, message_icon);
}

std::vector<int> TeamChatMacro::GetPages() {
    std::vector<int> pages;
    for (const auto& [id, macro] : Statics::Instance().team_chat_macro)
        if (std::ranges::count(pages, macro->page) == 0) pages.push_back(macro->page);
    return pages;
}

std::vector<std::shared_ptr<TeamChatMacro>> TeamChatMacro::GetGroups(int page) {
    std::set<std::string> seen;
    return RowFilter::Where(Statics::Instance().team_chat_macro, [&](const TeamChatMacro& macro) {
        // The page must be tested first, or a group of the same name on another page would use up
        // the name.
        return macro.page == page && seen.insert(macro.group).second;
    });
}

std::shared_ptr<TeamChatMacro> TeamChatMacro::PickFromGroup() const {
    const auto macros = RowFilter::Where(Statics::Instance().team_chat_macro, [&](const TeamChatMacro& macro) {
        // Group names are only compared within the page.
        return macro.page == page && macro.group == group;
    });
    return macros.empty() ? nullptr : macros[size_t(Random::Int(0, int(macros.size())))];
}

}  // namespace ServerStatics
