"""Houses, trees and other things that stand on the maps. Each stands on the lower edge of its picture."""
from kit import *
import scenery
from scenery import gear


def stones(x, y, w, colour="#b9b2ac"):
    count = max(2, int(w / 9))
    return "".join(solid(box(x + i * w / count, y - 5 + i % 2, w / count, 6, 1.8), mix(colour, STONE, .3 * (i % 3)), .8, .6, .4) for i in range(count))


def window(x, y, w=11, h=12, frame=WOOD, glass="#ffe08a"):
    return (solid(box(x, y, w, h, 2), frame, 1, .8) + flat(box(x + 2, y + 2, w - 4, h - 4, 1), down("#fff0b8", glass))
            + flat(box(x + w / 2 - .6, y + 2, 1.2, h - 4) + box(x + 2, y + h / 2 - .6, w - 4, 1.2), frame))


def door(x, y, w=14, h=22, colour=WOOD_DARK):
    return solid(f"M{x} {y}V{y - h + w / 2}A{w / 2} {w / 2} 0 0 1 {x + w} {y - h + w / 2}V{y}z", colour, 1.1, 1.2, .7,
                 line(f"M{x + w * .36} {y}V{y - h}M{x + w * .68} {y}V{y - h}", dark(colour, .3), .8)) + flat(oval(x + w - 3.4, y - h * .42, 1.1), GOLD)


def sail(cx, cy, r, turn, cloth):
    """Four sails on a hub."""
    arms, wide = "", max(r * .26, 5.4)
    for i in range(4):
        wing = solid(poly((r * .16, -1), (r * .2, -wide * 1.1), (r, -wide), (r, -1)), cloth, .9, .8, .5, line(f"M{n(r * .46)} -20V0M{n(r * .74)} -20V0", dark(cloth, .18), .7))
        arms += f'<g transform="rotate({turn + 90 * i})">{wing}{line(f"M0 0H{n(r * 1.04)}", INK, 2.6)}{line(f"M0 0H{n(r * 1.04)}", WOOD, 1.2)}</g>'
    return f'<g transform="translate({cx} {cy})">{arms}{solid(oval(0, 0, 3), GOLD, 1, .6)}</g>'


def cottage(roof="#d96a4a", wall="#f6e6c8"):
    """Travellers' house with a wind wheel, 118 x 104."""
    out = solid(box(16, 52, 84, 48, 2), wall, 1.2, 2.4, .9, flat(box(16, 88, 84, 14), dark(wall, .14)) + line("M40 52V100M76 52V100", "#b5824f", 3))
    out += stones(14, 103, 88) + door(51, 99) + window(24, 66) + window(80, 66)
    tiles = "".join(line(f"M{10 + i * 2} {30 + i * 8}Q58 {34 + i * 8} {106 - i * 2 + i * 4} {30 + i * 8}", dark(roof, .2), 1) for i in range(4))
    out += solid("M6 58L30 22Q58 14 88 22L112 58Q58 66 6 58z", roof, 1.3, 2.6, 1, tiles)
    out += solid(box(84, 8, 11, 20, 1.4), "#b98a6a", 1.1, 1.2) + solid(box(82, 6, 15, 5, 1.4), "#d0a888", 1.1, .8)
    return out + flower_box(23, 78) + flower_box(79, 78) + limb([(36, 26), (36, 15)], 2.4, WOOD)


def market_tent(cloth="#e8506a", w=84):
    out = "".join(limb([(x, 66), (x, 30)], 2.4, WOOD) for x in (10, 74))
    out += solid(box(8, 46, 68, 20, 2), "#c98a4a", 1.1, 1.6, .8, line("M8 53H76", WOOD_DARK, 1))
    out += "".join(solid(oval(x, 44, 4), c, .9, .8) for x, c in ((18, EMBER), (27, GOLD), (36, EMBER), (47, LEAF), (56, LEAF), (65, PLUM)))
    roof = "M4 30L14 10H70L80 30Q75 37 69.6 30Q64 37 58.6 30Q53 37 47.6 30Q42 37 36.6 30Q31 37 25.6 30Q20 37 14.6 30Q9 37 4 30z"
    stripes = "".join(flat(poly((14 + i * 9.4, 8), (14 + (i + 1) * 9.4, 8), (4 + (i + 1) * 12.6, 38), (4 + i * 12.6, 38)), "#fff3dc") for i in (1, 3, 5))
    return out + solid(roof, cloth, 1.2, 1.6, .8, stripes)


def leafy(w, h, leaf, trunk="#8a5a3e", fruit=None):
    cx = w / 2
    out = solid(f"M{cx - 4} {h}C{cx - 3} {h - 14} {cx - 5} {h * .6} {cx - 9} {h * .5}L{cx + 9} {h * .5}C{cx + 5} {h * .6} {cx + 3} {h - 14} {cx + 6} {h}z", trunk, 1.1, 1.6)
    crown = smooth((w * .08, h * .5), (w * .04, h * .32), (w * .2, h * .2), (w * .34, h * .05), (w * .62, h * .03), (w * .8, h * .16), (w * .96, h * .3), (w * .93, h * .5), (w * .74, h * .62), (w * .5, h * .58), (w * .26, h * .64))
    lumps = "".join(flat(smooth((w * a, h * b), (w * (a + .1), h * (b - .07)), (w * (a + .22), h * b), (w * (a + .1), h * (b + .03))), light(leaf, .3)) for a, b in ((.2, .24), (.46, .14), (.36, .38), (.62, .32), (.12, .44)))
    out += solid(crown, leaf, 1.3, 4, 1.2, lumps)
    if fruit:
        out += "".join(solid(oval(w * a, h * b, 2.6), fruit, .9, .8) for a, b in ((.26, .5), (.44, .34), (.66, .46), (.78, .3), (.56, .2)))
    return out


def pine(w=44, h=92, leaf="#4f8f5a", snow=False):
    out = solid(box(w / 2 - 3, h - 16, 6, 16), "#7a5040", 1.1, 1.2)
    for i, (top, bottom, half) in enumerate(((h * .44, h * .88, .48), (h * .22, h * .64, .4), (h * .02, h * .4, .3))):
        d = f"M{w / 2} {n(top)}C{n(w * (.5 + half * .4))} {n(bottom * .8 + top * .2)} {n(w * (.5 + half * .8))} {n(bottom - 4)} {n(w * (.5 + half))} {n(bottom)}Q{n(w * .5)} {n(bottom + 5)} {n(w * (.5 - half))} {n(bottom)}C{n(w * (.5 - half * .8))} {n(bottom - 4)} {n(w * (.5 - half * .4))} {n(bottom * .8 + top * .2)} {w / 2} {n(top)}z"
        cap = flat(f"M0 0H{w}V{n(top + (bottom - top) * .45)}Q{n(w * .6)} {n(top + (bottom - top) * .7)} {n(w * .5)} {n(top + (bottom - top) * .45)}Q{n(w * .35)} {n(top + (bottom - top) * .75)} 0 {n(top + (bottom - top) * .5)}z", "#f6fbff") if snow else ""
        out += solid(d, light(leaf, i * .08), 1.2, 2.4, 1, cap)
    return out


def wind_tower(h=132):
    out = solid(f"M24 {h}L30 52H58L64 {h}z", "#f4ead4", 1.3, 3, 1, flat(f"M20 {h - 26}H70V{h - 18}H20z", "#d9785a") + line("M27 82H61M25 104H63", "#d6c4a4", 1))
    out += solid("M26 54L44 26L62 54Q44 60 26 54z", "#d9785a", 1.3, 2, 1)
    out += window(38, 64, 12, 13) + door(36, h - 1, 16, 24) + stones(22, h + 1, 44) + broom(62, h)
    return out


def signpost(board="#e0b070"):
    return limb([(14, 40), (14, 6)], 3, WOOD) + solid("M4 9H22L27 14L22 19H4z", board, 1.1, 1.1, .7, line("M8 14H19", WOOD_DARK, 1.4)) + \
        solid("M24 22H8L3 26.5L8 31H24z", light(board, .2), 1.1, 1.1, .7, line("M10 26.5H21", WOOD_DARK, 1.4))


def lamp(kind):
    """Street lamp, 22 x 56."""
    glass = "#ffdf7a"
    if kind == "lotus":
        return limb([(11, 56), (10, 34), (11, 18)], 2.2, MOSS) + glow(11, 12, 11, glass, .5) + "".join(
            solid(f"M11 19C{11 + a} 16 {11 + a * 1.3} 8 {11 + a * .9} 4C{11 + a * .2} 8 11 14 11 19z", c, .9, .7) for a, c in ((-9, "#f2a0bc"), (9, "#f2a0bc"), (-4, "#f9c6d6"), (4, "#f9c6d6"))) + solid(oval(11, 12, 2.6), GOLD, .8, .5)
    pole, cap = (("#6b3f2c", "#d9785a") if kind == "wind" else ("#4a4658", "#b5793f"))
    return limb([(11, 56), (11, 20)], 2.6, pole) + solid(box(6.5, 52, 9, 4, 1), dark(pole, .1), 1, .6) + glow(11, 13, 11, glass, .55) + \
        solid("M6 8H16L14.4 19H7.6z", glass, 1.1, .8, .6) + solid("M4 9L11 3L18 9z", cap, 1.1, .8) + line("M11 8V19", INK, .9)


def barrel(x, y, s=1, colour=WOOD):
    return move(solid("M2 0Q-1.4 9 2 18H14Q17.4 9 14 0z", colour, 1.1, 1.6, .8, line("M-2 5H18M-2 13H18", "#6a6a78", 1.8)) + solid(oval(8, 0, 6.4, 2), light(colour, .25), 1, .4), x, y, size=s)


def crates():
    crate = solid(box(0, 0, 17, 17, 1.6), WOOD, 1.1, 1.6, .8, line("M3 3L14 14M14 3L3 14", dark(WOOD, .2), 2) + line("M2.6 2.6H14.4V14.4H2.6z", dark(WOOD, .3), 1))
    return move(crate, 2, 18) + move(crate, 9, 1) + barrel(25, 17)


def hay():
    return solid(smooth((2, 34), (4, 16), (14, 4), (24, 1), (34, 4), (44, 16), (46, 34), (24, 36)), "#efc95e", 1.2, 2.4, 1,
                 line("M10 30Q14 16 20 8M18 33Q22 18 24 6M30 33Q30 18 27 8M39 30Q36 16 31 9", "#c99a3a", 1.1)) + line("M4 22Q24 29 44 22", INK, 3) + line("M4 22Q24 29 44 22", "#b5652f", 1.6)


def bush(leaf, berries=None):
    out = solid(smooth((1, 25), (2, 14), (10, 8), (18, 3), (28, 4), (37, 9), (45, 15), (45, 25), (23, 27)), leaf, 1.2, 2.6, 1,
                "".join(flat(smooth((a, b), (a + 5, b - 3), (a + 10, b), (a + 5, b + 1.4)), light(leaf, .3)) for a, b in ((6, 15), (16, 9), (28, 12), (20, 18))))
    return out + ("".join(solid(oval(x, y, 1.9), berries, .8, .5) for x, y in ((12, 18), (21, 14), (32, 18), (38, 13))) if berries else "")


