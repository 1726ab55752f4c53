"""The layers behind the world, nearest first, one function for each land. Every layer tiles sideways."""
import random

from kit import *
from scenery import *


def grain(width, top, bottom, colour, count, seed):
    """Short strokes and stones that keep a large plain ground alive."""
    dice = random.Random(seed)
    marks = [flat(box(-3, 0, 6, 1, .5), colour), flat(oval(0, 0, 1.8, .8), colour),
             line("M-2 0L-2.6 -2.4M0 0V-3M2 0L2.8 -2.2", colour, .8)]
    return "".join(around(width, dice.choice(marks), dice.uniform(0, width), dice.uniform(top, bottom), dice.uniform(.7, 1.4))
                   for _ in range(count))


def sheep(turn=1):
    """Grazes far enough away to have no outline, 12 x 9 about its feet."""
    wool = "#f4efdc"
    body = flat(box(-3.6, -3, 1, 3, .4) + box(2.4, -3, 1, 3, .4), "#6a5a54") + flat(oval(0, -5, 5, 3.3) + oval(-3, -6, 2.4) + oval(1, -7.2, 2.6) + oval(3.4, -5.4, 2.2), dark(wool, .1))
    body += flat(oval(-.5, -5.6, 4.2, 2.5), wool) + flat(oval(5.6, -3.8, 1.7, 2), "#6a5a54")
    return move(body, flip=turn < 0)


def flowers(colour):
    return "".join(flat(oval(x, y, .95), colour) for x, y in ((-5, 0), (-2.6, -1.6), (0, .6), (2.2, -1), (4.6, .4), (1, 2.2), (-3.4, 2)))


def sea_meadows(out, kind=2, sky=("#2f9fe6", "#c4ebf5"), sea="#3fa9c9", land="#7cc25a"):
    """The travellers' bay: kite ships, islands with wind towers, a meadow in front."""
    w = 480
    far = mix(sky[1], "#5f8fc0", .5)
    deep = mix(sea, "#2b86b4", .5)
    waves = ((5, 2, .4), (3, 5, 1), (1, 11, 2))
    trees = [round_tree(dark(land, .2), "#6b5140", 32), poplar(dark(land, .26), "#6b5140", 33), bush(dark(land, .1), 18),
             round_tree(mix(land, "#d9a441", .35), "#6b5140", 27)]
    near = hills(w, 112, 46, waves, land, bottom=mix(land, "#4fa04a", .45))
    near = scatter(w, trees, 15, 5, lambda x: at(x, w, 49, waves), (.8, 1.1), 17) + near
    for base, seed, t in ((74, 1.4, .07), (94, 2.6, .13)):   # folds of the meadow
        near += hills(w, 112, base, ((4, 2, seed), (2, 5, seed * 2)), mix(land, "#4fa04a", .12 + t * 2), .1, bottom=mix(land, "#4fa04a", .45))
    near += grain(w, 60, 108, light(land, .3), 46, 4)
    near += "".join(around(w, flowers(c), x, y) for x, y, c in ((34, 66, "#fff6c8"), (150, 84, "#f7c0cc"), (236, 64, "#fff6c8"), (318, 90, "#ffe08a"), (402, 70, "#f7c0cc"), (90, 100, "#fff6c8"), (452, 98, "#fff6c8")))
    near += "".join(around(w, sheep(turn), x, y, size) for x, y, turn, size in ((66, 74, 1, 1), (82, 79, -1, .9), (274, 77, 1, .95), (366, 66, -1, .85), (196, 98, 1, 1.15)))
    near += scatter(w, [bush(light(land, .12), 12), bush(mix(land, GOLD, .25), 9)], 16, 8, lambda x: at(x, w, 52, waves), (.6, 1.1), 12)
    out.zoomed(f"/bg/b{kind}0", w, 112, near)

    ripple = "".join(around(w, flat(box(-l / 2, 0, l, 1, .5), light(deep, t), .7), x, y) for x, y, l, t in
                     ((20, 41, 30, .3), (104, 46, 40, .25), (180, 42, 22, .3), (262, 45, 46, .2), (330, 41, 24, .35), (424, 46, 30, .25)))
    isle = ""
    for x, s, seed in ((80, .92, 3), (226, .6, 7), (370, 1.08, 11)):
        hump = "M-74 36C-62 30 -44 27 -26 25C-10 22 14 21 32 25C48 28 60 30 76 36C50 39 -50 39 -74 36z"
        shore = flat("M-80 37C-50 32 52 32 82 37C50 41 -50 41 -80 37z", "#f3dfae")
        green = mix(land, sky[1], .18)
        dice = random.Random(seed)
        grove = "".join(move(dice.choice([round_tree(dark(green, .12), "#7a6a5c", 19), poplar(dark(green, .16), "#7a6a5c", 20),
                                          round_tree(dark(green, .05), "#7a6a5c", 15), tent("#f6e6c8", "#e08a62", 14)]), t, 28 + abs(t) * .06)
                        for t in (-48, -34, -21, 22, 37, 50))
        isle += around(w, grove + move(wind_tower("#f7efdc", "#d9785a", 32, 20 + seed * 9), 0, 29) + shore + flat(hump, green)
                       + flat("M-60 33C-40 27 -10 24 8 24C-6 28 -30 31 -60 33z", light(green, .3)), x, max(0, (1 - s) * 34), s)
    out.zoomed(f"/bg/b{kind}1", w, 56, flat(box(-1, 38, w + 2, 18), down(sea, deep)) + flat(box(-1, 55, w + 2, 2), deep)
               + move(isle + ripple, 0, 6))

    foam = "".join(around(w, flat(box(-l / 2, 0, l, .9, .45), light(sea, t), .8), x, y) for x, y, l, t in
                   ((30, 4, 26, .4), (84, 9, 34, .3), (150, 5, 18, .5), (204, 13, 44, .25), (262, 7, 24, .4), (330, 11, 38, .3),
                    (388, 4.6, 20, .5), (446, 14, 36, .2), (120, 15, 28, .2), (290, 16, 30, .2)))
    horizon = mix(sea, sky[1], .35)
    out.zoomed(f"/bg/b{kind}2", w, 20, flat(box(-1, -1, w + 2, 22), down(horizon, sea)) + flat(box(-1, 19, w + 2, 2), sea) + foam)

    mountains = "".join(around(w, flat(poly((-s * 46, 14), (-s * 22, -s * 12), (-s * 8, -s * 8), (0, -s * 24), (s * 14, -s * 8), (s * 24, -s * 13), (s * 52, 14)), c)
                               + flat(poly((0, -s * 24), (s * 14, -s * 8), (s * 5, -s * 11), (s * 1, -s * 8), (-s * 3, -s * 12), (-s * 5, -s * 12)), WHITE, .6), x, 34)
                        for x, s, c in ((60, .9, light(far, .2)), (130, .5, far), (330, 1.1, light(far, .18)), (210, .66, far), (440, .75, far), (390, .5, light(far, .1))))
    ships = around(w, kite_ship("#8a6a60", "#f7c59a", 15), 262, 44) + around(w, kite_ship("#8a6a60", "#f3a08c", 11), 24, 44) + \
        around(w, kite_ship("#8a6a60", "#fff0c8", 9), 404, 44)
    puff, under = mix(WHITE, sky[1], .1), mix(sky[0], sky[1], .72)
    half = mix(sky[0], sky[1], .4)
    low = "".join(around(w, cloud(puff, under, s), x, y) for x, y, s in ((76, 34, 62), (190, 22, 34), (300, 36, 78), (418, 26, 44)))
    out.zoomed(f"/bg/b{kind}3", w, 66, flat(box(-1, -1, w + 2, 68), down(half, sky[1])) + flat(box(-1, -1, w + 2, 2), half) + low
               + move(mountains + ships, 0, 20) + flat(box(-1, 62, w + 2, 6), horizon) + move(ships, 0, 20))
    clouds = "".join(around(w, cloud(puff, under, s), x, y) for x, y, s in ((130, 44, 50), (356, 36, 64), (250, 18, 28)))
    out.zoomed(f"/bg/b{kind}4", w, 60, flat(box(-1, -1, w + 2, 62), down(sky[0], half)) + flat(box(-1, -1, w + 2, 2), sky[0]) + clouds)


