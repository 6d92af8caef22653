#!/usr/bin/env python3
"""What the comparison of tools/failures takes for a fault of the game, and what not: tools/books_test.py

Most cases are lines over which a rule has once stumbled. Each has to pass with what the server had booked, and to fail
with anything else.
"""
import json
import sqlite3
import tempfile
import unittest
from pathlib import Path

import books

PLAYER, STRANGER = 598493788, 700864346      # of one database
TABLES = """
    PRAGMA synchronous = OFF;
    PRAGMA journal_mode = OFF;
    BEGIN;
    CREATE TABLE gains (id INTEGER PRIMARY KEY, time TEXT, user_id TEXT, reason TEXT, goods TEXT);
    CREATE TABLE scores (event INTEGER, round INTEGER, user_id TEXT, points INTEGER, counts TEXT, place INTEGER);
    CREATE TABLE open_rounds (event INTEGER, round INTEGER, user_id TEXT);
    CREATE TABLE records (user_id TEXT, collection TEXT, key TEXT, json TEXT);
    CREATE TABLE tickets (ticket TEXT, order_id TEXT);
    CREATE TABLE card_trades (ticket TEXT, is_paid INTEGER);"""


class Case(unittest.TestCase):
    def setUp(self):
        folder = tempfile.TemporaryDirectory()
        self.addCleanup(folder.cleanup)
        self.folder, self.number = Path(folder.name), 0

    def saves(self, gains=(), scores=(), paid=(), still_open=(), records=(), tickets=(), trades=()):
        """A copy of the saves. Gains are "REASON GOODS" or "TIME REASON GOODS", rounds "EVENT:ROUND"."""
        self.number += 1
        saves = self.folder / str(self.number)
        (saves / "server").mkdir(parents=True)
        server = sqlite3.connect(saves / "server/world.db")
        server.executescript(TABLES)
        for gain in "action/2001 5:0:-1", *gains:       # the first one lies before the case
            *time, reason, goods = gain.split()
            server.execute("INSERT INTO gains (time, user_id, reason, goods) VALUES (?, ?, ?, ?)",
                           (*(time or ["2027-07-26"]), PLAYER, reason, goods))
        for name, points, *counts in scores:
            server.execute("INSERT INTO scores VALUES (?, ?, ?, ?, ?, ?)",
                           (*map(int, name.split(":")), PLAYER, points, json.dumps(dict(*counts)), name in paid))
        for name in still_open:
            server.execute("INSERT INTO open_rounds VALUES (?, ?, ?)", (*map(int, name.split(":")), PLAYER))
        owed = "user_flag_set", "UNSEEN_REWARDS", {"value": "letters/9=3:3011:1"}
        for player, collection, key, record in [(STRANGER, *owed), *((PLAYER, *record) for record in records)]:
            server.execute("INSERT INTO records VALUES (?, ?, ?, ?)", (player, collection, key, json.dumps(record)))
        server.executemany("INSERT INTO tickets VALUES (?, ?)", tickets)
        server.executemany("INSERT INTO card_trades VALUES (?, ?)", trades)
        server.commit()
        server.close()
        return saves

    def complaints(self, rule, book, before=None, **now):
        saves = self.saves(**now)
        (saves / "book").write_text("".join(line.strip() + "\n" for line in book.strip().splitlines()))
        return list(rule(books.Books(self.saves(**before or {}), saves)))


