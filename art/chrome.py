"""Buttons, frames, fields and the logo: cream paper on dark wood, green where something is chosen."""
from kit import *

CREAM = "#fff0d2"
AMBER = "#f2b25c"
GREEN = "#c9efa6"
GREEN_DARK = "#7cc267"


def plate(w, h, chosen, radius=6, x=0, y=0):
    """The face of every button: paper in a wooden rim with a darker lip below."""
    top, bottom, rim = (("#ecffd2", GREEN_DARK, MOSS) if chosen else (CREAM, AMBER, WOOD))
    inner = box(x + 2, y + 2, w - 4, h - 5.5, radius - 1.6)
    return (flat(box(x + 0.4, y + 0.4, w - 0.8, h - 0.8, radius), INK)
            + flat(box(x + 1.2, y + 1.2, w - 2.4, h - 2.4, radius - 0.8), rim)
            + flat(box(x + 1.2, y + 1.2, w - 2.4, h - 4.2, radius - 0.8), light(rim, 0.3))
            + flat(inner, down(top, bottom))
            + clip(inner, flat(box(x + 2, y + 2, w - 4, 1.1), WHITE, 0.75)
                   + flat(box(x + 2, y + h * 0.5, w - 4, h), mix(top, bottom, 0.75), 0.5)))


def slices(out, name, chosen):
    whole = plate(40, 24, chosen)
    for part, x in (("left", 0), ("mid", 15), ("right", 30)):
        out.x4(f"/mainImage/{name}{part}", 10, 24, move(whole, -x))


def pinwheel(cx, cy, r, turn=0, colours=(EMBER, GOLD, TEAL, SKY), ink=0.9):
    """The sign of the game: four sails in the wind."""
    sail = f"M0 0C{n(r * .1)} {n(-r * .55)} {n(r * .35)} {n(-r)} {n(r * .95)} {n(-r * .8)}C{n(r * .8)} {n(-r * .3)} " \
           f"{n(r * .5)} {n(-r * .02)} 0 0z"
    sails = "".join(f'<g transform="rotate({n(turn + 90 * i)})">{flat(sail, c)}'
                    f'{flat(f"M0 0C{n(r*.1)} {n(-r*.55)} {n(r*.35)} {n(-r)} {n(r*.95)} {n(-r*.8)}C{n(r*.5)} {n(-r*.7)} {n(r*.25)} {n(-r*.4)} 0 0z", light(c, 0.45))}'
                    f'{line(sail, INK, ink)}</g>' for i, c in enumerate(colours))
    return f'<g transform="translate({n(cx)} {n(cy)})">{sails}{solid(oval(0, 0, r * .17), CREAM, ink * .8, 0.3, 0)}</g>'


def round_corner():
    """Upper left corner of the orange box."""
    d = "M8 0H17V17H0V8A8 8 0 0 1 8 0z"
    return (flat(d, "#ce5e0c") + flat("M8.6 2H17V17H2V8.6A6.6 6.6 0 0 1 8.6 2z", "#dac9b4")
            + solid(oval(7.4, 7.4, 2.5), GOLD, 0.8, 0.7, 0.4))


def tile_frame(rim, paper, shade):
    """Eight tiles below one another: three of the top edge, the sides, three of the bottom edge."""
    whole = (flat(box(0.3, 0.3, 39.4, 39.4, 6.5), INK) + flat(box(1.4, 1.4, 37.2, 37.2, 5.4), rim)
             + flat(box(1.4, 1.4, 37.2, 35.8, 5.4), light(rim, 0.35)) + flat(box(3.2, 3.2, 33.6, 33.6, 3.6), shade)
             + flat(box(4.2, 4.2, 31.6, 31.6, 2.8), paper))
    rivets = "".join(flat(oval(x, y, .9), INK, 0.55) + flat(oval(x - .2, y - .2, .5), CREAM)
                     for x in (3.6, 36.4) for y in (3.6, 36.2))   # on the rim, where no caption reaches
    places = [(0, 0), (15, 0), (30, 0), (0, 15), (30, 15), (0, 30), (15, 30), (30, 30)]
    return column([move(whole + rivets, -x, -y) for x, y in places], 10, 10)


def scroll_corner(flip_x, flip_y):
    """Corner of the message box: a wooden bracket with a brass knob, 22 x 16."""
    bracket = ("M1 15.2C.2 9 .6 4.5 3 2.6C5.4.6 11 .4 21 1.1V4.6C15 4.3 11 4.4 8.6 6C6.2 7.6 5.4 10.4 5 15.2z")
    drawing = flat("M5 5H22V12H16V16H5z", "#f0e6c3") + solid(bracket, WOOD, 0.9, 1, 0.6) + solid(oval(5.4, 5, 3.1), GOLD, 0.9, 0.8, 0.5)
    x, y = (22 if flip_x else 0), (16 if flip_y else 0)
    return f'<g transform="translate({x} {y}) scale({-1 if flip_x else 1} {-1 if flip_y else 1})">{drawing}</g>'


