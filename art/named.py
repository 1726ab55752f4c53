"""Strips that are asked for by name: hats, auras, signs of a full set of clothes, and mounts.

res/named.txt lists them with their number of frames, for servers.
"""
from hud import flare_small
from icons import leaf, scattered
from kit import *
from scenery import gear


def hat(kind, front):
    """40 x 30; the head's middle lies at 15, its brow at the lower edge. Most hats have nothing behind the head."""
    x = 15
    if kind == 0:
        return solid(f"M{x - 10} 28L{x - 11} 15L{x - 5} 21L{x} 11L{x + 6} 20L{x + 12} 14L{x + 11} 27Q{x} 24 {x - 10} 28z", GOLD, 1.1, 1.3) + "".join(solid(oval(x + a, 23.4, 1.4), c, .7, .3) for a, c in ((-6, ROSE), (1, SKY), (7, ROSE))) if front else ""
    if kind == 1:
        ears = "".join(solid(smooth((x + a, 22), (x + a - 4, 12), (x + a - 2 + b, 1), (x + a + 2 + b, 1), (x + a + 4, 12)), "#fbf6f0", 1.1, 1.2) + flat(oval(x + a + b * .5, 11, 1.5, 5.4), "#f7b2c8") for a, b in ((-5, -2), (6, 2)))
        return line(f"M{x - 10} 27Q{x} 16 {x + 11} 26", INK, 4) + line(f"M{x - 10} 27Q{x} 16 {x + 11} 26", ROSE, 2) if front else ears
    if kind == 2:
        return solid(f"M{x - 16} 27Q{x} 20 {x + 17} 25Q{x} 31 {x - 16} 27z", PLUM, 1.1, 1) + solid(f"M{x - 8} 24Q{x - 4} 12 {x + 7} 2Q{x + 5} 8 {x + 6} 12Q{x + 9} 18 {x + 10} 23Q{x} 20 {x - 8} 24z", PLUM, 1.1, 1.5, .8, flat(star(x, 17, 3, 1.3), GOLD)) if front else ""
    if kind == 3:
        return "".join(solid(oval(x + a, 25 - b, 3), c, .9, .7) + flat(oval(x + a, 25 - b, 1), GOLD) for a, b, c in ((-10, 0, "#f7b2c8"), (-5, 3.4, WHITE), (1, 4.6, "#f7d86a"), (7, 3, "#c8a0f0"), (12, 0, "#f7b2c8"))) if front else ""
    return solid(f"M{x - 11} 27Q{x - 11} 14 {x} 13Q{x + 11} 14 {x + 12} 26Q{x} 23 {x - 11} 27z", SKY, 1.1, 1.4, .8, flat(box(x - 2, 8, 5, 20), EMBER)) + line(f"M{x} 13V8", INK, 2) + solid(oval(x - 5, 7, 5, 1.5), GOLD, .8, .3) + solid(oval(x + 5, 7, 5, 1.5), GOLD, .8, .3) if front else ""


def aura(kind, front, k):
    """Around somebody who stands still, 64 x 56; the feet at the lower edge."""
    colour, second = (("#7ad8ff", "#ffffff"), ("#ffb0d0", "#fff0a0"), ("#a8f08a", "#f7b2c8"), ("#ffc04a", "#ff7a4a"))[kind]
    if not front:
        out = line(oval(32, 50, 27, 4.6), colour, 1.6, .9) + glow(32, 34, 27, colour, .4)
        return out + "".join(flat(star(*p, 3.4, 1, 4), second, .9) for p in ring(32, 28, 24, 5, k * 18))
    marks = {2: lambda: scattered(4, 20, 3, LEAF, k * 22, leaf)}.get(kind, lambda: "".join(move(flare_small(), px - 8, py - 8, size=.7) for px, py in ring(30, 30, 23, 3, 60 - k * 30)))
    return move(marks(), 12 if kind == 2 else 0, 14 if kind == 2 else 0) + line(f"M5 50Q32 59 59 50", colour, 1.6, .9)


