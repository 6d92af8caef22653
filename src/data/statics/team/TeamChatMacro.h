#pragma once

#include <memory>
#include <string>
#include <vector>

class Fields;

namespace ServerStatics {

// A ready-made message of the team chat. Its menu has pages, and on each page a button for each group of messages.
struct TeamChatMacro {
    static constexpr int TEXT_PAGE = 1, PICTURE_PAGE = 2;

    int id = 0;
    int page = 0;
    std::string group;           // the messages of a group say the same in other words
    std::string group_locale;    // text key of the group's button on the text page
    std::string message_locale;  // text key of the chat line
    std::string message_icon;    // sprite in the teams' bundle: the button and the chat line of a picture

    // The menu, in the table's order.
    static std::vector<int> GetPages();
    static std::vector<std::shared_ptr<TeamChatMacro>> GetGroups(int page);  // the first message of each
    std::shared_ptr<TeamChatMacro> PickFromGroup() const;  // at random; null once the table has lost the group

    int GetKey() const { return id; }
    void Describe(Fields& field);
};

}  // namespace ServerStatics