def lily_marsh(out, kind=7, sky=("#6aceae", "#dcf5d4"), leaf="#4f9c62"):
    """The marsh people's land: umbrella trees in the mist, huts on legs."""
    w = 480
    mist = sky[1]
    bark = "#6d5a48"
    waves = ((4, 2, 1), (2, 5, 0), (.8, 11, 2))
    ground = dark(leaf, .14)

    bank = mix(leaf, mist, .22)
    pool = mix("#4fa7a0", mist, .2)
    near = flat(box(-1, 13, w + 2, 100), pool)
    near = hills(w, 96, 8, ((2.4, 3, 0), (1.4, 8, 1), (.8, 17, 2)), bank, rim=.12) + clip(box(-1, 26, w + 2, 90), near)
    near += "".join(around(w, flat(box(-l / 2, 0, l, 1, .5), WHITE, .35), x, y) for x, y, l in
                    ((40, 34, 34), (130, 46, 26), (210, 38, 44), (300, 50, 30), (380, 36, 38), (452, 47, 24)))
    near += "".join(around(w, lily(light(leaf, .15), 15), x, y, s) for x, y, s in
                    ((70, 42, 1), (92, 46, .8), (176, 52, 1), (262, 40, 1.1), (344, 45, 1), (420, 52, .9), (20, 54, 1)))
    near += scatter(w, [umbrella_tree(mix(leaf, "#a7c957", .25), bark, 58), mangrove(leaf, bark, 48), umbrella_tree(leaf, bark, 46)],
                    9, 4, lambda x: at(x, w, 72, waves), (.85, 1.06), 40)
    near += hills(w, 96, 70, waves, ground, bottom=ground) + grain(w, 80, 93, light(ground, .2), 40, 3)
    near += scatter(w, [reeds(light(leaf, .2), 15), bush(leaf, 14), reeds(mix(leaf, GOLD, .3), 12)], 26, 9, lambda x: at(x, w, 76, waves), (.7, 1.2), 9)
    out.zoomed(f"/bg/b{kind}0", w, 96, near)

    c2 = mix(leaf, mist, .4)
    bark2 = mix(bark, mist, .4)
    mid = hills(w, 80, 14, ((3, 2, 2), (1.6, 7, 1)), mix(c2, mist, .5), rim=.1)
    mid += scatter(w, [umbrella_tree(c2, bark2, 48), mangrove(dark(c2, .05), bark2, 36), umbrella_tree(dark(c2, .06), bark2, 38)], 11, 12, lambda x: 60, (.8, 1.05), 30)
    mid += "".join(around(w, leaf_hut(mix("#c8965c", mist, .25), mix("#a7b04a", mist, .2), 24), x, 61, s) for x, s in ((118, 1), (152, .74), (356, .95)))
    mid += hills(w, 80, 60, ((1.4, 3, 0), (.6, 8, 1)), mix(c2, "#7cc0b0", .4), rim=.15) + flat(box(-1, 66, w + 2, 5), mix(c2, "#7cc0b0", .4))
    out.zoomed(f"/bg/b{kind}1", w, 70, mid)

    c3 = mix(leaf, mist, .66)
    far = scatter(w, [umbrella_tree(c3, dark(c3, .05), 40), umbrella_tree(light(c3, .12), c3, 50)], 14, 20, lambda x: 54, (.75, 1.05), 22)
    out.zoomed(f"/bg/b{kind}2", w, 56, far + hills(w, 56, 46, ((2, 3, 2), (1, 7, 0)), mix(c3, mist, .3), rim=.1))
    hazy = "".join(around(w, cloud(mix(WHITE, mist, .3), mix(sky[0], mist, .7), s), x, y) for x, y, s in
                   ((60, 34, 60), (190, 20, 34), (300, 44, 76), (420, 24, 44)))
    peaks = hills(w, 90, 66, ((8, 2, .6), (5, 3, 2), (2, 7, 1)), mix(c3, mist, .55), rim=0)
    out.zoomed(f"/bg/b{kind}3", w, 90, flat(box(-1, -1, w + 2, 92), down(sky[0], mist)) + flat(box(-1, -1, w + 2, 2), sky[0]) + hazy + peaks)


def airship():
    """The tinkerers' lantern ship; it hangs over the near workshops."""
    hull = smooth((8, 40), (22, 20), (58, 12), (96, 20), (112, 38), (96, 56), (58, 64), (22, 58))
    ribs = "".join(line(f"M{x} 8Q{x + b} 38 {x} 68", "#8a3f4c", 1.6) for x, b in ((30, -8), (48, -4), (68, 4), (88, 9)))
    body = flat(hull, "#c8604f") + clip(hull, flat(box(0, 44, 120, 40), "#8e4250") + flat(box(0, 31, 120, 7), GOLD, .85)
                                        + flat(oval(44, 20, 34, 6), "#e88d6c") + ribs)
    cabin = flat("M38 74H84L78 90H46z", "#6d4038") + flat(box(38, 72, 46, 4, 1), "#8d5a40")
    ropes = line("M42 60V74M60 64V74M80 60V74", "#4a2d3c", 1.2)
    windows = "".join(flat(box(x, 78, 5, 5, 1.2), "#ffe08a") for x in (47, 56, 65, 73))
    fin = flat("M100 30L118 18V58L100 48z", "#a54b4b") + flat("M100 38H118V42H100z", GOLD, .85)
    screw = flat(gear(30, 82, 8, 8, .3), "#d99a4e") + line("M37 82H46", "#4a2d3c", 2)
    lamp = glow(60, 97, 7, "#ffd978", .8) + flat(oval(60, 97, 2.6), "#ffeeb0") + line("M60 90V95", "#4a2d3c", 1)
    return fin + body + ropes + screw + cabin + windows + lamp


