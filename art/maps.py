"""Builds the ground of every map from maps.txt and tells servers where everything is (see the top of maps.txt)."""
import random
import struct
from pathlib import Path

from decorations import DECORATIONS, FAR, FIRE, FLOCK, JET, KITE, MIST, PARTS, SNOW_CLOUD, STREAK, TWINKLE, WINTER_SUN

HERE = Path(__file__).parent
TILE = 24

# What stands in a land, by tile set: buildings, tall growth, small things.
GROWTH = {
    1: ((241, 1, 242, 260, 5, 243, 2, 244), (3, 62, 3), (10, 6, 9, 8, 7, 10)), 2: ((1, 243), (4, 4, 3), (18, 42, 43, 10)), 3: ((244, 39, 243, 1, 242), (46,), (13, 61, 43, 8)),
    4: ((14,), (78, 78, 58), (93, 43, 93)), 5: ((14, 246, 39, 247, 15, 245), (16, 17), (18, 20, 21, 19, 20)), 6: ((15, 247, 246), (60, 52), (98, 50, 43)),
    7: ((15,), (16, 17, 16), (18, 20, 43)), 8: ((48, 48, 2), (45, 46), (47, 43, 94, 45)), 9: ((24, 250, 40, 25, 248, 249), (26, 27), (29, 31, 32, 30, 8)),
    10: ((51,), (49, 49), (50, 97, 43)), 11: ((53, 1), (53,), (93, 50)), 12: ((55,), (56, 56), (8, 43)), 14: ((64, 64), (65, 63), (66, 63)),
    15: ((), (77,), (94, 43, 77)), 16: ((74, 73), (71, 72), (8,)), 17: ((38, 2, 40), (30, 66), (8, 66)), 18: ((61,), (59, 60), (61, 60, 59)),
}
WALLED = (115, 117, 118, 120, 137, 138)   # maps behind which the client paints one plain colour
ALIKE = ((8, 254, 255, 256), (43, 251, 252, 253))   # piles and stones that take turns
TREES = (3, 4, 16, 17, 46, 49, 58, 62, 78)
CHEST = 3   # its number among the people
DARK = 2   # rows from the bottom of a map's own ground in which the earth grows dark
TEMPLATES = list(DECORATIONS)
LEAVES = ("1", "2", "5", "6", "7")   # weather that the client spreads so thinly over a map that three times as much is right
PLACE = {1: 12, 2: 12, 3: 12, 5: 23, 6: 23, 7: 23, 9: 33, 14: 33, 17: 33}   # a banner of the people


def land_of(tiles):
    return 35 if tiles in (4, 5, 6, 7, 18) else 36 if tiles in (8, 9, 14, 15, 17, 12) else 34


