"""The drawing kit: palette, shapes and the one way in which everything is shaded.

A drawing is SVG text in game pixels. `solid` gives a shape the look of the whole game: a dark outline, a light
rim at the upper left, a shadow at the lower right. Shapes are SVG path texts, made by hand or by the small
functions below.
"""
import math
import re
import zlib

INK = "#33202a"      # every outline
PAPER = "#ffe5c7"    # boxes and buttons
PAPER_DARK = "#e9c08c"
WOOD = "#a8622f"
WOOD_DARK = "#6b3a22"
GOLD = "#ffc83d"
EMBER = "#f0662e"
LEAF = "#6cbf4a"
MOSS = "#3f8a4a"
SKY = "#58b8e8"
TEAL = "#2fa59a"
ROSE = "#e8506a"
PLUM = "#7a4a8c"
STONE = "#9aa0a8"
BONE = "#f6eedd"
WHITE = "#ffffff"


def rgb(colour):
    return [int(colour[i:i + 2], 16) for i in (1, 3, 5)]


def mix(a, b, t):
    return "#" + "".join("%02x" % round(x + (y - x) * t) for x, y in zip(rgb(a), rgb(b)))


def light(colour, t=0.35):
    return mix(colour, "#fff6dc", t)


def dark(colour, t=0.28):
    return mix(colour, "#2a1440", t)


def n(value):
    return ("%.2f" % value).rstrip("0").rstrip(".")


# Shapes ------------------------------------------------------------------------------------------------------

def oval(cx, cy, rx, ry=None):
    ry = rx if ry is None else ry
    return f"M{n(cx - rx)} {n(cy)}a{n(rx)} {n(ry)} 0 1 1 {n(2 * rx)} 0a{n(rx)} {n(ry)} 0 1 1 {n(-2 * rx)} 0z"


def box(x, y, w, h, r=0):
    r = min(r, w / 2, h / 2)
    if r <= 0:
        return f"M{n(x)} {n(y)}h{n(w)}v{n(h)}h{n(-w)}z"
    a = f"a{n(r)} {n(r)} 0 0 1 "
    return (f"M{n(x + r)} {n(y)}h{n(w - 2 * r)}{a}{n(r)} {n(r)}v{n(h - 2 * r)}{a}{n(-r)} {n(r)}"
            f"h{n(2 * r - w)}{a}{n(-r)} {n(-r)}v{n(2 * r - h)}{a}{n(r)} {n(-r)}z")


def poly(*points):
    return "M" + "L".join(f"{n(x)} {n(y)}" for x, y in points) + "z"


def smooth(*points, closed=True):
    """A soft curve through the points."""
    count = len(points)

    def at(i):
        return points[i % count] if closed else points[max(0, min(count - 1, i))]

    d = f"M{n(points[0][0])} {n(points[0][1])}"
    for i in range(count if closed else count - 1):
        p0, p1, p2, p3 = at(i - 1), at(i), at(i + 1), at(i + 2)
        d += (f"C{n(p1[0] + (p2[0] - p0[0]) / 6)} {n(p1[1] + (p2[1] - p0[1]) / 6)} "
              f"{n(p2[0] - (p3[0] - p1[0]) / 6)} {n(p2[1] - (p3[1] - p1[1]) / 6)} {n(p2[0])} {n(p2[1])}")
    return d + ("z" if closed else "")


def star(cx, cy, outer, inner, points=5, turn=-90):
    corners = []
    for i in range(points * 2):
        a = math.radians(turn + i * 180 / points)
        r = outer if i % 2 == 0 else inner
        corners.append((cx + r * math.cos(a), cy + r * math.sin(a)))
    return poly(*corners)


# Paint -------------------------------------------------------------------------------------------------------

def flat(d, fill, opacity=1, extra=""):
    o = "" if opacity == 1 else f' opacity="{n(opacity)}"'
    return f'<path d="{d}" fill="{fill}"{o} {extra}/>'


def line(d, colour=INK, width=1, opacity=1):
    o = "" if opacity == 1 else f' opacity="{n(opacity)}"'
    return (f'<path d="{d}" fill="none" stroke="{colour}" stroke-width="{n(width)}" stroke-linecap="round" '
            f'stroke-linejoin="round"{o}/>')


def key(text):
    return "%08x" % zlib.crc32(text.encode())


def clip(d, inner):
    name = "c" + key(d)
    return f'<clipPath id="{name}"><path d="{d}"/></clipPath><g clip-path="url(#{name})">{inner}</g>'


def solid(d, colour, ink=1.1, depth=1.3, rim=0.7, inside="", shadow=None, outline=INK):
    """A shape with outline, light rim and shadow. `inside` is drawn on it, within its edge."""
    outer = "M-4000-4000H8000V8000H-4000z"
    parts = [flat(d, colour), inside]
    if rim:
        parts.append(f'<path d="{outer}{d}" transform="translate({n(rim)} {n(rim * 1.2)})" fill-rule="evenodd" '
                     f'fill="#fff6dc" opacity=".42"/>')
    if depth:
        parts.append(f'<path d="{outer}{d}" transform="translate({n(-depth * 0.8)} {n(-depth)})" '
                     f'fill-rule="evenodd" fill="{shadow or "#2a1440"}" opacity=".28"/>')
    edge = line(d, outline, ink) if ink else ""
    return clip(d, "".join(parts)) + edge


