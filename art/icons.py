"""Small pictures by number: items, skills, portraits, trees, and the short sequences that show a hit or a spell."""
import figures
from decorations import DECORATIONS
from hud import bean, coin, gem, gold_bar, plate
from kit import *
from scenery import gear

SIZE = 22   # of an icon


def sticker(svg):
    """A drawing of 22 x 22 with a light rim around its ink, so that it stands out from any ground."""
    sharp = '<feFuncA type="linear" slope="%s" intercept="%s"/>'
    rim = ('<filter id="rim" filterUnits="userSpaceOnUse" x="-2" y="-2" width="26" height="26" color-interpolation-filters="sRGB">'
           f'<feComponentTransfer in="SourceAlpha">{sharp % (8, -5)}</feComponentTransfer><feGaussianBlur stdDeviation=".75"/><feComponentTransfer result="wide">{sharp % (9, -1)}</feComponentTransfer>'
           '<feFlood flood-color="#fff0d2"/><feComposite in2="wide" operator="in" result="rim"/><feMerge><feMergeNode in="rim"/><feMergeNode in="SourceGraphic"/></feMerge></filter>')
    return f'{rim}<g filter="url(#rim)">{move(svg, 1, 1, size=20 / 22)}</g>'


def glint(svg):
    """Marks what is rare."""
    return svg + flat(star(4.4, 4.4, 3.8, 1.1, 4), WHITE) + flat(star(7.6, 8, 1.8, .6, 4), WHITE)


def shirt(colour, trim, extra="", cut=""):
    d = {"jacket": "M7 3.4Q11 6.4 15 3.4L20.4 7L18.4 11.4L16.4 10.4L17 16H5L5.6 10.4L3.6 11.4L1.6 7z", "poncho": "M7 3.4Q11 6.4 15 3.4L21.4 14.4L16 16.4L11 20.4L6 16.4L.6 14.4z"}.get(
        cut, "M7 3.4Q11 6.4 15 3.4L20.4 7L18.4 11.4L16.4 10.4L17.4 19.4H4.6L5.6 10.4L3.6 11.4L1.6 7z")
    out = solid(d, colour, 1.1, 1.5, .8, extra) + line("M7 3.4Q11 7.6 15 3.4", INK, 2.6) + line("M7 3.4Q11 7.6 15 3.4", trim, 1.3)
    if cut == "hood":
        out += solid("M5 6.6Q4 .6 11 .6Q18 .6 17 6.6Q14.6 9.6 11 9.6Q7.4 9.6 5 6.6z", colour, 1.1, 1.1) + flat("M7.4 6.4Q7 3.2 11 3.2Q15 3.2 14.6 6.4Q11 8.6 7.4 6.4z", dark(colour, .5)) + line("M9 9.6V13M13 9.6V13", trim, 1)
    if cut == "collar":
        out += "".join(solid(f"M11 4.6Q{11 + a * .7} {4.6 + b * .2} {11 + a} {4.6 + b}Q{11 + a * .2} {5 + b * .9} 11 4.6z", c, .9, .6) for a, b, c in ((-7, 4, "#8fd06a"), (7, 4, "#8fd06a"), (-2.6, 6, "#b4e08a"), (2.6, 6, "#b4e08a")))
    if cut == "jacket":
        out += line("M11 6V16", INK, 1.2) + solid(box(4.4, 13.6, 13.2, 3, 1), trim, 1, .5) + solid(box(9.2, 13, 3.6, 4, .8), GOLD, .9, .3)
    if cut == "plates":
        out += "".join(solid(smooth((x - 4, 9), (x - 3, 4.4), (x + 2, 4), (x + 4, 8), (x, 10.6)), light(colour, .25), 1, 1) + flat(oval(x, 7, .9), GOLD) for x in (4.8, 17.2))
    return out


def trousers(colour, extra=""):
    return solid("M4.6 3H17.4L18.6 19.4H12.4L11 9.6L9.6 19.4H3.4z", colour, 1.1, 1.5, .8, extra) + flat(box(4.6, 3.4, 12.8, 2.2), dark(colour, .35)) + flat(box(9.8, 3, 2.6, 3, .6), GOLD)


def skirt(colour):
    return solid("M5 4H17L20 17Q11 21.4 2 17z", colour, 1.1, 1.5, .8, "".join(line(f"M{11 + a * .5} 4L{11 + a} 20", dark(colour, .25), .9) for a in (-6, -2, 2, 6))) + line("M5 4.6H17", INK, 3) + line("M5 4.6H17", EMBER, 1.4)


def glove(colour, cuff, long=False):
    if long:
        return move(glove(colour, cuff), 2.4, -.4, size=.8) + solid("M6 13.4H16.4L18.6 20.4H3.6z", cuff, 1.1, 1.2, .8, line("M5 17.6H18", GOLD, 1.2)) + line("M9 13.6L8 20M13.4 13.6L14.4 20", dark(cuff, .3), .9)
    return solid("M6 19V11Q3 9 3.6 6.4Q5 5 7 7.4V3.6Q8.4 2 9.6 3.6V2.6Q11 1.2 12.4 2.8V3.6Q14 2.4 15.2 4V5.4Q17 4.6 17.6 6.4Q18.4 11 16 14V19z", colour, 1.1, 1.4) + solid(box(5, 15.6, 12, 4.6, 1.4), cuff, 1, .8)


def boot(colour, sole, turned=False):
    if turned:
        return boot(colour, sole) + solid("M4 2.2H15L14 7.6H5z", light(colour, .4), 1.1, .9) + solid(box(6, 10.4, 7.6, 2.6, .6), sole, .9, .4) + solid(box(8.6, 9.8, 3.4, 3.8, .8), GOLD, .9, .3)
    return solid("M6 2.6H13V11Q19 12 19.6 15.6V18H6z", colour, 1.1, 1.4) + solid(box(5, 17, 15.4, 2.8, 1), sole, 1, .5) + line("M6 5.4H13", light(colour, .4), 1.3)


def compass(rim, winged=False):
    if winged:
        return "".join(solid(f"M{11 + a * 5} 9Q{11 + a * 8} 3 {11 + a * 10.4} 4.4Q{11 + a * 10.8} 8 {11 + a * 9.4} 9.6Q{11 + a * 10} 12 {11 + a * 7} 14z", CREAM, 1, .9) for a in (-1, 1)) + move(compass(rim), 2.6, 3.6, size=.76) + solid(star(11, 4.2, 3.8, 1.6), GOLD, .9, .4)
    return solid(oval(11, 12, 8.4), rim, 1.2, 1.5) + flat(oval(11, 12, 5.8), CREAM) + line(oval(11, 12, 5.8), INK, .8) + solid("M11 7L12.8 12H9.2z", EMBER, .7, .3) + solid("M11 17L12.8 12H9.2z", SKY, .7, .3) + solid(oval(11, 2.8, 1.9), GOLD, .9, .4)


