"""Plants, houses and clouds of the far distance: no ink, few tones, quiet behind the figures."""
import math
import random

from kit import *


def ridge(width, height, base, waves, step=8):
    """A hilly outline that closes on itself: waves = (height, count over the width, phase)."""
    points = []
    for i in range(0, width + 1, step):
        y = base + sum(a * math.sin(2 * math.pi * k * i / width + p) for a, k, p in waves)
        points.append((i, y))
    d = f"M-2 {n(height + 2)}L-2 {n(points[0][1])}" + "".join(f"L{n(x)} {n(y)}" for x, y in points)
    return d + f"L{width + 2} {n(points[-1][1])}L{width + 2} {n(height + 2)}z"


def at(x, width, base, waves):
    return base + sum(a * math.sin(2 * math.pi * k * x / width + p) for a, k, p in waves)


def hills(width, height, base, waves, colour, rim=0.22, step=6, bottom=None):
    """Rolling ground with a sunlit edge; its lowest rows are one flat colour."""
    d = ridge(width, height, base, waves, step)
    fill = colour if not bottom else down(colour, bottom)
    return flat(d, fill) + clip(d, f'<g transform="translate(0 .9)">{line(d, light(colour, rim * 2), 1.6)}</g>')


def around(width, drawing, x, y, size=1, flip=False):
    """A thing on a layer, drawn again past either edge so that the layer tiles."""
    return "".join(move(drawing, x + shift, y, size=size, flip=flip) for shift in (-width, 0, width))


def scatter(width, things, count, seed, ground, sizes=(0.8, 1.2), gap=0):
    """Things spread over the ground, smaller ones first."""
    dice = random.Random(seed)
    places = []
    for _ in range(count * 20):
        if len(places) == count:
            break
        x = dice.uniform(0, width)
        if all(min(abs(x - p), width - abs(x - p)) > gap for p, *_ in places):
            places.append((x, dice.uniform(*sizes), dice.choice(things), dice.random() < .5))
    return "".join(around(width, thing, x, ground(x), size, turn) for x, size, thing, turn in
                   sorted(places, key=lambda p: p[1]))


def cloud(colour, under=None, w=40):
    under = under or dark(colour, .08)
    puffs = [(-.36, -.02, .15), (-.2, -.13, .2), (.02, -.2, .25), (.22, -.11, .19), (.37, -.02, .14)]
    body = "".join(oval(x * w, y * w, r * w) for x, y, r in puffs) + box(-.46 * w, -.1 * w, .92 * w, .22 * w, .11 * w)
    cut = box(-w, -w, 2 * w, 1.12 * w)
    lit = "".join(oval(x * w - .025 * w, y * w - .035 * w, r * w * .88) for x, y, r in puffs)
    return clip(cut, flat(body, under) + flat(lit, colour))


def streak(colour, w=60):
    return flat(box(-w / 2, -1.2, w, 2.4, 1.2), colour) + flat(box(-w * .3, -3.4, w * .42, 2.2, 1.1), colour)


# Windlands ---------------------------------------------------------------------------------------------------

def round_tree(leaf, trunk, h=30):
    lit, dim = light(leaf, .25), dark(leaf, .15)
    return (flat(f"M-1.4 0L-1 {-h * .5}H1L1.6 0z", trunk)
            + flat(oval(0, -h * .62, h * .3, h * .34) + oval(-h * .2, -h * .5, h * .2) + oval(h * .2, -h * .5, h * .2), dim)
            + flat(oval(-h * .05, -h * .66, h * .25, h * .28) + oval(-h * .22, -h * .52, h * .15), leaf)
            + flat(oval(-h * .1, -h * .75, h * .13, h * .12), lit))


def poplar(leaf, trunk, h=34):
    return (flat(f"M-.9 0V{-h * .4}H.9V0z", trunk)
            + flat(f"M0 {-h}C{h * .2} {-h * .7} {h * .2} {-h * .3} 0 {-h * .14}C{-h * .2} {-h * .3} {-h * .2} {-h * .7} 0 {-h}z", dark(leaf, .12))
            + flat(f"M-1 {-h * .92}C{h * .08} {-h * .7} {h * .06} {-h * .34} -1 {-h * .2}C{-h * .17} {-h * .34} {-h * .16} {-h * .7} -1 {-h * .92}z", leaf))


