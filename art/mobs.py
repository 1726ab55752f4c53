"""The creatures. All look to the right; the origin lies between their feet.

Frames: 0, 1 stand; 1, 2, 3 walk; 4 to 6 strike; 7 to 9 shoot; 10, 11 hurt.
"""
from kit import *
from scenery import gear
from sprites import Frame, mob


class Pose:
    def __init__(self, step=0, bob=0, reach=0, spit=0, hurt=0, walk=0):
        self.step = step      # -1, 0, 1: which foot is in front, or how the wings stand
        self.bob = bob        # 0 to 1: pressed down a little
        self.reach = reach    # below 0 draws back, above 0 strikes
        self.spit = spit      # the same for shots
        self.hurt = hurt
        self.walk = walk      # leans forward on its way
        self.passing = walk and step == 0   # the feet pass one another: the body is at its highest


POSES = [Pose(-1), Pose(-1, 1), Pose(0, 0, walk=1), Pose(1, 1, walk=1), Pose(-1, 1.4, -1), Pose(1, -.6, 1), Pose(0, .4, .4),
         Pose(-1, 1.4, 0, -1), Pose(0, -.4, 0, 1), Pose(0, .4, 0, .3), Pose(-1, .4, 0, 0, 1), Pose(1, 1.2, 0, 0, 2)]


def eye(x, y, pose, r=2.6, colour=INK, angry=True):
    """One eye; closed when hurt."""
    if pose.hurt > 1:   # all goes round
        turns = [(x + r * 1.15 * i / 14 * math.cos(i * .9), y + r * 1.15 * i / 14 * math.sin(i * .9)) for i in range(15)]
        return flat(oval(x, y, r * 1.2), WHITE) + line(smooth(*turns, closed=False), INK, .9)
    if pose.hurt:
        return line(f"M{n(x - r * .7)} {n(y - r * .6)}L{n(x + r * .5)} {n(y)}L{n(x - r * .7)} {n(y + r * .6)}", INK, 1.3)
    out = flat(oval(x, y, r, r * 1.12), INK) + flat(oval(x, y, r * .82, r * .94), WHITE) + flat(oval(x + r * .25, y + r * .1, r * .56, r * .72), colour) + flat(oval(x, y - r * .34, r * .24), WHITE)
    if angry and (pose.reach or pose.spit):
        out += line(f"M{n(x - r * 1.1)} {n(y - r * 1.2)}L{n(x + r)} {n(y - r * .7)}", INK, 1.6)
    return out


def pressed(svg, pose):
    """Breathing: lower and wider; it leans into its way, far back before a strike, and into the strike."""
    sx, sy = 1 + pose.bob * .03, 1 - pose.bob * .05
    lean = pose.walk * 3 + pose.reach * (6 if pose.reach > 0 else 12) + (pose.spit * 8 if pose.spit < 0 else 0) + (-9 if pose.hurt else 0)
    return f'<g transform="translate({n(pose.reach * 2.4)} {-2 if pose.passing else 0}) rotate({n(lean)}) scale({n(sx)} {n(sy)})">{svg}</g>'


def foot(x, y, colour, s=1, lift=0):
    return solid(smooth((x - 3.2 * s, y - lift), (x - 2.6 * s, y - 3 * s - lift), (x + 1 * s, y - 3.2 * s - lift), (x + 4 * s, y - 1.4 * s - lift), (x + 4 * s, y - lift)), colour, 1, .7, .4)


def stride(p, side):
    """(forward, up) of a foot: one of each pair goes back while the other is swung forward. Who leans back or falls stands closer."""
    return (2 if p.reach or p.spit or p.hurt else 5) * p.step * side, 3.5 if p.passing and side > 0 else 0


def paw(x, p, side, colour, s=1):
    forward, up = stride(p, side)
    return foot(x + forward, 0, colour, s, up)