CREAM = "#fff0d2"


def meat():
    return limb([(13, 13), (18.4, 18.4)], 2.4, BONE) + solid(oval(19, 17.4, 1.7), BONE, .9, .3) + solid(oval(17.4, 19.2, 1.7), BONE, .9, .3) + solid(smooth((3, 8), (6, 3), (12, 3), (16, 8), (15, 14), (9, 15), (4, 13)), "#c8743a", 1.2, 1.8, 1, flat(oval(8, 7, 2.4, 1.5), "#f0b070"))


def tomato():
    return solid(smooth((3, 13), (4, 7.4), (9, 6), (13, 6), (18, 7.4), (19, 13), (15, 18.6), (7, 18.6)), "#f0503c", 1.2, 1.8) + flat(oval(7.4, 10, 2, 1.4), WHITE, .6) + solid(star(11, 6.4, 4.6, 1.8), LEAF, .9, .5)


def carrot():
    return solid("M6 7.6Q10 4.6 13.4 8.4Q11 16 3 20Q2.4 12 6 7.6z", "#f5963a", 1.2, 1.4, .8, line("M6 11l3 1.4M5 14.6l2 1", dark("#f5963a", .3), 1)) + "".join(solid(f"M10 7Q{10 + a} {3 + b} {12 + a} {1 + b}Q{14 + a * .6} {5 + b} 12 8z", LEAF, .9, .5) for a, b in ((-2, 0), (2, 1), (6, 4)))


def book(cover, sign):
    return solid("M4 3.4H16Q18.4 3.4 18.4 5.6V19.4H6Q4 19.4 4 17.4z", cover, 1.2, 1.5) + flat("M6 16.6H18V18.8H6Q4.9 17.7 6 16.6z", CREAM) + line("M6 16.6H18.2", INK, .8) + f'<g transform="translate(11.4 10)">{sign}</g>'


def whistle():
    """It calls whatever one rides."""
    cord = line("M5 6Q1 12 6 19", INK, 2.6) + line("M5 6Q1 12 6 19", EMBER, 1.2)
    return cord + solid("M3 4.6H18.4Q20.4 4.6 20.4 7V9H15.6A6 6 0 1 1 5.6 9.4Q3 9 3 7z", GOLD, 1.2, 1.5) + solid(oval(10.6, 12.6, 2.6), "#7a4a30", .9, .4) + flat(box(13.6, 4.6, 2, 3.6), INK)


def sunbeam():
    return solid(oval(4.8, 10, 3.6), GOLD, .9, .7) + solid("M8 7.6L15.6 5.4V14.6L8 12.4z", "#fff2a0", .9, .4)


def seed_swarm():
    return "".join(f'<g transform="translate({x} {y}) rotate({a})">{solid("M-4 0Q0 -3 4 0Q0 3 -4 0z", c, .9, .5)}</g>' for x, y, a, c in ((6, 6, -24, "#b8e86a"), (13.4, 8, -8, "#f7b2c8"), (7, 13.6, 14, "#8fe07a")))


def steam_ball():
    return solid(oval(10, 10, 6), "#ffb060", 1, 1) + line("M6 9Q10 12.6 14 9M7 13Q10 15 13 13", "#fff0d2", 1.3) + flat(oval(7.8, 7, 1.7, 1.2), WHITE, .85)


def sweet():
    """A lotus sweet in its paper, 34 x 26."""
    paper = solid("M8 13L1 5.4Q3.4 10 1.6 13Q3.4 16 1 20.6zM26 13L33 5.4Q30.6 10 32.4 13Q30.6 16 33 20.6z", "#f7c8d8", 1.1, 1)
    return paper + solid(oval(17, 13, 10.4, 9.6), "#f48ab0", 1.2, 2, 1, line("M10 4Q20 12 11 22M17 2Q27 12 19 24", "#fff0f6", 2.4))


def letter():
    return solid(box(2, 5, 18, 13, 1.6), "#fff3dc", 1.2, 1.3) + line("M2.6 5.8L11 12.6L19.4 5.8", INK, 1.1) + solid(oval(11, 12.4, 3), EMBER, 1, .7)


def capsule(a, b, shine=False):
    return (glow(11, 11, 11, GOLD, .7) if shine else "") + f'<g transform="rotate(-40 11 11)">{solid(box(2, 6.6, 18, 8.8, 4.4), a, 1.2, 1.4, .9, flat(box(2, 6, 9, 10), b))}{line("M11 6.6V15.4", INK, 1)}</g>'


def backpack():
    return solid(smooth((4, 19), (3.6, 9), (7, 4), (15, 4), (18.4, 9), (18, 19)), "#d0a060", 1.2, 1.6, .9, line("M4 10H18M4 14H18M8 4V19M14 4V19", dark("#d0a060", .22), .9)) + solid("M5 8.4Q11 12.4 17 8.4L16 4.4Q11 2.4 6 4.4z", "#b5793f", 1, .8) + solid(box(9.4, 9, 3.2, 3.4, .8), GOLD, .9, .4)


def seed():
    return glow(11, 12, 10, "#c8f08a", .7) + solid(smooth((6, 14), (8, 7), (13, 5), (16.4, 10), (14.6, 17), (9, 18.6)), "#8a5a7a", 1.2, 1.6, .9, line("M9 8Q13 12 11 18", "#d8a0d0", 1.2)) + solid("M12.6 5.4Q12 1.6 16.4 1Q17 4.8 12.6 5.4z", LEAF, .9, .5)


def spiral():
    return solid(smooth((3, 15), (5, 6), (12, 3), (18, 8), (18.6, 14), (12, 18.6)), "#f0a88a", 1.2, 1.6) + line("M12 11C14 9 16 12 13.4 14C9 16 6 12 8 8.6C10 6 15 6 16.6 10", dark("#f0a88a", .35), 1.4)


def whetstone():
    return solid("M3 12L10 6H19L13 12z", "#b8c0c8", 1.2, 0, 0) + solid("M3 12H13V17H3z", "#98a2ac", 1.2, 1) + solid("M13 12L19 6V11L13 17z", "#7f8a96", 1.2, 0, 0) + solid(star(16, 5, 3.4, 1.3, 4), "#fff6c8", .8, 0, 0)


def earrings():
    return "".join(line(f"M{x} 3V8", INK, 2.4) + line(f"M{x} 3V8", GOLD, 1.2) + solid(oval(x, 12.6, 4.4), c, 1.1, 1.2) + flat(oval(x - 1.3, 11, 1.3), WHITE, .8) for x, c in ((6.4, SKY), (15.6, ROSE)))


