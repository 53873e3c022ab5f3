"""Where the hosts of the passes are at home. Each place is a list of layers: drawings, and small things out of the icon package."""
from things import *
import pieces as P
from lawn import pumpkin
from trees import maple


def layer(*parts, scale=1, **more): return dict(svg=elements(*parts), scale=scale, **more)


def icon(name, x, y, size): return dict(icon=name, size=size, at=[x, y], shade=dict(x=-3, y=-4, blur=3, colour="#5a1d45", alpha=.34), outline=dict(width=1.5, colour="#5a2438", alpha=.6))


def awning(x0, x1, y, h, a="#ee5a52", b="#fff3dc", w=90):
    """Cloth over a stall: stripes with round ends, the light on its shoulder."""
    out, k = "", round((x1 - x0) / w)
    w = (x1 - x0) / k
    for i in range(k):
        c, px = Tone(a if i % 2 == 0 else b), x0 + i * w
        out += path(f"M{px:.1f},{y} H{px + w + .6:.1f} V{y + h} A{w / 2:.1f},{w * .42:.1f} 0 0 1 {px:.1f},{y + h}Z", f"down({c.pale},{c.base} 30%,{mix(c.base, c.dark, .6)} 82%,{c.base} 83%,{mix(c.base, c.dark, .4)})")
    return group(None, out, filter="url(#hung)")


def lights(x0, x1, y, step=180, sag=34, colours=("#ffd45a", "#ff9a6a", "#fff0b0")):
    out, px, i = "", x0, 0
    while px < x1:
        out += line(f"M{px},{y} Q{px + step / 2},{y + 2 * sag} {px + step},{y}", "#6a3a34", 5)
        for t in (.2, .5, .8):
            bx, by, c = px + t * step, y + 4 * sag * t * (1 - t) + 12, colours[i % len(colours)]
            out, i = out + glow(bx, by + 6, 46, c, .6) + oval(bx, by + 8, 11, 14, f"round(#ffffff,{c} 70%)") + box(bx - 5, by - 9, 10, 9, 3, "#6a3a34"), i + 1
        px += step
    return out


def crate(x, y, w, h, colour="#c98a52"):
    t, k = Tone(colour), max(2, round(h / 44))
    boards = "".join(box(x - w / 2, y + i * h / k + 2, w, h / k - 4, 6, f"down({t.light},{t.base} 40%,{t.dark})") for i in range(k))
    posts = "".join(box(x + s * (w / 2 - 13) - 13, y - 5, 26, h + 8, 6, t.side) for s in (-1, 1))
    return group(None, box(x - w / 2 + 4, y, w - 8, h, 4, t.deep), boards, posts, filter="url(#piece)")


def heap(names, x, y, w, size, seed=1):
    """Fruit piled up in a crate, the upper row behind."""
    r, out = random.Random(seed), []
    for row in (1, 0):
        count = max(1, int((w - row * size * .7) / (size * .66)))
        out += [icon(r.choice(names), x + (i - (count - 1) / 2) * size * .66, y - row * size * .42 - size * .16, size * r.uniform(.94, 1.06)) for i in range(count)]
    return out


# What lies on a stall, and how the sky and the trees behind it look: the light is a veil over them.
STALLS = {
    "autumn": dict(sky="#ffe9b4,#ffd48a 50%,#f9b070", veil="#ffe2a020,#ffcf8a88", trees=("red", "gold", "orange", "rose", "gold", "orange"), crates=(["red-apple", "red-apple", "green-apple"], ["pear", "tangerine"]), pumpkins=True,
                   beside=(("ear-of-corn", 396, -34, 110), ("honey-pot", 480, -44, 104))),
    "spring": dict(sky="#cfeeff,#eaf8e4 55%,#fde4ea", veil="#ffffff18,#fff0f088", trees=("rose", "green", "rose", "green", "rose", "green"), crates=(["tulip", "hibiscus", "tulip"], ["blossom", "cherry-blossom"]),
                   beside=(("bouquet", 250, -60, 170), ("seedling", 380, -40, 120), ("nest-with-eggs", 490, -24, 110))),
    "summer": dict(sky="#8fd8f4,#d4f2ee 55%,#fff3c4", veil="#ffffff10,#fff6c870", trees=("green", "green", "gold", "green", "green", "green"), crates=(["strawberry", "cherries", "strawberry"], ["lemon", "peach"]),
                   beside=(("watermelon", 258, -36, 170), ("sunflower", 392, -56, 150), ("ice-cream", 500, -44, 100))),
    "night": dict(sky="#1f2a66,#46489a 55%,#8a5a9a", veil="#2a2a7030,#4a3a8a90", trees=("green", "rose", "green", "rose", "green", "rose"), crates=(["candy", "lollipop", "candy"], ["cookie", "cupcake"]),
                  beside=(("red-paper-lantern", 262, -60, 160), ("popcorn", 384, -48, 130), ("red-paper-lantern", 496, -44, 120))),
}


