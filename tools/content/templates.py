"""Expands what the art sources add to SVG: {expressions}, <let>, <for>, if="...", <piece> and <draw>."""
import functools
import math
import re
from types import SimpleNamespace
from xml.etree import ElementTree

from . import ROOT, SourceError

EXPRESSION = re.compile(r"\{([^{}]+)\}")
NUMBER = re.compile(r"-?(\d+\.?\d*|\.\d+)")


def stops(paint):
    return [stop.strip() for stop in paint.split(">")]


def mix(paint, other, share):
    """Moves every colour of a paint towards another colour."""
    def channels(colour):
        digits = colour[1:] if len(colour) > 5 else "".join(digit * 2 for digit in colour[1:])
        return bytes.fromhex(digits)

    def moved(colour):
        own = channels(colour)
        return "#" + bytes(round(a + (b - a) * share) for a, b in zip(own, channels(other)[:3])).hex() + own[3:].hex()

    return " > ".join(map(moved, stops(paint)))


FUNCTIONS = {
    "top": lambda paint: stops(paint)[0],
    "bottom": lambda paint: stops(paint)[-1],
    "record": SimpleNamespace,
    "mix": mix,
    "light": lambda paint, share=0.3: mix(paint, "#ffffff", share),
    "dark": lambda paint, share=0.2: mix(paint, "#2c2233", share),
    "lit": lambda colour: f"{mix(colour, '#ffffff', 0.25)} > {mix(colour, '#2c2233', 0.06)}",
    "sin": lambda degrees: math.sin(math.radians(degrees)),
    "cos": lambda degrees: math.cos(math.radians(degrees)),
    # The same for the same arguments, and scattered evenly over 0..1 for different ones.
    "scatter": lambda index, salt=0: math.sin(index * 12.9898 + salt * 78.233 + 1) * 43758.5453 % 1,
}


@functools.cache
def compiled(expression):
    return compile(expression.strip(), "<expression>", "eval")


def evaluate(expression, scope):
    try:
        return eval(compiled(expression), scope)
    except Exception as error:
        raise SourceError(f"{{{expression}}}: {error}") from None


def fill_in(text, scope):
    def printed(match):
        value = evaluate(match[1], scope)
        return f"{round(value, 3):g}" if isinstance(value, float) else str(value)

    return EXPRESSION.sub(printed, text) if text and "{" in text else text


def value_of(text, scope):
    """An attribute as a variable: a lone expression keeps its type, digits become a number."""
    if match := EXPRESSION.fullmatch(text):
        return evaluate(match[1], scope)
    text = fill_in(text, scope)
    if NUMBER.fullmatch(text):
        return float(text) if "." in text else int(text)
    return text


def expand(elements, scope):
    """Returns plain elements. <let> and <piece> add to the scope for the elements after them."""
    result = []
    for element in elements:
        attributes = dict(element.attrib)
        if "if" in attributes and not evaluate(attributes.pop("if"), scope):
            continue
        if element.tag == "let":
            for name, text in attributes.items():
                scope[name] = value_of(text, scope)
        elif element.tag == "piece":
            scope[f"<{attributes['id']}>"] = element
        elif element.tag == "for":
            result += expand_loop(element, scope)
        elif element.tag == "content":
            children, callers_scope = scope["(content)"]
            result += expand(children, dict(callers_scope))
        elif element.tag == "draw":
            result += expand([ElementTree.Element(fill_in(attributes["piece"], scope))], scope)
        elif f"<{element.tag}>" in scope:
            result += expand_piece(element, attributes, scope)
        else:
            result.append(expand_plain(element, attributes, scope))
    return result


def expand_loop(loop, scope):
    names = [name.strip() for name in loop.get("each").split(",")]
    for item in evaluate(loop.get("in"), scope):
        yield from expand(loop, scope | dict(zip(names, item if len(names) > 1 else [item])))


def expand_piece(use, attributes, scope):
    piece = scope[f"<{use.tag}>"]
    inner = scope | {"(content)": (list(use), scope)}
    for name, default in piece.attrib.items():
        if name != "id":
            inner[name] = value_of(attributes.pop(name), scope) if name in attributes else value_of(default, inner)
    body = expand(piece, inner)
    if not attributes:
        return body
    # What isn't a parameter (transform, opacity) applies to the piece as a whole.
    group = ElementTree.Element("g", {name: fill_in(text, scope) for name, text in attributes.items()})
    group.extend(body)
    return [group]


def expand_plain(element, attributes, scope):
    plain = ElementTree.Element(element.tag, {name: fill_in(text, scope) for name, text in attributes.items()})
    plain.text = fill_in(element.text and element.text.strip(), scope)
    if len(element):
        inner = dict(scope)
        if element.tag == "picture":
            inner["W"], inner["H"] = map(int, plain.get("size", scope["(size)"]).split())
        plain.extend(expand(element, inner))
    return plain


def expand_file(path, scope):
    try:
        root = ElementTree.parse(path).getroot()
        expanded = ElementTree.Element(root.tag, root.attrib)
        scope["(size)"] = root.get("size", "0 0")
        expanded.extend(expand(root, scope))
        return expanded
    except (SourceError, ElementTree.ParseError, ValueError) as error:
        raise SourceError(f"{path.relative_to(ROOT)}: {error}") from None


def sources():
    """Yields the path and the expanded root of every art source. Files in art/shared/ serve all others."""
    shared = dict(FUNCTIONS)
    for path in sorted((ROOT / "art/shared").glob("*.svg"), key=lambda path: (path.stem != "palette", path)):
        expand_file(path, shared)
    for path in sorted((ROOT / "art").rglob("*.svg")):
        if path.parent.name != "shared":
            yield path, expand_file(path, dict(shared))
