"""Single pictures and sheets."""
import itertools
import math
import plistlib
from dataclasses import dataclass
from xml.etree import ElementTree

from . import SourceError

DENSITY = 4
HIGHEST_DENSITY = 16
MARGIN = 2  # Points around a frame.
FRINGE = 2  # Pixels around its ink that are drawn with it, so that its edge stays smooth.
GUARD = 6  # Pixels around those, so that no neighbour shows through when it is drawn small.
LARGE = 1 << 18  # Pixels from which a picture is stored as a patchwork, as every sheet is.
WORTH_A_SEAM = 1 << 13  # Pixels that leaving out repeated lines must save.
MOST_STRETCHES = 3
KNOWN_ELEMENTS = {
    "emoji", "g", "path", "rect", "circle", "ellipse", "line", "polygon", "polyline", "text", "tspan", "use", "defs",
    "clipPath", "mask", "pattern", "linearGradient", "radialGradient", "stop", "filter",
}


@dataclass
class Picture:
    name: str
    width: int
    height: int
    body: str
    density: int = DENSITY
    whole: bool = False

    @classmethod
    def of(cls, name, width, height, elements, density=DENSITY, whole=False):
        if density > HIGHEST_DENSITY:
            raise SourceError(f"{name}: the engine reads densities up to {HIGHEST_DENSITY}")
        for element in (inner for outer in elements for inner in outer.iter()):
            if element.tag in ("bone", "swing"):
                # A still picture shows a skeleton at rest.
                element.tag, element.attrib = "g", {}
            elif element.tag not in KNOWN_ELEMENTS and not element.tag.startswith("fe"):
                raise SourceError(f"{name}: <{element.tag}> is neither SVG nor a piece")
        body = "".join(ElementTree.tostring(element, "unicode") for element in elements)
        return cls(name, width, height, body, density, whole)

    @property
    def outputs(self):
        return [self.name]

    def run(self, folder):
        from . import drawing
        if not self.whole and self.width * self.height * self.density ** 2 >= LARGE:
            write_patchwork([(self, 0, 0)], (self.width, self.height), folder / self.name)
        else:
            drawing.write_png(drawing.render(self), folder / self.name, density=self.density)


def pack(sizes):
    """Lays rectangles out in rows of falling height, wasting little. Returns their places and the whole size."""
    def in_rows(limit):
        places, x, y, width, height = [None] * len(sizes), 0, 0, 1, 1
        for index, (cell_width, cell_height) in sorted(enumerate(sizes), key=lambda entry: -entry[1][1]):
            if x and x + cell_width > limit:
                x, y = 0, height
            places[index] = x, y
            x += cell_width
            width, height = max(width, x), max(height, y + cell_height)
        return places, (width, height)

    side = math.sqrt(sum(width * height for width, height in sizes))
    return min((in_rows(side * step / 20) for step in range(14, 33)), key=lambda layout: math.prod(layout[1]))


def squeeze(lines):
    """Leaves out the middle of long runs of equal lines. Returns the lines that stay, and the spans that give back all
    but the guards: each is a start and a length, in the picture and then among the lines that stay."""
    runs, start = [], 0
    for _, equal in itertools.groupby(lines):
        end = start + len(list(equal))
        if (end - start - 4 * GUARD - 1) * len(lines[0]) >= WORTH_A_SEAM:
            runs.append((start + 2 * GUARD, end - 2 * GUARD))
        start = end
    longest = sorted(runs, key=lambda run: run[0] - run[1])[:MOST_STRETCHES]
    seams = [GUARD, *itertools.chain(*sorted(longest)), len(lines) - GUARD]

    kept, spans = lines[:GUARD], []
    for start, end in itertools.pairwise(seams):
        stored = lines[start:start + 1 if (start, end) in longest else end]
        spans.append((start, end - start, len(kept), len(stored)))
        kept += stored
    return kept + lines[-GUARD:], spans


def write_patchwork(placed, size, path):
    """Stores only the inked part of each (picture, x, y), at its own density, and what repeats in it only once. The
    engine puts the whole together again."""
    from . import drawing
    cuttings, patches = [], []
    for picture, x, y in placed:
        surface, density, border = drawing.render(picture), picture.density, FRINGE + GUARD
        if not (ink := drawing.inked_pixels(surface)):
            continue
        left, top = ink[0] - border, ink[1] - border
        rows, down = squeeze(drawing.cut(surface, left, top, ink[2] + border - left, ink[3] + border - top))
        columns, across = squeeze(drawing.transposed(rows))
        for (x1, width, x2, stored_width), (y1, height, y2, stored_height) in itertools.product(across, down):
            place = x + (left + x1) / density, y + (top + y1) / density, width / density, height / density
            patches.append((place, len(cuttings), x2, y2, stored_width, stored_height))
        cuttings.append(drawing.transposed(columns))

    spots, page_size = pack([(len(rows[0]), len(rows)) for rows in cuttings])
    numbers = list(size)
    for place, cutting, x, y, *stored_size in patches:
        numbers += [*place, spots[cutting][0] + x, spots[cutting][1] + y, *stored_size]
    page = drawing.paste([(rows, *spot) for rows, spot in zip(cuttings, spots)], *page_size)
    drawing.write_png(page, path, density=max(picture.density for picture, _, _ in placed),
                      patches=" ".join(f"{number:.7g}" for number in numbers))


def write_page(pictures, path):
    """Packs pictures into one file. Returns (picture, x, y) triples and the size, all in points."""
    places, size = pack([(picture.width + 2 * MARGIN, picture.height + 2 * MARGIN) for picture in pictures])
    placed = [(picture, x + MARGIN, y + MARGIN) for picture, (x, y) in zip(pictures, places)]
    write_patchwork(placed, size, path)
    return placed, size


@dataclass
class Sheet:
    name: str
    pictures: list

    @property
    def outputs(self):
        return [self.name + ".plist", self.name + ".png"]

    def run(self, folder):
        frame_list, page = (folder / name for name in self.outputs)
        placed, _ = write_page(self.pictures, page)
        frames = {picture.name: {"frame": "{{%d,%d},{%d,%d}}" % (x, y, picture.width, picture.height)}
                  for picture, x, y in placed}
        if len(frames) != len(placed):
            names = [picture.name for picture in self.pictures]
            twice = sorted({name for name in names if names.count(name) > 1})
            raise SourceError(f"the sheet {self.name} has more than one frame named {', '.join(twice)}")
        frame_list.write_bytes(plistlib.dumps({"frames": frames, "metadata": {"textureFileName": page.name}}))
