"""Rain, leaves, snow, fog and light; the ships that bring people; the backgrounds of the first screens."""
import backgrounds
import figures
from hud import round_button
from kit import *
from scenery import cloud, gear, stars


def leaf(colour, w, turn):
    """A falling leaf in one of its four positions."""
    s = abs(math.cos(math.radians(turn)))
    h = w * (.18 + .3 * s)
    d = f"M{n(-w / 2)} 0Q0 {n(-h)} {n(w / 2)} 0Q0 {n(h)} {n(-w / 2)} 0z"
    return f'<g transform="rotate({turn})">{solid(d, colour, .7, .5, .4)}{line(f"M{n(-w / 2)} 0H{n(w / 2)}", dark(colour, .3), .5)}</g>'


def falling(w, h, colour, size):
    return column([move(leaf(colour, size, turn), w / 2, h / 2) for turn in (0, 40, 85, 130)], w, h)


def petal(w, h, colour):
    frames = []
    for turn in (0, 45, 95, 140):
        frames.append(move(f'<g transform="rotate({turn})">{solid("M0 4C-4 1 -3 -4 0 -3C3 -4 4 1 0 4z", colour, .7, .5, .4)}</g>', w / 2, h / 2))
    return column(frames, w, h)


# The ships fly to the left. Their passenger is drawn before them and has to look out over the side.

def kite_craft():
    """The travellers' ship: a hull under a broad sail, 84 x 78; the head is at 27, 38 to 64."""
    hull = "#b5743f"
    return (line("M14 27L14 64M72 20L70 64M46 28V64", INK, 1.6) + solid("M8 27Q38 -7 76 19Q60 30 42 29Q22 31 8 27z", "#e8654a", 1.4, 2.8, 1.2, flat("M32 0L38 32H49L47 0z", "#fff0d2"))
            + solid("M72 63L83 51L80 71z", "#3f7fb5", 1.1, .9) + solid("M7 65H77L70 74Q42 80 17 74z", hull, 1.4, 2, 1.1, line("M12 71H72", dark(hull, .28), 1.2))
            + solid(box(4, 62, 75, 5.2, 2), "#d99a5e", 1.3, 1) + solid(oval(50, 71.4, 3.4), GOLD, 1.1, .7))


def lily_craft():
    """The marsh people's ship: an open lotus, 78 x 84; the head is at 32, 29 to 55."""
    def petal(x, y, w, colour):
        return solid(f"M39 80C{39 + (x - 39) * .3 - w} {78 - (80 - y) * .3} {x - w * .9} {y + 14} {x} {y}C{x + w * .9} {y + 14} {39 + (x - 39) * .3 + w} {78 - (80 - y) * .3} 39 80z", colour, 1.3, 1.8)
    return ("".join(petal(x, y, w, c) for x, y, w, c in ((4, 34, 9, "#f08aac"), (74, 34, 9, "#f08aac"), (14, 48, 10, "#f7b2c8"), (64, 48, 10, "#f7b2c8"), (22, 52, 10, "#f9c8d8"), (56, 52, 10, "#f9c8d8"), (39, 53.4, 12, "#fde0e8")))
            + solid("M14 74Q39 86 64 74Q56 67 39 70Q22 67 14 74z", "#5aa04e", 1.4, 1.8) + line("M66 72C74 62 76 22 62 6", INK, 3.4) + line("M66 72C74 62 76 22 62 6", "#5aa04e", 1.6) + solid(oval(61, 6, 4.4), GOLD, 1.1, .9))


