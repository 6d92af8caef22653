#include "tools/journey/Diary.h"

#include <algorithm>

#include "core/ExtensionMethod.h"
#include "data/model/ServerModel.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/events/TaroInfo.h"
#include "data/model/records/events/UserRaceInfo.h"
#include "data/model/records/races/CoffeeInfo.h"
#include "data/model/records/races/HeroInfo.h"
#include "data/model/records/races/PunchInfo.h"
#include "data/model/records/races/RoyaleInfo.h"
#include "data/model/records/shop/PaymentStatsTotal.h"
#include "data/model/records/team/Burrito.h"
#include "data/model/records/tube/TubeInfo.h"
#include "data/model/records/world/EvMissionStat.h"
#include "data/model/records/world/StructureSkins.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/files/Files.h"
#include "engine/values/Text.h"
#include "events/EventHelper.h"
#include "events/coffee_cave/CoffeeCave.h"
#include "events/hero/Hero.h"
#include "events/levelup/LevelUp.h"
#include "events/punch/Punch.h"
#include "events/royale/DiradAdizuz.h"
#include "events/taco_racing/TacoRacing.h"
#include "events/taro/Taro.h"
#include "events/tube/EveryoneTube.h"
#include "server/Server.h"
#include "tools/journey/Standing.h"

using ExtensionMethod::IntValue;

static constexpr const char* GOODS =
    "goods ";  // begins a line of the file; any other is "NAME|SERVER|EVENT|ROUND|COUNT"

static std::string PathOfPlayer() {
    return Files::SaveFolder() + "/diary-" + Files::SafeName(ServerModel::Instance().user_id());
}

Diary::Diary() : _path(PathOfPlayer()) {
    for (const std::string& line : Text::Split(Files::Read(_path).value_or(""), '\n')) {
        if (line.starts_with(GOODS)) _goods.push_back(line.substr(std::string_view(GOODS).size()));
        if (_goods.size() > REMEMBERED_GOODS) _goods.pop_front();
        if (const auto parts = Text::Split(line, '|'); parts.size() == 5)
            _entries[parts[0]] = {EKnownBy(IntValue(parts[1])), IntValue(parts[2]), IntValue(parts[3]),
                                  Text::ParseLong(parts[4]).value_or(0)};
    }
}

// What there is now

Diary::Entries Diary::Now() {
    const ServerModel& model = ServerModel::Instance();
    Entries now;
    const auto add = [&](const std::string& name, std::int64_t count, EKnownBy knownBy = EKnownBy::DEVICE,
                         int event = 0, int round = 0) {
        if (count > 0) now[name] = {knownBy, event, round, count};
    };
    add("stage", model.currentStage());
    for (const std::string& mission : Standing::Now().missions) add(mission, 1);
    for (const auto& [id, mission] : model.ev_mission_stat_set)
        if (mission->isClear()) add(Text::Format("mission {0} of event {1}", id, mission->event_id), 1);
    for (const auto& [group, skins] : model.structure_skins_set)
        for (const auto& [skin, data] : skins->data) add(Text::Format("look {0} of {1}", skin, group), 1);
    for (const auto& [id, purchases] : model.payment_stats_total_set)
        add("purchases of " + id, IntValue(purchases->cnt), EKnownBy::SERVER);

    // Rewards that the device pays, such as "PERMANENT_8_12_5": number 5 in round 12 of event 8.
    for (const std::string& reward :
         Text::Split(UserFlagExtension::GetText(UserFlagExtension::HVN_REWARD_HISTORY), ','))
        if (const auto parts = Text::Split(reward, '_'); parts.size() == 4)
            add(Text::Format("reward {0} of event {1}", parts[3], parts[1]), 1, EKnownBy::DEVICE, IntValue(parts[1]),
                IntValue(parts[2]));

    const auto addRace = [&](int event, const std::string& round, std::int64_t points, int place) {
        add(Text::Format("points of event {0}", event), points, EKnownBy::SERVER, event, IntValue(round));
        add(Text::Format("place in event {0}", event), place > 0, EKnownBy::SERVER, event, IntValue(round));
    };
    using namespace EventHelper;
    if (const auto& race = model.punch_info)
        addRace(Punch::EVENT_ID, race->race_id, IntValue(race->score), IntValue(race->rank));
    if (const auto& race = model.hero_info)
        addRace(Hero::EVENT_ID, race->race_id, race->ClearCount(), IntValue(race->rank));
    if (const auto& race = model.user_race_info)
        addRace(TacoRacing::EVENT_ID, race->race_id, race->taco_cnt(), race->rank);
    if (const auto& race = model.coffee_info)
        addRace(CoffeeCave::EVENT_ID, race->race_id, IntValue(race->score), IntValue(race->rank));
    if (const auto& race = model.royale_race_info)
        addRace(DiradAdizuz::EVENT_ID, race->race_id, IntValue(race->cnt), IntValue(race->rank));
    if (const auto& race = model.tube_info)
        addRace(EveryoneTube::EVENT_ID, race->race_id, IntValue(race->cnt), race->rank);
    if (const auto& cards = model.taro_info) {
        int drawn = 0;
        for (const auto& [id, card] : model.taro_card_set) drawn += card->IsReceived();
        addRace(Taro::EVENT_ID, cards->race_id, drawn, !cards->taro_final_reward.empty());
    }
    return now;
}