class Points(Case):
    """Of Punch, whose points wait in the flag BACKUP_18."""

    EARNED = "flag|BACKUP_18|94_0|94_50"
    TAKEN = "flag|BACKUP_18|94_50|94_0"

    def check(self, book, points, still_open=("18:94",)):
        for booked in points, points + 50, points - 50:
            with self.subTest(book=book, booked=booked):
                found = self.complaints(books.points, book, scores=[("18:94", 730 + booked)],
                                        before={"scores": [("18:94", 730)], "still_open": still_open})
                told = [f"points of event 18: played {points}, booked {booked}"]
                self.assertEqual(found, [] if booked == points else told)

    def test_are_counted_once(self):
        sent = "request|none|offline/validate/log\nrequest|none|team/incscore punch/addscore"
        self.check(f"device|robin\n{self.EARNED}\n{self.TAKEN}\n{sent}", 50)
        self.check(f"device|robin\n{self.EARNED}\n{self.TAKEN}\n{sent}\n{self.EARNED}\n{self.TAKEN}\n{sent}", 100)

    def test_that_come_back_are_not_earned_anew(self):
        refused = "request|refused|team/incscore punch/addscore"
        failed = "request|failed|team/incscore punch/addscore"
        team = 'flag|POINTS_FOR_TEAM||{"args":{"team_id":"1","point":"1"},"api":"/team/incscore/v1"}'
        others = "request|none|offline/validate/log\nrequest|none|hero/clearstage"
        for way in (
            f"{refused}\n{self.EARNED}",
            f"{refused}\n{others}\n{self.EARNED}",
            f"request|dropped|punch/addscore\ndevice|robin\n{refused}\n{self.EARNED}",
            f"{refused}\n{team}\n{self.EARNED}",
            f"{failed}\nquits|\ndevice|robin\nrequest|none|init\n{failed}\n{self.EARNED}",     # given up after some days
            f"{failed}\nquits|\ndevice|robin\nrequest|none|init\n{failed}\n{team}\n{self.EARNED}",
            self.EARNED,                                                                       # an answer from before
            f"{team}\n{self.EARNED}",
        ):
            self.check(f"device|robin\n{self.EARNED}\n{self.TAKEN}\n{way}\n{self.TAKEN}\nrequest|none|punch/addscore", 50)

    def test_may_come_back_when_older_ones_have_arrived(self):
        """The server fails at the ranking's calls, which some of them go with."""
        earned = "flag|BACKUP_18|94_0|94_{0}\nflag|BACKUP_18|94_{0}|94_0"
        for lost in "", "request|lost|punch/addscore\n":
            self.check(f"""device|robin
                           {earned.format(30)}
                           {earned.format(50)}
                           {lost}request|none|punch/addscore
                           request|failed|ranking/stageclear punch/addscore
                           {earned.format(50)}
                           request|none|punch/addscore""", 80)

    def test_go_with_a_log_that_is_refused(self):
        self.check(f"""device|robin
                       {self.EARNED}
                       {self.TAKEN}
                       request|refused|offline/validate/log
                       {self.EARNED}
                       {self.TAKEN}
                       request|none|punch/addscore""", 50)

    def test_of_the_last_round_make_way_for_the_next(self):
        self.check("""device|robin
                      flag|BACKUP_18|94_0|94_50
                      request|dropped|init
                      device|robin
                      flag|BACKUP_18_LAST||94_50
                      flag|BACKUP_18|94_50|95_0
                      flag|BACKUP_18_LAST|94_50|94_0
                      request|none|punch/addscore""", 50)
        self.check("""device|robin
                      flag|BACKUP_18_LAST||94_50
                      flag|BACKUP_18|94_50|95_0
                      flag|BACKUP_18_LAST|94_50|94_100
                      flag|BACKUP_18_LAST|94_100|94_0
                      request|none|punch/addscore""", 50)      # the first 50 are from before the case

    def test_of_the_last_round_may_be_earned_when_the_clock_was_ahead(self):
        self.check("""device|robin
                      flag|BACKUP_18_LAST||94_50
                      flag|BACKUP_18_LAST|94_50|94_0
                      request|none|punch/addscore""", 50)

    def test_that_come_after_the_reward_count_too(self):
        """It was taken, or has come by letter, while they waited."""
        back = "\ndevice|robin\nrequest|none|punch/addscore\nopen"
        for how in "dropped", "failed", "lost":
            left = f"device|robin\n{self.EARNED}\n{self.TAKEN}\nrequest|{how}|punch/addscore\nopen|18:94\n"
            for elsewhere in "request|none|punch/reward\nopen|18:94", "request|none|message/stat\nopen":
                self.check(f"{left}device|tablet\n{elsewhere}{back}", 50)
            self.check(f"{left}device|robin\nrequest|{how}|punch/addscore\nrequest|none|message/stat\nopen{back}", 50)


