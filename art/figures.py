"""People: heads, bodies and legs as single pictures, put together by the client's frame table."""
from pathlib import Path

from kit import *

# For every body frame: picture and place of head, leg and body. Places count from the feet, y upward.
FRAMES = [
    ((0, -13, 34), (1, -8, 10), (1, -9, 16)), ((0, -13, 35), (1, -8, 10), (1, -9, 17)),
    ((1, -10, 33), (2, -10, 11), (2, -8, 16)), ((1, -10, 32), (3, -12, 10), (3, -11, 15)),
    ((1, -10, 34), (4, -8, 11), (4, -7, 17)), ((1, -10, 34), (5, -12, 11), (5, -9, 17)),
    ((1, -10, 33), (6, -10, 10), (6, -8, 16)), ((0, -9, 36), (7, -5, 17), (7, -11, 25)),
    ((0, -7, 35), (0, -18, 22), (7, -10, 25)), ((1, -11, 35), (10, -3, 25), (12, -10, 26)),
    ((1, -11, 37), (11, -3, 25), (12, -11, 27)), ((0, -14, 34), (12, -8, 21), (9, -7, 31)),
    ((0, -12, 35), (8, -5, 14), (8, -15, 29)), ((1, -9, 34), (9, -12, 9), (10, -7, 19)),
    ((1, -13, 34), (9, -12, 9), (11, -10, 19)), ((1, -8, 32), (9, -12, 9), (2, -6, 15)),
    ((1, -8, 32), (9, -12, 9), (13, -12, 16)), ((0, -10, 31), (9, -12, 9), (7, -13, 20)),
    ((0, -11, 32), (9, -12, 9), (8, -15, 26)), ((0, -9, 33), (9, -12, 9), (14, -8, 18)),
    ((0, -11, 33), (9, -12, 9), (15, -6, 19)), ((0, -16, 31), (9, -12, 9), (9, -8, 28)),
    ((0, -14, 34), (1, -8, 10), (8, -16, 28)), ((0, -8, 36), (7, -5, 17), (0, -5, 25)),
    ((0, -9, 31), (9, -12, 9), (0, -6, 20)), ((2, -9, 36), (13, -5, 17), (16, -11, 25)),
    ((1, -9, 34), (8, -5, 13), (10, -7, 19)), ((1, -13, 34), (8, -5, 13), (11, -10, 19)),
    ((1, -8, 32), (8, -5, 13), (2, -6, 15)), ((1, -8, 32), (8, -5, 13), (13, -12, 16)),
    ((0, -9, 33), (8, -5, 13), (14, -8, 18)), ((0, -11, 33), (8, -5, 13), (15, -6, 19)),
    ((0, -16, 32), (8, -5, 13), (9, -8, 29)),
]
COUNT = {"head": 3, "body": 17, "leg": 14, "back": 2}
SIZE = {"head": (38, 38), "body": (68, 40), "leg": (36, 30)}
SLOT = {"head": 0, "leg": 1, "body": 2}


LOOKS = [line.split() for line in Path(__file__).with_name("looks.txt").read_text().splitlines()]
CUTS = {(words[1], int(words[2])): [int(n) for n in words[3:6]] for words in LOOKS if words[:1] == ["cut"]}


def parts():
    """The part lines of looks.txt."""
    for words in LOOKS:
        if words[:1] == ["part"]:
            yield int(words[1]), words[2], int(words[3]), int(words[4]), int(words[5])


def home(kind, picture):
    """Frame in which a picture is drawn, and the place of its upper left corner there."""
    for frame in FRAMES:
        index, x, y = frame[SLOT[kind]]
        if index == picture:
            return frame, x, -y
    return FRAMES[0], FRAMES[0][SLOT[kind]][1], -FRAMES[0][SLOT[kind]][2]


def neck(frame):
    return frame[0][1] + 12.5, -frame[0][2] + 20


# Legs --------------------------------------------------------------------------------------------------------
# Per picture: hip, knee and foot of the far leg, knee and foot of the near leg, counted from the hip; the turn of each foot.
LEGS = {
    0: ((1, -11), (-6, 0), (-13, -1), (-5, 3), (-12, 4), 70, 75),
    1: ((-.5, -8), (3, 3), (3.3, 6.3), (-2.6, 3), (-3, 6.3), 0, 0),
    7: ((1.5, -10), (5, 2), (3.5, 6), (-1, 4), (-3.5, 8), 25, 35),
    8: ((1, -9.5), (5.5, .5), (3.8, 4.2), (-2, 3.4), (-5, 6.5), 10, 40),
    9: ((-1, -6.8), (5, 1.2), (7, 5.1), (-5, 1.4), (-7.5, 5.1), 0, 0),
    10: ((2, -11.5), (5, 2), (1, 4.6), (7, -2.4), (14, -5), 20, -50),
    11: ((2, -12), (5, 2), (1, 5), (7, -1.6), (14.5, -3), 20, -45),
    12: ((-1, -12), (3.5, 3), (1.5, 7), (-3, 3.5), (-5, 8), 20, 35),
    13: ((1.5, -10), (5, 2), (3.5, 6), (-1, 4), (-3.5, 8), 25, 35),
}
for step in range(5):   # a run: the foot pushes back along the ground and swings forward above it
    def foot(phase):
        phase %= 1
        if phase < .5:
            return 7 - 28 * phase, 0, 0
        swing = (phase - .5) * 2
        return -7 + 14 * swing, -1.6 * (1 - swing) - 4.6 * math.sin(math.pi * swing), 50 * (1 - swing)
    hip = (.2, -8.2)
    (fx, fy, ft), (nx, ny, nt) = foot(step / 5 + .02), foot(step / 5 + .52)

    def knee(x, y):
        return (x * .5 + 2.2, 3 + y * .35)
    LEGS[2 + step] = (hip, knee(fx, fy), (fx, -1.7 + fy - hip[1]), knee(nx, ny), (nx, -1.7 + ny - hip[1]), ft, nt)


