#pragma once

#include "server/calls/Call.h"

// The player's registration, linked accounts, profile and agreements.
struct AccountCalls : CallFamily {
    static constexpr Call<MaybeText, MaybeText, MaybeText, MaybeText, MaybeText, MaybeText, MaybeText, MaybeText>
        register_{Method::REGISTER, {PLATFORM_ID, OS, DEVICE_ID, DEVICE_NAME, CA, LANG, COUNTRY, OSVER}};
    static constexpr Call<MaybeText, MaybeText, MaybeText> register_updatePlatformId{
        Method::REGISTER_UPDATEPLATFORMID, {USER_ID, OLD_PLATFORM_ID, PLATFORM_ID, PLAYER_ID}};
    static constexpr Call<MaybeText> register_updatePlayerId{Method::REGISTER_UPDATEPLAYERID, {USER_ID, PLAYER_ID}};
    static constexpr Call<MaybeText> register_un{Method::REGISTER_UN, {PLATFORM_ID}};
    static constexpr Call<Flag> register_msg_block{Method::REGISTER_MSG_BLOCK, {USER_ID, MSG_BLOCKED}};
    static constexpr Call<MaybeText, MaybeText> register_pushtoken{Method::REGISTER_PUSHTOKEN, {USER_ID, OS, TOKEN}};
    static constexpr Call<Flag, Flag> register_pushtoken_disable{Method::REGISTER_PUSHTOKEN_DISABLE,
                                                                 {USER_ID, DISABLED, PUSH_AGREE}};
    static constexpr Call<> register_issueOTP{Method::REGISTER_ISSUEOTP, {USER_ID}};
    static constexpr Call<Number, MaybeText, MaybeText> register_updatePlatformIdByOTP{
        Method::REGISTER_UPDATEPLATFORMIDBYOTP, {OTP, DEVICE_ID, OS}};
    static constexpr Call<Number> register_exists_otp{Method::REGISTER_EXISTS_OTP, {OTP}};

    static constexpr Call<> userPlatform{Method::USERPLATFORM, {USER_ID}};
    static constexpr Call<MaybeText, MaybeText> userPlatform_check{Method::USERPLATFORM_CHECK,
                                                                   {USER_ID, PLATFORM, PLATFORM_ID}};
    static constexpr Call<MaybeText, MaybeText> userPlatform_add{Method::USERPLATFORM_ADD,
                                                                 {USER_ID, PLATFORM, PLATFORM_ID}};
    static constexpr Call<> userPlatform_guest{Method::USERPLATFORM_GUEST, {USER_ID}};
    static constexpr Call<Number, Number> userPlatform_update_user{Method::USERPLATFORM_UPDATE_USER,
                                                                   {OLD_USER_ID, NEW_USER_ID}};
    static constexpr Call<> userPlatform_delete{Method::USERPLATFORM_DELETE, {USER_ID}};

    static constexpr Call<> userProfile{Method::USERPROFILE, {USER_ID}};
    static constexpr Call<MaybeText> userProfile_multi{Method::USERPROFILE_MULTI, {USER_IDS}};
    static constexpr Call<MaybeText, MaybeText, MaybeText, Number, Number, MaybeText, Number> userProfile_update{
        Method::USERPROFILE_UPDATE, {USER_ID, NAME, IMG_URL, IMG_URL_EX, IMG_VISIBLE, GENDER, ETC, FLAG}};
    static constexpr Call<Number, MaybeText> userProfile_update_age{Method::USERPROFILE_UPDATE_AGE,
                                                                    {USER_ID, AGE, BIRTHDAY}};
    static constexpr Call<> userProfile_delete{Method::USERPROFILE_DELETE, {USER_ID}};

    static constexpr Call<> userAgree{Method::USERAGREE, {USER_ID}};
    static constexpr Call<> userAgree_update{Method::USERAGREE_UPDATE, {USER_ID}};
    static constexpr Call<> userAgree_delete{Method::USERAGREE_DELETE, {USER_ID}};

    static constexpr Call<MaybeText> kochava_user_set{Method::KOCHAVA_USER_SET, {USER_ID, KOCHAVA_DEVICE_ID}};
};
