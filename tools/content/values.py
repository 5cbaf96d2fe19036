"""Finds mistyped values in property lists: keys and words that the game doesn't know, and entries of other tables that
aren't there."""
import plistlib
import re
from functools import lru_cache

from . import ROOT
from .code import PLACEHOLDER

DATE = re.compile(r"(\d{4}-\d\d-\d\d|\{\{today\}\}) \d\d:\d\d(:\d\d)? *([-+]\d\d:?\d\d|Z|\{\{offset\}\})? *|\d+\.\d+|")
# Their keys are names: of events, of countries, of the screens that have tips.
LISTS_OF_NAMES = re.compile(r"(CheckUpdate|countriesTier\d|TipsData)\.plist")
SCALARS = {"string", "integer", "real", "true", "false"}
# What stands under these keys must begin with a word that the code has: "minLevel5", "openPage:prizes".
WORD_KEYS = {"ModelType", "buttonAction", "buttonAnimation", "button2Selector", "buttonSelector", "changeVariable",
             "collectType", "consequenceType", "dynamicZone", "itemType", "mustBeGroups", "mustNotBeOfAnyGroup",
             "particle", "researchTrigger", "rewardType", "specialTrigger", "targetBenefit", "timerTarget", "wish"}
WORKER_KEYS = {"Result", "Workers", "worker"}
SPECIES_KEYS = {"carIndex", "carPool", "cpuCarIndex", "car", "carSprite"}
RESEARCH_CATEGORIES = ("CarResearch", "FactoryResearch", "ShopResearch")
OBJECTIVE_OF_SPECIES = "1"
OBJECTIVE_OF_RESEARCH = "4"


def shipped(name, key):
    path = ROOT / "resources" / name
    return plistlib.loads(path.read_bytes())[key] if path.exists() else ()


def positions(entries):
    return {str(index) for index in range(len(entries))}


def numbers_in(header):
    """Of the enumeration that a header is about."""
    path = ROOT / "game" / header
    return set(re.findall(r" = (\d+)\b", path.read_text())) if path.exists() else ()


class Vocabulary:
    """What data may name: the words in the code, and the entries of the shipped tables."""

    def __init__(self, sources):
        self.words = {literal.text for source in sources for literal in source.literals()}
        formats = [word for word in self.words if PLACEHOLDER.search(word) and re.search(r"\w\w", PLACEHOLDER.sub(" ", word))]
        self.formats = re.compile("|".join(".+".join(map(re.escape, PLACEHOLDER.split(word))) for word in formats))
        # Whoever looks for a technology is sent to the last research that grants it.
        self.technologies = {
            grant["researchTrigger"]: grant["triggerValue"]
            for category in RESEARCH_CATEGORIES
            for level in shipped("ResearchData.plist", category) for item in level for grant in item["searchConsequence"]}
        characters = shipped("customerData.plist", "character")
        workers = {entry["name"] for entry in characters} | {entry["Name"] for entry in shipped("WorkerData.plist", "WorkerModel")}
        self.species = {name.removeprefix("Car") for name in shipped("dino/GD_data/Dino_data.plist", "CarPool")}
        # What may stand under a key that names an entry of a table or an enumeration.
        self.entries = dict.fromkeys(WORKER_KEYS, workers) | dict.fromkeys(SPECIES_KEYS, self.species) | {
            "characterIndex": positions(characters), "monsterPoolName": set(shipped("MonsterData.plist", "MonsterPool")),
            "pool": positions(shipped("MysteryCard.plist", "CardPool")),
            "ObjectiveType": numbers_in("quests/ObjectiveType.h"), "lootItem": numbers_in("factory/JumpingIcon.h")}

    @lru_cache(maxsize=None)
    def knows_word(self, word):
        """The code may put "startColorRed" together from "startColor" and "Red"."""
        return (word in self.words or bool(self.formats.fullmatch(word))
                or any(word[:at] in self.words and self.knows_word(word[at:])
                       for at in range(3, len(word)) if word[at].isupper()))

    def knows_key(self, key):
        # The translated text of "title" stands under "localizedTitle".
        base = key.removeprefix("localized")
        return any(self.knows_word(word) for word in (key, base, base[:1].lower() + base[1:]))

    def knows_beginning(self, value):
        word = re.match(r"\w*", value)[0].rstrip("0123456789")
        return any(self.knows_word(known) for known in (value, word, word + ":"))


def problems(element, vocabulary, key=""):
    text = element.text or ""
    if key == "startDate" and not DATE.fullmatch(text):
        yield f"{key} is {text}, which is no date as in 2024-06-01 12:00"
    if element.tag == "string" and key in WORD_KEYS:
        yield from (f"the game knows no {key} {word}" for word in text.split(",") if not vocabulary.knows_beginning(word))
    if key in vocabulary.entries and element.tag in ("string", "integer"):
        yield from (f"{key} is {name}, which isn't there" for name in text.split(",") if name not in vocabulary.entries[key])

    children = list(element)
    if element.tag != "dict":
        for child in children:
            yield from problems(child, vocabulary, key)
        names = sorted({name.text for child in children for name in child.findall("key")})
        spellings = {name.lower(): name for name in names}
        yield from (f"{key} has both {name} and {spellings[name.lower()]}" for name in names if spellings[name.lower()] != name)
        return
    entries = {name.text: value for name, value in zip(children[::2], children[1::2])}
    for name, value in entries.items():
        if value.tag in SCALARS and not vocabulary.knows_key(name):  # Other keys may be names that the data give.
            yield f"the game reads no {name}"
        yield from problems(value, vocabulary, name)
    if "ObjectiveType" in entries and entries["ObjectiveType"].text == OBJECTIVE_OF_SPECIES:
        species = entries["ObjectiveObjectIndex"].text
        if species not in vocabulary.species:
            yield f"an objective asks for species {species}, which isn't there"
    if "ObjectiveType" in entries and entries["ObjectiveType"].text == OBJECTIVE_OF_RESEARCH:
        technology, amount = entries["researchTrigger"].text, entries["ObjectiveAmount"].text
        if vocabulary.technologies.get(technology) != amount:
            yield f"an objective asks for {technology} {amount}, which isn't what its last research brings"
