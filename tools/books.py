"""Compares the two books of a player: what their devices say that they got, and what the game server has booked.

A device writes its book beside the saves (src/tools/journey/DeviceBook.h). tools/failures joins those of all starts in one
file, and adds two lines of its own:

    device|tablet               whose lines follow
    open|18:80|40:80            the rounds of events that the server had not settled by then

A complaint is a fault of the game, or of a rule in here. Whoever finds that a rule was wrong gives books_test.py the lines
that it stumbled over.
"""
import collections
import itertools
import json
import re
import sqlite3

GROWN_HEARTS = "1011"
# Where the points of ranked events wait for the server, by the event's number
RANKED = {18: "BACKUP", 21: "BACKUP", 19: "PERMANENT", 30: "PERMANENT", 736: "PERMANENT"}
# Those of others, with the server's reason, and how many the player gets for nothing each day
COUNTED = [("coffee/addbean", 40, "PERMANENT", 3), ("coffee/addscore", 40, "BACKUP", 0),
           ("quillon/addpoint", 38, "PERMANENT", 0)]
POURED = 40, "BACKUP"
QUEST, QUEST_DONE = 38, "quillon/questclear"
FOR_QUEST = QUEST, "PERMANENT"
BURRITO = 736       # pays only the members of a team that has reached its goal
RANKING, LEVEL = 13, "HIGH_LEVEL_STAGE_CLEAR_BACKUP"

# The calls that bring points, and to which event; a team's have none
COUNTING = {"punch/addscore": 18, "taco/addwafflecnt": 19, "hero/clearstage": 21, "royale/addcnt": 30,
            "royale/addprivatecnt": 30, "quillon/addpoint": 38, "coffee/addbean": 40, "coffee/addscore": 40,
            "burrito/addpoint": 736, "ranking/stageclear": RANKING, "team/incscore": 0}
CARRIED_OUT = "none", "lost"        # without a failure, or only the answer was lost
UPLOADS = "offline/validate/log", "offline/hb/log"

# Rewards that each round of an event pays once
PAID_BY = {"punch/reward": 18, "hero/reward": 21, "taco/reward": 19, "coffee/reward": 40, "royale/reward": 30,
           "burrito/reward": BURRITO, "royale/completeprivatemission": 30, "taro/getfinalreward": 37,
           "ranking/getfinalreward": RANKING, "tube/reward": 32}
ONCE = set(PAID_BY)
# What a popup shows the player beside those: rewards of calls, missions, the roulette, the level-up, feasts and worlds
SHOWN = ONCE | {"event/update", "message/accept", "taro/drawcard", "tube/endgame", "team/reward",
                "quillon/questclear", "quillon/reward", "wpayment/installjukebox",
                "action/1008", "action/1015", "action/1017", "action/1023", "action/1024", "action/1025"}
# No icon, unless they come late: a finder's reward, the coins of a stage, what adverts, a season's offer and the shop
# bring, and the thanks for a heart
PARTLY_SHOWN = {"action/1016", "ranking/stageclear", "advertise/reward", "seasonoffer/reward", "cashshop/getdailycash",
                "cashshop/gettargetedoffercash", "wpayment/freeoffer",
                "payment/cash/accept", "wpayment/mycard/accept", "wpayment/mycard/recover", "teamchat/offerhelp"}
OF_CLEARS = {"action/1014"}         # the boosters are shown, and the coins fly to their bar


def ask(saves, query):
    with sqlite3.connect(f"file:{saves / 'server/world.db'}?mode=ro", uri=True) as server:
        return server.execute(query).fetchall()


def player_of(saves):
    """Others of the same database don't play now."""
    (user,), = ask(saves, "SELECT user_id FROM gains ORDER BY id DESC LIMIT 1")
    return user