def lantern_canyon(out, kind=11):
    """The tinkerers' canyon by night: lit workshops, chimneys and a great gear tower."""
    w = 480
    rock, night = "#8a4a4e", "#2a2450"
    waves = ((5, 2, .5), (2, 5, 2), (1, 9, 0))
    near = hills(w, 110, 66, waves, "#6e3b4a", bottom="#5d3244")
    shops = [workshop("#a5604e", "#5a3a5a", 46), workshop("#8f5552", "#4a3658", 38), chimney("#8a5050", 38, "#b99ab0"), workshop("#9a6a50", "#6a3f52", 42)]
    near = scatter(w, shops, 9, 14, lambda x: at(x, w, 69, waves), (.85, 1.08), 42) + near + grain(w, 78, 108, "#7d4656", 46, 4)
    near += scatter(w, [spiky("#5f8a6a", 15), spiky("#7a5a78", 12), bush("#7d4a5a", 14)], 24, 5, lambda x: at(x, w, 73, waves), (.7, 1.2), 10)
    out.zoomed(f"/bg/b{kind}0", w, 110, near)
    c2 = mix(rock, night, .42)
    mid = "".join(around(w, mesa(mix(c2, night, t), a, b), x, 72) for x, a, b, t in
                  ((50, 84, 50, .25), (190, 120, 62, .15), (330, 76, 40, .3), (420, 104, 56, .1)))
    mid += "".join(around(w, chimney(mix(c2, night, .2), 36, "#6a5a88"), x, 74) for x in (118, 136, 272))
    lights = "".join(around(w, flat(box(0, 0, 1.6, 2, .4), GOLD, .8), x, y) for x, y in
                     ((36, 52), (44, 44), (62, 56), (170, 40), (180, 52), (205, 34), (214, 48), (322, 50), (338, 58), (404, 38), (412, 50), (436, 44)))
    ground = dark(c2, .12)
    out.zoomed(f"/bg/b{kind}1", w, 80, mid + lights + hills(w, 80, 70, ((2, 3, 0), (1, 7, 1)), ground, rim=.05))
    sky = flat(box(-1, -1, w + 2, 62), down("#17163a", "#4b3a72")) + stars(w, 46, 70, 2)
    sky += around(w, streak("#5c4a86", 90), 120, 46) + around(w, streak("#56457f", 70), 350, 38)
    out.zoomed(f"/bg/b{kind}2", w, 60, sky)
    out.zoomed("/bg/b113", 120, 104, airship())


def sky_layer(w, h, top, bottom, things="", floor=None):
    """The farthest layer; its first and last rows are one colour each, which the client draws on beyond it."""
    return flat(box(-1, -1, w + 2, h + 2), down(top, bottom)) + things + flat(box(-1, -1, w + 2, 2), top) + flat(box(-1, h - 1, w + 2, 2), floor or bottom)


def clouds(w, white, shade, *places):
    return "".join(around(w, cloud(white, shade, s), x, max(y, .48 * s + 4)) for x, y, s in places)


def ground(w, h, base, waves, colour, things, count, seed, gap, sizes=(.8, 1.15), sink=3, floor=None, rim=.2):
    """A stretch of land with things on it; its lowest rows are one flat colour."""
    floor = floor or colour
    stand = scatter(w, things, count, seed, lambda x: at(x, w, base + sink, waves), sizes, gap)
    return stand + hills(w, h, base, waves, colour, rim, bottom=floor) + flat(box(-1, h - 2, w + 2, 4), floor)


def windy_hills(out, kind=0):
    """The travellers' inland: wheat, wind towers and kites."""
    w = 480
    far, mid, near = "#a9d8c0", "#93cf86", "#74bd58"
    out.zoomed(f"/bg/b{kind}3", w, 110, sky_layer(w, 110, "#4db4ee", "#d2f0f2", clouds(w, "#ffffff", "#bfe4f2", (70, 44, 70), (180, 26, 40), (300, 50, 90), (420, 30, 50))
               + hills(w, 110, 92, ((7, 3, 1), (4, 5, 0)), "#a8cfe0", 0)))
    kites = "".join(around(w, move(flat("M0 -7L5 0L0 8L-5 0z", c) + line("M0 8Q4 14 0 19", c, .8), 0, 0, t), x, y) for x, y, t, c in ((120, 12, 14, "#f08a6a"), (330, 8, -10, "#f2c04a")))
    out.zoomed(f"/bg/b{kind}2", w, 60, kites + ground(w, 60, 36, ((5, 2, 0), (2, 5, 1)), far, [wind_tower("#eef2e6", "#c8a08a", 24, 30), round_tree("#96c8a8", "#9aa89a", 13), poplar("#90c4a2", "#9aa89a", 16)], 15, 3, 20))
    out.zoomed(f"/bg/b{kind}1", w, 80, ground(w, 80, 38, ((6, 1, 1), (3, 4, 0)), mid, [round_tree("#6fb468", "#84705a", 24), poplar("#64aa62", "#84705a", 27), tent("#f6e6c8", "#e08a62", 17), bush("#7cc070", 14)], 17, 7, 18)
               + around(w, wind_tower("#f7efdc", "#d9785a", 44, 18), 150, 42) + around(w, wind_tower("#f7efdc", "#d9785a", 36, 50), 366, 44))
    out.zoomed(f"/bg/b{kind}0", w, 112, ground(w, 112, 50, ((5, 2, 3), (2, 5, 1), (1, 9, 0)), near, [round_tree("#5aa044", "#6b5140", 36), bush("#62aa4a", 20), poplar("#539642", "#6b5140", 38), round_tree("#d6a548", "#6b5140", 30)], 12, 11, 26, floor="#67b04f")
               + grain(w, 66, 108, "#93d270", 50, 3))


