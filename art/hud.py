"""What lies over the world: status block, bars, round buttons, marks, money and small signs."""
from chrome import pinwheel, plate
from kit import *

CREAM = "#fff0d2"
HP, MP, SP = ("#ff7a5c", "#e0303f"), ("#7ad0ff", "#2f7fd8"), ("#ffe27a", "#f09a2a")


def gauge(w, h, colours, lost=False):
    """The filling of a bar."""
    top, bottom = (("#f7d9b0", "#d9a878") if lost else colours)
    d = box(0, 0, w, h, min(2.2, h / 2.6))
    return flat(d, down(top, bottom)) + clip(d, flat(box(0, .8, w, h * .28), WHITE, .45) + flat(box(0, h * .78, w, h), "#2a1440", .16))


def socket(x, y, w, h, r=3):
    """A dark groove in which a gauge lies."""
    return flat(box(x - 1.6, y - 1.6, w + 3.2, h + 3.2, r), INK) + flat(box(x - .5, y - .5, w + 1, h + 1, r - 1.2), "#5c4048")


def status_block():
    """A light plate for the brown name on the left, HP at 83,5 and MP at 83,20; 156 x 42."""
    board = "M6 1H150L155 6V14L150 18H146V23L141.4 28H85Q82 36.8 74 36.8H10Q1 36.8 1 29V8Q1 1.4 6 1z"
    out = solid(board, WOOD, 1.2, 1.6, .9)
    out += flat(box(2.6, 3.2, 78, 31.2, 5.4), INK, .85) + flat(box(3.6, 4.2, 76, 29.2, 4.6), down("#fff0d2", "#f6d09a")) + flat(box(7, 5, 69, 1, .5), WHITE, .8)
    return out + socket(83, 5, 66, 10) + socket(83, 20, 59, 6) + "".join(solid(oval(x, y, 1.5), GOLD, .7, .4) for x, y in ((151.6, 10), (144, 23)))


def timed_gauge():
    return solid(box(1, 1, 88, 12.6, 5), WOOD, 1.1, 1.2) + socket(25, 2.2, 61, 10, 3) + solid(star(12.5, 7.4, 5, 2.2, 4), GOLD, .9, .6)


def slot(chosen):
    """28 x 28, the icon in its middle."""
    rim, top, bottom = (GOLD, "#fff6c8", "#f2c25c") if chosen else (WOOD, "#f0d2a0", "#c9955c")
    return (flat(box(.6, .6, 26.8, 26.8, 6), INK) + flat(box(1.7, 1.7, 24.6, 24.6, 5), dark(rim, .15)) + flat(box(1.7, 1.7, 24.6, 22.8, 5), light(rim, .2))
            + flat(box(3.6, 3.6, 20.8, 20.2, 3.4), INK, .55) + flat(box(4.3, 4.5, 19.6, 19.4, 3), down(bottom, top)))


def round_button(size, lit, sign, colour=WOOD):
    """Round wooden button; the sign is drawn about its middle."""
    c = size / 2
    r = c - .9
    face = ("#ecffd2", "#97d47c") if lit else (CREAM, "#f2b868")
    rim = MOSS if lit else colour
    return (flat(oval(c, c, r), INK) + flat(oval(c, c, r - 1.1), dark(rim, .12)) + flat(oval(c, c - .7, r - 1.6), light(rim, .25)) + flat(oval(c, c, r - 3.8), down(*face))
            + flat(oval(c, c - r * .38, r * .5, r * .16), WHITE, .55) + f'<g transform="translate({n(c)} {n(c)})">{sign}</g>')


def bubble_sign(s=1):
    return move(solid("M-7 -5.5H7Q9 -5.5 9 -3.4V2.4Q9 4.6 7 4.6H-.6L-5 8.2V4.6H-7Q-9 4.6 -9 2.4V-3.4Q-9 -5.5 -7 -5.5z", "#fffaf0", 1.1, 1)
                + "".join(flat(oval(x, -.4, 1.25), INK) for x in (-4.2, 0, 4.2)), size=s)


def crossed():
    return limb([(-7, 7), (7, -7)], 2.2, "#c8d2d8", .9) + limb([(7, 7), (-7, -7)], 2.2, "#c8d2d8", .9) + limb([(-8.6, 4), (-4, 8.6)], 1.6, GOLD, .8) + limb([(8.6, 4), (4, 8.6)], 1.6, GOLD, .8)


def target_sign():
    ring_line = "M0 -7.4A7.4 7.4 0 1 1 -.01 -7.4z"
    return line(ring_line, INK, 4) + line(ring_line, EMBER, 2) + line("M0 -10.5V-4.5M0 10.5V4.5M-10.5 0H-4.5M10.5 0H4.5", INK, 3) + line("M0 -10.5V-4.5M0 10.5V4.5M-10.5 0H-4.5M10.5 0H4.5", CREAM, 1.2) + solid(oval(0, 0, 2), EMBER, .8, .4)


