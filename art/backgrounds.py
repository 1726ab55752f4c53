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
    near += grain(w, 60, 108, light(land, .3), 60, 4)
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


def make(out):
    sea_meadows(out)
    lily_marsh(out)
    lantern_canyon(out)
    skies(out)
