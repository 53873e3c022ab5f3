"""The drawing kit: paints, the shared finish, shapes, letters and icons.

Everything returns SVG text. Paints are written as in the game's recipes: down(#top,#bottom),
right(...), round(#middle,#rim), turn(DEGREES,...), with offsets (#fff 30%) and opacity (#ffffff80);
ball(#light,#dark) is a round paint lit from the upper left.
"""
import math, random, re

# ---------------------------------------------------------------- colours

LIGHT, INK, CREAM = "#fff0c4", "#3a1626", "#fff3dc"


def rgb(c):
    return [int(c[i:i + 2], 16) for i in (1, 3, 5)]


def mix(a, b, t):
    return "#" + "".join("%02x" % round(x + (y - x) * t) for x, y in zip(rgb(a), rgb(b)))


def times(c, by):
    return "#" + "".join("%02x" % min(255, round(v * k)) for v, k in zip(rgb(c), by))


class Tone:
    """Five steps of one colour: lights lean to candle yellow, shades to plum. Variants change only the base."""

    def __init__(self, base):
        self.base = base
        self.pale = mix(base, LIGHT, .55)
        self.light = mix(base, LIGHT, .28)
        r, g, b = rgb(base)
        cream = r > 225 and max(r, g, b) - min(r, g, b) < 70  # pale colours shade to honey, or they would turn grey
        self.dark = times(base, (.91, .80, .70) if cream else (.83, .66, .74))
        self.deep = times(base, (.74, .55, .47) if cream else (.62, .42, .55))
        self.body = f"down({self.light},{base} 45%,{self.dark})"
        self.side = f"right({self.light},{base} 40%,{self.dark})"


# ---------------------------------------------------------------- shapes

def n(v):
    return ("%.1f" % v).rstrip("0").rstrip(".") if isinstance(v, float) else str(v)


def attrs(a):
    return "".join(f' {k.rstrip("_").replace("_", "-")}="{n(v)}"' for k, v in a.items() if v is not None)


def path(d, fill="none", **a):
    return f'<path d="{d}" fill="{fill}"{attrs(a)}/>'


def line(d, colour, width, **a):
    return f'<path class="l" d="{d}" stroke="{colour}" stroke-width="{n(width)}"{attrs(a)}/>'


def box(x, y, w, h, r, fill, **a):
    return f'<rect x="{n(x)}" y="{n(y)}" width="{n(w)}" height="{n(h)}" rx="{n(r)}" fill="{fill}"{attrs(a)}/>'


def oval(x, y, rx, ry, fill, **a):
    return f'<ellipse cx="{n(x)}" cy="{n(y)}" rx="{n(rx)}" ry="{n(ry)}" fill="{fill}"{attrs(a)}/>'


def group(name, *parts, **a):
    return f'<g id="{name}"{attrs(a)}>' + "".join(parts) + "</g>\n" if name else f"<g{attrs(a)}>" + "".join(parts) + "</g>"


def put(x, y, *parts, s=1, turn=0, sx=None, name=None, **a):
    t = f"translate({n(float(x))},{n(float(y))})"
    if turn: t += f" rotate({n(float(turn))})"
    if s != 1 or sx: t += f" scale({(sx or s):.3f},{s:.3f})"
    return group(name, *parts, transform=t, **a)


_shared = {}


def shared(name, make):
    """What stands in many places is written once."""
    if name not in _shared: _shared[name] = make()
    return name


def smooth(points, closed=True, pull=1 / 6):
    """A soft curve through the points."""
    p, k = points, len(points)
    at = (lambda i: p[i % k]) if closed else (lambda i: p[max(0, min(k - 1, i))])
    d = f"M{n(float(p[0][0]))},{n(float(p[0][1]))}"
    for i in range(k if closed else k - 1):
        a, b, c, e = at(i - 1), at(i), at(i + 1), at(i + 2)
        d += "C" + " ".join("%s,%s" % (n(float(x)), n(float(y))) for x, y in (
            (b[0] + (c[0] - a[0]) * pull, b[1] + (c[1] - a[1]) * pull),
            (c[0] - (e[0] - b[0]) * pull, c[1] - (e[1] - b[1]) * pull), c))
    return d + ("Z" if closed else "")


# ---------------------------------------------------------------- one finish for all

