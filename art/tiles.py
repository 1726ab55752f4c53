"""Ground to stand on: one set of tiles for each kind of land, all numbered alike (see tiles.txt)."""
import random

from kit import *
from scenery import gear

EDGE = 0.55   # half a pen stroke, so that lines between two tiles join


class Land:
    """What a tile set is made of. `lip` names how the ground ends at the front."""

    def __init__(self, top, earth, stone, lip, deep=None, blade=None, pool=None, wall=None):
        self.top, self.earth, self.stone, self.lip = top, earth, stone, lip
        self.deep = deep or dark(earth, .3)
        self.blade = blade or dark(top, .12)
        self.pool = pool
        self.wall = wall or mix(self.deep, "#1d1830", .35)


LANDS = {
    1: Land("#86cf5c", "#b57a4c", "#d0a070", "grass"),                                # meadow
    2: Land("#5fa85a", "#8a6048", "#a98468", "grass", blade="#3f8048"),               # pine forest
    3: Land("#f3dda4", "#d9b276", "#efe6cc", "sand"),                                 # coast
    4: Land("#a5d67a", "#a98a6a", "#c9b294", "moss"),                                 # bamboo and mist
    5: Land("#6fbf6a", "#6a6148", "#8f8a62", "moss", blade="#3f9058"),                # marsh
    6: Land("#6fd0c4", "#4a6f80", "#8ac4cc", "moss", blade="#3fa5a5"),                # grotto
    7: Land("#4fa852", "#5f5340", "#83785a", "moss", blade="#2f7f48"),                # old jungle
    8: Land("#e39a5c", "#b8603f", "#dd9468", "sand", pool="#35b3a8"),                 # red desert
    9: Land("#d9924e", "#8a5048", "#b08070", "plates", blade="#a8623a"),              # gearland
    10: Land("#f4fbff", "#8fb0c9", "#c4dcea", "snow", blade="#d2e8f4"),               # snow
    11: Land("#ffffff", "#cfe2f2", "#eef6fc", "cloud", blade="#dcebf7"),              # clouds
    12: Land("#8a88a0", "#575570", "#757390", "bricks"),                              # grey fortress
    14: Land("#7ad6e0", "#4a5a8a", "#6f86b8", "plates", blade="#3f9fc0"),             # city to come
    15: Land("#6a5560", "#4a3340", "#74505a", "ash", pool="#f06a32"),                 # volcano
    16: Land("#d9a066", "#9a6a48", "#b98658", "planks", wall="#d8b48c"),                              # inside a house
    17: Land("#b8c6d4", "#5f6f88", "#8798ae", "plates", blade="#8ea2b6"),             # station
    18: Land("#f2a0a0", "#4a7f9a", "#84b8c4", "coral", blade="#e0707f"),              # sea floor
}


