#!/usr/bin/python3
"""Makes the resource folder from the drawings, sounds and maps beside this file.

    make_res.py OUT [FAMILY...]

A picture whose drawing did not change since the last run is left alone.
"""
import hashlib
import importlib
import json
import multiprocessing
import os
import sys
from pathlib import Path

import cairo
import gi
gi.require_version("Rsvg", "2.0")
from gi.repository import Rsvg  # noqa: E402
from PIL import Image  # noqa: E402

import kit  # noqa: E402

FAMILIES = ["fonts", "chrome", "backgrounds", "figures", "tiles", "decorations", "maps", "hud", "mobs", "icons", "effects", "weather", "named", "sounds"]


def render(svg, w, h, scale):
    """The drawing at `scale` device pixels per game pixel."""
    width, height = round(w * scale), round(h * scale)
    text = (f'<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink" '
            f'width="{width}" height="{height}" viewBox="0 0 {w} {h}">{kit.definitions(svg)}{svg}</svg>')
    surface = cairo.ImageSurface(cairo.FORMAT_ARGB32, width, height)
    area = Rsvg.Rectangle()
    area.x = area.y = 0
    area.width, area.height = width, height
    handle = Rsvg.Handle.new_from_data(text.encode())
    handle.render_document(cairo.Context(surface), area)
    surface.flush()
    return Image.frombuffer("RGBA", (width, height), bytes(surface.get_data()), "raw", "BGRa",
                            surface.get_stride(), 1)


def draw(job):
    out, path, w, h, svg, scale, folders = job
    try:
        # Pictures for one pixel per game pixel are drawn large and shrunk as well, which keeps them crisp.
        picture = render(svg, w, h, 4)
    except Exception as error:
        sys.exit(f"{path}: {error}")
    for folder in folders:
        zoom = int(folder[1]) if folder and scale == 4 else scale
        size = (max(1, round(w * zoom)), max(1, round(h * zoom)))
        scaled = picture if size == picture.size else picture.resize(size, Image.Resampling.BOX)
        target = Path(out, folder, path.lstrip("/") + ".png")
        target.parent.mkdir(parents=True, exist_ok=True)
        scaled.save(target, compress_level=4)


def targets(path, folders):
    return [os.path.join(folder, path.lstrip("/") + ".png") for folder in folders]


def main():
    out = Path(sys.argv[1])
    out.mkdir(parents=True, exist_ok=True)
    memory = out.parent / (out.name + ".made.json")
    try:
        before = json.loads(memory.read_text())
    except (OSError, ValueError):
        before = {}
    wanted = kit.Pictures()
    for family in sys.argv[2:] or FAMILIES:
        importlib.import_module(family).make(wanted)

    now, jobs = {}, []
    for path, w, h, svg, scale, folders in wanted.pictures:
        mark = hashlib.sha1(repr((w, h, svg, scale, folders)).encode()).hexdigest()
        names = targets(path, folders)
        if any(name in now for name in names):
            sys.exit(f"{path} is drawn twice")
        now.update((name, mark) for name in names)
        if any(before.get(name) != mark or not (out / name).exists() for name in names):
            jobs.append((str(out), path, w, h, svg, scale, folders))
    for path, data in wanted.files:
        name = path.lstrip("/")
        now[name] = hashlib.sha1(data).hexdigest()
        if before.get(name) != now[name] or not (out / name).exists():
            (out / name).parent.mkdir(parents=True, exist_ok=True)
            (out / name).write_bytes(data)
    jobs.sort(key=lambda job: -job[2] * job[3])
    if jobs:
        with multiprocessing.Pool() as pool:
            for _ in pool.imap_unordered(draw, jobs, chunksize=4):
                pass
    if not sys.argv[2:]:
        for name in before.keys() - now.keys():
            (out / name).unlink(missing_ok=True)
    else:
        now = {**before, **now}
    memory.write_text(json.dumps(now))


if __name__ == "__main__":
    main()