def stall(w, y, x, s, front, host, look="autumn"):
    """(x, y) is where the host stands behind the counter's upper edge."""
    l = STALLS[look]
    places = ((.02, 1.5), (.2, 1.15), (.42, 1.25), (.62, 1.1), (.82, 1.35), (1.0, 1.5))
    sun = "#fff6d0" if look != "night" else "#ffd9a0"
    back = [box(-40, -400, w + 80, y + 440, 0, f"down({l['sky']})"), glow(x, y * .5, w * .5, sun, .95 if look != "night" else .5)]
    back += [group(None, *[maple(w * px, y + 70 * s, k * .95 * s, c, i, 46) for i, ((px, k), c) in enumerate(zip(places, l["trees"]))], opacity=.85, filter="url(#b4)"), box(-40, -400, w + 80, y + 440, 0, f"down({l['veil']})"), glow(x, y - 330 * s, 420 * s, "#fffbe6", .75 if look != "night" else .4)]
    t = Tone("#a9623a")
    out = [layer(*back), *host(x, y, s)]
    out += heap(l["crates"][0], x - 420 * s, y - 62 * s, 210 * s, 92 * s, 3) + [layer(crate(x - 420 * s, y - 70 * s, 236 * s, 90 * s))]
    pumpkins = [pumpkin(x + 300 * s, y + 10 * s, 1.7 * s), pumpkin(x + 220 * s, y + 16 * s, 1.05 * s, "#f7b13e")] if l.get("pumpkins") else []
    out += heap(l["crates"][1], x - 196 * s, y - 34 * s, 170 * s, 82 * s, 5) + [layer(crate(x - 196 * s, y - 44 * s, 196 * s, 64 * s, "#b97a4a"), *pumpkins)]
    out += [icon(name, x + dx * s, y + dy * s, size * s) for name, dx, dy, size in l["beside"]]
    wood = [box(-20, y + 10, w + 40, front, 0, f"down({t.deep},{t.dark} 30%,{t.deep})"), *[line(f"M{px},{y + 20} V{y + front}", t.deep, 5, opacity=.6) for px in range(50, int(w), 130)]] if front else []
    return out + [layer(*wood, group(None, box(-20, y, w + 40, max(26, 34 * s), 8, f"down({t.pale},{t.base} 50%,{t.dark})"), filter="url(#piece)"))]


def rainy_window(x, y, w, h):
    """A wet evening behind the panes; (x, y) is the middle of its sill."""
    f, r = Tone("#a5623f"), random.Random(9)
    d = f"M{-w / 2},0 V{-h + 60} C{-w / 2 + 20},{-h - 20} {w / 2 - 20},{-h - 20} {w / 2},{-h + 60} V0Z"
    trees = [maple(px * w, -h * .06, k * h / 560, c, i, 40) for i, (px, k, c) in enumerate(((-.34, .9, "orange"), (.08, .7, "gold"), (.36, .95, "red")))]
    drops = [line(f"M{px:.0f},{py:.0f} l-7,{k:.0f}", "#e4f2ff", 2.6, opacity=.75) for px, py, k in [(r.uniform(-w / 2, w / 2), r.uniform(-h, -20), r.uniform(18, 40)) for _ in range(54)]]
    beads = [oval(r.uniform(-w / 2, w / 2), r.uniform(-h, 0), k, k * 1.3, "ball(#ffffff,#a8cfe8)", opacity=.85) for k in [r.uniform(2, 5) for _ in range(40)]]
    out = [path(f"M{-w / 2 - 26},14 V{-h + 46} C{-w / 2},{-h - 50} {w / 2},{-h - 50} {w / 2 + 26},{-h + 46} V14Z", f"turn(60,{f.pale},{f.base} 50%,{f.dark})", filter="url(#piece)")]
    out += [inside(d, box(-w / 2, -h - 20, w, h + 20, 0, "down(#4f6f94,#86a6b8 55%,#c8bfa8)"), group(None, *trees, opacity=.9, filter="url(#b4)"), path(f"M{-w / 2},{-h * .12} C{-w * .2},{-h * .2} {w * .2},{-h * .06} {w / 2},{-h * .14} V0 H{-w / 2}Z", "down(#8a9a6a,#5f7a5a)"), *drops, *beads)]
    out += [inside(d, group(None, box(-7, -h - 4, 14, h + 4, 3, f.side), box(-w / 2, -h * .5 - 6, w, 12, 3, f.body), filter="url(#part)"))]
    return put(x, y, *out, group(None, box(-w / 2 - 46, 4, w + 92, 28, 9, f.body), filter="url(#hung)"))


