#!/usr/bin/python3
"""Contact sheets of every picture, one for each folder of the resources, and the bodies in all their frames.

    contact_sheet.py RES OUT
"""
import sys
from pathlib import Path

from PIL import Image, ImageDraw

import figures

WIDTH, GAP, CAPTION = 1500, 8, 11
GREY = (122, 142, 150, 255)


def arrange(pictures):
    """(picture, name) pairs in rows; a name stands below its picture."""
    places, x, y, height = [], GAP, GAP, 0
    for picture, name in pictures:
        if picture.width > WIDTH - 2 * GAP:
            picture = picture.resize((WIDTH - 2 * GAP, picture.height * (WIDTH - 2 * GAP) // picture.width))
        if x + picture.width > WIDTH - GAP:
            x, y, height = GAP, y + height + CAPTION + GAP, 0
        places.append((picture, name, x, y))
        x, height = x + max(picture.width, 6 * len(name)) + GAP, max(height, picture.height)
    sheet = Image.new("RGBA", (WIDTH, y + height + CAPTION + GAP), GREY)
    pen = ImageDraw.Draw(sheet)
    for picture, name, x, y in places:
        sheet.alpha_composite(picture, (x, y))
        pen.text((x, y + picture.height), name, fill=(255, 255, 255))
    return sheet.convert("RGB")


def folder_sheet(files, size):
    pictures = []
    for file in files:
        picture = Image.open(file).convert("RGBA")
        scaled = (max(1, round(picture.width * size)), max(1, round(picture.height * size)))
        name = file.parent.name if file.stem == "img" else file.stem.replace("myTexture2d", "")
        pictures.append((picture.resize(scaled, Image.Resampling.BOX), name))
    return arrange(pictures)


def bodies(res, people, zoom=2):
    """Each people in all 33 frames, put together as the client does, with a line for the ground."""
    known = {number: (kind, first, dx, dy) for number, kind, first, dx, dy in figures.parts()}
    pictures = []
    for parts in people:
        for number, frame in enumerate(figures.FRAMES):
            cell = Image.new("RGBA", (70 * zoom, 62 * zoom), (0, 0, 0, 0))
            ImageDraw.Draw(cell).line((0, 52 * zoom, cell.width, 52 * zoom), fill=(60, 90, 70, 255))
            for (index, x, y), part in zip(frame, parts):
                kind, first, dx, dy = known[part]
                dx += figures.CUTS.get((kind, index), [0])[0]
                picture = Image.open(res / f"x4/SmallImage/Small{first + index}.png").convert("RGBA")
                picture = picture.resize((picture.width * zoom // 4, picture.height * zoom // 4), Image.Resampling.BOX)
                layer = Image.new("RGBA", cell.size)
                layer.paste(picture, ((30 + x + dx) * zoom, (52 - y + dy) * zoom))
                cell = Image.alpha_composite(cell, layer)
            pictures.append((cell, str(number)))
    return arrange(pictures)


def main():
    res, out = Path(sys.argv[1]), Path(sys.argv[2])
    out.mkdir(parents=True, exist_ok=True)
    folders = {}
    for file in sorted(res.rglob("*.png"), key=lambda f: (len(f.name), f.name)):
        parts = file.relative_to(res).parts
        if parts[0] in ("x1", "x2", "x3") or "tx1" in parts:
            continue   # the same pictures, only smaller
        group = parts[1] if parts[0] == "x4" and len(parts) > 2 else parts[0]
        folders.setdefault(group, []).append(file)
    for group, files in folders.items():
        folder_sheet(files, .25 if group in ("bg", "t", "e", "effectdata", "img", "logo") else .5).save(out / f"art-{group}.png")
    bodies(res, ((64, 1, 2), (9, 12, 13), (6, 7, 8))).save(out / "art-bodies.png")


if __name__ == "__main__":
    main()