class Quests(Case):
    def test_that_another_device_has_finished_need_no_more_points(self):
        phone = """device|robin
                   flag|PERMANENT_38|94_0|94_31
                   flag|PERMANENT_38|94_31|94_0
                   request|failed|team/incscore ranking/stageclear quillon/addpoint
                   request|none|coffee/addbean
                   device|tablet
                   flag|PERMANENT_38|94_0|94_2
                   flag|PERMANENT_38|94_2|94_0
                   request|none|quillon/addpoint\n"""
        # Unless it has taken a new one by then, for which they count.
        for rest, right in ("request|none|quillon/questclear", {2, 33}), ("request|dropped|quillon/questclear", {33}):
            for booked in 2, 31, 33, 64:
                found = self.complaints(books.points, phone + rest, gains=[f"quillon/addpoint points:{booked}"])
                self.assertEqual(found, [] if booked in right else [f"quillon/addpoint: played 33, booked {booked}"])

    def test_that_are_finished_need_no_more_points(self):
        """Without a network the player has gone on with one whose goal they had reached."""
        book = """device|robin
                  flag|PERMANENT_38|94_0|94_347
                  flag|PERMANENT_38|94_347|94_0
                  request|dropped|quillon/addpoint
                  flag|PERMANENT_38|94_0|94_223
                  request|none|quillon/addpoint
                  device|robin
                  {}
                  flag|PERMANENT_38|94_0|94_16
                  flag|PERMANENT_38|94_16|94_0
                  request|none|quillon/addpoint"""
        gone = "request|none|quillon/getquest\nflag|PERMANENT_38|94_223|94_0"
        sent = """request|dropped|quillon/getquest
                  flag|PERMANENT_38|94_223|94_0
                  flag|PERMANENT_38|94_0|94_223
                  flag|PERMANENT_38|94_223|94_0
                  request|none|quillon advertise userattr quillon/addpoint
                  request|none|quillon/getquest"""
        for way, right in (
            (f"request|none|quillon/questclear\n{gone}", 363),
            (f"request|none|quillon/questclear\n{sent}", 363),
            (f"request|dropped|quillon/questclear\n{gone}", 586),      # it isn't finished, and they count
            (gone, 586),
        ):
            for booked in 16, 347, 363, 570, 586, 710:
                found = self.complaints(books.points, book.format(way), gains=[f"quillon/addpoint points:{booked}"])
                self.assertEqual(found, [] if booked == right else [f"quillon/addpoint: played {right}, booked {booked}"])

    def test_that_were_finished_unheard_need_no_more_points(self):
        book = """device|robin
                  flag|PERMANENT_38|100_0|100_200
                  flag|PERMANENT_38|100_200|100_0
                  request|none|quillon/addpoint
                  request|lost|quillon/questclear
                  flag|PERMANENT_38|100_0|100_82
                  request|none|quillon/questclear
                  request|none|quillon/getquest
                  flag|PERMANENT_38|100_82|100_0
                  flag|PERMANENT_38|100_0|100_50
                  flag|PERMANENT_38|100_50|100_0
                  request|none|quillon/addpoint"""
        for booked, is_right in (250, True), (282, False), (249, False), (168, False):
            found = self.complaints(books.points, book, gains=[f"quillon/addpoint points:{booked}"])
            self.assertEqual(found, [] if is_right else [f"quillon/addpoint: played 332, booked {booked}"])