def finish(name, line_, gleam, shade, ink=INK, alpha=.8):
    """Outline outside, light inside the upper left edge, shade inside the lower right one."""
    return f'''<filter id="{name}" x="-10%" y="-10%" width="120%" height="120%" color-interpolation-filters="sRGB">
<feGaussianBlur in="SourceAlpha" stdDeviation="{line_}"/><feComponentTransfer result="o"><feFuncA type="linear" slope="7" intercept="-.25"/></feComponentTransfer>
<feFlood flood-color="{ink}" flood-opacity="{alpha}"/><feComposite in2="o" operator="in" result="line"/>
<feComponentTransfer in="SourceAlpha" result="not"><feFuncA type="table" tableValues="1 0"/></feComponentTransfer>
<feOffset in="not" dx="{gleam}" dy="{gleam * 1.3}"/><feGaussianBlur stdDeviation="{gleam * .7}" result="g"/>
<feFlood flood-color="#fff7dc" flood-opacity=".6"/><feComposite in2="g" operator="in"/><feComposite in2="SourceAlpha" operator="in" result="gleam"/>
<feOffset in="not" dx="{-shade * .7}" dy="{-shade}"/><feGaussianBlur stdDeviation="{shade * .8}" result="s"/>
<feFlood flood-color="#5a1d45" flood-opacity=".42"/><feComposite in2="s" operator="in"/><feComposite in2="SourceAlpha" operator="in" result="shade"/>
<feMerge><feMergeNode in="line"/><feMergeNode in="SourceGraphic"/><feMergeNode in="shade"/><feMergeNode in="gleam"/></feMerge></filter>'''


def cast(name, x, y, blur, alpha, colour=INK):
    return f'''<filter id="{name}" x="-25%" y="-25%" width="160%" height="160%" color-interpolation-filters="sRGB">
<feGaussianBlur in="SourceAlpha" stdDeviation="{blur}"/><feOffset dx="{x}" dy="{y}"/><feComponentTransfer result="b"><feFuncA type="linear" slope="{alpha}"/></feComponentTransfer>
<feFlood flood-color="{colour}"/><feComposite in2="b" operator="in"/><feMerge><feMergeNode/><feMergeNode in="SourceGraphic"/></feMerge></filter>'''


def blur(name, b, x=60, y=60):
    """x, y: how far it may reach beyond the shape, in percent of it; flat shapes need much."""
    return f'<filter id="{name}" x="-{x}%" y="-{y}%" width="{100 + 2 * x}%" height="{100 + 2 * y}%"><feGaussianBlur stdDeviation="{b}"/></filter>'


FILTERS = [
    *[f'<filter id="hue{h}" color-interpolation-filters="sRGB"><feColorMatrix type="hueRotate" values="{h}"/></filter>' for h in (200,)],
    finish("piece", 1.5, 3, 9),                       # a whole piece of furniture
    finish("part", .9, 2, 5, "#5a2438", .5),          # a cushion, a pot, a leaf: parts inside a piece
    finish("far", .8, 3, 14, "#7a3a3a", .35),         # trees and houses further away
    finish("plain", 1.2, 0, 5, "#5a2438", .4),      # the room kept for characters
    cast("hung", 12, 16, 9, .32),                     # what hangs on a wall
    cast("lift", 0, 8, 7, .42), cast("press", 0, 4, 3, .45),  # the HUD
    blur("b1", .8), blur("b2", 2), blur("b4", 4), blur("b8", 8), blur("b16", 16), blur("b40", 40),
    cast("lift-a-little", 2, 4, 2, .3),
    blur("foot", 4, 60, 250), blur("foot-wide", 16, 100, 350)]


def ground(*_, **__):
    """In the game a shadow is a picture of its own, which lies below the piece."""
    return ""


# ---------------------------------------------------------------- numbers, as strokes

DIGITS = {"0": "M0,-9 a6,9 0 1 0 .1,0", "1": "M-4,-6 L1,-9 V9", "2": "M-5,-5 C-4,-11 6,-11 5,-4 C4,1 -5,5 -5,9 H6", "3": "M-5,-8 C8,-12 7,0 -1,0 C8,0 7,12 -5,8",
          "4": "M4,9 V-9 L-6,4 H7", "5": "M5,-9 H-4 L-5,0 C8,-5 8,12 -5,8", "9": "M5,-4 a5,5 0 1 1 -.1,-1 C5,4 2,9 -3,9", ":": "M0,-3 v.1 M0,5 v.1"}