def fountain():
    """A round basin and a bowl, 64 x 54; its jet leaps at 32, 17."""
    basin = solid("M3 37Q4 49 11 53H53Q60 49 61 37z", "#b9b2ac", 1.3, 2.4, 1, line("M4 44H60M18 38L20 53M32 38V53M46 38L44 53", "#9c958f", 1)) + solid(oval(32, 37, 30, 6.4), "#dcd6ce", 1.2, 1)
    water = flat(oval(32, 37, 25.4, 4.4), "#3a9cc4") + flat(oval(32, 37.8, 24, 3.4), "#5cc4e4") + line("M14 37.4h7M42 38.6h8M27 40h6", "#d8f6ff", .8)
    return basin + water + solid("M28.6 18H35.4L36.6 38H27.4z", "#c9c2ba", 1.1, 1.2) + solid("M21 17Q23 24 32 24Q41 24 43 17z", "#c9c2ba", 1.1, 1.2) + solid(oval(32, 17, 11, 2.8), "#5cc4e4", 1.1, 0, 0)


def pole():
    return limb([(8, 74), (8, 4)], 2.6, WOOD) + solid(oval(8, 4, 2.6), GOLD, 1, .6)


def boat():
    return solid("M4 34H88L78 52Q46 58 14 52z", "#b5683f", 1.3, 2.4, 1, line("M8 41H84M11 47H81", dark("#b5683f", .25), 1)) + solid(box(2, 31, 88, 5, 2), "#d99a5e", 1.2, .9) + \
        limb([(44, 32), (44, 3)], 2.6, WOOD) + solid("M47 5C66 10 70 20 68 29H47z", "#fdf3dc", 1.2, 1.6, .9, flat(box(46, 15, 26, 5), EMBER)) + solid("M41 8C30 14 26 22 26 29H41z", "#ffe3b0", 1.2, 1.4)


# Marsh people ------------------------------------------------------------------------------------------------

def stilt_hut(roof="#8aa83f", wall="#d9a866", big=True):
    w, h = (118, 112) if big else (84, 88)
    s = w / 118
    out = "".join(limb([(x * s, h), (x * s, 74 * s)], 3 * s + .6, "#7a5a44") for x in (26, 48, 72, 94)) + line(f"M{n(26 * s)} {n(h - 4)}L{n(48 * s)} {n(82 * s)}M{n(94 * s)} {n(h - 4)}L{n(72 * s)} {n(82 * s)}", INK, 3) + line(f"M{n(26 * s)} {n(h - 4)}L{n(48 * s)} {n(82 * s)}M{n(94 * s)} {n(h - 4)}L{n(72 * s)} {n(82 * s)}", "#8f6b4f", 1.4)
    body = solid(box(24, 44, 72, 33, 3), wall, 1.3, 2.2, .9, "".join(line(f"M{x} 44V78", dark(wall, .16), 1) for x in range(30, 96, 7)))
    body += solid(box(14, 75, 92, 6, 2), "#9a7250", 1.2, 1) + door(52, 76, 15, 22, "#5f4a3a") + window(30, 54, 12, 11, "#7a5a44") + window(78, 54, 12, 11, "#7a5a44")
    leaves = "M4 50C24 40 44 22 58 2C74 22 96 40 114 50C104 54 100 50 94 54C88 50 80 52 74 56C68 50 62 52 58 56C52 51 46 52 40 56C34 51 28 53 22 55C16 51 10 54 4 50z"
    veins = "".join(line(f"M58 4Q{58 + a * .4} 28 {58 + a} 56", dark(roof, .18), 1.1) for a in (-46, -30, -14, 2, 18, 34, 48))
    body += cat(90, 75, "#e8dcd0") if big else flower_box(29, 67, 14)
    return out + move(body + solid(leaves, roof, 1.3, 2.6, 1, veins) + solid(oval(58, 4, 3.4), "#f2a0bc", 1, .7), size=s)


def umbrella(w=98, h=112, leaf="#6fb04e"):
    cx = w / 2
    trunk = solid(f"M{cx - 13} {h}C{cx - 4} {h - 20} {cx - 7} 50 {cx - 4} 30H{cx + 5}C{cx + 7} 50 {cx + 4} {h - 20} {cx + 15} {h}Q{cx + 5} {h - 9} {cx + 1} {h - 1}Q{cx - 5} {h - 9} {cx - 13} {h}z", "#8d6a52", 1.2, 2)
    vines = "".join(line(f"M{x} 32Q{x + 2} {32 + l * .5} {x} {32 + l}", INK, 2.2) + line(f"M{x} 32Q{x + 2} {32 + l * .5} {x} {32 + l}", leaf, 1.1) + solid(oval(x, 33 + l, 1.8, 2.4), "#d6e86a", .8, .4) for x, l in ((14, 18), (27, 30), (72, 26), (85, 16)))
    cap = f"M3 34C8 10 32 1 {cx} 1C{w - 32} 1 {w - 8} 10 {w - 3} 34C{w - 14} 27 {w - 26} 28 {w - 34} 35C{cx + 8} 28 {cx - 8} 28 34 35C26 28 14 27 3 34z"
    return trunk + vines + solid(cap, leaf, 1.3, 3, 1.2, "".join(flat(smooth((x, y), (x + 7, y - 4), (x + 15, y), (x + 7, y + 2)), light(leaf, .28)) for x, y in ((14, 20), (32, 11), (54, 14), (70, 20), (40, 22))))


def mangrove(w=84, h=86, leaf="#4f9a5a"):
    roots = "".join(limb([(42, 46), (42 + a * .8, 58), (42 + a, h + 2)], 3, "#7a5a48") for a in (-28, -14, 12, 27))
    crowns = "".join(solid(smooth((x - r, y), (x - r * .5, y - r * .6), (x + r * .4, y - r * .65), (x + r, y - 1), (x + r * .4, y + r * .36), (x - r * .5, y + r * .36)), c, 1.2, 2, 1)
                     for x, y, r, c in ((60, 28, 21, leaf), (24, 24, 22, light(leaf, .08)), (43, 14, 23, light(leaf, .16))))
    return roots + limb([(42, 48), (46, 36), (40, 22)], 6, "#8d6a52") + limb([(44, 36), (58, 28)], 3, "#8d6a52") + crowns


def mushroom(cap="#e8654a", w=46):
    return solid("M16 52C18 40 17 32 17 25H29C29 32 28 40 31 52z", "#f6ead2", 1.2, 1.8) + solid("M2 27C2 10 12 2 23 2C34 2 44 10 44 27Q23 34 2 27z", cap, 1.3, 2.2, 1,
           "".join(flat(oval(x, y, r, r * .85), "#fff3dc") for x, y, r in ((13, 14, 3.4), (26, 9, 3), (35, 19, 3.2), (21, 22, 2.4)))) + line("M7 29Q23 35 39 29", dark(cap, .3), 1)


def reeds():
    return "".join(limb([(x, 42), (x + b * .5, 24), (x + b, 42 - h)], 1.5, c, .8) for x, b, h, c in ((8, -5, 26, "#6fa84a"), (14, -2, 36, "#86bf58"), (20, 1, 30, "#6fa84a"), (26, 4, 38, "#86bf58"), (32, 7, 25, "#6fa84a"))) + \
        "".join(solid(box(x - 2, y, 4, 10, 2), "#8a5638", .9, .8) for x, y in ((12, 4), (30, 2)))


def jars():
    def jar(x, y, s, c):
        return move(solid("M4 0H12L11 4Q18 10 14 20H2Q-2 10 5 4z", c, 1.1, 1.5, .8, line("M0 11Q8 14 16 11", dark(c, .25), 1.6)), x, y, size=s)
    return jar(2, 6, 1.1, "#c9744a") + jar(26, 2, 1.25, "#5f9a8a") + jar(17, 14, .72, "#e8c46a")


def big_lily():
    return solid("M2 17C2 9 16 5 28 5C44 5 54 10 54 17C54 23 42 26 28 26C22 26 16 25 12 23L27 16z", "#6fbf5a", 1.2, 1.8, 1, line("M28 16L44 9M28 16L50 18M28 16L34 25", "#a8e08a", 1)) + \
        "".join(solid(f"M22 13C{22 + a} 10 {22 + a * 1.4} 4 {22 + a} 1C{22 + a * .3} 4 22 8 22 13z", "#f7b2c8", .8, .6) for a in (-6, 6, 0.1))


# Tinkerers ---------------------------------------------------------------------------------------------------

def workshop(wall="#b5654a", roof="#5f5a78"):
    """Factory with a saw-tooth roof, 134 x 108."""
    out = solid(box(96, 6, 15, 50, 2), "#8a4f4a", 1.2, 2, .9, line("M92 18H114M92 34H114", dark("#8a4f4a", .3), 1)) + solid(box(93, 3, 21, 6, 2), "#a8685a", 1.2, .9)
    out += solid(box(10, 48, 114, 56, 2), wall, 1.3, 2.6, 1, "".join(line(f"M10 {y}H124", dark(wall, .14), .9) for y in range(56, 104, 8)) + flat(box(8, 94, 118, 12), dark(wall, .16)))
    out += solid("M5 51L34 25V50L63 25V50L92 25V50H129V56H5z", roof, 1.3, 2, .9)
    out += "".join(flat(poly((x, 47), (x, 34), (x - 14, 47)), "#a8e0e8") for x in (31, 60, 89))
    out += solid("M48 104V78Q62 66 76 78V104z", "#4a3a4a", 1.2, 1.6, .8, line("M62 70V104", "#6f5a6a", 1.2)) + window(18, 64, 20, 14, "#5a4a5a", "#ffc95a") + window(88, 64, 26, 14, "#5a4a5a", "#ffc95a")
    return out + weathercock(63, 26) + stones(8, 107, 118, "#8f7f88")


def forge():
    out = solid(box(10, 36, 70, 50, 3), "#a86a52", 1.3, 2.4, 1, "".join(line(f"M10 {y}H80", dark("#a86a52", .16), .9) for y in range(44, 86, 8)))
    out += solid("M4 38Q45 8 86 38V44H4z", "#6a5a78", 1.3, 2, .9, line("M22 30V44M45 20V44M68 30V44", dark("#6a5a78", .25), 1.2)) + solid(box(62, 4, 10, 22, 1.4), "#7a4a4e", 1.2, 1.2)
    return out + solid("M28 86V66A17 17 0 0 1 62 66V86z", "#3a2c3c", 1.2, 1) + glow(45, 78, 15, "#ff9a3a", .9) + broom(70, 86)


def boiler():
    return solid(box(8, 30, 36, 84, 12), "#c98a52", 1.3, 3, 1.2, line("M4 50H50M4 86H50", dark("#c98a52", .28), 2.2) + "".join(flat(oval(x, y, 1.1), light(GOLD, .3)) for y in (50, 86) for x in (12, 20, 28, 36, 42))) + \
        solid(box(18, 4, 13, 28, 2), "#8a5a52", 1.2, 1.4) + solid(oval(26, 68, 9), "#f6ead2", 1.2, 1) + line("M26 68L31 63", EMBER, 1.6) + solid(box(6, 112, 40, 8, 2), "#6a4a52", 1.2, 1) + \
        limb([(44, 60), (54, 60), (54, 118)], 4, "#a8b0ba")


