#pragma once

#include <string>

#include "engine/objects/Object.h"
#include "engine/objects/Routine.h"

class Bundle;

// What a language has on the content network: its texts and, for some, its fonts. Results belong to the routine that
// awaits one of these.
namespace LanguagePack {

enum class EAnswer {
    ARRIVED,
    STALLED,  // it was given up
    FAILED,   // without an answer, or with an error status
    NO_PACK,  // something else came in its place: a network's error page, or the sign-in page of a hotel
};
struct Texts {
    EAnswer answer = EAnswer::FAILED;
    std::string file;  // or what is known of the failure
};
Routine Co_FetchTexts(std::string address, Texts* texts);
Routine Co_RenewTexts();  // those of the player's language; after a failure they stay as they are

// Opens them, and downloads them first where the device lacks them. None also when what came is unreadable; isReached
// is false when nothing came.
Routine Co_FetchFonts(std::string bundlePath, Owned<Bundle>* fonts, bool* isReached);

}  // namespace LanguagePack
