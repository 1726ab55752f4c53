"""The three faces of the game, taken from the system's font packages, each with its licence beside it."""
from pathlib import Path

FACES = {
    "barmeneb": ("clear-sans/ClearSans-Bold.ttf", "fonts-clear-sans"),      # 9 pixels: captions, names
    "chelthm": ("clear-sans/ClearSans-Medium.ttf", "fonts-clear-sans"),     # 8 pixels: running text
    "staccato": ("lato/Lato-Black.ttf", "fonts-lato"),                      # 11 pixels: numbers that fly up
}


def make(out):
    for name, (face, package) in FACES.items():
        out.file(f"/FontSys/{name}.ttf", Path("/usr/share/fonts/truetype", face).read_bytes())
        out.file(f"/FontSys/{name}-licence.txt", Path("/usr/share/doc", package, "copyright").read_bytes())