def scroll_middle(up):
    """Middle piece on the upper or lower edge of the message box, 74 x 11."""
    bar = "M1 .7H73V5.6C60 5.2 52 6 47 8.4C42 10.8 32 10.8 27 8.4C22 6 14 5.2 1 5.6z"
    drawing = solid(bar, WOOD, 0.9, 0.9, 0.5) + pinwheel(37, 5.4, 4.2, 12, ink=0.5)
    return drawing if up else f'<g transform="translate(0 11) scale(1 -1)">{drawing}</g>'


def field(focused):
    """Text field of three tiles, 29 x 27 each."""
    rim = MOSS if focused else WOOD
    # Edges lie on whole half pixels: the tiles overlap, and a soft edge would show twice.
    whole = (flat(box(0.5, 1, 99, 25, 6), INK) + flat(box(1.5, 2, 97, 23, 5.2), light(rim, 0.2))
             + flat(box(3, 3.5, 94, 20, 4), "#fffbea" if focused else "#fbeccb")
             + flat(box(4, 3.5, 92, 1.5, .8), mix("#fbeccb", dark("#fbeccb", 0.25), 0.5)))
    return "".join(f'<svg x="0" y="{27 * i}" width="29" height="27">{move(whole, -x)}</svg>'
                   for i, x in enumerate((0, 30, 71)))


def check(ticked, enabled):
    rim, face = (WOOD, "#fff6e0") if enabled else ("#8d8378", "#d8d0c4")
    mark = line("M5.2 9.2L8.6 13L15.4 3.6", INK, 4.2) + line("M5.2 9.2L8.6 13L15.4 3.6", LEAF if enabled else "#a8b09c", 2.4)
    return solid(box(2.5, 2.5, 14, 13.5, 3), rim, 1, 0.8) + flat(box(4.6, 4.6, 9.8, 9.3, 1.6), face) + (mark if ticked else "")


def menu_tile(chosen):
    top, bottom, rim = ("#ecffd2", "#97d47c", MOSS) if chosen else (CREAM, "#f4c37a", WOOD)
    return (flat(box(.7, .7, 57.6, 58, 9), INK) + flat(box(1.7, 1.7, 55.6, 56, 8), rim)
            + flat(box(1.7, 1.7, 55.6, 53.6, 8), light(rim, 0.3)) + flat(box(4, 4, 51, 49, 6), down(top, bottom))
            + flat(box(7, 5, 45, 1.3, .6), WHITE, .8)
            + "".join(flat(oval(x, y, 1.1), dark(rim, .3)) + flat(oval(x - .2, y - .3, .6), light(rim, .7))
                      for x in (4.9, 54.1) for y in (4.9, 52.1)))   # on the rim, where no caption reaches


LETTERS = {   # on a grid ten units high; holes run the other way round
    "V": (10.4, "M0 0H3.3L5.2 6L7.1 0H10.4L6.9 10H3.5z"),
    "A": (10.4, "M3.5 0H6.9L10.4 10H7.2L6.6 8H3.8L3.2 10H0zM5.2 3.2L4.5 5.7H5.9z"),
    "N": (9.2, "M0 0H2.9L6.3 5V0H9.2V10H6.4L2.9 4.9V10H0z"),
    "T": (8.8, "M0 0H8.8V2.8H5.9V10H2.9V2.8H0z"),
    "R": (9, "M0 0H5.2C8 0 8.7 1.7 8.7 3.3C8.7 4.9 7.9 5.9 6.7 6.3L9 10H5.7L3.8 6.7H2.9V10H0zM2.9 2.4V4.4H4.8C5.9 4.4 5.9 2.4 4.8 2.4z"),
}


