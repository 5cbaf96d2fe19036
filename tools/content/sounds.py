"""Reads the scores in sound/ and plays them into mp3 files with sox."""
import subprocess
import tempfile
from dataclasses import dataclass, field

from . import ROOT, SourceError

SOX = ["sox", "-R", "-V1"]
RATE = 32000
FORMAT = ["-r", str(RATE), "-c", "1"]
VARIABLE_BIT_RATE = ["-C", "-4.5"]
SEMITONES = {"C": -9, "D": -7, "E": -5, "F": -4, "G": -2, "A": 0, "B": 2}


def frequency(pitch):
    """Hertz of "440", "C5", "F#4" or "Bb3"."""
    if pitch[0].isdigit():
        return float(pitch)
    semitones = SEMITONES[pitch[0]] + {"": 0, "#": 1, "b": -1}[pitch[1:-1]] + 12 * (int(pitch[-1]) - 4)
    return 440 * 2 ** (semitones / 12)


def note_effects(note, instrument, step):
    """The sox effects that play one note: PITCH, a slide PITCH-PITCH or a rest ".", each with an optional *STEPS."""
    pitches, _, steps = note.partition("*")
    length = f"{round(step * float(steps or 1) * RATE)}s"
    if pitches == ".":
        return ["trim", "0", length]
    slide = [frequency(pitch) for pitch in pitches.split("-")]
    harmonics = {name: ":".join(f"{hertz * factor:.2f}" for hertz in slide)
                 for name, factor in (("pitch", 1), ("octave", 2), ("twelfth", 3))}
    return instrument.format(length=length, **harmonics).split()


@dataclass
class Sound:
    name: str
    peak: str
    voices: list = field(default_factory=list)
    effects: list = field(default_factory=list)

    @property
    def outputs(self):
        return [self.name]

    def sox(self, *arguments):
        result = subprocess.run([*SOX, *arguments], capture_output=True, text=True)
        if result.returncode:
            raise SourceError(f"{self.name}: {result.stderr.strip()}")

    def run(self, folder):
        with tempfile.TemporaryDirectory() as scratch:
            inputs = []
            for index, (volume, notes) in enumerate(self.voices):
                track = f"{scratch}/{index}.wav"
                self.sox(*FORMAT, "-n", track, *[word for note in notes for word in (":", *note)][1:])
                inputs += ["-v", str(volume / len(self.voices) / 2), track]
            mixing = ["-m"] if len(self.voices) > 1 else []
            self.sox(*mixing, *inputs, *VARIABLE_BIT_RATE, folder / self.name, *self.effects, "norm", self.peak)


def read_line(line, instruments, sounds):
    head, _, tail = (part.strip() for part in line.partition(":"))
    kind, *settings = head.split()
    if kind == "instrument":
        instruments[settings[0]] = tail
    elif kind == "sound":
        sounds.append(Sound(settings[0], settings[1].removesuffix("dB") if settings[1:] else "-6"))
    elif kind == "then":
        sounds[-1].effects += tail.split()
    else:
        if kind != "and":
            sounds[-1].voices.append((float(settings[1]) if settings[1:] else 1, []))
            instruments["and"] = (instruments[kind], float(settings[0]))
        sounds[-1].voices[-1][1].extend(note_effects(note, *instruments["and"]) for note in tail.split() if note != "|")


def jobs():
    instruments, sounds = {}, []
    # The instruments come first: every score uses them.
    for path in sorted((ROOT / "sound").glob("*.score"), key=lambda path: (path.stem != "instruments", path)):
        for number, line in enumerate(path.read_text().splitlines(), 1):
            if line.strip() and not line.lstrip().startswith("#"):
                try:
                    read_line(line, instruments, sounds)
                except (LookupError, ValueError) as error:
                    raise SourceError(f"{path.relative_to(ROOT)}:{number}: cannot read {error}") from None
    return sounds
