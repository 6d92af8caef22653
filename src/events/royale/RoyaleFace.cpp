#include "events/royale/RoyaleFace.h"

#include "core/ExtensionMethod.h"
#include "data/model/records/races/RoyaleInfo.h"
#include "engine/interface/Label.h"
#include "events/royale/DiradAdizuz.h"
#include "locale/ProjectExtensions.h"
#include "ui/widgets/UiHelper.h"

static constexpr const char* FORMAT = "ROYALE_SCORE_FORMAT";
static constexpr const char* COUNTING = "UI_IcyScore_Up";

void RoyaleFace::Show(const ServerDatas::RoyaleRaceInfo* data, bool isMine, Ref<Image> photo, Ref<Label> name,
                      Ref<Label> score) {
    using ProjectExtensions::Decrypt;
    const auto& show = EventHelper::DiradAdizuz::It();
    score->SetText(ScoreText(data ? ExtensionMethod::IntValue(data->cnt) : 0));
    if (isMine) show.SetupMyProfile(photo, name);
    else if (!data) show.SetupOtherProfile(0, photo, {}, name, {});
    else
        show.SetupOtherProfile(ExtensionMethod::IntValue(data->user_id), photo, Decrypt(data->img_url), name,
                               Decrypt(data->nickname));
}

std::string RoyaleFace::ScoreText(int score) { return ProjectExtensions::Locale(FORMAT, score); }

Routine RoyaleFace::Co_ChangePoint(Ref<Label> score, int from, int to) {
    return UiHelper::Co_ChangePoint(score, from, to, 12, 6, 1, COUNTING, ProjectExtensions::Locale(FORMAT));
}

Routine RoyaleFace::Co_ChangeTeamPoint(Ref<Label> score, int from, int to) {
    return UiHelper::Co_ChangePoint(score, from, to, 0, 0, 1, COUNTING, ProjectExtensions::Locale(FORMAT));
}