def joints(land, base):
    """The lines between plates, bricks or planks; nothing in soil."""
    out = ""
    rows = {"plates": 12, "bricks": 8, "planks": 8}.get(land.lip, 24)
    for i in range(0, 24 if land.lip in ("plates", "bricks", "planks") else 0, rows):
        out += flat(box(-1, i, 26, .8), dark(base, .3), .8) + flat(box(-1, i + .8, 26, .8), light(base, .22), .7)
        joint = {"plates": 0, "bricks": 6 if i // rows % 2 else 18, "planks": (7, 17, 12)[i // 8]}[land.lip]
        out += flat(box(joint, i, .8, rows), dark(base, .3), .8)
        if land.lip == "plates":
            out += "".join(flat(oval(a, i + b, .9), light(base, .35)) for a in (3, 21) for b in (3, 9.4))
    return out


def earth(land, seed, deep=False, many=None):
    """Soil with a few stones, none of them cut by the edge."""
    dice = random.Random(seed)
    base = land.deep if deep else land.earth
    out = flat(box(-1, -1, 26, 26), base)
    if land.lip in ("plates", "bricks", "planks"):
        return out + joints(land, base)
    for _ in range(dice.randint(2, 3) if many is None else many):
        sx, sy, r = dice.uniform(5, 19), dice.uniform(5, 20), dice.uniform(1.4, 3.4)
        stone = mix(base, land.stone, .55 if deep else .8)
        shape = smooth((sx - r * 1.2, sy), (sx - r * .4, sy - r * .8), (sx + r, sy - r * .5), (sx + r * 1.2, sy + r * .4), (sx, sy + r * .8))
        out += flat(shape, dark(base, .22)) + f'<g transform="translate(-.5 -.6)">{flat(shape, stone)}</g>'
    for _ in range(2 if many == 0 else 4):
        out += flat(oval(dice.uniform(3, 21), dice.uniform(4, 21), .7), dark(base, .18))
    return out


def buried(land):
    """What lies in the earth for whoever looks: a thing of 2 x 1 tiles, one of 2 x 2, both ends and the middle of a long
    layer, two small things, and the roots of a tree. All of them quiet, and none reaches its edge but the layer."""
    base = land.earth
    lit, low, lower = light(base, .2), dark(base, .18), dark(base, .32)

    def cut(drawing, columns=1, rows=1):
        return [earth(land, 19, many=0) + move(drawing, -24 * x, -24 * y) for y in range(rows) for x in range(columns)]

    def raised(d, colour=lit):
        return f'<g transform="translate(.8 1)">{flat(d, low)}</g>' + flat(d, colour)

    burrow = flat(smooth((3, 17), (5, 9), (12, 6), (19, 9), (21, 17), (12, 20)), lower) + flat(smooth((5, 17), (7, 11), (12, 8.6), (17, 11), (19, 17), (12, 19)), dark(base, .55)) + \
        "".join(flat(oval(x, 13.4, 1.5, 1.8), "#ffe9a0", .85) + flat(oval(x + .3, 13.6, .7, 1.2), INK) for x in (9.6, 14.8))
    band = [tile for d in ("M3 13C9 8 18 8 24 8H25V17H24C18 17 10 17.4 3 13z", "M-1 8H0C7 8 8 10 13 10S18 8 24 8H25V17H24C18 17 16 15.6 11 15.6S6 17 0 17H-1z", "M-1 8H0C6 8 15 8 21 13C15 17.4 6 17 0 17H-1z")
            for tile in cut(flat(d, lit, .75))]
    if land.lip == "plates":
        pipe = raised(box(4, 9, 40, 8, 3), mix(base, "#c9a27a", .35)) + "".join(flat(box(x, 7, 3.4, 12, 1), low) for x in (9, 35)) + line("M24 9V5", lower, 2) + line(oval(24, 4.6, 5, 1.8), mix(base, EMBER, .5), 1.8)
        works = flat(box(6, 6, 36, 36, 4), lower) + flat(gear(24, 24, 15, 10), mix(base, GOLD, .22)) + "".join(flat(box(x, 6, 2, 36), low) for x in (14, 23, 32)) + line(box(6, 6, 36, 36, 4), lit, 1.2)
        porthole = flat(oval(12, 12, 8.6), lower) + flat(oval(12, 12, 6.6), mix(base, "#ffd27a", .6)) + flat("M7 9.6A6.6 6.6 0 0 1 13 5.6L8 14z", "#fff2c8", .35) + line(oval(12, 12, 7.6), lit, 1.4)
        hatch = raised(box(4, 5, 16, 14, 2)) + "".join(flat(box(7, y, 10, 1.4, .7), low) for y in (8, 11.2, 14.4))
        cable = [earth(land, 19) + line(d, lower, 3) + line(d, lit, 1.2) for d in ("M6 6V12Q6 18 12 18H25", "M-1 18Q12 21 25 18", "M-1 18H12Q18 18 18 12V6")]
        return [*cut(pipe, 2), *cut(works, 2, 2), *cable, *cut(porthole), *cut(hatch), *cut("", 2)]
    if land.lip in ("bricks", "planks"):
        def barred(x, y, w, h):
            arch = f"M{x} {y + h}V{y + w / 2}A{w / 2} {w / 2} 0 0 1 {x + w} {y + w / 2}V{y + h}z"
            return flat(arch, dark(base, .5)) + clip(arch, glow(x + w / 2, y + h, w * .8, "#ffb060", .45) + "".join(flat(box(x + w * i / 4 - .8, y, 1.6, h), lower) for i in (1, 2, 3))) + line(arch, lit, 1.6)
        worn = "".join(flat(box(x, y, w, 6.4, 1), lit, .6) for x, y, w in ((7, 1, 10), (19, 9, 14), (32, 17, 9)))
        carved = flat(star(12, 12, 8, 3.4, 4), lit, .8) + flat(oval(12, 12, 2), low)
        mouse = burrow if land.lip == "planks" else barred(7, 4, 10, 16)
        frieze = [earth(land, 19) + flat(box(a, 9.6, b - a, 5, 1), lit, .6) + "".join(flat(star(x, 12, 2.2, 1, 4), low) for x in (6, 18)) for a, b in ((1, 26), (-1, 26), (-1, 23))]
        return [*cut(worn, 2), *cut(barred(10, 8, 28, 34), 2, 2), *frieze, *cut(mouse), *cut(carved), *cut("", 2)]
    spiral = [(24 + (17 - 15 * i / 44) * math.cos(i * .34), 24 + (16 - 14.4 * i / 44) * math.sin(i * .34)) for i in range(45)]
    ribs = "".join(f"M{n(24 + 11.5 * math.cos(a))} {n(24 + 10.8 * math.sin(a))}L{n(24 + 16 * math.cos(a + .12))} {n(24 + 15 * math.sin(a + .12))}" for a in (i * .42 for i in range(15)))
    ammonite = raised(oval(24, 24, 18, 17)) + line(smooth(*spiral, closed=False), low, 1.8) + line(ribs, low, 1.1)
    if land.lip in ("snow", "coral"):
        find = raised(smooth((8, 12), (16, 6), (27, 6), (35, 12), (27, 18), (16, 18))) + raised("M34 12L42 6V18z") + flat(oval(14, 11, 1.5), lower) + line("M20 8Q23 12 20 16M26 9V15", low, 1.1) + line(oval(5, 5, 1.6), lit, .8)
    else:
        find = f'<g transform="rotate(-9 24 12)">{raised(box(9, 9.6, 30, 5, 1) + "".join(oval(x, y, 3.7) for x in (9, 39) for y in (9, 15)))}</g>'
    jar = f'<g transform="rotate(-24 12 12)">{raised("M8 3.4H16V5.6H14.4Q20.4 9 18.4 15Q17 20 12 20Q7 20 5.6 15Q3.6 9 9.6 5.6H8z")}{line("M5.4 10.6Q12 13.4 18.6 10.6M12.6 14L11 16.4L13 19", low, 1.2)}</g>'
    roots = "".join(line(d, lower, w, .8) for d, w in (("M18 -1C17 8 9 8 5 17", 3), ("M23 -1C23 9 20 13 22 21", 3.4), ("M28 -1C29 7 37 8 42 15", 3), ("M14 7C15 12 12 15 13 19M33 6C32 12 34 14 32 18", 1.5)))
    return [*cut(find, 2), *cut(ammonite, 2, 2), *band, *cut(burrow), *cut(jar), *cut(roots, 2)]


def lip(land, seed, left=0, right=24):
    """The front edge of the walked surface, from y 13 on; the same height at both ends."""
    dice = random.Random(seed)
    kind, colour = land.lip, land.blade
    if kind in ("plates", "bricks", "planks"):
        face = flat(box(left - 1, 13, right - left + 2, 5), colour if kind == "plates" else dark(land.top, .18))
        face += flat(box(left - 1, 13, right - left + 2, 1), light(land.top, .5), .8) + flat(box(left - 1, 17.4, right - left + 2, 1.1), dark(land.earth, .5), .75)
        if kind == "plates":
            face += "".join(flat(oval(x, 15.6, 1.05), dark(colour, .35)) + flat(oval(x - .2, 15.3, .6), light(colour, .6)) for x in (4, 12, 20))
        if kind == "bricks":
            face += "".join(flat(box(x, 13, .8, 5), dark(land.earth, .3)) for x in (0, 12))
        return face
    points = [(-1, 16.5)]
    steps = {"grass": 8, "moss": 5, "sand": 3, "snow": 4, "cloud": 3, "ash": 6, "coral": 5}[kind]
    for i in range(steps):
        a, b = 24 * (i + .5) / steps, 24 * (i + 1) / steps
        low = dice.uniform(*{"grass": (18.5, 20.5), "moss": (19, 23), "sand": (16.5, 18), "snow": (18, 21.5), "cloud": (19.5, 20.5), "ash": (17, 19.5), "coral": (18, 20)}[kind])
        points += [(a, low), (b, 16.5 if kind != "sand" else 16.8)]
    if kind in ("grass", "ash"):
        d = "M-1 12L" + "L".join(f"{n(x)} {n(y)}" for x, y in points) + "L25 16.5V12z"
    else:
        d = "M-1 12" + "".join((f"L{n(x)} {n(y)}" if i == 0 else "") for i, (x, y) in enumerate(points))
        for i in range(1, len(points), 2):
            (x0, y0), (x1, y1), (x2, y2) = points[i - 1], points[i], points[i + 1]
            d += f"C{n(x0 + .3)} {n(y1 * 1.03)} {n(x2 - .3)} {n(y1 * 1.03)} {n(x2)} {n(y2)}"
        d += "L25 16.5V12z"
    return (f'<g transform="translate(0 2)">{flat(d, dark(land.earth, .45), .8)}</g>' + flat(d, colour)
            + flat("M-1 12H25V14.2H-1z", mix(colour, land.top, .5)))


def surface(land, seed):
    """What feet stand on: y 0 to 13, seen a little from above."""
    dice = random.Random(seed * 7 + 1)
    out = flat(box(-1, -1, 26, 14.5), down(light(land.top, .28), land.top))
    if land.lip in ("plates", "planks", "bricks"):
        return out + flat(box(0, 0, .8, 13), dark(land.top, .2), .6) + flat(box(-1, 6, 26, .7), dark(land.top, .14), .6)
    for _ in range(4):
        x, y = dice.uniform(3, 21), dice.uniform(3, 11)
        out += line(f"M{n(x - 1)} {n(y)}l-.5 -1.6M{n(x + .4)} {n(y)}v-2", dark(land.top, .14), .7) if land.lip in ("grass", "moss") else \
            flat(box(x - 1.5, y, 3, .8, .4), dark(land.top, .1))
    return out


RIM = "M-1 .5H25"


def ground(land, variant, left=False, right=False):
    """The topmost tile, with a free side where the ground ends."""
    seed = variant * 31 + 5
    body = earth(land, seed) + surface(land, seed) + lip(land, seed) + line(RIM, INK, 1.1)
    if variant == 3 and land.lip in ("grass", "moss"):
        body += "".join(flat(oval(x, y, 1.2), c) + flat(oval(x, y, .5), GOLD) for x, y, c in ((6, 5, WHITE), (16, 8, "#f7b2c4"), (19, 4, WHITE)))
    return sides(body, left, right, 6)


def sides(body, left, right, round_top=0, round_bottom=0):
    """Cuts the free sides and inks them."""
    if not left and not right:
        return body
    x0, x1 = (1 if left else -2), (23 if right else 26)
    y0, y1 = (.5 if round_top else -2), (23 if round_bottom else 26)
    a, b = (round_top if left else 0), (round_top if right else 0)
    c, d = (round_bottom if right else 0), (round_bottom if left else 0)
    path = (f"M{x0 + a} {y0}H{x1 - b}Q{x1} {y0} {x1} {y0 + b}V{y1 - c}Q{x1} {y1} {x1 - c} {y1}H{x0 + d}Q{x0} {y1} {x0} {y1 - d}V{y0 + a}Q{x0} {y0} {x0 + a} {y0}z")
    shade = flat(box(19, -1, 6, 26), "#2a1440", .2) if right else ""
    glint = flat(box(1, -1, 2.4, 26), "#fff6dc", .22) if left else ""
    return clip(path, body + shade + glint) + line(path, INK, 1.1)


def inner(land, seed, left=False, right=False):
    return sides(earth(land, seed), left, right)


def foot(land, seed, left, beside, low):
    """Earth where a wall stands on lower ground or in a pool: its outline goes on down to where the earth there begins."""
    x = 1 if left else 23
    wall = box(x, -2, 26, 30) if left else box(-2, -2, x + 2, 30)
    shade = flat(f"M1 -1H3.4V{low - 2}Q3 {low + 1} 1 {low + 1}z", "#fff6dc", .22) if left else flat(f"M19 -1H24V{low + 1}H23Q19 {low + 1} 19 {low - 3}z", "#2a1440", .2)
    return beside + clip(wall, earth(land, seed) + shade) + line(f"M{x} -1V{low}", INK, 1.1)


def fading(land, left=False, right=False):
    pattern = joints(land, mix(land.earth, land.deep, .5)) or "".join(flat(oval(x, y, r), dark(land.earth, .2)) for x, y, r in ((7, 5, 1), (17, 9, 1.2), (10, 16, .8)))
    return sides(flat(box(-1, -1, 26, 26), down(land.earth, land.deep)) + pattern, left, right)


def underside(land, left=False, right=False):
    body = earth(land, 77)
    edge = "M-1 23.2H25"
    if left or right:
        return sides(body + flat(box(-1, 18, 26, 8), "#2a1440", .2), left, right, 0, 7) + line("M%s 23H%s" % (8 if left else -1, 16 if right else 25), INK, 1.1)
    return clip(box(-1, -1, 26, 24.2), body + flat(box(-1, 18, 26, 8), "#2a1440", .2)) + line(edge, INK, 1.1)


def platform(land, left=False, right=False):
    """A thin floor that can be jumped through."""
    x0, x1 = (1.2 if left else -2), (22.8 if right else 26)
    front = {"plates": land.blade, "cloud": land.blade, "snow": land.earth}.get(land.lip, WOOD)
    under = box(x0, 10, x1 - x0, 8.4, 3 if left or right else 0)
    top = box(x0, .6, x1 - x0, 13, 3.4 if left or right else 0)
    rim = (f"M{x0} 15V4Q{x0} .6 {x0 + 3.4} .6" if left else "M-1 .6") + (f"H{x1 - 3.4}Q{x1} .6 {x1} 4V15" if right else "H25")
    out = solid(under, front, 1.1, 1.2, 0, line("M6 10V19M14 10V19M22 10V19", dark(front, .3), .8))
    if land.lip in ("grass", "moss", "snow", "cloud", "sand", "coral", "ash"):
        cover = surface(land, 3) + line("M-1 13.4Q3 16 6 13.4Q10 16.4 13 13.4Q17 16 20 13.4Q23 15.6 25 13.4", land.blade, 3)
        return out + clip(top + box(x0, 10, x1 - x0, 6), cover) + line(rim, INK, 1.1)
    return out + clip(top, surface(land, 3) + flat(box(-1, 11.6, 26, 2), dark(land.top, .2))) + line(rim, INK, 1.1)


def block(land, kind):
    if kind == "crate":
        return solid(box(1, 1, 22, 22, 2), WOOD, 1.1, 1.6, .9, line("M5 5L19 19M19 5L5 19", dark(WOOD, .25), 2.4) + line("M4.4 4.4H19.6V19.6H4.4z", dark(WOOD, .35), 1.2)) + \
            "".join(flat(oval(x, y, .8), GOLD) for x in (3.4, 20.6) for y in (3.4, 20.6))
    stone = land.stone
    return solid(box(.8, .8, 22.4, 22.4, 2.4), stone, 1.1, 1.6, .9, line("M0 12H24M8 0V12M16 12V24", dark(stone, .25), 1))


def back_wall(land, window=False):
    """Not solid: the wall behind a room or cave."""
    base = land.wall
    out = flat(box(-1, -1, 26, 26), base)
    if land.lip == "planks":   # wallpaper
        out += flat(box(0, -1, 8, 26), light(base, .14)) + "".join(flat(star(x, y, 2, .8, 4), dark(base, .12)) for x, y in ((16, 6), (16, 18)))
    elif land.lip in ("plates", "bricks"):
        out += flat(box(-1, 0, 26, .8), dark(base, .3)) + flat(box(-1, 12, 26, .8), dark(base, .3)) + flat(box(6, 0, .8, 12), dark(base, .3)) + flat(box(18, 12, .8, 12), dark(base, .3))
    else:
        out += "".join(flat(oval(x, y, r), light(base, .05)) for x, y, r in ((6, 7, 2.4), (17, 16, 3)))
    if window:
        out += flat(box(5, 4, 14, 16, 3), dark(base, .4)) + flat(box(6.4, 5.4, 11.2, 13.2, 2), down("#ffe9a0", "#f2b25c")) + flat(box(11.4, 5, 1.2, 14), dark(base, .4)) + flat(box(6, 11.4, 12, 1.2), dark(base, .4))
    return out


def worn_wall(land, kind):
    """The same wall with a crack, a ledge or a damp patch; nothing on the wallpaper of a house."""
    base = land.wall
    worn = (line("M7 2L10 7L8 11L12 16L10 21M10 7L15 9M12 16L17 18", dark(base, .4), 1.1) + line("M8 2.4L11 7.2M9 11.2L13 16", light(base, .16), .6),
            flat(smooth((2, 15), (5, 11.6), (14, 10.8), (21, 13), (22, 16), (12, 18.4)), dark(base, .35)) + flat(smooth((2, 14), (5, 11), (14, 10.2), (21, 12.4), (20, 14.6), (10, 15)), light(base, .16)),
            flat(smooth((4, 6), (8, 2), (17, 3), (20, 7), (17, 12), (16, 20), (13, 13), (9, 22), (8, 13), (5, 12)), dark(base, .13)) + flat(oval(16, 21.4, .7, 1.3), light(base, .3)))[kind]
    return back_wall(land) + (worn if land.lip != "planks" else "")


def tuft(land, variant):
    """Small growth on the ground; its tile lies above the ground tile."""
    dice = random.Random(variant)
    if land.lip in ("grass", "moss", "sand", "ash"):
        out = "".join(flat(f"M{n(x)} 25Q{n(x + b * .4)} {n(25 - h * .6)} {n(x + b)} {n(25 - h)}Q{n(x + 2 + b * .3)} {n(25 - h * .5)} {n(x + 2.2)} 25z", c)
                      for x, b, h, c in ((6, -4, 8, land.blade), (9, -1.5, 12, land.top), (12, 2, 10.5, land.blade), (14, 4.5, 8, land.top), (10.6, 1, 7, light(land.top, .3))))
        if variant == 2:
            colour = dice.choice(["#f7e08a", "#f2a0b8", "#b8a0e8"])
            out += line("M17 25Q18 19 17 14", land.blade, 1.2) + "".join(flat(oval(17 + 2 * math.cos(a), 12.6 + 2 * math.sin(a), 1.5), colour) for a in (0, 1.26, 2.5, 3.77, 5)) + flat(oval(17, 12.6, 1.2), GOLD)
        return out
    if land.lip in ("snow", "cloud"):
        return flat(smooth((3, 25), (5, 20), (10, 18.6), (14, 20.4), (19, 21), (21, 25)), land.top) + flat(smooth((4, 25), (9, 21.6), (20, 25)), land.blade)
    if land.lip == "coral":
        return "".join(limb([(10 + a, 25), (10 + b, 18), (10 + c, h)], 1.8, col, .7) for a, b, c, h, col in ((-1, -4, -5, 13, ROSE), (1, 1, 0, 10, "#f7a08a"), (2, 6, 8, 14, ROSE)))
    return solid(gear(12, 21.4, 5, 8), "#b5793f", .9, .8) if variant == 1 else solid(box(5, 17, 9, 8.4, 1), WOOD, .9, .9) + solid(oval(17.4, 22.4, 2.6), "#8a98a8", .9, .6)


def rock(land):
    return solid(smooth((3, 25.6), (3.6, 19), (8, 15), (14, 15.6), (18, 19), (21, 21), (21.6, 25.6)), land.stone, 1.1, 1.6, .9, line("M10 15L12 20L9 23", dark(land.stone, .2), .9))


def fence(land):
    wood = WOOD if land.lip not in ("plates", "snow", "cloud") else "#8e9cae"
    return solid(box(-2, 13, 28, 3.2), wood, .9, .7) + solid(box(-2, 19, 28, 3), wood, .9, .7) + solid(box(9.5, 8, 4.6, 18, 1.4), light(wood, .1), 1, .9)


def liquid(colour, seed):
    waves = "".join(flat(box(x, y, l, .9, .45), light(colour, .45), .6) for x, y, l in ((3, 6 + seed, 7), (13, 14 - seed, 8)))
    return flat(box(-1, -1, 26, 26), colour) + waves


def pool_bed(soil, water):
    """The floor of a pool: the water reaches down to where feet stand."""
    edge = "M25 12.6Q20 14.6 15 13T6 13.4T-1 12.6"
    return soil + flat(f"{edge}V-1H25z", water, .92) + line(edge, dark(water, .4), 1.4)


def tiles(land):
    """In the order of their numbers, from 1."""
    return [
        ground(land, 1), ground(land, 2), ground(land, 3), ground(land, 1, left=True), ground(land, 2, right=True),
        earth(land, 11), earth(land, 19, many=0), earth(land, 13, many=1), inner(land, 14, left=True), inner(land, 15, right=True),
        underside(land, left=True), underside(land, right=True), underside(land),
        platform(land, left=True), platform(land), platform(land, right=True), platform(land, True, True),
        ground(land, 1, True, True), inner(land, 16, True, True), "", "", "", "",
        liquid(land.pool or "#3f8f5a", 1), liquid(land.pool or "#3f8f5a", 2),
        earth(land, 21, deep=True), earth(land, 22, deep=True, many=0), fading(land), fading(land, left=True), fading(land, right=True),
        sides(earth(land, 23, deep=True), True, False), sides(earth(land, 24, deep=True), False, True),
        block(land, "crate"), block(land, "stone"), back_wall(land), back_wall(land, True),
        tuft(land, 1), tuft(land, 2), rock(land), fence(land),
        *(back_wall(land) + platform(land, *ends) for ends in ((True, False), (False, False), (False, True), (True, True))),   # in a cave
    ]


def water_body(colour):
    """Four frames of open water."""
    frames = []
    for f in range(4):
        waves = "".join(flat(box((x + f * 6) % 24 + shift, y, l, .9, .45), light(colour, t), .7)
                        for x, y, l, t in ((2, 5, 7, .5), (14, 11, 8, .35), (6, 18, 6, .45)) for shift in (-24, 0))
        frames.append(flat(box(-1, -1, 26, 26), colour) + waves)
    return column(frames, 24, 24)


def water_top(colour, foam=WHITE):
    """Two frames of the surface; the water line lies in the middle."""
    frames = []
    for f in range(2):
        a = 1.4 if f else -1.4
        d = f"M-1 13C3 {n(13 - a)} 8 {n(13 - a)} 12 13S21 {n(13 + a)} 25 13V25H-1z"
        crest = f"M-1 13C3 {n(13 - a)} 8 {n(13 - a)} 12 13S21 {n(13 + a)} 25 13"
        frames.append(flat(d, colour, .92) + flat(f"M-1 13C3 {n(13 - a)} 8 {n(13 - a)} 12 13S21 {n(13 + a)} 25 13V16.4H-1z", light(colour, .45), .8)
                      + line(crest, INK, 2) + line(crest, foam, 1.1))
    return column(frames, 24, 24)


def make(out):
    clear, green = "#46b4dc", "#56b08a"
    for number, land in LANDS.items():
        water = land.pool or (green if number in (5, 6, 7) else clear)
        drawings = [*tiles(land), pool_bed(earth(land, 11), water), pool_bed(fading(land), water), *buried(land), *(worn_wall(land, kind) for kind in range(3)),
                    *(foot(land, seed, left, beside, low) for beside, low in ((ground(land, 1), 17), (pool_bed(earth(land, 11), water), 13)) for seed, left in ((11, True), (13, False)))]
        out.zoomed(f"/t/{number}", 24, 24 * len(drawings), column(drawings, 24, 24))
        for i, drawing in enumerate(drawings, 1):
            if drawing:
                out.plain(f"/tx1/{number}/t_{i:02}" if i < 10 else f"/tx1/{number}/t_{i}", 24, 24, drawing)
    out.zoomed("/tWater/wtf", 24, 96, water_body(clear))
    out.zoomed("/tWater/twtf", 24, 96, water_body(green))
    out.zoomed("/tWater/wts", 24, 48, water_top(clear))
    out.zoomed("/tWater/wtsN", 24, 48, water_top(green, "#e4ffd8"))
    out.zoomed("/tWater/wtsN2", 24, 48, water_top("#35b3a8", "#e0fff4"))
    out.zoomed("/tWater/water_flow_32", 24, 48, water_top("#f06a32", "#ffe28a"))