class Coffee(Case):
    BEANS = "flag|PERMANENT_40|94_0|94_6\nflag|PERMANENT_40|94_6|94_0\nrequest|none|coffee/addbean"
    MILK = "flag|BACKUP_40||94_20"
    POURED = "flag|BACKUP_40|94_20|94_0"

    def test_beans_also_come_for_nothing(self):
        for booked, faults in (6, 0), (9, 0), (12, 0), (8, 1), (3, 1):
            found = self.complaints(books.points, f"device|robin\n{self.BEANS}", gains=[f"coffee/addbean bean:{booked}"])
            self.assertEqual(found, [f"coffee/addbean: played 6, booked {booked}"] * faults)

    def test_milk_of_one_coffee_counts_on_one_device(self):
        left = f"device|robin\n{self.MILK}\n{self.POURED}\nrequest|dropped|coffee/addscore\ndevice|tablet\n"
        again = f"{self.MILK}\n{self.POURED}\nrequest|none|coffee/addscore"
        for book, points in (left + again, 20), (f"{left}request|none|coffee/makecoffee\n{again}", 40):
            for booked in 20, 40:
                found = self.complaints(books.points, book, gains=[f"coffee/addscore score:{booked}"])
                told = [f"coffee/addscore: played {points}, booked {booked}"]
                self.assertEqual(found, [] if booked == points else told)


class LevelsOfRanking(Case):
    CLEAR = "request|none|team/incscore ranking/update/point ranking/stageclear coffee/addbean"
    GIFT = "request|none|ranking/stageclear ranking"

    def level(self, level, points, how="none"):
        note = f"94_{points}_{level}_50_0"
        return f"""flag|HIGH_LEVEL_STAGE_CLEAR_BACKUP||{note}
                   flag|HIGH_LEVEL_STAGE_CLEAR_BACKUP|{note}|{note.replace('_50_', '_65_')}
                   flag|HIGH_LEVEL_STAGE_CLEAR_BACKUP|{note}|
                   {self.CLEAR.replace('none', how)}\n"""

    def check(self, book, level, points):
        def found(level, points):
            return self.complaints(books.levels_of_ranking, book, scores=[("13:94", points, [("stage", level + 1)])])
        with self.subTest(book=book):
            self.assertEqual(found(level, points), [])
            self.assertEqual(len(found(level, points - 1)), 1)
            self.assertEqual(len(found(level - 1, points)), 1)

    def test_count_with_gifts_between(self):
        self.check(f"device|robin\n{self.level(1, 10)}{self.level(2, 12)}{self.GIFT}\n{self.level(4, 14)}", 4, 36)

    def test_that_were_cleared_on_two_devices_count_as_on_the_later(self):
        phone = f"device|robin\n{self.level(1, 10)}{self.level(2, 12, 'failed')}"
        self.check(f"{phone}device|tablet\n{self.level(2, 10)}{self.GIFT}\n{self.level(4, 12)}", 4, 32)

    def test_may_have_been_a_gift_on_the_other_device(self):
        phone = f"device|robin\n{self.level(1, 10)}{self.level(2, 12)}{self.level(3, 14, 'failed')}"
        self.check(f"{phone}device|tablet\n{self.GIFT}\n{self.level(4, 10)}", 4, 32)
        phone = f"device|robin\n{self.level(1, 10)}{self.level(2, 12, 'failed')}{self.level(3, 14, 'failed')}"
        self.check(f"{phone}device|tablet\n{self.level(2, 10)}{self.GIFT}\ndevice|robin\n{self.level(4, 10)}", 4, 30)

    def test_are_cleared_anew_after_an_upload_was_refused(self):
        lost = self.level(2, 16).replace(self.CLEAR, "request|refused|offline/validate/log")
        self.check(f"device|robin\n{self.level(1, 14)}{lost}{self.level(2, 20)}", 2, 34)


