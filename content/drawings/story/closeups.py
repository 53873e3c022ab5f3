"""Pictures that a scene shows from near, one thing, sharp, on a background that is not; and what people carry in one.

Each of the first is a template CloseUp_NAME in the bundle of its quest. It lies before the camera, whose size is about 5 indoors and
4 in the gardens: {"who": "camera", "shows": "CloseUp_spoons", "for": 3}."""
from bundles import *
from gardens import *
from lawn import *
from room import *

SEEN, WIDE_ = 500, 3.8  # half the height, and how much further a wide screen reaches
FINE, SOFT = 1.9, .3  # pixels a unit
TALL = 1.35  # how much further a tall phone reaches
ABOVE_ALL = 20000


# ---------------------------------------------------------------- what lies behind

def wood(colour, seed=3):
    """Boards across, near enough to be out of focus."""
    t, r, out = Tone(colour), random.Random(seed), []
    for i in range(7):
        y = -560 + i * 160
        c = mix(mix(t.base, t.light, r.random() * .8), t.dark, r.random() * .3)
        out += [box(-1900, y, 3800, 157, 0, f"down({mix(c, t.pale, .3)},{c} 20%,{mix(c, t.dark, .5)})"), box(-1900, y + 154, 3800, 8, 0, t.deep)]
        out += [line(f"M{r.uniform(-1900, 1500):.0f},{y + r.uniform(30, 120):.0f} q160,{r.uniform(-14, 14):.0f} 420,0", t.deep, 5, opacity=.22) for _ in range(9)]
    return group(None, *out, filter="url(#b8)")


def wall_below(colour="#ead5b8"):
    r = random.Random(8)
    spots = [oval(r.uniform(-1800, 1800), r.uniform(-500, 500), r.uniform(90, 240), r.uniform(50, 130), r.choice(["#e0c8a8", "#f2e2c8"]), opacity=.5, filter="url(#b40)") for _ in range(26)]
    return box(-1900, -560, 3800, 1120, 0, colour) + "".join(spots)


def grass_below():
    r = random.Random(4)
    blades = [oval(r.uniform(-1850, 1850), r.uniform(-520, 540), r.uniform(40, 120), r.uniform(16, 40), r.choice(GREENS + ["#b6cf66"]), opacity=.6, filter="url(#b16)") for _ in range(90)]
    leaves = [leaf(r.uniform(-1800, 1800), r.uniform(-500, 500), r.uniform(3, 5), r.uniform(0, 360), r.choice(FALLEN), opacity=.75, filter="url(#b8)") for _ in range(26)]
    return box(-1900, -560, 3800, 1120, 0, "down(#9fc05a,#6f9f48)") + "".join(blades + leaves)


def dusk(alpha):
    """Light comes from the upper left, the corners are dark."""
    return box(-1900, -560, 3800, 1120, 0, f"turn(35,#fff0b05a,#fff0b000 40%,#3a1626{alpha:02x})")


# ---------------------------------------------------------------- things

def shade(*parts, x=10, y=16): return group(None, *parts, filter="url(#hung)")


HANDLE = "M-15,-96 C-13,-30 -24,20 -37,96 C-44,150 -40,196 0,200 C40,196 44,150 37,96 C24,20 13,-30 15,-96Z"


def twig():
    """It grows from one handle to the next."""
    w = "#6a5a7c"
    out = [line("M-262,182 C-160,158 -90,164 0,132 S170,98 262,50", w, 9), line("M-104,160 q16,-40 4,-74 M8,130 q14,-36 4,-74 M104,106 q6,30 2,56 M-206,172 q12,-36 4,-66 M206,72 q4,24 -2,50", w, 6)]
    return "".join(out) + "".join(leaf(x, y, k, a, w) for x, y, k, a in ((-200, 88, 2.5, -10), (-100, 66, 2.6, 8), (2, 38, 2.5, -8), (102, 176, 2.3, 172), (204, 136, 2.3, 188)))