def big_gear(colour="#c98a4a"):
    return solid(gear(29, 29, 28, 12, .3, 8), colour, 1.3, 2.4, 1) + solid(oval(29, 29, 13), light(colour, .15), 1.1, 1.2) + solid(oval(29, 29, 5), "#6a4a52", 1.1, .6)


def pipes():
    return limb([(4, 42), (4, 16), (30, 16), (30, 42)], 6, "#a8b0ba", 1.1) + limb([(18, 42), (18, 28), (56, 28), (56, 42)], 6, "#c98a52", 1.1) + solid(oval(42, 27, 5.6), EMBER, 1.1, .8) + line("M37 27H47M42 22V32", INK, 1.2)


def scrap():
    return solid(smooth((2, 42), (8, 26), (20, 18), (34, 14), (48, 22), (60, 30), (64, 42)), "#8f8290", 1.2, 2.4, 1) + solid(gear(22, 24, 11, 9), "#d99a4e", 1.1, 1.2) + solid(box(36, 18, 18, 12, 2), "#7fa0a8", 1.1, 1.2) + limb([(46, 36), (58, 14)], 3, "#b8c0c8") + solid(oval(14, 38, 4), EMBER, 1, .8)


def spiky(colour="#6fa07a", flower=True):
    out = "".join(solid(f"M{20 + a * .2} 36Q{n(20 + a * .7)} {n(36 - h * .5)} {20 + a} {36 - h}Q{n(20 + a * .4 + 4)} {n(36 - h * .4)} {26 + a * .1} 36z", c, 1, 1) for a, h, c in ((-18, 16, dark(colour, .1)), (24, 17, dark(colour, .1)), (-10, 27, colour), (16, 28, colour), (3, 33, light(colour, .15))))
    return out + (solid(oval(23, 5, 3), ROSE, .9, .7) if flower else "")


# More houses, each with something of its own ------------------------------------------------------------------

def flower_box(x, y, w=13):
    return "".join(flat(oval(x + 2 + i * (w - 4) / 3, y - 1.4 - i % 2, 2), c) for i, c in enumerate((ROSE, GOLD, "#f7b2c8", ROSE))) + solid(box(x, y, w, 4, 1), WOOD, .9, .7)


def cat(x, y, fur="#5a4a5a"):
    """Sits and looks at whoever goes by."""
    tail = line(f"M{x + 4} {y - 1}Q{x + 9} {y - 1} {x + 8} {y - 6}", INK, 3.2) + line(f"M{x + 4} {y - 1}Q{x + 9} {y - 1} {x + 8} {y - 6}", fur, 1.6)
    return tail + solid(f"M{x - 4} {y}Q{x - 4.6} {y - 7} {x} {y - 8}Q{x + 5} {y - 6} {x + 4.6} {y}z", fur, .9, .8) + \
        solid(f"M{x - 5} {y - 8}L{x - 4.8} {y - 14}L{x - 2} {y - 12}H{x + 1}L{x + 3.4} {y - 14}L{x + 3.6} {y - 8}Q{x - 1} {y - 5} {x - 5} {y - 8}z", fur, .9, .6) + flat(oval(x - 2.6, y - 9.4, .8) + oval(x + 1, y - 9.4, .8), GOLD)


def weathercock(x, y):
    return limb([(x, y), (x, y - 13)], 1.3, "#6a5a68", .8) + line(f"M{x - 5} {y - 6}H{x + 5}", INK, 1.6) + solid(f"M{x - 7} {y - 18}Q{x - 3} {y - 13} {x + 1} {y - 16}L{x + 3} {y - 21}L{x + 7} {y - 18}L{x + 4} {y - 15}Q{x + 2} {y - 10} {x - 3} {y - 11}Q{x - 7} {y - 13} {x - 7} {y - 18}z", EMBER, .9, .7)


def broom(x, y):
    return limb([(x, y - 30), (x + 4, y - 9)], 1.3, WOOD, .8) + solid(f"M{x + 2} {y - 10}L{x + 6} {y - 11}L{x + 9} {y}H{x + 1}z", "#e8c05a", .9, .8)


def inn():
    """Two storeys and a balcony, 132 x 136."""
    wall, roof = "#f4e4c4", "#c8604a"
    out = solid(box(20, 84, 92, 48, 2), "#e6cfa8", 1.3, 2.4, .9, flat(box(18, 120, 96, 14), "#cdb28a")) + stones(18, 135, 96)
    out += solid(box(12, 44, 108, 42, 2), wall, 1.3, 2.2, .9, line("M12 64H120M40 44V86M92 44V86M12 86L40 64M120 86L92 64", "#b5824f", 2.6)) + door(58, 131, 17, 28) + window(28, 98, 15, 14) + window(90, 98, 15, 14) + flower_box(27, 113, 17) + flower_box(89, 113, 17)
    out += window(20, 49, 13, 12) + window(99, 49, 13, 12) + solid(box(56, 52, 20, 32, 3), WOOD_DARK, 1, 1, .6, flat(box(58, 54, 16, 18, 2), "#ffe08a") + line("M66 52V84", WOOD_DARK, 1.6))
    out += solid("M2 48L20 16Q66 8 112 16L130 48Q66 56 2 48z", roof, 1.4, 2.8, 1, "".join(line(f"M{14 - i * 4} {25 + i * 9}Q66 {30 + i * 9} {118 + i * 4} {25 + i * 9}", dark(roof, .2), 1) for i in range(3)))
    out += "".join(solid(box(x, 72, 2.6, 13, .6), WOOD, .8, .4) for x in range(42, 92, 8)) + solid(box(38, 70, 56, 4, 1.4), "#c98a4a", 1.1, .8) + solid(box(36, 83, 60, 5, 1.4), WOOD, 1.1, .9)
    return out + weathercock(36, 16) + limb([(112, 92), (126, 92)], 1.6, "#5a4a5a", .8) + line("M118 93V98M124 93V98", INK, 1) + solid(box(114, 97, 14, 14, 2), "#5d97c6", 1, .9) + flat(box(118, 101, 5, 7, 1), "#fff0d2") + line("M123 102.6Q126 104 123 106.4", "#fff0d2", 1.2)


def bakery():
    """Round, with an oven at its side, 112 x 100."""
    thatch = "#e0b458"
    oven = solid("M74 98V82A17 17 0 0 1 108 82V98z", "#c98a6a", 1.3, 2, .9, line("M74 86H108M80 74H102M91 66V74M84 74V86M98 74V86", dark("#c98a6a", .2), 1)) + solid(box(94, 52, 9, 18, 1.4), "#b9786a", 1.1, 1) + flat("M83 98V90A8 8 0 0 1 99 90V98z", "#3a2c3c") + glow(91, 96, 8, "#ff9a3a", .9)
    out = solid("M10 96V54H82V96Q46 102 10 96z", "#f6e8cc", 1.3, 2.6, .9, flat("M8 84Q46 90 84 84V104H8z", "#dcc49c")) + stones(9, 99, 74) + door(20, 96, 15, 24, "#8a5a3a")
    out += solid(box(45, 62, 27, 15, 2), WOOD, 1, .9, .6, flat(box(47, 64, 23, 11, 1), "#ffe08a")) + "".join(solid(oval(x, 75, 4, 2.6), "#d9954a", .9, .7) for x in (51, 59, 67)) + solid(box(42, 77, 33, 3.6, 1), "#c98a4a", 1, .7)
    out += solid("M2 58Q28 42 46 6Q64 42 90 58Q46 68 2 58z", thatch, 1.4, 3, 1.1, "".join(line(f"M46 10Q{46 + a * .4} 36 {46 + a} 60", dark(thatch, .2), 1.1) for a in (-34, -20, -7, 7, 20, 34)))
    sign = line("M46 28q-7 -7 -7 0q0 6 7 5q7 1 7 -5q0 -7 -7 0", INK, 3.8) + line("M46 28q-7 -7 -7 0q0 6 7 5q7 1 7 -5q0 -7 -7 0", "#c97a3a", 2)
    return oven + out + move(sign, 0, 14) + cat(68, 62, "#d98a4a")


def slate_house():
    """Narrow, with the washing out, 112 x 118."""
    slate = "#5f8ab0"
    out = solid(box(12, 46, 46, 68, 2), "#f2ead8", 1.3, 2.4, .9, flat(box(10, 102, 50, 14), "#d4c8ae") + line("M12 78H58", "#b5824f", 2.6)) + stones(10, 117, 50) + door(17, 113, 15, 24, "#5f8a6a")
    out += window(38, 90, 13, 14) + flower_box(37, 104, 15) + window(18, 56, 13, 14) + window(39, 56, 13, 14) + solid("M4 52L35 6L66 52Q35 58 4 52z", slate, 1.4, 2.6, 1, "".join(line(f"M{30 - i * 7} {20 + i * 9}Q35 {23 + i * 9} {40 + i * 7} {20 + i * 9}", dark(slate, .22), 1) for i in range(4)))
    rope = line("M58 74Q82 82 104 72", INK, 1.1)
    clothes = solid("M66 79H76L79 84L76 86V94H66V86L63 84z", "#e8604a", 1, .9) + solid("M84 80H93L94 95H90L88.6 87L87 95H83z", SKY, 1, .9) + solid("M98 77H102V86Q102 89 107 88V91H98z", GOLD, .9, .6)
    return out + limb([(104, 116), (104, 70)], 2, WOOD) + rope + clothes + broom(60, 115)


def twin_hut():
    """Two huts on legs and a rope bridge, 196 x 90."""
    bridge = "".join(line(f"M{x} {46 + abs(x - 98) * -.1 + 4}V{58 - abs(x - 98) * .1}", INK, 1) for x in range(82, 118, 6)) + line("M76 48Q98 56 120 48", INK, 2.6) + line("M76 48Q98 56 120 48", "#d9b868", 1.2) + \
        line("M74 57Q98 66 122 57", INK, 5) + line("M74 57Q98 66 122 57", "#b98a5a", 3)
    return bridge + stilt_hut("#9ab048", "#d9a866", False) + move(stilt_hut("#5f9a86", "#c99a6a", False), 112) + flower_box(30, 53, 12) + cat(141, 53, "#f0ece4")


def boat_house(hull="#a8683f"):
    """Below an old boat, 108 x 92."""
    out = "".join(limb([(x, 90), (x, 44)], 3.4, "#7a5a44") for x in (18, 90)) + solid(box(22, 42, 64, 46, 2), "#cfa56a", 1.3, 2.2, .9, "".join(line(f"M{x} 42V88", dark("#cfa56a", .16), 1) for x in range(29, 86, 8)))
    out += door(30, 88, 16, 26, "#5f4a3a") + window(58, 56, 16, 13, "#7a5a44") + flower_box(57, 70, 18) + solid("M2 44Q10 8 54 6Q98 8 106 44Q54 34 2 44z", hull, 1.4, 2.8, 1.1, line("M8 32Q54 20 100 32M16 21Q54 12 92 21", dark(hull, .22), 1.3))
    return out + solid("M50 2H58V12H50z", "#d99a5e", 1.1, .8) + limb([(98, 90), (94, 50)], 1.8, "#c98a4a") + solid(oval(93.6, 48, 3.4, 7), "#d99a5e", 1, .9) + "".join(line("M5 89L11 56M14 89L19 56M7 80H15M8.6 70H17M10 61H18", *pen) for pen in ((INK, 3.4), ("#d9b070", 1.6)))