def distant(svg, air, haze=.24):
    """A finished drawing as it looks from afar: fine outlines in the colour of each thing, no shadows, air before it."""
    inked = re.compile(rf'<path d="([^"]+)" fill="none" stroke="{INK}" stroke-width="([^"]+)"')
    fills = {d: colour for d, colour in re.findall(r'<path d="([^"]+)" fill="(#[0-9a-f]{6})"', svg)}
    cores = {d: (colour, float(width)) for d, colour, width in re.findall(r'<path d="([^"]+)" fill="none" stroke="(#[0-9a-f]{6})" stroke-width="([^"]+)"', svg) if colour != INK}

    def thinner(match):
        d, width = match[1], float(match[2])
        colour = fills.get(d) or cores.get(d, (INK, 0))[0]
        width = .7 if d in fills else cores[d][1] + 1.4 if d in cores else width * .6
        return f'<path d="{d}" fill="none" stroke="{dark(colour, .45)}" stroke-width="{n(width)}"'

    svg = re.sub(r'<path [^>]*fill="#2a1440" opacity="\.28"/>', "", svg)
    return re.sub(r'"(#[0-9a-f]{6})"', lambda match: f'"{mix(match[1], air, haze)}"', inked.sub(thinner, svg))


def limb(points, width, colour, ink=1.0, shade=True):
    """A round-ended arm, leg, tail or branch along the points."""
    d = smooth(*points, closed=False) if len(points) > 2 else \
        f"M{n(points[0][0])} {n(points[0][1])}L{n(points[1][0])} {n(points[1][1])}"
    out = line(d, INK, width + 2 * ink) + line(d, dark(colour, 0.2) if shade else colour, width)
    if shade:
        out += f'<g transform="translate({n(-width * 0.12)} {n(-width * 0.14)})">{line(d, colour, width * 0.68)}</g>'
    return out


def move(inner, x=0, y=0, turn=0, size=1, flip=False, about=(0, 0), opacity=1):
    t = f"translate({n(x)} {n(y)})"
    if turn:
        t += f" rotate({n(turn)} {n(about[0])} {n(about[1])})"
    if flip:
        t += " scale(-1 1)"
    if size != 1:
        t += f" scale({n(size)})" if not isinstance(size, tuple) else f" scale({n(size[0])} {n(size[1])})"
    o = "" if opacity == 1 else f' opacity="{n(opacity)}"'
    return f'<g transform="{t}"{o}>{inner}</g>'


def glow(cx, cy, r, colour, opacity=1):
    return f'<circle cx="{n(cx)}" cy="{n(cy)}" r="{n(r)}" fill="{radial(colour)}" opacity="{n(opacity)}"/>'


def down(top, bottom):
    """A fill that changes from top to bottom of its shape."""
    return f"url(#down_{top[1:]}_{bottom[1:]})"


def radial(colour):
    """A fill that fades from the middle of its shape."""
    return f"url(#glow_{colour[1:]})"


def definitions(svg):
    """The gradients that a drawing names."""
    out = []
    for kind, rest in sorted(set(re.findall(r"url\(#(down|glow)_([0-9a-f_]+)\)", svg))):
        if kind == "down":
            a, b = rest.split("_")
            out.append(f'<linearGradient id="down_{rest}" x1="0" y1="0" x2="0" y2="1"><stop stop-color="#{a}"/>'
                       f'<stop offset="1" stop-color="#{b}"/></linearGradient>')
        else:
            out.append(f'<radialGradient id="glow_{rest}"><stop stop-color="#{rest}"/><stop offset=".45" '
                       f'stop-color="#{rest}" stop-opacity=".55"/><stop offset="1" stop-color="#{rest}" '
                       f'stop-opacity="0"/></radialGradient>')
    return "<defs>" + "".join(out) + "</defs>" if out else ""


def column(frames, width, height):
    """Frames stacked below one another, none reaching into its neighbour."""
    return "".join(f'<svg x="0" y="{n(i * height)}" width="{n(width)}" height="{n(height)}">{f}</svg>'
                   for i, f in enumerate(frames))


def row(frames, width, height):
    return "".join(f'<svg x="{n(i * width)}" y="0" width="{n(width)}" height="{n(height)}">{f}</svg>'
                   for i, f in enumerate(frames))


def ring(cx, cy, radius, count, turn=0):
    """Points on a circle."""
    return [(cx + radius * math.cos(math.radians(turn + 360 * i / count)),
             cy + radius * math.sin(math.radians(turn + 360 * i / count))) for i in range(count)]


class Pictures:
    """What a family of drawings hands over: pictures and plain files for the resource folder."""

    def __init__(self):
        self.pictures = []   # (path without extension, width, height, svg, scale, folders)
        self.files = []      # (path, bytes)

    def x4(self, path, w, h, svg):
        """Loaded from the zoom-4 folder only."""
        self.pictures.append((path, w, h, svg, 4, ("x4",)))

    def zoomed(self, path, w, h, svg):
        """Loaded from the folder of the current zoom."""
        self.pictures.append((path, w, h, svg, 4, ("x1", "x2", "x3", "x4")))

    def root(self, path, w, h, svg):
        """Loaded as it is, beside the zoom folders."""
        self.pictures.append((path, w, h, svg, 4, ("",)))

    def plain(self, path, w, h, svg):
        """Zoom-4 folder, but stored at one pixel per game pixel."""
        self.pictures.append((path, w, h, svg, 1, ("x4",)))

    def file(self, path, data):
        self.files.append((path, data))
