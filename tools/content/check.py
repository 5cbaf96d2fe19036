"""Compares what code and data name with what a resource root holds."""
import fnmatch
import json
import plistlib
import re
from difflib import SequenceMatcher

from . import ROOT, code, published, values
from .code import PLACEHOLDER
from .files import read_list

CODE_FOLDERS = ("engine", "libs", "game", "dino", "platform")
PUBLISHED = "host/published"
DATA_FOLDERS = ("resources", PUBLISHED)
TEXT_TABLE = "localized-messages.plist"
PUBLISHED_TEXT_TABLE = "server-" + TEXT_TABLE
FIRST_LANGUAGE = "en"
WHOLE_LANGUAGES = ("fr",)  # The game shows the English text where another language lacks one.
FILE_NAME = re.compile(r"[\w%/+.-]*[\w%]\.(png|mp3|plist|json|atlas|fnt|ttf)")
TEXT_KEY = re.compile(r"(lbl|msg|btn|title|notification|line1|line2)_[\w%]*")
FINISHED_TUTORIAL = re.compile(r"tutorialFinished:([^,]+)")
PUPPET_BONES = {"ride", "eye", "machoire"}
PUPPET_ANIMATIONS = {"walk", "idle"}


def placeholders(text):
    return ["text" if found[-1] in "s@" else "number" for found in PLACEHOLDER.findall(text) if found != "%%"]


def read_texts(path):
    elements = read_list(path).find("dict")
    return {key.text: value.text or "" for key, value in zip(elements[::2], elements[1::2])}


def strings_of(element, key=""):
    """Yields every string of a property list with the key that it, or its array, stands under."""
    if element.tag == "string":
        yield key, element.text or ""
    for child in element:
        if child.tag == "key":
            key = child.text
        else:
            yield from strings_of(child, key)


def is_slip_for(meant, name):
    """Whether a letter or two is wrong. The number tells one season's gift from another's."""
    meant, name = (re.sub(r"\d", "", text) for text in (meant, name))
    length = max(len(meant), len(name))
    right = sum(block.size for block in SequenceMatcher(None, meant, name).get_matching_blocks())
    return 0 < length - right <= min(length // 4, 2)


class Content:
    def __init__(self, folder):
        self.folder = folder
        self.tables = {path.parent.name: read_texts(path) for path in sorted(folder.glob(f"*/{TEXT_TABLE}"))}
        self.texts = self.tables[FIRST_LANGUAGE]
        self.names = {str(path.relative_to(folder)).removeprefix(FIRST_LANGUAGE + "/") for path in folder.rglob("*")}
        for sheet in folder.rglob("*.plist"):
            if sheet.with_suffix(".png").exists():
                self.names.update(plistlib.loads(sheet.read_bytes()).get("frames", ()))
        self.names.update(path.name for path in (ROOT / PUBLISHED).rglob("*.png"))
        published_tables = map(read_texts, (ROOT / PUBLISHED).rglob(PUBLISHED_TEXT_TABLE))
        self.text_keys = set(self.texts).union(*published_tables)
        lines = (ROOT / "tools/not-shipped.txt").read_text().splitlines()
        self.not_shipped = [name for line in lines for name in line.partition("#")[0].split()]

    def lacks(self, known, pattern):
        return not (pattern in known or fnmatch.filter(known, pattern)
                    or any(fnmatch.fnmatchcase(pattern, name) for name in self.not_shipped))

    def language_problems(self):
        for language, texts in self.tables.items():
            place = f"resources/{language}/{TEXT_TABLE}"
            for key, text in texts.items():
                if key not in self.texts:
                    yield f"{place}: {key} has no English text"
                elif placeholders(text) != placeholders(self.texts[key]):
                    yield f"{place}: {key} has placeholders {placeholders(text)}, in English {placeholders(self.texts[key])}"
            if language in WHOLE_LANGUAGES:
                yield from (f"{place}: {key} is not translated" for key in self.texts if key not in texts)

    def literal_problems(self, literal):
        # Of a name that is put together at run time, one instance must exist.
        pattern = "*" * literal.joined_before + PLACEHOLDER.sub("*", literal.text)
        if FILE_NAME.fullmatch(literal.text):
            if self.lacks(self.names, pattern):
                yield f"{literal.place}: no file or frame {literal.text}"
        elif literal.localized or TEXT_KEY.fullmatch(literal.text):
            if self.lacks(self.texts, pattern + "*" * (literal.joined_after or literal.text.endswith("_"))):
                yield f"{literal.place}: no text {literal.text}"

    def filling_problems(self, filling):
        if filling.key in self.texts:
            wanted = placeholders(self.texts[filling.key])
            if len(wanted) != len(filling.kinds) or any(kind not in (None, want) for kind, want in zip(filling.kinds, wanted)):
                yield f"{filling.place}: {filling.key} has placeholders {wanted}, filled with {[kind or '?' for kind in filling.kinds]}"

    def code_problems(self, sources):
        functions = code.function_kinds(sources)
        for source in sources:
            for literal in source.literals():
                yield from self.literal_problems(literal)
            for filling in source.fillings(functions):
                yield from self.filling_problems(filling)

    def skeleton_problems(self, name):
        skeleton = json.loads((self.folder / name).read_text())
        yield from (f"{name} has no bone {bone}" for bone in sorted(PUPPET_BONES - {bone["name"] for bone in skeleton["bones"]}))
        yield from (f"{name} has no animation {animation}" for animation in sorted(PUPPET_ANIMATIONS - skeleton["animations"].keys()))

    def value_problems(self, key, value):
        if key.startswith("localized") or TEXT_KEY.fullmatch(value):
            if self.lacks(self.text_keys, value):
                yield f"no text {value}"
        elif FILE_NAME.fullmatch(value):
            # A growth stage blinks with a second picture.
            names = [value, value.replace(".png", "_eye.png")] if key == "asset" else [value]
            yield from (f"no file or frame {name}" for name in names if self.lacks(self.names, name))
            if key == "skeleton" and value in self.names:
                yield from self.skeleton_problems(value)

    def data_problems(self, sources):
        paths = sorted(path for name in DATA_FOLDERS for path in (ROOT / name).rglob("*.plist")
                       if path.name not in (TEXT_TABLE, PUBLISHED_TEXT_TABLE))
        tables = {path: read_list(path) for path in paths}
        vocabulary = values.Vocabulary(sources)
        finished = {value for table in tables.values() for key, value in strings_of(table) if key == "finishTutorial"}
        finished.update(values.shipped("tutorialData.plist", "AllTutorialData"))
        for path, table in tables.items():
            found = []
            for key, value in strings_of(table):
                found += self.value_problems(key, value)
                found += [f"nothing ever finishes {name}, which tutorialFinished:{name} asks for"
                          for name in set(FINISHED_TUTORIAL.findall(value)) - finished
                          if any(is_slip_for(meant, name) for meant in finished)]
            if not values.LISTS_OF_NAMES.fullmatch(path.name):
                found += values.problems(table, vocabulary)
            if path.is_relative_to(ROOT / PUBLISHED) and path.name in published.CHECKS:
                found += published.CHECKS[path.name](plistlib.loads(path.read_bytes()))
            yield from (f"{path.relative_to(ROOT)}: {problem}" for problem in found)


def problems(folder):
    content = Content(folder)
    paths = sorted(path for name in CODE_FOLDERS for path in (ROOT / name).rglob("*") if path.suffix in (".h", ".cpp"))
    sources = [code.Source(path.relative_to(ROOT), path.read_text()) for path in paths]
    return [*content.language_problems(), *content.code_problems(sources), *content.data_problems(sources)]
