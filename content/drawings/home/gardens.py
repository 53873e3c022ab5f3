"""Houses, hedges, lawns and paths. (0, 0) is the middle of the line where a house stands; depth grows downwards."""
from lawn import *
from street import *
from trees import *

WORN = {"#fff0d4": "#d6c6b0", "#d2604e": "#b0695e", "#c8574c": "#a8645c", "#3f9a94": "#8a9c96"}  # what a colour was before
FALLEN = ["#ee5f45", "#f28a38", "#f7bb45", "#d9506a"]


# ---------------------------------------------------------------- parts of a house

def shingles(shape, x0, y0, x1, y1, colour, seed, w=44, h=30):
    t, r, rows = Tone(colour), random.Random(seed), []
    y = y1 - h
    while y > y0 - h:  # from the eaves up, each row under the next
        j = int((y1 - y) / h)
        row = []
        x = x0 - (j % 2) * w / 2
        while x < x1:
            c = mix(mix(t.base, t.light, r.random() * .6), t.dark, r.random() * .5)
            row.append(path(f"M{x + 1:.0f},{y - 8:.0f} h{w - 2} v{h - 2} q{-w / 2 + 1},15 {-w + 2},0Z", c, stroke=t.deep, stroke_width=1.6))
            x += w
        rows.append("".join(row))
        y -= h
    return inside(shape, path(shape, t.deep), *rows, path(shape, "turn(55,#fff0b460,#fff0b400 45%,#5a1d4560)"))


def pane(x, y, w, h, box_=True, shutters="#3f9a94", worn=False):
    """A window from outside, lit when somebody lives there; (x, y) is the middle of its sill."""
    f, out = Tone("#d6c6b0" if worn else "#fff3dc"), []
    if shutters:
        t = Tone(WORN[shutters] if worn else shutters)
        for s in (-1, 1):
            a = s * (w / 2 + 26)
            slats = [box(-17, -h - 4, 34, h + 8, 7, t.side), *[box(-10, -h + 10 + i * 15, 20, 8, 3, t.dark, opacity=.6) for i in range(int(h / 15) - 1)]]
            out.append(put(a, 0, *slats, turn=7 if worn and s * x > 0 else 0))
    out += [box(-w / 2 - 10, -h - 10, w + 20, h + 16, 10, f.body), box(-w / 2, -h, w, h, 4, "turn(60,#a8a8a4,#6f6a78)" if worn else "down(#ffe9a0,#ffc66a)"),
            path(f"M{-w / 2},{-h} h{w * .34} C{-w * .2},{-h * .5} {-w * .3},{-h * .3} {-w / 2},{-h * .2}Z M{w / 2},{-h} h{-w * .34} C{w * .2},{-h * .5} {w * .3},{-h * .3} {w / 2},{-h * .2}Z", "#8f8484" if worn else "#f49a4a", opacity=.75),
            box(-4, -h, 8, h, 0, f.base), box(-w / 2, -h * .55, w, 8, 0, f.base), path(f"M{-w / 2 + 8},{-h * .3} L{-w / 2 + w * .5},{-h + 6} h16 L{-w / 2 + 8},{-h * .14}Z", "#fff", opacity=.2 if worn else .4)]
    out = [group(None, *out, filter="url(#part)")]
    if box_:
        r = random.Random(int(x) + 3)
        plants = [line(f"M{a},4 q{r.uniform(-8, 8):.0f},-20 {r.uniform(-14, 14):.0f},-{r.randint(22, 38)}", r.choice(["#a88a5c", "#8f7450"]), 3) for a in range(int(-w / 2), int(w / 2) + 8, 9)] if worn else \
            [leaf(a, -8 + r.uniform(-6, 8), 1.3, r.uniform(-70, 70), r.choice(["#5f9a4a", "#79b055", "#4a8a4f"])) for a in range(int(-w / 2) - 8, int(w / 2) + 12, 9)] + [flower(a, -12 + r.uniform(-8, 7), 12, r.choice(["#ff7a6a", "#ffb84a", "#fff0dc", "#b98ae0"])) for a in range(int(-w / 2), int(w / 2) + 8, 20)]
        out.append(group(None, *plants, box(-w / 2 - 16, 4, w + 32, 28, 8, Tone("#9a8070").body if worn else WOOD.body), filter="url(#part)"))
    return put(x, y, *out)