def steam_craft():
    """The tinkerers' ship: a boiler behind an open seat, 88 x 82; the head is at 26, 30 to 56."""
    copper = "#c98a52"
    return (solid(box(60, 8, 11, 26, 2), "#8a5a52", 1.3, 1.6) + "".join(flat(oval(66 + i * 4, 7 - i * 1.4, 2.6 + i * .8), "#f0ecf2", .8 - i * .2) for i in range(3))
            + solid(gear(80, 54, 7.4, 8), "#a8b4c0", 1.2, 1)
            + solid("M5 60Q5 57 9 57H41V40Q43 26 58 26Q78 28 79 48V60Q78 74 60 75H24Q7 74 5 60z", copper, 1.5, 3, 1.3, line("M41 55V76M58 24V76", dark(copper, .28), 1.5) + "".join(flat(oval(x, y, 1.3), light(GOLD, .3)) for x in (45, 54) for y in (36, 50, 66)))
            + line("M7 58L11 40", INK, 3) + line("M7 58L11 40", "#bfeaf4", 1.3) + solid(oval(68, 48, 6.2), "#8fe0f0", 1.3, 1.2) + solid(box(4, 54.8, 39, 4.4, 2), light(copper, .25), 1.2, .9)
            + limb([(24, 74), (20, 80)], 3, "#8a98a8", 1.1) + limb([(62, 74), (66, 80)], 3, "#8a98a8", 1.1))


def heavy_craft(opened):
    out = solid("M14 70L20 20Q44 -6 68 20L74 70Q44 82 14 70z", "#8a92a8", 1.6, 4, 1.4, line("M17 46H71M44 4V74", dark("#8a92a8", .3), 1.8) + "".join(flat(oval(x, 46, 1.7), GOLD) for x in (24, 34, 54, 64)))
    if opened:
        out += solid(smooth((28, 70), (28, 36), (44, 28), (60, 36), (60, 70)), "#2f2a40", 1.3, 0) + solid("M6 70L28 34V66z", "#a8b0c4", 1.4, 1.6)
    else:
        out += solid(oval(44, 30, 10), "#8fe0f0", 1.4, 1.6) + flat(oval(40, 26, 3.4, 2.4), WHITE, .9)
    return out + "".join(solid(poly((x, 68), (x + s * 14, 86), (x + s * 2, 78)), "#e8654a", 1.3, 1.2) for x, s in ((16, -1), (72, 1)))


def crater():
    return solid(smooth((2, 14), (16, 6), (44, 3), (74, 6), (88, 14), (70, 22), (20, 22)), "#8a6a50", 1.2, 1.6) + flat(oval(45, 13, 32, 6), "#3a2c30") + "".join(solid(oval(x, y, r, r * .7), "#a88a6a", 1, .6) for x, y, r in ((10, 20, 4), (80, 19, 4.6), (30, 23, 3), (62, 23, 3.4)))


def scene(second):
    """Full picture behind the first screens, 512 x 300."""
    w, h = 512, 300
    land = backgrounds
    top, bottom = (("#2f9fe6", "#ffe9c8"), ("#3a3a7a", "#f2a08a"))[second]
    out = flat(box(0, 0, w, h), down(top, bottom))
    out += (stars(w, 120, 60, 3) if second else "") + glow(380, 120, 90, "#fff2b0", .8) + flat(oval(380, 120, 26), "#fff6d0")
    white, shade = ("#ffffff", "#cfeaf6") if not second else ("#f8c8c0", "#c890b0")
    out += "".join(move(cloud(white, shade, s), x, y) for x, y, s in ((90, 90, 120), (250, 60, 70), (460, 70, 90), (330, 150, 60)))
    tones = ("#5aa39c", "#4a9478", "#418555", "#347044") if not second else ("#a8708c", "#7a5080", "#583c6c", "#3c2c54")
    for i, (tone, base) in enumerate(zip(tones, (176, 202, 232, 262))):
        waves = ((10 - i, 1, i * 2), (6, 2, i), (2, 5, 1))
        ground = lambda x, base=base, waves=waves: land.at(x, w, base + 3, waves)
        things = ([land.wind_tower("#f7efdc", "#d9785a", 26 + i * 22, 20 + i * 13)] if i in (0, 2) else []) + [land.round_tree(light(tone, .06), dark(tone, .35), 20 + i * 13), land.poplar(dark(tone, .06), dark(tone, .35), 24 + i * 13)]
        out += land.scatter(w, things, (14, 12, 9, 6)[i], 5 + i, ground, (.85, 1.1), 30 + i * 14) + land.hills(w, h, base, waves, tone)
    ship = land.airship() if second else move(figures.HEADS[64](0, 0, 0), 27, 52, flip=True) + kite_craft()
    return out + move(ship, 84, 120, size=.8 if second else .9)