def open_rounds(saves, user):
    """Of the player, as "18:80" for the round 80 of the event 18. Each is settled once its reward can't be claimed any
    more, and what it still owed has come by letter. Points that come later still open it again for another letter."""
    return {f"{event}:{number}" for event, number in
            ask(saves, f"SELECT event, round FROM open_rounds WHERE user_id = '{user}'")}


class Books:
    """What the player got since the copy `before`: on the device, and in the server's tables."""

    def __init__(self, before, saves):
        self.before, self.saves = before, saves
        self.device = [line.split("|") for line in (saves / "book").read_text().splitlines()]
        self.player = player_of(saves)
        last, = self.ask("SELECT IFNULL(MAX(id), 0) FROM gains", before)[0]
        self.gains = self.ask(f"SELECT time, reason, goods FROM gains WHERE id > {last} ORDER BY id")

    def ask(self, query, saves=None):
        return ask(saves or self.saves, query)

    def noted(self, wanted):
        return [line for kind, *line in self.device if kind == wanted]

    def goods_of(self, reasons):
        """Of what is timed the offline log has no count."""
        sums = collections.Counter()
        for _, reason, goods in self.gains:
            what, _, count = goods.rpartition(":")
            if reason in reasons and ":" in what and int(count) >= 0:
                sums[what] += max(1, int(count))
        return sums

    def points(self):
        """The device's lines, where those of the flags in which points wait for the server are ("points", (event, flag,
        round), before, now), and those of other flags are left out. When the next round begins, the points of the last
        one make way to a flag of their own."""
        of_points = re.compile(r"(PERMANENT|BACKUP)_(\d+)(_LAST)?")
        first, held = {}, {}
        for key, *values in self.noted("flag"):
            if (flag := of_points.fullmatch(key)) and not flag[3]:
                number, count = split_flag(values[0])
                first.setdefault((int(flag[2]), flag[1], number), count)
        for kind, *line in self.device:
            if kind != "flag":
                yield kind, line
            elif (flag := of_points.fullmatch(line[0])) and line[2]:
                (old_round, old), (new_round, new) = map(split_flag, line[1:])
                key = int(flag[2]), flag[1], new_round
                if old_round != new_round:
                    old = held.get(key, first.get(key, 0)) if flag[3] else 0
                held[key] = new
                yield "points", (key, old, new)

    def growth(self):
        """What the player has earned: how much those flags grow in which it waits for the server."""
        taken = collections.defaultdict(list)   # from the flags for requests; without an answer it may come back
        refused, failed = set(), None           # events, and the number of the last line
        unanswered = set()                      # events; the same request comes again
        for number, (kind, line) in enumerate(self.points()):
            if kind == "request" and (events := events_of(line[1])):
                refused = refused | events if line[0] == "refused" else refused - events
                failed = number if line[0] == "failed" else None
                if line[0] in CARRIED_OUT:      # the oldest of them
                    for key, portions in taken.items():
                        if key[0] in events - unanswered:
                            del portions[:1]
                    unanswered = unanswered | events if line[0] == "lost" else unanswered - events
            elif kind == "request" and line == ["refused", "offline/validate/log"]:     # what waits goes with it
                for portions in taken.values():
                    yield from ((*key, -lost) for lost, _, key in portions)
                taken.clear()
            elif kind == "points":
                key, old, new = line
                more = new - old
                if old and abs(new) < abs(old) and old * new >= 0:      # a streak that broke gives a number below 0
                    taken[key[:2]].append((-more, number, key))
                    refused.discard(key[0])
                elif more:
                    # A request is refused, or given up after failing for days, or an answer brings the old flag.
                    back = [portion for portion in taken[key[:2]]
                            if portion[0] == more and (key[0] in refused or number - 1 in (failed, portion[1]))]
                    if back:
                        taken[key[:2]].remove(back[0])
                    else:
                        yield *key, more

    def beyond_goal(self):
        """Points that still wait on a device when it hears that their quest is finished, below 0. They count for nothing,
        whether they go with it or are sent. Of those that were earned while it hadn't heard so, `overtaken` tells."""
        waiting, device, is_unheard = {}, None, False
        for kind, line in self.points():
            if kind == "device":
                device, = line
            elif kind == "points" and line[0][:2] == FOR_QUEST and not is_unheard:
                key, _, count = line
                waiting[device] = key, count
            elif kind == "request" and line[0] in CARRIED_OUT and QUEST_DONE in line[1].split():
                is_unheard = line[0] == "lost"
                if not is_unheard and device in waiting:
                    key, count = waiting.pop(device)
                    yield *key, -count

    def overtaken(self):
        """Points that may have nothing to count for any more, below 0. They were still on one device when the player
        finished the same quest on another, unless they count for the next one, or poured the same coffee there again. Or
        the quest was finished already, and the player hadn't heard so."""
        waiting = collections.defaultdict(collections.Counter)      # for an answer, by device
        device, has_made_coffee, is_quest_over = None, False, False

        def late(is_over):
            for owner, points in waiting.items():
                for key in list(points):
                    if is_over(key) and owner != device:
                        yield *key, -points.pop(key)

        for kind, line in self.points():
            if kind == "device":
                has_made_coffee &= line[0] == device
                device = line[0]
            elif kind == "request":
                how, calls = line
                events = events_of(calls)
                if how not in ("dropped", "failed"):
                    waiting[device] = collections.Counter(
                        {key: count for key, count in waiting[device].items() if key[0] not in events})
                has_made_coffee |= "coffee/makecoffee" in calls
                if QUEST_DONE in calls.split() and how in CARRIED_OUT:
                    yield from late(lambda key: key[0] == QUEST)
                    is_quest_over = how == "lost"
            elif kind == "points":
                key, old, new = line
                if is_quest_over and key[0] == QUEST and new > old:
                    yield *key, old - new
                if old > new >= 0:
                    waiting[device][key] += old - new
                elif new > old and key[:2] == POURED and not has_made_coffee:
                    yield from late(lambda waits: waits == key)

    def score(self, event, number, saves=None):
        """The player's points and counts in a round."""
        rows = self.ask(f"""SELECT points, counts FROM scores
                            WHERE user_id = '{self.player}' AND event = {event} AND round = {number}""", saves)
        return (rows[0][0], json.loads(rows[0][1])) if rows else (0, {})