def bush(leaf, w=16):
    return (flat(oval(-w * .28, -w * .16, w * .26) + oval(w * .26, -w * .14, w * .25) + oval(0, -w * .28, w * .3), dark(leaf, .12))
            + flat(oval(-w * .3, -w * .22, w * .19) + oval(-w * .04, -w * .36, w * .22) + oval(w * .22, -w * .2, w * .16), leaf))


def wind_tower(wall, roof, h=40, turn=10):
    sail = "".join(f'<g transform="rotate({turn + 90 * i})">'
                   f'{flat(f"M0 0L{n(h * .05)} {n(-h * .42)}L{n(h * .17)} {n(-h * .38)}L{n(h * .1)} {n(-h * .08)}z", light(roof, .55))}</g>'
                   for i in range(4))
    return (flat(f"M{-h * .16} 0L{-h * .1} {-h * .62}H{h * .1}L{h * .16} 0z", wall)
            + flat(f"M{h * .03} 0V{-h * .62}H{h * .1}L{h * .16} 0z", dark(wall, .13))
            + flat(f"M{-h * .15} {-h * .6}L0 {-h * .84}L{h * .15} {-h * .6}z", roof)
            + flat(box(-h * .035, -h * .16, h * .07, h * .16, h * .03), dark(wall, .4))
            + f'<g transform="translate(0 {n(-h * .62)})">{sail}{flat(oval(0, 0, h * .035), dark(roof, .3))}</g>')


def kite_ship(hull, sail, w=20):
    return (flat(f"M{-w * .5} -2.4H{w * .5}L{w * .36} 1H{-w * .36}z", hull)
            + flat(f"M0 {-w * .8}C{w * .34} {-w * .6} {w * .38} {-w * .34} {w * .3} {-w * .18}H0z", sail)
            + flat(f"M-1.2 {-w * .7}C{-w * .26} {-w * .5} {-w * .3} {-w * .3} {-w * .26} {-w * .18}H-1.2z", light(sail, .5)))


def tent(cloth, stripe, w=20):
    return (flat(f"M{-w / 2} 0L0 {-w * .62}L{w / 2} 0z", cloth) + flat(f"M{-w * .12} 0L0 {-w * .62}L{w * .16} 0z", stripe)
            + flat(f"M{w * .3} 0L0 {-w * .62}L{w / 2} 0z", dark(cloth, .16)) + flat(f"M0 {-w * .62}V{-w * .8}L{w * .16} {-w * .73}L0 {-w * .67}z", EMBER))


# Marsh -------------------------------------------------------------------------------------------------------

def umbrella_tree(leaf, trunk, h=50):
    cap = f"M{-h * .42} {-h * .68}C{-h * .36} {-h * 1.02} {h * .36} {-h * 1.02} {h * .42} {-h * .68}C{h * .2} {-h * .76} {-h * .2} {-h * .76} {-h * .42} {-h * .68}z"
    drops = "".join(line(f"M{n(x * h)} {n(-h * .74)}v{n(l * h)}", dark(leaf, .1), .8) for x, l in ((-.3, .16), (-.17, .25), (.12, .2), (.27, .28)))
    return (flat(f"M{-h * .12} 0C{-h * .03} {-h * .2} {-h * .05} {-h * .5} {-h * .03} {-h * .78}H{h * .04}C{h * .05} {-h * .5} {h * .03} {-h * .2} {h * .14} 0C{h * .06} {-h * .1} {-h * .04} {-h * .1} {-h * .12} 0z", trunk)
            + drops + flat(cap, dark(leaf, .1))
            + flat(f"M{-h * .4} {-h * .72}C{-h * .3} {-h * 1.0} {h * .2} {-h * 1.0} {h * .3} {-h * .8}C{h * .1} {-h * .86} {-h * .2} {-h * .84} {-h * .4} {-h * .72}z", leaf)
            + flat(f"M{-h * .3} {-h * .81}C{-h * .2} {-h * .96} 0 {-h * .97} {h * .08} {-h * .92}C{-h * .05} {-h * .92} {-h * .2} {-h * .88} {-h * .3} {-h * .81}z", light(leaf, .3)))