def night_window(x, y, w, h):
    """Snow behind the panes; (x, y) is the middle of its sill."""
    f, r = Tone("#a5623f"), random.Random(5)
    d = f"M{-w / 2},0 V{-h + 60} C{-w / 2 + 20},{-h - 20} {w / 2 - 20},{-h - 20} {w / 2},{-h + 60} V0Z"
    pine = lambda px, py, s: put(px, py, box(-7, -10, 14, 20, 2, "#4a3a5a"), *[path(f"M0,{-150 + i * 34} L{34 + i * 13},{-84 + i * 36} H{-34 - i * 13}Z", c, stroke=c, stroke_width=10, stroke_linejoin="round") + path(f"M0,{-152 + i * 34} L{17 + i * 7},{-118 + i * 35} Q0,{-106 + i * 34} {-17 - i * 7},{-118 + i * 35}Z", "#f4faff", stroke="#f4faff", stroke_width=8, stroke_linejoin="round") for i, c in reversed(list(enumerate(("#3f7f8f", "#35707f", "#2c5f74"))))], s=s)
    out = [path(f"M{-w / 2 - 26},14 V{-h + 46} C{-w / 2},{-h - 50} {w / 2},{-h - 50} {w / 2 + 26},{-h + 46} V14Z", f"turn(60,{f.pale},{f.base} 50%,{f.dark})", filter="url(#piece)")]
    out += [inside(d, box(-w / 2, -h - 20, w, h + 20, 0, "down(#24357a,#4f74b8 60%,#9cc0e6)"), glow(w * .2, -h * .72, 120, "#fff6d0", .6), oval(w * .2, -h * .72, 36, 36, "ball(#ffffff,#ffeec0)"),
                   path(f"M{-w / 2},{-h * .3} C{-w * .2},{-h * .42} {w * .1},{-h * .26} {w / 2},{-h * .36} V0 H{-w / 2}Z", "down(#e9f4ff,#b8d4f2)"), pine(-w * .3, -h * .2, h / 560), pine(w * .32, -h * .16, h / 470), pine(-w * .08, -h * .27, h / 800),
                   path(f"M{-w / 2},{-h * .16} C{-w * .2},{-h * .26} {w * .2},{-h * .1} {w / 2},{-h * .18} V0 H{-w / 2}Z", "down(#ffffff,#cfe4f8)"),
                   *[oval(r.uniform(-w / 2, w / 2), r.uniform(-h, 0), k, k, "#ffffff", opacity=.9) for k in [r.uniform(2.5, 6) for _ in range(46)]])]
    out += [inside(d, group(None, box(-7, -h - 4, 14, h + 4, 3, f.side), box(-w / 2, -h * .5 - 6, w, 12, 3, f.body), filter="url(#part)"), path(f"M{-w / 2},0 V{-h * .13} Q{-w * .3},{-h * .02} 0,{-h * .035} Q{w * .3},{-h * .02} {w / 2},{-h * .13} V0Z", "#ffffff", opacity=.92))]
    return put(x, y, *out, group(None, box(-w / 2 - 46, 4, w + 92, 28, 9, f.body), filter="url(#hung)"))


# What is behind the panes, the wall, and what stands on the mantelpiece.
FIRESIDES = {
    "winter": dict(window=night_window, wall="#46408f,#5f4c98 55%,#8a4f86", shelf=(("candle", -150, 110), ("evergreen-tree", 10, 130))),
    "rain": dict(window=rainy_window, wall="#2f5f74,#4f7a80 55%,#9a6f5a", shelf=(("teapot", -140, 120), ("books", 20, 120))),
}


def fireside(w, y, x, s, front, host, fire=None, pane=None, hearth=40, look="winter"):
    """In the evening; (x, y) is where the host is cut off."""
    l = FIRESIDES[look]
    fire, pane = fire or x + 400 * s, pane or x - 330 * s
    stars = "".join(path("M0,-9 L3,-3 9,0 3,3 0,9 -3,3 -9,0 -3,-3Z", "#ffffff", transform=f"translate({px + (py // 70 % 2) * 55},{py})", opacity=.13) for px in range(20, int(w) + 60, 110) for py in range(30, int(y), 70))
    room = [box(-40, -400, w + 80, y + 460 + front, 0, f"down({l['wall']})"), stars, glow(fire, y - 160 * s, 800 * s, "#ff8a3a", .8), l["window"](pane, y - 150 * s, 400 * s, 500 * s)]
    room += [put(fire, y - hearth * s, P.fireplace(**P.FIRES["a"]), s=1.22 * s), glow(fire, y - (hearth + 130) * s, 330 * s, "#ffb04a", .6), glow(x, y - 360 * s, 430 * s, "#ffd9a0", .5)]
    return [layer(*room), *(icon(name, fire + dx * s, y - (hearth + 554) * s, size * s) for name, dx, size in l["shelf"]), *host(x, y, s)]