def full_set(kind, front, k):
    """For those who wear all five pieces: wind, lotus leaves or turning wheels, 56 x 50."""
    if kind == 0:
        return "".join(line(f"M{6 + (k * 5 + i * 17) % 30} {14 + i * 13}q8 -5 14 0t12 0", "#bfeeff", 1.8, .85) for i in range(3) if i % 2 == front)
    if kind == 1:
        return "".join(move(leaf(0, 0, 4, i), px, py) for i, (px, py) in enumerate(ring(28, 26, 21, 6, k * 15)) if (py > 26) == bool(front))
    return "".join(solid(gear(px, py, 5.4, 8, .34, k * 11), "#d99a4e", .9, .8) for px, py in ring(28, 26, 20, 4, k * 8) if (py > 26) == bool(front))


def mount(kind, front, k):
    """Carries its rider in the middle, 76 x 56."""
    dip = (0, 1, 2, 1)[k]
    if kind == 0:   # a cloud
        puffs = ((14, 34, 9), (27, 30, 11), (42, 31, 12), (57, 34, 10), (36, 38, 13))
        return "".join(solid(oval(x, y + dip, r * 1.2, r * .8), WHITE, 1.1, 1.6) for x, y, r in (puffs[4:] + puffs[:1] if front else puffs[1:4]))
    if kind == 1:   # a folded paper plane
        return solid(f"M2 {34 + dip}L74 {22 + dip}L40 {44 + dip}z", "#fffaf0", 1.2, 1.6) if front else solid(f"M2 {34 + dip}L74 {22 + dip}L28 {24 + dip}z", "#e4d8c8", 1.2, 1.2)
    flap = (0, -5, -9, -5)[k]   # a river ray, its far wing behind the rider
    if front:
        near = solid(smooth((22, 36 + dip), (44, 36 + dip), (56, 44 - flap * .5), (50, 52 - flap * .4), (34, 46 - flap * .3)), "#6fc4d0", 1.2, 1.6, 1, line(f"M30 38L{48} {n(47 - flap * .4)}", "#a8e4ea", 1))
        return limb([(64, 33 + dip), (71, 36 + dip), (75, 32 + dip)], 1.8, "#4fa8b8") + solid(smooth((4, 33 + dip), (18, 27 + dip), (46, 28 + dip), (68, 33 + dip), (46, 40 + dip), (18, 40 + dip)), "#4fa8b8", 1.3, 2) + near + flat(oval(13, 32 + dip, 1.9, 2.3), INK) + flat(oval(12.4, 31 + dip, .7), WHITE)
    return solid(smooth((24, 32 + dip), (34, 20 + flap * .6), (50, 11 + flap * .8), (58, 14 + flap * .8), (50, 32 + dip)), "#3a8a9c", 1.2, 1.6)


def make(out):
    lines = []

    def strip(name, w, h, frames):
        lines.append(f"{name} {len(frames)}")
        out.zoomed(f"/named/{name}", w, h * len(frames), column(frames, w, h))

    for kind in range(5):
        for name, front in (("hat_truoc_", 1), ("hat_sau_", 0)):
            for side in ("", "ngang_"):
                strip(f"{name}{side}{kind}", 40, 30, [hat(kind, front)])
    for layer in (0, 1):
        for kind in range(4):
            strip(f"aura_{kind}_{layer}", 64, 56, [aura(kind, layer, k) for k in range(4)])
        for kind in range(3):
            strip(f"set_eff_{kind}_{layer}", 56, 50, [full_set(kind, layer, k) for k in range(4)])
            strip(f"mount_{kind}_{layer}", 76, 56, [mount(kind, layer, k) for k in range(4)])
    out.file("/named.txt", ("\n".join(lines) + "\n").encode())
