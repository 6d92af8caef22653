"""Texts in story scripts. Two quoted texts in a row are one text in English and in Korean:

    pibbo "A key!"
          "열쇠다!"

The script that the game gets has a key in their place, and the language files have that key.
"""
import json
import re
import zlib

QUOTED = r'"(?:[^"\\\n]|\\.)*"'
TOKEN = re.compile(rf"--\[\[(?s:.*?)\]\]|--.*|'(?:[^'\\\n]|\\.)*'|({QUOTED})(?:(\s*)({QUOTED}))?")


def take_texts(source):
    """The source with keys, every line in its place; and the texts as content/texts has them."""
    texts = {}

    def replace(found):
        if not found[3]:
            return found[0]
        key = f"STORY_{zlib.crc32((found[1] + found[3]).encode()):08X}"
        texts[key] = {"en": json.loads(found[1]), "ko": json.loads(found[3])}
        return f'"{key}"' + "\n" * found[2].count("\n")

    return TOKEN.sub(replace, source), texts