def leaf_tower():
    """Three roofs of leaves, one above the other, 84 x 138."""
    out = solid("M26 136L32 28H52L58 136z", "#c99a66", 1.3, 2.6, .9, "".join(line(f"M{a} 28L{b} 136", dark("#c99a66", .16), 1) for a, b in ((38, 37), (46, 47)))) + door(34, 135, 16, 26, "#5f4a3a") + window(36, 86, 12, 11, "#7a5a44") + window(37, 52, 10, 10, "#7a5a44")
    for y, w, leaf in ((100, 40, "#6f9a48"), (66, 33, "#86ae52"), (30, 26, "#9cc25e")):
        roof = f"M{42 - w} {y + 8}Q{42 - w * .5} {y - 2} 42 {y - 26}Q{42 + w * .5} {y - 2} {42 + w} {y + 8}Q{42 + w * .66} {y + 3} {42 + w * .34} {y + 9}Q42 {y + 3} {42 - w * .34} {y + 9}Q{42 - w * .66} {y + 3} {42 - w} {y + 8}z"
        out += solid(roof, leaf, 1.3, 2.4, 1, "".join(line(f"M42 {y - 22}Q{42 + a * w * .4} {y - 6} {42 + a * w} {y + 8}", dark(leaf, .18), 1) for a in (-.7, -.25, .25, .7)))
    return out + solid(oval(42, 4, 3.4), "#f2a0bc", 1, .7) + broom(60, 137)


def gear_shop():
    """A shop with a striped awning, 112 x 100."""
    out = solid(box(8, 16, 96, 82, 3), "#9a5f58", 1.4, 2.8, 1, "".join(line(f"M8 {y}H104", dark("#9a5f58", .14), .9) for y in range(24, 98, 8))) + solid(box(3, 10, 106, 9, 2), "#5f5a78", 1.2, 1.2) + stones(7, 100, 98, "#8f7f88")
    out += door(16, 97, 18, 30, "#4a3a4a") + solid(box(42, 62, 54, 26, 2), "#5a4a5a", 1.1, 1, .6, flat(box(45, 65, 48, 20, 1), down("#fff0b8", "#ffc95a"))) + "".join(solid(gear(x, y, r, 8), c, .9, .7) for x, y, r, c in ((54, 78, 6, "#b8c0cc"), (68, 76, 8, "#d99a4e"), (82, 79, 5, "#c9744a")))
    stripes = "".join(flat(box(6 + i * 12.5, 40, 12.5, 24), "#fff3dc") for i in (1, 3, 5, 7))
    awning = "M10 42H102L110 58Q104 65 98 58Q92 65 85 58Q79 65 72 58Q66 65 59 58Q53 65 46 58Q40 65 33 58Q27 65 20 58Q14 65 2 58z"
    return out + solid(awning, "#3f8a8a", 1.2, 1.8, .9, stripes) + solid(box(34, 22, 46, 13, 3), GOLD, 1.1, 1) + line("M40 28.5H74", "#8a5a2a", 2.4) + cat(96, 16, "#6a5a6a")


def observatory():
    """With a telescope, 112 x 122."""
    out = solid(box(22, 62, 64, 56, 2), "#b5705a", 1.3, 2.6, 1, "".join(line(f"M22 {y}H86", dark("#b5705a", .14), .9) for y in range(70, 118, 8))) + stones(20, 121, 68, "#8f7f88") + door(46, 117, 17, 28, "#4a3a4a") + window(28, 82, 12, 14, "#5a4a5a", "#ffc95a") + window(69, 82, 12, 14, "#5a4a5a", "#ffc95a")
    scope = solid("M52 40L92 8L100 18L62 52z", "#c9a24a", 1.3, 2, 1, line("M70 24L79 36M82 15L91 27", "#8a6a2a", 1.6)) + solid("M88 5L96 0L108 14L101 21z", "#8fd8e8", 1.2, 1.2)
    dome = solid("M16 64A38 38 0 0 1 92 64z", "#6f9a94", 1.4, 3, 1.2, line("M54 26V64M34 34Q30 48 30 64M74 34Q78 48 78 64", dark("#6f9a94", .2), 1.3) + flat("M50 22L76 30L64 54L46 46z", "#3a3a4e"))
    return dome + scope + out + solid(box(12, 60, 84, 7, 2.4), "#8a98a0", 1.2, 1) + flower_box(27, 97, 14)


def boiler_house():
    """Somebody lives in an old boiler, 120 x 100."""
    copper = "#c98a52"
    out = solid(box(86, 4, 13, 40, 2), "#8a5a52", 1.3, 1.6) + solid(box(83, 2, 19, 5, 2), "#a8705f", 1.1, .8) + "".join(solid(box(x, 82, 10, 16, 1), "#6a4a52", 1.1, .8) for x in (18, 92))
    out += solid(box(6, 28, 108, 58, 27), copper, 1.4, 3.4, 1.3, line("M30 20V90M90 20V90", dark(copper, .28), 2.2) + "".join(flat(oval(x, y, 1.2), light(GOLD, .3)) for x in (30, 90) for y in range(34, 84, 8)))
    out += solid("M48 98V62A12 12 0 0 1 72 62V98z", "#5a3f3a", 1.2, 1.2, .7, line("M60 50V98", "#7a5a4a", 1.2)) + flat(oval(68, 76, 1.3), GOLD) + "".join(solid(oval(x, 54, 8), "#8a98a4", 1.1, .8) + flat(oval(x, 54, 5.6), down("#fff0b8", "#ffc95a")) for x in (40, 80))
    return out + solid(box(42, 94, 36, 5, 1.4), "#8a98a4", 1.1, .8) + weathercock(22, 36) + broom(100, 98)


def pile(kind):
    """Sacks, baskets or barrels, 50 x 38."""
    if kind == 0:
        def sack(x, y, s, c):
            return move(solid("M3 5Q0 14 2 19Q10 22 18 19Q20 13 17 5Q14 3 12 4L13 0H7L8 4Q6 3 3 5z", c, 1.1, 1.6, .8, line("M7 4Q10 6 13 4", dark(c, .3), 1.2)), x, y, size=s)
        return sack(14, -1, .95, "#d9bd8a") + sack(1, 14, 1.1, "#cfae78") + sack(24, 14, 1.15, "#e0c696")
    if kind == 1:
        def basket(x, y, fruit):
            return "".join(solid(oval(x + a, y + b, 3.6), fruit, .9, .7) for a, b in ((5, 1), (12, -1), (18, 1), (9, -2.6), (15, -3))) + \
                solid(f"M{x} {y + 2}H{x + 23}L{x + 20} {y + 16}H{x + 3}z", "#c9954e", 1.1, 1.5, .8, line(f"M{x} {y + 7}H{x + 24}M{x} {y + 11.6}H{x + 24}M{x + 8} {y + 2}L{x + 9} {y + 16}M{x + 15} {y + 2}L{x + 14} {y + 16}", "#9a6a30", .9))
        return basket(0, 21, EMBER) + basket(26, 21, LEAF) + basket(13, 6, GOLD)
    return barrel(17, 3, .9, "#b87a48") + barrel(7, 19, 1, WOOD) + barrel(26, 19, 1, "#b87a48")


def boulder(kind):
    """A flat, a tall or a mossy stone."""
    if kind == 1:
        return solid(smooth((3, 60), (4, 34), (11, 10), (20, 2), (29, 12), (34, 38), (36, 60)), "#a09ca6", 1.3, 3, 1, line("M20 14L24 28L18 40M10 34L14 46", dark("#a09ca6", .22), 1.2)) + solid(smooth((28, 61), (30, 50), (38, 46), (46, 52), (48, 61)), "#b4b0b4", 1.2, 1.6, .9)
    if kind == 0:
        return solid(smooth((2, 21), (4, 13), (18, 7), (38, 6), (56, 11), (62, 21)), "#b4aeae", 1.2, 1.8, 1, line("M24 12L30 17M44 11L42 17", dark("#b4aeae", .2), 1.1)) + solid(smooth((14, 9), (22, 2), (34, 2), (42, 8), (28, 10)), "#c4bebc", 1.1, 1.2, .8)
    return rock(56, 32, "#9a9aa0", "#7fb85a") + "".join(line(f"M{x} 8V3", MOSS, 1) + flat(oval(x, 2.6, 1.3), c) for x, c in ((22, WHITE), (28, "#f7b2c8"), (36, WHITE)))


# Gates and shared things ------------------------------------------------------------------------------------

def arch(kind):
    """A gate that leads elsewhere, 76 x 92."""
    glowing = f'<path d="M18 92V40A20 20 0 0 1 58 40V92z" fill="{down("#e8fbff", "#8fdcf0")}" opacity=".75"/>' + line("M28 84Q24 60 38 50Q52 42 46 30", WHITE, 1.6, .8) + line("M48 86Q52 70 42 62", WHITE, 1.2, .7)
    if kind == "wind":
        posts = "".join(solid(box(x, 34, 11, 58, 2), "#f0dfbf", 1.2, 1.8, .9, flat(box(x, 70, 11, 6), "#d9785a")) for x in (8, 57))
        return glowing + posts + solid("M2 36Q38 2 74 36L68 42Q38 14 8 42z", "#d9785a", 1.3, 2)
    if kind == "leaf":
        posts = limb([(12, 94), (14, 60), (10, 34), (38, 10), (66, 34), (62, 60), (64, 94)], 6, "#8d6a52", 1.2)
        return glowing + posts + "".join(solid(f"M{x} {y}C{x + a} {y - 8} {x + a * 2} {y - 4} {x + a * 2.6} {y + 4}C{x + a} {y + 6} {x} {y + 4} {x} {y}z", "#6fb04e", 1, 1) for x, y, a in ((12, 34, -5), (24, 18, -6), (50, 18, 6), (64, 34, 5), (12, 62, -5), (64, 60, 5))) + \
            "".join(solid(f"M38 14C{38 + a} 10 {38 + a * 1.5} 4 {38 + a} 1C{38 + a * .3} 4 38 8 38 14z", "#f7b2c8", .9, .6) for a in (-7, 7, .1))
    posts = "".join(solid(box(x, 30, 12, 62, 2), "#9a6a58", 1.2, 1.8, .9, "".join(flat(oval(x + 6, y, 1.3), GOLD) for y in (38, 54, 70, 86))) for x in (7, 57))
    return glowing + posts + solid("M4 34V22H72V34z", "#7a6a88", 1.3, 1.8)


def stall(cloth):
    return market_tent(cloth)