def number(words, x, y, size, colour, wide=5):
    """Signs and numbers can stand in a picture, words cannot."""
    k = size / 26
    return put(x, y, *[line(DIGITS[c], colour, wide, transform=f"translate({(i - (len(words) - 1) / 2) * 15},0)") for i, c in enumerate(words)], s=k)


# ---------------------------------------------------------------- recipes

# A maple leaf, a spray of them, a blade: small things that stand in many drawings.
SYMBOLS = ('<path id="leaf" d="M0,10 L-1,4 L-7,6 L-6,3 L-11,-2 L-8,-3 L-9,-7 L-5,-6 L-4,-8 L-2,-5 L-3,-12 L-1,-11 L0,-15 '
           'L1,-11 L3,-12 L2,-5 L4,-8 L5,-6 L9,-7 L8,-3 L11,-2 L6,3 L7,6 L1,4 L0,10Z" stroke-linejoin="round"/>'
           '<g id="spray">' + "".join(f'<use href="#leaf" transform="translate({x},{y}) rotate({a}) scale({k})"/>' for x, y, a, k in (
               (-22, -8, -40, .8), (-8, -18, -10, .9), (10, -16, 24, .8), (22, -4, 60, .75), (-14, 6, -75, .8), (4, 2, 8, .95), (16, 12, 110, .7), (-4, 18, 170, .75))) + "</g>"
           '<path id="blade" d="M0,0 C-16,-10 -18,-34 0,-56 C18,-34 16,-10 0,0Z"/>')



def elements(*parts):
    """The parts as a recipe takes them: paints become gradients, only what is used is defined, and every name follows from the
    drawing alone, so that the same drawing is never made twice."""
    body, found, once = "".join(parts), {}, ""
    while True:  # shared drawings may use others
        more = [k for k in sorted(_shared) if f'"#{k}"' in body + once and f'<g id="{k}">' not in once]
        if not more: break
        once += "".join(f'<g id="{k}">{_shared[k]}</g>' for k in more)
    symbols = SYMBOLS if re.search('"#(leaf|spray|blade)"', body + once) else ""

    def paint(m):
        kind, stops = m.group(1), [s.strip() for s in m.group(2).split(",")]
        key = m.group(0)
        if key in found: return f"url(#{found[key][0]})"
        name = f"p{len(found)}"
        if kind == "turn":
            a = math.radians(float(stops.pop(0)))
            x, y = math.cos(a) / 2, math.sin(a) / 2
            head = f'linearGradient id="{name}" x1="{.5 - x:.2f}" y1="{.5 - y:.2f}" x2="{.5 + x:.2f}" y2="{.5 + y:.2f}"'
        elif kind in ("down", "right"):
            head = f'linearGradient id="{name}" ' + ('x2="0" y2="1"' if kind == "down" else 'x2="1" y2="0"')
        else:
            head = f'radialGradient id="{name}"' + (' cx=".34" cy=".28" r=".85"' if kind == "ball" else "")
        out = ""
        for i, s in enumerate(stops):
            c, _, off = s.partition(" ")
            off = off or "%d%%" % (100 * i / max(1, len(stops) - 1))
            out += f'<stop offset="{off}" stop-color="{c[:7]}"' + (f' stop-opacity="{int(c[7:9], 16) / 255:.2f}"' if len(c) > 7 else "") + "/>"
        found[key] = (name, f"<{head}>{out}</{head.split()[0]}>")
        return f"url(#{name})"

    drawing = re.sub(r"\b(down|right|round|ball|turn)\(([^()]*)\)", paint, symbols + once + "\0" + body)
    defs, body = drawing.split("\0")
    effects = "".join(f for f in FILTERS if f'url(#{re.search(chr(34) + "(.+?)" + chr(34), f).group(1)})' in drawing)
    svg = f"<defs>{effects}{defs}{''.join(v[1] for v in found.values())}</defs>{body}".replace('class="l"', 'fill="none" stroke-linecap="round" stroke-linejoin="round"')
    cuts = {}
    return re.sub(r'(id="|url\(#)(c\d+)\b', lambda m: m.group(1) + cuts.setdefault(m.group(2), f"cut{len(cuts)}"), svg).replace("\n", "")
