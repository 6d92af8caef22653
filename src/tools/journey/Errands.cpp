#include "tools/journey/Errands.h"

#include <algorithm>
#include <utility>

#include "app/StartOptions.h"
#include "engine/values/Text.h"
#include "tools/journey/EventTour.h"
#include "tools/journey/Hand.h"
#include "world/hud/SlotColumn.h"

namespace {

// "(entry)" is any banner or bookmark, "(events)" what these have there (EventTour::errands). With a star: each button
// of that name once. The others are touched until they have gone, since some take no tap while their popup still moves.
// The command line may also name one with an exclamation mark: it is touched once in all.
constexpr struct {
    std::string_view popup, buttons;
} LISTS[] = {
    {Errands::MAP, "(entry)* (events) BTN_message* BTN_teamBadge*"},
    {"PopupInGameStart", "(entry)*"},

    {"PopupSeasonMove", "BTN_yes"},  // to where an event is, and back to the story

    // Friends and the team
    {"PopupHeartBox", "BTN_tab_heartSend BTN_base_normal* BTN_heartSend_enable BTN_tab_heartRequest BTN_base_normal* "
                      "BTN_heartRequest_enable BTN_tab_message BTN_confirm*"},
    {"PopupHeartRequest", "BTN_base_normal* BTN_heartSend"},
    {"PopupSocialLogin", "BTN_facebook*"},
    {"PopupTeamHome", "BTN_join BTN_SendHeart BTN_heartRequest"},
    {"PopupTeamInfo", "BTN_join"},
    {"PopupTeamUserProfile", "BTN_ok"},
};

constexpr std::pair<std::string_view, const char*> ANSWERS[] = {{"IF_nickname", "Pip"},   {"IF_teamName", "Ladles"},
                                                                {"IF_introduce", "Soup"}, {"IV_INP_Year", "1990"},
                                                                {"IV_INP_Month", "5"},    {"IV_INP_Day", "17"}};

// The buttons of a popup; those that the command line names come first.
std::string ButtonsOf(std::string_view popup) {
    std::string buttons;
    for (const std::string& row : Text::Split(StartOptions::Given().errands, ';'))
        if (const auto parts = Text::Split(row, '='); parts.size() == 2 && parts[0] == popup) buttons = parts[1] + " ";
    const auto list = std::ranges::find(LISTS, popup, [](const auto& row) { return row.popup; });
    buttons += list != std::end(LISTS) ? list->buttons : "(events)";
    return std::string(
        Text::Trim(Text::Replace(buttons, "(events)", EventTour::ButtonsIn(popup, &EventTour::errands))));
}

bool IsCalled(const Sight::Control& button, std::string_view name) {
    if (name == "(entry)") return bool(button.object->GetComponentInParent<SlotEntry>());
    return Text::EqualsIgnoringCase(button.name, name);
}

}  // namespace

bool Errands::Run(const std::string& popup, const std::vector<Sight::Control>& buttons, Hand& hand) {
    const std::string list = ButtonsOf(popup);
    if (list.empty()) return false;
    if (buttons.empty()) return true;  // something is still being loaded

    Progress& progress = _progress[popup];
    const auto names = Text::Split(list, ' ');
    for (; progress.step < names.size(); progress = {.step = progress.step + 1}) {
        const std::string name(Text::Trim(names[progress.step], "*!"));
        const bool isOnceInAll = names[progress.step].ends_with('!');
        if (isOnceInAll && _settled.contains(popup + name)) continue;
        const auto next = std::ranges::find_if(buttons, [&](const Sight::Control& button) {
            return IsCalled(button, name) && progress.MayTouch(button.object, name != names[progress.step]);
        });
        if (next != buttons.end()) {
            progress.touched.push_back(next->object);
            progress.looks = 0;
            if (isOnceInAll) _settled.insert(popup + name);
            hand.Tap(next->point);
            return true;
        }
        if (++progress.looks <= (Sight::IsCovered(name) ? LOOKS_AT_A_COVERED_ONE : LOOKS)) return true;
    }
    return false;
}

bool Errands::Progress::MayTouch(const Ref<GameObject>& button, bool isOnce) const {
    if (touched.size() >= MOST_TOUCHES) return false;
    return !std::ranges::count(touched, button) || (!isOnce && looks >= LOOKS);
}

bool Errands::FillIn(Hand& hand) {
    for (const Sight::Control& field : Sight::EmptyFields())
        for (const auto& [name, answer] : ANSWERS) {
            if (field.name != name) continue;
            hand.Tap(field.point);
            hand.Type(answer);
            return true;
        }
    return false;
}