def board():
    return limb([(8, 46), (8, 8)], 3, WOOD) + limb([(42, 46), (42, 8)], 3, WOOD) + solid(box(3, 8, 44, 24, 2), "#d9a866", 1.2, 1.6) + solid("M0 9L25 0L50 9L48 13H2z", "#d9785a", 1.2, 1) + \
        "".join(solid(box(x, y, w, h, .6), c, .8, .6) for x, y, w, h, c in ((8, 15, 11, 12, "#fff8e6"), (22, 14, 9, 9, "#ffe6a0"), (34, 16, 9, 11, "#fff8e6"))) + line("M10 19H17M10 22H16M36 20H41", WOOD_DARK, .8)


def rock(w, h, colour="#a8a4a8", moss=None):
    d = smooth((1, h + 1), (w * .06, h * .5), (w * .26, h * .14), (w * .52, h * .03), (w * .78, h * .2), (w * .95, h * .56), (w - 1, h + 1))
    top = flat(f"M0 0H{w}V{n(h * .3)}Q{n(w * .7)} {n(h * .5)} {n(w * .5)} {n(h * .32)}Q{n(w * .3)} {n(h * .5)} 0 {n(h * .36)}z", moss) if moss else ""
    return solid(d, colour, 1.3, h * .07, 1, top + line(f"M{n(w * .58)} {n(h * .4)}L{n(w * .66)} {n(h * .64)}L{n(w * .56)} {n(h * .86)}M{n(w * .3)} {n(h * .6)}L{n(w * .24)} {n(h * .8)}", dark(colour, .22), 1.2))


def monument():
    return solid("M10 86L14 40H38L42 86z", "#cfc8c0", 1.3, 2.2, 1, line("M13 56H39M12 72H40", "#aaa29a", 1)) + solid(box(5, 82, 42, 8, 2), "#b9b2ac", 1.2, 1.2) + solid(box(10, 36, 32, 6, 2), "#dcd6ce", 1.2, .9) + \
        "".join(f'<g transform="translate(26 22) rotate({20 + 90 * i})">{solid("M0 0C2 -11 7 -20 19 -16C16 -6 10 0 0 0z", c, 1.1, 1)}</g>' for i, c in enumerate((EMBER, GOLD, TEAL, SKY))) + solid(oval(26, 22, 3.4), CREAM, 1, .5)


CREAM = "#fff0d2"


def cactus():
    return limb([(10, 40), (10, 28), (20, 26)], 6, "#6fa85a", 1.2) + limb([(36, 30), (36, 18), (24, 22)], 6, "#6fa85a", 1.2) + solid(box(16, 4, 13, 54, 6.5), "#7fb865", 1.3, 2.2, 1, line("M20 8V56M25 8V56", "#5a9048", 1)) + solid(oval(22, 5, 3.6), ROSE, 1, .8)


def palm():
    trunk = limb([(34, 92), (30, 60), (38, 26)], 5.4, "#b58a5a", 1.2) + line("M29 78L35 77M28 66L34 66M29 54L35 55M32 42L37 44", "#8a6440", 1)
    fronds = "".join(solid(f"M38 24C{38 + a * .4} {24 + b - 12} {38 + a * .8} {24 + b - 10} {38 + a} {24 + b}C{38 + a * .7} {24 + b - 2} {38 + a * .4} {24 + b * .6} 38 24z", c, 1.1, 1.2) for a, b, c in ((-34, 16, "#4f9a4a"), (34, 18, "#4f9a4a"), (-32, -4, "#63b058"), (32, -4, "#63b058"), (-14, -20, "#7cc468"), (16, -20, "#7cc468")))
    return trunk + fronds + solid(oval(34, 28, 3.4), "#a8683a", 1, .8) + solid(oval(41, 29, 3.4), "#a8683a", 1, .8)


def bones():
    ribs = "".join(limb([(x, 34), (x + 3, 14), (x + 12, 6)], 3, BONE, 1) for x in (8, 20, 32))
    return ribs + limb([(2, 33), (50, 33)], 3.4, BONE, 1) + solid(smooth((46, 22), (56, 16), (68, 20), (72, 30), (62, 36), (50, 36)), BONE, 1.2, 1.6) + flat(oval(60, 26, 3.2), INK) + line("M64 33H70", INK, 1.2)


def nomad_tent():
    return solid("M4 62Q26 40 40 6Q54 40 92 62z", "#e8b86a", 1.3, 2.8, 1.1, flat("M40 0Q44 40 62 64H74Q50 36 42 0zM40 0Q32 40 14 64H24Q38 36 42 0z", "#c8543f")) + solid("M38 62Q44 44 42 30Q52 48 60 62z", "#5a3a3a", 1.2, 1) + limb([(40, 10), (40, -4)], 2, WOOD) + solid("M41 1L54 5L41 9z", TEAL, 1, .6)


def crystal(colour="#9fd8f0", w=44):
    return "".join(solid(poly(*p), c, 1.2, 1.6, .9, flat(poly(*f), WHITE, .4)) for p, f, c in (
        (((4, 50), (2, 30), (9, 20), (16, 32), (17, 50)), ((4, 50), (2, 30), (9, 20), (9, 50)), dark(colour, .08)), (((28, 50), (28, 26), (36, 14), (43, 28), (41, 50)), ((28, 50), (28, 26), (36, 14), (34, 50)), dark(colour, .08)),
        (((11, 50), (10, 18), (21, 2), (32, 17), (31, 50)), ((11, 50), (10, 18), (21, 2), (19, 50)), colour)))


def snow_hut():
    return solid("M4 58A44 44 0 0 1 92 58z", "#e6f3fb", 1.3, 3, 1.2, line("M8 44H88M20 26H76M34 14V26M62 14V26M22 26V44M48 26V44M74 26V44M14 44V58M82 44V58", "#b4d2e4", 1.2)) + solid("M34 59V44A14 14 0 0 1 62 44V59z", "#6f9ab8", 1.2, 1.2) + solid("M40 59V46A8 8 0 0 1 56 46V59z", "#3a5878", 1, .8)


def cloud_pillar():
    return solid(box(14, 14, 18, 76, 2), "#f6f2ff", 1.2, 2.4, 1, line("M19 14V90M25 14V90", "#d4cfe8", 1.4)) + solid(box(8, 8, 30, 8, 3), "#fffaf0", 1.2, 1) + solid(box(8, 86, 30, 8, 3), "#fffaf0", 1.2, 1) + "".join(solid(oval(x, y, r, r * .7), WHITE, 1.1, 1) for x, y, r in ((8, 94, 8), (22, 96, 9), (37, 94, 8))) + solid(oval(23, 4, 4.4), GOLD, 1.1, .9)


def torch():
    return solid("M6 48L8.6 22H13.4L16 48z", "#6a5a68", 1.2, 1.2) + solid("M3 22H19L16 28H6z", "#8a7a88", 1.2, .9) + glow(11, 14, 14, "#ff9a3a", .6)


def castle_banner():
    return solid(box(4, 0, 30, 5, 2), "#6a5a68", 1.1, .8) + solid("M7 5H31V52L19 44L7 52z", "#8a3f5a", 1.2, 1.6, .9, flat(star(19, 23, 9, 4, 4), GOLD) + flat(oval(19, 23, 2.4), "#8a3f5a"))


def coral(colour=ROSE):
    return "".join(limb([(30, 60), (30 + a * .4, 40), (30 + a, h), (30 + a * 1.1, h - 10)], wd, c, 1.2) for a, h, wd, c in ((-20, 30, 5.4, dark(colour, .1)), (20, 26, 5.4, dark(colour, .1)), (-8, 20, 6, colour), (10, 16, 6, light(colour, .15)))) + "".join(solid(oval(x, y, 3), light(colour, .4), .9, .5) for x, y in ((8, 19), (21, 9), (41, 5), (52, 15)))


def weed():
    return "".join(limb([(x, 62), (x - 5, 44), (x + 5, 26), (x + b, 62 - h)], 4, c, 1.1) for x, b, h, c in ((10, -2, 50, "#4f9a6a"), (20, 2, 58, "#63b07a"), (30, 0, 44, "#4f9a6a")))


def shell():
    return solid("M28 44C8 44 0 28 4 16C10 4 20 2 28 2C36 2 46 4 52 16C56 28 48 44 28 44z", "#f7b8a8", 1.3, 2.4, 1.1, "".join(line(f"M28 44Q{28 + a * .8} 24 {28 + a} 4", "#e0857a", 1.4) for a in (-20, -10, 0, 10, 20))) + solid(box(19, 40, 18, 6, 3), "#e0857a", 1.1, .8)


def neon():
    return limb([(12, 64), (12, 16), (24, 10)], 3, "#5a6a90", 1.1) + glow(26, 12, 13, "#7af0ff", .7) + solid(oval(26, 12, 5.4, 4), "#c8fbff", 1.1, .6) + solid(box(7, 58, 10, 6, 2), "#7a8ab0", 1.1, .8)


def dome_house():
    out = solid("M6 66V50A46 44 0 0 1 98 50V66z", "#e8eef8", 1.3, 3, 1.2, flat("M14 50A38 36 0 0 1 90 50z", "#8fd8f0") + line("M52 4V50M28 16Q34 36 32 50M76 16Q70 36 72 50", "#e8eef8", 2.2)) + flat("M22 40A34 32 0 0 1 42 18L46 20A36 34 0 0 0 28 42z", WHITE, .7)
    return out + solid(box(2, 62, 100, 10, 3), "#8ea2c4", 1.2, 1.4) + solid("M42 72V58A10 10 0 0 1 62 58V72z", "#4a5a8a", 1.2, 1)


def glass_tower():
    return solid("M8 140V30Q26 2 44 30V140z", "#a8c4e0", 1.3, 3, 1.2, "".join(flat(box(12, y, 28, 5, 1), c) for y, c in zip(range(36, 136, 9), ["#ffe9a0", "#d8f6ff", "#d8f6ff", "#ffe9a0", "#d8f6ff", "#ffe9a0", "#ffe9a0", "#d8f6ff", "#d8f6ff", "#ffe9a0", "#d8f6ff", "#d8f6ff"]))) + limb([(26, 16), (26, 2)], 2, "#7a8ab0") + solid(oval(26, 3, 2.6), EMBER, 1, .5)


def kiosk():
    return solid(box(6, 12, 34, 44, 7), "#f0a04a", 1.3, 2.4, 1) + solid(box(11, 18, 24, 15, 3), "#3a4a6a", 1.1, 1) + flat(oval(18, 25, 2.2), "#8ff0ff") + flat(oval(28, 25, 2.2), "#8ff0ff") + line("M20 29Q23 31 26 29", "#8ff0ff", 1) + solid(box(13, 40, 20, 6, 2), "#7a4a3a", 1, .6) + limb([(23, 12), (23, 4)], 1.8, "#8a98a8") + solid(oval(23, 4, 2.8), ROSE, 1, .6)


def bed():
    return solid(box(2, 10, 6, 28, 2), WOOD, 1.2, 1.2) + solid(box(60, 18, 6, 20, 2), WOOD, 1.2, 1.2) + solid(box(6, 22, 56, 11, 3), "#5d97c6", 1.2, 1.6, .9, flat(box(44, 20, 4, 14), GOLD)) + solid(box(8, 16, 16, 9, 4), "#fff8e6", 1.1, 1.2)