def card_panel():
    return (solid(box(1, 1, 198, 217, 12), WOOD, 1.4, 2.4, 1) + flat(box(8, 8, 184, 203, 8), INK) + flat(box(9, 9, 182, 201, 7), down("#fff0d2", "#f2cd98"))
            + flat(box(28, 11, 143, 112, 6), INK) + flat(box(29.4, 12.4, 140.2, 109.2, 5), down("#3f6f9c", "#a9dcec")) + flat("M29.4 98Q100 84 169.6 98V121.6H29.4z", "#8fd06a")
            + "".join(solid(oval(x, y, 2.6), GOLD, 1, .6) for x in (14, 186) for y in (14,)))


def card_frame(colour):
    """Rarity: the frame around the creature of a card, which stands at 25, 73."""
    w, h = 50, 78
    outer, inner = box(.8, .8, w - 1.6, h - 1.6, 6), f"M8 5Q5 5 5 8V{h - 8}Q5 {h - 5} 8 {h - 5}H{w - 8}Q{w - 5} {h - 5} {w - 5} {h - 8}V8Q{w - 5} 5 {w - 8} 5z"
    return (f'<path d="{outer}{inner}" fill="{down(light(colour, .35), colour)}" fill-rule="evenodd"/>' + line(outer, INK, 1.2) + line(inner, INK, 1)
            + "".join(solid(star(x, y, 3.8, 1.7, 4), light(colour, .6), .8, .3) for x in (4.6, w - 4.6) for y in (4.6, h - 4.6)))


RARE = ("#b0a090", "#6fbf6a", "#4fa0e0", "#9a6ad8", "#f0a030", "#f05a6a", "#40d0c0")


