#include "events/royale/SeenRoyale.h"

#include "core/ExtensionMethod.h"
#include "engine/files/Preferences.h"
#include "engine/values/Text.h"
#include "storage/ELOCAL_DATA_KEY.h"

using namespace ELOCAL_DATA_KEY;

static std::string Write(const SeenRoyale::Teams& teams) {
    return Text::Format("{0},{1},{2},{3}", teams[0], teams[1], teams[2], teams[3]);
}

static void Read(SeenRoyale::Teams& teams, const char* key) {
    const auto values = Text::Split(Preferences::GetText(key), ',');
    if (values.size() != teams.size()) return;
    for (size_t team = 0; team < teams.size(); ++team) teams[team] = ExtensionMethod::IntValue(values[team]);
}

SeenRoyale SeenRoyale::Of(int raceId) {
    SeenRoyale seen;
    if (Preferences::GetInt(ROYALE_PREV_SEASON) != raceId) {
        Preferences::SetInt(ROYALE_PREV_SEASON, raceId);
        seen.Remember();
        return seen;
    }
    seen.rank = Preferences::GetInt(ROYALE_PREV_RANK);
    seen.score = Preferences::GetInt(ROYALE_PREV_SCORE);
    seen.teamRank = Preferences::GetInt(ROYALE_PREV_TEAM_RANK);
    Read(seen.teamRanks, ROYALE_PREV_ALL_TEAM_RANK);
    Read(seen.teamScores, ROYALE_PREV_ALL_TEAM_SCORE);
    return seen;
}

void SeenRoyale::RememberScore(int score) { Preferences::SetInt(ROYALE_PREV_SCORE, score); }

void SeenRoyale::Remember() const {
    Preferences::SetInt(ROYALE_PREV_RANK, rank);
    Preferences::SetInt(ROYALE_PREV_TEAM_RANK, teamRank);
    Preferences::SetText(ROYALE_PREV_ALL_TEAM_RANK, Write(teamRanks));
    Preferences::SetText(ROYALE_PREV_ALL_TEAM_SCORE, Write(teamScores));
    RememberScore(score);
}

void SeenRoyale::Forget() {
    for (const char* key : {ROYALE_PREV_RANK, ROYALE_PREV_SCORE, ROYALE_PREV_SEASON}) Preferences::Delete(key);
}