def repairs(x, y):
    """Ash's first roof: mended every year, never twice in the same colour. It stays so until chapter 5."""
    out = []
    for j, row in enumerate((["#c98a4c", "#8a6a9a"], ["#5f9a94", "#e0a85c", "#b8705c"], ["#d99a6a", "#7a8fa8"])):
        for i, c in enumerate(row):
            t = Tone(mix(c, "#c8685a", .22))
            out.append(put(x + (i - len(row) / 2 + .5) * 43, y + j * 29, path("M-21,-14 h42 v27 q-21,15 -42,0Z", f"down({t.light},{t.base} 50%,{t.dark})", stroke="#6a3038", stroke_width=1.6), oval(-12, -6, 2.4, 2.4, "#5a3038"), oval(12, -6, 2.4, 2.4, "#5a3038"), turn=((i * 7 + j * 5) % 4 - 1.5) * 3))
    return group(None, *out, filter="url(#part)")


def puff(): return oval(0, 0, 40, 35, "round(#ffffffd0,#fff3dc60 60%,#fff3dc00)")


def house(door_="a", lanterns="a", worn=False):
    """Hazel's. It wakes up together with its front door. Without door and lanterns: what the baker gets."""
    old = lambda c: WORN[c] if worn else c
    w, r, out = Tone(old("#fff0d4")), Tone(old("#c8574c")), []
    brick, trim = Tone("#a9796a" if worn else "#cf7a5c"), "#dccdb6" if worn else "#fff3dc"
    # The chimney stands behind the roof.
    out.append(group(None, box(196, -760, 84, 240, 4, brick.deep), bricks(198, -756, 278, -520, "#ac7c6c" if worn else "#d07a5c", 5, 36, 17), box(186, -776, 104, 26, 8, brick.body), filter="url(#piece)"))
    wall_ = "M-316,0 V-350 H316 V0Z"
    boards = [line(f"M-316,{y} H316", w.dark, 2.5, opacity=.5) + box(-316, y + 2, 632, 5, 0, "#fff", opacity=.4) for y in range(-340, -30, 26)]
    if worn: boards += [path(smooth([(a + u * k, b + v * k * .6) for u, v in ((-1, -.2), (-.4, -1), (.5, -.8), (1, 0), (.5, .9), (-.5, .8))]), "#b3957c", opacity=.8) for a, b, k in ((-196, -60, 22), (292, -250, 18), (-300, -190, 16), (180, -300, 20), (300, -40, 20), (-170, -292, 15))]
    out.append(group(None, path(wall_, f"right({w.pale},{w.base} 50%,{w.dark})"), inside(wall_, *boards, box(-316, -350, 632, 70, 0, "down(#5a1d4580,#5a1d4500)")), filter="url(#piece)"))
    roof = "M-372,-318 C-352,-330 -300,-470 -262,-590 Q-256,-606 -238,-606 H238 Q256,-606 262,-590 C300,-470 352,-330 372,-318 Q376,-304 360,-304 H-360 Q-376,-304 -372,-318Z"
    out.append(group(None, shingles(roof, -380, -606, 380, -300, old("#d2604e"), 4), filter="url(#piece)"))
    out += [box(-250, -616, 500, 20, 10, r.body, filter="url(#part)"), repairs(-216, -500)]
    if worn: out.append(group(None, *[leaf(a, b, 1.5, a * 7, c) for a, b, c in ((-290, -330, "#b8603f"), (-262, -322, "#d99a4c"), (262, -326, "#c97a44"), (300, -322, "#b8603f"), (240, -420, "#d99a4c"), (-120, -598, "#c97a44"))], path("M210,-470 h40 v26 q-20,14 -40,0Z M232,-380 h40 v26 q-20,14 -40,0Z", "#4a3038")))
    # The gable over the door.
    gable = "M-166,-296 V-380 L0,-622 L166,-380 V-296Z"
    out.append(group(None, path(gable, f"right({w.pale},{w.base} 50%,{w.dark})"), inside(gable, *[line(f"M-170,{y} H170", w.dark, 2.5, opacity=.45) for y in range(-600, -290, 26)], path("M-190,-350 L0,-630 L190,-350 L166,-330 L0,-580 L-166,-330Z", INK, opacity=.25)), filter="url(#piece)"))
    eaves = "M0,-668 L212,-362 Q216,-346 200,-342 L180,-340 L0,-604 L-180,-340 L-200,-342 Q-216,-346 -212,-362Z"
    out.append(group(None, path(eaves, f"turn(20,{r.light},{r.base} 45%,{r.deep})"), filter="url(#piece)"))
    out.append(group(None, line("M-176,-344 L0,-600 L176,-344", trim, 13), *[oval(s * i * 26, -586 + i * 38, 9, 9, trim) for i in range(1, 7) for s in (-1, 1) if not (worn and s * i in (2, 3, -5))], filter="url(#part)"))
    out.append(group(None, oval(0, -440, 56, 56, Tone(trim).body), oval(0, -440, 45, 45, "turn(60,#a8a8a4,#6f6a78)" if worn else "down(#ffe9a0,#ffc66a)"), line("M0,-484 V-396 M-44,-440 H44", trim, 8), filter="url(#part)"))
    # The porch.
    out += [box(-150, -300, 300, 296, 0, "down(#5a1d4550,#5a1d4508)"), door(**DOORS[door_]) if door_ else "", pane(-236, -96, 78, 156, worn=worn), pane(236, -96, 78, 156, worn=worn)]
    for s in (-1, 1): out.append(group(None, box(s * 142 - 12, -300, 24, 296, 5, f"right({w.pale},{trim} 40%,{w.dark})"), box(s * 142 - 18, -306, 36, 20, 6, w.body), box(s * 142 - 18, -22, 36, 22, 6, w.body), filter="url(#part)"))
    if lanterns: out += [put(s * 110, -204, lantern(**LANTERNS[lanterns]), s=.7) for s in (-1, 1)]
    # Stones at the foot, then steps towards us.
    k = random.Random(8)
    foot = [path(smooth([(x + 3, -26), (x + 24, -30 + k.randint(-3, 3)), (x + 46, -25), (x + 48, -2), (x + 24, 3), (x + 2, 0)]), f"ball({c.pale},{c.base} 55%,{c.dark})") for x in range(-324, 300, 48) if not -130 < x < 90 for c in [Tone(k.choice(["#c9b0a0", "#d9bf9f", "#b8a4a4"]))]]
    s_ = Tone("#b89c86" if worn else "#dfb083")
    out += [group(None, *foot, filter="url(#part)"), group(None, *[box(-150 - i * 16, -22 + i * 26, 300 + i * 32, 16, 5, f"right({s_.pale},{s_.light})") + box(-150 - i * 16, -8 + i * 26, 300 + i * 32, 14, 4, s_.dark) for i in range(3)], filter="url(#part)")]
    return group("house", oval(30, 20, 400, 40, INK, opacity=.4, filter="url(#b16)"), *out)


