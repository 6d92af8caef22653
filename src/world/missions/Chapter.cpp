#include "world/missions/Chapter.h"

#include "core/GameConfig.h"
#include "core/platform/NetworkHelper.h"
#include "data/model/ServerModel.h"
#include "data/model/ServerModelCache.h"
#include "data/model/records/Episode.h"
#include "data/statics/world/Mission.h"
#include "engine/values/Text.h"
#include "server/Server.h"

static std::string World() { return Text::From(int(GameConfig::GetWorldInfo())); }

// After a failure the record lies there again, since the answer to an earlier report may have brought an earlier
// chapter.
void Chapter::Open(int area) {
    ServerModel& model = ServerModel::Instance();
    const auto chapter = std::make_shared<ServerDatas::EpisodeHvn>();
    chapter->id = World();
    chapter->area = Text::From(area);
    chapter->isUnreported = true;
    model.episode_hvn_set.Set(chapter->id, chapter);
    ServerModelCache::SaveSoon(ServerModelCache::EChangedBy::SERVER);

    const auto onAnswered = [chapter](bool isSuccess) {
        if (!isSuccess) ServerModel::Instance().episode_hvn_set.Set(chapter->id, chapter);
    };
    if (NetworkHelper::IsOnline())
        Server::Instance().wepisode_set(onAnswered, area, int(GameConfig::GetWorldInfo()), false);
}

void Chapter::CatchUp() {
    const int area = ServerStatics::Mission::CheckEpisodeIdByMission(1);
    const auto known = ServerModel::Instance().episode_hvn_set.Get(World());
    if (area != ServerModel::Instance().currentEpisode() || (known && known->isUnreported)) Open(area);
}
