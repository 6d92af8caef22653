#include "events/royale/PrefabDiradAdizuzTeamCell.h"

#include <algorithm>
#include <utility>

#include "core/ExtensionMethod.h"
#include "data/model/ServerModel.h"
#include "data/model/records/races/RoyaleInfo.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/motion/Skeleton.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Random.h"
#include "engine/values/Text.h"
#include "events/royale/DiradAdizuz.h"
#include "locale/ProjectExtensions.h"
#include "sound/SoundManager.h"
#include "ui/widgets/UiHelper.h"

using ProjectExtensions::Decrypt;
using ProjectExtensions::Locale;

COMPONENT(PrefabDiradAdizuzTeamCell);

// The column by the team's place
struct ColumnAt {
    float cylinderSize, lineFillAmount, topPosition, numberPosition;
};
static constexpr ColumnAt COLUMNS[] = {
    {112, 1.0f, 96, 58}, {89, 0.833f, 72, 40}, {70.66f, 0.666f, 54, 26}, {50, 0.5f, 33, 17}};

static void PlaySFX(const char* sound) { SoundManager::Instance().PlaySFX(sound); }

void PrefabDiradAdizuzTeamCell::Describe(Fields& field) {
    FIELDS(field, IMG_base, IMG_line1, IMG_line2, IMG_leader, IMG_frame, IMG_frameMine, IMG_arrow, IMG_arrowGlow,
           BTN_button, TXT_teamScore, TXT_rank, RT_top, RT_rank, character, lineColorNormal, lineColorRankUp,
           lineColorRankDown, columns);
}

void PrefabDiradAdizuzTeamCell::Init(int teamIndex, int prevRank, int prevScore,
                                     const ServerDatas::RoyaleSectionInfo& teamInfo) {
    IsMine = teamInfo.IsMyTeam();
    this->prevRank = prevRank;
    this->prevScore = prevScore;
    if (!IsMine) {
        character->SetSkin(Text::Format("npc_{0}", teamIndex));
        IMG_base->sprite = columns.at(size_t(teamIndex - 1));
    }
    IMG_frame->SetEnabled(!IsMine);
    IMG_frameMine->SetEnabled(IsMine);
    IMG_arrow->SetEnabled(IsMine);
    IMG_arrowGlow->SetEnabled(false);

    const auto& show = EventHelper::DiradAdizuz::It();
    if (teamInfo.user_id == ServerModel::Instance().user_id()) show.SetupMyProfile(IMG_leader, nullptr);
    else
        show.SetupOtherProfile(ExtensionMethod::IntValue(teamInfo.user_id), IMG_leader, Decrypt(teamInfo.best_img_url),
                               nullptr, {});
    SetRank(prevRank, prevScore, teamInfo, true);
}

// The team's place

void PrefabDiradAdizuzTeamCell::SetRank(int rank, int score, const ServerDatas::RoyaleSectionInfo& teamInfo,
                                        bool skipAnimation) {
    using enum AnimationType;
    IsMine = teamInfo.IsMyTeam();
    const AnimationType change = rank < prevRank ? RankUp : rank > prevRank ? RankDown : NoChange;
    const double seconds = skipAnimation ? 0 : 1;
    if (IsMine) ShowMood(change == RankUp || (change == NoChange && rank <= WORST_GOOD_RANK), 0.1);
    else SetColor(lineColorNormal, 0.1);
    if (std::exchange(prevAnimationType, change) != change) CharacterIdle();

    const ColumnAt& column = COLUMNS[std::clamp(rank, 1, 4) - 1];
    Tween::MoveAnchored(*RT_rank, {RT_rank->AnchoredPosition().x, column.numberPosition}, seconds);
    Tween::Size(*IMG_base->GetComponent<RectTransform>(),
                {IMG_base->GetComponent<RectTransform>()->SizeDelta().x, column.cylinderSize}, seconds);
    Tween::Fill(*IMG_line1, column.lineFillAmount, seconds);
    if (score > prevScore) ShowPoints(score, seconds);
    Tween::MoveAnchored(*RT_top, {RT_top->AnchoredPosition().x, column.topPosition}, seconds)
        .OnComplete([this, rank, score, change, skipAnimation] { OnArrived(rank, score, change, skipAnimation); });
}