def lighthouse_coast(out, kind=1):
    w, blue = 480, "#5cb8ea"
    out.zoomed(f"/bg/b{kind}3", w, 60, sky_layer(w, 60, blue, "#bfe8f4"))
    sea = "#4aa8c8"
    far = "".join(around(w, flat(poly((-30, 0), (-18, -10), (-4, -16), (8, -9), (26, 0)), "#8fbcd4"), x, 88, s) for x, s in ((80, 1), (230, .7), (400, 1.2)))
    ships = "".join(around(w, kite_ship("#8a6a60", c, 13), x, 92) for x, c in ((150, "#f7c59a"), (330, "#f3a08c")))
    # The client draws plain sky over the first rows of layer 3.
    out.zoomed(f"/bg/b{kind}2", w, 108, flat(box(-1, -1, w + 2, 110), blue) + flat(box(-1, 30, w + 2, 60), down(blue, "#d6f2f4"))
               + clouds(w, "#ffffff", "#c4e8f4", (60, 64, 50), (210, 70, 64), (350, 54, 34), (440, 74, 42)) + far
               + flat(box(-1, 88, w + 2, 24), down("#86cade", sea)) + flat(box(-1, 106, w + 2, 4), sea) + ships)
    out.zoomed(f"/bg/b{kind}1", w, 100, ground(w, 100, 46, ((7, 2, 0), (3, 5, 2)), "#b9c79a", [bush("#8fb878", 16), round_tree("#86b070", "#8a7a66", 22), palm_tree("#78ac6a", "#a08a6a", 30)], 12, 6, 26, floor="#9cc086")
               + around(w, lighthouse("#f7f0e2", "#d9655a", 46), 118, 47) + around(w, lighthouse("#f7f0e2", "#5a8fc0", 34), 356, 52))
    out.zoomed(f"/bg/b{kind}0", w, 120, ground(w, 120, 30, ((4, 2, 1), (2, 6, 0)), "#ead09a", [palm_tree("#5faa54", "#9a7a54", 27), bush("#7ab868", 18), reeds("#b8b868", 18)], 17, 9, 20, floor="#dcbc84") + grain(w, 46, 116, "#f6e6bc", 56, 5))


def golden_woods(out, kind=3):
    w = 480
    out.zoomed(f"/bg/b{kind}2", w, 110, sky_layer(w, 110, "#f8e890", "#fdf6cc", clouds(w, "#fffdf0", "#f6e6a4", (90, 40, 64), (280, 30, 80), (420, 46, 48))
               + ground(w, 110, 84, ((5, 3, 0), (2, 7, 1)), "#e8cf86", [pine_shape("#dcbf78", 26), round_tree("#e4c87e", "#c8a870", 20)], 26, 4, 10, floor="#e4c87c"), "#e4c87c"))
    out.zoomed(f"/bg/b{kind}1", w, 70, ground(w, 70, 30, ((4, 2, 1),), "#cfa858", [bush("#d8b464", 16)], 18, 5, 12, floor="#c49c50"))
    out.zoomed(f"/bg/b{kind}0", w, 150, ground(w, 150, 112, ((4, 2, 1), (2, 5, 0)), "#b98f4a", [round_tree("#e09a3f", "#7a5138", 84), round_tree("#d9803a", "#7a5138", 66), pine_shape("#a8803f", 88), round_tree("#ecb24a", "#7a5138", 58)], 13, 8, 26, floor="#a87f42") + grain(w, 124, 146, "#d0a860", 50, 6))


def storm_marsh(out, kind=4):
    w = 480
    out.zoomed(f"/bg/b{kind}3", w, 112, sky_layer(w, 112, "#2f8f7c", "#9fd8a8", clouds(w, "#6fb09a", "#4f9a88", (60, 30, 90), (200, 22, 70), (330, 36, 110), (450, 20, 60))))
    out.zoomed(f"/bg/b{kind}2", w, 62, ground(w, 62, 40, ((3, 2, 0), (2, 5, 1)), "#6fb090", [umbrella_tree("#7cb898", "#6f9a88", 34), mangrove("#74b292", "#6f9a88", 26)], 15, 4, 20))
    out.zoomed(f"/bg/b{kind}1", w, 82, ground(w, 82, 50, ((4, 2, 2), (2, 5, 0)), "#4f9274", [umbrella_tree("#5a9c7c", "#52705f", 46), mangrove("#54966f", "#52705f", 38), leaf_hut("#b58f60", "#8a9a50", 24)], 14, 9, 26, floor="#468a6c"))
    glows = "".join(around(w, glow(0, -9, 11, "#c8ff9a", .7) + flat("M-1 0V-7H1V0z", "#e8f6d8") + flat("M-6 -6C-6 -13 6 -13 6 -6z", "#b8f07a"), x, 62 + i % 3 * 5, .7 + i % 3 * .2) for i, x in enumerate(range(18, 480, 43)))
    out.zoomed(f"/bg/b{kind}0", w, 122, ground(w, 122, 62, ((4, 2, 0), (2, 5, 2), (1, 9, 1)), "#35705a", [umbrella_tree("#3f8264", "#46584c", 60), mangrove("#3a7a5c", "#46584c", 48), reeds("#4f9470", 18)], 15, 3, 26, floor="#2f6652") + glows + grain(w, 82, 118, "#4a8a6c", 40, 2))


def blue_lagoon(out, kind=5):
    """Layer 1 is drawn three times, each lower: rows of waves."""
    w = 480
    out.zoomed(f"/bg/b{kind}3", w, 112, sky_layer(w, 112, "#3ad2ee", "#d8fbf4", clouds(w, "#ffffff", "#baf0f2", (90, 52, 60), (260, 62, 84), (410, 48, 46))))
    out.zoomed(f"/bg/b{kind}2", w, 54, ground(w, 54, 34, ((6, 3, 0), (3, 5, 1)), "#8fd8cc", [umbrella_tree("#86d0c0", "#8ab8ac", 22), spire("#a8e4dc", 16, 26)], 14, 4, 22, floor="#8fd8cc"))
    out.zoomed(f"/bg/b{kind}1", w, 56, ground(w, 56, 11, ((1.6, 2, 0), (.8, 5, 1)), "#5fc0a0", [umbrella_tree("#54b48c", "#6a8a78", 12), bush("#5cbc94", 11), leaf_hut("#c89a62", "#9ab050", 10)], 18, 5, 16, (.8, 1), floor="#4fb4a4"))
    wave = "".join(f"M{x} 5Q{x + 8} -1 {x + 16} 5T{x + 32} 5" for x in range(-32, 512, 32))
    pads = "".join(around(w, lily("#6fcf8a", 13), x, y, s) for x, y, s in ((60, 17, 1), (170, 20, .8), (255, 15, 1), (350, 21, .9), (430, 16, 1.1)))
    out.zoomed(f"/bg/b{kind}0", w, 62, flat(box(-1, 5, w + 2, 60), down("#58ccd4", "#38b0c6")) + flat(box(-1, 60, w + 2, 4), "#38b0c6") + clip(box(0, 0, w, 62), line(wave, "#c8f8f4", 1.8)) + pads)