def leg(hip, knee_at, foot_at, turn, wear, far):
    """One leg with its boot."""
    hx, hy = hip
    tone = (lambda c: dark(c, .22)) if far else (lambda c: c)
    points = [(hx, hy), (hx + knee_at[0], hy + knee_at[1]), (hx + foot_at[0], hy + foot_at[1] - .6)]
    x, y = points[-1]
    shoe = f'<g transform="translate({n(x)} {n(y + .6)}) rotate({n(turn)})">' + \
        solid("M-2.3 -2.2C-1 -2.6 .9 -2.4 1.6 -1.4C3.4 -1 4.1 0 3.9 1.7H-2.4C-2.8 .6 -2.8 -1 -2.3 -2.2z", tone(wear["shoe"]), .9, .6, .4) + "</g>"
    if wear.get("bare"):
        return limb(points[:2] + [points[2]], 2.6, tone(wear["skin"]), .9) + shoe
    return limb(points, 3.2, tone(wear["cloth"]), .9) + shoe


def legs(picture, wear):
    hip, fk, ff, nk, nf, ft, nt = LEGS[picture]
    far = leg((hip[0] + 1.4, hip[1]), fk, ff, ft, wear, True)
    near = leg((hip[0] - 1.2, hip[1]), nk, nf, nt, wear, False)
    middle = ""
    if wear.get("skirt"):
        x, y = hip
        middle = solid(smooth((x - 4.4, y - 2), (x + 4.6, y - 2), (x + 6, y + 3.6), (x + .4, y + 4.6), (x - 5.8, y + 3.4)), wear["skirt"], .9, .8,
                       inside="".join(line(f"M{n(x + i)} {n(y - 1)}L{n(x + i * 1.4)} {n(y + 5)}", dark(wear["skirt"], .25), .7) for i in (-3, -1, 1, 3)))
    return far + near + middle


# Bodies ------------------------------------------------------------------------------------------------------
# Per picture, counted from the neck: hip; elbow and hand of the near arm; elbow and hand of the far arm; holds its tool.
BODIES = {
    0: ((-3, 7), (2, 3), (7, -2), (6, 1), (10, -4), 0),
    1: ((0, 7.2), (-5.2, 4), (-5.6, 7.6), (4.6, 4), (5.4, 7.4), 0),
    2: ((-2.2, 6.6), (-4.4, 5), (.6, 7), (4, 4), (5.5, 6), 0),
    3: ((-2.4, 6.4), (-6.6, 3.6), (-9.5, 6), (5.4, 3.4), (9, 2.6), 0),
    4: ((-2, 7), (-4, 5), (.4, 7.4), (3.4, 4.4), (5.4, 6.6), 0),
    5: ((-2, 7), (-1, 5.4), (5.5, 4.4), (1, 5), (-3, 7), 0),
    6: ((-2.2, 6.6), (-3, 5.4), (2.6, 6.4), (3, 4.6), (3.6, 7), 0),
    7: ((-3, 7), (-7.6, 1.4), (-11, -3.6), (7, 1), (10.4, -4), 0),
    8: ((-1, 7.2), (-7.4, .6), (-10.4, -6.4), (6, 1), (11, -1.4), 0),
    9: ((0, 7.2), (5.6, .6), (11.5, -6.4), (7, -1), (13, -11), 0),
    10: ((-3, 7), (4.6, 3.4), (12, 1.4), (-2, 5), (-5.5, 4), 1),
    11: ((-1, 7), (-5.4, 5.6), (-9, 4), (6, 3), (11.6, 1.6), 2),
    12: ((-2, 6), (-6.6, 1), (-10.4, -2.4), (5, 0), (9, -4), 0),
    13: ((-4, 6), (4, 4.4), (12.4, 3.4), (-6.4, 3.4), (-11.5, 3.6), 1),
    14: ((-3, 6.6), (5.6, 2.6), (11.6, .4), (-2, 5), (-5, 6), 1),
    15: ((-1, 6.8), (5, 1.6), (11.6, .8), (7, 1.4), (12, 2.6), 1),
    16: ((-3, 7), (1, 4), (6.4, 0), (6, 3), (9, -1), 0),
}


def arm(shoulder, elbow, hand, wear, far, tool=""):
    tone = (lambda c: dark(c, .2)) if far else (lambda c: c)
    sleeve = limb([shoulder, elbow, hand] if wear["sleeve"] == "long" else [shoulder, elbow], 2.9, tone(wear["arm"]), .9)
    skin = "" if wear["sleeve"] == "long" else limb([elbow, hand], 2.4, tone(wear["skin"]), .9)
    return skin + sleeve + tool + solid(oval(hand[0], hand[1], 2), tone(wear["hand"]), .9, .5, .3)


def held(hand, turn, wear, at_rest):
    if not at_rest:
        return ""
    turns = {1: turn + 24, 2: -152}   # thrust out, or drawn back over the shoulder
    return f'<g transform="translate({n(hand[0])} {n(hand[1])}) rotate({n(turns[at_rest])})">{wear["tool"]}</g>'


def body(picture, wear):
    frame, _, _ = home("body", picture)
    x, y = neck(frame)
    hip, ne, nh, fe, fh, tool = BODIES[picture]

    def p(q):
        return x + q[0], y + q[1]
    h = p(hip)
    lean = math.degrees(math.atan2(-hip[0], hip[1]))
    far = arm((x + 2.6, y + 2.6), p(fe), p(fh), wear, True)
    reach = math.degrees(math.atan2(nh[1] - ne[1], nh[0] - ne[0]))
    near = arm((x - 2.4, y + 2.8), p(ne), p(nh), wear, False, held(p(nh), reach, wear, tool))
    torso = smooth((x - 3.6, y + .6), (x + 3.8, y + .6), (x + 4.4, y + 3.4), (h[0] + 4.4, h[1] + .6), (h[0] + .2, h[1] + 1.8), (h[0] - 4.4, h[1] + .6), (x - 4.4, y + 3.4))
    return wear["under"](x, y, h, picture) + far + solid(torso, wear["cloth"], 1, 1, .5, wear["front"](x, y, h)) + wear["over"](x, y, h, lean, picture) + near