def bean(x, y, s=1, colour="#7cc65a"):
    return move(solid("M-3 -5.4C1.6 -8 6.6 -4 5.8 1C5.2 5.4 1.4 7.6 -1.6 6C-4 4.6 -1.4 2.4 -2.4 .4C-3.2 -1.4 -6.4 -3 -3 -5.4z", colour, 1.1, 1.4) + flat(oval(1.6, -3, 1.8, 1.1), WHITE, .6), x, y, size=s)


def bean_button(lit, small=False):
    """A large bean, 40 x 40. Its belly is open: behind it the game shows how far the bean has recovered."""
    x, y, top = (20, 17, 1.4) if small else (20, 20, 3)

    def pod(w, h):
        return smooth(*[(x + a * w, y + b * h) for a, b in ((-.96, -.5), (-.35, -1), (.5, -.92), (1, -.2), (.86, .62), (.22, 1), (-.5, .9), (-.78, .42), (-.74, .02))])

    rim, face = (MOSS, "#cdeeb0") if lit else (WOOD, "#f8dcae")
    belly = pod(9.4, 8.4)
    outer = box(1.2, top, 37.6, 35, 10)
    open_ = lambda d, colour: f'<path d="{d}{belly}" fill="{colour}" fill-rule="evenodd"/>'
    return (open_(outer, down(light(rim, .35), dark(rim, .1))) + open_(box(4, top + 2.6, 32, 28.6, 7.6), INK) + open_(box(5, top + 3.6, 30, 26.6, 6.8), face) + line(outer, INK, 1.2)
            + open_(pod(14.6, 12.6), INK) + open_(pod(13.4, 11.4), down("#a8e274", "#5fae48")) + flat(belly, "#a8e87a", .5) + line(belly, dark("#5fae48", .3), .9)
            + flat(f"M{x - 9} {y - 8.4}Q{x - 3} {y - 11.4} {x + 4} {y - 10.4}Q{x - 3} {y - 10} {x - 9} {y - 8.4}z", WHITE, .7))


def key_cap(lit):
    return plate(30, 30, lit, 7)


def pointer(size=1):
    """Arrow 13 x 16 that points right."""
    return solid("M1.4 5.2H5.4V1.6L11.8 8L5.4 14.4V10.8H1.4z", GOLD, 1.1, 1.2)


def hand():
    """14 x 16, points to the right."""
    return solid("M1 7.2C1 4.6 3.2 3.4 5 3.6L8 4.4H12.4Q13.6 4.6 13.4 6Q13.2 7.2 12 7.2H8.8L9 8.4Q9.4 9.6 8.6 10.4Q9 11.6 8 12.4Q7.8 14 6.2 14.2H4C2 14.2 1 12.4 1 10z", "#f0a878", 1, .9) + solid(box(.6, 6.2, 2.8, 8.4, .8), SKY, .9, .4)


def mark(percent):
    """One cell of the sheet of HP marks: a drop that points down, emptier and redder with less HP; 9 x 6."""
    colour = "#5fd04a" if percent >= 60 else "#ffc83d" if percent >= 30 else "#f0453a"
    d = "M.7 .7H8.3L4.5 5.4z"
    level = 5.4 - 4.7 * percent / 100
    return flat(d, "#fff0d2") + clip(d, flat(box(0, level, 9, 6), colour)) + line(d, INK, .9)


def mark_sideways(percent):
    colour = "#5fd04a" if percent >= 60 else "#ffc83d" if percent >= 30 else "#f0453a"
    d = "M.6 4.5L5.4 .7V8.3z"
    return flat(d, "#fff0d2") + clip(d, flat(box(0, 8.3 - 7.6 * percent / 100, 6, 9), colour)) + line(d, INK, .9)


def small_bar(colours):
    """HP bar over a head, 32 x 4."""
    if not colours:
        return flat(box(0, 0, 32, 4, 1.4), INK) + flat(box(.8, .8, 30.4, 2.4, .8), "#8a7a80")
    return flat(box(0, 0, 32, 4, 1.4), INK) + flat(box(.8, .8, 30.4, 2.4, .8), down(*colours)) + flat(box(1.4, .9, 29, .7, .3), WHITE, .5)


def coin(x=6, y=6, r=5):
    return solid(oval(x, y, r), GOLD, 1, .9, .5, flat(oval(x, y, r * .66), "#f2a52f") + flat(star(x, y, r * .56, r * .24, 4), "#ffe79a"))


def gem(colour):
    d = "M3.4 1.4H9.6L12.2 4.8L6.5 11.8L.8 4.8z"
    return solid(d, colour, 1, .9, .4, flat("M3.4 1.4L4.6 4.8H8.4L9.6 1.4z", light(colour, .6)) + line("M.8 4.8H12.2M4.6 4.8L6.5 11.6L8.4 4.8", dark(colour, .2), .6))


def gold_bar():
    return solid("M3.4 3.2H12.6L15 9.6H1z", GOLD, 1, 1, .6, flat("M3.4 3.2H12.6L11.6 5.4H4.2z", "#fff2a8")) + line("M5.6 7.4H10.4", "#d98f1f", .9)