def scarecrow(p):
    sway = {0: 0, 1: 3}.get(p.bob, 0) + p.hurt * -7
    pole = limb([(0, 0), (0, -20)], 2.6, WOOD)
    body = solid(smooth((-6, -30), (6, -30), (8, -16), (5, -12), (-5, -12), (-8, -16)), "#c9744a", 1.1, 1.6, .9, flat(box(-9, -22, 18, 2), "#f0c070") + flat(box(1, -20, 5, 5, .6), SKY))
    arms = limb([(-16, -26), (16, -27)], 4.4, "#c9744a") + "".join(line(f"M{a} -26l{b} {c}", INK, 2.2) + line(f"M{a} -26l{b} {c}", GOLD, 1.1) for a, b, c in ((-17, -4, -3), (-17, -5, 1), (-17, -3, 4), (17, 4, -3), (17, 5, 1), (17, 3, 4)))
    head = solid(oval(0, -37, 8, 7.6), "#f2dca8", 1.1, 1.6) + ("".join(line(f"M{x - 1.6} -39l3.2 3.2M{x + 1.6} -39l-3.2 3.2", INK, 1.1) for x in (-2, 4.4)) if p.hurt else flat(oval(-2, -37.6, 1.4, 1.8), INK) + flat(oval(4.4, -37.6, 1.4, 1.8), INK))
    head += line("M-3 -33Q1.5 -31 6 -33.4M-1 -33.4v1.8M2 -32.8v1.8", INK, .9) + solid("M-13 -41Q0 -46 13 -41.4L11 -39.4Q0 -43 -11 -39.4z", "#b98a4a", 1.1, .8) + solid("M-7 -42.6L-3 -52L7 -49L8 -43Q0 -45.4 -7 -42.6z", "#b98a4a", 1.1, 1.2, .7, flat("M-9 -45L9 -45.6V-42H-9z", EMBER))
    straw = "".join(line(f"M{x} -13l{b} 6", INK, 2) + line(f"M{x} -13l{b} 6", GOLD, 1) for x, b in ((-4, -2), (-1, 0), (2, 1), (5, 2)))
    return pole + f'<g transform="rotate({sway} 0 -10)">{straw}{arms}{body}{head}</g>', (-24, -56, 24, 2)


def snail(p):
    stretch = p.step * 2.4 + max(0, p.reach) * 5
    wave = {-1: (3, 0), 0: (0, 3), 1: (-1, 0)}[p.step]   # runs forward along the foot
    foot_d = smooth((-19 + p.step * 2, 0), (-12, -5 - wave[0]), (4, -6.4 - wave[1]), (14 + stretch, -8), (17 + stretch, -3), (15 + stretch, .4), (0, .6))
    neck = solid(smooth((6, -2), (8 + stretch * .6, -12), (8 + stretch, -21 - p.bob), (13 + stretch, -24), (18 + stretch, -20), (17 + stretch, -12), (15 + stretch, 0)), "#f2c58a", 1.1, 1.6)
    shell = solid(oval(-3, -15, 13.4, 12.6), "#c86a5a", 1.2, 2.2) + line("M-3 -15C1 -19 5 -14 2 -10C-3 -5 -12 -9 -11 -17C-9 -25 2 -26 7 -19", dark("#c86a5a", .35), 1.7)
    x, y = 13 + stretch, -20 - p.bob
    stalks = limb([(x - 1, y), (x - 1.5, y - 8)], 1.2, "#f2c58a", .8) + limb([(x + 3.4, y), (x + 5, y - 7)], 1.2, "#f2c58a", .8)
    beret = solid(smooth((x - 8, y - 5), (x - 5, y - 9.6), (x + 3, y - 10), (x + 7, y - 6.4), (x + 2, y - 4.4), (x - 5, y - 3.6)), "#3f5fa8", 1.1, 1) + solid(oval(x - .6, y - 10.6, 1.2), "#3f5fa8", .8, .3)
    ball = solid(oval(x + 10, y + 6, 3), "#b8e87a", .9, .8) if p.spit > .5 else ""
    return pressed(solid(foot_d, "#f2c58a", 1.1, 1.2) + move(shell, turn=(-5, 3, 6)[p.step + 1], about=(-3, -3)) + neck + eye(x + 2.6, y + 2, p, 2.5, "#5a3a2a") + line(f"M{n(x + .5)} {n(y + 7.4)}q2 {2 if not p.hurt else -1.6} 4 0", INK, 1) + beret + ball, p), (-24, -42, 36, 4)