def word(size, gap, colours, ink, bend=0.0, halo=None):
    """VANTARO, with the pinwheel as its last letter; returns the drawing and its width."""
    x, rims, bodies, letters = 0, [], [], "VANTAR"
    top, bottom = colours
    for i, letter in enumerate(letters):
        width, d = LETTERS[letter]
        away = i - 3
        place = (f'<g transform="translate({n(x)} {n(bend * away * away)}) rotate({n(away * bend * 5)}) '
                 f'scale({n(size)})">')
        rims.append((place, d))
        bodies.append(place + f'<g transform="translate(0 .55)">{flat(d, dark(bottom, .45))}</g>'
                      + line(d, dark(bottom, .5), ink * .5 / size) + flat(d, down(top, bottom))
                      + clip(d, flat("M-1 -1H12V3.6C8 5.4 4 2.4 -1 4.6z", WHITE, .38)) + "</g>")
        x += (width + gap) * size
    r = 5.6 * size
    cx, cy = x + r * .98, 5 * size + bend * 9
    out = ""
    for colour, thick in ((halo, ink * 2.2 + 3.8), (INK, ink * 2.2)):
        if colour:   # all letters stand on one common rim
            out += "".join(place + line(d, colour, thick / size) + "</g>" for place, d in rims)
            out += flat(oval(cx, cy, r + thick / 2 - ink * .2), colour)
    wheel = (flat(oval(cx, cy, r), down("#fff4c9", "#f4b64c")) + flat(oval(cx, cy, r * .8), dark("#2b6f8f", .1))
             + pinwheel(cx, cy, r * .86, 14, ink=ink * .45))
    return out + "".join(bodies) + wheel, x + 2 * r


def logo():
    """The name, carried by a gust that leaves its pinwheel; 190 x 70."""
    text, width = word(2.2, 1.15, ("#fff3a8", "#f7902f"), 2.2, 0.2, "#fff8e4")
    gust = "M176 40C170 56 142 62 112 58C84 54 62 52 40 57C28 60 17 58 15 51C22 54 30 52 40 49C64 43 88 46 114 50C140 53 158 48 164 38z"
    curl = "M40 57C30 63 20 65 12 61M62 55C84 53 96 62 124 64C136 65 146 63 153 59"
    return (line(gust, "#fff8e4", 6.6) + line(curl, "#fff8e4", 4.6) + line(curl, INK, 3.2) + line(curl, SKY, 1.5)
            + solid(gust, TEAL, 1.6, 2.2, 1.2) + line("M30 54C58 47 88 50 112 54C136 57 154 53 164 47", light(TEAL, .6), 1.3)
            + move(text, (190 - width) / 2, 14))


def badge():
    """The small sign on top of the world screen, 62 x 20."""
    text, width = word(.72, 1.1, ("#fff3a8", "#f7902f"), .8)
    return (flat(box(.5, 1, 61, 18, 9), INK, .82) + line(box(1.3, 1.8, 59.4, 16.4, 8.2), GOLD, .7, .8)
            + move(text, (62 - width) / 2, 6))


def make(out):
    slices(out, "btn0", False)
    slices(out, "btn1", True)
    out.x4("/mainImage/myTexture2dbtnl", 70, 24, plate(70, 24, False))
    out.x4("/mainImage/myTexture2dbtnlf", 70, 24, plate(70, 24, True))
    out.x4("/mainImage/myTexture2df", 16, 144, column([pinwheel(8, 8, 7.4, 10 * i, ink=0.8) for i in range(9)], 16, 16))
    out.x4("/mainImage/myTexture2der", 12, 12, solid(oval(6, 6, 5), EMBER, 0.9, 0.9, 0.5)
           + line("M4.1 4.1L7.9 7.9M7.9 4.1L4.1 7.9", WHITE, 1.5))
    for i in (0, 1, 2):
        out.x4(f"/mainImage/myTexture2dbd{i}", 16, 16, round_corner())
    out.x4("/mainImage/myTexture2dbd3", 7, 6, flat("M0 6.1V5.6A5.6 5.6 0 0 1 5.6 0H7.1V1H5.8A4.8 4.8 0 0 0 1 5.8V6.1z", "#000000"))
    out.x4("/mainImage/myTexture2dimgPopup", 10, 80, tile_frame(WOOD, "#ffe5c7", PAPER_DARK))
    out.x4("/mainImage/myTexture2dimgPopup2", 10, 80, tile_frame(MOSS, "#b7e8b0", "#8fcf86"))
    for i, (fx, fy) in enumerate(((0, 0), (0, 1), (1, 0), (1, 1)), 1):
        out.x4(f"/mainImage/myTexture2dgoc{i}", 22, 16, scroll_corner(fx, fy))
    out.x4("/mainImage/myTexture2dgoc5", 74, 11, scroll_middle(True))
    out.x4("/mainImage/myTexture2dgoc6", 74, 11, scroll_middle(False))
    out.x4("/mainImage/myTexture2dcheck", 20, 72, column([check(False, False), check(False, True), check(True, False),
                                                          check(True, True)], 20, 18))
    out.x4("/mainImage/myTexture2dbtMenu1", 59, 60, menu_tile(False))
    out.x4("/mainImage/myTexture2dbtMenu2", 59, 60, menu_tile(True))
    out.x4("/mainImage/myTexture2dtf", 29, 162, field(False) + f'<g transform="translate(0 81)">{field(True)}</g>')
    out.root("/logo/logo", 190, 70, logo())
    out.root("/logo/0", 62, 20, badge())
