"""What the makers of content share. tools/content says what a maker is."""
import hashlib
import json
import os
import shutil
import signal
import sys
import tempfile
import time
from contextlib import suppress
from pathlib import Path

ROOT = Path(__file__).resolve().parent.parent
CONTENT = ROOT / "content"
JOBS = int(os.environ.get("JOBS", os.cpu_count()))
CACHE = Path(os.environ.get("CONTENT_CACHE", ROOT / "build" / "cache" / "content"))
KEPT_SECONDS = 30 * 24 * 3600      # the cache forgets what nobody asked for in this time

signal.signal(signal.SIGINT, signal.SIG_DFL)      # Ctrl-C ends a maker without a word


def output_folder():
    """The maker's one argument: the folder that stands for build/content."""
    if len(sys.argv) != 2:
        sys.exit(f"usage: {sys.argv[0]} OUTPUT_FOLDER")
    return Path(sys.argv[1])


def folders(path):
    """The folder `path` of content/ and those of the live events, since content/events/NAME/ is built like content/."""
    return [root / path for root in (CONTENT, *sorted(CONTENT.glob("events/*"))) if (root / path).is_dir()]


def files(roots, pattern):
    """The files below some folders, in the order of their paths there: it doesn't matter which event holds a file."""
    found = [(file.relative_to(root), file) for root in roots for file in root.rglob(pattern) if file.is_file()]
    return [file for _, file in sorted(found)]


def subfolders(roots):
    """{name: the folders of this name that lie in them}"""
    found = {}
    for folder in sorted(folder for root in roots for folder in root.iterdir() if folder.is_dir()):
        found.setdefault(folder.name, []).append(folder)
    return dict(sorted(found.items()))


def refuse(path, why):
    """Ends the build, and names the file that is to blame."""
    sys.exit(f"{os.path.relpath(path, ROOT)}: error: {why}")


class Names:
    """Refuses a name that is given twice."""

    def __init__(self, kind):
        self._kind, self._files = kind, {}

    def claim(self, name, path):
        if name in self._files:
            refuse(path, f'the {self._kind} "{name}" is also in {os.path.relpath(self._files[name], ROOT)}')
        self._files[name] = path


def read_json(path):
    def members(pairs):
        names = Names("member")
        for name, _ in pairs:
            names.claim(name, path)
        return dict(pairs)
    try:
        return json.loads(path.read_text(encoding="utf-8"), object_pairs_hook=members)
    except ValueError as error:
        refuse(path, error)


def json_bytes(value):
    """One line for each member or item, so that made files can be searched."""
    def write(part):
        return json.dumps(part, ensure_ascii=False)
    if isinstance(value, dict):
        return ("{\n" + ",\n".join(f"{write(name)}: {write(part)}" for name, part in value.items()) + "\n}\n").encode()
    return ("[\n" + ",\n".join(map(write, value)) + "\n]\n").encode()


def write(path, data):
    path.parent.mkdir(parents=True, exist_ok=True)
    path.write_bytes(data)


def cached(out, inputs, make):
    """Puts into the folder `out` the files that make(folder) writes, and gives whether make had to run.

    All work trees share the results. `inputs` is a list of all texts, bytes and numbers that they depend on; the
    maker's own source is counted in.
    """
    entry = CACHE / hashlib.sha256(Path(sys.argv[0]).read_bytes() + repr(inputs).encode()).hexdigest()[:32]
    if any(file.is_file() and file.stat().st_size == 0 for file in entry.rglob("*")):      # a power cut has emptied it
        shutil.rmtree(entry, ignore_errors=True)
    is_new = not entry.exists()
    if is_new:
        CACHE.mkdir(parents=True, exist_ok=True)
        with tempfile.TemporaryDirectory(dir=CACHE) as scratch:
            unfinished = Path(scratch, "files")
            unfinished.mkdir()
            make(unfinished)
            try:
                unfinished.rename(entry)
            except OSError:
                if not entry.exists():      # otherwise another work tree was faster
                    raise
    os.utime(entry)
    shutil.copytree(entry, out, dirs_exist_ok=True)
    return is_new


def forget_unused():
    for entry in CACHE.iterdir():      # also the scratch folders of makers that were killed
        with suppress(FileNotFoundError):      # and those of makers that are just done
            if entry.stat().st_mtime < time.time() - KEPT_SECONDS:
                shutil.rmtree(entry, ignore_errors=True)
