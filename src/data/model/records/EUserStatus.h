#pragma once

// The state of an account, as UserInfo::status has it.
namespace EUserStatus {

inline constexpr int NORMAL = 1;
inline constexpr int UNREGISTERED = 6;  // is going to be deleted; the player may still change their mind
inline constexpr int BLOCKED = 9;

}  // namespace EUserStatus
