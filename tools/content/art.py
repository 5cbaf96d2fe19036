"""Reads the art sources into jobs for pictures, sheets and skeletons."""
from collections import defaultdict
from pathlib import PurePosixPath

from . import ROOT, SourceError, templates
from .pictures import DENSITY, Picture, Sheet
from .skeletons import Skeleton


def read_source(root, sheets):
    """Yields the jobs for the source's own files, and adds its frames to their sheets."""
    for element in root:
        setting = (root.attrib | element.attrib).get
        name = setting("name", "")
        path = str(PurePosixPath(setting("folder", ""), name))
        density = int(setting("density", DENSITY))
        if element.tag == "skeleton" and name:
            yield Skeleton.of(path, element, density)
            continue
        if element.tag != "picture" or not name or not setting("size"):
            raise SourceError(f"found <{element.tag}> where a <picture> with name and size belongs")
        size = [int(value) for value in setting("size").split()]
        if setting("sheet"):
            sheets[setting("sheet")].append(Picture.of(name, *size, element, density))
        if not setting("sheet") or setting("also") == "file":
            yield Picture.of(path, *size, element, density, setting("whole") == "yes")


def jobs():
    files, sheets = [], defaultdict(list)
    for path, root in templates.sources():
        try:
            files += read_source(root, sheets)
        except SourceError as error:
            raise SourceError(f"{path.relative_to(ROOT)}: {error}") from None
    return [Sheet(name, pictures) for name, pictures in sheets.items()] + files
