"""Puts the frames of a creature or effect on one sheet, with the data that says where they lie."""
import struct

from kit import *


class Frame:
    """A drawing about its own origin: for creatures the feet, for effects the middle."""

    def __init__(self, svg, left, top, right, bottom):
        self.svg, self.x, self.y = svg, left, top
        self.w, self.h = right - left, bottom - top


def sheet(frames):
    """(width, height, drawing, place of each frame); no side of a place is above 255. Equal frames share a place."""
    x = y = line_height = width = 0
    places, parts, known = [], [], {}
    for frame in frames:
        if frame.svg not in known:
            if x + frame.w > 420 or x > 255:
                x, y, line_height = 0, y + line_height, 0
            known[frame.svg] = (x, y)
            parts.append(f'<svg x="{x}" y="{y}" width="{frame.w}" height="{frame.h}">{move(frame.svg, -frame.x, -frame.y)}</svg>')
            x += frame.w
            width, line_height = max(width, x), max(line_height, frame.h)
        places.append(known[frame.svg])
    assert y <= 255 and max(f.w for f in frames) <= 255 and max(f.h for f in frames) <= 255 and len(frames) <= 127
    return width, y + line_height, "".join(parts), places


def data(frames, places, sequence, steps=None):
    """Steps name a frame and how far it is moved; without them every frame is one step."""
    out = struct.pack(">b", len(frames))
    for i, (frame, (x, y)) in enumerate(zip(frames, places)):
        out += struct.pack(">bBBBB", i, x, y, frame.w, frame.h)
    steps = steps or [(i, 0, 0) for i in range(len(frames))]
    out += struct.pack(">h", len(steps))
    for part, dx, dy in steps:
        out += struct.pack(">bhhb", 1, frames[part].x + dx, frames[part].y + dy, part)
    return out + struct.pack(f">h{len(sequence)}h", len(sequence), *sequence)


def mob(out, number, frames):
    width, height, svg, places = sheet(frames)
    out.x4(f"/Mob/{number}/img", width, height, svg)
    out.file(f"/Mob/{number}/data", data(frames, places, range(len(frames))))


def effect(out, number, frames, sequence=None, steps=None):
    width, height, svg, places = sheet(frames)
    out.x4(f"/effectdata/{number}/img", width, height, svg)
    order = list(range(len(frames))) if sequence is None else sequence
    for zoom in (1, 2, 3, 4):
        out.file(f"/x{zoom}/effectdata/{number}/data", data(frames, places, order, steps))