def jars(x, y, full=False):
    """Eleven empty ones and a full one, which he is not going to open."""
    out = []
    for i in range(6):
        c = "ball(#c9709a,#7a2f5c)" if full and i == 5 else "right(#fffdf0d0,#cfe0d8c0)"
        out.append(put(x - 35 + i * 14, y, box(-5.5, -16, 11, 16, 3, c, stroke="#8a6f66", stroke_width=1), box(-5, -20, 10, 5, 1.5, "#d2504a" if i % 2 else "#e8a84a")))
    return group(None, *out)


def cap(x, y):
    """Taken."""
    t = Tone("#b08d62")
    return put(x, y, group(None, path("M-26,0 C-30,-22 -6,-26 8,-24 C26,-22 30,-8 27,0Z", f"ball({t.pale},{t.base} 55%,{t.dark})"), path("M-32,3 C-34,-6 -16,-8 -2,-5 C4,-2 2,4 -6,4Z", t.dark), oval(4, -25, 3, 2.4, t.dark), filter="url(#piece)"), s=1.2)


def station():
    """Rowan's: he took the platform home with him. A clock, a canopy, an edge one does not step over."""
    c, g, slate, out = Tone("#fbe8c4"), Tone("#3f8a5c"), Tone("#8a7aa8"), []
    out.append(group(None, box(-156, -500, 62, 190, 4, "#8a4a44"), bricks(-154, -496, -96, -320, "#c9705a", 7, 32, 16), box(-164, -512, 78, 22, 7, Tone("#cf7a5c").body), box(-146, -536, 16, 28, 5, "right(#e8a07c,#a9503f)"), box(-120, -536, 16, 28, 5, "right(#e8a07c,#a9503f)"), filter="url(#piece)"))
    wall_ = "M-200,0 V-280 H200 V0Z"
    out.append(group(None, path(wall_, f"right({c.pale},{c.base} 50%,{c.dark})"), inside(wall_, *[line(f"M{x},-290 V-90", c.dark, 2.5, opacity=.45) + box(x + 2, -290, 4, 200, 0, "#fff", opacity=.4) for x in range(-190, 200, 24)], box(-200, -92, 400, 92, 0, "#8a4a44"), bricks(-200, -86, 200, 0, "#cf745c", 9, 42, 18), box(-204, -98, 408, 12, 3, f"down({g.light},{g.dark})")), filter="url(#piece)"))
    roof = "M-240,-262 L-182,-402 Q-178,-412 -164,-412 H164 Q178,-412 182,-402 L240,-262 Q243,-250 230,-250 H-230 Q-243,-250 -240,-262Z"
    out += [group(None, shingles(roof, -250, -412, 250, -250, "#8a7aa8", 4, 38, 26), filter="url(#piece)"), box(-172, -420, 344, 17, 8, slate.body, filter="url(#part)")]
    # The clock over the door is never wrong.
    gable = "M-70,-236 V-352 L0,-432 L70,-352 V-236Z"
    out.append(group(None, path(gable, f"right({c.pale},{c.base} 50%,{c.dark})"), path("M0,-462 L92,-352 Q94,-340 82,-338 L0,-430 L-82,-338 Q-94,-340 -92,-352Z", f"turn(20,{g.light},{g.base} 45%,{g.deep})"), oval(0, -346, 41, 41, f"ball({g.light},{g.base} 50%,{g.deep})"), oval(0, -346, 33, 33, "ball(#fffdf4,#fff0d4 60%,#ecd0a4)"),
                     *[line(f"M{math.sin(a) * 27:.1f},{-346 - math.cos(a) * 27:.1f} L{math.sin(a) * 22:.1f},{-346 - math.cos(a) * 22:.1f}", "#5a2f38", 3.4) for a in [i * math.pi / 6 for i in range(12)]], line("M0,-346 L14,-344 M0,-346 L-6,-368", "#5a2f38", 4.5), oval(0, -346, 4, 4, GOLD.base), filter="url(#piece)"))
    t = Tone("#3f8a5c")
    out += [box(-200, -250, 400, 60, 0, "down(#5a1d4570,#5a1d4500)"), pane(-122, -104, 84, 104, False, None), pane(130, -104, 84, 104, False, None), jars(-122, -106), jars(130, -106, True)]
    out.append(group(None, box(-60, -214, 104, 214, 4, Tone("#fff3dc").side), box(-49, -203, 82, 203, 3, f"turn(40,{t.light},{t.base} 50%,{t.dark})"), *[box(a, b, 30, h, 4, t.dark, opacity=.6) + box(a + 2, b + 3, 28, h - 3, 3, t.base) for a in (-42, -4) for b, h in ((-96, 78),)], box(-40, -190, 64, 76, 5, "down(#ffe9a0,#ffc66a)"), line("M-8,-190 V-114 M-40,-152 H24", "#fff3dc", 5), oval(22, -92, 6, 6, "ball(#ffe9a0,#c9803c)"), filter="url(#part)"))
    # The canopy, with its cut boards.
    dags = "".join(f"<path d='M{x},-214 h21 v26 l-10.5,13 -10.5,-13Z' fill='{'#fff3dc' if i % 2 else g.base}'/>" for i, x in enumerate(range(-231, 225, 22)))
    for s in (-1, 1): out.append(group(None, box(s * 208 - 7, -196, 14, 200, 4, g.side), path(f"M{s * 208},-130 C{s * 204},-176 {s * 180},-184 {s * 164},-186 L{s * 164},-194 H{s * 208}Z", g.dark), box(s * 208 - 13, -14, 26, 18, 5, g.body), filter="url(#part)"))
    out.append(group(None, dags, path("M-226,-250 H226 L242,-216 Q243,-206 232,-206 H-232 Q-243,-206 -242,-216Z", f"down({g.pale},{g.light} 40%,{g.base})"), *[line(f"M{x},-248 L{x * 1.07:.0f},-210", g.dark, 3, opacity=.5) for x in range(-198, 200, 33)], filter="url(#piece)"))
    # The platform. Please stand back.
    out.append(group(None, path("M-226,-4 H226 L250,30 H-250Z", "right(#f0dcc0,#dcbf9f)"), path("M-247,24 H247 L250,30 H-250Z M-240,14 H240 L243,19 H-243Z", "#fffaf0"), box(-250, 29, 500, 18, 4, "down(#c9a48c,#96705f)"), filter="url(#piece)"))
    return group("station", oval(20, 34, 280, 34, INK, opacity=.4, filter="url(#b16)"), *out)


