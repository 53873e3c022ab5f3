"""Cut stones, alone and in heaps, and light around what is sold."""
from kit import *

BLUE = ("#d8f3ff", "#8fd4ff", "#4ba6f2", "#2f7fe0", "#2263c4")


def rays(r, many=18, colour="#ffffff"):
    beams = "".join(f"M0,0 L{r * math.cos(a - .085):.0f},{r * math.sin(a - .085):.0f} L{r * math.cos(a + .085):.0f},{r * math.sin(a + .085):.0f}Z" for a in (math.tau * i / many + .07 for i in range(many)))
    return path(beams, colour, opacity=.5)


def spark(x, y, r, turn=0):
    return put(x, y, path(f"M0,{-r} Q{r * .12:.1f},{-r * .12:.1f} {r * .72:.1f},0 Q{r * .12:.1f},{r * .12:.1f} 0,{r} Q{-r * .12:.1f},{r * .12:.1f} {-r * .72:.1f},0 Q{-r * .12:.1f},{-r * .12:.1f} 0,{-r}Z", "#fffbe6"), turn=turn)


def gem(x, y, size, turn=0):
    """A cut stone, lit from the upper left; about as wide as `size`."""
    facets = (("M-50,-14 L-28,-40 L-14,-14Z", 1), ("M-28,-40 H28 L14,-14 H-14Z", 0), ("M28,-40 L50,-14 H14Z", 2), ("M-50,-14 H-14 L0,44Z", 2), ("M-14,-14 H14 L0,44Z", 1), ("M14,-14 H50 L0,44Z", 3))
    return put(x, y, path("M-28,-40 H28 L50,-14 L0,44 L-50,-14Z", BLUE[2], stroke=BLUE[4], stroke_width=5, stroke_linejoin="round"), *[path(d, BLUE[c]) for d, c in facets], s=size / 100, turn=turn)


def heap(w, h, size, seed, y):
    """A mound; the lower ones lie in front."""
    r, rows = random.Random(seed), max(1, round(h / (size * .43)))
    out = [path(f"M{-w * .46},{-size * .2} Q{-w * .3},{-h * .75} 0,{-h * .92} Q{w * .3},{-h * .75} {w * .46},{-size * .2}Z", "#1d5aa8")]  # no holes between them
    for i in range(rows, -1, -1):
        k = i / rows
        row = w * math.sqrt(max(.04, 1 - k * k * .92))
        many = max(1, round(row / (size * .54)))
        out += [gem(((j + .5) / many - .5) * row + r.uniform(-.08, .08) * size, -k * h + r.uniform(-.06, .06) * size - size * .3, size * r.uniform(.92, 1.08), r.uniform(-24, 24)) for j in range(many)]
    return put(0, y, *out)