# Heads -------------------------------------------------------------------------------------------------------
SKIN = "#f2b98a"
SKIN_MARSH = "#a9d8a0"


def open_mouth(x, y):
    """Of a face in the same place; it covers the smile."""
    mouth = f"M{n(x + 2.7)} {n(y + 5.6)}h2.8q0 2 -1.4 2t-1.4 -2z"
    return flat(mouth, "#7a2f3a") + flat(oval(x + 4, y + 7.1, .85, .45), ROSE) + line(mouth, INK, .5)


def face(x, y, skin, eyes, look=0, blush=ROSE, mouth="smile"):
    """A face turned to the right; x, y is the middle of the head. The client lays closed eyes over the open ones."""
    out = solid(smooth((x - 8, y - 1), (x - 4.6, y - 7.6), (x + 2.6, y - 8.4), (x + 8.6, y - 3.6), (x + 9.2, y + 2.4), (x + 5.4, y + 7.4), (x - 1.4, y + 8), (x - 6.8, y + 5)), skin, 1, 1.2, 0)
    for ex, w in ((1.4, 1.45), (6.6, 1.3)):
        if look == 2:
            out += line(f"M{n(x + ex - 1.4)} {n(y + 2.8)}L{n(x + ex + 1.2)} {n(y + 3.8)}", INK, 1)
            continue
        out += flat(oval(x + ex, y + 3.3, w, 2.25), INK) + flat(oval(x + ex + .1, y + 3.9, w * .72, 1.4), eyes) + \
            flat(oval(x + ex - .35, y + 2.4, .62, .72), WHITE)
    out += flat(oval(x - 1.6, y + 5.8, 1.5, .8), blush, .4)
    if look == 1:
        return out + open_mouth(x, y)
    smiles = {"smile": f"M{n(x + 3.2)} {n(y + 6.3)}q1 .9 2 0", "flat": f"M{n(x + 3.2)} {n(y + 6.5)}h1.8"}
    return out + line(smiles[mouth], INK, .75)


def shape(x, y, *points):
    return smooth(*[(x + a, y + b) for a, b in points])


def hooded(x, y, look, cloth="#3f7fb5", lining="#f4d58a", hair="#6a3d2a"):
    """Traveller with the hood up."""
    back = 1.5 if look else 0
    out = solid(shape(x, y, (-11 - back, 1), (-9.5, -8), (-3, -12.4), (5, -11), (10.4, -4.6), (10, 4), (5, 9.4), (-4, 9.6), (-10 - back, 7)), cloth, 1.1, 1.5)
    out += face(x + .4, y + .6, SKIN, "#4a6fa8", look)
    out += solid(shape(x, y, (-7.4, -1), (-5.6, -7), (1, -9.4), (8, -6.4), (9.6, -1.6), (6.6, -3.4), (4.6, -1.2), (2, -4), (-.6, -1), (-3.4, -3), (-5.4, 1.4)), hair, .9, .8)
    hood = (f"M{n(x - 11.4 - back)} {n(y + 5)}C{n(x - 12.6 - back)} {n(y - 5)} {n(x - 6)} {n(y - 13)} {n(x + 1)} {n(y - 12.8)}"
            f"C{n(x + 8)} {n(y - 12.6)} {n(x + 11.6)} {n(y - 7)} {n(x + 10.8)} {n(y - 2.4)}C{n(x + 7.6)} {n(y - 8.4)} {n(x + 1)} {n(y - 9.4)} {n(x - 3)} {n(y - 7.6)}"
            f"C{n(x - 7.4)} {n(y - 5.4)} {n(x - 8.2)} {n(y)} {n(x - 6.4)} {n(y + 7.6)}C{n(x - 8.6)} {n(y + 8.4)} {n(x - 10.6)} {n(y + 7.6)} {n(x - 11.4 - back)} {n(y + 5)}z")
    rim = (f"M{n(x + 10.6)} {n(y - 3)}C{n(x + 7.6)} {n(y - 8.8)} {n(x + 1)} {n(y - 9.8)} {n(x - 3.2)} {n(y - 7.9)}C{n(x - 7.6)} {n(y - 5.6)} {n(x - 8.4)} {n(y)} {n(x - 6.6)} {n(y + 7.4)}")
    return out + solid(hood, cloth, 1.1, 1.3) + line(rim, INK, 2.6) + line(rim, lining, 1.3)


def banded(x, y, look, hair="#c8542f", band="#3f7fb5"):
    """Traveller with a headband and hair against the wind."""
    sway = 2 if look else 0
    out = solid(shape(x, y, (-8, 6), (-12.6 - sway, 5), (-9.6, 1.4), (-14 - sway, -1), (-9.4, -4), (-12 - sway, -8), (-5.6, -9.4), (2, -11), (7.6, -8), (9, -2), (0, 2)), hair, 1.1, 1.3)
    out += face(x + .4, y + .6, SKIN, "#5a7a3a", look)
    tail = solid(shape(x, y, (-8, -3.4), (-13.6 - sway, -3), (-16 - sway, .4), (-12 - sway, 1), (-8, -.6)), band, .9, .6)
    out += solid(shape(x, y, (-8.2, 1), (-8.4, -5), (-4, -10.6), (3.6, -12.4), (1.8, -9.8), (8.4, -9.4), (6.2, -7.4), (10, -4.6), (9.2, -2.4), (1, -3.6), (-5, -2.2)), hair, 1.1, 1)
    strap = f"M{n(x - 8)} {n(y - 2)}C{n(x - 3)} {n(y - 4.6)} {n(x + 4)} {n(y - 5.2)} {n(x + 9.4)} {n(y - 2.8)}"
    return tail + out + line(strap, INK, 3.6) + line(strap, band, 2)


