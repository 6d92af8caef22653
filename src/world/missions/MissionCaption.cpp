#include "world/missions/MissionCaption.h"

#include <algorithm>

#include "assets/loaders/BundleAsset.h"
#include "core/ExtensionMethod.h"
#include "data/statics/world/Mission.h"
#include "engine/interface/Image.h"
#include "locale/ProjectExtensions.h"

std::string MissionCaption::Title(std::string_view key) {
    constexpr int LONGEST = 60;
    const std::string text = ProjectExtensions::Locale(key);
    return Text::Length(text) > LONGEST ? Text::Cut(text, 0, LONGEST - 2) + ".." : text;
}

void MissionCaption::ShowIcon(const ServerStatics::Mission& mission, Image& image) {
    if (ExtensionMethod::IsNullOrEmpty(mission.icon)) return;
    if (const auto icon = BundleAsset<Sprite>("mission_icons", mission.icon)) image.sprite = icon;
}

static std::string HoursAndMinutes(TimeSpan span) {
    const std::string minutes = ProjectExtensions::Locale("TIME_MINUTES", std::max(1, span.Minutes()));
    const int hours = int(span.TotalHours());
    return hours > 0 ? ProjectExtensions::Locale("TIME_HOURS", hours) + " " + minutes : minutes;
}

std::string MissionCaption::Duration(TimeSpan span) {
    if (span.TotalSeconds() <= 0) return "";
    const int hours = int(span.TotalHours());
    return hours > 0 && span.Minutes() == 0 ? ProjectExtensions::Locale("TIME_HOURS", hours) : HoursAndMinutes(span);
}

std::string MissionCaption::TimeLeft(TimeSpan span) {
    return HoursAndMinutes(span) + " " + ProjectExtensions::Locale("LEFT_TIME_POSTFIX");
}