def table():
    return solid(box(8, 16, 5, 20, 1), WOOD_DARK, 1.1, .8) + solid(box(41, 16, 5, 20, 1), WOOD_DARK, 1.1, .8) + solid(box(2, 12, 50, 6, 2), "#c98a52", 1.2, 1) + solid(box(12, 4, 8, 8, 2), "#f2a0a0", 1, .8) + solid(oval(33, 9, 6, 3.6), "#fff3dc", 1, .8) + solid(oval(33, 7, 3), EMBER, .9, .7)


def stove():
    return solid(box(24, 0, 8, 24, 1), "#6a6478", 1.2, 1) + solid(box(4, 20, 40, 32, 4), "#7a7488", 1.3, 2, 1) + solid(box(11, 32, 20, 14, 3), "#3a2c3c", 1.1, .6) + flat("M15 46C14 40 19 40 20 35C25 39 28 42 26 46z", "#ff9a3a") + solid(box(2, 18, 44, 5, 2), "#9a94a8", 1.2, .9) + solid(box(12, 10, 14, 9, 3), "#e8654a", 1.1, 1)


def shelf():
    out = solid(box(2, 2, 46, 56, 2), "#a8703f", 1.3, 1.8, 1, flat(box(6, 6, 38, 14) + box(6, 24, 38, 14) + box(6, 42, 38, 12), "#5f3a2a"))
    return out + "".join(solid(box(x, y, w, h, .8), c, .8, .6) for x, y, w, h, c in ((8, 8, 5, 12, EMBER), (13, 9, 4, 11, TEAL), (17, 7, 5, 13, GOLD), (30, 11, 10, 9, "#b8d8e8"), (9, 28, 9, 10, "#c9744a"), (22, 27, 4, 11, PLUM), (26, 28, 5, 10, SKY), (34, 30, 7, 8, LEAF), (8, 46, 14, 8, "#e8c46a"), (28, 45, 12, 9, "#d98a8a")))


def house_door():
    """The way out of a room, seen from inside."""
    return solid(box(2, 2, 48, 72, 4), WOOD, 1.3, 2, 1) + flat(box(8, 8, 36, 66, 2), down("#bfe8f8", "#fff0c8")) + flat("M8 60Q26 50 44 60V74H8z", "#8fd06a") + solid("M8 8L22 14V78L8 74z", dark(WOOD, .1), 1.2, 1) + flat(oval(18.6, 44, 1.4), GOLD) + solid(box(0, 72, 52, 6, 2), "#c8543f", 1.1, 1)


def ring_post():
    return solid(box(6, 26, 12, 44, 2), "#c8543f", 1.2, 1.8, .9, flat(box(6, 40, 12, 6), GOLD)) + solid(box(3, 64, 18, 8, 2), "#8a5a4a", 1.2, 1) + solid(oval(12, 24, 7), GOLD, 1.2, 1.4) + limb([(12, 18), (12, 2)], 1.8, WOOD) + solid("M13 3C20 0 24 7 32 4V14C24 17 20 10 13 13z", "#fff3dc", 1, .8)


def vent():
    return solid("M2 44C12 40 16 20 20 10H38C42 20 48 40 60 44z", "#6a4a54", 1.3, 2.4, 1) + solid(oval(29, 10, 9.6, 3.4), "#ff8a3a", 1.2, .6) + flat("M24 12C24 26 20 32 22 40C26 32 27 24 28 12z", "#ff8a3a") + flat(oval(29, 10, 5, 1.6), "#ffe28a") + "".join(flat(oval(x, y, r), "#b8a0a8", .5) for x, y, r in ((30, 2, 4), (36, -3, 5)))


def bamboo(w=36):
    out = ""
    for x, h, c in ((8, 92, "#7ab858"), (18, 104, "#92cc66"), (28, 84, "#7ab858")):
        out += solid(box(x - 2.6, 108 - h, 5.2, h, 1), c, 1.1, 1.1, .7, "".join(flat(box(x - 3, y, 6, 1.4), dark(c, .28)) for y in range(108 - h + 12, 108, 15)))
    return out + "".join(solid(f"M{x} {y}C{x + a * .4} {y - 4} {x + a * .8} {y - 2} {x + a} {y + 4}C{x + a * .6} {y + 3} {x + a * .3} {y + 3} {x} {y}z", "#a8dc7a", .9, .7) for x, y, a in ((10, 22, -12), (20, 12, 14), (20, 30, -13), (29, 36, 10), (10, 48, -11), (29, 58, 9)))


def bell_flowers():
    return "".join(limb([(x, 34), (x + b, 34 - h)], 1.4, "#5fa050", .7) + solid(f"M{x + b - 4} {34 - h + 7}C{x + b - 4} {34 - h} {x + b + 4} {34 - h} {x + b + 4} {34 - h + 7}Q{x + b} {34 - h + 9} {x + b - 4} {34 - h + 7}z", c, .9, .8)
                   for x, b, h, c in ((8, -2, 20, "#b890e8"), (18, 0, 29, "#d0a8f4"), (28, 3, 22, "#b890e8"), (37, 2, 15, "#f2b0d0")))


def station():
    """Hall of a station, 190 x 118."""
    out = solid(box(10, 44, 170, 70, 4), "#dfe6f0", 1.4, 3, 1.2, flat(box(8, 92, 176, 8), "#5d8fc0") + line("M60 44V114M130 44V114", "#b4c0d4", 2))
    out += solid("M2 48Q95 -6 188 48L182 56Q95 12 8 56z", "#5d8fc0", 1.4, 2.4, 1) + solid(oval(95, 34, 15), "#fffaf0", 1.3, 1.6) + line("M95 34V25M95 34L102 38", INK, 1.8)
    out += solid("M76 114V80Q95 64 114 80V114z", "#4a5f88", 1.3, 1.6, .9, line("M95 72V114", "#7f9ac4", 1.4)) + "".join(window(x, 62, 24, 20, "#7a8aa8", "#ffe08a") for x in (22, 142))
    return out + solid(box(72, 56, 46, 10, 3), GOLD, 1.2, 1)


def pier():
    """Rail on which the ships rest, 170 x 30."""
    return "".join(solid(box(x, 12, 8, 20, 1), "#7a8498", 1.2, 1) for x in (14, 52, 110, 148)) + solid(box(2, 4, 166, 10, 4), "#a8b4c8", 1.3, 1.6, 1, "".join(flat(box(x, 4, 8, 12), GOLD) for x in range(6, 168, 20)))


def cavern(kind):
    """Quiet shapes on the wall of a cave: teeth of the roof, far pillars, glowing caps."""
    if kind == 0:
        return "".join(flat(f"M{x - w} 0C{x - w * .5} {h * .3} {x - w * .2} {h * .7} {x} {h}C{x + w * .3} {h * .6} {x + w * .6} {h * .3} {x + w} 0z", c, o)
                       for x, w, h, c, o in ((14, 12, 40, WHITE, .06), (36, 16, 72, WHITE, .09), (60, 11, 34, WHITE, .06), (84, 18, 62, WHITE, .08), (108, 12, 44, WHITE, .06), (50, 9, 22, "#000000", .16), (98, 8, 24, "#000000", .16)))
    if kind == 1:
        return "".join(flat(f"M{x - w} 154C{x - w * .5} 110 {x - w * .4} 40 {x} {154 - h}C{x + w * .3} 40 {x + w * .5} 110 {x + w} 154z", c, o)
                       for x, w, h, c, o in ((30, 24, 150, WHITE, .05), (72, 19, 112, WHITE, .07), (54, 11, 70, "#000000", .12)))
    shelf = flat(smooth((9, 47), (14, 44), (34, 43), (51, 44.6), (55, 47.6), (46, 51), (20, 51.6)), "#241d38", .75) + flat(smooth((9, 46.4), (14, 43.6), (34, 42.6), (51, 44), (54, 46.4), (32, 47.4)), "#8a84a8", .75)
    light_ = f'<ellipse cx="32" cy="47" rx="31" ry="9" fill="{radial("#a8f0c8")}" opacity=".5"/>'
    caps = "".join(glow(x, y, r * 2.4, c, .5) + flat(box(x - r * .2, y - 1, r * .4, 46 - y), "#e8f4e0", .85) + flat(f"M{x - r} {y}Q{x - r * .8} {y - r * 1.1} {x} {y - r * 1.1}Q{x + r * .8} {y - r * 1.1} {x + r} {y}z", c)
                   + flat(oval(x - r * .3, y - r * .6, r * .22), WHITE, .8) for x, y, r, c in ((19, 35, 6, "#8ff0d0"), (32, 27, 8, "#a8f0a0"), (45, 37, 5, "#8fd8ff")))
    return light_ + shelf + caps


def niche():
    """An arch in the wall of a hall, 72 x 96."""
    arch = "M8 96V38A28 32 0 0 1 64 38V96z"
    return flat("M2 96V38A34 37 0 0 1 70 38V96z", "#8f8ab0", .22) + flat(arch, "#17132a", .5) + clip(arch, glow(36, 96, 36, "#ffb060", .25) + flat("M8 96V38A28 32 0 0 1 36 6V12A24 28 0 0 0 14 40V96z", "#000000", .25)) + \
        "".join(flat(poly((36 + a * .84, 38 - b * .86), (36 + a, 38 - b), (36 + a + c, 38 - b + d)), "#c8c4e0", .16) for a, b, c, d in ((-34, 4, 1, 8), (-24, 28, 5, -5), (0, 37, 6, 1), (24, 28, 6, 6))) + flat(box(0, 90, 72, 6, 1), "#8f8ab0", .3)


def chains():
    """From the ceiling, 24 x 70."""
    out = ""
    for x, length in ((6, 58), (17, 38)):
        out += "".join(line(oval(x, y, 2.4 if i % 2 else 1.2, 3.4), "#1d1830", 2.4) + line(oval(x, y, 2.4 if i % 2 else 1.2, 3.4), "#8a86a4", 1.1) for i, y in enumerate(range(3, length, 6)))
    return out + line("M12.6 62A6 6 0 1 1 3 60", INK, 4) + line("M12.6 62A6 6 0 1 1 3 60", "#a8a4c0", 2)


def wall_torch():
    """In a ring on the wall, with all the light that it gives, 80 x 84; burns at 40, 34."""
    return glow(40, 30, 40, "#ffb060", .5) + limb([(40, 62), (40, 36)], 3, "#8a5a42", 1) + solid(box(34, 46, 12, 4.4, 1.4), "#8a86a4", 1, .7) + solid("M33 34H47L44.4 41H35.6z", "#6a6680", 1.1, .9)