def two_sun_grotto(out, kind=6):
    """Teal evening in the deep marsh. The plain mode shows layer 4 alone, between two greens of its own."""
    w, plain = 480, "#4d9677"
    out.zoomed(f"/bg/b{kind}4", w, 64, sky_layer(w, 64, "#369493", "#a8d8b4"))
    out.zoomed(f"/bg/b{kind}3", w, 52, ground(w, 52, 34, ((5, 3, 0), (2, 7, 1)), plain, [umbrella_tree("#458c6f", "#3f7f66", 30), spire("#56a284", 14, 24), mangrove("#458c6f", "#3f7f66", 24)], 20, 3, 16, floor=plain, rim=.08))
    out.zoomed(f"/bg/b{kind}2", w, 56, ground(w, 56, 30, ((4, 2, 0), (2, 5, 1)), "#3f8272", [spire("#58a096", 20, 28), umbrella_tree("#3a7a68", "#35685c", 28)], 18, 6, 17, floor="#3a7a6c"))
    out.zoomed(f"/bg/b{kind}1", w, 74, ground(w, 74, 26, ((3, 2, 2), (1, 5, 0)), "#2f6a66", [spire("#4fa0a0", 16, 26), umbrella_tree("#2f7264", "#2f5a58", 27), reeds("#4f9484", 14)], 17, 7, 19, floor="#2a605e"))
    glows = "".join(around(w, glow(0, -9, 10, "#9affe0", .7) + flat("M-1 0V-7H1V0z", "#d8f6ee") + flat("M-6 -6C-6 -13 6 -13 6 -6z", "#7ae8d0"), x, 46 + i % 3 * 5, .6 + i % 3 * .2) for i, x in enumerate(range(18, 480, 51)))
    out.zoomed(f"/bg/b{kind}0", w, 82, ground(w, 82, 40, ((4, 3, 0), (2, 6, 2)), "#1f4f52", [bush("#286060", 20), reeds("#3a7a74", 18), spire("#3f8a8c", 16, 30)], 20, 9, 16, floor="#1b484c") + glows + grain(w, 56, 78, "#2f6a6a", 40, 3))


def gear_plain(out, kind=8):
    """The tinkerers' land by day."""
    w = 480
    out.zoomed(f"/bg/b{kind}3", w, 112, sky_layer(w, 112, "#eab45e", "#fbe6b8", clouds(w, "#fff8e8", "#f2d49a", (80, 40, 56), (240, 30, 74), (400, 48, 60))
               + "".join(around(w, mesa(mix("#e0a070", "#fbe6b8", .45), a, b), x, 112) for x, a, b in ((60, 90, 34), (210, 120, 46), (360, 80, 30)))
               + flat(box(-1, 106, w + 2, 8), "#f0c898"), "#f0c898"))
    out.zoomed(f"/bg/b{kind}2", w, 72, "".join(around(w, balloon(c, "#fff0d0", 26), x, y) for x, y, c in ((130, 32, "#d9705a"), (390, 38, "#5a9ab0")))
               + ground(w, 72, 54, ((3, 2, 0), (1, 5, 1)), "#d99a70", [mesa("#cf8e66", 56, 34), chimney("#c08468", 28, "#f2dcc0"), mesa("#d49a72", 40, 24)], 11, 5, 34))
    out.zoomed(f"/bg/b{kind}1", w, 92, ground(w, 92, 60, ((4, 2, 1), (2, 5, 0)), "#bf7a56", [workshop("#c98a62", "#7a6070", 40), chimney("#a86a54", 44, "#f0dcc8"), workshop("#b87858", "#6a5468", 32), spiky("#8a9a6a", 16)], 13, 8, 32, floor="#b06e4e")
               + "".join(around(w, flat(gear(0, -10, r, 9), "#d9a050"), x, 66) for x, r in ((96, 12), (300, 15))))
    out.zoomed(f"/bg/b{kind}0", w, 102, ground(w, 102, 36, ((4, 2, 0), (2, 5, 2), (1, 9, 1)), "#9a5a44", [spiky("#7f9a68", 20), bush("#a8684c", 18), spiky("#a8946a", 16)], 24, 3, 15, floor="#8a4f3e") + grain(w, 52, 98, "#b5705a", 46, 4))


def rain_works(out, kind=9):
    w = 480
    out.zoomed(f"/bg/b{kind}3", w, 112, sky_layer(w, 112, "#7c9fb2", "#cfdce0", clouds(w, "#b8c8d0", "#94aebc", (60, 34, 90), (190, 48, 70), (320, 30, 100), (440, 52, 70))))
    out.zoomed(f"/bg/b{kind}2", w, 82, ground(w, 82, 52, ((3, 2, 0),), "#9fb0b8", [chimney("#94a6b0", 40, "#d6dfe2"), workshop("#98aab2", "#8898a4", 34), mesa("#a0b0b8", 50, 30)], 14, 6, 26, floor="#94a8b2"))
    out.zoomed(f"/bg/b{kind}1", w, 92, ground(w, 92, 43, ((3, 2, 1), (1, 5, 0)), "#6f8490", [workshop("#8a7a7c", "#5a6474", 42), chimney("#7a7076", 33, "#c4d0d6"), workshop("#7c8288", "#525c6c", 34)], 12, 9, 34, floor="#647a88"))
    out.zoomed(f"/bg/b{kind}0", w, 104, ground(w, 104, 15, ((3, 2, 0), (1, 6, 1)), "#4f626e", [spiky("#5f7f78", 13), bush("#586e78", 15)], 24, 4, 14, (.7, 1), floor="#465864") + grain(w, 40, 100, "#647884", 46, 3))


def rose_desert(out, kind=10):
    w = 480
    out.zoomed(f"/bg/b{kind}1", w, 120, sky_layer(w, 120, "#f48b8c", "#ffd9a8", clouds(w, "#ffd8c0", "#f8b09a", (110, 40, 60), (330, 54, 80))
               + ground(w, 120, 96, ((5, 2, 0), (2, 5, 1)), "#e08a78", [mesa("#d97f72", 70, 40), mesa("#e6957c", 50, 28)], 9, 4, 40, floor="#d98474"), "#d98474"))
    out.zoomed(f"/bg/b{kind}0", w, 190, ground(w, 190, 60, ((6, 2, 1), (3, 4, 0)), "#cf7a58", [tent("#e8b86a", "#c8543f", 30), palm_tree("#8a9a54", "#a8744f", 44), spiky("#8f9a60", 20), mesa("#c06a50", 60, 38)], 13, 8, 30, floor="#b8644a") + grain(w, 80, 186, "#e09a72", 80, 5))


