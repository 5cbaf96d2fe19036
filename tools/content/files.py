"""What reaches the resource root unchanged: the hand-written files and the fonts."""
import os
import re
import shutil
from dataclasses import dataclass
from itertools import zip_longest
from pathlib import Path
from xml.etree import ElementTree

from . import ROOT, SourceError

VALUE_TAGS = {"dict", "array", "string", "integer", "real", "true", "false"}
NUMBERS = {"integer": re.compile(r"[-+]?\d+"), "real": re.compile(r"[-+]?(\d+\.?\d*|\.\d+)([eE][-+]?\d+)?")}
SYSTEM_FONTS = Path("/usr/share/fonts")
DEFAULT_FONT = ("Russo_One.ttf", "truetype/play/Play-Bold.ttf")
FALLBACK_FONTS = (
    "truetype/noto/NotoSans-Bold.ttf",
    "truetype/noto/NotoSansArabic-Bold.ttf",
    "truetype/noto/NotoSansThai-Bold.ttf",
    "truetype/noto/NotoColorEmoji.ttf",
    "opentype/noto/NotoSansCJK-Bold.ttc",
)


def read_list(path):
    """The game reads a misshapen property list without a word, and loses entries."""
    try:
        root = ElementTree.parse(path).getroot()
        check_shape(root)
    except (ElementTree.ParseError, SourceError) as error:
        raise SourceError(f"{os.path.relpath(path, ROOT)}: {error}") from None
    return root


def check_shape(element, name="a value"):
    values = list(element)
    names = [name] * len(values)
    if element.tag == "dict":
        keys, values = values[::2], values[1::2]
        names = [key.text for key in keys]
        seen = set()
        for key, value in zip_longest(keys, values):
            if key.tag != "key":
                raise SourceError(f"<{key.tag}>{(key.text or '').strip()} has no key")
            if value is None or value.tag == "key":
                raise SourceError(f"{key.text} has no value")
            if key.text in seen:
                raise SourceError(f"{key.text} stands twice")
            seen.add(key.text)
    for name, value in zip(names, values):
        if value.tag not in VALUE_TAGS:
            raise SourceError(f"<{value.tag}> is no value that the game reads")
        if value.tag in NUMBERS and not NUMBERS[value.tag].fullmatch(value.text or ""):
            raise SourceError(f"{name} is {value.text or 'empty'}, which is no number")
        check_shape(value, name)


@dataclass
class Copy:
    name: str
    source: Path
    modified: int

    @property
    def outputs(self):
        return [self.name]

    def run(self, folder):
        if self.source.suffix == ".plist":
            read_list(self.source)
        shutil.copyfile(self.source, folder / self.name)


@dataclass
class Link:
    """The fallback fonts are 30 MB that never change, so they are not copied."""
    name: str
    source: Path

    @property
    def outputs(self):
        return [self.name]

    def run(self, folder):
        (folder / self.name).symlink_to(self.source)


def system_font(name):
    if not (SYSTEM_FONTS / name).exists():
        raise SourceError(f"{SYSTEM_FONTS / name} is not installed: run tools/setup")
    return SYSTEM_FONTS / name


def jobs():
    folder = ROOT / "resources"
    sources = {str(path.relative_to(folder)): path for path in sorted(folder.rglob("*")) if path.is_file()}
    sources[DEFAULT_FONT[0]] = system_font(DEFAULT_FONT[1])
    copies = [Copy(name, path, path.stat().st_mtime_ns) for name, path in sources.items()]
    return copies + [Link(f"fonts/{Path(name).name}", system_font(name)) for name in FALLBACK_FONTS]
