"""Reads the tutorials in content/tutorials. Their form: content/README.md, "Tutorials"."""
import re
import shlex

from making import CONTENT, refuse

COLUMNS, ROWS = 11, 9
# In units of the display: what speaker and bubble take up on the left, and how high a bubble may reach; on the right is
# the button to skip. Then the heights of the usual and of the squarest window, with the size of a cell there.
WIDTH = 1136
BUBBLE_LEFT, BUBBLE_RIGHT, ABOVE_SPEAKER = 5, 315, 280
SPEAKER = (55, 0, 210, 225)
HIGHEST = {"left": 634, "right": 560}
SLACK = 30      # by so much a bubble can be lower without touching its text
WINDOWS = ((640, 64), (852, 76))
MOST_HIDDEN = 0.25      # of a cell that is lit
LONGEST_LINE = 110
DISPLAY = {"goals": 10001, "gauge": 10002, "hammer": 10003}
CLEANER_TARGET = 49
CAST = {"tobble": {"type": 0}, "pibbo": {"type": 1}, "quenby": {"type": 2}, "tamsin": {"type": 3},
        "chemist": {"type": 4}, "wendel": {"type": 5},
        "ferrow": {"type": -1, "url": "dialog_pictures", "name": "Ferrow"},
        "pipwick": {"type": -1, "url": "dialog_pictures", "name": "Pipwick"}}
MOODS = {"": "talk1", "happy": "happy1", "sad": "sad1", "surprised": "surprise1", "greedy": "greedy1",
         "cheer": "cheer1", "wave": "wave1"}
PICTURES = {"apple": 1, "star": 2, "pear": 3, "drop": 4, "gem": 5, "toffee": 6, "flower": 7,
            "column": 101, "row": 102, "bomb": 103, "rainbow": 108, "cross": 109, "cleaner": 110}
DIRECTIONS = {1: "right", -1: "left", COLUMNS: "down", -COLUMNS: "up"}

# What a scene waits for: EIngameTutoStatus.
MATCH, FIRED, HIT, TAP, CLEANER_HELD, SWAP_HELD, RELEASE, CLEANER_AIMED, HAMMER_TAKEN = 1, 2, 4, 5, 7, 8, 9, 101, 102