def hat():
    return solid("M1.4 15Q6 7 11 3Q16 7 20.6 15Q11 18.6 1.4 15z", "#d8b45e", 1.2, 1.6, .9, "".join(line(f"M11 3L{x} 18", dark("#d8b45e", .2), .8) for x in (3, 7, 11, 15, 19)))


def coins():
    return coin(7, 14, 5.4) + coin(15, 14.6, 5.4) + coin(11, 8, 5.8)


def big(svg, size, about=6.5):
    return move(svg, 11 - about * size, 11 - about * size, size=size)


ITEMS = [
    shirt("#5d97c6", EMBER), shirt("#6fbf5a", GOLD, line("M11 4V20M4 12L11 16M18 12L11 16", "#a8e08a", 1), "collar"), shirt("#b5703f", "#5d3a2e", line("M7 8V19M15 8V19", dark("#b5703f", .3), 1.2), "jacket"),
    glint(shirt("#6a4a9a", GOLD, flat(star(11, 15, 3.4, 1.5, 4), "#d8c8f4"), "hood")), shirt("#2f9a8a", CREAM, "".join(line(f"M4 {y}H18", "#6fd0c0", 1) for y in (9, 12, 15, 18)), "poncho"), glint(shirt("#9aa6b4", "#c98a52", "".join(flat(oval(x, y, .9), GOLD) for x in (7.4, 14.6) for y in (12, 16)), "plates")),
    trousers("#8a6a4f"), skirt("#e0c070"), trousers("#55607a", flat(box(3, 10, 4, 4, .6) + box(15, 10, 4, 4, .6), "#78849e")),
    trousers("#5a4a7a", line("M5 15H9M13 15H17", "#a08ac8", 1.4)), skirt("#2f9a8a"), trousers("#7a3f4a", line("M4 12H9M13 12H18", "#e0a050", 1.6)),
    glove("#e8d0a8", "#5d97c6"), glove("#a8623f", "#7a3f4a", True), boot("#e0c070", "#a8803f"), boot("#4f8fb0", "#2f4a5f", True), compass("#b5793f"), glint(compass("#f0b04a", True)),
    big(bean(0, 0, 1), 1.45, 0), big(bean(0, 0, 1, "#f2c03a"), 1.45, 0) + solid(star(16.6, 5, 4, 1.5, 4), "#fff6c8", .8, 0, 0), meat(), tomato(), carrot(),
    book("#4f6fb5", solid(star(0, 0, 4.4, 1.9, 4), GOLD, .9, .5)), whetstone(), spiral(), solid(gear(11, 11, 9.4, 9, .3, 10), "#b5793f", 1.2, 1.5), seed(), coins(),
    big(gem("#4fc07a"), 1.55), big(gem("#f05a78"), 1.55), hat(), backpack(), letter(), capsule(CREAM, EMBER), glint(capsule("#bfe8ff", PLUM, True)), glint(earrings()), big(gold_bar(), 1.35, 7),
    whistle(), *(glint(book(cover, move(sign, -6, -6, size=.6))) for cover, sign in (("#3f6fc0", sunbeam()), ("#2f8f7a", seed_swarm()), ("#b5603a", steam_ball()))),
]


def skill(colour, sign):
    """A round seal, 20 x 20, that fits into the slots."""
    return flat(oval(10, 10, 9.6), INK) + flat(oval(10, 10, 8.6), down(light(colour, .3), dark(colour, .12))) + flat(oval(10, 5.4, 5.4, 2.4), WHITE, .28) + sign


def streaks(colour, *paths):
    return "".join(line(p, INK, 3) for p in paths) + "".join(line(p, colour, 1.5) for p in paths)