def ticket():
    return f'<g transform="rotate(-12 6 6)">{solid("M.8 3H11.2V5A1 1 0 0 0 11.2 7V9H.8V7A1 1 0 0 0 .8 5z", "#f2a0b8", .9, .8, .5, line("M8 3V9", "#c8506f", .7))}{flat(star(4.2, 6, 1.9, .8), CREAM)}</g>'


def little_star(colour, size=9, count=""):
    return solid(star(size / 2, size / 2 + .2, size / 2 - .5, size * .22), colour, .9, .7, .4)


def new_sign():
    return solid(star(12, 9, 11.6, 8.8, 12, 8), EMBER, 1, .8) + "".join(line(d, CREAM, 1.5) for d in ("M5.6 11.4V6.6L8.2 11.4V6.6", "M12.6 6.6H10.2V11.4H12.6M10.2 9H12.2", "M14.4 6.6L15.4 11.4L16.4 8L17.4 11.4L18.4 6.6"))


def change_arrow(up):
    d = "M4.5 .8L8.2 5H6V8.4H3V5H.8z" if up else "M4.5 8.4L8.2 4.2H6V.8H3V4.2H.8z"
    return solid(d, "#5fd04a" if up else "#f0453a", .9, .6, .4)


def close_cross():
    return round_button(17, False, line("M-3 -3L3 3M3 -3L-3 3", INK, 3.6) + line("M-3 -3L3 3M3 -3L-3 3", "#fff6e6", 1.7), EMBER).replace("#f2b868", "#f0664a").replace(CREAM[1:], "ff9a7a")


def flare():
    """A soft four-pointed light, 34 x 34."""
    beam = "M17 0C17.8 12 22 16.2 34 17C22 17.8 17.8 22 17 34C16.2 22 12 17.8 0 17C12 16.2 16.2 12 17 0z"
    return glow(17, 17, 14, "#fff2a0", .85) + flat(beam, "#fffbe0", .9) + flat(star(17, 17, 9, 2.6, 4, -45), WHITE, .75)


def badge(colour, step):
    """Mark of a known player; a light runs over it. 11 x 11."""
    body = star(5.5, 5.5, 5.1, 4.1, 8, step * 2.25)
    shine = f'<g transform="rotate(24 5.5 5.5)">{flat(box(step * 1.5 - 8, -4, 2.6, 20), WHITE, .75)}</g>' if step < 14 else ""
    return solid(body, colour, .8, .6, .4, shine) + line("M3.2 5.6L5 7.4L8 3.6", WHITE, 1.5)


def shadow(w, h):
    return flat(oval(w / 2, h / 2, w / 2 - .5, h / 2 - .4), "#1c1230", .22) + flat(oval(w / 2, h / 2, w * .36, h * .32), "#1c1230", .2)


def footprint(side):
    """One step of a trail on the ground, 20 x 12: the far foot, then the near one."""
    y = 8.6 if side else 5.4
    return flat(oval(11.6, y, 2.8, 1.3), INK, .25) + flat(oval(7.4, y, 1.4, 1), INK, .25)


def tail():
    return flat("M0 0H9C8 3.4 5.4 6.6 1.2 8C2.6 5 2 2 0 0z", INK) + flat("M1 -1H7.8C7 2.6 5.4 5.2 3 6.5C3.6 4 3 1.4 1 -1z", WHITE)


def stick(knob):
    if knob:
        return solid(oval(12, 12, 10.6), GOLD, 1.2, 1.6) + flat(oval(9.6, 8.6, 3.6, 2.4), WHITE, .6)
    ring_line = oval(32, 32, 29)
    return flat(ring_line, "#2a1440", .25) + line(ring_line, INK, 3.4) + line(ring_line, CREAM, 1.5) + "".join(
        f'<g transform="rotate({a} 32 32)">{flat("M32 6L36 12H28z", CREAM, .9)}</g>' for a in (0, 90, 180, 270))


def pve_tiles():
    """Cap, empty tile, then cap and tile of the right and of the left team; 6 x 15 each."""
    def tile(cap, colours):
        x1 = 5.2 if cap else 7
        d = f"M-1 1H{x1 - 2}Q{x1} 1 {x1} 3V12Q{x1} 14 {x1 - 2} 14H-1z" if cap else "M-1 1H7V14H-1z"
        return flat(d, INK) + flat(d.replace("1H", "2.2H", 1).replace("M-1 1", "M-1 2.2").replace("14H-1", "12.8H-1"), down(*colours)) + flat(box(-1, 3, 6 if cap else 8, 1.6), WHITE, .4)
    grey = ("#f0dcc0", "#b99a86")
    return column([tile(True, grey), tile(False, grey), tile(True, HP), tile(False, HP), tile(True, MP), tile(False, MP)], 6, 15)