def crab(p):
    legs_ = ""
    for s in (-1, 1):
        for i in range(3):   # every other leg is on its way while the rest carries
            forward, up = stride(p, 1 if (i + (s > 0)) % 2 else -1)
            legs_ += limb([(s * 9, -8), (s * (15 + i * 2) + forward * .4, -9 + i * 2 - up), (s * (15.5 + i * 2.6) + forward * .8, -up)], 2.2, "#d9534a")
    open_ = 3 if p.reach < 0 or p.spit < 0 else 1.2

    def claw(s):
        x, y = s * 17 + max(0, p.reach) * 7, -20 - (4 if p.reach < 0 else 0) + max(0, p.reach) * 3 + p.walk * p.step * s * 2.4 - (p.passing and s * 2)
        return limb([(s * 11, -12), (x - s * 2, y + 5)], 3, "#d9534a") + solid(smooth((x - 5, y + 3), (x - 5.4, y - 4), (x - 1, y - 8 - open_), (x + .4, y - 3), (x + 2, y - 7.4 - open_), (x + 6, y - 3), (x + 5, y + 4), (x, y + 6)), "#f0705a", 1.2, 1.6)
    shell = solid(smooth((-13, -8), (-12, -16), (-5, -21), (5, -21), (12, -16), (13, -8), (6, -3), (-6, -3)), "#8fa3b8", 1.3, 2.4, 1.1, line("M-13 -12H13M0 -22V-12", dark("#8fa3b8", .3), 1.2) + "".join(flat(oval(x, -15, 1.1), GOLD) for x in (-7, 7)))
    face = solid(smooth((-8, -6), (-7, -11), (7, -11), (8, -6), (0, -3)), "#f0705a", 1, .8)
    eyes = limb([(-3.6, -20), (-4, -25)], 1.2, "#d9534a", .8) + limb([(4.4, -20), (5, -25)], 1.2, "#d9534a", .8) + eye(-4, -26.4, p, 2.5, "#3a2a4a") + eye(5, -26.4, p, 2.5, "#3a2a4a")
    foam = "".join(solid(oval(13 + i * 4, -8 - i * 2, 2.4 - i * .4), "#d8f4ff", .8, .4) for i in range(3)) if p.spit > .5 else ""
    return legs_ + pressed(claw(-1) + shell + face + line("M-2 -6.4Q1 -4.8 4 -6.4", INK, 1) + eyes + claw(1) + foam, p), (-33, -36, 36, 3)


def runner(p):
    s = p.step
    far, near = (-6.6, 6.2) if s < 0 else (-1, 1.6) if s == 0 else (6.6, -6.6)
    up = 3.5 if p.passing else 0
    feet = foot(far, 0, "#8a4f35", .95, up) + foot(near, 0, "#a8623f", .95)
    legs_ = limb([(-3, -8), (far, -2.4 - up)], 2.2, "#f6ead2") + limb([(3, -8), (near, -2.4)], 2.2, "#f6ead2")
    body = solid(smooth((-8, -8), (-7.4, -19), (7.6, -19), (8.6, -8), (0, -4.6)), "#f6ead2", 1.1, 1.8)
    arms = limb([(-7, -13), (-11, -10 + s * 3)], 1.8, "#f6ead2") + limb([(8, -13), (12 + max(0, p.reach) * 5, -12 - s * 2 - p.reach * 3)], 1.8, "#f6ead2")
    cap = solid(smooth((-16, -18), (-14, -27), (-5, -34), (7, -34), (15, -27), (17, -18), (8, -15.6), (-7, -15.6)), "#e0503f", 1.3, 2.4, 1.1, "".join(flat(oval(x, y, r, r * .84), "#fff3dc") for x, y, r in ((-8, -25, 2.8), (1, -30, 2.6), (10, -24, 3), (1, -21, 2))))
    spores = "".join(flat(oval(18 + i * 4, -20 - i * 3 + i % 2 * 5, 1.8), "#c8e07a") for i in range(4)) if p.spit > .5 else ""
    cap = move(cap, y=2 if p.passing else -2 * p.walk, turn=-4 * p.walk, about=(0, -18))   # one step behind the body
    return legs_ + feet + pressed(arms + body + eye(-.6, -12.6, p, 2.3, "#5a2a3a") + eye(5, -12.6, p, 2.1, "#5a2a3a") + line("M1 -8.4q1.5 1.4 3 0", INK, 1) + cap + spores, p), (-20, -38, 36, 3)