# Picture number: width, height, drawing, layer. Layer 1 lies behind the ground, 2 behind the figures, 3 before them.
def house_window(people):
    """A window over the land of its people, 70 x 62."""
    view = box(9, 9, 52, 42, 3)
    if people == 0:
        inside = flat(view, down("#7fcbf2", "#dcf3f4")) + move(scenery.cloud(WHITE, None, 16), 46, 21) + flat("M0 42Q24 30 40 38Q56 32 72 40V60H0z", "#8fce72") + move(scenery.wind_tower("#f7efdc", "#d9785a", 19, 24), 24, 42) + flat("M0 48Q34 40 72 47V60H0z", "#6cb455")
        frame, cloth = WOOD, "#d9543f"
    elif people == 1:
        inside = flat(view, down("#8ad8bc", "#e4f7d8")) + move(scenery.umbrella_tree("#5aa878", "#7a5f4a", 26), 26, 44) + flat(box(0, 42, 72, 16), "#5ab0a8") + "".join(flat(oval(x, y, 6, 1.8), "#4f9a54") for x, y in ((18, 46), (36, 49), (52, 45))) + flat(oval(36, 47.6, 2.2, 1.8), "#f2a0c0")
        frame, cloth = "#8a9a4a", "#e8d27a"
    else:
        inside = flat(view, down("#f0b45a", "#fbe6b4")) + move(scenery.mesa("#d99a70", 34, 20), 44, 44) + move(scenery.chimney("#a8604f", 20, "#f0dcc8"), 22, 45) + flat("M0 44H72V60H0z", "#b56a4c")
        frame, cloth = "#8a7a8c", "#5f8a9a"
    rim = solid(box(4, 5, 62, 51, 5), frame, 1.3, 1.8, 1) + flat(view, INK) + clip(box(10, 10, 50, 40, 2), inside)
    bars = line("M35 10V50M10 28H60", INK, 3.6) + line("M35 10V50M10 28H60", light(frame, .2), 1.6)
    sides = "".join(solid(f"M{a} 7H{b}C{b} 24 {c} 34 {d} 46H{a}z", cloth, 1.1, 1.4, .8, line(f"M{(a + b) / 2} 9V42", dark(cloth, .2), .9)) for a, b, c, d in ((5, 21, 17, 9), (65, 49, 53, 61)))
    return rim + bars + sides + solid(box(1, 3, 68, 4.6, 2.2), dark(frame, .15), 1.1, .8) + solid(box(2, 53, 66, 5.4, 2), light(frame, .15), 1.1, 1)


def house_lamp(people):
    """Hangs from the ceiling, 30 x 40."""
    light_, shade = (("#ffe08a", EMBER), ("#c8f08a", "#6f9a4a"), ("#ffe8b0", "#6a7a8c"))[people]
    cord = line("M15 0V14", INK, 1.6)
    if people == 0:
        lamp = solid(smooth((15, 12), (25, 17), (26, 26), (15, 34), (4, 26), (5, 17)), shade, 1.1, 1.6, .9, flat(oval(15, 23, 5, 10), light_, .85)) + solid(box(10, 11, 10, 3, 1), GOLD, .9, .5) + line("M15 34V39", GOLD, 1.6)
    elif people == 1:
        lamp = solid(smooth((9, 16), (21, 16), (24, 27), (15, 35), (6, 27)), "#a8dcd0", 1.1, 1.3, .9, "".join(flat(oval(x, y, 1.7), light_) for x, y in ((12, 26), (18, 23), (16, 30)))) + solid(oval(15, 15, 7, 2.4), "#9a7a4c", .9, .6)
    else:
        lamp = solid("M11 13H19L27 25H3z", shade, 1.2, 1.4, .9) + solid(oval(15, 28, 5, 5), light_, .9, .6, .3) + solid(box(11, 11, 8, 3.4, 1), GOLD, .9, .5)
    return glow(15, 25, 15, light_, .5) + cord + lamp


def wall_thing(people):
    """What its people like to look at, 46 x 36."""
    if people == 0:   # a map with a route
        return solid("M3 5L15 3L30 5L43 3V31L30 33L15 31L3 33z", "#f7e2b4", 1.2, 1.2, .8, flat("M15 3V31H3V5z", "#ecd29c") + flat("M30 5V33L43 31V3z", "#ecd29c") + flat(smooth((8, 14), (18, 9), (32, 12), (36, 22), (22, 28), (10, 24)), "#9ccf88")
                     + line("M11 22L18 16L26 20L34 13", EMBER, 1.4) + line("M32 11L36 15M36 11L32 15", EMBER, 1.4))
    if people == 1:   # herbs that dry
        out = line("M2 5Q23 9 44 5", INK, 2.6) + line("M2 5Q23 9 44 5", "#c8a86a", 1.2)
        return out + "".join(line(f"M{x} 7V16", INK, 1.6) + solid(smooth((x, 13), (x + 6, 20), (x + 3.6, 30), (x, 32), (x - 3.6, 30), (x - 6, 20)), c, 1, 1.2, .7) + flat(box(x - 3, 14, 6, 2.4, 1), "#e8d27a") for x, c in ((9, LEAF), (23, "#d98ab0"), (37, MOSS)))
    return solid(box(3, 3, 40, 30, 1.5), "#3f6f96", 1.2, 1.2, .8, line("M3 10H43M3 17H43M3 24H43M10 3V33M17 3V33M24 3V33M31 3V33M38 3V33", "#5f8fb4", .5)) + \
        line(oval(18, 18, 8) + oval(18, 18, 3) + "M18 10V6M18 26V30M10 18H6M26 18H30M34 10H40M34 14H40", "#e8f4fa", 1.1) + "".join(flat(oval(x, y, 1.2), GOLD) for x, y in ((5.4, 5.4), (40.6, 5.4)))


def pot(people):
    """A plant in a pot, 30 x 44."""
    leaves = ("#6cbf4a", "#4fa86a", "#8aa87a")[people]
    plant = "".join(solid(smooth((15, 28), (15 + dx * .5 - 3, 28 + dy * .6), (15 + dx, 28 + dy), (15 + dx * .5 + 3, 28 + dy * .5)), light(leaves, t), 1, 1) for dx, dy, t in ((-12, -12, 0), (12, -13, .08), (-7, -22, .12), (8, -23, .05), (0, -26, .2)))
    return plant + solid("M6 27H24L22 42H8z", ("#d9785a", "#c9a05a", "#8a8494")[people], 1.2, 1.5, .9) + solid(box(4.6, 25, 20.8, 4.4, 1.6), ("#e89070", "#dbb46c", "#a09aac")[people], 1.1, .8)


DECORATIONS = {
    1: (118, 104, cottage(), 2), 2: (84, 68, market_tent("#e8506a"), 2), 3: (66, 82, leafy(66, 82, "#7cc25a"), 2), 4: (44, 92, pine(), 2),
    5: (88, 134, wind_tower(132), 2), 6: (30, 42, signpost(), 2), 7: (22, 57, lamp("wind"), 2), 8: (44, 36, crates(), 2), 9: (48, 37, hay(), 2),
    10: (46, 27, bush("#6fb850", "#e8506a"), 2), 12: (48, 76, pole(), 2), 13: (92, 58, boat(), 2),
    14: (118, 113, stilt_hut(), 2), 15: (84, 89, stilt_hut("#5fa08a", "#c99a6a", False), 2), 16: (98, 113, umbrella(), 2), 17: (84, 87, mangrove(), 2),
    18: (46, 53, mushroom("#c9985a"), 2), 19: (22, 57, lamp("lotus"), 2), 20: (40, 43, reeds(), 3), 21: (48, 32, jars(), 2), 22: (56, 28, big_lily(), 3),
    23: (48, 76, pole(), 2), 24: (134, 109, workshop(), 2), 25: (90, 88, forge(), 2), 26: (60, 121, boiler(), 2), 27: (58, 59, big_gear(), 2),
    29: (46, 37, spiky(), 2), 30: (22, 57, lamp("gear"), 2), 31: (62, 45, pipes(), 2), 32: (66, 44, scrap(), 2), 33: (48, 76, pole(), 2),
    34: (76, 93, arch("wind"), 2), 35: (76, 95, arch("leaf"), 2), 36: (76, 93, arch("gear"), 2), 37: (170, 33, pier(), 2), 38: (190, 115, station(), 2),
    39: (84, 68, market_tent("#4f9a8a"), 2), 40: (84, 68, market_tent("#7a5aa8"), 2), 41: (50, 47, board(), 2), 42: (84, 60, rock(84, 60, "#a8a4a8", "#8fc46a"), 2), 43: (40, 26, rock(40, 26), 2),
    44: (52, 91, monument(), 2), 45: (44, 59, cactus(), 2), 46: (76, 94, palm(), 2), 47: (76, 40, bones(), 2), 48: (96, 64, nomad_tent(), 2),
    49: (48, 96, pine(48, 96, "#5f9a98", True), 2), 50: (46, 51, crystal(), 2), 51: (96, 60, snow_hut(), 2), 52: (46, 51, crystal("#c8a0f0"), 2), 53: (46, 101, cloud_pillar(), 2),
    55: (38, 54, castle_banner(), 2), 56: (22, 49, torch(), 2), 58: (66, 82, leafy(66, 82, "#b8a0e0", "#7a5a70"), 2), 59: (62, 62, coral(), 2), 60: (42, 64, weed(), 2),
    61: (56, 48, shell(), 2), 62: (66, 82, leafy(66, 82, "#f2b25c", "#8a5a3e", EMBER), 2), 63: (42, 66, neon(), 2), 64: (104, 74, dome_house(), 2), 65: (52, 142, glass_tower(), 2), 66: (46, 58, kiosk(), 2),
    71: (68, 40, bed(), 2), 72: (54, 38, table(), 2), 73: (48, 54, stove(), 2), 74: (50, 60, shelf(), 2), 75: (52, 79, house_door(), 2), 76: (34, 74, ring_post(), 2), 77: (62, 46, vent(), 2),
    78: (40, 109, bamboo(), 2), 93: (46, 36, bell_flowers(), 3), 94: (84, 60, rock(84, 60, "#c47a5a", "#e8a070"), 2), 97: (84, 60, rock(84, 60, "#8fb0c9", "#f6fbff"), 2), 98: (46, 53, mushroom("#7a9af0"), 2),
    **{148 + i: (70, 62, house_window(i), 2) for i in range(3)}, **{151 + i: (30, 40, house_lamp(i), 2) for i in range(3)},
    **{154 + i: (46, 36, wall_thing(i), 2) for i in range(3)}, **{157 + i: (30, 44, pot(i), 2) for i in range(3)},
    241: (132, 136, inn(), 2), 242: (112, 100, bakery(), 2), 243: (112, 118, slate_house(), 2), 244: (118, 104, cottage("#d9a850", "#e6eed8") + cat(64, 19) + broom(103, 103), 2),
    245: (196, 89, twin_hut(), 2), 246: (108, 91, boat_house(), 2), 247: (84, 138, leaf_tower(), 2), 248: (112, 101, gear_shop(), 2), 249: (112, 122, observatory(), 2), 250: (120, 100, boiler_house(), 2),
    **{251 + i: (*size, boulder(i), layer) for i, (*size, layer) in enumerate(((64, 21, 3), (50, 60, 2), (56, 32, 2)))}, **{254 + i: (50, 38, pile(i), 2) for i in range(3)},
    257: (72, 96, niche(), 2), 258: (24, 70, chains(), 2), 259: (80, 84, wall_torch(), 2), 260: (64, 54, fountain(), 2), 160: (120, 77, cavern(0), 2), 161: (100, 154, cavern(1), 2), 162: (64, 56, cavern(2), 2),
}