def tailed(x, y, look, hair="#4a3a6a", clasp=GOLD):
    """Traveller with a long tail of hair."""
    sway = 3 if look else 0
    tail = solid(shape(x, y, (-5, -8), (-10.6 - sway, -9), (-14.6 - sway, -3), (-13 - sway, 6), (-15.4 - sway, 10.4), (-9.6 - sway, 8), (-8.6, 0)), hair, 1.1, 1.4)
    out = tail + solid(shape(x, y, (-9, 2), (-8.6, -6), (-3, -10.6), (4, -10.4), (9, -5), (8, 0), (-4, 7)), hair, 1.1, 1.2)
    out += face(x + .4, y + .6, SKIN, "#7a4a8c", look)
    out += solid(shape(x, y, (-8.4, 4.6), (-9, -3), (-5, -9.6), (2, -11.2), (8, -8.4), (10.2, -2), (7.4, -3.6), (4.4, -6), (0, -3.4), (-4.6, -1.4), (-6.4, 4)), hair, 1.1, 1)
    return out + solid(oval(x - 7.4, y - 8, 2.3), clasp, .9, .6)


def leaf_hat(x, y, look, leaf="#5fae4c", hair="#3c5a4a", braid=False, bud=False):
    """Marsh people: a wide leaf with a stem."""
    back = ""
    if braid:
        swing = 2 if look else 0
        back = limb([(x - 6, y + 2), (x - 9 - swing, y + 7), (x - 9.6 - swing, y + 12)], 3, hair, .9) + solid(oval(x - 9.7 - swing, y + 12.4, 1.9), GOLD, .8, .4)
    out = back + solid(shape(x, y, (-8.6, 4), (-9, -4), (-3, -9), (5, -8.6), (8.4, -3), (0, 4)), hair, 1, 1) + face(x + .4, y + .6, SKIN_MARSH, "#a8562f", look, "#e88a7a")
    out += solid(shape(x, y, (-8, 4.4), (-8.6, -2), (-3, -6), (5, -6), (9.4, -2), (6.6, -1.8), (4.6, .2), (1.6, -2.4), (-1.6, .2), (-5, -1), (-6.6, 4)), hair, .9, .7)
    tip = -1.4 if look else 0
    hat = (f"M{n(x - 15.6)} {n(y - 1 - tip)}C{n(x - 11)} {n(y - 5)} {n(x - 6)} {n(y - 12)} {n(x + .6)} {n(y - 13.4)}C{n(x + 7)} {n(y - 12)} {n(x + 12)} {n(y - 6.6)} {n(x + 15.4)} {n(y - 3.4 + tip)}"
           f"C{n(x + 8)} {n(y - 4.6)} {n(x - 6)} {n(y - 3.4)} {n(x - 15.6)} {n(y - 1 - tip)}z")
    veins = "".join(line(f"M{n(x + .6)} {n(y - 13)}Q{n(x + a * .5)} {n(y - 8)} {n(x + a)} {n(y - 3)}", light(leaf, .4), .8) for a in (-11, -5, 1, 7, 12))
    out += solid(hat, leaf, 1.1, 1.3, .8, veins)
    if bud:
        return out + solid(shape(x, y, (-2.4, -12.6), (-2.2, -15.6), (.6, -18), (3.4, -15.8), (3.6, -12.6), (.6, -11.6)), "#f08aa8", .9, .8, inside=line(f"M{n(x + .6)} {n(y - 18)}V{n(y - 11)}", "#fbd0dc", .9))
    return out + limb([(x + .6, y - 13), (x + 1.8, y - 16.4)], 1.2, dark(leaf, .2), .8)


def goggles(x, y, turn=-6, glass="#7fd6d0"):
    """Pushed up on the forehead."""
    strap = f"M{n(x - 9)} {n(y - 3.6)}Q{n(x)} {n(y - 7.6)} {n(x + 9.6)} {n(y - 4.6)}"
    lenses = "".join(solid(oval(x + a, y + b, 3.3, 3.1), "#c9853d", 1, .7) + flat(oval(x + a, y + b, 2), glass) + flat(oval(x + a - .6, y + b - .7, .8), WHITE, .9)
                     for a, b in ((.4, -6.4), (7, -5.8)))
    return line(strap, INK, 3.2) + line(strap, "#7a4a30", 1.6) + lenses


def wild(x, y, look, hair="#f0902f"):
    """Tinkerer whose hair stands up behind the goggles."""
    s = 1.5 if look else 0
    out = solid(shape(x, y, (-7, 6.4), (-11 - s, 4), (-9, 0), (-13 - s, -3.4), (-9.6, -6), (-10.4 - s, -11), (-4.6, -9.6), (-2.6 - s, -14.6), (1.8, -10.8), (6 - s, -13.6), (6.6, -8.6), (9, -4), (0, 3)), hair, 1.1, 1.4)
    out += face(x + .4, y + .6, SKIN, "#3a6a6a", look)
    out += solid(shape(x, y, (-8, 3.4), (-8.8, -3), (-4, -8), (4, -8.6), (9.6, -4.4), (8, -2.4), (5.4, -3.4), (2, -1.6), (-2, -3.4), (-5.4, -1), (-6.4, 4)), hair, .9, .7)
    return out + goggles(x, y)


def capped(x, y, look, cap="#8a4a4e", hair="#4a2f2a"):
    """Tinkerer with a cap, its peak to the front."""
    out = solid(shape(x, y, (-8.6, 6), (-9.6, -3), (-3, -9), (5, -9), (8.6, -3), (0, 4)), hair, 1, 1) + face(x + .4, y + .6, SKIN, "#3a6a6a", look)
    out += solid(shape(x, y, (-8.6, 5), (-9, -2), (-5, -4), (-5.6, 1), (-6.6, 5.6)), hair, .9, .6)
    out += solid(shape(x, y, (-10, -2), (-9.6, -8.6), (-3.4, -13), (4.6, -12.4), (9.4, -7.6), (10, -3.2), (0, -4.6)), cap, 1.1, 1.3, inside=line(f"M{n(x - .6)} {n(y - 13)}Q{n(x - 2)} {n(y - 8)} {n(x - 1)} {n(y - 3)}", dark(cap, .3), .9))
    out += solid(shape(x, y, (4, -4.4), (9.6, -4.6), (14, -1.4), (9, -1.8), (4.4, -2.4)), dark(cap, .2), 1, .6)
    return out + goggles(x - 1.4, y - 1, glass="#ffd978")