def compact_frame():
    return solid(box(.8, .8, 70, 43, 6), WOOD, 1.1, 1.4) + flat(box(3, 3, 65.6, 13, 4), down(CREAM, "#f6d09a")) + socket(3.8, 19.4, 64, 4, 2.4) + socket(3.8, 25.4, 64, 4, 2.4) + flat(box(3, 31.6, 65.6, 10, 4), down(CREAM, "#f6d09a"))


def life(full):
    d = "M5 8.4C1.6 6 .8 4.4 .8 3.1C.8 1.6 2 .8 3.1 .8C4 .8 4.6 1.3 5 2C5.4 1.3 6 .8 6.9 .8C8 .8 9.2 1.6 9.2 3.1C9.2 4.4 8.4 6 5 8.4z"
    return solid(d, ROSE if full else "#8a7a80", .9, .6, .4)


def link_cell(colour):
    return solid(oval(3.5, 3.5, 2.9), colour, .8, .6, .4)


def music(sign, lit):
    return round_button(32, lit, sign, PLUM)


def assist(kind, lit):
    signs = {
        "Capsule": f'<g transform="rotate(-35)">{solid(box(-8, -4, 16, 8, 4), CREAM, 1.1, 1, .6, flat(box(-8, -4, 8, 8), EMBER))}</g>',
        "Tirrel": line("M-4.6 -7V-3M4.6 -7V-3", INK, 2.6) + line("M-4.6 -7V-3M4.6 -7V-3", GOLD, 1.2) + solid(oval(-4.6, 2, 4), SKY, 1.1, 1) + solid(oval(4.6, 2, 4), ROSE, 1.1, 1),
        "Zone": "".join(solid(box(x, y, 6.4, 6.4, 1.4), c, 1, .8) for x, y, c in ((-7.2, -7.2, SKY), (.8, -7.2, GOLD), (-7.2, .8, LEAF), (.8, .8, EMBER))),
        "NextMap": solid("M-7 -3H0V-7.4L8 0L0 7.4V3H-7z", LEAF, 1.1, 1.2),
        "PreMap": solid("M7 -3H0V-7.4L-8 0L0 7.4V3H7z", LEAF, 1.1, 1.2),
        "MidMap": solid("M0 8.4C-5.6 1.6 -6.6 -.6 -6.6 -2.8A6.6 6.6 0 0 1 6.6 -2.8C6.6 -.6 5.6 1.6 0 8.4z", EMBER, 1.1, 1.2) + solid(oval(0, -2.6, 2.4), CREAM, .9, .4),
    }
    return round_button(32, lit, signs[kind])


def wall_map(planet):
    """Map of a people's land; the places lie where the panel marks them."""
    land, sea, hills_colour, x, y, links = PLANETS[planet]
    places = list(zip(x, y))
    coast = smooth((-8, 20), (30, -6), (90, 4), (150, -8), (215, 4), (258, 22), (250, 90), (258, 150), (246, 214), (190, 228), (120, 216), (60, 228), (10, 214), (-6, 150), (6, 90))
    out = flat(box(0, 0, 250, 220), sea) + "".join(line(f"M{a} {b}q5 -3 10 0t10 0", light(sea, .35), 1) for a, b in ((4, 206), (226, 214), (100, 218), (8, 8)))
    out += solid(coast, land, 1.4, 2, 1)
    if planet == 0:
        out += solid(smooth((186, 10), (232, 8), (246, 40), (226, 62), (192, 54)), sea, 1, 0, 0) + solid(smooth((196, 22), (222, 18), (232, 36), (214, 48), (198, 40)), land, 1.1, 1.2)
    road = "".join(f"M{places[a][0]} {places[a][1]}L{places[b][0]} {places[b][1]}" for a, b in links)
    signs = {0: "M-5 4L0 -6L5 4z", 1: "M-6 2C-5 -6 5 -6 6 2Q0 -1 -6 2z", 2: "M-5 4V-2L-2 -5V-2L1 -5V-2L5 -5V4z"}
    growth = ""
    for i in range(46):
        gx, gy = 12 + (i * 53) % 228, 10 + (i * 37 + i * i * 3) % 202
        if all(abs(gx - a) > 15 or abs(gy - b) > 13 for a, b in places):
            growth += move(solid(signs[planet] if i % 3 else "M-6 4Q-2 -5 0 -2Q3 -7 7 4z", hills_colour if i % 3 else dark(land, .12), .8, .9, .5), gx, gy)
    out += growth + line(road, dark(land, .45), 4.4) + f'<path d="{road}" fill="none" stroke="#fff0c8" stroke-width="2.4" stroke-linecap="round" stroke-dasharray="4 3.6"/>'
    for i, (a, b) in enumerate(places):
        house = i in (0, 1)
        out += solid(oval(a, b + 1, 8, 6), "#fff0c8", 1.1, 1.2) + (solid(poly((a - 5, b), (a, b - 7), (a + 5, b), (a + 4, b), (a + 4, b + 4), (a - 4, b + 4), (a - 4, b)), EMBER if i else GOLD, .9, .8) if house
                                                                   else solid(oval(a, b, 3.4, 2.8), (SKY, LEAF, EMBER)[planet], .9, .7))
    return out + line(box(1, 1, 248, 218, 4), WOOD_DARK, 2.4) + line(box(3.4, 3.4, 243.2, 213.2, 3), GOLD, .9)


