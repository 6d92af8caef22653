// What a player tells about themselves, and what they have agreed to.

#include "engine/values/Text.h"
#include "localserver/Call.h"
#include "localserver/Feature.h"
#include "localserver/Team.h"

namespace Local {

namespace {

// Others get these with each list in which the player stands, and must still be able to read it. Names come encrypted,
// and a platform's own addresses are long.
constexpr int LONGEST_NAME = 500;              // characters
constexpr std::size_t LONGEST_ADDRESS = 2000;  // bytes

// The short form of the call names only "name".
void UpdateProfile(Call& call) {
    Json profile = call.Caller().Collection("user_profile");
    profile.Set("name", Text::Cut(call.OptionalText("name"), 0, LONGEST_NAME));
    if (call.Has("img_visible"))
        for (const char* field : {"img_url", "img_url_ex", "img_visible", "gender", "etc", "flag"}) {
            const std::string text = call.OptionalText(field);
            profile.Set(field, text.size() > LONGEST_ADDRESS ? "" : text);
        }
    call.Put("user_profile", profile);

    Member member = Member::Of(call, call.Caller().userId);
    if (!member.showsPicture) return;
    member.picture = profile["img_url"].AsText();
    member.Save(call);
}

void UpdateAge(Call& call) {
    Json profile = call.Caller().Collection("user_profile");
    profile.Set("age", call.Number("age")).Set("birthday", call.OptionalText("birthday"));
    call.Put("user_profile", profile.Set("age_updated", call.now.ToText()));
}

void Agree(Call& call) {
    Json agreement = call.Caller().Collection("agree_per_user");
    for (const char* field : {"personal_info_tm", "terms_of_use_tm", "updated"})
        agreement.Set(field, call.now.ToText());
    call.Put("agree_per_user", agreement);
}

void SwitchPush(Call& call) {
    call.Put("user_data", call.Caller().Collection("user_data").Set("push_disabled", call.Flag("disabled") ? 1 : 0));
}

const Feature PROFILE{{
    {"userprofile", Read("user_profile")},
    {"userprofile/update", UpdateProfile},
    {"userprofile/update/age", UpdateAge},
    {"useragree", Read("agree_per_user")},
    {"useragree/update", Agree},
    {"register/pushtoken", Read("user_data")},  // nothing is pushed from here, so the token isn't kept
    {"register/pushtoken/disable", SwitchPush},
}};

}  // namespace

}  // namespace Local
