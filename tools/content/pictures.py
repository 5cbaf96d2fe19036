"""Single pictures and sheets."""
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
    trimmed: bool = False

    @classmethod
    def of(cls, name, width, height, elements, density=DENSITY, trimmed=False):
        if density > HIGHEST_DENSITY:
            raise SourceError(f"{name}: the engine reads densities up to {HIGHEST_DENSITY}")
        for element in (inner for outer in elements for inner in outer.iter()):
            if element.tag in ("bone", "swing"):
                # A still picture shows a skeleton at rest.
                element.tag, element.attrib = "g", {}
            elif element.tag not in KNOWN_ELEMENTS and not element.tag.startswith("fe"):
                raise SourceError(f"{name}: <{element.tag}> is neither SVG nor a piece")
        body = "".join(ElementTree.tostring(element, "unicode") for element in elements)
        return cls(name, width, height, body, density, trimmed)

    @property
    def outputs(self):
        return [self.name]

    def run(self, folder):
        from . import drawing
        if self.trimmed:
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


def write_patchwork(placed, size, path):
    """Stores only the inked part of each (picture, x, y), at its own density. The engine puts the whole together again."""
    from . import drawing
    places, cuttings = [], []
    for picture, x, y in placed:
        surface = drawing.render(picture)
        if ink := drawing.inked_pixels(surface):
            left, top, width, height = ink[0] - FRINGE, ink[1] - FRINGE, ink[2] - ink[0] + 2 * FRINGE, ink[3] - ink[1] + 2 * FRINGE
            places.append([value / picture.density for value in (x * picture.density + left, y * picture.density + top, width, height)])
            cuttings.append((surface, (left - GUARD, top - GUARD, width + 2 * GUARD, height + 2 * GUARD)))

    spots, page_size = pack([area[2:] for _, area in cuttings])
    numbers = list(size)
    for place, (_, (_, _, width, height)), (x, y) in zip(places, cuttings, spots):
        numbers += [*place, x + GUARD, y + GUARD, width - 2 * GUARD, height - 2 * GUARD]
    page = drawing.paste([(*cutting, *spot) for cutting, spot in zip(cuttings, spots)], *page_size)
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