WIND, WATER, FIRE = "#4f9ad8", "#3fa88a", "#d8703f"
SKILLS = {
    1100: skill(WIND, limb([(4.6, 15.4), (14, 6)], 1.8, "#c98a4a", .9) + solid(oval(14.6, 5.4, 2.5), "#bff0ff", .9, .5)),
    1101: skill(WIND, streaks("#e8fbff", "M4 7q3 -3 6 0t6 0", "M4 11q3 -3 6 0t6 0", "M5.4 15q2.4 -3 4.8 0t5 0")),
    1106: skill(WIND, glow(10, 10, 8, "#fff2a0") + solid("M7 6H13L14.6 13H5.4z", "#ffe08a", 1, .7) + solid(box(6.4, 4, 7.2, 2.4, .8), "#b5793f", .9, .4) + line("M4 3l-1.4-1.4M16 3l1.4-1.4", "#fff6c8", 1.2)),
    1109: skill(WIND, solid(smooth((4, 15), (6, 8), (12, 4), (16.4, 7), (13, 9), (15.6, 13), (10, 12), (8, 16)), "#e8654a", 1, 1)),
    1110: skill(WIND, glow(10, 10, 8, "#fff2a0") + solid(oval(10, 10, 4.6), GOLD, 1, 1) + "".join(line(f"M{n(a)} {n(b)}L{n(10 + (a - 10) * 1.35)} {n(10 + (b - 10) * 1.35)}", "#fff6c8", 1.3) for a, b in ring(10, 10, 6, 8))),
    1120: skill(WIND, streaks("#e8fbff", "M3.4 6H9M2.8 10H7M3.4 14H9") + solid("M9 4L16.4 10L9 16L11 10z", "#bff0ff", 1, .8)),
    1122: skill(WIND, solid("M12.6 3.6A7 7 0 1 0 16.4 13A6 6 0 0 1 12.6 3.6z", "#fff0b0", 1, .9) + line("M12 6.6H15.4L12 10H15.4", INK, 2.4) + line("M12 6.6H15.4L12 10H15.4", WHITE, 1.1)),
    1125: skill(WIND, sunbeam()), 1126: skill(WATER, seed_swarm()), 1127: skill(FIRE, steam_ball()),
    1102: skill(WATER, streaks("#f0dc8a", "M4 15Q9 13 8 8T15.6 4.4") + solid(oval(15.6, 5, 2), "#a8683a", .9, .4)),
    1103: skill(WATER, solid("M10 3.4Q16 10 15 13.4A5 5 0 0 1 5 13.4Q4 10 10 3.4z", "#7ad0f4", 1, 1.1) + flat(oval(8, 12, 1.3, 2), WHITE, .8)),
    1107: skill(WATER, solid(smooth((4.4, 9.6), (6, 5.6), (10, 4), (14, 5.4), (15.8, 9.4), (10, 10.4)), CREAM, 1, .9) + streaks("#bff0ff", "M6.4 12.4l-1 3M10 12.6l-1 3.4M13.6 12.4l-1 3")),
    1111: skill(WATER, streaks("#d8ff9a", "M4 10H16.4") + solid("M4 10C5 5 10 4 12 5C11 9 8 11 4 10zM4 10C5 15 10 16 12 15C11 11 8 9 4 10z", "#8fe07a", 1, .7)),
    1112: skill(WATER, solid(smooth((4, 14), (5, 8), (10, 6.4), (15, 8), (16, 14), (10, 16)), "#7ccf5a", 1, 1) + solid(oval(6.8, 6.6, 2.5), WHITE, .9, .4) + solid(oval(13.2, 6.6, 2.5), WHITE, .9, .4) + flat(oval(7.2, 6.8, 1), INK) + flat(oval(13.6, 6.8, 1), INK) + line("M7 12.4q3 2 6 0", INK, 1)),
    1117: skill(WATER, "".join(move(line("M-4 0H4", INK, 2.6) + line("M-4 0H4", "#4fe0d0", 1.2) + flat(oval(-.4, -2.4, 1.2, 2.6) + oval(1.8, -2.4, 1.2, 2.6), "#e8fbff", .9), x, y, t) for x, y, t in ((7, 7, -20), (13, 10, 10), (7.6, 14.4, -8)))),
    1118: skill(WATER, solid("M4.4 10L2 7V13zM15.6 10L18 7V13z", "#f7b2c8", .9, .5) + solid(oval(10, 10, 5.4), "#f48ab0", 1, 1) + line("M7 7Q11 10 8 13.4M11 5.4Q14.6 9 12 14", "#fff0f6", 1.4)),
    1104: skill(FIRE, f'<g transform="rotate(-45 10 10)">{limb([(4, 10), (12, 10)], 2, "#c8d2d8", .9)}{solid("M11 7.6L14.4 6L17 7.4L14.6 9V11L17 12.6L14.4 14L11 12.4z", "#dfe6ee", .9, .5)}</g>'),
    1105: skill(FIRE, solid(oval(12.4, 10, 4.4), "#f4f6f8", 1, 1) + "".join(flat(oval(x, y, r), "#eef0f4", .85) for x, y, r in ((6.4, 8, 2.4), (5.4, 12, 2), (3.4, 10, 1.4)))),
    1108: skill(FIRE, solid("M10 2.8C15 7.4 16.6 11 14.4 14.4A5 5 0 0 1 5.6 14.4C4 11 6.4 9.4 7 6.6C8.4 7.6 9 8.6 9.4 10C11 7.6 10.6 5 10 2.8z", "#ffb347", 1, 1) + flat("M10 10.4C12.4 12.4 12 15 10 16C7.8 15 8 12.4 10 10.4z", "#fff0a0")),
    1113: skill(FIRE, solid(box(5, 4.4, 10, 7.4, 2), "#a8b4c0", 1, 1) + flat(oval(8, 8, 1.3), "#8ff0ff") + flat(oval(12, 8, 1.3), "#8ff0ff") + solid(box(6.4, 12.4, 7.2, 4, 1), "#8a96a4", 1, .7) + solid(box(2.8, 11, 3, 4.4, 1), "#c98a52", .9, .5) + solid(box(14.2, 11, 3, 4.4, 1), "#c98a52", .9, .5)),
    1114: skill(FIRE, solid(star(10, 10, 8, 4.2, 9), "#ffc83d", 1, .8) + solid(star(10, 10, 4.8, 2.6, 8, 10), "#fff2b0", .8, 0, 0)),
    1121: skill(FIRE, solid("M4 8.4H8L14 5V15L8 11.8H4z", GOLD, 1, 1) + streaks("#fff6dc", "M15.8 7.4q2 2.6 0 5.2")),
    1123: skill(FIRE, "".join(line(oval(x, y, 3, 2.2), INK, 3) + line(oval(x, y, 3, 2.2), "#dfe6ee", 1.4) for x, y in ((6, 6.4), (10, 10), (14, 13.6)))),
    1124: skill(FIRE, solid("M5 8Q5 5 8 5H13Q16 5 16 8V12.4Q15 15.6 11 15.6H8Q5 15.6 5 12.4z", "#b8c4d0", 1, 1.1, .6, line("M7.8 5V10M10.6 5V10M13.4 5V10", dark("#b8c4d0", .35), 1)) + line("M5.4 11H10.4", INK, 1)),
}


# Sequences ---------------------------------------------------------------------------------------------------
# Each is a row of pictures about their own middle, 40 x 40 unless told otherwise.

def burst(r, colour, points=8, inner=.42, turn=0, opacity=1):
    return f'<g opacity="{n(opacity)}">{glow(20, 20, r * 1.2, colour, .6)}{solid(star(20, 20, r, r * inner, points, turn), light(colour, .35), .9, 0, 0)}{flat(star(20, 20, r * .55, r * .26, points, turn + 20), WHITE)}</g>'


def scattered(count, r, size, colour, turn=0, shape=None, opacity=1):
    out = ""
    for i, (x, y) in enumerate(ring(20, 20, r, count, turn)):
        out += shape(x, y, size, i) if shape else solid(oval(x, y, size), colour, .8, size * .3, .3)
    return f'<g opacity="{n(opacity)}">{out}</g>'


def drop(x, y, s, i):
    return solid(f"M{n(x)} {n(y - s * 1.6)}Q{n(x + s * 1.2)} {n(y)} {n(x)} {n(y + s)}Q{n(x - s * 1.2)} {n(y)} {n(x)} {n(y - s * 1.6)}z", "#7ad0f4", .8, .4, .3)


def leaf(x, y, s, i):
    return f'<g transform="translate({n(x)} {n(y)}) rotate({i * 67})">{solid(f"M{n(-s)} 0Q0 {n(-s)} {n(s)} 0Q0 {n(s)} {n(-s)} 0z", (LEAF, "#a8dc5a", "#f7b2c8")[i % 3], .8, .4, .3)}</g>'


def puff(r, count, size, colour, opacity=1, rise=0):
    return f'<g opacity="{n(opacity)}">' + "".join(solid(oval(x, y - rise, size * (1 - i % 3 * .14)), colour, .9, size * .25, .5) for i, (x, y) in enumerate(ring(20, 21, r, count, 20))) + "</g>"


def cross(x, y, s):
    return solid(f"M{x - s} {y - s * 3}H{x + s}V{y - s}H{x + s * 3}V{y + s}H{x + s}V{y + s * 3}H{x - s}V{y + s}H{x - s * 3}V{y - s}H{x - s}z", "#8fe87a", .9, .5, .4)


def light_ring(r, colour, opacity=1):
    return f'<g opacity="{n(opacity)}">{line(oval(20, 20, r, r * .5), INK, 3)}{line(oval(20, 20, r, r * .5), colour, 1.7)}</g>'