def buns(x, y, look, hair="#2f6f7a"):
    """Tinkerer with two buns."""
    s = 1 if look else 0
    out = solid(oval(x - 8.6 - s, y - 8.6, 4.6), hair, 1.1, 1.3) + solid(oval(x + 6.4 - s, y - 11, 4), hair, 1.1, 1.1)
    out += solid(shape(x, y, (-9, 5), (-9.6, -3), (-4, -9.4), (4.6, -9.6), (9, -4), (0, 4)), hair, 1.1, 1) + face(x + .4, y + .6, SKIN, "#8a4a2f", look)
    out += solid(shape(x, y, (-8.4, 6), (-9, -2), (-4, -8), (4, -8.4), (9.6, -4), (7, -1.4), (2, -5), (-3, -2), (-6, .4), (-6, 6)), hair, .9, .7)
    return out + goggles(x, y, glass="#f4a0b4")


def beard(x, y, colour, long=8):
    return solid(shape(x, y, (-5, 3.4), (-1, 5.4), (2.4, 4.4), (5.4, 5.2), (8.6, 2.6), (8, 7), (4, 7 + long * .5), (2.6, 6 + long), (-.6, 7 + long * .4), (-4.6, 7.4)), colour, .9, 1, .5,
                 line(f"M{n(x)} {n(y + 7)}L{n(x + 1.4)} {n(y + 4 + long)}M{n(x + 4)} {n(y + 7)}L{n(x + 3)} {n(y + 5 + long * .8)}", dark(colour, .16), .7))


def brows(x, y, colour):
    return line(f"M{n(x - .6)} {n(y - 1)}L{n(x + 2.8)} {n(y - 1.6)}M{n(x + 5.4)} {n(y - 1.6)}L{n(x + 8)} {n(y - .8)}", INK, 2.4) + \
        line(f"M{n(x - .6)} {n(y - 1)}L{n(x + 2.8)} {n(y - 1.6)}M{n(x + 5.4)} {n(y - 1.6)}L{n(x + 8)} {n(y - .8)}", colour, 1.2)


def crop(x, y, colour):
    """Short hair behind a face and over the brow."""
    return (solid(shape(x, y, (-8.8, 5), (-9.6, -3), (-4, -9.6), (4.6, -10), (9, -4), (0, 4)), colour, 1.1, 1),
            solid(shape(x, y, (-8.4, 4.6), (-9, -2), (-4, -8), (4, -8.6), (9.6, -4), (7, -2.6), (2, -4.6), (-3, -3), (-6, .4), (-6.6, 4.6)), colour, .9, .7))


def cloud_lady(x, y, look):
    back, brow = crop(x, y, "#f2eee8")
    top = solid(oval(x - 4, y - 13, 5, 4.2), "#f2eee8", 1.1, 1.2) + line(f"M{n(x - 8.6)} {n(y - 15)}L{n(x + 1.4)} {n(y - 11)}", INK, 2.2) + line(f"M{n(x - 8.6)} {n(y - 15)}L{n(x + 1.4)} {n(y - 11)}", EMBER, 1)
    return top + back + face(x + .4, y + .6, SKIN, "#6a7fa8", look) + brow + line(f"M{n(x - 1)} {n(y + 7)}q1.4 .8 2.4 .2", dark(SKIN, .3), .6)


def reed_elder(x, y, look):
    return leaf_hat(x, y, look, "#c9a94f", "#d8dcd0") + brows(x + .4, y + .6, "#eef0e6") + beard(x + .4, y + .4, "#eef0e6", 6)


def screw_lady(x, y, look):
    tail = solid(shape(x, y, (-6, -9), (-12, -12), (-16, -7), (-15, 0), (-12, -3), (-8, -2)), "#b5483a", 1.1, 1.3)
    back, brow = crop(x, y, "#b5483a")
    return tail + back + face(x + .4, y + .6, SKIN, "#3f7a5a", look) + brow + goggles(x, y, glass="#b9e88a")


def chest_face(x, y, look):
    """A box with a friendly look, for its talks."""
    out = solid(box(x - 12, y - 4, 25, 14, 2), WOOD, 1.1, 1.5) + solid(shape(x, y, (-12.6, -3), (-12, -9), (-6, -12.4), (6, -12.4), (13, -9), (13.6, -3)), light(WOOD, .15), 1.1, 1.2)
    out += solid(box(x - 2, y - 5.6, 5, 6, 1), GOLD, 1, .8)
    return out + "".join(flat(oval(x + e, y + 4, 1.5, 2.2), INK) + flat(oval(x + e - .3, y + 3.2, .6), WHITE) for e in (-5, 6)) + line(f"M{n(x - 1)} {n(y + 6)}q1.5 1.4 3 0", INK, .9)


def captain(x, y, look):
    back, brow = crop(x, y, "#5a4038")
    cap = solid(shape(x, y, (-10.4, -4), (-11, -9.6), (-4, -13.6), (6, -13), (11, -8.4), (10, -4)), "#f4ecd8", 1.1, 1.3) + \
        solid(shape(x, y, (-9.8, -3.4), (0, -6), (10, -5), (13.4, -2), (2, -3)), "#2f5a8a", 1, .8) + solid(star(x + 1, y - 8.6, 2.6, 1.2), GOLD, .8, .3)
    return back + face(x + .4, y + .6, SKIN, "#4a6fa8", look) + brow + beard(x + .4, y + .6, "#5a4038", 1) + cap


