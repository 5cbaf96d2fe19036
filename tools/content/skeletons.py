"""Turns a <skeleton> into a Spine JSON file, its atlas and the atlas's page."""
import json
import math
from dataclasses import dataclass

from . import SourceError
from .pictures import Picture, write_page

KEYS_PER_CYCLE = 8
SHADOW_DENSITY = 4


@dataclass
class Bone:
    name: str
    parent: str
    x: float
    y: float
    shapes: str
    swings: list

    @classmethod
    def of(cls, element):
        shapes = [child for child in element if child.tag != "swing"]
        return cls(element.get("name"), element.get("parent", "root"), float(element.get("x", 0)), float(element.get("y", 0)),
                   Picture.of(element.get("name"), 0, 0, shapes).body, [swing.attrib for swing in element.findall("swing")])


def cut_out(name, shapes, density):
    """Shapes as a picture that just holds them, and where its top left corner lies in the figure."""
    from . import drawing
    left, top, right, bottom = drawing.ink_bounds(shapes)
    return Picture(name, right - left, bottom - top, f'<g transform="translate({-left} {-top})">{shapes}</g>', density), left, top


def timelines(swing, seconds):
    """A sine wave as keys. Sources count y downwards and degrees clockwise, Spine the other way round."""
    cycles, phase = int(swing.get("cycles", 1)), float(swing.get("phase", 0))
    count = cycles * KEYS_PER_CYCLE
    wave = [(seconds * key / count, math.sin((key / KEYS_PER_CYCLE + phase) * math.tau)) for key in range(count + 1)]
    turn, x, y, swell = (float(swing.get(name, 0)) for name in ("turn", "x", "y", "swell"))
    values = {
        "rotate": turn and (lambda share: {"angle": -turn * share}),
        "translate": (x or y) and (lambda share: {"x": x * share, "y": -y * share}),
        "scale": swell and (lambda share: {"x": 1, "y": 1 + swell * share}),
    }
    return {kind: [{name: round(value, 3) for name, value in ({"time": time} | key(share)).items()} for time, share in wave]
            for kind, key in values.items() if key}


@dataclass
class Skeleton:
    name: str
    bones: list
    seconds: dict
    density: int

    @classmethod
    def of(cls, name, element, density):
        return cls(name, [Bone.of(bone) for bone in element.findall("bone")],
                   {animation.get("name"): float(animation.get("seconds")) for animation in element.findall("animation")}, density)

    @property
    def outputs(self):
        return [self.name + extension for extension in (".json", ".atlas", ".png")]

    def at_rest(self):
        return cut_out(self.name, "".join(bone.shapes for bone in self.bones), self.density)[0]

    def hierarchy(self):
        """Spine wants parents before their children, and places relative to them."""
        ordered = [Bone("root", "", 0, 0, "", [])]
        records = [{"name": "root"}]
        for parent in ordered:
            for bone in (bone for bone in self.bones if bone.parent == parent.name):
                ordered.append(bone)
                records.append({"name": bone.name, "parent": parent.name, "x": bone.x - parent.x, "y": parent.y - bone.y})
        if len(ordered) != len(self.bones) + 1:
            raise SourceError(f"{self.name}: a bone's parent is missing")
        return records

    def animations(self):
        animations = {name: {"bones": {}} for name in self.seconds}
        for bone in self.bones:
            for swing in bone.swings:
                tracks = animations[swing["in"]]["bones"].setdefault(bone.name, {})
                tracks.update(timelines(swing, self.seconds[swing["in"]]))
        return animations

    def run(self, folder):
        skeleton_file, atlas, page = (folder / name for name in self.outputs)
        parts = [(bone, *cut_out(bone.name, bone.shapes, self.density)) for bone in self.bones if bone.shapes]
        skin = {bone.name: {bone.name: {"x": left + part.width / 2 - bone.x, "y": bone.y - top - part.height / 2,
                                        "width": part.width, "height": part.height}} for bone, part, left, top in parts}
        # The skin "shadow" shows the figure at rest as one picture, in a slot of its own, and hides all other parts.
        whole, left, top = cut_out("whole", "".join(bone.shapes for bone in self.bones), SHADOW_DENSITY)
        shadow = {name: {name: {"color": "ffffff00"}} for name in skin}
        shadow["shadow"] = {"shadow": {"path": whole.name, "x": left + whole.width / 2, "y": -top - whole.height / 2}}
        skeleton_file.write_text(json.dumps({
            "skeleton": {"spine": "3.0",
                         "width": max(left + part.width for _, part, left, _ in parts) - min(left for _, _, left, _ in parts),
                         "height": -min(top for *_, top in parts)},
            "bones": self.hierarchy(),
            "slots": [{"name": name, "bone": name, "attachment": name} for name in skin]
                     + [{"name": "shadow", "bone": "root", "attachment": "shadow"}],
            "skins": {"default": skin, "shadow": shadow},
            "animations": self.animations(),
        }))

        placed, (width, height) = write_page([part for _, part, _, _ in parts] + [whole], page)
        lines = ["", page.name, f"size: {width},{height}", "format: RGBA8888", "filter: Linear,Linear", "repeat: none"]
        for part, x, y in placed:
            size = f"{part.width}, {part.height}"
            lines += [part.name, "  rotate: false", f"  xy: {x}, {y}", f"  size: {size}", f"  orig: {size}", "  offset: 0, 0", "  index: -1"]
        atlas.write_text("\n".join(lines) + "\n")