def cards(out):
    def slot(colour, lit=False):
        return flat(box(.6, .6, 28.8, 28.8, 6), INK) + flat(box(1.8, 1.8, 26.4, 26.4, 5), light(colour, .25) if lit else colour) + flat(box(4, 4, 22, 22, 3.4), "#fff3dc" if lit else "#e6cfa4")

    def frame(colour):
        return f'<path d="{box(.6, .6, 26.8, 26.8, 5)}M6 4Q4 4 4 6V22Q4 24 6 24H22Q24 24 24 22V6Q24 4 22 4z" fill="{colour}" fill-rule="evenodd"/>' + line(box(.6, .6, 26.8, 26.8, 5), INK, 1.1) + line(box(4, 4, 20, 20, 2), INK, .9)
    r = "/radar/"
    out.x4(r + "0", 200, 219, card_panel())
    out.x4(r + "1", 10, 12, solid("M8.6 1.4V10.6L1.2 6z", GOLD, 1.1, 1))
    out.x4(r + "2", 10, 12, solid("M1.4 1.4V10.6L8.8 6z", GOLD, 1.1, 1))
    out.x4(r + "3", 30, 60, column([slot("#b5844f"), slot("#e0a850", True)], 30, 30))
    out.x4(r + "4", 12, 9, solid("M6 1L11 7.6H1z", EMBER, 1, .8))
    out.x4(r + "5", 30, 30, flat(box(2, 2, 26, 26, 5), "#2a1a30", .55) + line("M11 13V10A4 4 0 0 1 19 10V13", INK, 3.6) + line("M11 13V10A4 4 0 0 1 19 10V13", "#d8d0c4", 1.8) + solid(box(8.6, 12.6, 12.8, 9.6, 2), GOLD, 1, .9))
    for name, sign in (("6", line("M-4 0L-1 3.4L4.6 -3.6", INK, 4) + line("M-4 0L-1 3.4L4.6 -3.6", LEAF, 2)), ("15", line("M-3.4 -3.4L3.4 3.4M3.4 -3.4L-3.4 3.4", INK, 4) + line("M-3.4 -3.4L3.4 3.4M3.4 -3.4L-3.4 3.4", EMBER, 2)), ("16", "".join(solid(box(x, -3.6, 3, 7.2, .8), c, .8, .4) for x, c in ((-5.4, SKY), (-1.5, GOLD), (2.4, LEAF))))):
        out.x4(r + name, 17, 17, round_button(17, False, move(sign, size=.88)))
    for i, colour in enumerate(RARE):
        out.x4(r + str(7 + i), 50, 78, card_frame(colour))
    out.x4(r + "14", 17, 17, solid(oval(13.6, 13.6, 2.7), SKY, .9, .6, .4))   # a lamp, below or above
    out.x4(r + "17", 28, 252, column([frame(c) for c in RARE] + [line(box(1.4, 1.4, 25.2, 25.2, 5), INK, 3.6) + line(box(1.4, 1.4, 25.2, 25.2, 5), "#fff6a8", 2), solid(oval(22.6, 5.4, 4.4), LEAF, 1, .7) + line("M20.6 5.4L22.2 7L24.8 3.8", WHITE, 1.3)], 28, 28))
    out.x4(r + "18", 120, 80, solid(box(.8, .8, 118.4, 78.4, 7), WOOD, 1.1, 1.2) + flat(box(4, 4, 112, 72, 4.4), "#4f3a48"))
    out.x4(r + "19", 7, 70, flat(box(0, 0, 7, 70, 3), down("#ffe27a", "#f0902f")) + flat(box(1.2, 2, 1.6, 66, .8), WHITE, .6))
    out.x4(r + "22", 11, 74, flat(box(0, 0, 11, 74, 4), INK) + flat(box(1.4, 1.4, 8.2, 71.2, 3), "#6a4a50"))
    out.x4(r + "20", 100, 14, solid(box(.8, .8, 98.4, 12.4, 5), WOOD, 1.1, 1) + flat(box(3, 3, 94, 8, 3), "#6a4a50"))
    out.x4(r + "21", 94, 8, flat(box(0, 0, 94, 8, 3), down("#b8f08a", "#4fb04a")) + flat(box(1, 1, 92, 1.8, .9), WHITE, .5))
    out.x4(r + "23", 11, 44, column([flat(star(5.5, 5.5, s, s * .24, 4), "#fff6c8") + flat(oval(5.5, 5.5, s * .24), WHITE) for s in (2, 4, 5.4, 3.4)], 11, 11))