def duckweed(x, y, look):
    out = leaf_hat(x, y, look, "#3f9a7a", "#2f4a3a")
    return out + "".join(solid(oval(x + a, y + b, r), "#8fd06a", .7, .5) for a, b, r in ((-8, -6, 2), (-3.6, -9, 2.3), (6, -8.4, 2.2), (10, -5.4, 1.7)))


def chimney_hat(x, y, look):
    back, brow = crop(x, y, "#3a3440")
    hat = solid(box(x - 6.6, y - 17.4, 13, 12.6, 1.6), "#4a4658", 1.1, 1.6) + flat(box(x - 6, y - 9.4, 12, 2.6), "#c8604f") + solid(shape(x, y, (-11.4, -4), (-10, -6.6), (0, -6.2), (11, -6.8), (12.4, -4.2), (0, -3.2)), "#4a4658", 1.1, .9)
    return back + face(x + .4, y + .6, SKIN, "#3a6a6a", look) + brow + brows(x + .4, y + 1, "#3a3440") + \
        solid(shape(x, y, (-1, 5.4), (3, 3.8), (5, 5), (8, 3.8), (10.4, 6), (6, 6.8), (4, 6.4), (1, 7.2)), "#3a3440", .8, .5) + hat


def pine_elder(x, y, look):
    return hooded(x, y, look, "#4a8a5a", "#f2e4c0", "#eeeae2") + brows(x + .4, y + .4, WHITE) + beard(x + .4, y + .4, "#f4f0e8", 8)


def lily_elder(x, y, look):
    petal = "M0 0C-4.4 -3.6 -3.4 -9 0 -11.4C3.4 -9 4.4 -3.6 0 0z"
    petals = "".join(f'<g transform="translate({n(x + a * .05)} {n(y - 5.6)}) rotate({a})">{solid(petal, c, .9, .9)}</g>'
                     for a, c in ((-66, "#ef9ab8"), (66, "#ef9ab8"), (-34, "#f7b9cd"), (34, "#f7b9cd"), (0, "#fbd7e2")))
    out = solid(shape(x, y, (-9, 7), (-10.4, -2), (-4, -9), (5, -9), (9, -3), (0, 4)), "#dfe6da", 1.1, 1) + face(x + .4, y + .6, SKIN_MARSH, "#8a4a7a", look, "#e88a7a")
    return out + solid(shape(x, y, (-8.4, 8), (-9.6, -1), (-4, -7.4), (4, -7.8), (9.6, -3.4), (4, -4.4), (-3, -2), (-6, 1), (-6, 8)), "#dfe6da", .9, .8) + petals


def copper_elder(x, y, look):
    out = face(x + .4, y + .2, SKIN, "#3a5a7a", look) + solid(shape(x, y, (-8.8, 4), (-10.4, 0), (-8.6, -4), (-6, -1), (-6.6, 4)), "#dcd6cc", .9, .6)
    out += flat(shape(x, y, (-3, -6), (0, -7.4), (3, -7), (0, -5.6)), WHITE, .5) + brows(x + .4, y + .6, "#e8e2d8")
    out += solid(shape(x, y, (-4.6, 7), (-3, 4.4), (2, 3.4), (4.6, 4.8), (7.4, 3.4), (12, 4.6), (13.4, 7.6), (9, 8), (4.6, 7), (0, 8.6)), "#e8e2d8", .9, .9)
    return out + line(f"M{n(x + 7)} {n(y + 3.2)}m-3 0a3 3 0 1 0 6 0a3 3 0 1 0 -6 0", INK, 1.8) + line(f"M{n(x + 7)} {n(y + 3.2)}m-3 0a3 3 0 1 0 6 0a3 3 0 1 0 -6 0", GOLD, .9)


def pedlar(x, y, look):
    out = face(x + .4, y + .6, SKIN, "#7a4a2f", look)
    scarf = solid(shape(x, y, (-9, 6), (-10.4, -3), (-4, -11), (4, -11.4), (10.4, -5), (9, -2.6), (2, -5), (-4, -3), (-6.4, 1), (-5.4, 6.4)), "#d9534f", 1.1, 1.3, .7,
                  "".join(flat(oval(x + a, y + b, 1), "#ffe9b0") for a, b in ((-7.6, 0), (-6, -5), (-1.6, -8.4), (4, -9), (-8, 4.4))))
    return out + scarf + solid(shape(x, y, (-8.6, 3), (-13.6, 3.4), (-12, 6.4), (-8, 6.4)), "#d9534f", .9, .6)


def shell_hat(x, y, look):
    out = crop(x, y, "#e8e4da")[0] + face(x + .4, y + .6, SKIN, "#5a7a9a", look) + brows(x + .4, y + .4, WHITE) + beard(x + .4, y + .4, "#f0ece2", 5)
    shell = solid(shape(x, y, (-10.6, -3), (-11, -10), (-4, -16.4), (5, -15), (10.4, -9), (11, -3), (0, -5)), "#e8a87a", 1.1, 1.5)
    spiral = f"M{n(x - 8)} {n(y - 6)}C{n(x - 6)} {n(y - 14)} {n(x + 6)} {n(y - 14)} {n(x + 6)} {n(y - 9)}C{n(x + 5)} {n(y - 6)} {n(x - 2)} {n(y - 6.4)} {n(x - 1.4)} {n(y - 9.4)}C{n(x - .6)} {n(y - 11)} {n(x + 2)} {n(y - 10.4)} {n(x + 2)} {n(y - 9)}"
    return out + shell + line(spiral, "#b5654a", 1.3)


def moustache(x, y, colour):
    return solid(shape(x, y, (-.6, 6.2), (1.6, 4.6), (4, 4.9), (6.6, 4.5), (9, 6), (7, 7.2), (4.2, 6.4), (1.6, 7.4)), colour, .8, .5)


def sea_uncle(x, y, look):
    return banded(x, y, look, "#8a7f78", "#e8654a") + brows(x + .4, y + .8, "#8a7f78") + moustache(x + .4, y + .6, "#8a7f78")


