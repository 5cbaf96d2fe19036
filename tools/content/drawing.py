"""Turns an expanded picture into pixels, and pixels into PNG files."""
import array
import base64
import functools
import io
import math
import struct
import zlib
from xml.etree import ElementTree

import cairo
import gi

gi.require_version("GdkPixbuf", "2.0")
gi.require_version("Pango", "1.0")
gi.require_version("PangoCairo", "1.0")
gi.require_version("Rsvg", "2.0")
from gi.repository import GdkPixbuf, Pango, PangoCairo, Rsvg

from . import SourceError
from .templates import stops

# The emoji font holds bitmaps; at this size they come out pixel for pixel.
EMOJI_FONT = "Noto Color Emoji 109px"
EMOJI_WIDTH, EMOJI_HEIGHT = 136, 128
PNG_SIGNATURE = b"\x89PNG\r\n\x1a\n"
PNG_RGBA = bytes([8, 6, 0, 0, 0])


def png_bytes(surface):
    buffer = io.BytesIO()
    surface.write_to_png(buffer)
    return buffer.getvalue()


def chunk(kind, data):
    return struct.pack(">I", len(data)) + kind + data + struct.pack(">I", zlib.crc32(kind + data))


def write_png(surface, path, **texts):
    """Without the format's filters: flat art is as small that way, and is read twice as fast."""
    loader = GdkPixbuf.PixbufLoader()
    loader.write(png_bytes(surface))
    loader.close()
    straight = loader.get_pixbuf().add_alpha(False, 0, 0, 0)
    pixels, width, height = straight.get_pixels(), straight.get_width(), straight.get_height()
    rows = b"".join(b"\0" + pixels[y * 4 * width:(y + 1) * 4 * width] for y in range(height))
    path.write_bytes(b"".join([PNG_SIGNATURE, chunk(b"IHDR", struct.pack(">II", width, height) + PNG_RGBA),
                               *(chunk(b"tEXt", f"{keyword}\0{text}".encode()) for keyword, text in texts.items()),
                               chunk(b"IDAT", zlib.compress(rows)), chunk(b"IEND", b"")]))


@functools.cache
def emoji_address(glyph):
    surface = cairo.ImageSurface(cairo.FORMAT_ARGB32, EMOJI_WIDTH, EMOJI_HEIGHT)
    context = cairo.Context(surface)
    layout = PangoCairo.create_layout(context)
    layout.set_font_description(Pango.FontDescription.from_string(EMOJI_FONT))
    layout.set_text(glyph)
    if layout.get_unknown_glyphs_count() or abs(layout.get_pixel_size().width - EMOJI_WIDTH) > 2:
        raise SourceError(f"the emoji font has no single glyph for {glyph!r}")
    PangoCairo.show_layout(context, layout)
    return "data:image/png;base64," + base64.b64encode(png_bytes(surface)).decode()


def replace_emoji(element):
    x, y, size = (float(element.attrib.pop(name)) for name in ("x", "y", "size"))
    width = size * EMOJI_WIDTH / EMOJI_HEIGHT
    element.tag = "image"
    element.attrib.update(href=emoji_address(element.text), x=str(x - width / 2), y=str(y - size / 2),
                          width=str(width), height=str(size))
    element.text = None


def gradient(paint, name):
    direction, _, rest = paint.partition(" ")
    ends = {"across": {"x2": "1", "y2": "0"}, "diagonal": {"x2": "1", "y2": "1"}, "radial": {}}
    colours = stops(rest if direction in ends else paint)
    element = ElementTree.Element("radialGradient" if direction == "radial" else "linearGradient",
                                  ends.get(direction, {"x2": "0", "y2": "1"}), id=name)
    for index, stop in enumerate(colours):
        colour, _, offset = stop.partition(" ")
        ElementTree.SubElement(element, "stop", {"offset": offset or str(index / (len(colours) - 1)), "stop-color": colour})
    return element


def plain_svg(body, width, height):
    root = ElementTree.fromstring(f"<svg>{body}</svg>")
    gradients = {}
    for element in root.iter():
        if element.tag == "emoji":
            replace_emoji(element)
        for name in ("fill", "stroke"):
            if ">" in (paint := element.get(name, "")):
                element.set(name, f"url(#{gradients.setdefault(paint, f'paint{len(gradients)}')})")
    root.extend([gradient(paint, name) for paint, name in gradients.items()])
    root.attrib.update({"xmlns": "http://www.w3.org/2000/svg", "viewBox": f"0 0 {width} {height}",
                        "stroke-linecap": "round", "stroke-linejoin": "round", "font-family": "Play", "font-weight": "bold"})
    return ElementTree.tostring(root)


def ink_bounds(body):
    """Left, top, right and bottom of what the shapes cover, in whole points."""
    viewport = Rsvg.Rectangle()
    viewport.width = viewport.height = 1
    _, ink, _ = Rsvg.Handle.new_from_data(plain_svg(body, 1, 1)).get_geometry_for_layer(None, viewport)
    return math.floor(ink.x), math.floor(ink.y), math.ceil(ink.x + ink.width), math.ceil(ink.y + ink.height)


def render(picture):
    viewport = Rsvg.Rectangle()
    viewport.width, viewport.height = picture.width * picture.density, picture.height * picture.density
    surface = cairo.ImageSurface(cairo.FORMAT_ARGB32, int(viewport.width), int(viewport.height))
    try:
        Rsvg.Handle.new_from_data(plain_svg(picture.body, picture.width, picture.height)).render_document(cairo.Context(surface), viewport)
    except Exception as error:
        raise SourceError(f"{picture.name}: {error!r}") from None
    return surface


def inked_pixels(surface):
    """Left, top, right and bottom of the pixels that aren't clear; None when all are."""
    stride, data = surface.get_stride(), bytes(surface.get_data())
    rows = {y: row for y in range(surface.get_height()) if (row := data[y * stride + 3:(y + 1) * stride:4]).strip(b"\0")}
    if not rows:
        return None
    left = min(len(row) - len(row.lstrip(b"\0")) for row in rows.values())
    return left, min(rows), max(len(row.rstrip(b"\0")) for row in rows.values()), max(rows) + 1


def cut(surface, left, top, width, height):
    """The area's rows of pixels. Where it reaches beyond the surface, the edge is repeated."""
    part = cairo.ImageSurface(cairo.FORMAT_ARGB32, width, height)
    context = cairo.Context(part)
    context.set_source_surface(surface, -left, -top)
    context.get_source().set_extend(cairo.EXTEND_PAD)
    context.paint()
    pixels = array.array("I", bytes(part.get_data()))
    return [pixels[y * width:(y + 1) * width] for y in range(height)]


def transposed(rows):
    pixels, width = array.array("I", b"".join(rows)), len(rows[0])
    return [pixels[x::width] for x in range(width)]


def paste(cuttings, width, height):
    """One surface from (rows of pixels, x, y) triples."""
    pixels = array.array("I", bytes(4 * width * height))
    for rows, x, y in cuttings:
        for start, row in zip(range(y * width + x, len(pixels), width), rows):
            pixels[start:start + len(row)] = row
    return cairo.ImageSurface.create_for_data(pixels, cairo.FORMAT_ARGB32, width, height)