def make(out):
    z = out.zoomed
    z("/bg/mua", 13, 20, column([line("M6.5 9L3 5M6.5 9L10 5M6.5 9V4", "#d0f0ff", 1.1, .9), line("M2 6q4.5 -5 9 0M1 9h11", "#d0f0ff", 1, .8)], 13, 10))
    z("/bg/mua1", 8, 13, line("M7 .8L1 12", "#d8f4ff", 1.3, .85))
    z("/bg/mua2", 6, 9, line("M5 .8L1 8", "#bfe0f0", .9, .6))
    z("/bg/sao", 16, 48, column([flat(star(8, 8, s, s * .2, 4), "#fff6d0", .95) + glow(8, 8, s, "#fff6d0", .5) for s in (3, 5, 7.6)], 16, 16))
    z("/bg/ship", 60, 34, solid("M4 14Q30 -4 56 12Q44 20 30 18Q16 20 4 14z", "#e8654a", 1.2, 1.8, .9, flat("M26 0L28 22H34L33 0z", "#fff0d2")) + line("M12 15L18 24M50 13L44 24", INK, 1.1) + solid("M10 23H50L44 31Q30 35 16 31z", "#b5743f", 1.2, 1.5) + solid(box(8, 21.4, 44, 4, 1.4), "#d99a5e", 1.1, .7))
    for name, colour in (("fire1", "#ffb347"), ("fire2", "#8fe0ff")):
        z("/bg/" + name, 20, 16, column([flat(f"M20 1Q{a} 0 {b} 4Q{a} 8 20 7z", colour, .9) + flat(f"M20 2.6Q{a + 6} 2 {b + 7} 4Q{a + 6} 6 20 5.4z", "#fff6d0") for a, b in ((10, 2), (8, 6))], 20, 8))
    z("/bg/cham-tron1", 3, 3, flat(oval(1.5, 1.5, 1.2), WHITE, .7))
    z("/bg/cham-tron2", 5, 5, flat(oval(2.5, 2.5, 2), WHITE, .8))
    z("/bg/lacay", 12, 40, falling(12, 10, "#e6d95a", 9))
    z("/bg/lacay2", 18, 72, falling(18, 18, "#e8a040", 14))
    z("/bg/lacay3", 14, 56, petal(14, 14, "#f7b2c8"))
    z("/bg/lacay4", 14, 56, falling(14, 14, "#d9603f", 11))
    z("/bg/lacay5", 12, 48, petal(12, 12, "#ffffff"))
    z("/bg/tuyet", 6, 32, "".join(flat(oval(3, y, r), "#9cc0d8") + flat(oval(2.8, y - .3, r - .5), WHITE) for y, r in ((3, 2.6), (19, 1.9))))
    fog = "".join(f'<ellipse cx="{x + shift}" cy="{y}" rx="{rx}" ry="{ry}" fill="url(#glow_ffffff)" opacity="{o}"/>' for x, y, rx, ry, o in
                  ((40, 110, 90, 34, .3), (150, 130, 110, 30, .34), (240, 104, 80, 28, .24), (90, 146, 120, 24, .36), (200, 150, 110, 22, .3)) for shift in (-287, 0, 287))
    out.x4("/bg/fog0", 287, 160, fog)
    out.x4("/mainImage/myTexture2dwater1", 12, 2, flat(box(0, 0, 12, 1.4, .7), WHITE, .2))
    out.x4("/mainImage/myTexture2dwater2", 7, 2, flat(box(0, 0, 7, 1.2, .6), WHITE, .16))
    out.x4("/bg/trans", 8, 8, flat(box(0, 0, 8, 8), "#000000", .5))
    rays = ((-14, 12, .12), (-30, 18, .15), (-46, 10, .1))
    z("/bg/light", 190, 190, "".join(f'<g transform="rotate({a} 40 -10)">{clip(poly((34, -10), (46, -10), (46 + w, 190), (34 - w, 190)), glow(40, -10, 176, "#fffbe0", o))}</g>' for a, w, o in rays))
    for i in (1, 2):
        z(f"/bg/bg_ios_{i}", 120, 90, flat(box(0, 0, 120, 90, 8), ("#bfe8f4", "#f4dcc0")[i - 1]))
    out.x4("/mainImage/myTexture2dmaybay1", 84, 78, kite_craft())
    out.x4("/mainImage/myTexture2dmaybay2", 78, 84, lily_craft())
    out.x4("/mainImage/myTexture2dmaybay3", 88, 82, steam_craft())
    out.x4("/mainImage/myTexture2dmaybay4a", 88, 88, heavy_craft(False))
    out.x4("/mainImage/myTexture2dmaybay4b", 88, 88, heavy_craft(True))
    out.x4("/mainImage/hole", 90, 26, crater())
    out.root("/logo/bg-0", 512, 300, scene(0))
    out.root("/logo/bg-1", 512, 300, scene(1))
    cards(out)