def spoon(x, turn=0):
    """Silver, as old as the house; its piece of the twig is that of its place."""
    bowl = oval(0, -166, 52, 78, "turn(40,#ffffff,#d9d0de 40%,#a397ac)") + oval(4, -160, 38, 62, "turn(220,#ffffff,#cfc4d4 45%,#93869c)") + path("M-22,-206 C-30,-180 -28,-150 -14,-126", stroke="#ffffff", stroke_width=9, stroke_linecap="round", opacity=.85)
    handle = path(HANDLE, "right(#fffdf8,#ddd4e0 35%,#a99cb0)") + inside(HANDLE, put(-x, 1.6, twig(), opacity=.5).replace("#6a5a7c", "#ffffff"), put(-x, 0, twig()))
    return put(x, 10, shade(group(None, handle, bowl, filter="url(#part)")), turn=turn)


PLACES_OF_SPOONS = (-200, -100, 0, 100, 200)


def spoons(missing=None):
    return "".join(spoon(x) for i, x in enumerate(PLACES_OF_SPOONS) if i != missing)


def scribble(x, y, long, seed, colour="#8a7088", wide=3):
    return writing(x, y, long, random.Random(seed)).replace("#85707a", colour).replace('stroke-width="2.2"', f'stroke-width="{wide}"')


def signature(x, y):
    """Whose it is, one must be told. But smudged it is not."""
    d = "M0,22 C60,-10 82,-86 56,-88 C28,-88 26,8 54,12 C68,14 74,-14 84,-16 q6,24 16,6 t14,0 t12,1 t14,1 t46,-8 M16,44 C70,26 130,28 196,20"
    return put(x, y, path(d, "none", stroke="#2f3f8f", stroke_width=6, stroke_linecap="round", stroke_linejoin="round"))


def letter():
    """A roof in its head, four lines of regret, and a name."""
    sheet = box(-215, -290, 430, 580, 6, "turn(60,#fffdf4,#fbf0d8 60%,#ecd8b4)")
    folds = line("M-215,-96 H215 M-215,98 H215", "#d9c29c", 4, opacity=.8)
    head = put(-150, -222, path("M-44,10 L0,-30 L44,10Z", "#7a9ab0"), box(-30, 10, 60, 30, 2, "#a8c0cf"), s=1) + scribble(-70, -214, 220, 3, "#7a9ab0", 4)
    lines = "".join(scribble(-168, y, w, i + 5) for i, (y, w) in enumerate(((-130, 320), (-64, 330), (-22, 300), (24, 318), (66, 150))))
    return put(0, 0, shade(group(None, sheet, folds, head, lines, filter="url(#part)")), signature(-60, 196), turn=-4)


def clock_key(x, y, turn):
    """What it has instead of a bit is a small square hole."""
    g = GOLD
    wings = [path(f"M0,-8 C{s * 18},-60 {s * 92},-62 {s * 92},-4 C{s * 92},46 {s * 22},40 0,8Z", f"ball({g.pale},{g.base} 55%,{g.deep})") + oval(s * 54, -6, 18, 20, "#6a4038") for s in (-1, 1)]
    stem = box(-15, 4, 30, 128, 6, f"right({g.pale},{g.base} 45%,{g.deep})") + box(-20, 112, 40, 30, 5, f"right({g.pale},{g.base} 45%,{g.deep})") + box(-9, 124, 18, 18, 2, "#4a2838")
    return put(x, y, shade(group(None, *wings, stem, filter="url(#part)")), turn=turn)


def clock_face(): return put(0, -70, shade(put(0, -92 * 4.3, wall_clock(**CLOCKS["old"]), s=4.3))) + clock_key(150, 250, -34)