def above_clouds(out, kind=12):
    """Banks of cloud one before the other; below them all is the same pale blue."""
    w, below = 480, "#dbffff"

    def bank(h, step, seed, shade):
        dice = random.Random(seed)
        puffs = [(x + dice.uniform(-5, 5), 30 + dice.uniform(-4, 4), dice.uniform(.5, .78) * step) for x in range(0, w, step)]
        back = "".join(around(w, flat(oval(0, 0, r * 1.15, r), shade), x, y) for x, y, r in puffs)
        front = "".join(around(w, flat(oval(0, 0, r * 1.05, r * .9), "#ffffff"), x - r * .12, y + 1.6) for x, y, r in puffs)
        low = "".join(around(w, flat(oval(0, 0, r * 1.2, r * .5), "#eefaff"), x + step / 2, 48 + r * .2) for x, _, r in puffs)
        return back + front + flat(box(-1, 36, w + 2, h), down("#ffffff", below)) + low + flat(box(-1, h - 2, w + 2, 4), below)
    towers = around(w, keep("#e8f2fb", 34) + flat(poly((-8, -36), (0, -50), (8, -36)), "#8fb8e0"), 120, 32, .7) + around(w, wind_tower("#f4fbff", "#a8c8ec", 34, 20), 340, 32)
    out.zoomed(f"/bg/b{kind}2", w, 70, towers + bank(70, 24, 3, "#c4e6f8"))
    out.zoomed(f"/bg/b{kind}1", w, 74, bank(74, 29, 5, "#bfe4f6"))
    out.zoomed(f"/bg/b{kind}0", w, 80, bank(80, 34, 8, "#b8e0f4"))


def snow_fields(out, kind=13):
    w, below = 480, "#e8f8f8"
    peaks = "".join(around(w, flat(poly((-s * 60, 0), (-s * 26, -s * 40), (-s * 10, -s * 34), (0, -s * 64), (s * 18, -s * 36), (s * 30, -s * 42), (s * 64, 0)), c)
                           + flat(poly((0, -s * 64), (s * 18, -s * 36), (s * 6, -s * 40), (0, -s * 32), (-s * 6, -s * 42), (-s * 10, -s * 34)), "#ffffff"), x, 84) for x, s, c in
                    ((70, 1, "#a8c8dc"), (190, .7, "#b4d2e4"), (300, 1.15, "#a0c2d8"), (420, .8, "#b0cee0"), (130, .5, "#c0dae8")))
    pines = scatter(w, [pine_shape("#7fa8b4", 30, "#f4fcff"), pine_shape("#8ab2bc", 24, "#f4fcff")], 34, 5, lambda x: 92, (.8, 1.2), 9)
    haze = flat(box(-1, 0, w + 2, 84), down(below, "#9fc8e0")) + flat(box(-1, -1, w + 2, 2), below)
    out.zoomed(f"/bg/b{kind}0", w, 110, haze + peaks + flat(box(-1, 82, w + 2, 30), down("#d4e8f0", below)) + pines + hills(w, 110, 92, ((3, 2, 0), (1, 5, 1)), below, .4, bottom=below))
    half = flat("M0 118V70L16 40L30 46L42 14L60 32V118z", "#9fc8e0") + flat("M42 14L60 32V118H48z", "#bfe0f0") + flat("M60 118V60Q46 62 44 80V118z", "#6f9ec0") + flat("M16 40L30 46L26 70z", "#d8f0fa") + \
        "".join(flat(box(x, y, 3, 6, 1.4), "#ffe9a0") for x, y in ((22, 70), (34, 58), (30, 88))) + flat(poly((-2, 118), (6, 90), (12, 118)), "#bfe0f0")
    out.zoomed(f"/bg/b{kind}1", 60, 118, half)


def tower_cave(out, kind=15):
    w = 480
    out.zoomed(f"/bg/b{kind}1", w, 110, "".join(around(w, flat(oval(0, 0, r) + oval(r * 1.3, r * .3, r * .7) + oval(-r * 1.2, r * .35, r * .6), "#38385e", .5), x, y) for x, y, r in ((50, 26, 12), (190, 16, 9), (300, 30, 14), (420, 18, 10)))
               + ground(w, 110, 70, ((5, 2, 0), (3, 5, 1)), "#38385e", [keep("#40406a", 44, "#e8b060"), spire("#45457a", 20, 38)], 11, 5, 32, floor="#303054"))
    out.zoomed(f"/bg/b{kind}0", w, 120, ground(w, 120, 44, ((5, 2, 1), (2, 5, 0)), "#2a2a48", [spire("#38386a", 18, 32), keep("#34345a", 40, "#f0a050"), spire("#4a3f70", 14, 24)], 17, 7, 22, floor="#222240") + grain(w, 62, 116, "#363660", 46, 3))


def fortress_night(out, kind=16):
    w = 480
    out.zoomed(f"/bg/b{kind}3", w, 130, sky_layer(w, 130, "#33344a", "#8a6f80", stars(w, 80, 60, 4) + clouds(w, "#5a5468", "#4a465c", (90, 70, 80), (300, 60, 100), (430, 78, 60))))
    out.zoomed(f"/bg/b{kind}2", w, 92, ground(w, 92, 62, ((3, 2, 0),), "#5a5268", [keep("#5f576e", 50, "#e8b870"), keep("#655c72", 38), keep("#5a5268", 60, "#e8b870")], 15, 6, 24, floor="#544c62"))
    out.zoomed(f"/bg/b{kind}1", w, 92, ground(w, 92, 56, ((3, 2, 1), (1, 5, 0)), "#433c52", [keep("#4a4258", 50, "#ffc870"), pine_shape("#3f4a54", 34), keep("#463e54", 38, "#ffc870")], 14, 8, 26, floor="#3d364c"))
    out.zoomed(f"/bg/b{kind}0", w, 112, ground(w, 112, 54, ((4, 2, 0), (2, 5, 2)), "#2f2a3e", [pine_shape("#34404a", 46), pine_shape("#2f3a46", 38), bush("#3a3a4c", 18)], 20, 5, 18, floor="#292538") + grain(w, 72, 108, "#403a52", 36, 4))
    for number, colour in ((160, "#ffb060"), (161, "#f07a6a")):
        out.zoomed(f"/bg/sun{number}", 26, 40, glow(13, 20, 13, colour, .7) + flat("M7 12H19L20 26H6z", colour) + flat("M7 12H19L19.4 17H6.6z", light(colour, .5)) + flat(box(6, 9, 14, 3, 1) + box(7, 26, 12, 2.4, 1), "#6a3a3a") + line("M13 9V2M13 28V36", "#6a3a3a", 1))