def flying(svg, lift):
    return f'<g transform="translate(0 {-lift})">{svg}</g>'


def wing(x, y, w, h, turn, colour="#d8f2ff", opacity=.8):
    d = f"M0 0C{n(w * .2)} {n(-h)} {n(w)} {n(-h * 1.1)} {n(w)} {n(-h * .3)}C{n(w * .9)} {n(h * .2)} {n(w * .3)} {n(h * .2)} 0 0z"
    return f'<g transform="translate({n(x)} {n(y)}) rotate({n(turn)})"><g opacity="{opacity}">{flat(d, colour)}</g>{line(d, INK, 1)}{line(f"M{n(w * .1)} {n(-h * .16)}Q{n(w * .5)} {n(-h * .7)} {n(w * .84)} {n(-h * .5)}", INK, .6, .5)}</g>'


def bee(p):
    flap = p.step * 26
    body = solid(smooth((-13, -14), (-9, -22), (1, -24), (10, -20), (10, -11), (2, -7), (-9, -8)), GOLD, 1.2, 2, 1, flat(box(-9.4, -30, 4, 30), "#4a3a3a") + flat(box(-2, -30, 4, 30), "#4a3a3a"))
    sting = solid(f"M-12 -12L{n(-19)} -10L-11 -17z", "#8fa3b8", 1, .5)
    bolt = line("M15 -12l4 3l-2 1l5 4", INK, 3) + line("M15 -12l4 3l-2 1l5 4", "#fff06a", 1.4) if p.spit > .3 or p.reach > .5 else ""
    head = solid(oval(11, -16, 7, 6.8), "#ffdf7a", 1.1, 1.4) + eye(13.4, -16.4, p, 2.6, "#3a2a2a") + limb([(11, -22), (13, -28), (17, -29)], 1, "#4a3a3a", .7) + solid(oval(17.4, -29.4, 1.7), "#8ff0ff", .8, .3)
    helmet = solid(smooth((4.6, -18), (6, -23.6), (12, -24.4), (17, -20), (11, -19)), "#5f9ac8", 1, .9)
    back = wing(-3, -22, 17, 9, -120 - flap)
    front = wing(0, -22, 19, 10, -95 - flap)
    return flying(pressed(back + sting + body + head + helmet + front + limb([(2, -8), (5, -3)], 1.1, "#4a3a3a", .6) + limb([(-3, -8), (-1, -3)], 1.1, "#4a3a3a", .6) + bolt, p), 6), (-26, -54, 32, 2)


def dragonfly(p):
    flap = p.step * 16
    tail = limb([(-4, -15), (-14, -13), (-26, -16 - p.bob)], 3, "#3fa5a0", 1.1) + line("M-11 -15.6v4M-16 -15v4M-21 -16v4", dark("#3fa5a0", .3), 1)
    body = solid(smooth((-7, -14), (-3, -20), (6, -20), (9, -14), (3, -10), (-4, -10)), "#4fc0b4", 1.2, 1.6)
    head = solid(oval(11, -16, 5.6, 5), "#4fc0b4", 1.1, 1) + eye(13, -17.6, p, 3.2, "#a83a5a")
    needle = solid(f"M15 -15L{n(24 + max(0, p.reach) * 6)} -13L15 -12z", "#d8e0e8", 1, .5)
    wings = wing(-2, -19, 24, 7, -146 - flap, "#e4fbff") + wing(3, -19, 24, 7, -60 + flap, "#c8f4ff")
    front = wing(-1, -18, 22, 6, -168 - flap, "#e4fbff") + wing(4, -18, 21, 6, -36 + flap, "#c8f4ff")
    drop = solid(oval(28, -12, 3, 2.4), "#7ad0f0", .9, .6) if p.spit > .5 else ""
    return flying(pressed(wings + tail + body + front + needle + head + drop, p), 6), (-32, -48, 36, 2)