def events_of(calls):
    """Those that get points by this request."""
    return {COUNTING[call] for call in calls.split() if call in COUNTING}


def split_flag(text):
    """ "80_25" are 25 in the round 80."""
    number, _, count = text.partition("_")
    return int(number or 0), int(count or 0)


def played_and_lost(books):
    """Whoever has played on elsewhere before a device's log was uploaded is told on their return, and then loses it.
    Stages that were cleared are booked anew."""
    played, lost = collections.Counter(), collections.Counter()
    waiting, device, has_played_elsewhere = collections.defaultdict(list), None, set()
    for kind, *line in books.device:
        if kind == "device":
            device = line[0]
        elif kind == "request" and "init/re" in line[1] and device in has_played_elsewhere:
            lost.update(waiting.pop(device, []))
            has_played_elsewhere.discard(device)
        elif kind == "request" and line[1] in UPLOADS and line[0] in CARRIED_OUT:
            waiting.pop(device, None)
            has_played_elsewhere |= set(waiting)
        elif kind == "goods":
            action, goods, item, _, change, _ = line[0].split(":")
            if action != GROWN_HEARTS:
                name = f"action/{action} {goods}:{item}:{abs(int(change))}"
                played[name] += 1
                waiting[device].append(name)
    return played, lost


def changed_goods(books):
    (played, lost), booked = played_and_lost(books), collections.Counter()
    for _, reason, goods in books.gains:
        if reason.startswith("action/"):
            booked[f"{reason} {goods.replace('-', '')}"] += 1
    for change in played | booked:
        if not played[change] - lost[change] <= booked[change] <= played[change]:
            yield f"{change}: played {played[change]} times, booked {booked[change]}"