def city_to_come(out, kind=17):
    w = 480
    out.zoomed(f"/bg/b{kind}3", w, 130, sky_layer(w, 130, "#3f6fc8", "#f4c8d8", clouds(w, "#ffe4ee", "#d8b4dc", (80, 70, 60), (280, 64, 90), (430, 80, 50))))
    tall = [skyscraper("#a8b4e0", 22, 56, "#fff4d0", 1), skyscraper("#b4bce6", 16, 42, "#fff4d0", 2), skyscraper("#a0acdc", 28, 36, "#fff4d0", 3)]
    out.zoomed(f"/bg/b{kind}2", w, 92, ground(w, 92, 74, ((1, 2, 0),), "#a8b4e0", tall, 18, 6, 20, floor="#a0acda"))
    near = [skyscraper("#6f86c4", 26, 58, "#8ff4ff", 4), skyscraper("#7a90cc", 20, 44, "#ffe9a0", 5), skyscraper("#647cbc", 32, 38, "#8ff4ff", 6)]
    rail = line(f"M-4 52Q{w * .25} 44 {w * .5} 52T{w + 4} 52", "#d8e4fa", 2.6)
    out.zoomed(f"/bg/b{kind}1", w, 92, ground(w, 92, 72, ((1, 2, 1),), "#647cbc", near, 15, 8, 26, floor="#5a72b4") + rail + around(w, flat(box(-22, -9, 44, 8, 4), "#f2f6ff") + flat(box(-18, -7, 36, 3, 1.4), "#5a9ad0"), 300, 52))
    park = [round_tree("#4fa8a0", "#5a6a90", 32), bush("#5ab4a8", 20), skyscraper("#50659c", 24, 40, "#ffe9a0", 9)]
    out.zoomed(f"/bg/b{kind}0", w, 112, ground(w, 112, 56, ((3, 2, 0), (1, 5, 1)), "#465a94", park, 16, 5, 24, floor="#3f5289") + grain(w, 70, 108, "#5c72ac", 36, 4))


def sea_floor(out, kind=18):
    w = 480
    rays = "".join(around(w, "".join(flat(poly((4, i * 12), (12, i * 12 + 4), (50, 130), (10, 130)), "#ffffff", .03) for i in range(5)), x, 3) for x in (40, 150, 260, 390))
    out.zoomed(f"/bg/b{kind}3", w, 130, sky_layer(w, 130, "#2fa0c8", "#6fd0d8", rays))
    out.zoomed(f"/bg/b{kind}2", w, 92, ground(w, 92, 64, ((5, 2, 0), (2, 5, 1)), "#5ab8c8", [reef("#70c0cc", 30), seaweed("#5cb4c0", 36)], 18, 4, 18, floor="#50aec2"))
    fish = "".join(around(w, flat("M-7 0Q0 -5 7 0Q0 5 -7 0zM-6 0L-11 -4V4z", c) + flat(oval(3.6, -.8, .9), "#2a3a5a"), x, y, s) for x, y, s, c in ((90, 14, 1, "#ffc86a"), (116, 22, .8, "#ffc86a"), (300, 10, 1, "#ff9a8a"), (420, 24, 1.1, "#ffe9a0")))
    out.zoomed(f"/bg/b{kind}1", w, 92, fish + ground(w, 92, 58, ((4, 2, 1), (2, 5, 0)), "#3a90ae", [reef("#d07a94", 30), seaweed("#3fa08c", 40), reef("#e8a07a", 24)], 18, 7, 18, floor="#3488a6"))
    out.zoomed(f"/bg/b{kind}0", w, 112, ground(w, 112, 56, ((3, 2, 0), (2, 5, 1)), "#2a6c8c", [seaweed("#2f8a7a", 44), reef("#b85a80", 30), bush("#34789a", 18)], 20, 5, 17, floor="#256482") + grain(w, 72, 108, "#3a80a0", 40, 4))


def lava_bay(out, kind=19):
    """Layers 3 to 0 are one sea of lava that darkens toward the front."""
    w = 480

    def afloat(rock, shape, colour, width):
        """A mountain with its foot aglow and its reflection in strips."""
        strips = "".join(flat(box(-width * t, y, width * t * 2 - i * 3, 1.5, .7), colour, .5 - i * .1) for i, (t, y) in enumerate(((.47, 1.6), (.36, 4.4), (.2, 7.4), (.1, 10.4))))
        return strips + rock + clip(shape, "".join(flat(box(-width, -y, width * 2, 2.2), "#ffb060", o) for y, o in ((2, .9), (4, .55), (6, .25)))) + flat(box(-width * .5, -.4, width, 1.4, .7), "#ffd890", .9)

    def volcano(s, colour):
        shape = poly((-s * 56, 0), (-s * 12, -s * 38), (s * 12, -s * 38), (s * 58, 0))
        return afloat(flat(shape, colour) + flat(poly((-s * 12, -s * 38), (s * 12, -s * 38), (s * 5, -s * 24), (s * 8, -s * 10), (0, -s * 20), (-s * 6, -s * 26)), "#ff8a3a")
                      + "".join(flat(oval(i * 5, -s * 38 - 5 - i * 5, 4 + i * 1.6), "#8a5560", .7) for i in range(3)), shape, colour, s * 112)

    def rock(width, height):
        return afloat(lava_rock("#4a2a38", width, height), poly((-width / 2, 0), (-width * .34, -height * .5), (width * .3, -height * .4), (width / 2, 0)), "#4a2a38", width)

    def glints(*places):
        return "".join(around(w, flat(box(-l / 2, 0, l, 1, .5), "#ffe28a", .8), x, y) for x, y, l in places)
    out.zoomed(f"/bg/b{kind}4", w, 60, sky_layer(w, 60, "#4a2238", "#7a3040"))
    far = "".join(around(w, volcano(s, c), x, 53) for x, s, c in ((100, 1, "#5a2a3c"), (330, 1.15, "#542638"), (220, .6, "#663044"), (440, .7, "#602c40")))
    out.zoomed(f"/bg/b{kind}3", w, 66, sky_layer(w, 66, "#7a3040", "#f0905a") + flat(box(-1, 52, w + 2, 16), "#ffa452") + far)
    out.zoomed(f"/bg/b{kind}2", w, 20, flat(box(-1, 0, w + 2, 20), down("#ffa452", "#f67e3c")) + flat(box(-1, -1, w + 2, 2), "#ffa452") + flat(box(-1, 19, w + 2, 2), "#f67e3c")
               + glints((30, 4, 26), (110, 10, 34), (200, 6, 20), (290, 13, 40), (380, 7, 24), (450, 12, 30)))
    near = "".join(around(w, rock(a, b), x, 42) for x, a, b in ((450, 40, 20), (170, 50, 22), (390, 70, 30), (60, 90, 38), (270, 100, 40)))
    out.zoomed(f"/bg/b{kind}1", w, 56, sky_layer(w, 56, "#f67e3c", "#e05a2c") + glints((120, 8, 30), (330, 14, 24), (220, 50, 34), (20, 20, 18), (440, 48, 26)) + near)
    out.zoomed(f"/bg/b{kind}0", w, 112, flat(box(-1, 0, w + 2, 60), down("#e05a2c", "#a83a24")) + flat(box(-1, -1, w + 2, 2), "#e05a2c") + glints((90, 10, 40), (280, 22, 30), (400, 8, 26))
               + ground(w, 112, 46, ((5, 2, 0), (3, 5, 1)), "#3c2434", [lava_rock("#4a2c3c", 40, 34), spiky("#6a4048", 20), lava_rock("#452838", 28, 22)], 18, 5, 22, floor="#32202e") + grain(w, 64, 108, "#5a3444", 46, 4))