def pond_aunt(x, y, look):
    flower = "".join(solid(oval(x - 6 + a, y - 7.4 + b, 1.9), "#f7b2c8", .8, .4) for a, b in ((-2, 0), (2, 0), (0, -2), (0, 2))) + flat(oval(x - 6, y - 7.4, 1.2), GOLD)
    return leaf_hat(x, y, look, "#7fb84a", "#5a3f30", braid=True) + flower


def grey_uncle(x, y, look):
    return wild(x, y, look, "#b8bcc4") + moustache(x + .4, y + .6, "#d8dade")


def machine_head(x, y, look):
    """A boiler with a lamp on top; its eyes glow, or are slits."""
    glow_of = "#8ff0ff"
    eyes = "".join(flat(box(x + ex - 1.9, y + .6, 3.8, 1.2, .6), glow_of) if look == 2 else solid(oval(x + ex, y + 1, 2.1), glow_of, .9, .3) for ex in (.4, 6.6))
    grille = "".join(line(f"M{n(x + a)} {n(y + 5)}V{n(y + 7.4)}", INK, .9) for a in (.6, 2.6, 4.6, 6.6))
    lamp = limb([(x - 1, y - 10), (x - 1, y - 12)], 1.4, "#7f8c9a", .8) + solid(oval(x - 1, y - 12.8, 2.1), EMBER if look == 1 else GOLD, .9, .5)
    return lamp + solid(box(x - 10.4, y - 10, 20.4, 19.4, 5), "#a8b4c0", 1.1, 1.6, .8, flat(box(x - 11, y - 5.4, 22, 1.2), "#7f8c9a")) + \
        solid(box(x - 3.4, y - 2.6, 13.2, 6.6, 2.4), "#3a3f52", .9, .5) + eyes + grille + solid(oval(x - 6.8, y + 1.4, 2.5), "#c98a52", .9, .6)


HEADS = {64: hooded, 30: banded, 31: tailed,
         9: leaf_hat, 29: lambda x, y, look: leaf_hat(x, y, look, "#4f9fa0", "#6a4a3a", bud=True),
         32: lambda x, y, look: leaf_hat(x, y, look, "#a8bf45", "#2f3f5a", braid=True),
         6: wild, 27: capped, 28: buns,
         70: cloud_lady, 73: reed_elder, 76: screw_lady, 79: chest_face, 82: captain, 83: duckweed, 84: chimney_hat,
         85: pine_elder, 86: lily_elder, 87: copper_elder, 88: pedlar, 89: shell_hat, 90: sea_uncle, 91: pond_aunt, 92: grey_uncle, 93: machine_head}


# Clothes -----------------------------------------------------------------------------------------------------

def no_cloth(*_):
    return ""


STILL = (1, 9, 15)                            # pictures in which nobody moves on
SWING = {2: 3, 3: 1, 4: -2, 5: -1, 6: 2}      # how high cloth flies in each picture of a run


def cloak(colour, scarf):
    def under(x, y, h, picture):
        fly, swing = (0 if picture in STILL else 4.5), SWING.get(picture, 0)
        return solid(smooth((x - 1, y), (x - 4.8, y + 1.6), (h[0] - 7 - fly, h[1] + .4 - fly * .9 - swing * .7), (h[0] - 8.2 - fly * 1.2, h[1] + 3.8 - fly * 1.2 - swing), (h[0] - 1, h[1] + 3.4 - fly * .3), (x + 3, y + 3)), dark(colour, .12), 1, 1.2)

    def over(x, y, h, lean, picture):
        fly = 0 if picture in STILL else 3
        late = (SWING.get(picture, 0) + SWING.get(picture - 1 if picture > 2 else 6, 0)) / 2 if picture in SWING else 0   # half a step behind the cloak
        collar = solid(smooth((x - 5.4, y + .4), (x, y - .8), (x + 5.4, y + .4), (x + 4.6, y + 3), (x, y + 3.8), (x - 5, y + 3)), scarf, .9, .8)
        end = solid(smooth((x - 3.6, y + 1.4), (x - 7.4 - fly, y + 2.4 - fly * .4 - late * .6), (x - 8.6 - fly, y + 5 - fly - late), (x - 4.6, y + 4)), scarf, .9, .7)
        return end + collar
    return under, over


def leaf_cape(colour):
    def over(x, y, h, lean, picture):
        lift = (0 if picture in STILL else 1) + (SWING.get(picture, 0) > 0)
        rows = ""
        for i in (-2, 2, 0):
            a = x + i * 1.7
            rows += solid(smooth((a - 2, y), (a + 2, y), (a + 3 + i * .5, y + 4.6 - lift), (a + i * .6, y + 7.4 - lift), (a - 3 + i * .5, y + 4.6 - lift)), colour if i else light(colour, .14), .85, .8,
                          inside=line(f"M{n(a)} {n(y)}L{n(a + i * .5)} {n(y + 7)}", light(colour, .4), .6))
        return rows + solid(smooth((x - 4.4, y - .2), (x, y - 1), (x + 4.6, y - .2), (x + 4, y + 1.8), (x, y + 2.2), (x - 4, y + 1.8)), "#e8c46a", .85, .5)
    return over


def tool_belt(apron, strap):
    def front(x, y, h):
        return flat(smooth((x - 1.4, y + 2.2), (x + 3.6, y + 2.2), (h[0] + 4.2, h[1] + 2), (h[0] - 1.6, h[1] + 2)), apron)

    def over(x, y, h, lean, picture):
        belt = f'<g transform="translate({n(h[0])} {n(h[1] - .6)}) rotate({n(lean * .5)})">'
        belt += solid(box(-4.9, -1.2, 9.8, 2.4, .8), strap, .9, .5) + solid(box(-5.4, -.4 - (SWING.get(picture, 0) > 0), 3, 3.6, .7), light(strap, .2), .8, .5)
        belt += solid(box(.2, -1.5, 2.9, 2.9, .6), GOLD, .8, .4) + "</g>"
        collar = solid(smooth((x - 4.4, y - .2), (x, y - .8), (x + 4.6, y - .2), (x + 3.8, y + 1.8), (x, y + 2.6), (x - 4, y + 1.8)), "#e8654a", .85, .5)
        return collar + belt
    return front, over