def atlas():
    """Open at the sea, where else."""
    left, right = "M-8,-200 C-90,-236 -220,-226 -262,-204 V196 C-220,174 -90,164 -8,204Z", "M8,-200 C90,-236 220,-226 262,-204 V196 C220,174 90,164 8,204Z"
    cover = path("M-280,-190 H280 V214 H-280Z", "#a8503f", stroke="#a8503f", stroke_width=16, stroke_linejoin="round")
    sea = "turn(60,#a8e0e0,#6fbfd0 60%,#4f9fc0)"
    coast = "M-262,-204 H-120 C-110,-150 -160,-120 -130,-60 C-104,-10 -170,20 -160,80 C-150,130 -190,160 -170,200 H-262Z"
    island = "M90,60 C120,30 180,40 186,80 C190,116 130,130 104,112 C84,98 76,76 90,60Z"
    waves = "".join(line(f"M{x},{y} q12,-10 24,0 t24,0", "#e4fbf8", 5, opacity=.8) for x, y in ((-80, -120), (-60, 60), (60, -130), (170, -90), (40, 10), (190, 10), (-90, 130), (60, 160)))
    ship = put(110, -50, path("M-30,8 H34 L22,28 H-20Z", "#e8604c"), path("M0,4 V-44 L30,-2Z", "#fff6e0"), line("M0,8 V-46", "#8a5340", 4))
    way = line("M-150,-30 C-90,-10 -20,-40 60,-40", "#e8604c", 5, stroke_dasharray="4 14")
    pages = inside(left, box(-262, -240, 256, 460, 0, sea), path(coast, "#f6dfa0", stroke="#fff3d0", stroke_width=8)) + inside(right, box(6, -240, 260, 460, 0, sea), path(island, "#f6dfa0", stroke="#fff3d0", stroke_width=8))
    gutter = box(-46, -220, 92, 430, 0, "right(#3a162600,#3a162660 50%,#3a162600)")
    return put(0, 0, shade(group(None, cover, path(left, "#fff6e0"), path(right, "#fff6e0"), filter="url(#part)"), pages, waves, way, ship, gutter), turn=3, s=.88)


def stamp(x, y, colour, turn=0):
    edge = box(-21, -25, 42, 50, 3, "#fffaf0", stroke="#fffaf0", stroke_width=5, stroke_dasharray="5 5")
    return put(x, y, edge, box(-16, -20, 32, 40, 2, colour), leaf(0, 4, 1.2, 0, "#fff3dc"), turn=turn)


def envelope(x, y, turn, tint="#fff2d8", mark="#e8604c", s=1.0, train=False):
    t = Tone(tint)
    face = box(-130, -82, 260, 164, 5, f"turn(50,{t.pale},{t.base} 60%,{t.dark})")
    if train: sign = put(-86, -42, box(-26, -14, 44, 24, 5, "#3a4a7a"), box(-6, -28, 14, 16, 2, "#3a4a7a"), oval(-14, 14, 8, 8, "#f7c548"), oval(10, 14, 8, 8, "#f7c548"))
    else: sign = ""
    return put(x, y, shade(group(None, face, filter="url(#part)"), sign, stamp(92, -40, mark, 3), scribble(-50, 18, 110, abs(round(x)) + 3, "#7a6078", 4), scribble(-30, 48, 80, abs(round(y)) + 9, "#7a6078", 4)), turn=turn, s=s)


def tin(colour="#c8574c"):
    """For biscuits, until there was something better to keep."""
    t = Tone(colour)
    return box(-262, -226, 524, 452, 46, f"turn(40,{t.pale},{t.base} 30%,{t.deep})", filter="url(#piece)") + box(-236, -200, 472, 400, 34, "turn(50,#5a3040,#8a5a50)") + box(-236, -200, 472, 400, 34, "none", stroke="#f7c548", stroke_width=5, opacity=.8)


def correspondence():
    """Forty-one letters, in the order of the quarrel."""
    green, cream = ("#dcebd0", "#4f9a6a"), ("#fff2d8", "#e8604c")
    back = "".join(envelope(-104 + i * 8, -96 + i * 15, -3 + i % 3 * 2, *(green if i % 2 else cream), s=.78) for i in range(8))
    front = "".join(envelope(116 - i * 5, -84 + i * 17, 4 - i % 3 * 2, *(cream if i % 2 else green), s=.78) for i in range(8))
    string = line("M-206,36 C-150,30 -60,34 6,40 M-100,-150 C-96,-60 -92,60 -88,150", "#b5763a", 6)
    return shade(tin()) + inside("M-236,-200H236V200H-236Z", back, front) + string


def last_envelope():
    return shade(tin()) + envelope(6, 20, -7, "#e6ecf6", "#3a4a7a", 1.3, train=True)


