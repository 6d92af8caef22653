#include "events/hero/HeroFace.h"

#include "core/ExtensionMethod.h"
#include "data/model/records/races/HeroInfo.h"
#include "engine/interface/Label.h"
#include "engine/values/Text.h"
#include "events/hero/Hero.h"
#include "locale/ProjectExtensions.h"
#include "ui/widgets/UiHelper.h"

void HeroFace::Show(const ServerDatas::GroupHeroInfo* member, bool isMine, Ref<Image> photo, Ref<Label> name,
                    Ref<Label> clears) {
    using ProjectExtensions::Decrypt;
    const auto& race = EventHelper::Hero::It();
    clears->SetText(Text::From(member ? member->ClearCount() : 0));
    if (isMine) race.SetupMyProfile(photo, name);
    else if (!member) race.SetupOtherProfile(0, photo, {}, name, "-");
    else
        race.SetupOtherProfile(ExtensionMethod::IntValue(member->user_id), photo, Decrypt(member->img_url), name,
                               Decrypt(member->nickname));
}

Routine HeroFace::Co_ChangePoint(Ref<Label> clears, int from, int to) {
    return UiHelper::Co_ChangePoint(clears, from, to, 12, 1, 1, "UI_IcyScore_Up", {});
}
