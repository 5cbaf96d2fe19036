"""Finds in published files the slips that would cost every player something."""
from .values import RESEARCH_CATEGORIES, shipped


def event_problems(events):
    yield from (f"{name} has no version" for name in events if "version" not in events[name])


def species_problems(catalogue):
    if "version" not in catalogue:
        yield "it has no version"
    shipped_species = shipped("dino/GD_data/Dino_data.plist", "CarPool").values()
    needed = {key for key in set.intersection(*map(set, shipped_species)) if not key.startswith("localized")}
    for name, species in catalogue.get("CarPool", {}).items():
        if missing := sorted(needed - species.keys()):
            yield f"{name} is no whole species: it lacks {', '.join(missing)}"


def research_problems(table):
    if "version" not in table:
        yield "it has no version"
    for category in RESEARCH_CATEGORIES:
        levels, wanted = len(table.get(category, ())), len(shipped("ResearchData.plist", category))
        if levels < wanted:
            yield f"{category} has {levels} levels, and the game's own {wanted}: players would lose what they have researched"


CHECKS = {"OnlineEvent.plist": event_problems, "Extra_Car_data.plist": species_problems,
          "Extra_ResearchData.plist": research_problems}