PLANETS = {
    0: ("#9bd272", "#5cb4dc", "#5fa85a", (39, 42, 105, 93, 61, 93, 142, 165, 210, 100, 165, 220, 233, 10, 125, 125), (28, 60, 48, 96, 88, 131, 136, 95, 32, 200, 189, 167, 120, 110, 20, 20),
        ((13, 1), (0, 1), (1, 2), (2, 3), (3, 5), (3, 4), (5, 6), (6, 7), (7, 8), (5, 9), (9, 10), (10, 11), (11, 12), (7, 12), (2, 14))),
    1: ("#86c79a", "#3f9aa0", "#4f9a62", (55, 30, 93, 80, 24, 149, 219, 220, 233, 170, 148, 195, 148, 10), (136, 84, 69, 34, 25, 42, 32, 110, 192, 70, 106, 156, 210, 57),
        ((13, 1), (0, 1), (1, 2), (2, 3), (3, 4), (3, 5), (5, 6), (6, 7), (7, 8), (5, 9), (9, 10), (10, 11), (11, 12))),
    2: ("#e0a868", "#8a5a70", "#b5683f", (90, 95, 144, 234, 231, 122, 176, 158, 205, 54, 105, 159, 231, 27), (10, 43, 20, 36, 69, 87, 112, 167, 160, 151, 173, 207, 194, 29),
        ((13, 1), (0, 1), (1, 2), (2, 3), (3, 4), (3, 5), (5, 6), (6, 7), (7, 8), (5, 9), (9, 10), (10, 11), (11, 12))),
}


def ship():
    """The long-distance ship of the travel screen, 72 x 95: it flies upward."""
    return flat("M28 74Q36 96 44 74z", "#ffb347", .9) + flat("M32 74Q36 88 40 74z", "#fff0a0") + solid("M14 64L4 82L24 74zM58 64L68 82L48 74z", EMBER, 1.2, 1.6) + \
        solid("M36 3C52 16 57 40 50 74H22C15 40 20 16 36 3z", "#f4ead4", 1.4, 3, 1.2, flat(box(10, 58, 52, 7), "#3f7fb5") + flat("M10 0H62V22Q36 12 10 22z", "#d9785a")) + solid(oval(36, 37, 9), "#8fd8f0", 1.4, 1.2) + flat(oval(33, 33, 3, 2), WHITE, .8)


def submarine():
    return solid("M52 18V6H70V18z", "#d99a4e", 1.3, 1.6) + limb([(60, 7), (60, -1), (70, -1)], 2.4, "#a8b0ba") + solid("M6 44C6 26 30 16 68 16C108 16 138 28 138 44C138 62 106 70 68 70C30 70 6 62 6 44z", "#f2b84a", 1.5, 4, 1.4, flat(box(0, 50, 144, 30), "#d98f3a") + line("M40 12V76M104 12V76", "#c8802f", 1.6)) + \
        "".join(solid(oval(x, 40, 8), "#6a4a52", 1.2, .8) + flat(oval(x, 40, 5.6), "#9fe4f0") + flat(oval(x - 1.8, 38, 1.8), WHITE, .9) for x in (50, 72, 94)) + solid("M8 44L-1 32V56z", "#a8683a", 1.2, 1)


def race_row(people):
    """Behind a character in the selection, 298 x 58."""
    import scenery as s
    sky, ground, thing = ((("#6fc4ee", "#d4f0f6"), "#86cf5c", s.wind_tower("#f7efdc", "#d9785a", 38, 24) + move(s.round_tree("#6fb050", "#7a5a48", 28), 34) + move(s.poplar("#5fa04c", "#7a5a48", 32), 52)),
                          (("#7ad0b4", "#e0f6d8"), "#5fa868", s.leaf_hut("#c99a62", "#9aa848", 26) + move(s.umbrella_tree("#4f9a5c", "#7a5f4a", 46), 38) + move(s.reeds("#7cc06a", 16), 62)),
                          (("#5a4684", "#e08a6a"), "#9a5a4c", s.workshop("#b5704f", "#4f3a58", 42) + move(s.chimney("#8a4f4e", 38, "#d0a8a8"), 38) + move(s.spiky("#6f9a78", 14), 58)))[people]
    inside = flat(box(0, 0, 298, 58), down(*sky)) + (s.stars(298, 24, 20, 4) if people == 2 else move(s.cloud("#ffffff", None, 30), 130, 22))
    inside += flat(ridge_line(people), light(ground, .18)) + move(thing, 88, 48) + flat(box(0, 47, 298, 12), ground) + flat(box(0, 47, 298, 1.2), light(ground, .45))
    inside += flat("M168 0H298V28H155z", "#fff6e0", .55) + flat("M174 0H298V28H161z", "#fff6e0", .75)   # name and power stand here
    return clip(box(0, 0, 298, 58, 4.8), inside)