std::string Diary::Goods() {
    const Standing now = Standing::Now();
    return Text::Format("{0} stars, {1} cash, {2}", now.stars, now.cash, Text::Join(now.items, " "));
}

void Diary::AddCalls(Json& calls) {
    using namespace EventHelper;
    GroupRace* const races[] = {&Punch::It(), &Hero::It(), &TacoRacing::It(), &CoffeeCave::It(), &DiradAdizuz::It()};
    for (GroupRace* race : races)
        for (const auto& round : race->Get(false, false)) race->AddStandingCalls(calls, round->subevent_id);
    for (const auto& round : Taro::It().Get(false, false))
        calls.Add(Server::Instance().taro({}, round->subevent_id, true).PublishToJsonClass());
    for (const auto& season : EveryoneTube::It().Get(false, false))
        calls.Add(Server::Instance().tube({}, season->subevent_id, true).PublishToJsonClass());
}

// Writing and comparing

void Diary::Keep(const std::string& name, const Entry& entry) {
    Entry& known = _entries[name];
    if (known.round == entry.round && known.count >= entry.count) return;
    known = entry;
    Files::Append(
        _path, Text::Format("{0}|{1}|{2}|{3}|{4}\n", name, int(entry.knownBy), entry.event, entry.round, entry.count));
}

void Diary::Note() {
    if (PathOfPlayer() != _path) *this = Diary();
    for (const auto& [name, entry] : Now()) Keep(name, entry);
    if (const std::string goods = Goods(); _goods.empty() || _goods.back() != goods) {
        Files::Append(_path, GOODS + goods + "\n");
        _goods.push_back(goods);
        if (_goods.size() > REMEMBERED_GOODS) _goods.pop_front();
    }
}

// What a round has brought may go with it.
bool Diary::IsOver(const std::string& name, const Entry& entry, const Entries& now) {
    if (entry.round == 0) return false;
    if (const auto found = now.find(name); found != now.end()) return found->second.round > entry.round;
    const auto* event = EventHelper::GetEventBaseByEventId(entry.event);
    return !event || std::ranges::none_of(event->Get(false, false),
                                          [&](const auto& round) { return round->subevent_id == entry.round; });
}

std::string Diary::Lost(EKnownBy whom) const {
    const Entries now = Now();
    std::string lost;
    for (const auto& [name, entry] : _entries) {
        const auto found = now.find(name);
        const std::int64_t count = found == now.end() ? 0 : found->second.count;
        if (entry.knownBy == whom && count < entry.count && !IsOver(name, entry, now))
            lost += Text::Format("{0}: {1} after {2}; ", name, count, entry.count);
    }
    // A kill can fall behind a change that nobody has noted yet, but never bring back what was before the last one.
    const std::string goods = Goods();
    if (whom == EKnownBy::DEVICE && !_goods.empty() && _goods.back() != goods && std::ranges::count(_goods, goods))
        lost += Text::Format("goods: {0} after {1}; ", goods, _goods.back());
    return lost;
}
