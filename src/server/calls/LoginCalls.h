#pragma once

#include "server/calls/Call.h"

// Logging in. The game uses the forms of Server, which gather all these values themselves.
struct LoginCalls : CallFamily {
    static constexpr Call<JsonValue, MaybeText, MaybeText, MaybeText, MaybeText, MaybeText, MaybeText, MaybeText,
                          MaybeText, MaybeText, MaybeText, MaybeText, MaybeText, MaybeText, Flag, MaybeText, Flag>
        init{Method::INIT,
             {V_S, V_A, PLATFORM_ID, PLATFORM, PLAYER_ID, UUID, ACCESS_TOKEN, OS, DEVICE_ID, DEVICE_NAME, CA, LANG,
              COUNTRY, OSVER, PUSH_AGREE, TZ_OFFSET, BOOT}};
    static constexpr Call<MaybeText, MaybeText, MaybeText, MaybeText> init_re{Method::INIT_RE,
                                                                              {PLATFORM_ID, DEVICE_ID, OS, PLAYER_ID}};
    static constexpr Call<JsonValue, MaybeText, MaybeText, MaybeText, MaybeText, MaybeText, MaybeText> init_session{
        Method::INIT_SESSION, {V_S, V_A, PLATFORM_ID, ACCESS_TOKEN, OS, DEVICE_ID, OSVER}};
    static constexpr Call<MaybeText> init_exists_platform{Method::INIT_EXISTS_PLATFORM, {PLATFORM_ID}};
    static constexpr Call<MaybeText, MaybeText> init_profile_update{Method::INIT_PROFILE_UPDATE,
                                                                    {USER_ID, PROP_NAME, PROP_VAL}};
    static constexpr Call<MaybeText> init_install_referrer{Method::INIT_INSTALL_REFERRER, {USER_ID, REFERRER}};
};
