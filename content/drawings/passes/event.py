"""What hangs in the window that has furniture for tokens: snow on its edges, twigs on its ribbon, a bow on the first card."""
import places
from things import *


def drift(w, h, seed):
    """Snow that has come to rest; its foot lies on (0, 0)."""
    r, d = random.Random(seed), f"M{-w / 2},0"
    heaps = 3
    for i in range(heaps):
        x, k = -w / 2 + (i + 1) * w / heaps, h * r.uniform(.7, 1.15) * (1 if i == 1 else .7)
        d += f" C{x - w / heaps * .8:.0f},{-k:.0f} {x - w / heaps * .2:.0f},{-k:.0f} {x:.0f},{0 if i == heaps - 1 else -h * .35:.0f}"
    return group(None, path(d + f" Q0,{h * .25:.0f} {-w / 2},0Z", "down(#ffffff,#bcd8f4)"), filter="url(#press)")


def twig(turn=0, flip=1):
    """Of a fir, with berries and a little snow."""
    out = [line("M-92,0 Q0,-16 92,4", "#6a4326", 7)]
    for i in range(-8, 9):
        x, y = i * 11, -8 + abs(i) * .9
        out += [line(f"M{x},{y} l{12 + abs(i) % 3 * 3},{-30 + abs(i)} M{x},{y} l{10 + abs(i) % 2 * 4},{28 - abs(i)}", ("#2f7a52", "#3f9a62", "#57b478")[i % 3], 6)]
    out += [oval(x, y, 12, 12, "ball(#ff9a8a,#d8324a)") for x, y in ((-14, 4), (10, -8), (4, 16))] + [oval(x, y, 9, 6, "#ffffff", opacity=.9) for x, y in ((-60, -22), (44, -26), (76, -8))]
    return put(0, 0, group(None, *out, filter="url(#press)"), turn=turn, sx=flip, s=1)


def bow(colour="#e8485a"):
    t = Tone(colour)
    loop = lambda k: path(f"M0,0 C{k * 24},-54 {k * 92},-66 {k * 96},-26 C{k * 98},10 {k * 40},12 0,0Z", t.body)
    return group(None, path("M-5,0 L-46,54 L-26,52 L-16,68 L8,5Z M5,0 L46,54 L26,52 L16,68 L-8,5Z", t.side), loop(-1), loop(1), box(-16, -16, 32, 30, 10, t.body), filter="url(#press)")


def flake(): return sign("snow", 0, 0, 60, "#ffffff")


PIECES = {1: "snow-left", 2: "snow-right", 3: "flake", 4: "flake", 5: "twig-left", 6: "bow", 7: "snow-cap", 8: "twig-right"}
SIZES = {"snow-left": (420, 110), "snow-right": (340, 90), "flake": (76, 76), "twig-left": (230, 110), "twig-right": (230, 110), "bow": (220, 170), "snow-cap": (300, 70)}
DRAWN = {"snow-left": lambda: put(0, 40, drift(400, 76, 3)), "snow-right": lambda: put(0, 32, drift(320, 62, 8)), "flake": flake, "twig-left": lambda: twig(-14), "twig-right": lambda: twig(14, -1), "bow": lambda: put(0, 6, bow()), "snow-cap": lambda: put(0, 24, drift(280, 44, 5))}


def cosy_corner(book):
    for name, draw in DRAWN.items(): book.add(name, *SIZES[name], draw())
    for number, name in PIECES.items():
        piece = {"rect": {"anchors": "center", "size": list(SIZES[name])}, "components": {"Image": {"sprite": name, "catchesTouches": False}}}
        book.templates[f"decor{number}"] = piece
        if number > 2: book.templates[f"decor{number}hor"] = piece
    P = places.P
    book.add("decorSkinInPrizeItem", 300, 320, put(0, 136, P.fireplace(**P.FIRES["d"]), s=.66))
    book.add("decorInItem", 220, 170, put(0, 6, bow("#8a5ac8")))