def closing_ring(k, colour):
    """Lies on the ground and closes around a place, 40 x 20."""
    r = (17.6, 12.4, 7)[k]
    return line(oval(20, 10, r, r * .42), INK, 3.6, .85) + line(oval(20, 10, r, r * .42), colour, 1.9)


def bolt(k):
    d = ("M22 1L14 17H21L13 39", "M18 1L25 15H18L27 39", "M21 1L16 14L23 18L17 39")[k]
    return glow(20, 32, 9, "#fff2a0", .8) + line(d, INK, 4.6) + line(d, GOLD, 2.8) + line(d, WHITE, 1)


def column_of_light(k):
    h = (10, 20, 32, 38, 30, 16)[k]
    o = (.7, .9, 1, .9, .6, .3)[k]
    return f'<g opacity="{o}">{flat(box(11, 40 - h, 18, h, 6), "#bff0ff", .45)}{flat(box(15, 40 - h, 10, h, 4), WHITE, .6)}{"".join(solid(star(x, y - k * 4 % 20, 3, 1.2, 4), GOLD, .7, 0, 0) for x, y in ((10, 36), (29, 30), (20, 38)))}{line(oval(20, 37, 11, 2.6), "#7ad8f4", 1.4)}</g>'


TRAVELLERS, MARSH_PEOPLE, TINKERERS, ANYONE = range(4)


def splinter(people, i, size, colour):
    """What flies off when somebody strikes, about 0, 0 and pointing outwards."""
    if people == TRAVELLERS and i % 2 == 0:   # a feather
        return solid(f"M{n(-size)} 0Q0 {n(-size * .9)} {n(size * 1.2)} 0Q0 {n(size * .7)} {n(-size)} 0z", "#f4fbff", .7, .3, .2) + line(f"M{n(-size * 1.5)} 0H{n(size * .6)}", dark(colour, .2), .6)
    if people == TRAVELLERS:                  # a stroke of wind
        return line(f"M{n(-size)} {n(size * .5)}Q{n(size * .4)} {n(size * .5)} {n(size * 1.1)} {n(-size * .5)}", colour, size * .5 + .8) + line(f"M{n(-size)} {n(size * .5)}Q{n(size * .4)} {n(size * .5)} {n(size * 1.1)} {n(-size * .5)}", WHITE, size * .4)
    if people == MARSH_PEOPLE:
        shape = f"M{n(size * 1.5)} 0Q0 {n(-size * 1.2)} {n(-size)} 0Q0 {n(size * 1.2)} {n(size * 1.5)} 0z"
        return solid(shape, (LEAF, "#7ad0f4", "#a8dc5a")[i % 3], .7, .4, .3)
    if people == TINKERERS and i % 2 == 0:    # a screw
        return solid(box(-size * 1.3, -size * .3, size * 1.8, size * .6), "#b8c0cc", .7, .2, .2) + solid(box(size * .4, -size * .8, size * .7, size * 1.6, .4), "#d99a4e", .7, .3, .2)
    if people == TINKERERS:                   # steam
        return solid(oval(0, 0, size * 1.1, size), "#fbf7f6", .7, size * .3, .3)
    return flat(star(0, 0, size * 1.4, size * .5, 4), colour)


def impact(step, r, colour, people=ANYONE):
    """A hit about 0, 0, r to each side: a flash, a star, the star torn open, then only pieces, which shrink from step 3 to 6."""
    if step < 1:
        return glow(0, 0, r, colour) + flat(oval(0, 0, r * .66), light(colour, .3)) + flat(oval(0, 0, r * .58), WHITE)
    rays = [(0, 1), (38, .56), (84, .94), (124, .5), (170, 1), (206, .6), (248, .9), (288, .52), (322, .62)]
    tips = []
    for i, (a, reach) in enumerate(rays):
        between = (a + (rays[i + 1][0] if i < 8 else 360)) / 2
        tips += [(r * reach * math.cos(math.radians(a - 24)), r * reach * math.sin(math.radians(a - 24))), (r * .36 * math.cos(math.radians(between - 24)), r * .36 * math.sin(math.radians(between - 24)))]
    flying = "".join(f'<g transform="rotate({n(a + 12)}) translate({n(r * far)} 0) rotate({n((i * 50 + step * 30) % 70 - 35)})">{splinter(people, i, size, colour)}</g>'
                     for far, size in (((.7 + .07 * min(step - 2, 3)), max(1, r * .13) * max(.35, 1 - max(0, step - 2) * .2)),) for i, a in enumerate(range(0, 360, 60)))
    if step < 2:
        return glow(0, 0, r, colour, .8) + solid(poly(*tips), light(colour, .3), .9, 0, 0) + flat(poly(*((x * .6, y * .6) for x, y in tips)), WHITE)
    if step < 3:
        torn = poly(*((x * 1.02, y * 1.02) for x, y in tips)) + oval(r * .04, r * .03, r * .34)
        return f'<path d="{torn}" fill="{colour}" fill-rule="evenodd"/>' + line(oval(0, 0, r * .62), light(colour, .6), max(1, r * .07)) + flying
    left = max(0, 1 - (step - 3) / 3.4)
    apart = 1 + (step - 3) * .16
    lumps = [(x * r * apart, y * r * apart, s * r * left) for x, y, s in ((-.3, .1, .2), (-.12, -.06, .2), (.16, -.22, .2), (.32, -.1, .16), (.02, .24, .15), (.2, .2, .12))]
    smoke = "".join(oval(*lump) for lump in lumps)
    return line(smoke, "#8f7f8c", max(.9, r * .05)) + flat(smoke, "#d9ced4") + flat("".join(oval(x - s * .12, y - s * .16, s * .82) for x, y, s in lumps), "#faf5f4") + flying


def hit(r, colour, people, steps):
    return [move(impact(step, r, colour, people), 20, 20) for step in steps]


def slash(k, colour):
    """The path of a blow from over the shoulder to the front: widest where it arrives, then torn, then sparks."""
    def crescent(start, end, radius, width):
        steps = [i / 12 for i in range(13)]
        def at(t, r):
            a = math.radians(start + (end - start) * t)
            return 9 + r * math.cos(a), 24 + r * .86 * math.sin(a)
        return smooth(*(at(t, radius) for t in steps), *(at(t, radius - width * t ** 1.4) for t in reversed(steps)))
    if k == 3:
        return "".join(flat(star(x, y, s, s * .35, 4), c) for x, y, s, c in ((31, 31, 4, WHITE), (36, 22, 2.8, colour), (24, 36, 2.6, colour), (35, 35, 2, WHITE)))
    parts = ([(-100, 34, 24, 11)], [(-58, 38, 25, 7)], [(-34, 4, 25.5, 3), (12, 40, 26, 3.6)])[k]
    return "".join(flat(crescent(a, b, r + 1.4, w + 2.8), colour, .85) for a, b, r, w in parts) + "".join(flat(crescent(a + 6, b - 1, r, w), WHITE) for a, b, r, w in parts)