def owl(p):
    flap = p.step
    tail = solid(smooth((-9, -9), (-17, -4), (-14, -1), (-5, -5)), "#8a5a6a", 1, 1)
    body = solid(smooth((-10, -12), (-9, -24), (0, -30), (9, -25), (11, -13), (5, -4), (-5, -4)), "#a8708a", 1.2, 2.2, 1, flat(smooth((-3, -6), (-1, -17), (8, -16), (9, -6)), "#f0d8c0") + line("M1 -13q1.5 1.6 3 0M4 -10q1.5 1.6 3 0M0 -9q1.5 1.6 3 0", "#c8a090", 1))
    tufts = solid("M-6 -27L-9 -35L-1 -30z", "#a8708a", 1, .8) + solid("M5 -28L10 -35L10 -26z", "#a8708a", 1, .8)
    discs = "".join(solid(oval(x, -22, 5, 5), "#f6e6d0", 1, .8) for x in (-1, 7)) + eye(-.6, -22, p, 2.9, "#e08a2f") + eye(7, -22, p, 2.7, "#e08a2f") + solid("M2 -19.4H5.4L3.8 -15.6z", GOLD, .9, .5)
    lamp = line("M2 -5V0", INK, 1.4) + glow(2, 4, 10, "#ffdf7a", .8 if not p.hurt else .3) + solid("M-2.4 0H6.4L5 7H-1z", "#ffe08a" if not p.hurt else "#c8b090", 1, .7) + solid(box(-2, -1.4, 8, 2, .8), "#b5793f", .9, .4)
    up = -12 * flap
    w = solid(smooth((-5, -20), (-14, -22 + up * .6), (-23, -17 + up), (-18, -11 + up * .6), (-8, -9)), "#8a5a74", 1.2, 1.6, .9, line(f"M-8 -16L-19 {n(-15 + up)}M-8 -12L-16 {n(-11 + up * .7)}", "#6a4058", 1))
    ball = glow(22, -16, 8, "#ffb347") + flat(oval(22, -16, 3.6), "#fff0a0") if p.spit > .5 else ""
    return flying(pressed(tail + body + tufts + discs + w + lamp + ball, p), 12), (-30, -54, 34, 2)


def hedgehog(p):
    spikes = "".join(solid(poly((-15 + i * 4.2, -9 - (i * (8 - i)) * .75), (-19 + i * 4.2 - 4, -20 - (i * (8 - i)) * .95 + (3 if p.reach < 0 else 0)), (-10 + i * 4.2, -12 - (i * (8 - i)) * .82)), "#c8d2dc", 1, .8) for i in range(8))
    spikes += "".join(solid(poly((-12 + i * 4.6, -8 - i * 1.2), (-18 + i * 4.4, -14 - i * 2.4), (-8 + i * 4.6, -13 - i * 1.4)), "#dfe6ee", 1, .8) for i in range(5))
    body = solid(smooth((-17, -5), (-14, -14), (-4, -20), (8, -17), (14, -9), (10, -2), (-10, -2)), "#7f8ea0", 1.2, 2)
    face_ = solid(smooth((2, -4), (4, -14), (12, -14), (20, -8), (21, -5.4), (14, -2)), "#f0cfa0", 1.1, 1.4) + flat(oval(20.4, -7, 2, 1.7), INK) + eye(11.4, -10, p, 2.2, "#3a2a2a") + line("M13 -4.6q2.4 1.2 4.4 -.4", INK, .9) + solid(oval(3.6, -14, 3), "#f0cfa0", 1, .7)
    feet = "".join(paw(x, p, side, c, .8) for x, side, c in ((-4, -1, "#b98a60"), (9, 1, "#b98a60"), (-9, 1, "#d9a878"), (5, -1, "#d9a878")))
    shot = "".join(solid(poly((22 + i * 2, -18 + i * 6), (32 + i * 2, -17 + i * 6), (22 + i * 2, -15.4 + i * 6)), "#dfe6ee", .9, .4) for i in range(3)) if p.spit > .5 else ""
    return feet + pressed(body + spikes + face_ + shot, p), (-30, -42, 38, 3)


