/*
 * Remembers in a file for each player how far everything had come, and tells what has since fallen
 * behind. The constructor reads the file back, Note appends what has grown, and Lost compares the
 * memory with the present. Both take the present from Now and Goods, which read the loaded
 * ServerModel, so a player must be loaded before a Diary is made. The file is only ever appended
 * to.
 */
#include "tools/journey/Diary.h"

#include <algorithm>

#include "core/ExtensionMethod.h"
#include "data/ItemIdsData.h"
#include "data/model/ServerModel.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/Item.h"
#include "data/model/records/UserAttr.h"
#include "data/model/records/shop/PaymentStatsTotal.h"
#include "data/model/records/world/EvMissionStat.h"
#include "data/model/records/world/StructureSkins.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/files/Files.h"
#include "engine/values/Text.h"
#include "events/EventHelper.h"
#include "stage/records/Attempt.h"
#include "tools/journey/EventTour.h"
#include "tools/journey/Standing.h"

using ExtensionMethod::IntValue;

static constexpr const char* GOODS =
    "goods ";  // begins a line of the file; any other is "NAME|SERVER|EVENT|ROUND|COUNT"

// Follows whichever player is loaded at the time of the call; Note relies on this to find out that
// it has become another.
static std::string PathOfPlayer() {
    return Files::SaveFolder() + "/diary-" + Files::SafeName(ServerModel::Instance().user_id());
}

// Lines are read in the order in which they were written, so the last one of a name wins. "points
// of event 8|1|8|12|40" becomes 40 points, known by the server, in round 12 of event 8. A line
// without exactly five parts makes no entry.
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
    // What counts 0 is left out, and Lost takes a missing name for 0, so the two mean the same.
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
    for (const std::string& reward : Text::Split(UserFlagExtension::HVN_REWARD_HISTORY.Get(), ','))
        if (const auto parts = Text::Split(reward, '_'); parts.size() == 4)
            add(Text::Format("reward {0} of event {1}", parts[3], parts[1]), 1, EKnownBy::DEVICE, IntValue(parts[1]),
                IntValue(parts[2]));

    for (const EventTour& tour : EventTour::All()) {
        if (!tour.standing) continue;
        const EventTour::Standing standing = tour.standing();
        const int event = tour.event;
        add(Text::Format("points of event {0}", event), standing.points, EKnownBy::SERVER, event, standing.round);
        add(Text::Format("place in event {0}", event), standing.hasPlace, EKnownBy::SERVER, event, standing.round);
    }
    return now;
}

// A booster taken along counts until its stage can be played: if the game ends before, the next start gives it back.
std::string Diary::Goods() {
    const ServerModel& model = ServerModel::Instance();
    std::map<std::string, int> items;
    // Used up items are left out, so that having none reads the same whether or not the model
    // still has a record of the item.
    for (const auto& [id, item] : model.item_set)
        if (item->count > 0) items[id] = item->count;
    // With 2 left of item 3 and 1 paid for the attempt, the text still says "3:3".
    for (const ItemIdsData& item : Attempt::Paid())
        if (item.item_type == ItemIdsData::ITEM) items[Text::Format("{0}", item.item_subId)] += item.item_count;
    std::string goods = Text::Format("{0} stars, {1} cash,", model.user_attr->star, model.user_attr->cash);
    // The map is sorted, so equal goods always give equal texts, and Note and Lost can compare
    // them as such.
    for (const auto& [id, count] : items) goods += Text::Format(" {0}:{1}", id, count);
    return goods;
}

void Diary::AddCalls(Json& calls) {
    for (const EventTour& tour : EventTour::All())
        if (tour.addCalls) tour.addCalls(calls);
}

// Writing and comparing

void Diary::Keep(const std::string& name, const Entry& entry) {
    // A new name starts with round 0 and count 0, so its first count, which is above 0, gets
    // written.
    Entry& known = _entries[name];
    // Within a round only growth is kept: after 40 points, 30 change nothing, and Lost can still
    // tell the difference. Another round replaces the entry even with less, such as 5 points in
    // round 13 after 40 in round 12.
    if (known.round == entry.round && known.count >= entry.count) return;
    known = entry;
    Files::Append(
        _path, Text::Format("{0}|{1}|{2}|{3}|{4}\n", name, int(entry.knownBy), entry.event, entry.round, entry.count));
}

void Diary::Note() {
    // Another player has been loaded: their own file is read before anything is compared or
    // written, or the two would mix.
    if (PathOfPlayer() != _path) *this = Diary();
    for (const auto& [name, entry] : Now()) Keep(name, entry);
    // Goods may shrink as well as grow, so every change is written, but not the same text twice in
    // a row.
    if (const std::string goods = Goods(); _goods.empty() || _goods.back() != goods) {
        Files::Append(_path, GOODS + goods + "\n");
        _goods.push_back(goods);
        if (_goods.size() > REMEMBERED_GOODS) _goods.pop_front();
    }
}

// What a round has brought may go with it.
bool Diary::IsOver(const std::string& name, const Entry& entry, const Entries& now) {
    // Round 0 marks what lasts for ever, so its loss is never excused.
    if (entry.round == 0) return false;
    // While the name is still there, only a later round excuses a smaller count.
    if (const auto found = now.find(name); found != now.end()) return found->second.round > entry.round;
    // The name has gone altogether. That is in order once its event is unknown, or its round
    // neither runs nor gives out rewards any more.
    const auto* event = EventHelper::GetEventBaseByEventId(entry.event);
    return !event || std::ranges::none_of(event->RunningOrInRewardTime(),
                                          [&](const auto& round) { return round->subevent_id == entry.round; });
}

// With stage 41 remembered and 40 now, the text is "stage: 40 after 41; ". Only entries known by
// `whom` are looked at, and goods belong to the device's part.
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
    // After notes of 5 and then 3 stars, 5 again is reported, but 2 isn't, as that was never
    // noted.
    if (whom == EKnownBy::DEVICE && !_goods.empty() && _goods.back() != goods && std::ranges::count(_goods, goods))
        lost += Text::Format("goods: {0} after {1}; ", goods, _goods.back());
    return lost;
}