SEQUENCES = {
    **{first: [slash(k, colour) for k in range(4)] for first, colour in ((1350, "#7ad0f7"), (1354, "#8fe8bc"), (1392, "#ffd060"))},
    1300: hit(17, GOLD, TRAVELLERS, (0, 1, 2, 4)),
    1304: hit(19, EMBER, ANYONE, (0, 1, 2, 3, 5)),
    1309: [puff(4, 4, 3.6, "#f0e0c8", 1, -12), puff(8, 5, 3.8, "#f0e0c8", .9, -12), puff(12, 5, 3, "#f0e0c8", .65, -11), puff(15, 5, 2, "#f0e0c8", .35, -10)],
    1313: [cross(20, 30, 1.4), cross(20, 24, 2.2) + cross(10, 32, 1.1), cross(20, 17, 2.6) + cross(10, 25, 1.6) + cross(30, 29, 1.3), cross(20, 11, 2) + cross(10, 17, 1.7) + cross(30, 20, 1.7), cross(10, 9, 1.1) + cross(30, 11, 1.2)],
    1318: [column_of_light(k) for k in range(6)],
    1324: [light_ring(6, "#bff0ff"), light_ring(12, "#bff0ff"), light_ring(17, "#9fe0f8", .8), light_ring(19, "#9fe0f8", .4)],
    1328: [puff(4, 5, 4.6, "#f4f0f4"), puff(8, 6, 5.6, "#f4f0f4", .95), puff(12, 7, 5, "#e8e4ec", .75), puff(15, 7, 3.2, "#e0dce6", .4)],
    1332: hit(17, SKY, MARSH_PEOPLE, (0, 1, 2, 4)),
    1336: hit(17, "#ff9a4a", TINKERERS, (0, 1, 2, 4)),
    1340: [scattered(4, 5, 3.6, LEAF, 0, leaf), scattered(6, 10, 3.8, LEAF, 25, leaf), scattered(7, 14, 3.4, LEAF, 50, leaf, .8), scattered(7, 17.4, 2.4, LEAF, 75, leaf, .45)],
    1344: [bolt(0), bolt(1), bolt(2)],
    1347: [scattered(3, 11, 3, GOLD, a, lambda x, y, s, i: solid(star(x, 20 + (y - 20) * .4, s * 1.2, s * .5), GOLD, .9, .4, .3)) for a in (0, 40, 80)],
}


def arrow(kind, turn):
    """Arrows in three directions: level, slanted, diagonal."""
    head, shaft = ((("#c8d2d8", "#c98a4a"), ("#7ad0f4", "#6fae4a"), ("#ffb347", "#8a98a8"))[kind])
    return f'<g transform="rotate({turn} 12 12)">{limb([(3, 12), (17, 12)], 1.3, shaft, .8)}{solid("M15 8.8L22 12L15 15.2z", head, .9, .6)}{solid("M2 9.4L6 12L2 14.6z", EMBER, .8, .3)}</g>'


def shot_head(kind, step):
    x = 14
    beat = step * 1.2
    return (
        glow(x, x, 12, "#bff0ff", .8) + solid(oval(x, x, 7 - beat * .5), "#e8fbff", 1, 1) + line(f"M{x - 4} {x - 1}q4 -4 8 0M{x - 3} {x + 3}q3 -3 6 0", WIND, 1.1),
        glow(x, x, 12, "#7ad0f4", .7) + solid(smooth((x - 7, x), (x - 3, x - 6 - beat), (x + 5, x - 5), (x + 7 + beat, x), (x + 4, x + 6), (x - 4, x + 5)), "#7ad0f4", 1.1, 1.4) + flat(oval(x - 2, x - 2.4, 2, 1.3), WHITE, .9),
        glow(x, x, 12, "#ffc89a", .7) + "".join(solid(oval(x + a, x + b, r + beat * .3), "#fbf8f6", 1, .8) for a, b, r in ((-4, 1, 4), (2, -3, 4.6), (4, 2, 4.4), (0, 3, 4.2))) + flat(oval(x + 1, x, 2.2), "#ffb347"),
        glow(x, x, 14, "#fff2a0") + solid(oval(x, x, 9 - beat * .4), GOLD, 1.1, 1.6) + flat(oval(x - 2, x - 2.6, 3, 2.2), WHITE, .9) + line(oval(x, x, 11.4 + beat), "#fff6c8", 1.2, .8),
        glow(x, x, 12, "#a8f08a", .8) + f'<g transform="rotate({step * 60} {x} {x})">' + "".join(f'<g transform="rotate({a} {x} {x})">{solid(f"M{x} {x}Q{x + 3} {x - 8} {x} {x - 12}Q{x - 5} {x - 7} {x} {x}z", LEAF, 1, .8)}</g>' for a in (0, 120, 240)) + "</g>",
    )[kind]


def trail(kind, step):
    size = (5, 3.6, 2.2)[step]
    colour = ("#d0f2ff", "#8fd8f4", "#f4eef0")[kind]
    return f'<g opacity="{(.85, .6, .35)[step]}">{glow(8, 8, size * 1.5, colour)}{flat(oval(8, 8, size), colour)}</g>'


# People and things with a number of their own ----------------------------------------------------------------

def portrait(head, sky, speaks=False):
    """Bust in a round frame, 34 x 34."""
    _, x, y = figures.home("head", 0)
    drawn = figures.HEADS[head](17.4, 19.6, 0) + (figures.open_mouth(17.8, 20.2) if speaks else "")
    return flat(oval(17, 17, 16.6), INK) + flat(oval(17, 17, 15.6), GOLD) + flat(oval(17, 17, 13.8), INK) + flat(oval(17, 17, 13.1), down(light(sky, .5), sky)) + clip(oval(17, 17, 13.1), drawn)


def bean_tree(stage):
    """The tree of magic beans, 96 x 104; looks.txt tells where the beans hang."""
    crown = (34, 40, 44)[stage]
    trunk = solid("M42 103C46 84 38 74 44 52H54C58 74 50 86 58 103Q50 97 42 103z", "#9a6a48", 1.4, 2.4, 1, line("M46 60Q52 70 48 84", dark("#9a6a48", .25), 1.3))
    swirl = limb([(49, 66), (64, 60), (70, 50)], 3.4, "#9a6a48", 1.2) + limb([(47, 70), (32, 66), (26, 56)], 3.4, "#9a6a48", 1.2)
    leaves = solid(smooth((48 - crown, 46), (48 - crown * .92, 28), (48 - crown * .5, 12), (48, 5), (48 + crown * .5, 12), (48 + crown * .92, 28), (48 + crown, 46), (48 + crown * .5, 58), (48, 54), (48 - crown * .5, 59)), ("#8fd06a", "#6fc06a", "#5fb08a")[stage], 1.4, 4, 1.3,
                   "".join(flat(smooth((x, y), (x + 6, y - 4), (x + 13, y), (x + 6, y + 2)), "#d8f0a0", .7) for x, y in ((20, 26), (38, 14), (56, 22), (30, 40), (62, 40))))
    curl = line("M48 6Q44 -2 52 1Q56 5 51 6", INK, 3) + line("M48 6Q44 -2 52 1Q56 5 51 6", LEAF, 1.5)
    return trunk + swirl + leaves + curl


