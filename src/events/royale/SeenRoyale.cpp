#include "events/royale/SeenRoyale.h"

#include "core/ExtensionMethod.h"
#include "engine/values/Text.h"
#include "storage/ELOCAL_DATA_KEY.h"
#include "storage/Stored.h"

using namespace ELOCAL_DATA_KEY;

static std::string Write(const SeenRoyale::Teams& teams) {
    return Text::Format("{0},{1},{2},{3}", teams[0], teams[1], teams[2], teams[3]);
}

static void Read(SeenRoyale::Teams& teams, const PlayerValue<std::string>& stored) {
    const auto values = Text::Split(stored.Get(), ',');
    if (values.size() != teams.size()) return;
    for (size_t team = 0; team < teams.size(); ++team) teams[team] = ExtensionMethod::IntValue(values[team]);
}

SeenRoyale SeenRoyale::Of(int raceId) {
    SeenRoyale seen;
    if (!ROYALE_PREV_SEASON.In(raceId).Get()) return seen;
    seen.rank = ROYALE_PREV_RANK.Get();
    seen.score = ROYALE_PREV_SCORE.Get();
    seen.teamRank = ROYALE_PREV_TEAM_RANK.Get();
    Read(seen.teamRanks, ROYALE_PREV_ALL_TEAM_RANK);
    Read(seen.teamScores, ROYALE_PREV_ALL_TEAM_SCORE);
    return seen;
}

void SeenRoyale::Remember(int raceId) const {
    const LocalDataManager::OneChange change;
    ROYALE_PREV_SEASON.In(raceId).Set(true);
    ROYALE_PREV_RANK.Set(rank);
    ROYALE_PREV_SCORE.Set(score);
    ROYALE_PREV_TEAM_RANK.Set(teamRank);
    ROYALE_PREV_ALL_TEAM_RANK.Set(Write(teamRanks));
    ROYALE_PREV_ALL_TEAM_SCORE.Set(Write(teamScores));
}

void SeenRoyale::RememberScore(int raceId, int score) {
    SeenRoyale seen = Of(raceId);
    seen.score = score;
    seen.Remember(raceId);
}

void SeenRoyale::Forget(int raceId) { ROYALE_PREV_SEASON.In(raceId).Set(false); }
