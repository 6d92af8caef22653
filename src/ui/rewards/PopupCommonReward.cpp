#include "ui/rewards/PopupCommonReward.h"

#include "data/ItemIdsData.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/objects/ComponentClasses.h"
#include "locale/ProjectExtensions.h"

COMPONENT(PopupCommonReward);

namespace {

constexpr size_t MOST_REWARDS = 4;
constexpr float REWARD_PLACES[MOST_REWARDS][MOST_REWARDS] = {{0}, {-60, 60}, {-110, 0, 110}, {-135, -45, 45, 135}};

}  // namespace

void PopupCommonReward::PrevOpen() {
    using ProjectExtensions::Locale;
    QorPopup::PrevOpen();
    RaiseCounters({ECounter::Heart, ECounter::Cash});

    if (HasParam("text")) TXT_content->SetText(Locale(GetParam<std::string>("text")));
    OBJ_title->SetActive(true);
    const std::string title = GetParam<std::string>("titleText");
    TXT_title->SetText(Locale(title.empty() ? "POPUP_COMMON_REWARD_TITLE" : title));
    if (HasParam("item_ids")) SetRewards();
}

void PopupCommonReward::SetRewards() {
    const std::vector<ItemIdsData> rewards = ItemIdsData::ParseItemIDs(GetParam<std::string>("item_ids"));
    const bool haveRoom = rewards.size() <= MOST_REWARDS;
    std::string sentence =
        haveRoom ? ProjectExtensions::Locale(Text::Format("POPUP_COMMON_REWARD_CONTENT_{0}", int(rewards.size()))) : "";

    for (int index = 0; index < int(rewards.size()); ++index) {
        const ItemIdsData& reward = rewards[index];
        const auto picture =
            GameObject::Create(Text::Format("reward_{0}", index), OBJ_rewardPos->transform)->AddComponent<Image>();
        picture->sprite = reward.GetSpriteImage(true);
        picture->SetEnabled(bool(picture->sprite));
        if (!haveRoom) continue;

        picture->GetRect().SetAnchoredPosition({REWARD_PLACES[rewards.size() - 1][index], 0});
        if (rewards.size() == MOST_REWARDS) picture->transform->SetLocalScale({0.8f, 0.8f, 1});
        const std::string suffix = index == 0 ? "]" : Text::Format("{0}]", index);
        sentence = Text::Replace(sentence, "[item_name" + suffix, reward.name());
        const int after = int(rewards.size()) - 1 - index;
        const char* place = after == 0 ? "_ARRIVES" : after == 1 ? "_AND" : "";  // Korean counts change with it
        const std::string count = reward.GetCountName(Text::Format("COMMON_REWARD_COUNT{0}", place),
                                                      Text::Format("COMMON_REWARD_TIME{0}", place));
        sentence = Text::Replace(sentence, "[item_count" + suffix, count);
    }
    if (haveRoom) TXT_content->SetText(sentence);
}

void PopupCommonReward::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (BTN_confirm == &button) Close();
}

void PopupCommonReward::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, OBJ_rewardPos, OBJ_title, BTN_confirm, TXT_content, TXT_title);
}