def storage_box():
    w, h, drawing, _ = DECORATIONS[8]
    return solid(box(2, 16, 42, 24, 3), WOOD, 1.3, 2.2, 1, line("M2 26H44", dark(WOOD, .3), 1.2)) + solid("M1 18Q1 4 14 4H32Q45 4 45 18z", light(WOOD, .18), 1.3, 1.8, 1) + "".join(solid(box(x, 3.6, 5, 36, 1), "#8a98a8", 1, .8) for x in (8, 33)) + solid(box(18, 14, 10, 10, 2), GOLD, 1.2, 1)


def zone_post():
    return limb([(22, 68), (22, 10)], 4, "#8a98a8", 1.2) + solid(box(2, 10, 40, 22, 5), "#3f6fa8", 1.3, 1.8) + flat(box(6, 14, 32, 14, 3), CREAM) + solid(oval(22, 7, 4.4), GOLD, 1.1, .9) + solid(box(12, 64, 20, 5, 2), "#6a7488", 1.1, .8)


def ghost():
    """The robe of who has fallen, 30 x 30; the head stays above it."""
    robe = solid("M15 1C9 2 7.4 8 6.6 14C6 19 3.4 22 5.6 25.4Q8.4 28.6 11.4 25Q14.6 29 18 25.2Q21 28.8 23.6 25.6C26.4 22 24 19 23.4 14C22.6 8 21 2 15 1z", "#f4f8ff", 1.2, 2, 1, line("M12 13Q11 19 12.4 23M18 13Q19.4 19 18 23", "#c4d0e4", 1))
    return f'<g opacity=".93">{robe}{solid(oval(6.6, 13.4, 3, 2.3), "#f4f8ff", 1.1, .8)}{solid(oval(23.4, 13.4, 3, 2.3), "#f4f8ff", 1.1, .8)}</g>'


def halo():
    return line(oval(9, 4, 7.4, 2.6), INK, 3) + line(oval(9, 4, 7.4, 2.6), GOLD, 1.6)


def watching(closed):
    shape = "M1 8Q12 -3 23 8Q12 17 1 8z"
    return f'<g opacity=".8">{solid(shape, "#e8f4ff", 1.2, 1)}</g>' + (line("M3 8Q12 13 21 8", INK, 1.3) if closed else solid(oval(12, 7.6, 4), SKY, 1, .8) + flat(oval(12, 7.6, 1.7), INK))


def level_aura(colour, second, front):
    """Four steps of a ring of flames, 60 x 46."""
    frames = []
    for k in range(4):
        flames = ""
        for i in range(-3, 4):
            h = (20 - abs(i) * 2.4 + ((i + k) % 4) * 3.4) * (.45 if front else 1)
            x = 30 + i * 7.6
            base = 41 + (2.6 - abs(i) * .9 if front else -2 + abs(i) * .5)
            flames += flat(f"M{n(x - 4.4)} {n(base)}Q{n(x - 3)} {n(base - h * .6)} {n(x + (k % 2 * 2 - 1))} {n(base - h)}Q{n(x + 3.4)} {n(base - h * .5)} {n(x + 4.4)} {n(base)}z", colour if i % 2 else second, .62)
        frames.append(line(oval(30, 41, 26, 3.8), second, 1.3, .8) + flames if not front else flames)
    return column(frames, 60, 46)


def clan_sign(colour, sign):
    return solid("M9 .9L16.4 3V9.4Q15.8 14.4 9 17.2Q2.2 14.4 1.6 9.4V3z", colour, 1.1, 1.2) + sign


def task_mark(kind):
    d = "M7 1.4V9.4" if kind == "!" else "M3.8 4.4Q4 1.4 7 1.4Q10.2 1.6 10 4.4Q9.8 6.2 7 7.4V9.6"
    return line(d, INK, 4.8) + line("M7 13.6V13.8", INK, 4.8) + line(d, GOLD, 2.6) + line("M7 13.6V13.8", GOLD, 2.6)


PORTRAITS = (70, 73, 76, 79, 79, 70, 88, 64, 9, 6, 82, 83, 84, 85, 86, 87, 88, 89, 84, 85, 90, 91, 92)   # by the number of the person


def sheets(out, pictures):
    """Most small pictures lie on large sheets as well, which are there from the start; sheets.txt tells a server where."""
    lines, drawn, sheet, x, y, line_height = [], "", 0, 0, 0, 0

    def finish():
        out.zoomed(f"/img/Big{sheet}", 340, 340, drawn)

    for number, w, h, svg in sorted(pictures, key=lambda p: -p[2]):
        if x > 255 or x + w > 340:
            x, y, line_height = 0, y + line_height, 0
        if y > 255 or y + h > 340:
            finish()
            drawn, sheet, x, y, line_height = "", sheet + 1, 0, 0, 0
        drawn += f'<svg x="{x}" y="{y}" width="{w}" height="{h}">{svg}</svg>'
        lines.append(f"{number} {sheet} {x} {y} {w} {h}")
        x, line_height = x + w, max(line_height, h)
    finish()
    assert sheet < 5, "the client has five sheets"
    for empty in range(sheet + 1, 5):
        out.zoomed(f"/img/Big{empty}", 4, 4, "")
    out.file("/img/sheets.txt", ("\n".join(lines) + "\n").encode())