def frog(p):
    hop = 3 if p.step == 0 else 0
    puff = 1 + (p.spit < 0) * .35 + (p.reach < 0) * .2
    back = solid(smooth((-16, 0), (-17, -8), (-9, -12), (-3, -5), (-4, 0)), "#4f9a4f", 1.2, 1.6)
    body = solid(smooth((-13, -6), (-12, -18), (-2, -25), (9, -24), (14, -15), (12, -4), (0, -1.6)), "#6fbf5a", 1.2, 2.2, 1, flat(oval(-5, -17, 2.6, 1.8) + oval(1, -21, 2, 1.4) + oval(-8, -11, 2, 1.5), dark("#6fbf5a", .18)))
    throat = solid(oval(7, -9, 7.4 * puff, 5.6 * puff), "#f4ecc0", 1.1, 1.3, .8, line(f"M{n(1)} -9H14M3 -12.4H12", "#d8cf9a", .9))
    eyes = solid(oval(2, -25, 4.4), "#6fbf5a", 1.1, 1) + solid(oval(11, -24.6, 4.2), "#6fbf5a", 1.1, 1) + eye(2.6, -25.4, p, 3, "#b5562f") + eye(11.6, -25, p, 2.8, "#b5562f")
    mouth = line("M1 -16.4Q8 -13.4 14.4 -17", INK, 1.2)
    tongue = limb([(13, -15), (24, -14), (32, -16)], 2, ROSE, .9) + solid(oval(33, -16, 2.6), ROSE, .9, .5) if p.reach > .5 else ""
    arms = foot(9, 0, "#6fbf5a", 1, 0) + limb([(7, -7), (9, -2.6)], 2.6, "#6fbf5a")
    waves = "".join(line(f"M{20 + i * 5} -18q4 8 0 15", INK, 2.8) + line(f"M{20 + i * 5} -18q4 8 0 15", "#fff6c8", 1.2) for i in range(2)) if p.spit > .5 else ""
    drumstick = limb([(-12, -14), (-20, -22 + p.step * 3)], 1.4, WOOD, .8) + solid(oval(-21, -23 + p.step * 3, 2.4), EMBER, .9, .6)
    return flying(pressed(drumstick + back + body + throat + mouth + eyes + tongue + arms + waves, p), hop), (-26, -38, 38, 3)


def turtle(p):
    feet = "".join(paw(x, p, side, c) for x, side, c in ((-7, -1, "#64744a"), (12, 1, "#64744a"), (-12, 1, "#7a8a5a"), (8, -1, "#7a8a5a")))
    out = 2 + max(0, p.reach) * 6 - (6 if p.reach < 0 or p.hurt > 1 else 0)
    head = limb([(10, -9), (16 + out, -13)], 5, "#9aac6a", 1.1) + solid(smooth((13 + out, -11), (13 + out, -18), (20 + out, -20), (26 + out, -15), (24 + out, -9.6), (17 + out, -8.6)), "#9aac6a", 1.2, 1.5) + eye(20 + out, -15, p, 2.3, "#3a2a2a") + line(f"M{n(20 + out)} -10.6h5", INK, 1)
    shell = solid(smooth((-18, -5), (-17, -16), (-8, -25), (5, -25), (14, -16), (15, -5)), "#a8623f", 1.3, 2.6, 1.1, line("M-18 -13H15M-8 -25V-13M5 -25V-13", dark("#a8623f", .3), 1.2))
    door = solid(box(-7, -15, 13, 9, 3), "#3a2c3c", 1.1, .6) + glow(-.5, -10, 8, "#ff9a3a", .8) + flat("M-5 -6.6C-5 -11 -2 -10 -2 -14C2 -11 5 -10 4 -6.6z", "#ffb347") + flat("M-2 -6.6C-2 -9 0 -9 0 -11C2 -9 2 -8 1.6 -6.6z", "#fff0a0") + line("M-3 -15V-6M1.6 -15V-6", INK, 1)
    pipe = solid(box(-12, -33, 6, 10, 1), "#6a5a68", 1.1, 1) + "".join(flat(oval(-9 - i * 3 - (p.step + 1), -37 - i * 4, 2.4 + i * .8), "#eee8f0", .8 - i * .2) for i in range(3))
    fire = glow(36, -13, 9, "#ff9a3a") + flat("M28 -13C32 -19 40 -17 43 -13C40 -9 32 -8 28 -13z", "#ffc95a") if p.spit > .5 else ""
    return feet + pressed(pipe + head + shell + door + fire, p), (-26, -52, 46, 3)