def points(books):
    ranked, others, overtaken = collections.Counter(), collections.Counter(), list(books.overtaken())
    lost_to_quests = {0}
    for event, _, _, less in overtaken:
        if event == QUEST:
            lost_to_quests |= {lost + less for lost in lost_to_quests}
    for event, name, number, more in itertools.chain(books.growth(), books.beyond_goal(),
                                                     (one for one in overtaken if one[0] != QUEST)):
        others[event, name] += more
        if RANKED.get(event) == name:
            ranked[event, number] += more
    for (event, number), played in ranked.items():
        now, before = (points + int(counts.get("cnt") or 0)
                       for points, counts in (books.score(event, number), books.score(event, number, books.before)))
        if (booked := now - before) != played:
            yield f"points of event {event}: played {played}, booked {booked}"
    for reason, event, name, daily in COUNTED:
        booked = sum(int(goods.split(":")[1]) for _, why, goods in books.gains if why == reason)
        gifts = {days * daily + lost for days in range(4) for lost in (lost_to_quests if event == QUEST else {0})}
        if booked - others[event, name] not in gifts:
            yield f"{reason}: played {others[event, name]}, booked {booked}"


def levels_of_ranking(books):
    """Only those that had to wait are in a flag. Between levels there are gifts, which count as one.

    A level that was cleared on two devices counts once, as on the later one. Had the first clear arrived before, the
    player would have been further there. On one of them it may have been a gift: a device whose clears wait lets the
    player go on with a stage.

    When an upload is refused, what waits goes with it, and the level is cleared anew."""
    seasons = collections.defaultdict(lambda: collections.defaultdict(dict))
    device, last, has_gift, waiting = None, None, False, []
    for kind, *line in books.device:
        if kind == "device":
            device, last, has_gift = line[0], None, False
        elif kind == "request" and is_gift_of_ranking(*line):
            if last:
                season, level = last
                seasons[season][level + 1].setdefault(device, set())
            has_gift = not last     # of the level before the next one
        elif kind == "request" and line == ["refused", "offline/validate/log"]:
            for points, cleared_for in waiting:
                cleared_for.discard(points)
            waiting = []
        elif kind == "request" and "ranking/stageclear" in line[1] and line[0] in CARRIED_OUT:
            waiting = []
        elif kind == "flag" and line[0] == LEVEL and line[-1]:
            season, points, level = map(int, line[-1].split("_")[:3])
            if has_gift:
                seasons[season][level - 1].setdefault(device, set())
            cleared_for = seasons[season][level].setdefault(device, set())
            cleared_for.add(points)
            waiting.append((points, cleared_for))
            last, has_gift = (season, level), False
    for season, levels in seasons.items():
        points = sum(sum(list(devices.values())[-1]) for devices in levels.values())
        last = max(level for level, devices in levels.items() if any(devices.values()))
        (now, counts), (before, _) = books.score(RANKING, season), books.score(RANKING, season, books.before)
        cleared = int(counts.get("stage") or 1) - 1
        if now - before < points or cleared < last:
            yield f"ranking: played up to level {last} for {points} points, booked up to {cleared} for {now - before}"


def is_gift_of_ranking(how, calls):
    return how in CARRIED_OUT and "ranking/stageclear" in calls and "ranking/update/point" not in calls


def runs_of_tube(books):
    query = "SELECT IFNULL(SUM(json_extract(json, '$.cnt')), 0) FROM records WHERE collection = 'tube_user_info'"
    (now,), (before,) = books.ask(query)[0], books.ask(query, books.before)[0]
    begun = sum(goods == "runs:1" for _, _, goods in books.gains)
    if now - before != begun:
        yield f"runs of the tube: begun {begun}, ended {now - before}"


