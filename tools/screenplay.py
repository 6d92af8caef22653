"""Texts in story scripts. Two quoted texts in a row are one text in English and in Korean:

    pibbo "A key!"
          "열쇠다!"

The script that the game gets has a key in their place, and the language files have that key.
"""
import json
import re
import zlib

from making import files, folders, refuse

QUOTED = r'"(?:[^"\\\n]|\\.)*"'
APOSTROPHES = r"'(?:[^'\\\n]|\\.)*'"
TOKEN = re.compile(rf"--\[\[(?s:.*?)\]\]|--.*|{APOSTROPHES}|({QUOTED})(?:(\s*)({QUOTED}))?")
TEXT = re.compile(rf"{QUOTED}|{APOSTROPHES}")
KEY = re.compile(r"""["']([A-Z][A-Z0-9_]*)?["']""")
MOODS = "say|happy|sad|surprised|greedy|cheer|mutter|think"


def cast():
    """Who can speak, in any world."""
    return {name for path in files(folders("scripts"), "_cast.lua")
            for name in re.findall(r"^(\w+) = actor", path.read_text(), re.M)}


LINE = re.compile(rf"\b(?:fadeOut|(?:{'|'.join(sorted(cast()))})(?:\.(?:{MOODS}))?)\s*(\([^()]*\)|{TEXT.pattern})")


def take_texts(path):
    """The script with keys, every line in its place; and the texts as content/texts has them."""
    texts = {}

    def replace(found):
        if not found[3]:
            return found[0]
        key = f"STORY_{zlib.crc32((found[1] + found[3]).encode()):08X}"
        texts[key] = {"en": json.loads(found[1]), "ko": json.loads(found[3])}
        return f'"{key}"' + "\n" * found[2].count("\n")

    source = TOKEN.sub(replace, path.read_text())
    code = re.sub("--.*", "", source)
    for line in LINE.finditer(code):
        for text in TEXT.findall(line[1]):
            if not KEY.fullmatch(text):
                refuse(path, f"line {code.count(chr(10), 0, line.end()) + 1}: {text} is said in one language only")
    return source, texts