class Map:
    def __init__(self, number, tiles, sky, form, width, height, mobs, npcs, weather):
        self.number, self.tiles, self.sky, self.form = number, tiles, sky, form
        self.width, self.height, self.mobs, self.npcs, self.weather = width, height, mobs, npcs, weather
        self.grid = [["."] * width for _ in range(height)]
        self.dice = random.Random(number * 7919 + 17)
        self.left = self.right = None
        self.doors = []          # (to, kind)
        self.first = []          # neighbours whose gates come first
        self.places = []         # lines for the server
        self.put = []            # (picture, column, row)
        self.buried = {}         # (column, row): tile of what lies in the earth
        self.taken = set()       # columns where something stands already

    # The ground ----------------------------------------------------------------------------------------------

    def fill(self, x, top, bottom=None, what="#"):
        for y in range(max(0, top), self.height if bottom is None else bottom):
            if 0 <= x < self.width:
                self.grid[y][x] = what

    def shape(self):
        drawn = HERE / "maps" / f"{self.number}.txt"
        if drawn.exists():
            rows = [r for r in drawn.read_text().split("\n") if r and not r.startswith(";")]
            self.width, self.height = max(map(len, rows)), len(rows)
            self.grid = [list(r.ljust(self.width, ".")) for r in rows]
        else:
            getattr(self, self.form)()
        if self.number in WALLED and self.form != "cave":
            self.enclose()

    def rolling(self, base, wild, flat_ends=7):
        """Height of the ground by column: level stretches and steps of one or two tiles."""
        levels, x, y = [], 0, base
        while len(levels) < self.width:
            run = self.dice.randint(6, 12)
            levels += [y] * (flat_ends if not levels else run)
            if len(levels) < self.width - flat_ends - 4:
                y = max(base - wild, min(base + 1, y + self.dice.choice((-2, -1, -1, 0, 1, 1, 2))))
            else:
                y = base
        levels = levels[:self.width]
        levels[-flat_ends:] = [base] * flat_ends
        return levels

    def ledges(self, levels, count, rise=(3, 3)):
        """Thin floors to jump onto, some with a second one above."""
        for _ in range(count):
            length = self.dice.randint(3, 6)
            x = self.dice.randint(9, self.width - 10 - length)
            y = min(levels[x:x + length]) - self.dice.randint(*rise)
            for level in (0, 3):
                if level and self.dice.random() < .5:
                    break
                across = range(x + level, x + level + length)
                around = [self.grid[r][c] for r in range(max(0, y - level - 2), y - level + 2) for c in across if c < self.width]
                if y - level < 4 or any(c != "." for c in around):
                    break
                for c in across:
                    if c < self.width - 2:
                        self.grid[y - level][c] = "="

    def field(self, wild=3, ledges=6):
        levels = self.rolling(self.height - 5, wild)
        for x, y in enumerate(levels):
            self.fill(x, y)
        self.ledges(levels, ledges)
        return levels

    def pools(self):
        levels = self.field(2, 5)
        x = 9
        while x < self.width - 16:
            length = self.dice.randint(4, 7)
            if len(set(levels[x - 1:x + length + 1])) == 1:
                y = levels[x]
                for c in range(x, x + length):
                    self.grid[y][c] = "~"
                x += length
            x += self.dice.randint(5, 9)

    def village(self):
        base = self.height - 5
        for x in range(self.width):
            self.fill(x, base)

    def start(self):
        self.village()
        base = self.height - 5
        for x in range(27, 32):
            self.grid[base - 3][x] = "="

    def cave(self):
        levels = self.field(3, 7)
        roof = 3
        for x in range(self.width):
            if x % 4 == 0:
                roof = max(2, min(5, roof + self.dice.choice((-1, 0, 1))))
            self.fill(x, 0, roof)
            for y in range(self.height):
                if self.grid[y][x] == ".":
                    self.grid[y][x] = "|"
        return levels

    def enclose(self):
        """A ceiling and a wall with windows."""
        for x in range(self.width):
            self.fill(x, 0, 2)
            for y in range(self.height):
                if self.grid[y][x] == ".":
                    self.grid[y][x] = "|"
            y = self.ground(x) - 4
            if x % 8 == 5 and self.grid[y][x] == "|":
                self.grid[y][x] = "o"

    def home(self):
        floor = self.height - 4
        for x in range(self.width):
            self.fill(x, floor)
            self.fill(x, 0, 2)
            for y in range(2, floor):
                self.grid[y][x] = "|"

    def station(self):
        self.village()
        for x in list(range(8, 13)) + list(range(self.width - 13, self.width - 8)):
            self.grid[self.height - 9][x] = "="

    def arena(self):
        base = self.height - 5
        for x in range(self.width):
            self.fill(x, base - (1 if 9 <= x < self.width - 9 else 0))

    def climb(self):
        """Floors that lead up; below the last one it goes down to the map beneath."""
        y, x = self.height - 4, 4
        while y > 3:
            length = self.dice.randint(7, 11)
            for c in range(x, min(self.width - 2, x + length)):
                self.grid[y][c] = "="
            y -= 3
            x = self.width - 4 - x - length + self.dice.randint(-2, 4) if x < self.width / 2 else self.dice.randint(3, 8)
            x = max(3, min(self.width - 12, x))

    def climbhall(self):
        self.village()
        for i, y in enumerate(range(self.height - 8, 4, -3)):
            for x in range(6 if i % 2 else 14, self.width - (14 if i % 2 else 6)):
                if (x // 7 + i) % 3:
                    self.grid[y][x] = "="

    # Tiles ---------------------------------------------------------------------------------------------------

    def at(self, x, y):
        x, y = max(0, min(self.width - 1, x)), max(0, y)
        return "#" if y >= self.height else self.grid[y][x]

    def solid(self, x, y):
        return self.at(x, y) in "#~w" if self.at(x, y) != "~" else False

    def foot(self, x, y):
        """The tile for earth below a wall that stands on lower ground or in a pool; None elsewhere."""
        for tile, beside in ((63, x - 1), (64, x + 1)):
            if self.at(beside, y) == "#" and not self.solid(beside, y - 1):
                return tile + (2 if self.at(beside, y - 1) == "~" else 0)
        return None

    def bury(self):
        """Things in the earth, one to each dozen of columns, and roots below the trees."""
        def plain(x, y, w, h):
            around = [(c, r) for r in range(y - 1, y + h + 1) for c in range(x - 1, x + w + 1)]
            return y + h <= self.height - DARK and all(self.at(*cell) == "#" and cell not in self.buried for cell in around)

        def bury(x, y, rows):
            self.buried.update({(x + i, y + j): tile for j, row in enumerate(rows) for i, tile in enumerate(row)})

        dice = random.Random(self.number)
        for picture, column, row in self.put:
            x = column + round(DECORATIONS[picture][0] / 2 / TILE) - 1
            if picture in TREES and plain(x, row + 1, 2, 1):
                bury(x, row + 1, [(58, 59)])
        x, kinds = dice.randint(4, 9), []
        while x < self.width - 8:
            kinds = kinds or dice.sample(("thing", "large", "layer", "burrow", "jar"), 5)
            long = dice.randint(4, 8)
            rows = {"thing": [(47, 48)], "large": [(49, 50), (51, 52)], "layer": [(53, *[54] * long, 55)], "burrow": [(56,)], "jar": [(57,)]}[kinds[-1]]
            y = next((y for y in range(2, self.height) if plain(x, y, len(rows[0]), len(rows))), None)
            if y is None:
                x += 1
                continue
            bury(x, y, rows)
            kinds.pop()
            x += len(rows[0]) + dice.randint(8, 12)

    def number_of(self, x, y):
        c = self.grid[y][x]
        if (x, y) in self.buried:
            return self.buried[x, y]
        pick = (x * 7 + y * 13 + x * y) % 11
        if c == "#":
            up, down, left, right = (self.solid(x, y - 1) or self.at(x, y - 1) == "~", self.solid(x, y + 1), self.solid(x - 1, y), self.solid(x + 1, y))
            if not up:
                return 18 if not left and not right else 4 if not left else 5 if not right else (1, 2, 1, 2, 1, 3, 1, 2, 1, 2, 1)[pick]
            depth = y - (self.height - DARK)   # all columns grow dark at the same height
            if self.at(x, y - 1) == "~":
                return 45 if depth < 0 else 46
            if not down:
                return 11 if not left else 12 if not right else 13
            if not left and not right:
                return 19
            if not left or not right:
                near, fade, deep = (9, 29, 31) if not left else (10, 30, 32)
            else:
                mixed = (x * 73856093 ^ y * 19349663) >> 5   # mostly plain, and no pattern in it
                near, fade, deep = (7, 7, 8, 7, 6, 7)[mixed % 6], 28, (27, 27, 26, 27, 27)[mixed % 5]
            foot = self.foot(x, y) if left and right and depth < 0 else None
            if foot:
                return foot
            return near if depth < 0 else fade if depth == 0 else deep
        if c == "=":
            left, right = self.at(x - 1, y) in "=#", self.at(x + 1, y) in "=#"
            return (15 if left and right else 14 if right else 16 if left else 17) + (27 if self.is_walled() else 0)
        if c == "~":
            top = self.at(x, y - 1) != "~"
            pair = (22, 23) if self.tiles in (5, 6, 7) else (24, 25) if self.tiles in (8, 15) else (20, 21)
            return pair[0 if top else 1]
        if c == "|" and self.form != "home":
            mixed = (x * 73856093 ^ y * 19349663) >> 4
            return 60 + mixed // 13 % 3 if mixed % 13 == 0 else 35
        if c in "XS|o":
            return {"X": 33, "S": 34, "|": 35, "o": 36}[c]
        if c == "." and y + 1 < self.height and self.at(x, y + 1) == "#" and self.form not in ("station", "arena", "home") and self.tiles != 12:
            return {0: 37, 3: 38, 5: 37, 7: 0, 9: 39 if self.tiles not in (9, 14, 17) and x % 3 == 0 else 0}.get(pick, 0)
        return 0

    def depth(self):
        """Rows with all the earth that a large window shows below the ground."""
        return self.height if self.form == "climb" or any(kind == "down" for _, kind in self.doors) else max(self.height, 27)

    def data(self):
        self.bury()
        self.grid += [["#"] * self.width for _ in range(self.depth() - self.height)]
        cells = bytes(self.number_of(x, y) for y in range(self.depth()) for x in range(self.width))
        return struct.pack("BB", self.width, self.depth()) + cells

    # Places --------------------------------------------------------------------------------------------------

    def ground(self, x):
        """Row of the lowest free ground in a column."""
        for y in range(self.height - 1, 0, -1):
            if self.grid[y][x] in "#=XS" and self.grid[y - 1][x] in ".|o":
                return y
        return self.height - 5

    def floor(self, x):
        """The same, or the floor of the pool that is there."""
        wet = [y for y in range(1, self.height) if self.grid[y][x] == "#" and self.grid[y - 1][x] == "~"]
        return wet[-1] if wet else self.ground(x)

    def level(self, x, w):
        """Whether the ground is even and dry over w columns."""
        return 2 < x and x + w < self.width - 2 and len({self.ground(c) for c in range(x, x + w)}) == 1 and \
            all(self.grid[self.ground(c)][c] in "#=XS" and self.grid[self.ground(c) - 1][c] not in "#~" for c in range(x, x + w))

    def clear_above(self, x, w):
        """Takes the thin floors away on which somebody would end who walks to a gate there."""
        for c in range(x, x + w):
            ground = self.ground(c)
            for row in self.grid[:ground]:
                if row[c] == "=":
                    row[c] = self.grid[ground - 1][c]

    def free(self, w, margin=4, spread=1):
        for _ in range(80):
            x = self.dice.randint(margin, max(margin, self.width - margin - w))
            if self.level(x, w) and not self.taken & set(range(x - spread, x + w + spread)):
                self.taken |= set(range(x, x + w))
                return x
        return None

    def hot_or_wet(self, x):
        """Whether there is a fire or a fountain, before which nobody could stand."""
        return any(abs(x * TILE + 12 - place) < 2 * TILE for effect, place, _ in self.parts() if effect in (FIRE, JET))

    def around(self, x, many):
        """The nearest columns with room for somebody, though it may be little."""
        found = []
        near = sorted((c for c in range(6, self.width - 6) if self.level(c, 1) and not self.hot_or_wet(c)), key=lambda c: abs(c - x))
        for room in (3, 2):
            for c in near:
                if len(found) < many and not self.taken & set(range(c - room, c + room + 1)):
                    found.append(c)
                    self.taken.add(c)
        return found

    def spot(self, margin, *distances):
        """A column for somebody to stand in, before no fire or fountain, as far from the others as there is room."""
        for distance in distances:
            x = self.free(1, margin, distance)
            while x is not None and self.hot_or_wet(x):
                x = self.free(1, margin, distance)
            if x is not None:
                return x
        return None

    def bare(self, near, others):
        """The nearest column with nothing built behind it and room to all others."""
        covered = {c for picture, column, _ in self.put for c in range(column, column + round(DECORATIONS[picture][0] / TILE))}
        free = [x for x in range(4, self.width - 4) if self.level(x - 1, 3) and not covered & {x - 1, x, x + 1}]
        x = min((x for x in free if all(abs(x - other) > 2 for other in others)), key=lambda x: abs(x - near))
        self.taken |= {x - 1, x, x + 1}
        return x

    def stand(self, picture, x):
        """A decoration whose middle is over column x."""
        w = DECORATIONS[picture][0]
        self.put.append((picture, x - w // 2 // TILE, self.ground(min(self.width - 1, x))))

    def parts(self):
        """(effect, x, y) of everything that moves on the decorations. The client mirrors every other one from the fourth of a kind on."""
        seen = []
        for i, (picture, column, row) in enumerate(self.put):
            width, height, _, layer = DECORATIONS[picture]
            mirrored = seen.count(picture) > 2 and i % 2 == 1 and self.number not in (45, 54, 55, 56, 57, 58, 59, 103)
            seen.append(picture)
            for effect, x, y in PARTS.get(picture, ()):
                yield effect, column * TILE + (width - x if mirrored else x), row * TILE + 5 - height + y

    def air(self):
        """(effect, layer, x, y) of mist along the ground, and of what moves in the sky: layers from 0 down hang in the scenery."""
        if self.weather == "14":
            for x in (x for x in range(7, self.width - 7, 5) if self.level(x - 3, 7)):
                yield MIST, 3, x * TILE, self.ground(x) * TILE + 16
        if self.sky == 16 and self.form != "cave":
            for i in range(12):
                yield TWINKLE, -3, 30 + i * 83, -80 - i * 37 % 46
        if self.sky == 12:
            for i in range(9):
                yield STREAK, -2, 60 + i * 140, (-130, -215, -300, -165, -255)[i % 5]
            for effect, x, y in ((FLOCK, 40, -190), (KITE, 180, -120), (KITE, 430, -175), (KITE, 760, -140)):
                yield effect, -2, x, y
        if self.sky == 13 and not self.is_walled():
            yield WINTER_SUN, 0, 330, -150
            for i in range(12):
                yield SNOW_CLOUD, 0, 70 + i * 150, (-150, -235, -320, -195, -275)[i % 5]

    def build(self):
        """Houses in a row, between the gates; at home the furniture."""
        buildings = GROWTH[self.tiles][0] if self.form != "home" else (73, 72, 71, 74)
        x = 5 if self.form != "home" else 3
        for i in range(12 if buildings else 0):
            picture = buildings[i % len(buildings)]
            w = round(DECORATIONS[picture][0] / TILE)
            while x + w < self.width - 4 and self.taken & set(range(x - 1, x + w + 1)):
                x += 1
            if x + w > self.width - 5:
                break
            self.taken |= set(range(x, x + w))
            self.put.append((picture, x, self.ground(x + 1)))
            x += w + self.dice.randint(2, 4)

    def roofed(self, x, w):
        """Whether there is a thin floor below a tree, or one so low above that the tree would hide it."""
        ground = self.ground(x)
        return any("=" in self.grid[y][x:x + w] for y in range(max(0, ground - 7), ground + 1))

    def hang(self):
        """Windows, lamps and pictures on the walls of a home."""
        people, floor = planet_of(self.number), self.height - 4
        for x in (2, 10, 18):
            self.put += [(148 + people, x, floor - 3), (151 + people, x + 4, 3), (154 + people, x + 4, floor - 4)]
        for _ in range(2):
            x = self.free(1, 2, 0)
            if x is not None:
                self.put.append((157 + people, x, floor))

    def is_walled(self):
        return self.form == "cave" or self.number in WALLED

    def decorate_hall(self):
        """Arches, torches and chains on the walls of the fortress."""
        for x in range(3, self.width - 5, 10):
            roof = next(y for y in range(self.height) if self.grid[y][x + 1] != "#")
            for picture, column, row in ((259, x, self.ground(x + 1) - 1), (257, x + 4, self.ground(x + 5)), (258, x + 8, roof + 3)):
                if all(self.at(c, r) == "|" for r in range(row - 3, row) for c in range(column, column + round(DECORATIONS[picture][0] / TILE))):
                    self.put.append((picture, column, row))

    def deepen(self):
        """Shapes on the far wall of a cave."""
        for x in range(2, self.width - 6, 5):
            roof = next(y for y in range(self.height) if self.grid[y][x + 2] != "#")
            ground = self.ground(x + 2)
            if x % 10 == 2:
                self.put.append((161, x, ground))
            self.put.append((160, x, roof + 3))
            y = self.dice.randint(roof + 4, max(roof + 4, ground - 3))
            if all(self.grid[row][c] == "|" for row in range(y - 2, y + 1) for c in range(x, x + 4)):
                self.put.append((162, x, y))

    def furnish(self):
        _, tall, small = GROWTH[self.tiles]
        if self.is_walled():
            tall = [picture for picture in tall if picture not in TREES]
            self.decorate_hall() if self.tiles == 12 else self.deepen()
        if self.form == "arena":
            for i in range(4):
                x = 10 + i * (self.width - 22) // 3
                self.put.append((76, x, self.ground(x)))
            for x in (4, self.width - 7):
                self.put.append((PLACE.get(self.tiles, 12), x, self.ground(x)))
        if self.form == "home":
            return self.hang()
        if self.form in ("village", "home", "station"):
            if self.tiles in PLACE:
                spot = self.free(2)
                if spot:
                    self.put.append((PLACE[self.tiles], spot, self.ground(spot)))
        many = {"village": 5, "field": 8, "pools": 6, "cave": 4, "start": 5, "arena": 0, "climb": 0, "home": 0, "station": 1, "climbhall": 3}[self.form]
        for group, count, gap in ((tall, many, 1), (small, many + 2, 0)):
            for i in range(count if group else 0):
                picture = self.dice.choice(group)
                family = next((family for family in ALIKE if picture in family), (picture,))
                w = max(1, *(round(DECORATIONS[p][0] / TILE) for p in family))
                x = self.free(w, 3, gap)
                if x is not None and not (group is tall and self.roofed(x, w)):
                    others = sorted((abs(c - x), p) for p, c, _ in self.put if p in family)
                    self.put.append((self.dice.choice([p for p in family if not others or p != others[0][1]] or family), x, self.ground(x)))
        if self.tiles in (5, 6, 7):   # lilies swim
            for x in range(4, self.width - 5, 5):
                wet = [y for y in range(1, self.height) if self.grid[y][x:x + 3] == ["~"] * 3 and self.grid[y - 1][x] != "~"]
                if wet:
                    self.put.append((22, x, wet[0]))
        far = [p for p in GROWTH[self.tiles][1] + (() if self.form == "village" else GROWTH[self.tiles][0]) if p in FAR]
        if far and self.form in ("field", "pools", "village", "start"):
            x = 3
            while x < self.width - 6:
                picture = FAR[self.dice.choice(far)]
                w = max(2, round(DECORATIONS[picture][0] / TILE))
                if self.level(x, w) and not self.roofed(x, w) and x + w // 2 not in self.taken:
                    self.put.append((picture, x, self.ground(x)))
                    x += w + self.dice.randint(*((3, 9) if self.form == "village" else (0, 5)))
                else:
                    x += 1


def planet_of(number):
    """Whose land a map belongs to, for the panel's picture of it."""
    return 1 if number in (7, 8, 9, 10, 11, 12, 13, 22, 25, 31, 32, 33, 34, 40, 43) else \
        2 if number in (14, 15, 16, 17, 18, 19, 20, 23, 26, 35, 36, 37, 38, 41, 44, 52) else 0


def read():
    """The maps, and the numbers of all other lines by their first word."""
    maps, ways = {}, {"road": [], "home": [], "sides": [], "below": [], "first": []}
    for text in (HERE / "maps.txt").read_text().splitlines():
        words = text.split()
        if not words or text.startswith("#"):
            continue
        if words[0] == "map":
            ids = [[] if w == "-" else [int(i) for i in w.split(",")] for w in words[7:9]]
            maps[int(words[1])] = Map(int(words[1]), int(words[2]), int(words[3]), words[4], int(words[5]), int(words[6]), *ids, words[9])
        else:
            ways[words[0]].append([int(w) for w in words[1:]])
    return maps, ways


def join(maps, ways):
    """Neighbours on a road meet at the edges while these are free, else at a door."""
    known = set()
    for a, b in ways["home"]:
        maps[a].doors.append((b, "home"))
        maps[b].doors.append((a, "door"))
    for road in ways["road"]:
        for a, b in zip(road, road[1:]):
            if (a, b) in known or (b, a) in known:
                continue
            known.add((a, b))
            if maps[b].form == "climb" or maps[a].form == "climb":
                maps[a].doors.append((b, "up"))
                maps[b].doors.append((a, "down"))
            elif maps[a].right is None and maps[b].left is None and maps[b].form != "home":
                maps[a].right, maps[b].left = b, a
            elif maps[a].left is None and maps[b].right is None and maps[b].form != "home":
                maps[a].left, maps[b].right = b, a
            else:
                maps[a].doors.append((b, "door"))
                if maps[b].form != "home":
                    maps[b].doors.append((a, "door"))
    for number, left, right in ways["sides"]:
        maps[number].left, maps[number].right = left, right
        maps[number].doors = [door for door in maps[number].doors if door[0] not in (left, right)]
    for number, to in ways["below"]:
        maps[number].doors.append((to, "down"))
    for number, *to in ways["first"]:
        maps[number].first = to


def gates(place):
    """(left, top, right, bottom, kind, to, where one stands)"""
    end = place.width * TILE
    if place.left is not None:
        y = place.ground(1) * TILE
        yield 0, y - 96, 24, y, "edge", place.left, 60, y
    if place.right is not None:
        y = place.ground(place.width - 2) * TILE
        yield end - 24, y - 96, end, y, "edge", place.right, end - 60, y
    for to, kind in place.doors:
        if kind == "up":   # it takes whoever stands under it, so one arrives beside it
            top = min(y for y, row in enumerate(place.grid) if "=" in row)
            x = place.grid[top].index("=") * TILE
            yield x, 0, x + 84, top * TILE, "edge", to, x + 120, top * TILE
            continue
        if kind == "down":
            low = max(y for y, row in enumerate(place.grid) if "=" in row)
            x = place.grid[low].index("=") + 4
            yield 0, place.height * TILE - 48, end, place.height * TILE, "edge", to, x * TILE, low * TILE
            continue
        x = place.free(4, 5) or place.width // 2
        place.clear_above(x, 4)
        y = place.ground(x + 1) * TILE
        if kind == "door":
            place.put.append((75 if place.form == "home" else land_of(place.tiles), x, y // TILE))
        elif kind == "home":
            place.put.append(({5: 15, 9: 25}.get(place.tiles, 1), x - (0 if place.tiles != 1 else 0), y // TILE))
        middle = x * TILE + 40
        yield middle - 26, y - 60, middle + 26, y, kind, to, middle, y


def make(out):
    maps, ways = read()
    join(maps, ways)
    lines = []
    for picture, (_, height, _, layer) in DECORATIONS.items():
        lines.append(f"decoration {picture} {layer} 0 {(3 if picture in FAR.values() else 14 if layer == 3 else 5) - height}")
    for number, place in maps.items():
        place.shape()
        lines.append(f"map {number} {planet_of(number)} {place.tiles} {place.sky} {place.width} {place.depth()}")
        lines.append("ground " + " ".join(str(place.floor(x) * TILE) for x in range(place.width)))
        exits = sorted(gates(place), key=lambda gate: place.first.index(gate[5]) if gate[5] in place.first else len(place.first))
        place.taken |= set(range(0, 4)) | set(range(place.width - 4, place.width))
        if place.form == "climb":   # clients let whoever appears on the lowest floor rise out of the clouds
            place.taken |= {x for x in range(place.width) if place.ground(x) > place.height - 6}
        for gate in exits:
            lines.append("gate " + " ".join(map(str, gate)))
        blocked = set(place.taken)
        if place.form in ("village", "home", "station"):
            place.build()
        houses, place.taken = place.taken, blocked   # people may stand before a house, not before a gate
        people = []
        for i, npc in enumerate(place.npcs):
            x = place.spot(6, *((6, 4, 3) if place.form != "home" else (3,)))   # their names need room
            x = place.width // 2 + i if x is None else x
            people.append(x)
            if npc == CHEST:
                chest = len(lines), x
            lines.append(f"npc {npc} {x * TILE + 12} {place.ground(x) * TILE}")
        home = next((gate[0] // TILE for gate in exits if gate[4] == "home"), None)
        dummies = place.around(home, 3) if home else []   # clients lead newcomers to the first
        spots = set(dummies)
        place.taken |= houses | set(people) | spots
        for i in range(max(0, place.width // 6 - 2) if place.mobs and not spots else 0):
            # Creatures roam up to three tiles to both sides, so the ground has to go on there; dummies stand still.
            around = 0 if place.mobs == [0] else 3
            first = 7 + i * 6 + place.dice.randint(0, 3)
            for x in range(first, first + 5):
                if x < place.width - 6 and place.level(x - around, 2 * around + 1) and place.grid[place.ground(x) - 1][x] in ".|":
                    spots.add(x)
                    break
        for i, x in enumerate(dummies or sorted(spots)):
            nearer = (3 if x < home else -3) if dummies else 0   # so that the home's sign shows beside the first
            lines.append(f"mob {place.mobs[i % len(place.mobs)]} {x * TILE + 12 + nearer} {place.ground(x) * TILE}")
        x = home - 2 if home else place.free(1, 4) or place.width // 2
        if place.form == "climb" and people:   # its floors lie far apart, so one arrives beside whoever is there
            x = people[0] + (2 if place.level(people[0], 3) else -2)
        lines.append(f"stand {x * TILE + 12} {place.ground(x) * TILE}")
        if CHEST in place.npcs:   # it is as wide as a table
            line, near = chest
            x = place.bare(near, {*people, *spots} - {near})
            lines[line] = f"npc {CHEST} {x * TILE + 12} {place.ground(x) * TILE}"
        place.furnish()
        if place.weather != "-":
            lines += [f"weather {place.weather}"] * (3 if place.weather in LEAVES else 1)
        lines += [f"put {TEMPLATES.index(picture)} {x} {y}" for picture, x, y in place.put]
        lines += [f"animation {effect} 2 {x} {y}" for effect, x, y in place.parts()]
        lines += [f"animation {effect} {layer} {x} {y}" for effect, layer, x, y in place.air()]
        out.file(f"/mymap/{number}", place.data())
        if number in (39, 40, 41):
            table = struct.pack(">h", len(place.put)) + b"".join(struct.pack(">hhh", TEMPLATES.index(p), x, y) for p, x, y in place.put)
            out.file(f"/mymap/mapTable{number}", table)
    out.file("/mymap/places.txt", ("\n".join(lines) + "\n").encode())