def mangrove(leaf, trunk, h=36):
    roots = "".join(line(f"M0 {n(-h * .34)}Q{n(x * h * .8)} {n(-h * .3)} {n(x * h)} 0", trunk, 1.5) for x in (-.34, -.18, .16, .32))
    return (roots + line(f"M0 {n(-h * .3)}C{n(h * .06)} {n(-h * .5)} {n(-h * .05)} {n(-h * .6)} 0 {n(-h * .8)}", trunk, 2.4)
            + flat(oval(-h * .2, -h * .72, h * .24, h * .13) + oval(h * .17, -h * .66, h * .24, h * .12) + oval(0, -h * .86, h * .26, h * .15), dark(leaf, .1))
            + flat(oval(-h * .23, -h * .75, h * .19, h * .08) + oval(-h * .04, -h * .9, h * .2, h * .09) + oval(h * .14, -h * .69, h * .17, h * .07), leaf))


def leaf_hut(wall, roof, w=22):
    legs = "".join(flat(box(x * w - .6, -w * .3, 1.3, w * .34), dark(wall, .35)) for x in (-.3, 0, .3))
    return (legs + flat(box(-w * .36, -w * .64, w * .72, w * .36, 1), wall) + flat(box(-w * .08, -w * .54, w * .18, w * .24, 1.5), GOLD, .75)
            + flat(f"M{-w * .6} {-w * .56}C{-w * .3} {-w * .72} {-w * .1} {-w * .95} 0 {-w * 1.14}C{w * .1} {-w * .95} {w * .3} {-w * .72} {w * .6} {-w * .56}C{w * .2} {-w * .64} {-w * .2} {-w * .64} {-w * .6} {-w * .56}z", roof)
            + flat(f"M{-w * .5} {-w * .62}C{-w * .26} {-w * .76} {-w * .08} {-w * .97} 0 {-w * 1.1}C{-w * .02} {-w * .9} {-w * .1} {-w * .74} {-w * .16} {-w * .65}z", light(roof, .3)))


def reeds(colour, h=16):
    return "".join(line(f"M{x} 0Q{n(x + b * .4)} {n(-h * t * .6)} {n(x + b)} {n(-h * t)}", colour, 1) for x, b, t in
                   ((-4, -3, .7), (-2, -1, 1), (0, 1, .86), (2, 3, .95), (4, 4, .6))) + \
        flat(box(-3.9, -h * 1.06, 1.9, h * .3, .9) + box(4, -h * 1.0, 1.9, h * .28, .9), dark(colour, .3))


def lily(colour, w=14):
    return flat(f"M{-w / 2} 0A{w / 2} {w * .15} 0 1 1 {w * .3} {w * .1}L0 0z", colour) + \
        flat(oval(-w * .1, -w * .12, w * .13, w * .1), ROSE, .7)


# Gearlands ---------------------------------------------------------------------------------------------------

def mesa(rock, w=60, h=40):
    lit, dim = light(rock, .18), dark(rock, .14)
    return (flat(f"M{-w * .5} 0L{-w * .4} {-h * .45}L{-w * .34} {-h * .5}L{-w * .3} {-h}H{w * .24}L{w * .3} {-h * .6}L{w * .38} {-h * .52}L{w * .5} 0z", rock)
            + flat(f"M{w * .08} 0L{w * .12} {-h}H{w * .24}L{w * .3} {-h * .6}L{w * .38} {-h * .52}L{w * .5} 0z", dim)
            + flat(f"M{-w * .3} {-h}H{w * .24}L{w * .25} {-h * .9}H{-w * .32}z", lit)
            + flat(f"M{-w * .36} {-h * .3}H{w * .1}V{-h * .24}H{-w * .38}z", dim, .5))


def chimney(wall, h=44, smoke=None):
    w = h * .16
    puffs = "" if not smoke else "".join(flat(oval(x * h, -h * y, r * h), smoke, .55) for x, y, r in
                                          ((.03, 1.08, .06), (.1, 1.2, .09), (.22, 1.32, .12), (.38, 1.4, .13)))
    return (puffs + flat(f"M{-w} 0L{-w * .6} {-h}H{w * .6}L{w} 0z", wall) + flat(f"M{w * .1} 0V{-h}H{w * .6}L{w} 0z", dark(wall, .18))
            + flat(box(-w * .9, -h * 1.03, w * 1.8, h * .07, 1), light(wall, .2)) + flat(box(-w * .85, -h * .5, w * 1.7, h * .05), light(wall, .15)))


