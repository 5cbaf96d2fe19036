"""Builds and checks the game's content. art/README.md describes the source formats."""
from pathlib import Path

ROOT = Path(__file__).resolve().parents[2]


class SourceError(Exception):
    """A mistake in a source file, worded for its author."""