# Pictures that reach beyond their box get more room: above, and on each side.
for number, (above, beside) in {17: (14, 2), 46: (16, 2), 44: (8, 0), 48: (6, 0), 77: (14, 0), 73: (10, 0), 53: (3, 5), 47: (2, 3), 78: (0, 4), 42: (0, 5), 94: (0, 5),
                                97: (0, 5), 43: (1, 4), 31: (0, 4), 32: (1, 4), 10: (1, 3), 9: (1, 2), 35: (0, 3), 41: (2, 2), 55: (3, 0), 65: (2, 0), 75: (0, 1), 241: (9, 0), 251: (0, 2), 253: (0, 5), 254: (3, 0), 255: (3, 0), 244: (0, 3)}.items():
    width, height, drawing, layer = DECORATIONS[number]
    DECORATIONS[number] = (width + 2 * beside, height + above, move(drawing, beside, above), layer)


# What moves ---------------------------------------------------------------------------------------------------

def wheel(r, turn):
    return sail(0, 0, r, turn, "#fdf3dc")


def smoke(k):
    """Three puffs, each a little further on its way in every step; the last one gone, the next begins."""
    out = ""
    for i in (2, 1, 0):
        t = (i + k / 6) / 3
        x, y, r = 10 * t + 1.6 * math.sin(t * 8), -3 - 30 * t, 2.8 + 5.2 * t
        lumps = [(x + a * r, y + b * r, s * r) for a, b, s in ((-.75, .3, .62), (.7, .2, .7), (0, -.25, .95))]
        out += f'<g opacity="{n(.8 * min(1, 1.5 * (1 - t)))}">' + "".join(flat(oval(*lump), "#dccfd6") for lump in lumps) + "".join(flat(oval(a - r * .1, b - r * .2, s * .84), "#fbf7f6") for a, b, s in lumps) + "</g>"
    return out


def fire(k):
    """Burns on the ground at 0, 0."""
    lean, high = ((-1, 20), (1.5, 17), (2.5, 21), (-2, 18))[k]
    flame = f"M-7 0C-10 -{high * .45} {lean - 4} -{high * .5} {lean - 2} -{high}C{lean + 5} -{high * .78} 10 -{high * .4} 7 0z"
    core = f"M-3.4 0C-5 -{high * .25} {-lean * .5 - 1} -{high * .3} {-lean * .5} -{high * .6}C{3 - lean * .4} -{high * .45} 5 -{high * .22} 3.4 0z"
    spark = flat(oval(lean * 2 + 2, -high - 1 + k % 2 * 3, .9), GOLD)
    return solid(flame, "#ff8a3a", 1, .9, outline=dark(EMBER, .35)) + flat(core, "#ffe28a") + spark


def jet(k):
    """Water that leaps from the bowl of a fountain and falls into its basin 19 lower."""
    out = flat(f"M-3 0Q-2 {-7 - k % 2 * 2} 0 {-9 - k % 2 * 2}Q2 {-7 - k % 2 * 2} 3 0z", "#d8f4ff")
    for side in (-1, 1):
        for width, colour in ((3.4, "#7cc8e4"), (1.7, "#e4f8ff")):
            out += f'<path d="M{side * 7} 1Q{side * 14} 4 {side * 15} 19" fill="none" stroke="{colour}" stroke-width="{width}" stroke-linecap="round" stroke-dasharray="5 4" stroke-dashoffset="{n(-k * 2.25)}"/>'
        out += line(oval(side * 15, 20, 2 + k, .7 + k * .25), "#e4f8ff", .8, 1 - k * .22)
    return out


def cloth(k, colour, sign):
    """A banner that waves away from its pole at 0, 0."""
    def lift(x):
        return x / 36 * 3.6 * math.sin(x / 6.2 - k * math.pi / 3)
    across = range(0, 37, 6)
    top = [(x - (x == 36) * .5, lift(x)) for x in across]
    low = [(x, 29 + lift(x) + x / 36 * 1.5) for x in reversed(across)]
    edge = "M" + "L".join(f"{n(x)} {n(y)}" for x, y in top) + f"L32 {n(14 + lift(32))}L" + "L".join(f"{n(x)} {n(y)}" for x, y in low) + "z"
    folds = "".join(flat(box(x, -6, 3, 44), dark(colour, .3) if slope > 0 else light(colour, .5), abs(slope) * .3) for x in range(0, 36, 3) for slope in (math.cos(x / 6.2 - k * math.pi / 3) * x / 36,))
    mark = star(17, 14 + lift(17), 8, 3.6, 4, -45) if sign == "wind" else f"M17 {n(4 + lift(17))}C27 {n(9 + lift(27))} 25 {n(20 + lift(25))} 17 {n(24 + lift(17))}C9 {n(20 + lift(9))} 7 {n(9 + lift(7))} 17 {n(4 + lift(17))}z" if sign == "leaf" else gear(17, 14 + lift(17), 8, 8)
    return solid(edge, colour, 1.2, 1.6, .9, folds + flat(mark, "#fff3dc"))


def twinkle(k):
    r = (2, 4, 7, 4)[k]
    return glow(0, 0, r, "#fff6d0", .6) + flat(star(0, 0, r, r * .2, 4), "#fff6d0", .95)


def mist():
    """Lies along the ground, 200 x 44."""
    return "".join(f'<ellipse cx="{x}" cy="{y}" rx="{rx}" ry="{ry}" fill="{radial(WHITE)}" opacity="{o}"/>' for x, y, rx, ry, o in ((-30, -20, 68, 11, .6), (34, -14, 62, 12, .7), (-4, -8, 90, 9, .6), (10, -28, 44, 8, .4)))


def streak():
    """Thin cloud, 200 x 34."""
    return "".join(flat(box(x, y, w, h, h / 2), WHITE, o) for x, y, w, h, o in ((-92, -4, 150, 9, .5), (-50, -11, 120, 9, .62), (-14, 2, 104, 7, .42), (-74, 7, 70, 5, .32)))


def snow_cloud():
    """Heavy with snow, 200 x 74."""
    return f'<g opacity=".9">{scenery.cloud("#d3e6f1", "#a9c9de", 180)}</g>'


def winter_sun():
    return glow(0, 0, 62, "#fff0c0", .9) + flat(oval(0, 0, 19), "#fff6da") + flat(oval(0, 0, 15), "#fffdf2")


def kite(k):
    tail = f"M0 17Q{4 - k * 3} 24 {k * 3 - 3} 30T{k * 2} 44"
    return line(tail, INK, 2.2) + line(tail, "#fff0d2", 1) + "".join(flat(poly((x - 3, y - 2), (x + 3, y + 2), (x + 3, y - 2), (x - 3, y + 2)), c) for x, y, c in ((k - 1, 26, GOLD), (k * 2 - 2, 35, ROSE))) + \
        solid("M0 -18L12 0L0 17L-12 0z", EMBER, 1, 1.2, .7, flat("M0 -18L12 0H0zM0 0V17L-12 0z", GOLD))


def flock(k):
    """Seven birds far away; in each step they hold their wings another way."""
    return "".join(line(f"M{x - 5} {y - lift}Q{x - 2} {y - 1.4 - lift * .3} {x} {y}Q{x + 2} {y - 1.4 - lift * .3} {x + 5} {y - lift}", "#5f86b0", 1.5)
                   for i, (x, y) in enumerate(((22, 0), (12, -6), (11, 7), (0, -11), (-2, 13), (-13, -15), (-16, 18))) for lift in ((4, 1, -2, 1)[(k + i) % 4],))


SMALL_WHEEL, LARGE_WHEEL, SMOKE, FIRE, JET, GEAR, *BANNERS, TWINKLE, MIST, STREAK, SNOW_CLOUD, WINTER_SUN, KITE, FLOCK = range(120, 136)
# Effect number: frames, steps that each stays, bounds, drawing by frame about its own origin.
MOVING = {
    SMALL_WHEEL: (6, 5, (-16, -16, 16, 16), lambda k: wheel(13, 18 + 15 * k)), LARGE_WHEEL: (6, 6, (-38, -38, 38, 38), lambda k: wheel(34, 22 + 15 * k)),
    SMOKE: (6, 6, (-8, -50, 22, 2), smoke), FIRE: (4, 6, (-12, -25, 12, 2), fire), JET: (4, 4, (-21, -14, 21, 23), jet),
    TWINKLE: (4, 14, (-8, -8, 8, 8), twinkle), GEAR: (6, 6, (-15, -15, 15, 15), lambda k: solid(gear(0, 0, 13, 10, .34, 6 * k), "#d99a4e", 1.1, 1.2) + solid(oval(0, 0, 4), "#ffdf7a", 1, .5)),
    **{number: (6, 6, (-2, -7, 40, 38), lambda k, look=look: cloth(k, *look)) for number, look in zip(BANNERS, (("#3f7fb5", "wind"), ("#4f9a5a", "leaf"), ("#b5483a", "gear")))},
}
# Picture number: the moving parts that belong to it, and where.
PARTS = {
    1: ((SMALL_WHEEL, 36, 14), (SMOKE, 90, 5)), 5: ((LARGE_WHEEL, 44, 44),), 260: ((JET, 32, 16),), 12: ((BANNERS[0], 10, 8),), 23: ((BANNERS[1], 10, 8),), 33: ((BANNERS[2], 10, 8),),
    24: ((GEAR, 62, 61), (SMOKE, 103, 2)), 25: ((FIRE, 45, 85), (SMOKE, 67, 3)), 26: ((SMOKE, 24, 3),), 242: ((SMOKE, 98, 50),), 244: ((SMALL_WHEEL, 39, 14), (SMOKE, 93, 5)), 250: ((SMOKE, 92, 1),), 34: ((SMALL_WHEEL, 38, 14),), 36: ((GEAR, 38, 17),), 56: ((FIRE, 11, 22),), 259: ((FIRE, 40, 35),),
}

# The same things far behind. The client tints most pictures there in the colour of the land, but none with these numbers.
FAR = dict(zip((1, 3, 4, 5, 14, 16, 17, 24, 26, 46, 48, 49, 53, 58, 62, 64, 65, 78, 94, 97, 59, 52), (*range(109, 116), *range(117, 128), *range(132, 135), 95)))
AIR = {3: "#1f6a5a", **dict.fromkeys((4, 24, 26, 46, 48, 62, 94), "#f2d8b4")}   # what lies before them, where it is no pale sky
for near, number in FAR.items():
    width, height, drawing, _ = DECORATIONS[near]
    parts = "".join(move(MOVING[effect][3](0), x, y) for effect, x, y in PARTS.get(near, ()) if effect != SMOKE)
    DECORATIONS[number] = (math.ceil(width * .85), math.ceil(height * .85), move(distant(drawing + parts, AIR.get(near, "#cfe6ee")), size=.85), 1)


def make(out):
    for number, (w, h, drawing, _) in DECORATIONS.items():
        out.x4(f"/mapBackGround/{number}", w, h, drawing)
