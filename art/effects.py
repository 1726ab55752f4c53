"""Effects that play on the map, the special skills, and the rulers of the wild."""
import decorations
import mobs
from icons import ANYONE, MARSH_PEOPLE, TINKERERS, burst, cross, hit, impact, leaf, light_ring, puff, scattered
from kit import *
from scenery import gear
from sprites import Frame, effect

def middle(svg, size=40, lift=0):
    """A drawing made about 20, 20 as a frame about its own middle, or so much higher."""
    return Frame(move(svg, -20, -20 - lift), -size // 2, -size // 2 - lift, size // 2, size // 2 - lift)


def standing(svg):
    """The same, standing on the ground."""
    return Frame(move(svg, -20, -38), -20, -38, 20, 2)


# The great guests of the sky ---------------------------------------------------------------------------------

def lantern_whale(k):
    """Comes when it is called: a whale with lanterns, 220 x 120."""
    wave = math.sin(k * math.pi / 3) * 4
    tail = solid(smooth((30, 56), (12, 40 - wave), (2, 42 - wave), (8, 54), (0, 66 + wave), (12, 70 + wave), (32, 66)), "#5f8fd8", 1.5, 3)
    body = solid(smooth((26, 60), (60, 34), (110, 24), (160, 30), (200, 48), (212, 64), (196, 84), (150, 96), (90, 92), (48, 78)), "#7aa8ec", 1.7, 6, 1.6,
                 flat(smooth((70, 82), (130, 78), (212, 66), (200, 96), (120, 104)), "#f4f8ff") + "".join(line(f"M{120 + i * 16} 94Q{140 + i * 14} 86 {200 + i * 2} {78 + i * 3}", "#c8d8f0", 1.6) for i in range(4)))
    fin = solid(smooth((110, 82), (92, 104 + wave), (76, 112 + wave), (82, 96), (96, 82)), "#5f8fd8", 1.5, 2.4)
    face = flat(oval(182, 56, 4.6, 5.6), INK) + flat(oval(180.6, 53.6, 1.7), WHITE) + flat(oval(172, 66, 5, 2.4), ROSE, .4) + line("M194 70Q204 74 210 66", INK, 1.6)
    lamps = "".join(line(f"M{x} {y}V{y + 8}", INK, 1.3) + glow(x, y + 14, 13, "#ffdf7a", .8) + solid(box(x - 4, y + 8, 8, 11, 2.4), c, 1.1, 1) for x, y, c in ((70, 86 + wave * .4, "#ffd060"), (96, 92, "#ff9a6a"), (150, 94 - wave * .3, "#ffd060"), (128, 96, "#f2a0c0")))
    town = "".join(solid(poly((x, y), (x, y - h), (x + 7, y - h - 8), (x + 14, y - h), (x + 14, y)), c, 1.2, 1.4) + flat(box(x + 5, y - h + 3, 4, 4, 1), "#ffe9a0") for x, y, h, c in ((84, 32, 10, "#f6e6c8"), (102, 28, 14, "#e8d0a8"), (122, 26, 9, "#f6e6c8")))
    stars_ = "".join(flat(star(x, y + wave * s, 4, 1.2, 4), "#fff6c8", .9) for x, y, s in ((20, 20, 1), (60, 14, -1), (170, 12, 1), (206, 26, -1), (40, 100, -1)))
    return stars_ + tail + town + body + fin + face + lamps


def island_turtle(k):
    """The second guest: a turtle that carries an island, 200 x 120."""
    wave = math.sin(k * math.pi / 3) * 5
    legs = "".join(solid(smooth((x, 84), (x - 14, 96 + w), (x - 20, 108 + w), (x - 4, 104 + w), (x + 10, 90)), "#7aa86a", 1.5, 2.4) for x, w in ((60, wave), (140, -wave)))
    head = solid(smooth((160, 78), (172, 62), (190, 60), (198, 72), (192, 86), (172, 90)), "#8fbc7a", 1.6, 3) + flat(oval(186, 70, 3, 3.8), INK) + flat(oval(185, 68.6, 1.1), WHITE) + line("M186 80Q192 81 196 77", INK, 1.4)
    shell = solid(smooth((24, 84), (32, 62), (70, 48), (120, 48), (158, 64), (166, 84), (96, 98)), "#a8784f", 1.7, 4, 1.4, line("M30 74H164M70 48L62 92M118 48L126 94", dark("#a8784f", .3), 1.6))
    isle = solid(smooth((40, 60), (56, 44), (96, 38), (136, 44), (152, 62), (96, 56)), "#7cc25a", 1.5, 2.6)
    trees = "".join(solid(oval(x, y, r, r * .9), c, 1.3, r * .2) + limb([(x, y + r), (x, y + r + 6)], 2, "#7a5a48", .9) for x, y, r, c in ((66, 30, 10, "#5aa04e"), (128, 32, 9, "#6fb45a")))
    tower = solid("M92 40L95 14H105L108 40z", "#f4ead4", 1.4, 1.6) + solid("M92 15L100 3L108 15z", "#d9785a", 1.3, 1.1)
    fall = flat(f"M150 60Q{158 + wave * .3} 80 156 110H162Q{164 + wave * .3} 80 156 60z", "#bfeaf8", .85)
    return trees + tower + isle + legs + shell + fall + head


# Small map effects -------------------------------------------------------------------------------------------

def sleepy(k):
    return "".join(move(line("M-3 -3H3L-3 3H3", INK, 3) + line("M-3 -3H3L-3 3H3", "#d8f0ff", 1.5), 22 + i * 5, 26 - i * 7 - k * 2, 0, .7 + i * .25) for i in range(3))


def chains(k):
    return "".join(line(oval(20, y, 13 - k % 2, 3.4), INK, 4) + line(oval(20, y, 13 - k % 2, 3.4), "#dfe6ee", 2) for y in (14, 22, 30))


def bubble(k, r=17):
    s = math.sin(k * math.pi / 3)
    return flat(oval(20, 20, r + s, r - s), "#9fe4f8", .35) + line(oval(20, 20, r + s, r - s), INK, 2.4) + line(oval(20, 20, r + s, r - s), "#d8f8ff", 1.2) + flat(oval(13, 12, 3.4, 2.2), WHITE, .9) + flat(oval(27, 28, 1.8, 1.2), WHITE, .7)


def lantern(k, colour):
    return glow(20, 20, 14 + k, colour, .7) + solid("M13 12H27L28 27H12z", colour, 1.1, 1.4, .8) + solid(box(12, 9, 16, 3.6, 1), "#6a3a3a", 1, .6) + solid(box(12.6, 27, 14.8, 3, 1), "#6a3a3a", 1, .6) + line(f"M20 9V3M{20 + k * 2 - 1} 30V37", "#6a3a3a", 1.2)


def rays(k):
    return "".join(f'<g transform="rotate({a + k * 7} 20 20)">{flat(poly((19, 20), (21, 20), (24, -8 + k % 2 * 3), (16, -8 + k % 2 * 3)), "#fff2a8", .5)}</g>' for a in range(0, 360, 45)) + glow(20, 20, 10, "#fff6c8")


def wings(colour, k):
    """Worn on the back; spread a little more in each frame."""
    up = (0, -3, -6, -3)[k % 4]
    out = ""
    for side in (-1, 1):
        tips = [(-4, -7), (-16, -15 + up * .7), (-23, -13 + up), (-20, -8 + up * .6), (-21, -3 + up * .4), (-15, -1), (-12, 3), (-5, 0)]
        out += solid(smooth(*[(20 + side * -x, 20 + y) for x, y in tips]), colour if side > 0 else dark(colour, .12), 1.1, 1.6, .9, line(f"M{20 + side * 6} 18L{20 + side * 19} {8 + up}M{20 + side * 6} 20L{20 + side * 18} {15 + up * .5}", light(colour, .45), 1))
    return out


BACKS = [lambda k: wings("#bfe6ff", k), lambda k: wings("#f7b2c8", k), lambda k: wings("#ffd86a", k),
         lambda k: solid(smooth((10, 30), (6, 14), (14, 6), (26, 6), (34, 14), (30, 30)), "#d0a060", 1.2, 1.8, 1, line("M8 16H32M8 23H32", "#a8783f", 1)),
         lambda k: "".join(solid(f"M20 26Q{n(20 + a)} {n(18 - k % 2)} {n(20 + a * 1.3)} {n(5 + abs(a) * .3)}Q{n(20 + a * .4)} {n(12)} 20 26z", c, 1, 1) for a, c in ((-16, LEAF), (16, LEAF), (-8, "#8fd06a"), (8, "#8fd06a"))) + solid("M20 26Q15.6 14 20 3Q24.4 14 20 26z", "#a8e08a", 1, 1),
         lambda k: f'<g transform="rotate({k * 11} 20 20)">{solid(gear(20, 20, 15, 10), "#d99a4e", 1.2, 1.8)}</g>']

BODY = 22   # from the feet to the middle of somebody

FIXED = {
    18: [middle(puff(r, c, s, "#f8f4f8", o)) for r, c, s, o in ((3, 4, 5, 1), (8, 6, 6, 1), (12, 7, 5, .8), (15, 7, 3, .4))],
    19: [middle(frame) for frame in hit(18, GOLD, ANYONE, (0, 1, 2, 4))],
    20: [middle(rays(k), 56) for k in range(6)],
    21: [middle(scattered(6, 6 + k * 3, 2.6 - k * .3, GOLD, k * 15, lambda x, y, s, i: solid(star(x, y, s * 1.6, s * .6, 4), (GOLD, "#fff6c8", "#8fe0ff")[i % 3], .8, 0, 0))) for k in range(5)],
    22: [middle(puff(3 + k * 3, 5 + k % 3, 5 - k * .6, "#6f6878", 1 - k * .18)) for k in range(5)],
    23: [middle(light_ring(5 + k * 4, "#ffe08a", 1 - k * .2)) for k in range(4)],
    # Chains around the body, then a shield: clients place both twelve pixels below the feet.
    32: [Frame(move(chains(k), -20, -43), -20, -37, 20, -5) for k in range(4)],
    33: [Frame(move(bubble(k, 26), -20, -59), -30, -69, 30, -9) for k in range(4)],
    34: [middle(rays(k) + burst(8 + k, "#8fe0ff", 6, turn=k * 15), 56, BODY) for k in range(6)],
    38: [middle(frame, lift=BODY) for frame in hit(19, ROSE, ANYONE, range(6))],
    39: [middle(light_ring(6 + k * 4, "#fff2a8", 1 - k * .2) + burst(5 + k * 2, GOLD, 6, turn=k * 20, opacity=1 - k * .2)) for k in range(4)],
    41: [middle(sleepy(k)) for k in range(4)],
    60: [middle(puff(3 + k * 4, 5, 5 - k, "#f8f4f8", 1 - k * .2)) for k in range(4)],
    78: [middle(cross(20, 26 - k * 4, 1.6)) for k in range(4)],
    105: [middle(bubble(k)) for k in range(6)],
    106: [middle(lantern(k, c)) for c in ("#ffb060", "#f07a6a", "#ffe07a", "#a0dc7a", "#9ac8ff") for k in (0, 1)],
    107: [Frame(move(flat(box(12 - k, 0, 16 + k * 2, 66, 8), "#bff0ff", .5 - k * .07) + flat(box(16, 0, 8, 66, 4), WHITE, .7 - k * .1) + line(oval(20, 62, 15 + k, 3.6), "#7ad8f4", 1.6), -20, -64), -20, -64, 20, 6) for k in range(6)],
    10: [middle(scattered(5, 12, 3, LEAF, k * 24, leaf)) for k in range(6)],
    62: [middle(burst(5 + k * 2.4, c, 8, turn=k * 10, opacity=1 - k * .1)) for c in (EMBER,) for k in range(6)],
    63: [middle(burst(5 + k * 2.4, SKY, 8, turn=k * 10, opacity=1 - k * .1)) for k in range(6)],
    64: [middle(burst(5 + k * 2.4, LEAF, 8, turn=k * 10, opacity=1 - k * .1)) for k in range(6)],
    65: [middle(burst(5 + k * 2.4, PLUM, 8, turn=k * 10, opacity=1 - k * .1)) for k in range(6)],
}


# Rulers of the wild ------------------------------------------------------------------------------------------

def crown(x, y, s=1):
    return move(solid("M-9 0L-10 -9L-5 -5L0 -12L5 -5L10 -9L9 0z", GOLD, 1.2, 1.3) + "".join(solid(oval(a, -2.6, 1.3), c, .7, .3) for a, c in ((-5, ROSE), (0, SKY), (5, ROSE))), x, y, size=s)


def enlarged(draw, poses, size, jewel, lift=0):
    """A creature grown large, with a crown; jewel is the place of the crown on a body that hangs so high above the ground."""
    frames = []
    for pose in poses:
        svg, (left, top, right, bottom) = draw(pose)
        frames.append(Frame(f'<g transform="scale({size})">{svg}{mobs.flying(mobs.pressed(crown(*jewel), pose), lift)}</g>', round((left - 6) * size), round((top - 4) * size), round((right + 2) * size), round(bottom * size) + 2))
    return frames


P = mobs.POSES
KING_TURTLE = [P[0], P[1], P[1], P[2], P[3], P[5], P[6], P[4], P[5], P[7], P[8], P[9]]
QUEEN_OWL = [P[0], P[1], P[2], P[3], P[4], P[5], P[6], P[4], P[5], P[6], P[7], P[8], P[9]]


def giant(out, number, colour_swap):
    """The stone giant has 41 steps but few drawings: each step names a drawing and how far it is moved."""
    poses = [P[0], P[1], P[2], P[3], P[4], P[5], P[6], P[8], P[10]]
    frames = enlarged(mobs.stone_man, poses, 1.45, (0, -38, .8))
    for frame in frames:
        for a, b in colour_swap.items():
            frame.svg = frame.svg.replace(a, b)
    stand, lift, run = (0, 1), (4, 5, 6), (2, 3)
    steps = []
    for k in range(41):
        if k < 2:
            steps.append((stand[k], 0, 0))
        elif k in (2, 3):
            steps.append((6, 0, 0))
        elif k <= 24:      # a dash: leaning, with quick feet
            steps.append((run[k // 2 % 2] if k % 4 else 5, (k % 3 - 1) * 2, -(k % 4) * 2))
        elif k <= 33:      # the slam: up, then down on both feet
            steps.append(((4, 4, 7, 7, 5, 5, 5, 6, 6)[k - 25], 0, (-8, -16, -22, -16, 0, 0, 1, 0, 0)[k - 25]))
        elif k <= 36:
            steps.append((lift[k - 34], 0, 0))
        else:
            steps.append((stand[k % 2], 0, -(k % 3)))
    effect(out, number, frames, [0, 0, 1, 1], steps)


def bubble_king(p):
    """Gorvo, who catches people in bubbles: a round walrus with a crown of lilies, 58 x 56 about its feet."""
    s = p.step
    feet = solid(oval(-10 - s * 2, -3, 7, 3.6), "#4a7fb0", 1.1, 1) + solid(oval(10 + s * 2, -3, 7, 3.6), "#4a7fb0", 1.1, 1)
    body = solid(smooth((-22, -14), (-19, -32), (-6, -43), (8, -43), (20, -32), (23, -14), (12, -3), (-10, -3)), "#6fa8d8", 1.4, 3.2, 1.2, flat(smooth((-8, -4), (-6, -20), (10, -22), (22, -12), (12, 0)), "#dceefa"))
    arms = solid(smooth((-20, -24), (-27, -18 + s * 2), (-26, -10 + s * 2), (-18, -14)), "#5a92c4", 1.2, 1.4) + solid(smooth((19, -26), (26 + max(0, p.reach) * 4, -24 - max(0, p.reach) * 8), (28 + max(0, p.reach) * 4, -16 - max(0, p.reach) * 8), (20, -15)), "#7fb4e0", 1.2, 1.4)
    muzzle = solid(smooth((-2, -25), (4, -30), (14, -30), (19, -24), (14, -19), (3, -19)), "#f4e6d4", 1.2, 1.4) + solid(oval(10, -29, 3, 2), "#3a3a5a", .9, .4) + solid("M4 -20L6 -11L8.6 -20z", BONE, 1, .5) + solid("M11 -20L13.4 -11L15.6 -20z", BONE, 1, .5)
    eyes = mobs.eye(2, -33, p, 2.5, "#3a3a6a") + mobs.eye(13, -33, p, 2.3, "#3a3a6a")
    lilies = "".join(solid(f"M{x} -42Q{x - 5} -48 {x} -54Q{x + 5} -48 {x} -42z", c, 1, .8) for x, c in ((-7, "#f7b2c8"), (9, "#f7b2c8"), (1, "#fbd0de")))
    return mobs.pressed(feet + arms + lilies + body + muzzle + eyes, p), (-30, -58, 30, 2)


def gorvo(out):
    wave = [P[0], P[1], P[4], P[4], P[5], P[5], P[2], P[3], P[5], P[6], P[1]]
    pose = [P[0], P[1], P[2], P[3], P[4], P[4], P[5], P[5], P[6], P[7], P[8], P[9], P[0], P[4], P[5], P[2], P[3]]
    for number, poses in ((102, wave), (103, pose)):
        frames = []
        for p in poses:
            svg, bounds = bubble_king(p)
            frames.append(Frame(f'<g transform="scale(.96)">{svg}</g>', *[round(b * .98) for b in bounds]))
        effect(out, number, frames)


# Strips of the special skills: frame width, height of the strip, frames; several share a drawing ---------------

def aura(k, colour, w, h):
    """Flames around the feet."""
    out = line(oval(w / 2, h - 6, w * .44, 5), light(colour, .4), 1.6, .9)
    for i in range(-4, 5):
        high = (h * .5 - abs(i) * h * .07) * (.75 + ((i * 5 + k * 3) % 7) * .07)
        x = w / 2 + i * w * .1
        out += flat(f"M{n(x - w * .06)} {n(h - 5)}Q{n(x - w * .04)} {n(h - high * .6)} {n(x)} {n(h - 5 - high)}Q{n(x + w * .05)} {n(h - high * .5)} {n(x + w * .06)} {n(h - 5)}z", colour if i % 2 else light(colour, .35), .7)
    return out


def charge(k, colour, w, h):
    r = min(w, h) * (.22 + .04 * (k % 3))
    return glow(w / 2, h / 2, min(w, h) * .5, colour) + flat(star(w / 2, h / 2, r * 1.5, r * .6, 6, k * 20), light(colour, .5), .9) + flat(oval(w / 2, h / 2, r * .6), WHITE)


def beam(k, colour, w, h, part):
    """Head, repeated middle and end of the beam; the last frames fade."""
    half = (h * .2, h * .23, h * .14, h * .07)[k]
    c = h / 2
    out = "".join(flat(box(-2, c - half * s, w + 4, half * 2 * s), col, o) for s, col, o in ((1.35, colour, .35), (1, colour, .9), (.66, light(colour, .5), 1), (.32, WHITE, 1)))
    if part == "head":
        out = clip(f"M{w} 0V{h}H{w * .3}Q{w * .02} {c} {w * .3} 0z", out) + glow(w * .28, c, half * 1.7, colour) + flat(oval(w * .3, c, half * .8), WHITE)
    if part == "tail":
        out = clip(f"M0 0H{w * .5}Q{w * .9} {c} {w * .5} {h}H0z", out) + f'{glow(w * .6, c, half * 2, colour)}{flat(star(w * .6, c, half * 1.7, half * .7, 9, k * 17), light(colour, .6))}'
    return out


def boom(k, colour, w, h, count, people=ANYONE):
    step = {3: (1, 2, 4), 4: (0, 1, 2, 4), 6: range(6)}[count][k]
    r = min(w, h) * .48
    return f'<g transform="translate({n(w / 2)} {n(h / 2)}) scale({n(min(1.4, w / h) if w > h else 1)} 1)">{impact(step, r, colour, people)}</g>'


def missile(k, colour, w, h):
    return f'<g transform="translate({n(w / 2)} {n(h / 2)})">{glow(0, 0, w * .4, colour)}{solid("M-12 -3.6H4Q11 -3 13 0Q11 3 4 3.6H-12z", light(colour, .2), 1.2, 1)}{flat(f"M-12 -3L{-20 - k % 3 * 3} 0L-12 3z", "#ffe08a")}{solid("M-12 -4L-16 -8H-8z", EMBER, 1, .5)}{solid("M-12 4L-16 8H-8z", EMBER, 1, .5)}</g>'


def sphere(k, colour, w, h):
    """Gathering, wobbling, then bursting."""
    r = w * .4
    if k < 3:
        sx = (1, .9, 1.06)[k]
        return glow(w / 2, h / 2, w * .5, colour, .8) + solid(oval(w / 2, h / 2, r * sx, r / sx), colour, 1.4, 4, 1.4) + flat(oval(w / 2 - r * .3, h / 2 - r * .4, r * .3, r * .2), WHITE, .8) + line(f"M{n(w / 2 - r * .6)} {n(h / 2 + 4)}Q{w / 2} {n(h / 2 + r * .5)} {n(w / 2 + r * .6)} {n(h / 2)}", light(colour, .55), 2)
    return boom(k - 3, colour, w, h, 3, TINKERERS)


def crater(k, colour, w, h):
    out = flat(oval(w / 2, h - 5, w * .46, 4.4), dark(colour, .5), .8) + line(oval(w / 2, h - 5, w * .46, 4.4), light(colour, .3), 1.4)
    high = (.2, .45, .7, .9, .8)[k % 5] * (h - 8)
    return out + "".join(flat(f"M{n(w / 2 + a - 4)} {h - 5}Q{n(w / 2 + a)} {n(h - 5 - high * 1.2)} {n(w / 2 + a + 4)} {h - 5}z", c, .8) for a, c in ((-8, colour), (0, light(colour, .4)), (8, colour)))


def sparkle(k):
    r = (4, 10, 17, 20, 16, 8)[k]
    return flat(star(23.5, 23.5, r, r * .2, 4), "#fff6c8", .95) + flat(star(23.5, 23.5, r * .6, r * .16, 4, -45), WHITE, .9) + glow(23.5, 23.5, r, GOLD, .5)


def banner(text, w, colour):
    def frame(k):
        sign = f'<text x="{w / 2}" y="24.5" text-anchor="middle" font-family="Lato" font-weight="900" font-size="20" '
        return solid(f"M1 9Q{w / 2} {4 + k} {w - 1} 9V27Q{w / 2} {31 - k} 1 27z", colour, 1.3, 2) + sign + f'fill="none" stroke="{INK}" stroke-width="4.4" stroke-linejoin="round">{text}</text>' + sign + f'fill="{"#fff2a8" if k else "#ffffff"}">{text}</text>'
    return frame


TRAVELLER, MARSH, TINKER = "#5ab0f0", "#5ad08a", "#ff9a4a"
STRIPS = {
    0: (68, 264, 4, lambda k: boom(k, GOLD, 68, 66, 4)), 1: (30, 120, 4, lambda k: flat(box(-1, 15 - (6, 9, 7, 4)[k], 32, 2 * (6, 9, 7, 4)[k]), "#ffe08a", .7) + flat(box(-1, 12, 32, 6), WHITE, .9)),
    2: (66, 280, 4, lambda k: charge(k, GOLD, 66, 70)),
    4: (111, 68, 2, banner("HÒA", 111, "#7a8aa8")), 5: (90, 68, 2, banner("THUA", 90, "#8a5a6a")), 6: (125, 68, 2, banner("THẮNG", 125, "#e8654a")),
    7: (47, 282, 6, sparkle), 8: (10, 40, 4, lambda k: flat(oval(5, 5, (4, 3, 2.4, 1.6)[k]), (GOLD, "#fff6c8", SKY, "#d8f4ff")[k]) + line(oval(5, 5, (4, 3, 2.4, 1.6)[k]), INK, .7)),
}


SKILL_STRIPS = [   # numbers that share a drawing, frame width, strip height, frames, drawing by (step, colour)
    ((9, 31), 92, 525, 7, lambda k, c: aura(k, c, 92, 75), TRAVELLER), ((10, 32), 62, 372, 6, lambda k, c: charge(k, c, 62, 62), TRAVELLER),
    ((11, 33), 80, 352, 4, lambda k, c: beam(k, c, 80, 88, "head"), TRAVELLER), ((12, 34), 80, 352, 4, lambda k, c: beam(k, c, 80, 88, "body"), TRAVELLER),
    ((13, 35), 80, 352, 4, lambda k, c: beam(k, c, 80, 88, "tail"), TRAVELLER),
    ((14, 36), 72, 240, 3, lambda k, c: aura(k, c, 72, 80), MARSH), ((15, 37), 20, 42, 3, lambda k, c: charge(k, c, 20, 14), MARSH),
    ((16, 38), 65, 160, 4, lambda k, c: boom(k, c, 65, 40, 4, MARSH_PEOPLE), MARSH), ((17, 39, 40), 50, 300, 6, lambda k, c: missile(k, c, 50, 50), MARSH),
    ((18, 41, 42), 84, 168, 2, lambda k, c: move(missile(k, c, 50, 50), -0, 0, size=1.68), MARSH), ((19, 43), 90, 540, 6, lambda k, c: boom(k, c, 90, 90, 6, MARSH_PEOPLE), MARSH),
    ((20, 44), 180, 900, 6, lambda k, c: boom(k, c, 180, 150, 6, MARSH_PEOPLE), MARSH),
    ((21, 45), 62, 186, 3, lambda k, c: aura(k, c, 62, 62), TINKER), ((22, 46), 34, 80, 4, lambda k, c: charge(k, c, 34, 20), TINKER),
    ((23, 47, 48), 140, 560, 4, lambda k, c: boom(k, c, 140, 140, 4, TINKERERS), TINKER), ((24, 49), 64, 600, 6, lambda k, c: sphere(k, c, 64, 100), TINKER),
    ((25,), 36, 200, 5, lambda k, c: crater(k, c, 36, 40), TINKER), ((26, 50), 35, 200, 5, lambda k, c: crater(k, c, 35, 40), TINKER),
    ((27, 51), 50, 250, 5, lambda k, c: crater(k, c, 50, 50), TINKER), ((28, 52), 50, 240, 6, lambda k, c: crater(k % 5, c, 50, 40), TINKER),
]


def dust(k):
    """Dry earth behind the heels of somebody who runs to the right: it stays low and falls apart."""
    puffs = (((17, 20.6, 3.6, 2.5), (21, 19.4, 4, 3), (25, 21, 3.2, 2.2)), ((13, 19.8, 3.8, 2.6), (17, 21, 3, 2), (24, 20.4, 3.6, 2.4)), ((9, 20.6, 3.4, 2.2), (13, 21.8, 2.6, 1.6), (24, 21.6, 3, 1.8)),
             ((6, 20.8, 1.8, 1.2), (11, 22, 2, 1.2), (17, 22.8, 1.4, .9), (25, 22.4, 2, 1.1)), ((4, 21.4, 1, .7), (9, 22.6, 1.2, .8), (15, 23.2, .8, .6), (26, 23, 1.1, .7)))[k]
    return "".join(flat(oval(*p), "#d2bc94") for p in puffs) + "".join(flat(oval(x - rx * .06, y - ry * .2, rx * .9, ry * .78), "#e8d8b8") + flat(oval(x - rx * .2, y - ry * .5, rx * .5, ry * .32), "#f8eed6") for x, y, rx, ry in puffs)


def make(out):
    effect(out, 17, [Frame(move(lantern_whale(k), -110, -60), -110, -60, 110, 62) for k in range(3)], [0, 0, 0, 0, 1, 1, 1, 1, 0, 0, 0, 0, 2, 2, 2, 2])
    effect(out, 25, [Frame(move(island_turtle(k), -100, -60), -100, -60, 102, 62) for k in range(3)], [0, 0, 0, 0, 1, 1, 1, 1, 0, 0, 0, 0, 2, 2, 2, 2])
    for number, frames in FIXED.items():
        slow = [i for i in range(len(frames)) for _ in (0, 1)]
        effect(out, number, frames, slow)
    for number, (count, steps, bounds, draw) in decorations.MOVING.items():   # the client leaves out the first step of a round
        effect(out, number, [Frame(draw(k), *bounds) for k in range(count)], [0] + [k for k in range(count) for _ in range(steps)])
    for number, drawing, bounds, reach, steps in ((decorations.MIST, decorations.mist(), (-100, -44, 100, 2), 30, 500), (decorations.STREAK, decorations.streak(), (-100, -17, 100, 17), 60, 2400),
                                                  (decorations.SNOW_CLOUD, decorations.snow_cloud(), (-92, -84, 92, 22), 50, 2400), (decorations.WINTER_SUN, decorations.winter_sun(), (-62, -62, 62, 62), 0, 2)):
        effect(out, number, [Frame(drawing, *bounds)], [reach + round(reach * math.sin(2 * math.pi * i / steps)) for i in range(steps)], [(0, x, 0) for x in range(-reach, reach + 1)])
    effect(out, decorations.KITE, [Frame(move(distant(decorations.kite(k), "#8bcaff"), size=.7), -10, -14, 10, 34) for k in (0, 1, 2)], [i // 4 for i in range(480)],
           [((0, 1, 2, 1)[i // 2 % 4], round(9 * math.sin(math.pi * i / 60)), round(6 * math.sin(math.pi * i / 30))) for i in range(120)])
    effect(out, decorations.FLOCK, [Frame(decorations.flock(k), -24, -24, 32, 24) for k in range(4)], [i // 2 for i in range(2400)], [(i // 5 % 4, i - 100, -i // 30) for i in range(1200)])
    # Things on a back: one sequence for every way to move, closed by its number.
    for number in range(201, 255):
        frames = [Frame(move(BACKS[number % len(BACKS)](k), -9, 0), -13, -2, 35, 40) for k in range(4)]
        effect(out, number, frames, [0, 0, 0, 1, 1, 1, 2, 2, 2, 3, 3, 3, -502])
    giant(out, 100, {})
    giant(out, 101, {"#a8a2a6": "#7a6a9a", "#8fbf5a": "#c8a0f0", "#8ff0d8": "#ffb060"})
    gorvo(out)
    effect(out, 108, enlarged(mobs.turtle, KING_TURTLE, 1.36, (-1, -25, .9))[:12])
    effect(out, 109, enlarged(mobs.owl, QUEEN_OWL, 1.34, (1, -29, .8), 12))
    for number, (w, height, count, draw) in STRIPS.items():
        out.x4(f"/e/e_{number}", w, height, column([draw(k) for k in range(count)], w, height / count))
    for numbers, w, height, count, draw, colour in SKILL_STRIPS:
        for i, number in enumerate(numbers):
            tone = (colour, PLUM if i == 1 else GOLD, ROSE)[i]
            out.x4(f"/e/e_{number}", w, height, column([draw(k, tone) for k in range(count)], w, height // count))
    for k in range(5):
        out.x4(f"/e/d0{k}", 40, 24, dust(k))
        out.x4(f"/e/d1{k}", 40, 24, move(dust(k), 40, flip=True))
    for k in range(3):
        drops = scattered(5, 5 + k * 5, 2.8 - k * .5, SKY, k * 20, lambda x, y, s, i: solid(f"M{n(x)} {n(y - s * 1.5)}Q{n(x + s)} {n(y)} {n(x)} {n(y + s)}Q{n(x - s)} {n(y)} {n(x)} {n(y - s * 1.5)}z", "#8fdcf8", .8, .4, .3))
        for name in ("w", "sp"):
            out.x4(f"/e/{name}{k}", 40, 30, move(drops, 0, -6))
    out.x4("/e/nut2", 20, 20, line("M4 10.4L8.4 15L16 5", INK, 5) + line("M4 10.4L8.4 15L16 5", LEAF, 2.8))
    out.x4("/e/nut3", 20, 20, line("M5 5L15 15M15 5L5 15", INK, 5.4) + line("M5 5L15 15M15 5L5 15", EMBER, 3))