void PrefabDiradAdizuzTeamCell::ShowPoints(int score, double seconds) {
    StartRoutine(UiHelper::Co_ChangePoint(TXT_teamScore, prevScore, score, 0, 0, float(seconds), "UI_IcyScore_Up",
                                          Locale("ROYALE_SCORE_FORMAT")));
    if (!IsMine) return;
    IMG_arrowGlow->SetEnabled(true);
    IMG_arrowGlow->SetAlpha(1);
    Tween::Jump(*IMG_arrow->transform, IMG_arrow->transform->LocalPosition(), 6, 3, seconds).OnComplete([this] {
        Tween::Fade(*IMG_arrowGlow, 0, 0.25);
    });
}

void PrefabDiradAdizuzTeamCell::OnArrived(int rank, int score, AnimationType change, bool skipAnimation) {
    TXT_rank->SetText(Text::From(rank));
    if (IsMine && change != AnimationType::NoChange) Tween::PunchScale(*RT_rank->transform, {0.3f, 0.3f, 0.3f}, 0.25);
    TXT_teamScore->SetText(Locale("ROYALE_SCORE_FORMAT", score));
    prevRank = rank;
    if (!skipAnimation) React(rank, change);
}

void PrefabDiradAdizuzTeamCell::React(int rank, AnimationType change) {
    using enum AnimationType;
    if (change == NoChange) return;
    std::string reaction = change == RankDown ? "die" : "idle_3";
    if (IsMine && change == RankDown) PlaySFX("Char_Pibbobaby_Ahaaa");
    if (IsMine && change == RankUp) {
        PlaySFX(rank == 1 ? "Char_Pibbobaby_Amazing" : "Char_Pibbobaby_Chuckle");
        reaction = rank == 1 ? "win_2" : "win_1";
    }
    clickMotion = true;
    character->Play(reaction, false, [this, rank](const std::string&) {
        CharacterIdle();
        if (IsMine) ShowMood(rank <= WORST_GOOD_RANK, 0.1);
    });
}

void PrefabDiradAdizuzTeamCell::ShowMood(bool isGood, double seconds) {
    character->SetSkin(isGood ? "yellow" : "red");
    SetColor(isGood ? lineColorRankUp : lineColorRankDown, seconds);
}

void PrefabDiradAdizuzTeamCell::SetColor(Color color, double seconds) {
    Tween::Colour(*IMG_line1, color, seconds);
    Tween::Colour(*IMG_line2, color, seconds);
    Tween::Colour(*TXT_rank, color, seconds);
}

Vector3 PrefabDiradAdizuzTeamCell::GetEffectPosition() const { return TXT_teamScore->transform->Position(); }

// The champion

void PrefabDiradAdizuzTeamCell::CharacterIdle() {
    clickMotion = false;
    const bool isCalm = Random::Int(0, 100) < 60;
    if (!isCalm && gameObject->IsActive()) PlaySFX("DiradAdizuz_Popup_Spin");
    character->Play(isCalm ? "idle_1" : "idle_2", false, [this](const std::string&) { CharacterIdle(); });
}

void PrefabDiradAdizuzTeamCell::OnButtonEvent(Button& button) {
    QORBehaviour::OnButtonEvent(button);
    if (BTN_button != &button || std::exchange(clickMotion, true)) return;
    const bool isSpin = Random::Int(0, 2) == 0;
    PlaySFX(isSpin ? "DiradAdizuz_Popup_Spin" : "Char_Pibbobaby_Chuckle");
    character->Play(isSpin ? "idle_2" : "idle_3", false, [this](const std::string&) { CharacterIdle(); });
}