def prizes(books):
    """What nobody came for is in a letter by the time when the server settles a round."""
    known = open_rounds(books.before, books.player).union(*books.noted("open"))
    for event, number in books.ask(f"""SELECT event, round FROM scores WHERE user_id = '{books.player}'
                                       AND points > 0 AND place = 0 AND event != {BURRITO}"""):
        if f"{event}:{number}" in known - open_rounds(books.saves, books.player):
            yield f"the prize of event {event} was never paid"


def orders(books):
    delivered = {order for order, in books.ask("SELECT order_id FROM tickets")}
    lost = [order for order, in books.noted("paid") if order not in delivered]
    yield from (f"the order {order} was paid and never delivered" for order in lost)
    trades = books.ask("SELECT ticket FROM card_trades JOIN tickets USING (ticket) WHERE is_paid AND order_id IS NULL")
    yield from (f"the trade {ticket} was paid and never delivered" for ticket, in trades)


def seen_for_nothing(books):
    """A mission shows its reward before its story. Whoever closes the game in between sees it again."""
    seen, last, cut_short, is_booked = collections.Counter(), None, None, False
    for kind, *line in books.device:
        if kind == "shown":
            last = line[1] if line[0] == "PopupSubtitleMissionAllClear" else None
        elif kind == "request" and "init" in line[1].split():       # a new start
            last, cut_short = None, last
        elif kind == "unseen":
            of_missions = [entry.partition("=")[2] for entry in line if entry.startswith("mission/")]
            if is_booked and last not in of_missions:       # its story was seen
                last = None
            is_booked = last in of_missions
            if cut_short in of_missions:
                seen.update(goods_in(cut_short))
                cut_short = None
    return seen


def goods_in(items):
    """ "1:0:500,3:3001:2" are 500 of 1:0, and two of 3:3001."""
    return collections.Counter({what: int(count) for what, _, count in (item.rpartition(":") for item in items.split(","))})


def owed_before(books):
    """Whoever left right after a reward sees it when they come back."""
    flags = books.ask(f"""SELECT json_extract(json, '$.value') FROM records WHERE user_id = '{books.player}'
                          AND collection = 'user_flag_set' AND key = 'UNSEEN_REWARDS'""", books.before)
    entries = [entry for flag, in flags for entry in (flag or "").split("|") if entry]
    return sum((goods_in(entry.partition("=")[2]) for entry in entries), collections.Counter())


def shown_rewards(books):
    shown, given, more = collections.Counter(), books.goods_of(SHOWN), books.goods_of(PARTLY_SHOWN)
    given.update(owed_before(books))
    given.update({what: count for what, count in books.goods_of(OF_CLEARS).items() if what.startswith("3:")})
    for _, items in books.noted("shown"):
        for item in items.split(","):
            shown.update(goods_in(item))
    shown.subtract(seen_for_nothing(books))
    for change, times in played_and_lost(books)[1].items():     # seen, and gone with the log
        reason, _, item = change.partition(" ")
        if reason in SHOWN | PARTLY_SHOWN:
            more.update({what: count * times for what, count in goods_in(item).items()})
    for what in shown | given:
        if not given[what] <= shown[what] <= given[what] + more[what]:
            yield f"rewards: got {what}:{given[what]}, saw {shown[what]}"


def paid_twice(books):
    """In a long case several rounds of an event end."""
    times = collections.defaultdict(set)
    for time, reason, goods in books.gains:
        if reason in ONCE and goods != "late_letters:1":
            times[reason].add(time)
    for reason, when in times.items():
        (now,), (before,) = (books.ask(f"""SELECT COUNT(*) FROM scores WHERE user_id = '{books.player}' AND place > 0
                                           AND event = {PAID_BY[reason]}""", saves)[0] for saves in (None, books.before))
        if len(when) > max(1, now - before):
            yield f"{reason}: paid at {' and '.join(sorted(when))}"


def compare(before, saves):
    books = Books(before, saves)
    for check in changed_goods, points, levels_of_ranking, runs_of_tube, prizes, orders, shown_rewards, paid_twice:
        yield from check(books)