STAFF = limb([(-7, 0), (13, 0)], 1.5, "#a8703f", .8) + solid(smooth((12, -2.4), (16.4, -1.6), (17, 1.6), (12.4, 2.4)), "#8fd8ec", .8, .5)
REED = limb([(-3, 0), (6, -1), (12, 1.4), (17, -1)], 1.2, "#c9b45a", .75) + solid(smooth((15, -2.6), (20, -2), (19.4, .8), (15.4, 0)), "#8a5a3a", .75, .4)
WRENCH = limb([(-3, 0), (9, 0)], 2, "#aab4bc", .85) + solid("M8 -2.2L11.6 -4L14.6 -2.8L12 -1.2V1.2L14.6 2.8L11.6 4L8 2.2z", "#c8d2d8", .85, .6)


def traveller(colour, scarf, shirt, tool=STAFF):
    under, over = cloak(colour, scarf)
    return dict(cloth=shirt, arm=light(colour, .2), sleeve="long", skin=SKIN, hand=SKIN, under=under, over=over, front=no_cloth, tool=tool)


def marsh(leaf, cloth):
    return dict(cloth=cloth, arm=cloth, sleeve="short", skin=SKIN_MARSH, hand=SKIN_MARSH, under=no_cloth, over=leaf_cape(leaf), front=no_cloth, tool=REED)


def tinkerer(cloth, apron, sleeve, glove="#8a4f35"):
    front, over = tool_belt(apron, "#5d3a2e")
    return dict(cloth=cloth, arm=sleeve, sleeve="long", skin=SKIN, hand=glove, under=no_cloth, over=over, front=front, tool=WRENCH)


BODY_WEAR = {
    2: traveller("#3f7fb5", "#f0662e", "#dcc49a"), 57: traveller("#6a4a9a", GOLD, "#e8e0f0"),
    13: marsh("#5fae4c", "#d9b868"), 59: marsh("#2f9a8a", "#f0d9a0"),
    8: tinkerer("#55607a", "#c98a4a", "#f1dcb8"), 61: tinkerer("#7a3f4a", "#b8c2cc", "#e8a050", "#4a4658"),
    71: traveller("#a8b8d8", "#e8506a", "#f4f0e8"), 74: marsh("#c9a94f", "#8a9a5a"), 77: tinkerer("#3f7a6a", "#e8c070", "#f4e4d0"),
    94: tinkerer("#8f9cab", "#c98a52", "#a8b4c0", "#c98a52"),
}
LEG_WEAR = {
    1: dict(cloth="#8a6a4f", shoe="#6b3f2c", skin=SKIN), 58: dict(cloth="#5a4a7a", shoe="#c9953d", skin=SKIN),
    12: dict(cloth=SKIN_MARSH, skin=SKIN_MARSH, shoe="#b98a4a", bare=True, skirt="#d9b868"),
    60: dict(cloth=SKIN_MARSH, skin=SKIN_MARSH, shoe="#7a5a3a", bare=True, skirt="#2f9a8a"),
    7: dict(cloth="#55607a", shoe="#4a3442", skin=SKIN), 62: dict(cloth="#7a3f4a", shoe="#b5793f", skin=SKIN),
    72: dict(cloth="#c8bcd0", shoe="#7a5a6a", skin=SKIN, skirt="#a8b8d8"),
    75: dict(cloth=SKIN_MARSH, skin=SKIN_MARSH, shoe="#8a6a3a", bare=True, skirt="#8a9a5a"),
    78: dict(cloth="#3f7a6a", shoe="#6b3f2c", skin=SKIN), 95: dict(cloth="#8f9cab", shoe="#c98a52", skin=SKIN),
}


def picture(kind, part, index):
    """One small picture, in coordinates from the feet."""
    if part in (80, 81):   # the storage box is all head
        return ""
    if kind == "head":
        _, x, y = home(kind, index)
        head = HEADS[part](x + 12.5, y + 11.4, index)
        return move(head, turn=2, about=(x + 12.5, y + 20)) if index == 1 else head   # looks where it runs
    if kind == "body":
        return body(index, BODY_WEAR[part])
    return legs(index, LEG_WEAR[part])


def closed_eyes(skin, lower):
    """Laid over the eyes for a moment, 12 x 8; the eyes' middle lies 2.3 below its upper edge, or one more."""
    return "".join(flat(oval(x, 2.3 + lower, 2, 2.75), skin) + line(f"M{n(x - 1.3)} {n(2.9 + lower)}q1.3 1.1 2.6 0", INK, .9) for x in (3.3, 8.5))


# Heads and clothes of players; all others belong to people who stand still.
PLAYERS = (64, 30, 31, 9, 29, 32, 6, 27, 28, 2, 13, 8, 1, 12, 7, 57, 59, 61, 58, 60, 62)


def small_pictures(of=None):
    """(number, width, height, drawing) of every picture of these parts, or of all."""
    for part, kind, first, dx, dy in parts():
        if of and part not in of:
            continue
        for index in range(COUNT[kind]):
            _, x, y = home(kind, index)
            cut, w, h = CUTS.get((kind, index), (0, *SIZE[kind]))
            yield first + index, w, h, move(picture(kind, part, index), -(x + dx + cut), -(y + dy))


def make(out):
    for number, w, h, drawing in small_pictures():
        out.x4(f"/SmallImage/Small{number}", w, h, drawing)
    out.x4("/mainImage/myTexture2dmat-trai-dat", 12, 8, closed_eyes(SKIN, 0))
    out.x4("/mainImage/myTexture2dmat-olvren", 12, 8, closed_eyes(SKIN_MARSH, 1))