def ridge_line(people):
    from scenery import ridge
    return ridge(298, 58, 41, ((5, 2, people), (2, 5, 1)))


def captcha_creature(step):
    """A curious bird that carries letters, 40 x 40."""
    lift = (-8, 0, 7)[step]
    wing = solid(smooth((16, 22), (4, 20 + lift), (1, 26 + lift), (9, 29 + lift * .5), (19, 28)), "#4f9ac0", 1.1, 1.2)
    return (solid(smooth((8, 32), (2, 36), (9, 37), (15, 33)), "#4f9ac0", 1, .8) + solid(smooth((10, 25), (14, 14), (24, 9), (33, 14), (34, 24), (27, 33), (16, 34)), "#6fc0e4", 1.2, 2) + solid(smooth((18, 30), (24, 23), (32, 25), (27, 32)), CREAM, 0, 0, 0)
            + solid("M33 17L39.4 20L33 23z", GOLD, 1, .6) + flat(oval(28, 17, 2.5, 3), INK) + flat(oval(27.2, 15.8, 1), WHITE) + solid("M22 10L20 3L26 8z", "#6fc0e4", 1, .6) + wing)


def item_aura(step):
    r = (13, 11, 6)[step]
    if step == 2:
        return flare_small()
    return glow(16, 16, r + 2, SKY, .7) + solid(star(16, 16, r * .72, r * .3, 4, step * 45), "#fff6c8", 1, .8) + line(oval(16, 16, r), "#bff0ff", 1.1, .8)


def flare_small():
    return glow(8, 8, 7, GOLD, .8) + flat(star(8, 8, 7, 1.6, 4), WHITE)


def mount(people, layer, second):
    """Four rows, in which it dips; it looks to the left. 50 x 40 each."""
    frames = []
    for dip in range(4):
        sway = (0, 1, 2, 1)[dip]
        if people == 0:   # a kite that carries its rider
            cloth = "#5a4a9a" if second else "#e8654a"
            d = solid(f"M2 {24 + sway}Q24 {12 - sway} 48 {22 - sway}Q38 32 24 33Q10 32 2 {24 + sway}z", cloth, 1.2, 1.8, 1, flat("M22 0L26 40H30L28 0z", GOLD)) + limb([(46, 24), (49, 31 - sway), (45, 37)], 1.2, GOLD, .8)
        elif people == 1:   # a large leaf, its rim before the rider
            leaf = "#2f9a8a" if second else "#6fbf5a"
            back = solid(f"M1 {25 - sway}Q12 12 36 14Q49 17 49 {26 + sway}Q30 30 1 {25 - sway}z", dark(leaf, .12), 1.2, 1.6)
            front = solid(f"M1 {25 - sway}Q24 30 49 {26 + sway}Q44 38 25 39Q8 38 1 {25 - sway}z", leaf, 1.2, 1.8, 1, line(f"M4 {27 - sway}Q25 38 46 {28 + sway}M16 28L12 38M26 29L26 39M36 29L40 37", light(leaf, .4), 1))
            d = back if layer == "back" else front
        else:   # a board on steam
            steel = "#7a5aa8" if second else "#d9924e"
            puffs = "".join(flat(oval(40 + i * 4, 34 + (i + dip) % 2 * 2, 3.6 - i * .6), "#eef2f6", .8) for i in range(3))
            d = puffs + solid("M2 24L8 20H44L49 26L44 32H9z", steel, 1.2, 1.8, 1, flat(box(0, 27, 50, 3), dark(steel, .3)) + "".join(flat(oval(x, 23.6, 1), "#fff0c8") for x in (13, 22, 31, 40)))
        frames.append(move(d, 0, sway * .5))
    return column(frames, 50, 40)


def dragon(front):
    """The large mount, 60 x 60 in four rows: a river dragon and its far wing."""
    frames = []
    for dip in range(4):
        s = (0, 2, 4, 2)[dip]
        if front:
            body = solid(smooth((4, 28), (14, 22), (26, 33), (40, 36), (54, 30), (58, 36), (48, 45), (30, 46), (16, 40)), "#3fa58a", 1.3, 2.4, 1.1, flat(smooth((14, 36), (30, 41), (50, 38), (40, 48), (20, 46)), "#f2e0a0"))
            head = solid(smooth((1, 26), (4, 17), (13, 14), (20, 19), (18, 28), (8, 31)), "#4fbf9c", 1.3, 1.8) + flat(oval(10, 21, 1.8, 2.3), INK) + flat(oval(9.4, 20.2, .7), WHITE) + solid("M14 15L20 5L18 17z", GOLD, 1.1, .8) + line("M2 27Q8 29 13 27", INK, 1)
            wing = solid(f"M30 36C32 {22 - s} 44 {12 - s} 56 {14 - s}Q54 {22 - s} 57 {26 - s}Q48 {26 - s * .5} 46 {33}Q38 32 34 38z", "#f0a04a", 1.2, 1.6, 1, line(f"M32 36L55 {15 - s}M33 37L56 {26 - s}", "#c8743a", 1.1))
            frames.append(limb([(52, 35), (56, 40 - s * .6), (53, 47)], 3, "#3fa58a", 1.1) + body + head + wing)
        else:
            frames.append(solid(f"M24 34C20 {20 - s} 28 {8 - s} 42 {5 - s}Q41 {14 - s} 46 {18 - s}Q36 {20 - s * .5} 36 30Q30 29 28 36z", "#c87a3a", 1.2, 1.6))
    return column(frames, 60, 60)