def hedge(x0, x1, y, high=190, seed=6):
    """Nine metres apart, forty-one letters high."""
    r, t, out = random.Random(seed), Tone("#6f9f50"), []
    top = [(x, y - high + r.uniform(-7, 7)) for x in range(int(x0) + 18, int(x1) - 10, 36)]
    d = smooth([(x0, y - 4), (x0 - 4, y - high * .5), (x0 + 3, y - high + 14)] + top + [(x1 - 3, y - high + 14), (x1 + 4, y - high * .5), (x1, y - 4)], pull=.12)
    out = [path(d, f"down({t.light},{t.base} 30%,{t.dark} 80%,{t.deep})")]
    dabs = {}
    for _ in range(int((x1 - x0) * high / 150)):
        a, b = r.uniform(x0 + 2, x1 - 2), r.uniform(0, 1) ** 1.2
        k = b + r.uniform(-.2, .2)
        dabs.setdefault("#b9d678" if k < .12 else "#93bd5f" if k < .4 else "#6b9a50" if k < .7 else "#4c7d4c", []).append(f'<use href="#blade" transform="translate({a:.0f},{y - high * (1 - b) + 6:.0f}) rotate({r.uniform(-80, 80):.0f}) scale(.24,.28)"/>')
    out += [group(None, *v, fill=c) for c, v in sorted(dabs.items())]
    return group("hedge-" + str(int(x0)), oval((x0 + x1) / 2 + 14, y, (x1 - x0) / 2 + 8, 14, "#1f4a3a", opacity=.5, filter="url(#b8)"), group(None, *out, filter="url(#far)"))