def gear(cx, cy, r, teeth=10, hole=.34, turn=0):
    d = ""
    for i in range(teeth):
        a = 360 / teeth
        for f, rr in ((-.3, 1), (.3, 1), (.42, .8), (.58, .8)):
            t = math.radians(turn + (i + f) * a)
            d += f"{'M' if not d else 'L'}{n(cx + r * rr * math.cos(t))} {n(cy + r * rr * math.sin(t))}"
    d += "z"
    inner = f"M{n(cx - r * hole)} {n(cy)}a{n(r * hole)} {n(r * hole)} 0 1 0 {n(2 * r * hole)} 0a{n(r * hole)} {n(r * hole)} 0 1 0 {n(-2 * r * hole)} 0z"
    return d + inner


def workshop(wall, roof, w=34):
    windows = "".join(flat(box(x * w, -w * .3, w * .1, w * .13, .6), GOLD, .85) for x in (-.34, -.18, .2))
    return (flat(box(-w * .45, -w * .46, w * .9, w * .46), wall) + flat(box(w * .1, -w * .46, w * .35, w * .46), dark(wall, .14))
            + flat(f"M{-w * .5} {-w * .44}L{-w * .2} {-w * .66}V{-w * .44}L{w * .12} {-w * .66}V{-w * .44}L{w * .5} {-w * .66}V{-w * .44}z", roof)
            + windows + flat(box(-w * .03, -w * .22, w * .13, w * .22, 1), dark(wall, .4))
            + flat(gear(w * .3, -w * .12, w * .1), light(wall, .25)))


def balloon(cloth, stripe, h=30):
    return (flat(oval(0, -h * .66, h * .3, h * .34), cloth) + flat(oval(0, -h * .66, h * .13, h * .34), stripe)
            + flat(oval(-h * .13, -h * .76, h * .08, h * .13), WHITE, .3)
            + line(f"M{-h * .2} {-h * .42}L{-h * .08} {-h * .14}M{h * .2} {-h * .42}L{h * .08} {-h * .14}", dark(cloth, .4), .7)
            + flat(box(-h * .1, -h * .15, h * .2, h * .13, 1), WOOD))


def spiky(colour, h=18):
    return "".join(flat(f"M{n(-h * .06)} 0Q{n(x * h * .4)} {n(-t * h * .6)} {n(x * h)} {n(-t * h)}Q{n(x * h * .5 + h * .1)} {n(-t * h * .4)} {n(h * .08)} 0z", c)
                   for x, t, c in ((-.5, .5, dark(colour, .12)), (.5, .55, dark(colour, .12)), (-.25, .85, colour), (.28, .9, colour), (.02, 1, light(colour, .15))))


def stars(width, height, count, seed):
    dice = random.Random(seed)
    return "".join(flat(oval(dice.uniform(2, width - 2), dice.uniform(1, height * .9), r), "#fff4d6", o) for r, o in
                   (dice.choice([(.5, .8), (.35, .6), (.8, .95)]) for _ in range(count)))


# Other places ------------------------------------------------------------------------------------------------

def lighthouse(wall, stripe, h=46):
    return (flat(f"M{-h * .12} 0L{-h * .08} {-h * .74}H{h * .08}L{h * .12} 0z", wall) + flat(f"M{-h * .11} {-h * .14}H{h * .11}L{h * .1} {-h * .32}H{-h * .1}z", stripe)
            + flat(f"M{-h * .095} {-h * .46}H{h * .095}L{h * .085} {-h * .6}H{-h * .085}z", stripe) + flat(box(-h * .1, -h * .78, h * .2, h * .05), dark(wall, .25))
            + flat(box(-h * .055, -h * .9, h * .11, h * .13), "#ffe9a0") + flat(f"M{-h * .09} {-h * .89}L0 {-h}L{h * .09} {-h * .89}z", stripe))


