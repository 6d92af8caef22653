#pragma once

// Chooses what Pipwick carries on the loading screen: one of the things that the coming stage holds.
class LoadingPipwickController {
public:
    static constexpr const char* SKIN_TRAM = "TRAM";
    static constexpr const char* SKIN_RC_RECEIVER = "RC_RECEIVER";
    static constexpr const char* SKIN_BUSH_BUNNY = "BUSH_BUNNY";
    static constexpr const char* SKIN_CUP_CAKE = "CUP_CAKE";
    static constexpr const char* SKIN_NORMAL_TOMATO = "NORMAL_TOMATO";

    static const char* GetSkinName();
    static const char* GetDefaultSkin() { return SKIN_NORMAL_TOMATO; }
};