def boar(p):
    feet = "".join(limb([(x, -8), (x + stride(p, d)[0], -1.6 - stride(p, d)[1])], 3.4, c) for x, d, c in ((-9, 1, "#5a4038"), (7, -1, "#5a4038"), (-13, -1, "#7a5848"), (3, 1, "#7a5848")))
    body = solid(smooth((-20, -12), (-16, -24), (-4, -29), (9, -27), (16, -17), (11, -6), (-8, -5), (-18, -7)), "#8a6450", 1.3, 2.6, 1.1)
    moss = solid(smooth((-19, -14), (-17, -24), (-5, -31), (8, -30), (13, -23), (8, -21), (4, -24), (-1, -20), (-6, -24), (-11, -17), (-15, -18)), "#6fae4a", 1.2, 1.8) + "".join(solid(oval(x, y, 1.7), c, .8, .4) for x, y, c in ((-9, -27, WHITE), (1, -28.6, "#f7b2c8"), (7, -27, WHITE)))
    head = solid(smooth((6, -8), (7, -22), (15, -25), (25, -18), (28, -11), (22, -6), (12, -5)), "#9a7058", 1.2, 1.9) + solid(smooth((23, -15), (29, -15), (30, -9), (24, -8)), "#e0a890", 1.1, .8) + flat(oval(26, -12.6, .8, 1.3) + oval(28.2, -12.4, .7, 1.2), INK)
    tusk = solid("M20 -8C20 -3 25 -3 27 -13C28 -5 24 1 19 -3z", BONE, 1, .6) + eye(16.4, -17, p, 2.3, "#a83a2a") + solid("M8 -22L6 -31L14 -26z", "#8a6450", 1.1, .9)
    tail = limb([(-19, -16), (-24, -20), (-22, -24)], 1.4, "#8a6450", .8)
    clod = "".join(solid(oval(32 + i * 4, -10 - i * 3, 3 - i * .5), "#8a6a4a", .9, .6) for i in range(3)) if p.spit > .5 else ""
    return feet + pressed(tail + body + moss + head + tusk + clod, p), (-30, -40, 46, 3)


def jellyfish(p):
    sway = p.step * 3
    arms = "".join(limb([(x, -16), (x - sway, -8), (x + sway * .6, 0 + l)], 1.8, c, .9) for x, l, c in ((-9, 1, "#b890e8"), (-4, 4, "#d8b0f8"), (1, 2, "#b890e8"), (6, 4, "#d8b0f8"), (11, 0, "#b890e8")))
    squeeze = p.bob * 1.2
    bell = solid(smooth((-16 - squeeze, -16), (-14, -28), (-5, -36 + squeeze), (7, -36 + squeeze), (16, -28), (18 + squeeze, -16), (11, -18), (6, -15), (1, -18), (-4, -15), (-9, -18)), "#c8a0f4", 1.3, 2.6, 1.2, flat(oval(-6, -29, 4, 2.6), WHITE, .6) + "".join(flat(oval(x, y, r), "#e8d0ff") for x, y, r in ((9, -29, 2.2), (2, -32, 1.6))))
    face_ = eye(1, -23, p, 2.7, "#5a3a8a") + eye(9, -23, p, 2.5, "#5a3a8a") + line("M3.6 -18.8q1.6 1.3 3.2 0", INK, 1) + flat(oval(-2.6, -19.8, 1.6, .9), ROSE, .5)
    spark = line("M17 -8l4 4l-2 2l5 4M-16 -8l-4 4l2 2l-4 4", INK, 3) + line("M17 -8l4 4l-2 2l5 4M-16 -8l-4 4l2 2l-4 4", "#8ff0ff", 1.4) if p.reach > .3 else ""
    ball = solid(oval(24, -20, 4), "#e8c8ff", 1, .8) if p.spit > .5 else ""
    return flying(pressed(arms + bell + face_ + spark + ball, p), 12), (-30, -56, 34, 3)