def palm_tree(leaf, trunk, h=40):
    fronds = "".join(flat(f"M0 {-h}Q{n(a * .5)} {n(-h + b - 8)} {n(a)} {n(-h + b)}Q{n(a * .5)} {n(-h + b - 2)} 0 {-h}z", c) for a, b, c in
                     ((-16, 9, dark(leaf, .12)), (16, 10, dark(leaf, .12)), (-15, -1, leaf), (15, 0, leaf), (-7, -9, light(leaf, .14)), (8, -8, light(leaf, .14))))
    return flat(f"M-1.6 0Q{-h * .06} {-h * .5} -1 {-h}H1.4Q{-h * .02} {-h * .5} 2 0z", trunk) + fronds


def spire(colour, w=22, h=50):
    """A crystal or ice needle."""
    return flat(poly((-w / 2, 0), (-w * .42, -h * .6), (-w * .1, -h), (w * .3, -h * .7), (w / 2, 0)), colour) + flat(poly((-w / 2, 0), (-w * .42, -h * .6), (-w * .1, -h), (-w * .04, 0)), light(colour, .3))


def pine_shape(colour, h=34, snow=None):
    out = flat(box(-1.2, -h * .16, 2.4, h * .16), dark(colour, .35))
    for a, b, r in ((.1, .5, .27), (.34, .74, .22), (.58, 1, .16)):
        out += flat(poly((-h * r, -h * a), (0, -h * b), (h * r, -h * a)), colour)
        if snow:
            out += flat(poly((-h * r * .55, -h * (a + (b - a) * .45)), (0, -h * b), (h * r * .55, -h * (a + (b - a) * .45)), (0, -h * (a + (b - a) * .3))), snow)
        else:
            out += flat(poly((-h * r, -h * a), (0, -h * b), (-h * r * .2, -h * a)), light(colour, .12))
    return out


def keep(wall, h=60, lit=None):
    """A tower of the fortress."""
    w = h * .3
    out = flat(box(-w / 2, -h, w, h), wall) + flat(box(w * .12, -h, w * .38, h), dark(wall, .14))
    out += "".join(flat(box(-w * .62 + i * w * .27, -h * 1.09, w * .17, h * .1), wall) for i in range(5)) + flat(box(-w * .62, -h * 1.01, w * 1.24, h * .06), light(wall, .08))
    return out + ("".join(flat(box(x * w - 1.2, -h * y, 2.6, 4.4, 1.2), lit) for x, y in ((-.16, .8), (.16, .62), (-.12, .4))) if lit else "")


def skyscraper(wall, w, h, lit, seed):
    dice = random.Random(seed)
    out = flat(box(-w / 2, -h, w, h + 2, 2), wall) + flat(box(w * .18, -h, w * .32, h + 2, 1), dark(wall, .12))
    for y in range(6, int(h) - 4, 6):
        for x in range(3, int(w) - 3, 5):
            if dice.random() < .45:
                out += flat(box(-w / 2 + x, -h + y, 2.6, 3, .5), lit, dice.choice((.9, .6)))
    return out + flat(box(-.6, -h - 9, 1.2, 9), wall) + flat(oval(0, -h - 9, 1.4), EMBER)


def lava_rock(rock, w=40, h=30):
    return flat(poly((-w / 2, 0), (-w * .34, -h * .5), (-w * .14, -h), (w * .12, -h * .86), (w * .3, -h * .4), (w / 2, 0)), rock) + \
        flat(poly((-w * .14, -h), (w * .12, -h * .86), (0, -h * .6), (w * .06, -h * .3), (-w * .04, -h * .5)), "#f27a3a")


def seaweed(colour, h=26):
    return "".join(line(f"M{x} 0Q{x - 4} {n(-h * t * .3)} {x} {n(-h * t * .5)}T{x} {n(-h * t)}", c, 2.6) for x, t, c in ((-6, .7, dark(colour, .1)), (0, 1, colour), (6, .8, light(colour, .1))))


def reef(colour, h=22):
    return "".join(line(f"M0 0Q{n(a * .3)} {n(-h * .5)} {n(a)} {n(-h * t)}", c, 3.2) for a, t, c in ((-10, .8, colour), (-3, 1, light(colour, .14)), (5, .9, colour), (11, .6, dark(colour, .08))))