class Rewards(Case):
    def check(self, book, complaint, gains, before=None):
        """The complaint is what comes when one more is shown."""
        def found(more):
            return self.complaints(books.shown_rewards, f"device|robin\n{book}\n{more}", gains=gains, before=before)
        with self.subTest(book=book):
            self.assertEqual(found(""), [])
            self.assertEqual(found("shown|PopupAngelReward|3:3011:1"), [f"rewards: got 3:3011:{complaint}"])

    def test_are_seen_once(self):
        self.check("shown|PopupAngelReward|1:0:500,3:3011:1",
                   "1, saw 2", ["punch/reward 1:0:500", "punch/reward 3:3011:1"])
        unseen = self.complaints(books.shown_rewards, "device|robin", gains=["punch/reward 1:0:500"])
        self.assertEqual(unseen, ["rewards: got 1:0:500, saw 0"])

    def test_of_a_round_may_come_by_letter(self):
        self.check("request|none|message/accept\nshown|PopupCommonReward|3:3011:1",
                   "1, saw 2", ["message/accept 3:3011:1"])

    def test_of_a_mission_are_seen_again_when_its_story_was_cut_short(self):
        booked = "unseen|mission/12=1:0:500,3:3011:2"
        for until_then in "", booked:
            self.check(f"""shown|PopupSubtitleMissionAllClear|1:0:500,3:3011:2
                          {until_then}
                          device|robin
                          request|none|init
                          {booked}
                          shown|PopupCommonReward|1:0:500,3:3011:2""",
                       "2, saw 3", ["action/1015 1:0:500", "action/1015 3:3011:2"])

    def test_of_a_mission_may_be_like_the_last_one_before_a_new_start(self):
        for last in ("shown|PopupAngelReward|3:3011:1",
                     "shown|PopupSubtitleMissionAllClear|3:3011:1\nunseen|mission/11=3:3011:1\nunseen|"):
            self.check(f"""{last}
                          device|robin
                          request|none|init
                          shown|PopupSubtitleMissionAllClear|3:3011:1
                          unseen|mission/12=3:3011:1""", "2, saw 3", ["action/1024 3:3011:1", "action/1008 3:3011:1"])

    def test_that_were_owed_before_are_seen_now(self):
        flags = [("user_flag_set", "UNSEEN_REWARDS", {"value": "letters/3=5:0:1|punch/reward=1:0:300,3:3011:1"})]
        self.check("shown|PopupCommonReward|5:0:1,1:0:300,3:3011:1", "1, saw 2", [], before={"records": flags})
        self.check("", "0, saw 1", [], before={"records": [("user_flag_set", "UNSEEN_REWARDS", {"value": None})]})

    def test_may_be_lost_with_the_log_that_brought_them(self):
        found = "goods|1016:3:3011:9:1:1824293035000\nshown|PopupCommonReward|3:3011:1"
        elsewhere = "device|tablet\nrequest|none|offline/validate/log\ndevice|robin\nrequest|none|init/re"
        self.check(f"{found}\n{elsewhere}", "0, saw 2", [])

    def test_of_a_clear_are_its_boosters(self):
        self.check("shown|PopupCommonReward|3:3011:1", "1, saw 2", ["action/1014 3:3011:1", "action/1014 1:0:50"])

    def test_of_adverts_and_the_shop_may_be_seen(self):
        gains = ["cashshop/getdailycash 1:0:40"]
        self.check("", "0, saw 1", gains)
        self.check("shown|PopupCommonReward|1:0:40", "0, saw 1", gains)