def bush(x, y, s, colour, seed):
    return put(x, y, ground(0, 0, 120, 20, .45), crown([(-70, -50, 54), (0, -74, 70), (72, -48, 56), (-30, -34, 50), (36, -32, 50)], colour, seed, 70, .8), s=s)


# ---------------------------------------------------------------- what both gardens lie in

SKY = "down(#9fdcd8,#d9efcf 35%,#fff0c4 62%,#ffd9a0)"
LAWN, WILD_LAWN = "down(#c3d36c,#9fc05a 22%,#74a34e 60%,#4f7f4a)", "down(#c9c07c,#b3ab62 22%,#8c9054 60%,#666f48)"


def cloud():
    return group(None, oval(0, 0, 90, 30, "#fff"), oval(-36, -20, 44, 36, "#fff"), oval(24, -26, 54, 44, "#fff"), filter="url(#b2)", opacity=.75)


def hills(wide):
    r = random.Random(21)
    return path(f"M0,-330 C{wide * .3:.0f},-470 {wide * .45:.0f},-400 {wide * .55:.0f},-440 S{wide * .85:.0f},-480 {wide},-380 V40 H0Z", "down(#f9c890 30%,#f3d68e 70%,#c9cf78)") + \
        "".join(oval(i * 76, -330 + r.uniform(-26, 20), 64, 56, r.choice(["#f6ae7c", "#f3a07a", "#f9c07c", "#ee9a86"])) for i in range(int(wide / 76) + 2))


