"""Single pictures and sheets."""
import math
import plistlib
from dataclasses import dataclass
from xml.etree import ElementTree

from . import SourceError

DENSITY = 4
HIGHEST_DENSITY = 16
MARGIN = 1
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

    @classmethod
    def of(cls, name, width, height, elements, density=DENSITY):
        if density > HIGHEST_DENSITY:
            raise SourceError(f"{name}: the engine reads densities up to {HIGHEST_DENSITY}")
        for element in (inner for outer in elements for inner in outer.iter()):
            if element.tag in ("bone", "swing"):
                # A still picture shows a skeleton at rest.
                element.tag, element.attrib = "g", {}
            elif element.tag not in KNOWN_ELEMENTS and not element.tag.startswith("fe"):
                raise SourceError(f"{name}: <{element.tag}> is neither SVG nor a piece")
        body = "".join(ElementTree.tostring(element, "unicode") for element in elements)
        return cls(name, width, height, body, density)

    @property
    def outputs(self):
        return [self.name]

    def run(self, folder):
        from . import drawing
        drawing.write_png(drawing.render(self), folder / self.name, self.density)


def write_page(pictures, path):
    """Packs pictures into one file, in rows of falling height. Returns (picture, x, y) triples and the size."""
    from . import drawing
    cells = [(picture.width + 2 * MARGIN, picture.height + 2 * MARGIN, picture) for picture in pictures]
    width = max(max(cell[0] for cell in cells), math.isqrt(sum(cell[0] * cell[1] for cell in cells)))
    placed, x, y, height = [], 0, 0, 0
    for cell_width, cell_height, picture in sorted(cells, key=lambda cell: -cell[1]):
        if x + cell_width > width:
            x, y = 0, height
        placed.append((picture, x + MARGIN, y + MARGIN))
        x, height = x + cell_width, max(height, y + cell_height)
    drawing.write_png(drawing.render_page(placed, width, height, MARGIN, DENSITY), path, DENSITY)
    return placed, (width, height)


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