class Others(Case):
    def test_a_round_pays_before_it_is_settled(self):
        rounds = {"scores": [("18:94", 730), ("19:94", 0), ("736:94", 50), ("40:94", 20)], "still_open": ["40:94"]}
        joined = "device|robin\nopen|18:94|19:94|40:94|736:94\ndevice|robin\nopen|40:94"
        self.assertEqual(self.complaints(books.prizes, joined, paid=["18:94"], **rounds), [])
        self.assertEqual(self.complaints(books.prizes, joined, **rounds), ["the prize of event 18 was never paid"])
        before = {"still_open": ["18:94"]}
        self.assertEqual(self.complaints(books.prizes, "device|robin\nopen|40:94", before=before, **rounds),
                         ["the prize of event 18 was never paid"])
        self.assertEqual(self.complaints(books.prizes, "device|robin\nopen|40:94", **rounds), [])    # of long ago

    def test_goods_are_booked_as_played(self):
        book = "device|robin\ngoods|2001:5:0:4:-1:1816689763002\ngoods|1012:1:0:20057:13:1816689770000"
        both = ["action/2001 5:0:-1", "action/1012 1:0:13"]
        for gains, faults in (both, []), (both[:1], ["action/1012 1:0:13: played 1 times, booked 0"]), (
                [*both, both[0]], ["action/2001 5:0:1: played 1 times, booked 2"]):
            self.assertEqual(self.complaints(books.changed_goods, book, gains=gains), faults)
        grown = f"{book}\ngoods|1011:5:0:5:1:1817148948000"     # a heart that has grown back, which nobody books
        self.assertEqual(self.complaints(books.changed_goods, grown, gains=both), [])

    def test_goods_may_be_lost_when_the_player_has_played_on_elsewhere(self):
        found = "goods|1016:3:3011:9:1:1824293035000"
        uploads, returns = "request|none|offline/validate/log", "request|none|init/re"
        for book, may_be_lost in (
            (f"device|robin\n{found}\nquits|\ndevice|tablet\n{uploads}\ndevice|robin\n{returns}", True),
            (f"device|robin\n{found}\nquits|\ndevice|tablet\ndevice|robin\n{returns}\n{uploads}", False),
            (f"device|robin\n{found}\n{uploads}\ndevice|tablet\n{uploads}\ndevice|robin\n{returns}", False),
        ):
            gain = "action/1016 3:3011:1"
            self.assertEqual(self.complaints(books.changed_goods, book, gains=[gain]), [])
            self.assertEqual(self.complaints(books.changed_goods, book),
                             [] if may_be_lost else [f"{gain}: played 1 times, booked 0"])
            self.assertEqual(self.complaints(books.changed_goods, book, gains=[gain] * 2),
                             [f"{gain}: played 1 times, booked 2"])

    def test_each_run_of_the_tube_ends(self):
        def runs(count):
            return [("tube_user_info", "", {"cnt": count})]
        for ended in 3, 4, 5:
            found = self.complaints(books.runs_of_tube, "device|robin", gains=["tube/startgame runs:1"], records=runs(ended),
                                    before={"records": runs(3)})
            self.assertEqual(found, [] if ended == 4 else [f"runs of the tube: begun 1, ended {ended - 3}"])

    def test_what_was_paid_is_delivered(self):
        for tickets, trades, faults in (
            ([("A", "705f")], [("A", 1)], []),
            ([("A", None)], [], ["the order 705f was paid and never delivered"]),
            ([("A", "705f"), ("B", None)], [("B", 0)], []),
            ([("A", "705f"), ("B", None)], [("B", 1)], ["the trade B was paid and never delivered"]),
        ):
            found = self.complaints(books.orders, "device|robin\npaid|705f", tickets=tickets, trades=trades)
            self.assertEqual(found, faults)

    def test_a_round_pays_once(self):
        once = ["12:00:06 hero/reward 1:0:300", "12:00:06 hero/reward 3:3004:1"]
        self.assertEqual(self.complaints(books.paid_twice, "device|robin", gains=once), [])
        self.assertEqual(self.complaints(books.paid_twice, "device|robin", gains=[*once, "12:03:10 hero/reward 1:0:300"]),
                         ["hero/reward: paid at 12:00:06 and 12:03:10"])
        late = [*once, "12:03:10 hero/reward late_letters:1"]     # brings what a better place has beyond that
        self.assertEqual(self.complaints(books.paid_twice, "device|robin", gains=late), [])
        two = ["2027-08-20 hero/reward letters:1", "2027-08-21 hero/reward 1:0:300"]      # of two rounds, or of one
        for paid, faults in (["21:93", "21:94", "21:95"], 0), (["21:93", "21:94"], 1):
            found = self.complaints(books.paid_twice, "device|robin", gains=two, paid=paid,
                                    scores=[("21:93", 5), ("21:94", 12), ("21:95", 3)],
                                    before={"scores": [("21:93", 5), ("21:94", 12)], "paid": ["21:93"]})
            self.assertEqual(len(found), faults)


if __name__ == "__main__":
    unittest.main()