def jar(x, y, cloth, full):
    """One unit of diplomacy."""
    glass = "M-44,-96 C-50,-90 -50,-84 -50,-76 V-12 Q-50,2 -36,2 H36 Q50,2 50,-12 V-76 C50,-84 50,-90 44,-96Z"
    t = Tone(cloth)
    jam = inside(glass, box(-50, -78, 100, 84, 0, "right(#b0528a,#7a2f5c 60%,#4f1c40)"), oval(0, -78, 50, 8, "#c9709a"), oval(-18, -40, 14, 16, "#8f3a6c"), oval(16, -26, 15, 15, "#a04a7c")) if full else inside(glass, path(f"M-50,-12 Q{-20 + x % 30},{-4 - x % 11} 10,-9 T50,-14 V10 H-50Z", "#b8608f", opacity=.55))
    top = path("M-58,-88 Q-40,-80 -26,-90 Q-8,-80 8,-90 Q26,-80 58,-88 L44,-122 Q0,-134 -44,-122Z", t.side) + line("M-46,-104 Q0,-96 46,-104", "#fff3dc", 6)
    return put(x, y, shade(group(None, path(glass, "right(#f4fbf6,#d6ebe4 45%,#a8cbc6)"), jam, filter="url(#part)"), x=4, y=4), path("M-36,-72 V-22", stroke="#ffffff", stroke_width=8, stroke_linecap="round", opacity=.75), group(None, top if full else "", filter="url(#part)") if full else box(-46, -106, 92, 16, 6, "#d9b25c", filter="url(#part)"))


