"""What hangs in the window that has furniture for tokens: something of the season on its edges, twigs on its ribbon, a bow on the first card."""
import places
from things import *


# What lies in heaps and flies about, twigs with berries, ribbons, and the fireplace that is shown for all of the furniture.
SEASONS = {
    "winter": dict(heap=("#ffffff", "#bcd8f4"), flake="snow", leaves=("#2f7a52", "#3f9a62", "#57b478"), berries=("#ff9a8a", "#d8324a"), bow="#e8485a", gift="#8a5ac8", fire="d"),
    "spring": dict(heap=("#ffeaf0", "#f4a8c0"), flake="flower", leaves=("#5f9a4a", "#7ab85e", "#98d07a"), berries=("#fff3a0", "#f2b632"), bow="#f0708f", gift="#7fb968", fire="f"),
    "summer": dict(heap=("#fff6d0", "#f2c860"), flake="sun", leaves=("#2f8a5a", "#46a86a", "#6cc484"), berries=("#8ad0ff", "#3a78d0"), bow="#2f9fc4", gift="#ffae2e", fire="g"),
    "autumn": dict(heap=("#ffc98a", "#d9702c"), flake="leaf", leaves=("#a85a2c", "#c8742f", "#e8963c"), berries=("#ffb04a", "#d8502a"), bow="#c4502a", gift="#1f6a58", fire="h"),
}


def drift(season, w, h, seed):
    """Snow, petals, sand or leaves that have come to rest; their foot lies on (0, 0)."""
    r, d = random.Random(seed), f"M{-w / 2},0"
    heaps = 3
    for i in range(heaps):
        x, k = -w / 2 + (i + 1) * w / heaps, h * r.uniform(.7, 1.15) * (1 if i == 1 else .7)
        d += f" C{x - w / heaps * .8:.0f},{-k:.0f} {x - w / heaps * .2:.0f},{-k:.0f} {x:.0f},{0 if i == heaps - 1 else -h * .35:.0f}"
    return group(None, path(d + f" Q0,{h * .25:.0f} {-w / 2},0Z", f"down({season['heap'][0]},{season['heap'][1]})"), filter="url(#press)")


def twig(season, turn=0, flip=1):
    """With berries, and a little of what lies about."""
    out = [line("M-92,0 Q0,-16 92,4", "#6a4326", 7)]
    for i in range(-8, 9):
        x, y = i * 11, -8 + abs(i) * .9
        out += [line(f"M{x},{y} l{12 + abs(i) % 3 * 3},{-30 + abs(i)} M{x},{y} l{10 + abs(i) % 2 * 4},{28 - abs(i)}", season["leaves"][i % 3], 6)]
    out += [oval(x, y, 12, 12, f"ball({season['berries'][0]},{season['berries'][1]})") for x, y in ((-14, 4), (10, -8), (4, 16))] + [oval(x, y, 9, 6, season["heap"][0], opacity=.9) for x, y in ((-60, -22), (44, -26), (76, -8))]
    return put(0, 0, group(None, *out, filter="url(#press)"), turn=turn, sx=flip, s=1)


def bow(colour):
    t = Tone(colour)
    loop = lambda k: path(f"M0,0 C{k * 24},-54 {k * 92},-66 {k * 96},-26 C{k * 98},10 {k * 40},12 0,0Z", t.body)
    return group(None, path("M-5,0 L-46,54 L-26,52 L-16,68 L8,5Z M5,0 L46,54 L26,52 L16,68 L-8,5Z", t.side), loop(-1), loop(1), box(-16, -16, 32, 30, 10, t.body), filter="url(#press)")


PIECES = {1: "snow-left", 2: "snow-right", 3: "flake", 4: "flake", 5: "twig-left", 6: "bow", 7: "snow-cap", 8: "twig-right"}
SIZES = {"snow-left": (420, 110), "snow-right": (340, 90), "flake": (76, 76), "twig-left": (230, 110), "twig-right": (230, 110), "bow": (220, 170), "snow-cap": (300, 70)}
DRAWN = {
    "snow-left": lambda season: put(0, 40, drift(season, 400, 76, 3)), "snow-right": lambda season: put(0, 32, drift(season, 320, 62, 8)), "snow-cap": lambda season: put(0, 24, drift(season, 280, 44, 5)),
    "flake": lambda season: sign(season["flake"], 0, 0, 60, season["heap"][0]), "twig-left": lambda season: twig(season, -14), "twig-right": lambda season: twig(season, 14, -1), "bow": lambda season: put(0, 6, bow(season["bow"])),
}


def corner(book, season):
    for name, draw in DRAWN.items(): book.add(name, *SIZES[name], draw(season))
    for number, name in PIECES.items():
        piece = {"rect": {"anchors": "center", "size": list(SIZES[name])}, "components": {"Image": {"sprite": name, "catchesTouches": False}}}
        book.templates[f"decor{number}"] = piece
        if number > 2: book.templates[f"decor{number}hor"] = piece
    ground = oval(0, 0, 64, 64, f"down({season['gift']},{Tone(season['gift']).deep})") + glow(0, 6, 56, "#ffe9b4", .6)
    book.add("icon", 140, 140, dict(svg=elements(ground)), dict(icon="couch-and-lamp", size=104, at=[0, 2], shadow=dict(y=4, blur=3, colour="#2a1030", alpha=.5)))
    P = places.P
    book.add("decorSkinInPrizeItem", 300, 320, put(0, 136, P.fireplace(**P.FIRES[season["fire"]]), s=.66))
    book.add("decorInItem", 220, 170, put(0, 6, bow(season["gift"])))


BUNDLES = {f"event-decor-{name}": lambda book, season=season: corner(book, season) for name, season in SEASONS.items()}