def make(out):
    m = "/mainImage/"
    t = m + "myTexture2d"
    out.x4(t + "btnl2", 34, 20, plate(34, 20, False, 5))
    out.x4(t + "btnlf2", 34, 20, plate(34, 20, True, 5))
    out.x4(t + "panel", 156, 42, status_block())
    out.x4(m + "panel2", 90, 15, timed_gauge())
    for name, w, h, colours, lost in ((t + "HP", 66, 10, HP, 0), (t + "hpLost", 66, 10, HP, 1), (t + "MP", 59, 6, MP, 0), (t + "mpLost", 59, 6, MP, 1), (m + "SP", 61, 10, SP, 0)):
        out.x4(name, w, h, gauge(w, h, colours, lost))
    out.x4(t + "skill", 28, 28, slot(False))
    out.x4(t + "skill2", 28, 28, slot(True))
    out.x4(t + "menu", 30, 30, round_button(30, False, pinwheel(0, 0, 8.6, 12, ink=.8)))
    for name, lit in (("chat", 0), ("chat2", 1)):
        out.x4(t + name, 34, 34, round_button(34, lit, bubble_sign(1.05)))
    for name, size, lit, sign in (("focus", 36, 0, target_sign()), ("focus2", 36, 1, target_sign()), ("firebtn0", 40, 0, crossed()), ("firebtn1", 40, 1, crossed())):
        out.x4(t + name, size, size, round_button(size, lit, sign))
    for i in range(4):
        out.x4(t + f"Pea{i}", 40, 40, bean_button(i % 2 == 1, i > 1))
    out.x4(t + "nut", 30, 30, key_cap(False))
    out.x4(t + "nutF", 30, 30, key_cap(True))
    out.x4(t + "arrow3", 13, 16, pointer())
    out.x4(t + "bantay", 14, 16, hand())
    out.x4(t + "analog1", 64, 64, stick(False))
    out.x4(t + "analog2", 24, 24, stick(True))
    out.x4(t + "stat", 7, 21, column([link_cell(c) for c in ("#5fd04a", "#ffc83d", "#f0453a")], 7, 7))
    for i, colours in ((0, ("#b6f08a", "#4fb04a")), (2, ("#4a5a66", "#5f7280"))):   # how far a download is
        for part, (left, right) in enumerate(((0, 9), (9, 9), (9, 0))):
            rim, fill = box(-left, 0, 15 + left + right, 13, 6), box(1.5 - left, 1.5, 12 + left + right, 10, 4.5)
            out.x4(t + f"lineColor{i}{part}", 15, 13, flat(rim, INK) + flat(fill, down(*colours)))
    out.x4(t + "mobHP", 9, 60, column([mark(100 - 10 * i) for i in range(10)], 9, 6))
    out.x4(t + "mobHP2", 126, 9, row([mark_sideways(10 * abs(i - 10)) for i in range(21)], 6, 9))
    for name, colours in (("tm-do", ("#ff8a7a", "#e0303f")), ("tm-vang", ("#ffe58a", "#f0a52f")), ("tm-xanh", ("#a4f08a", "#3fb04a")), ("tm-xam", None)):
        out.x4(m + name, 32, 4, small_bar(colours))
    out.x4(m + "i_pve_bar_0", 6, 90, pve_tiles())
    out.x4(m + "i_pve_bar_1", 38, 21, solid("M4 1H34L37 7L32 17Q19 23 6 17L1 7z", WOOD, 1.2, 1.6) + flat("M7 4H31L33 8L29 14.4Q19 18 9 14.4L5 8z", CREAM))
    out.x4(m + "i_vs", 18, 12, line("M2 2.4L5 9.6L8 2.4M15.6 3.4Q13 1.4 11 3.4Q10.6 5.4 13.4 6Q16.4 6.8 15.4 9Q13 10.8 10.6 8.8", INK, 3.4) + line("M2 2.4L5 9.6L8 2.4M15.6 3.4Q13 1.4 11 3.4Q10.6 5.4 13.4 6Q16.4 6.8 15.4 9Q13 10.8 10.6 8.8", GOLD, 1.6))
    out.x4(m + "i_charlife", 10, 18, column([life(False), life(True)], 10, 9))
    out.x4(m + "i_hp", 64, 8, column([gauge(64, 4, MP), gauge(64, 4, HP)], 64, 4))
    out.x4(m + "i_khung", 72, 45, compact_frame())
    out.x4(t + "imgMoney", 12, 12, coin())
    out.x4(t + "imgDiamond", 13, 13, gem("#4fc07a"))
    out.x4(m + "luongkhoa", 13, 13, gem("#f05a78"))
    out.x4(m + "thoivang", 16, 12, gold_bar())
    out.x4(m + "ticket12", 12, 12, move(ticket(), .7, .7, size=.88))
    out.x4(m + "diamond", 13, 13, gem("#4fb0f0"))
    out.x4(t + "up", 9, 9, change_arrow(True))
    out.x4(t + "down", 9, 9, change_arrow(False))
    out.x4(m + "star", 9, 9, little_star(GOLD))
    out.x4(m + "starE", 9, 9, little_star("#b9a48c"))
    out.x4(m + "star8", 9, 9, little_star("#f06ad0"))
    out.x4(m + "new", 24, 18, new_sign())
    out.x4(t + "btX", 17, 17, close_cross())
    for i, c in enumerate(("#8a7a80", "#3f7fb5", "#4f9a5a", "#b5683f")):
        out.x4(m + f"o_{i}", 9, 9, solid("M4.5 .8L8.2 2.2V5Q8 7.4 4.5 8.4Q1 7.4 .8 5V2.2z", c, .9, .7))
    out.x4(t + "flare", 34, 34, flare())
    out.x4(t + "gocnhon", 9, 8, tail())
    out.x4(t + "bong", 26, 8, shadow(26, 8))
    out.x4(m + "shadowBig", 76, 16, shadow(76, 16))
    out.x4(t + "move-1", 20, 12, footprint(0))
    out.x4(t + "move-3", 20, 12, footprint(1))
    out.x4(t + "hatdau", 12, 14, bean(6, 7, .9))
    out.x4(t + "mobCapcha", 40, 120, column([captcha_creature(i) for i in range(3)], 40, 40))
    for i, w in ((1, 32), (2, 32), (3, 16)):
        out.x4(t + f"itemaura{i}", w, w, item_aura(i - 1))
    out.x4(t + "futherShip", 72, 95, ship())
    out.x4(m + "taungam", 144, 79, move(submarine(), 139, 7, size=.93, flip=True))   # clients mirror it
    for name, people, layer, second in (("10", 0, "front", 0), ("11", 0, "front", 1), ("20", 1, "back", 0), ("21", 1, "front", 0), ("22", 1, "back", 1), ("23", 1, "front", 1), ("30", 2, "back", 0), ("31", 2, "back", 1)):
        out.x4(t + "thucuoi" + name, 50, 160, mount(people, layer, second))
    out.x4(t + "rong", 60, 240, dragon(True))
    out.x4(t + "canhrong", 60, 240, dragon(False))
    for n_, colour in (("blue", "#3f9ae8"), ("red", "#e8453f")):
        for i in range(20):
            out.x4(f"/{n_}_ticks/tick_{i}", 11, 11, badge(colour, i))
    for i in range(3):
        out.zoomed(f"/img/map{i}", 250, 220, wall_map(i))
        out.x4(f"/bg/{i}", 298, 58, race_row(i))
    for kind in ("Capsule", "Tirrel", "Zone", "NextMap", "PreMap", "MidMap"):
        for lit in (0, 1):
            out.x4(f"/mainimage/btn{kind}{'F' if lit else ''}", 32, 32, assist(kind, lit))
    signs = {"btnMusicBack": solid("M6 -6V6L-2 0zM-2 -6V6L-9 0z", CREAM, 1.1, 1), "btnMusicNext": solid("M-6 -6V6L2 0zM2 -6V6L9 0z", CREAM, 1.1, 1), "btnMusicPlay": solid(box(-6, -6, 4, 12, 1), CREAM, 1.1, 1) + solid(box(2, -6, 4, 12, 1), CREAM, 1.1, 1)}
    for name, sign in signs.items():
        for lit in (0, 1):
            out.x4(m + name + ("F" if lit else ""), 32, 32, round_button(32, lit, sign, PLUM))
    for lit in (0, 1):
        out.x4(m + "btnNut" + ("F" if lit else ""), 32, 32, round_button(32, lit, ""))
        out.x4(m + "imgModFuc" + ("F" if lit else ""), 32, 32, round_button(32, lit, solid(oval(-4.4, 0, 5), SKY, 1.1, 1) + solid(oval(4.4, 0, 5), EMBER, 1.1, 1)))
    out.x4("/redeye", 14, 20, column([flat(oval(4, 5, 2, 1.6), "#ff3a3a") + flat(oval(10, 5, 2, 1.6), "#ff3a3a"), glow(4, 5, 4, "#ff5a3a") + glow(10, 5, 4, "#ff5a3a") + flat(oval(4, 5, 2, 1.6), "#ffd0a0") + flat(oval(10, 5, 2, 1.6), "#ffd0a0")], 14, 10))
