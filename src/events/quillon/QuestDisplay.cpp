#include "events/quillon/QuestDisplay.h"

#include <algorithm>

#include "assets/WorldMapAssetBundleManager.h"
#include "data/model/ServerModel.h"
#include "data/model/records/events/QuestInfo.h"
#include "data/statics/events/QuillonQuest.h"
#include "engine/drawing/Sprite.h"
#include "engine/interface/Image.h"
#include "engine/interface/RectTransform.h"
#include "engine/values/Text.h"
#include "events/quillon/Quillon.h"
#include "locale/ProjectExtensions.h"

std::string QuestDisplay::TitleOf(const ServerStatics::QuillonQuest& quest) {
    const auto& record = ServerModel::Instance().quest_info;
    return Text::Replace(ProjectExtensions::Locale(quest.title), "[goal]",
                         Text::From(record ? record->goal : quest.goal));
}

void QuestDisplay::ShowIcons(const ServerStatics::QuillonQuest& quest, Image& icon, Image& option, float height) {
    constexpr float MOST_WIDTH = 170;
    icon.sprite = quest.icon.empty() ? nullptr
                                     : WorldMapAssetBundleManager::GetObject<Sprite>(
                                           EventHelper::Quillon::It().AssetBundlePath(), quest.icon);
    icon.gameObject->SetActive(bool(icon.sprite));
    if (icon.sprite) icon.SetNativeSize();

    const bool needsClear = quest.clear == 1;
    const float optionWidth = option.GetRect().Size().x;
    const float overlap = std::min(0.0f, MOST_WIDTH - (icon.GetRect().Size().x + optionWidth));
    option.gameObject->SetActive(needsClear);
    option.GetRect().SetAnchoredPosition({overlap, 0});
    icon.GetRect().SetAnchoredPosition({needsClear ? -(optionWidth + overlap) / 2 : 0, height});
}