def make(out):
    on_sheets = list(figures.small_pictures(figures.PLAYERS))

    def small(number, w, h, svg):
        out.x4(f"/SmallImage/Small{number}", w, h, svg)
        if number < 1500 and max(w, h) <= 50:
            on_sheets.append((number, w, h, svg))

    for i, drawing in enumerate(ITEMS):
        small(1000 + i, SIZE, SIZE, sticker(drawing))
    for number, drawing in SKILLS.items():
        small(number, 20, 20, drawing)
    for first, frames in SEQUENCES.items():
        for i, drawing in enumerate(frames):
            small(first + i, 40, 40, drawing)
    for kind in range(3):
        for i, turn in enumerate((0, 22, 45)):
            small(1360 + kind * 3 + i, 24, 24, arrow(kind, turn))
        for i in range(3):
            small(1380 + kind * 4 + i, 16, 16, trail(kind, i))
        small(1383 + kind * 4, 10, 10, flat(star(5, 5, 4.4, 1.3, 4), ("#e8fbff", "#8fe0ff", "#ffd08a")[kind]))
    for kind in range(5):
        for step in (0, 1):
            small(1370 + kind * 2 + step, 28, 28, shot_head(kind, step))
    medal = flat(oval(17, 17, 16.6), INK) + flat(oval(17, 17, 15.6), GOLD) + flat(oval(17, 17, 13.8), INK) + flat(oval(17, 17, 13.1), down("#fff6d8", "#a8d878"))
    bean_face = medal + move(bean(0, 0, 1.9), 17, 17.5)
    for i, head in enumerate(PORTRAITS):
        small(1200 + i, 34, 34, bean_face if i == 4 else portrait(head, (SKY, LEAF, "#f2a25c")[{73: 1, 83: 1, 86: 1, 9: 1, 91: 1, 76: 2, 84: 2, 87: 2, 6: 2, 92: 2, 89: 1}.get(head, 0)]))
    for i, head in enumerate((64, 30, 31, 9, 29, 32, 6, 27, 28)):
        small(1230 + i, 34, 34, portrait(head, (SKY, LEAF, "#f2a25c")[i // 3]))
    for i, head in enumerate((31, 29, 28)):
        for speaks in (0, 1):
            small(1240 + i * 2 + speaks, 34, 34, portrait(head, (SKY, LEAF, "#f2a25c")[i], speaks))
    for stage in range(3):
        small(1400 + stage, 96, 104, bean_tree(stage))
    for i, (colour, sign) in enumerate(((EMBER, star(9, 8.4, 4.6, 2)), (SKY, star(9, 8.4, 5, 1.8, 4)), (LEAF, oval(9, 8.4, 3.6)), (PLUM, gear(9, 8.4, 4.8, 8)), (GOLD, poly((9, 4), (13, 11.4), (5, 11.4))), (ROSE, "M9 12.6C5 9.6 4.6 7.6 5.4 6.2C6.6 4.6 8.4 5.2 9 6.8C9.6 5.2 11.4 4.6 12.6 6.2C13.4 7.6 13 9.6 9 12.6z"), (TEAL, "M4.4 9q2.3 -3.4 4.6 0t4.6 0V12H4.4z"), ("#5a5f7a", "M11.4 4.6A4.6 4.6 0 1 0 13.4 11A4 4 0 0 1 11.4 4.6z"))):
        small(1450 + i, 18, 18, clan_sign(colour, flat(sign, CREAM)))
        small(1460 + i, 22, 22, limb([(3, 20.4), (3, 2)], 1.6, WOOD, .9) + solid("M4 2.4Q9 .4 13 3T21 3V13Q17 15.4 13 13.4T4 13.6z", colour, 1.1, 1.1))
    small(79, 18, 8, halo())
    small(834, 30, 30, ghost())
    small(265, 46, 41, storage_box())
    small(545, 44, 70, zone_post())
    small(540, 22, 22, coins())
    small(542, 20, 20, move(bean(0, 0, 1.3), 10, 10))
    small(4387, 22, 22, solid(gear(11, 11, 9, 9), "#a8b4c0", 1.1, 1.2) + solid("M9 7.4L15 11L9 14.6z", LEAF, 1, .6))
    small(1195, 24, 18, watching(False))
    small(1196, 24, 18, watching(True))
    small(1139, 34, 34, portrait(88, SKY))
    small(1410, 34, 34, portrait(84, "#f2a25c"))
    small(11120, 20, 20, solid(star(10, 10, 9, 3.6), GOLD, 1, 1))
    small(526, 34, 34, medal + move(storage_box(), 6, 7.6, size=.48))
    small(561, 34, 34, medal + line("M10 19L17 7L24 19", INK, 1.4) + solid(oval(17, 7, 2), GOLD, 1, .6) + solid(box(7, 18.4, 20, 12, 2.6), "#3f6fa8", 1.2, 1.2))  # its number lies on the board
    small(5427, 22, 12, plate(22, 12, True, 4))
    for number, drawing in ((567, life_drop(ROSE)), (568, solid("M15 1L14.4 5L7 11.6L4.6 9.2L11.4 1.6z", "#dfe6ea", 1, .9) + line("M2.6 7.6L8.4 13.4", INK, 3.4) + line("M2.8 7.8L8.2 13.2", GOLD, 1.6) + line("M4.6 11.4L2 14", INK, 3.6) + line("M4.6 11.4L2.2 13.8", WOOD, 1.8)),
                            (569, solid("M8 1C10 5 13.4 7.2 13.4 10.4A5.4 5 0 0 1 2.6 10.4C2.6 7.2 6 5 8 1z", SKY, 1, 1.1, .6, flat(oval(6, 10, 1.3, 1.9), WHITE, .75))),
                            (721, solid("M8 1L14.6 3.4V8Q14 13 8 15.4Q2 13 1.4 8V3.4z", "#8fa3b8", 1, .9, .6, flat("M8 3.4V13.2Q3.8 11.4 3.4 7.8V5z", WHITE, .35))), (719, solid(star(8, 8, 7.4, 2.8, 4), GOLD, 1, .7))):
        small(number, 20, 20, move(drawing, size=1.25))
    small(7223, 14, 14, move(capsule(CREAM, SKY), size=14 / 22))
    small(5820, 22, 22, big(gem("#4fb0f0"), 1.55))
    for number, a, b, front in ((7598, "#ffd86a", "#ff9a3a", False), (7676, "#8ff0ff", "#4f9af0", False), (7677, "#e0a0ff", "#8a5af0", False), (7678, "#ff9aa8", "#f0405a", False), (7599, "#ffe8a0", "#ffc04a", True)):
        small(number, 60, 184, level_aura(a, b, front))
    for i, colour in enumerate((WHITE, "#ff5a48", "#7ae05a")):
        for k in range(3):
            small(1470 + i * 3 + k, 40, 20, closing_ring(k, colour))
    small(1482, 34, 26, sweet())
    for i, kind in enumerate("!?"):
        small(1480 + i, 14, 17, move(task_mark(kind), .6, 1.4, size=.92))
    sheets(out, on_sheets)


def life_drop(colour):
    return solid("M8 14.4C3 10.6 1.4 8.4 1.4 5.6C1.4 3 3.4 1.6 5.2 1.6C6.6 1.6 7.6 2.4 8 3.6C8.4 2.4 9.4 1.6 10.8 1.6C12.6 1.6 14.6 3 14.6 5.6C14.6 8.4 13 10.6 8 14.4z", colour, 1, 1)
