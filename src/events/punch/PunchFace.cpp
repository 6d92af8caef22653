/*
 * Shows a player's picture, name and points, and counts the points up when they change. The
 * profiles themselves are set up by the race.
 */
#include "events/punch/PunchFace.h"

#include "core/ExtensionMethod.h"
#include "data/model/records/races/PunchInfo.h"
#include "engine/interface/Label.h"
#include "engine/values/Text.h"
#include "events/punch/Punch.h"
#include "locale/ProjectExtensions.h"
#include "ui/widgets/UiHelper.h"

void PunchFace::Show(const ServerDatas::GroupPunchInfo* data, bool isMine, Ref<Image> photo, Ref<Label> name,
                     Ref<Label> score) {
    using ProjectExtensions::Decrypt;
    const auto& race = EventHelper::Punch::It();
    score->SetText(Text::From(data ? ExtensionMethod::IntValue(data->score) : 0));
    // The player's own profile doesn't come from data, so it shows even when data is null. For
    // others null means an empty place: user 0, without picture or name, and 0 points.
    if (isMine) race.SetupMyProfile(photo, name);
    else if (!data) race.SetupOtherProfile(0, photo, {}, name, {});
    else
        race.SetupOtherProfile(ExtensionMethod::IntValue(data->user_id), photo, Decrypt(data->img_url), name,
                               Decrypt(data->nickname));
}

Routine PunchFace::Co_ChangePoint(Ref<Label> score, int from, int to) {
    return UiHelper::Co_ChangePoint(score, from, to, 12, 6, 1, "UI_IcyScore_Up", {});
}