def twelve_jars():
    """Eleven have been eaten."""
    boards = "".join(box(-300, y, 600, 22, 6, "down(#f6e2c0,#c99a6c)", filter="url(#part)") for y in (-92, 72, 236))
    return boards + "".join(jar(-192 + i % 4 * 128, (-92, 72, 236)[i // 4], "#d2504a", i == 11) for i in range(12))


def post():
    """What Olive kept next to the butter; beside it there were biscuits."""
    pile = envelope(-70, -110, -9, "#ffe9c8", "#4f9a6a", 1.25) + envelope(-20, -40, 5, "#f3e6f6", "#8a62a8", 1.25) + envelope(-40, 40, -3, "#e4eef4", "#5b8fc4", 1.35)
    wrap = path("M40,250 L60,150 L90,164 L120,146 L150,166 L182,150 L214,170 L236,156 L240,262 C180,282 90,280 40,250Z", "turn(50,#f7b64a,#ee8a3c 60%,#b9562c)", filter="url(#part)")
    r = random.Random(6)
    crumbs = "".join(oval(r.uniform(-60, 260), r.uniform(120, 300), r.uniform(4, 9), r.uniform(3, 7), r.choice(["#c98a4c", "#e0a868", "#a8683c"])) for _ in range(26))
    return pile + shade(wrap) + crumbs


def photo():
    """Of a wall, on a phone, at night."""
    screen = "M-150,-262 H150 V262 H-150Z"
    body = box(-172, -300, 344, 600, 40, "turn(40,#5a4a6a,#2f2238 60%,#1c1226)", filter="url(#piece)")
    tiles = "".join(put(-180 + i * 180, -270 + j * 180, plaster()) for i in range(2) for j in range(3))
    return put(0, 0, body, inside(screen, tiles, remains(-150, -262, 120, 90, 2), remains(60, -262, 90, 60, 5), put(0, -120, pencil(0, 0, 1.1))), path("M-150,-262 H-20 L-150,120Z", "#ffffff", opacity=.14), turn=4)


# ---------------------------------------------------------------- all of them

CLOSE_UPS = {  # by quest: name, background, thing, how dark the corners are
    "c1-clock": [("clock", lambda: wood("#a5623f"), clock_face, 150), ("letter", lambda: wood("#8a5340", 5), letter, 170)],
    "c2-mailbox": [("post", lambda: wood("#d9a25c", 6), post, 110)],
    "c2-bench": [("spoons", lambda: wood("#b0683c", 7), lambda: spoons(3), 130)],
    "c2-tea": [("spoons", lambda: wood("#f3dcb8", 9), spoons, 100)],
    "c3-table": [("atlas", lambda: wood("#e0a066", 2), atlas, 120)],
    "c3-friday": [("photo", lambda: wood("#4a3a5a", 4), photo, 190)],
    "s1-nettles": [("tin", grass_below, correspondence, 120)],
    "s1-bed": [("jars", lambda: wood("#7fa07a", 8), twelve_jars, 120)],
    "s1-bench": [("envelope", grass_below, last_envelope, 130)],
}


def close_up(bundle, name, behind, thing, dark, size=1):
    """It comes up in a moment, and the thing goes on coming nearer."""
    wide = round(2 * SEEN * WIDE_)
    ground_ = bundle.part(f"close-{name}-behind", behind() + dusk(dark), -wide / 2, -SEEN - 55, wide, 2 * SEEN + 110, SOFT, (.5, .5))
    picture = bundle.piece(f"close-{name}", thing(), FINE)
    bundle.templates[f"CloseUp_{name}"] = dict(position=[0, 0, 5], scale=size, components=dict(Animator=dict(controller="CloseUp")), children=[
        sprite(ground_, 0, 0, ABOVE_ALL, SOFT, TALL, name="Behind", color="#ffffff00"), node("Thing", 0, 0, sprite(picture, 0, 0, ABOVE_ALL + 1, FINE, name="Picture", color="#ffffff00"))])


def shining(bundle, name, drawing):
    """It may lie further from the middle than a plane reaches."""
    bundle.pictures[f"light-{name}"] = dict(canvas=[2800, 1200], trim=True, layers=[dict(svg=elements(drawing), scale=.5)])
    return f"light-{name}"


NIGHTS = ("c2-beds", "c2-lanterns", "c2-tea", "c3-friday", "s1-lantern")


def night(bundle):
    """Before the camera, as a close-up. Windows and lanterns shine through it."""
    wide = round(2 * SEEN * WIDE_)
    sky = bundle.part("night", box(0, 0, 8, 64, 0, "down(#140f3c,#241a4c 60%,#1a1440)"), 0, 0, 8, 64, pivot=(.5, .5))
    for name, colour in (("Night", "#ffffff00"), ("Dawn", "#ffffff9e")):  # Dawn begins where Night ended
        bundle.templates[name] = dict(position=[0, 0, 5], components=dict(Animator=dict(controller=name)), children=[
            sprite(sky, 0, 0, ABOVE_ALL - 1, 1, (wide / 8, (2 * SEEN + 900) / 64), name="Behind", color=colour)])


CLEARED = {"c1-dust": "#fff0d8", "c2-leaves": "#f2a45c", "s1-nettles": "#b8cf8a"}  # where things hop away, and what they leave in the air


def puff(bundle, colour):
    """{"who": "Box", "shows": "Puff", "for": 0.7}: where it has just been."""
    settings = dict(duration=.1, delay=.16, bursts=[dict(time=0, count=[9, 12])], life=[.3, .55], speed=[1, 2.6], drag=4, size=[.5, .95], shape="Circle", shapeSize=[.3, .2], gravity=[0, .6], color=colour, colorOverLife=dict(alphas=[dict(at=0, alpha=.85), dict(at=1, alpha=0)]), sizeOverLife=[[0, .5], [1, 1.3]])
    bundle.templates["Puff"] = dict(children=[node("Dust", 0, -50, components=dict(ParticleSystem=dict(order=ABOVE_ALL - 5, settings=settings)))])


def daylight(bundle):
    """Before the camera: it was dark here, and nobody had noticed."""
    wide = round(2 * SEEN * WIDE_)
    ray = bundle.part("daylight", box(0, 0, 64, 64, 0, "turn(40,#ffe9a8,#ffd07a90 45%,#ffb05000)"), 0, 0, 64, 64, pivot=(.5, .5))
    bundle.templates["Daylight"] = dict(position=[0, 0, 5], components=dict(Animator=dict(controller="Daylight")), children=[
        sprite(ray, 0, 0, ABOVE_ALL - 1, 1, (wide / 64, (2 * SEEN + 900) / 64), name="Behind", color="#ffffff00", adds=True)])


# ---------------------------------------------------------------- what somebody carries, or what lies about for a moment

def armful(colours, make):
    r = random.Random(11)
    return group(None, *[make(r.uniform(-70, 70), r.uniform(-52, 22) - abs(r.uniform(-30, 30)), r, r.choice(colours)) for _ in range(70)], filter="url(#part)")


def tray(): return group(None, oval(0, 6, 88, 20, Tone("#c98a4c").deep), oval(0, 0, 88, 20, "turn(30,#f0c48a,#c98a4c)"), filter="url(#part)") + cup(-44, -2, "#ee6a5c", 1.1) + cup(40, -2, "#b98ae0", 1.1) + cup(-2, 10, "#6f9ad0", 1.2)


def boots():
    """What one sees of Ash while he talks to the chimney."""
    jeans, sole = Tone("#4a7fb8"), Tone("#a86a3a")
    leg = lambda x, t: put(x, 0, path("M-19,-212 H19 L17,-62 H-17Z", jeans.side), path("M-17,-78 H17 L20,-26 C40,-24 48,-14 46,0 H-20 C-22,-30 -18,-50 -17,-78Z", sole.side), box(-22, -6, 70, 9, 4, "#4a2c24"), box(-20, -84, 40, 12, 5, jeans.pale), turn=t)
    return group(None, leg(-30, 5), leg(24, -7), filter="url(#part)") + path("M-80,-216 C-40,-238 40,-238 80,-216 V-150 H-80Z", "down(#2a1420,#2a142000)")


def teaspoon(): return put(0, 0, spoon(0), s=.22, turn=68)


def lights(*panes):
    """What shines at night: left, top, width, height of each window."""
    halo = [oval(x + w / 2, y + h / 2, w * 1.7, h * 1.5, "round(#b8702c,#b8702c00)") for x, y, w, h in panes]
    return "".join(halo) + "".join(box(x, y, w, h, min(w, h) * .12, "down(#d89a48,#b86f28)") for x, y, w, h in panes)


SHINING = {  # by quest: what shines, measured from the middle of its garden
    "c2-lanterns": [("porch", lambda: lights((-124, -226, 28, 40), (96, -226, 28, 40))), ("window", lambda: lights((1639, -198, 82, 102)))],
    "s1-lantern": [("home", lambda: lights((2336, -126, 14, 20), (2450, -126, 14, 20)) + oval(2400, -96, 90, 80, "round(#8a5420,#8a542000)") + oval(2586, -62, 120, 130, "round(#a8642a,#a8642a00)"))],
    "c2-tea": [("gable", lambda: oval(0, -440, 120, 120, "round(#b8702c,#b8702c00)") + oval(0, -440, 44, 44, "down(#d89a48,#b86f28)"))],
}


IN_ARMS = 20

LEFT_THERE = {"c1-fireplace": [("boots", boots, 145)], "c2-door": [("spoon", teaspoon, 9)]}  # by quest: name, drawing, order
CARRIED = {  # by quest: name, drawing, how wide 100 units of it are among people's bones
    "c1-dust": [("box", lambda: carton(0, 0, 104, 76), 180), ("bucket", lambda: bucket(0, 20, 1), 150)],
    "c2-leaves": [("leaves", lambda: armful(FALLEN, lambda x, y, r, c: leaf(x, y, r.uniform(1.6, 2.4), r.uniform(0, 360), c)), 170)],
    "c2-tea": [("tray", tray, 150)],
    "s1-nettles": [("nettles", lambda: armful(GREENS, lambda x, y, r, c: line(f"M{x:.0f},{y + 30:.0f} q{r.uniform(-20, 20):.0f},-30 {r.uniform(-10, 50):.0f},-70", c, 9)), 170)],
}


def small_thing(bundle, title, thing, order_, size=1, up=0):
    bundle.templates[title] = dict(children=[dict(sprite(bundle.piece(title.lower(), thing(), FINE), 0, 0, order_, FINE, size, name="Picture"), position=[0, up])])


def write(folder):
    for quest in sorted({*CLOSE_UPS, *CARRIED, *LEFT_THERE, *NIGHTS, *CLEARED}):
        bundle = Bundle(f"quest-{quest}")
        if quest in NIGHTS: night(bundle)
        if quest in CLEARED:
            puff(bundle, CLEARED[quest])
            daylight(bundle)
        for name, shine in SHINING.get(quest, ()): bundle.templates[f"Light_{name}"] = dict(children=[sprite(shining(bundle, name, shine()), 0, 0, ABOVE_ALL, .5, name="Picture", adds=True)])
        for picture in CLOSE_UPS.get(quest, ()): close_up(bundle, *picture, size=1.05 if quest[:2] in ("c1", "c3") else .82)
        for name, thing, order_ in LEFT_THERE.get(quest, ()): small_thing(bundle, f"Left_{name}", thing, order_)
        # In somebody's arms, below the upper body: {"who": "Arms", "shows": "Carried_box", "for": 2}.
        for name, thing, size in CARRIED.get(quest, ()): small_thing(bundle, f"Carried_{name}", thing, 1, size, IN_ARMS)
        bundle.write(folder)
