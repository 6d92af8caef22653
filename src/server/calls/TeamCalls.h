#pragma once

#include "server/calls/Call.h"

// Teams, their chat and their burrito event.
struct TeamCalls : CallFamily {
    static constexpr Call<> team{Method::TEAM, {USER_ID}};
    static constexpr Call<Number> team_team{Method::TEAM_TEAM, {TEAM_ID}};
    static constexpr Call<Number> team_memberList{Method::TEAM_MEMBERLIST, {TEAM_ID}};
    static constexpr Call<MaybeText> team_checkName{Method::TEAM_CHECKNAME, {NAME}};
    static constexpr Call<MaybeText, Number, Number, Number, MaybeText, MaybeText, Number> team_makeTeam{
        Method::TEAM_MAKETEAM, {USER_ID, NAME, EMBLEM, IS_OPEN, MIN_LEVEL, INTRO, NICKNAME, IMG_ID}};
    static constexpr Call<Number, Number, Number, Number, MaybeText> team_changeTeamInfo{
        Method::TEAM_CHANGETEAMINFO, {TEAM_ID, USER_ID, EMBLEM, IS_OPEN, MIN_LEVEL, INTRO}};
    static constexpr Call<> team_setRank{Method::TEAM_SETRANK, {}};
    static constexpr Call<> team_resetIcyPoint{Method::TEAM_RESETICYPOINT, {}};
    static constexpr Call<MaybeText> team_recommendTeam{Method::TEAM_RECOMMENDTEAM, {USER_ID, TEAM_IDS}};
    static constexpr Call<> team_setRecommend{Method::TEAM_SETRECOMMEND, {}};
    static constexpr Call<MaybeText, MaybeText> team_searchTeam{Method::TEAM_SEARCHTEAM, {KEYWORD, TEAM_IDS}};
    static constexpr Call<Number, Number> team_changeDeleteTime{Method::TEAM_CHANGEDELETETIME, {TEAM_ID, DAY}};
    static constexpr Call<Number> team_purgeTeam{Method::TEAM_PURGETEAM, {TEAM_ID}};
    static constexpr Call<> team_member{Method::TEAM_MEMBER, {USER_ID}};
    static constexpr Call<Number, MaybeText, Number> team_joinTeam{Method::TEAM_JOINTEAM,
                                                                   {USER_ID, TEAM_ID, NICKNAME, IMG_ID}};
    static constexpr Call<> team_reward{Method::TEAM_REWARD, {USER_ID}};
    static constexpr Call<Number> team_cancel{Method::TEAM_CANCEL, {USER_ID, TEAM_ID}};
    static constexpr Call<> team_cancelExpired{Method::TEAM_CANCELEXPIRED, {}};
    static constexpr Call<Number> team_withdrawTeam{Method::TEAM_WITHDRAWTEAM, {USER_ID, TEAM_ID}};
    static constexpr Call<Number, Number> team_memberKick{Method::TEAM_MEMBERKICK, {TEAM_ID, USER_ID, TGT_USER_ID}};
    static constexpr Call<Number, Number> team_memberApproval{Method::TEAM_MEMBERAPPROVAL,
                                                              {TEAM_ID, USER_ID, TGT_USER_ID}};
    static constexpr Call<Number, Number> team_memberReject{Method::TEAM_MEMBERREJECT, {TEAM_ID, USER_ID, TGT_USER_ID}};
    static constexpr Call<Number, Number, MaybeText, Number> team_incScore{Method::TEAM_INCSCORE,
                                                                           {USER_ID, TEAM_ID, STAGE_ID, TYPE, POINT}};
    static constexpr Call<> team_notice{Method::TEAM_NOTICE, {USER_ID}};
    static constexpr Call<MaybeText> team_noticeOff{Method::TEAM_NOTICEOFF, {USER_ID, FLAG}};
    static constexpr Call<Number> team_changeImgID{Method::TEAM_CHANGEIMGID, {USER_ID, IMG_ID}};
    static constexpr Call<> team_expireMemberCache{Method::TEAM_EXPIREMEMBERCACHE, {USER_ID}};
    static constexpr Call<Number, MaybeText, MaybeText> team_editMember{Method::TEAM_EDITMEMBER,
                                                                        {USER_ID, STATUS, CREATED, UPDATED}};
    static constexpr Call<Number> team_makeDummyTeam{Method::TEAM_MAKEDUMMYTEAM, {DUMMY_SIZE}};
    static constexpr Call<Number, Number> team_fillTeamMember{Method::TEAM_FILLTEAMMEMBER, {TEAM_ID, COUNT}};
    static constexpr Call<Flag> team_teamList{Method::TEAM_TEAMLIST, {INCLUDE_DELETED}};

    static constexpr Call<Number, Number> teamChat{Method::TEAMCHAT, {USER_ID, TEAM_ID, LAST_ID}};
    static constexpr Call<Number, Number, MaybeText, Number> teamChat_chat{Method::TEAMCHAT_CHAT,
                                                                           {USER_ID, TEAM_ID, TYPE, CONTENT, LAST_ID}};
    static constexpr Call<Number, Number> teamChat_deleteChat{Method::TEAMCHAT_DELETECHAT, {TEAM_ID, EXPIRE_DAY}};
    static constexpr Call<Number, Flag> teamChat_helpTeam{Method::TEAMCHAT_HELPTEAM, {USER_ID, TEAM_ID, IS_NEW}};
    static constexpr Call<Number> teamChat_askHelp{Method::TEAMCHAT_ASKHELP, {USER_ID, TEAM_ID}};
    static constexpr Call<Number, Number, Number> teamChat_offerHelp{Method::TEAMCHAT_OFFERHELP,
                                                                     {TEAM_ID, RECEIVER_ID, SENDER_ID}};
    static constexpr Call<> teamChat_resetCoolTime{Method::TEAMCHAT_RESETCOOLTIME, {USER_ID}};
    static constexpr Call<> teamChat_deleteHelp{Method::TEAMCHAT_DELETEHELP, {USER_ID}};

    static constexpr Call<Number, Number> burrito{Method::BURRITO, {TEAM_ID, RACE_ID}};
    static constexpr Call<Number> burrito_user{Method::BURRITO_USER, {USER_ID, RACE_ID}};
    static constexpr Call<Number, Number> burrito_addPoint{Method::BURRITO_ADDPOINT, {USER_ID, RACE_ID, POINT}};
    static constexpr Call<Number> burrito_reward{Method::BURRITO_REWARD, {USER_ID, RACE_ID}};
    static constexpr Call<Number, Number> burrito_delete{Method::BURRITO_DELETE, {TEAM_ID, RACE_ID}};

protected:  // Server stands in for these
    static constexpr Call<Number> team_rank{Method::TEAM_RANK, {TEAM_ID}};
};