def stone_man(p):
    s = p.step
    stone, moss = "#a8a2a6", "#8fbf5a"
    feet = "".join(solid(box(x - 5 + stride(p, d)[0], -7 - stride(p, d)[1], 11, 7, 2.6), c, 1.2, 1.3) for x, d, c in ((-7, 1, dark(stone, .1)), (8, -1, stone)))
    arm_back = solid(smooth((-20, -26), (-13, -29), (-11, -21), (-14, -11 + s * 2), (-22, -10 + s * 2), (-23, -18)), dark(stone, .1), 1.2, 1.8)
    body = solid(smooth((-14, -9), (-16, -26), (-8, -36), (8, -37), (16, -27), (15, -9), (0, -6)), stone, 1.4, 3, 1.2, line("M-8 -14L-3 -18L-6 -23M9 -12L6 -17", dark(stone, .3), 1.2) + flat(smooth((-16, -28), (-8, -39), (9, -39), (14, -31), (8, -32), (3, -30), (-3, -33), (-9, -29)), moss))
    brow = flat(box(-3, -28, 16, 7, 2), "#4a4250") + (eye(1.4, -24.4, p, 2.2) + eye(9, -24.4, p, 2) if p.hurt else flat(oval(1.4, -24.4, 1.9), "#8ff0d8") + flat(oval(9, -24.4, 1.8), "#8ff0d8") + glow(1.4, -24.4, 4, "#8ff0d8", .5) + glow(9, -24.4, 4, "#8ff0d8", .5))
    reach = max(0, p.reach) * 9
    up = -14 if p.reach < 0 or p.spit < 0 else 0
    arm_ = solid(smooth((10, -28), (18, -29), (22 + reach, -20 + up), (25 + reach, -13 + up), (20 + reach, -7 + up), (13 + reach, -10 + up), (12, -18)), light(stone, .08), 1.2, 2)
    rock = solid(smooth((26, -28), (30, -33), (37, -31), (38, -25), (32, -22)), stone, 1.1, 1.4) if p.spit > .5 else ""
    flower = solid(oval(-2, -39, 1.9), "#f7b2c8", .9, .5) + solid(oval(2.4, -40, 1.7), WHITE, .9, .5)
    return feet + pressed(arm_back + body + brow + flower + arm_ + rock, p), (-28, -50, 42, 3)


def cloud_whale(p):
    """Carries its rider on its back; it hangs below the origin's upper edge."""
    s = p.step
    tail = solid(smooth((-24, -20), (-33, -28 + s * 3), (-38, -26 + s * 3), (-35, -20), (-38, -14 + s * 2), (-30, -13)), "#8fb8e8", 1.2, 1.5)
    body = solid(smooth((-28, -20), (-12, -30), (10, -31), (27, -24), (30, -14), (20, -5), (-6, -5), (-22, -12)), "#a8ccf2", 1.3, 2.6, 1.2, flat(smooth((-10, -12), (10, -14), (30, -14), (20, -2), (-8, -2)), "#f6faff") + line("M6 -8q8 2 18 -3M4 -5.6q8 2 14 0", "#c0d4ea", 1))
    fin = solid(smooth((2, -12), (-4, -3 + s * 3), (-12, 1 + s * 3), (-8, -9)), "#8fb8e8", 1.1, 1.2)
    return tail + body + fin + eye(20, -17.6, p, 2.4, "#3a3a6a", False) + flat(oval(16, -13, 2, 1.1), ROSE, .4) + "".join(solid(oval(x, -31, r, r * .7), WHITE, 1, .8) for x, r in ((-14, 5), (-5, 6.4), (5, 5.4))), (-42, -42, 34, 8)


MOBS = {0: scarecrow, 1: snail, 2: crab, 3: runner, 4: bee, 5: dragonfly, 6: owl, 7: hedgehog, 8: frog, 9: turtle, 10: boar, 11: jellyfish, 12: stone_man, 50: cloud_whale}


def make(out):
    for number, draw in MOBS.items():
        frames = []
        for i, (svg, (left, top, right, bottom)) in enumerate(map(draw, POSES)):
            room = 1 if i < 4 else 8   # strikes and blows lean out of the standing shape
            frames.append(Frame(svg, left - room, top - room, right + room, bottom + room))
        mob(out, number, frames)