def indoors(out, kind=20):
    """What is seen through the windows of a house: a quiet evening."""
    w = 480
    out.zoomed(f"/bg/b{kind}3", w, 130, sky_layer(w, 130, "#5a6aa8", "#f6c8a0", clouds(w, "#ffe0cc", "#dca8b0", (100, 70, 60), (320, 64, 80))))
    for layer, colour, seed in ((2, "#8a8ab0", 3), (1, "#6a7a98", 5), (0, "#4f6480", 7)):
        out.zoomed(f"/bg/b{kind}{layer}", w, 92, ground(w, 92, 56, ((5, 2, layer), (2, 5, 1)), colour, [round_tree(light(colour, .08), dark(colour, .2), 26 + 6 * (2 - layer)), poplar(light(colour, .05), dark(colour, .2), 30)], 14, seed, 24))


def misty_bamboo(out, kind=14):
    w = 480

    def stem(colour, h):
        return flat(box(-1.6, -h, 3.2, h), colour) + "".join(flat(box(-1.8, -h + y, 3.6, 1), dark(colour, .2)) for y in range(6, h, 11)) + "".join(flat(f"M0 {-h + y}Q{a * .5} {-h + y - 5} {a} {-h + y + 2}Q{a * .5} {-h + y} 0 {-h + y}z", light(colour, .2)) for y, a in ((4, 10), (10, -11), (22, 9)))
    out.zoomed(f"/bg/b{kind}3", w, 130, sky_layer(w, 130, "#4fd8a8", "#e4f8d8", clouds(w, "#f6fff0", "#c4f0cc", (100, 70, 70), (320, 60, 90))))
    for layer, colour, h, count in ((2, "#b4e4b8", 54, 34), (1, "#84cc94", 66, 30), (0, "#58ac70", 64, 26)):
        out.zoomed(f"/bg/b{kind}{layer}", w, 100, ground(w, 100, 68, ((3, 2, layer), (1, 5, 0)), colour, [stem(dark(colour, .08), h), stem(colour, h - 14)], count, 3 + layer, 8, (.8, 1)))


def leftovers(out):
    """Pictures that single maps and the plain mode use."""
    # The far tower that no one has seen the top of; repeats every 60.
    pale = lambda c: mix(c, "#bfe2f2", .3)
    out.zoomed("/bg/caycot", 46, 60, flat(box(12, -1, 22, 62), pale("#e8d4b0")) + flat(box(25, -1, 9, 62), pale("#c0a684")) + flat(box(12, -1, 2, 62), pale("#fff2d8"))
               + flat("M12 10Q23 22 34 12V17Q23 27 12 15z", pale("#d9785a")) + "".join(flat(box(x, y, 3, 5, 1.5), "#ffe08a") for x, y in ((17, 32), (27, 45)))
               + flat(box(10, 53, 26, 3, 1), pale("#a8845c")) + flat(box(10, 52, 26, 1.2, .6), pale("#e0c49a")))
    out.zoomed("/bg/b82-1", 480, 80, ground(480, 80, 50, ((4, 2, 0), (2, 5, 1)), "#b890b8", [spire("#c4a0c4", 20, 30)], 18, 6, 18, floor="#ac84ac"))


def disc(colour, r, halo, marks=""):
    return glow(r * 1.7, r * 1.7, r * 1.7, halo, .7) + flat(oval(r * 1.7, r * 1.7, r), colour) + \
        clip(oval(r * 1.7, r * 1.7, r), flat(oval(r * 1.5, r * 1.45, r * .86), light(colour, .4)) + marks)


def moon(colour, r, halo):
    c = r * 1.7
    spots = "".join(flat(oval(c + x * r, c + y * r, s * r), dark(colour, .12), .7) for x, y, s in ((.3, .25, .22), (-.35, .4, .14), (.2, -.4, .12), (-.2, -.1, .1)))
    return disc(colour, r, halo, spots)


def skies(out):
    out.zoomed("/bg/sun0", 54, 54, disc("#ffe27a", 16, "#fff2b0"))
    out.zoomed("/bg/sun3", 48, 48, disc("#fff3c4", 14, "#ffffff"))
    out.zoomed("/bg/sun4", 24, 24, moon("#e8f7e2", 7, "#ffffff"))
    out.zoomed("/bg/sun15", 68, 68, moon("#ffe9b8", 20, "#ffcf8a"))
    for number, colour, r, halo, is_moon in ((1, "#fff0b0", 13, "#ffffff", 0), (2, "#d8f0d0", 13, "#a8e0b8", 1), (5, "#ffe0a8", 15, "#ffd090", 0), (6, "#ffc0a0", 8, "#ffb090", 0),
                                             (7, "#f4ffff", 7, "#ffffff", 1), (8, "#fffbe0", 12, "#ffffff", 0), (9, "#fff3c0", 15, "#ffe8a0", 0), (10, "#ffd9a0", 7, "#ffe0b0", 1),
                                             (11, "#e4eef0", 12, "#f4fafa", 0), (12, "#d4e0e6", 6, "#e8f0f4", 1), (13, "#fff0c4", 15, "#ffd0a0", 0), (14, "#ffd4b8", 7, "#ffd8c0", 1),
                                             (17, "#fff0f4", 12, "#ffd8ec", 1), (18, "#e0ffff", 10, "#c0f8ff", 0), (20, "#ffe8c8", 11, "#ffd8b0", 0)):
        side = round(r * 3.4)
        out.zoomed(f"/bg/sun{number}", side, side, (moon if is_moon else disc)(colour, r, halo))


def make(out):
    sea_meadows(out)
    lily_marsh(out)
    lantern_canyon(out)
    for land in (windy_hills, lighthouse_coast, golden_woods, storm_marsh, blue_lagoon, two_sun_grotto, gear_plain, rain_works, rose_desert, above_clouds,
                 snow_fields, misty_bamboo, tower_cave, fortress_night, city_to_come, sea_floor, lava_bay, indoors):
        land(out)
    leftovers(out)
    skies(out)
