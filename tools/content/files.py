"""What reaches the resource root unchanged: the hand-written files and the fonts."""
import shutil
from dataclasses import dataclass
from pathlib import Path
from xml.etree import ElementTree

from . import ROOT, SourceError

SYSTEM_FONTS = Path("/usr/share/fonts")
DEFAULT_FONT = ("Russo_One.ttf", "truetype/play/Play-Bold.ttf")
FALLBACK_FONTS = (
    "truetype/noto/NotoSans-Bold.ttf",
    "truetype/noto/NotoSansArabic-Bold.ttf",
    "truetype/noto/NotoSansThai-Bold.ttf",
    "truetype/noto/NotoColorEmoji.ttf",
    "opentype/noto/NotoSansCJK-Bold.ttc",
)


@dataclass
class Copy:
    name: str
    source: Path
    modified: int

    @property
    def outputs(self):
        return [self.name]

    def run(self, folder):
        if self.source.suffix == ".plist":
            try:
                ElementTree.parse(self.source)
            except ElementTree.ParseError as error:
                raise SourceError(f"resources/{self.name}: {error}") from None
        shutil.copyfile(self.source, folder / self.name)


@dataclass
class Link:
    """The fallback fonts are 30 MB that never change, so they are not copied."""
    name: str
    source: Path

    @property
    def outputs(self):
        return [self.name]

    def run(self, folder):
        (folder / self.name).symlink_to(self.source)


def system_font(name):
    if not (SYSTEM_FONTS / name).exists():
        raise SourceError(f"{SYSTEM_FONTS / name} is not installed: run tools/setup")
    return SYSTEM_FONTS / name


def jobs():
    folder = ROOT / "resources"
    sources = {str(path.relative_to(folder)): path for path in sorted(folder.rglob("*")) if path.is_file()}
    sources[DEFAULT_FONT[0]] = system_font(DEFAULT_FONT[1])
    copies = [Copy(name, path, path.stat().st_mtime_ns) for name, path in sources.items()]
    return copies + [Link(f"fonts/{Path(name).name}", system_font(name)) for name in FALLBACK_FONTS]