def shrubs(wide, colour):
    """A row of them, where the lawn ends."""
    r = random.Random(5)
    return crown([(i * 62, r.uniform(-12, 8), r.uniform(46, 62)) for i in range(int(wide / 62) + 2)], colour, 5, int(wide / 8), .6)


def tufts(places, wild=False):
    tuft = shared("tuft", lambda: "".join(f'<use href="#blade" transform="translate({a},0) rotate({b}) scale(.2,{c})"/>' for a, b, c in ((-7, -26, .3), (0, -4, .42), (7, 22, .32))))
    r, tones = random.Random(31), ["#a39a4c", "#c0b060", "#8a8a46"] if wild else ["#8fbb50", "#b9d265", "#5f9446"]
    return "".join(f'<use href="#{tuft}" transform="translate({a:.0f},{b:.0f}) scale({1.2 if not wild else 1.7:.2f},{1.2 if not wild else 2.6:.2f})" fill="{r.choice(tones)}"/>' for a, b in sorted(places, key=lambda i: i[1]))


def turf(seed, wild=False):
    """A piece of lawn, 700 by 300: grass, fallen leaves, and daisies where somebody cares."""
    r = random.Random(seed)
    spots = lambda many, edge=30: [(r.uniform(edge, 700 - edge), r.uniform(edge, 300 - edge)) for _ in range(many)]
    out = [tufts(spots(26 if wild else 10, 46), wild)]
    if not wild: out += [flower(a, b, 9, r.choice(["#fff0dc", "#fff0dc", "#ffb84a"])) for a, b in spots(6)]
    return "".join(out) + "".join(leaf(a, b, r.uniform(.7, 1), r.uniform(0, 360), r.choice(FALLEN)) for a, b in spots(80 if wild else 14))


# ---------------------------------------------------------------- paths, from the house down to the road

def front_path(kind, deep=1230):
    way = f"M-150,44 C-150,140 -60,190 -70,300 C-80,420 -190,500 -210,960 L-224,{deep} H246 L230,960 C210,520 150,420 140,310 C130,200 160,130 150,44Z"
    return paving(kind, way, -300, 330, 46, deep)


GAP = 300  # the middle of the gap in Rowan's hedge, and of Hazel's house behind it


def track_to_gap(kind, deep=1230):
    """Rowan's."""
    middle = lambda y: GAP - (y - 50) / 910 * 330 + (math.sin((y - 50) / 910 * 6.28) * 74 if kind == "curve" else 0)
    half = lambda y: 52 + (y - 50) * .085
    ys = [20 + i * (deep + 6) / 20 for i in range(21)]
    way = smooth([(middle(y) - half(y), y) for y in ys] + [(middle(y) + half(y), y) for y in ys[::-1]], pull=.14)
    return paving(kind, way, -200, 200, 24, deep, middle)
