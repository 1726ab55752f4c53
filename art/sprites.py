"""Puts the frames of a creature or effect on one sheet, with the data that says where they lie."""
import struct

from kit import *


class Frame:
    """A drawing about its own origin: for creatures the feet, for effects the middle."""

    def __init__(self, svg, left, top, right, bottom):
        self.svg, self.x, self.y = svg, left, top
        self.w, self.h = right - left, bottom - top


def sheet(frames):
    """(width, height, drawing, place of each frame); no side of a place is above 255."""
    x = y = line_height = width = 0
    places, parts = [], []
    for frame in frames:
        if x + frame.w > 420 or x > 255:
            x, y, line_height = 0, y + line_height, 0
        places.append((x, y))
        parts.append(f'<svg x="{x}" y="{y}" width="{frame.w}" height="{frame.h}">{move(frame.svg, -frame.x, -frame.y)}</svg>')
        x += frame.w
        width, line_height = max(width, x), max(line_height, frame.h)
    assert y <= 255 and max(f.w for f in frames) <= 255 and max(f.h for f in frames) <= 255 and len(frames) <= 127
    return width, y + line_height, "".join(parts), places


def data(frames, places, sequence):
    out = struct.pack(">b", len(frames))
    for i, (frame, (x, y)) in enumerate(zip(frames, places)):
        out += struct.pack(">bBBBB", i, x, y, frame.w, frame.h)
    out += struct.pack(">h", len(frames))
    for i, frame in enumerate(frames):
        out += struct.pack(">bhhb", 1, frame.x, frame.y, i)
    return out + struct.pack(f">h{len(sequence)}h", len(sequence), *sequence)


def mob(out, number, frames):
    width, height, svg, places = sheet(frames)
    out.x4(f"/Mob/{number}/img", width, height, svg)
    out.file(f"/Mob/{number}/data", data(frames, places, range(len(frames))))


def effect(out, number, frames, sequence=None):
    width, height, svg, places = sheet(frames)
    out.x4(f"/effectdata/{number}/img", width, height, svg)
    steps = list(range(len(frames))) if sequence is None else sequence
    for zoom in (1, 2, 3, 4):
        out.file(f"/x{zoom}/effectdata/{number}/data", data(frames, places, steps))