class Board:
    """The board as its stage file draws it. It stands in the middle of the game's."""

    def __init__(self, path):
        grid = re.search(r"^board.*\n((?: +\S.*\n?)+)", path.read_text(), re.M)[1] if path.exists() else ""
        self.rows = ["".join(line.split("#")[0].split()) for line in grid.splitlines()]

    def cell(self, column, row):
        if not (1 <= row <= len(self.rows) and 1 <= column <= len(self.rows[0])):
            raise ValueError(f"the board has no cell {column},{row}")
        return ((ROWS - len(self.rows)) // 2 + row - 1) * COLUMNS + (COLUMNS - len(self.rows[0])) // 2 + column - 1

    def cells(self, words):
        return list(dict.fromkeys(cell for word in words for cell in self._cells_of(word)))

    def _cells_of(self, word):
        if word in DISPLAY:
            return [DISPLAY[word]]
        if "," in word:
            columns, rows = (range(int(part.split("..")[0]), int(part.split("..")[-1]) + 1) for part in word.split(","))
            return [self.cell(column, row) for row in rows for column in columns]
        found = [self.cell(x, y) for y, row in enumerate(self.rows, 1) for x, it in enumerate(row, 1) if it == word]
        if not found:
            raise ValueError(f"the board has no {word}")
        return found


class Tutorial:
    """One file: `json` for the game, and its `texts` by key."""

    def __init__(self, path):
        self.name = path.stem
        self.id = -1 if self.name == "cleaner" else int(self.name.removeprefix("STAGE_"))
        self.texts, self.json = {}, {"id": self.id, "scene_datas": []}
        self._board = Board(CONTENT / "stages" / f"{self.name}.stage")
        self._held = None       # the cells of a swap whose match waits for the next scene's tap
        self._side = "left"
        for number, words, below in self._paragraphs(path):
            try:
                self._read(words[0], words[1:], below)
            except (ValueError, KeyError, IndexError) as error:
                refuse(path, f"the scene of line {number} isn't understood: {error}")
        if self._held:
            refuse(path, "a held swap needs a scene after it")

    @staticmethod
    def _paragraphs(path):
        """(line number, words, {first word: other words} of the lines below). A quoted text continues the line above."""
        paragraphs, last = [], []
        for number, line in enumerate(path.read_text(encoding="utf-8").splitlines(), 1):
            try:
                words = shlex.split(line, comments=True)
            except ValueError as error:
                refuse(path, f"line {number}: {error}")
            if line.lstrip().startswith('"'):
                last += words
            elif words and line[0] == " " and paragraphs:
                last = paragraphs[-1][2].setdefault(words[0], [])
                last += words[1:]
            elif words:
                paragraphs.append((number, last := words, {}))
        return paragraphs

    def _text(self, languages):
        english, korean = languages
        if len(english) > LONGEST_LINE:
            raise ValueError(f"a text has at most {LONGEST_LINE} characters")
        key = f"TUTORIAL_{self.name.upper()}_{len(self.texts) + 1}"
        self.texts[key] = {"en": english, "ko": korean}
        return key

    def _read(self, head, words, below):
        if head == "turn":
            self.json["begin_turn"] = int(words[0])
        elif head == "page":
            page = {"title_id": self._text(words), "desc_text_id": self._text(below.pop("says")),
                    "button_text_id": self._text(below.pop("button")), "type": int("picture" not in below),
                    "image_path": below.pop("picture", [""])[0]}
            scenes = self.json["scene_datas"]
            is_dark = bool(scenes) and scenes[-1].get("dimmed_required", False)     # it opens in the others' darkness
            scenes.append({"image_tuto_popup": page, "dimmed_required": is_dark, "is_connected_dimmed": True})
        else:
            self._scene(head, words, below)
        if below:
            raise ValueError(f"{next(iter(below))} has no meaning there")

    def _scene(self, head, words, below):
        scenes = self.json["scene_datas"]
        named = below.pop("light", [])
        lit = self._board.cells(named)
        # The darkness goes on where there still is one. After a move it comes anew.
        scene = {"dimmed_required": True, "is_connected_dimmed": True, "punch_indice": lit}
        scenes.append(scene)
        scene["block_punch_scale"] = [{"index": cell, "scale": 0.15} for cell in self._board.cells(below.pop("pulse", []))]
        scene.update(self._move(below))
        touched = scene.get("touchable_indice", [])
        lit += [cell for cell in touched if cell not in lit]
        waits_for = scene["scene_transition_triggers"]

        if head == "reminder":
            scene["special_bubble"] = {"type": 6, "text_id": self._text(words)}
            return
        pictures = [PICTURES.get(word) or int(word) for word in below.pop("pictures", [])]
        height = 270 if pictures else 190
        self._side, lift, height = self._free_place(lit, height)
        kinds = [self._board.cells([word]) for word in named if word not in DISPLAY and "," not in word]
        self._darken_hidden(lit, kinds, touched, lift, height)
        sign = 1 if self._side == "left" else -1
        bubble = {"text_id": self._text(words), "pos_type": 1 if sign > 0 else 2, "x": 160 * sign,
                  "y": ABOVE_SPEAKER + lift + height // 2, "width": BUBBLE_RIGHT - BUBBLE_LEFT, "height": height, "text_width": 250, "text_height": 130, "show_next_icon": TAP in waits_for,
                  "show_tail": head != "note", "flip_tail": sign < 0, "delay_open": 0.2, "sound_id": "Char_Talk_Balloon"}
        if pictures:
            scene["special_bubble"] = {**bubble, "image_id": pictures}
        else:
            scene["normal_bubble"] = bubble
        if head != "note":
            speaker, _, mood = head.partition(".")
            scene["character_v2"] = {**CAST[speaker], "label": MOODS[mood], "align": self._side, "flipX": sign > 0,
                                     "normal_pos": {"x": 130 * sign, "y": 6}}

        if waits_for == [CLEANER_HELD]:     # the finger is down already: nobody may move here, or it would have to wait
            stays = {key: scene[key] for key in ("finger", "character_v2") if key in scene}
            scenes.append({"dimmed_required": True, "is_connected_dimmed": True, "punch_indice": lit, **stays,
                           "scene_transition_triggers": [CLEANER_AIMED]})

    def _move(self, below):
        """What the player has to do."""
        def asks(trigger, cells, finger, **more):
            return {"scene_transition_triggers": [trigger], "touchable_indice": cells,
                    "finger": {"index": cells[0], "label": finger}, **more}

        if self._held:
            held, self._held = self._held, None
            return {"scene_transition_triggers": [TAP, RELEASE], "swapped_index": held}
        if "swap" in below:
            source, target = cells = self._board.cells(below.pop("swap"))
            if below.pop("hold", None) is not None:
                self._held = cells
            return asks(SWAP_HELD if self._held else MATCH, cells, "swipe_" + DIRECTIONS[target - source],
                        swapped_index=cells, hint_info={"src": source, "dst": target})
        if "tap" in below:
            cells = self._board.cells(below.pop("tap"))
            if cells == [DISPLAY["hammer"]]:
                return asks(HAMMER_TAKEN, cells, "tap", predefined_process=[0])
            return asks(FIRED, cells, "tap", hint_info={"src": cells[0]})
        if "hit" in below:
            return asks(HIT, self._board.cells(below.pop("hit")), "tap")
        if "aim" in below:
            [cleaner] = self._board.cells(below.pop("aim"))
            if cleaner // COLUMNS != CLEANER_TARGET // COLUMNS or cleaner >= CLEANER_TARGET:
                raise ValueError("the cleaner has to stand to the left of the board's middle")
            return asks(CLEANER_HELD, [cleaner], "drag_right")
        return {"scene_transition_triggers": [TAP]}

    def _free_place(self, lit, height):
        """The side for speaker and bubble, how much higher the bubble hangs, and its height, so that they cover least
        of what is lit; in doubt where the last ones stood."""
        def covered(side, lift, height):
            total = 9 * sum(cell in (DISPLAY["goals"], DISPLAY["gauge"]) for cell in lit) if side == "left" else (
                9 * (DISPLAY["hammer"] in lit))
            total += sum(sum(self._hidden(cell, side, lift, height)) for cell in lit)
            return total + lift / 500   # for a mere corner it stays at its speaker

        places = [(covered(side, lift, high) + (height - high) / 500, lift, side != self._side, side, high)
                  for side in ("left", "right") for high in (height, height - SLACK)
                  for lift in range(0, HIGHEST[side] - ABOVE_SPEAKER - high + 1, 10)]
        _, lift, _, side, high = min(places)
        return side, lift, high

    @staticmethod
    def _hidden(cell, side, lift, height):
        """How much of a cell lies below speaker and bubble, in each window."""
        if cell >= COLUMNS * ROWS:
            return [0]
        column, row = cell % COLUMNS, cell // COLUMNS
        shares = []
        for window_height, size in WINDOWS:
            x = WIDTH / 2 + ((column if side == "left" else COLUMNS - 1 - column) - COLUMNS / 2) * size
            y = window_height / 2 + (ROWS / 2 - 1 - row) * size
            shares.append(sum(
                max(0, min(x + size, right) - max(x, left)) * max(0, min(y + size, top) - max(y, bottom)) / size ** 2
                for left, bottom, right, top in (
                    (BUBBLE_LEFT, ABOVE_SPEAKER + lift, BUBBLE_RIGHT, ABOVE_SPEAKER + lift + height), SPEAKER)))
        return shares

    def _darken_hidden(self, lit, kinds, touched, lift, height):
        """Of all cells with a letter, those that can be seen stand for the others. What is named by its place, or has
        to be touched, must be seen itself."""
        for cell in [cell for cell in lit if max(self._hidden(cell, self._side, lift, height)) > MOST_HIDDEN]:
            lit.remove(cell)
            alike = next((kind for kind in kinds if cell in kind and cell not in touched), [])
            if not any(other in lit for other in alike):
                raise ValueError("speaker or bubble would hide what it speaks of")


def read_tutorials():
    return [Tutorial(path) for path in sorted((CONTENT / "tutorials").glob("*.tutorial"))]
