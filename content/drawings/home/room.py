"""The shell of the sitting room, its light, and the things that only dress it."""
from trees import *
from indoor import *
from lawn import cup

FIRE = 288  # the middle of the chimney


# ---------------------------------------------------------------- the shell of a room

def opening(w, h): return f"M{-w / 2},0 V{-h + 50} C{-w / 2 + 20},{-h - 14} {w / 2 - 20},{-h - 14} {w / 2},{-h + 50} V0Z"


def view(w, h):
    """What one sees through the window."""
    return inside(opening(w, h), put(-w / 2, -h - 10, grove(w, h + 10)))


def window(x, y, w, h):
    """Frame, bars and sill around the view; (x, y) is the middle of the sill."""
    f, d = Tone("#f8e4c2"), opening(w, h)
    out = [path(f"M{-w / 2 - 22},12 V{-h + 40} C{-w / 2},{-h - 40} {w / 2},{-h - 40} {w / 2 + 22},{-h + 40} V12Z {d}", f"turn(60,{f.pale},{f.base} 50%,{f.dark})", fill_rule="evenodd", filter="url(#piece)")]
    out.append(inside(d, path(d, "none", stroke=INK, stroke_width=22, opacity=.3, filter="url(#b8)")))
    bars = [box(-7, -h - 4, 14, h + 4, 3, f.side), box(-w / 2, -h * .36 - 6, w, 12, 3, f.body), box(-w / 2, -h * .72 - 6, w, 12, 3, f.body)]
    out += [inside(d, group(None, *bars, filter="url(#part)")), path(d, "none", stroke=f.dark, stroke_width=4, opacity=.8)]
    out += [path(f"M{-w / 2 + 16},{-h * .4} L{-w / 2 + 120},{-h * .68} h44 L{-w / 2 + 16},{-h * .22}Z", "#fff", opacity=.2)]
    out.append(group(None, box(-w / 2 - 42, 4, w + 84, 26, 9, f.body), box(-w / 2 - 42, -6, w + 84, 16, 8, f"right({LIGHT},{f.pale})"), filter="url(#hung)"))
    return put(x, y, *out, name="window")


def panels(x0, x1, worn=False):
    """Below the wallpaper, with which they are painted. They repeat every 150; worn ones every 900."""
    p, out = Tone("#cdbaa6" if worn else "#fdecd2"), []
    rail = -228
    out.append(box(x0, rail, x1 - x0, -rail, 0, f"down({mix(p.base, p.dark, .25)},{p.base} 20%,{mix(p.base, p.dark, .35)})"))
    for x in range(int(x0) // 150 * 150, int(x1), 150):
        out += [box(x + 16, rail + 40, 118, 134, 12, p.dark, opacity=.55), box(x + 19, rail + 44, 115, 130, 10, f"turn(60,{mix(p.base, p.dark, .25)},{p.base} 40%,{p.pale})")]
    out += [box(x0, rail + 12, x1 - x0, 16, 0, "down(#6b245048,#6b245000)"), box(x0, rail - 12, x1 - x0, 26, 0, f"down({p.pale},{p.base} 45%,{p.dark})"), box(x0, rail - 14, x1 - x0, 5, 0, "#fff8e4")]
    out += [box(x0, -36, x1 - x0, 36, 0, f"down({p.pale},{p.base} 30%,{p.dark})"), box(x0, -38, x1 - x0, 4, 0, p.pale if worn else "#fff8e4")]
    if worn:  # damp from below, flakes
        r = random.Random(14)
        for x in range(int(x0) // 150 * 150, int(x1), 75):
            a, b, k = x + r.uniform(0, 60), r.uniform(-190, -50), r.uniform(9, 22)
            flake = [(a + u * k, b + v * k * .8) for u, v in ((-1, -.2), (-.4, -1), (.3, -.6), (1, -.3), (.5, .4), (.6, 1), (-.2, .7), (-.8, .8))]
            out += [path(smooth([(u + 1.5, v + 2) for u, v in flake]), "#fff3dc", opacity=.5), path(smooth(flake), r.choice(["#a58a76", "#b49a84", "#98807a"]))]
            if r.random() < .4: out.append(line(f"M{a:.0f},{rail + 20} l{r.randint(-8, 8)},{r.randint(24, 44)} {r.randint(-10, 10)},{r.randint(20, 40)}", "#8f7468", 2.5, opacity=.7))
        out.append(box(x0, -90, x1 - x0, 54, 0, "down(#7a5a5000,#7a5a5050)"))
    return "".join(out)


def loose_board():
    """It has let go of the worn panels, beside the chimney."""
    p = Tone("#cdbaa6")
    return group(None, box(396, -246, 230, 17, 4, f"down({p.pale},{p.dark})"), transform="rotate(5 396 -246)", filter="url(#part)") + box(470, -36, 74, 36, 0, "down(#5a4040,#4a3038)")


def beam(x0, x1):
    """Under the ceiling; it repeats every 1020."""
    t = Tone("#a5623f")
    return box(x0, -1010, x1 - x0, 58, 0, f"down({t.pale},{t.base} 25%,{t.deep})") + box(x0, -952, x1 - x0, 26, 0, "down(#3a162650,#3a162600)") + \
        "".join(line(f"M{x},{-984 + i % 3 * 11} q80,{4 - i % 2 * 8} {150 + i % 2 * 20},0", t.deep, 2.5, opacity=.4) for i, x in enumerate(range(int(x0), int(x1), 170)))


def ceiling(high):
    """With its moulding; a strip that is stretched over the whole width."""
    t = Tone("#f3e2c8")
    return box(0, -high, 8, high, 0, f"down({t.pale},{t.base} 45%,{t.deep})") + box(0, -34, 8, 34, 0, f"down({t.pale} 10%,{t.base} 45%,{t.dark} 60%,{t.light} 72%,{t.dark})") + box(0, 0, 8, 40, 0, "down(#3a162648,#3a162600)")


def floor(x0, x1, deep, wood="#e8a868", seed=2, worn=False):
    """Boards that widen towards us; they are waxed when the carpet comes."""
    if worn: wood = "#b59b86"
    t, r, out = Tone(wood), random.Random(seed), [box(x0, 0, x1 - x0, deep, 0, Tone(wood).deep if worn else Tone(wood).dark)]
    at = lambda x, y: x * (1 + y * .00042)
    step = 84
    for i in range(int(x0 / step) - 1, int(x1 / step) + 2):
        x, y = i * step, -r.uniform(0, 260)
        while y < deep:
            e = y + r.uniform(230, 420)
            a, b = max(y, 0), min(e, deep)
            if b > a:
                c = mix(mix(t.base, t.light, r.random() * .75), t.dark, r.random() * .28)
                out.append(path(f"M{at(x + 1.2, a):.0f},{a + 1:.0f} L{at(x + step - 1.2, a):.0f},{a + 1:.0f} L{at(x + step - 1.2, b):.0f},{b - 1:.0f} L{at(x + 1.2, b):.0f},{b - 1:.0f}Z", c))
                if worn and r.random() < .34:  # split, or short of an end
                    g, v = x + r.uniform(12, 66), r.uniform(a, b)
                    out.append(line(f"M{at(g, v):.0f},{v:.0f} l4,22 -7,20 5,26", t.deep, 3, opacity=.75))
                if r.random() < .6:
                    g = x + r.uniform(22, 60)
                    out.append(line(f"M{at(g, a + 20):.0f},{a + 20:.0f} L{at(g + 5, b - 24):.0f},{b - 24:.0f}", t.dark, 2, opacity=.22))
            y = e
    if worn:  # a board is missing
        d = "M" + "L".join(f"{at(u, v):.0f},{v}" for u, v in ((254, 488), (262, 478), (271, 503), (285, 484), (296, 492), (309, 474), (320, 506), (334, 490), (334, 602), (325, 584), (312, 610), (300, 590), (288, 597), (272, 578), (262, 606), (254, 596))) + "Z"
        out += [path(d, "#4a3038", stroke=t.light, stroke_width=2, stroke_linejoin="round", opacity=.95), inside(d, box(200, 528, 260, 26, 0, "down(#8a6a60,#6a4a4c)"), path(d, "none", stroke=INK, stroke_width=18, opacity=.5, filter="url(#b4)"))]
    out += [box(x0, 0, x1 - x0, 90, 0, "down(#5a1d4570,#5a1d4500)"), box(x0, 395, x1 - x0, deep - 395, 0, "down(#7a2a3a00,#7a2a3a80 64%,#7a2a3aa0)")]
    return group("floor", *out)


def lit(name, *parts, **a):
    """Its picture is added to what lies below it."""
    return group(name, *parts, **a)


def sunlight(x, y):
    """The window's light on the floor, leaning to the right, with the bars as gaps."""
    out = []
    for i in range(2):
        for j in range(3):
            a, b, w = x + i * (196 + j * 9) + j * 58, y + j * 72, 184 + j * 8
            out.append(path(f"M{a},{b} h{w} l48,62 h{-w - 5}Z", "#7a4c14"))
    return lit("sunlight", *out, filter="url(#b4)")


def beams(x, y):
    """Sunny air between the window and the floor."""
    return lit("beams", *[path(f"M{x + a},{y} h{w} l{380 + a * .3:.0f},{760} h{-w * 1.5:.0f}Z", "down(#6a4a20,#6a4a2000)") for a, w in ((-170, 110), (-30, 60), (70, 90))], filter="url(#b16)", opacity=.55) + \
        lit("dust", *[oval(x + t * 420 + r.uniform(-190, 200), y + 100 + t * 640, k, k, "#c09050", opacity=r.uniform(.2, .6)) for r in [random.Random(4)] for t in [r.random() for _ in range(26)] for k in [r.uniform(2.5, 5)]], filter="url(#b2)")


def glow(colour, shade):
    """A round one of 100 across; pieces stretch it."""
    return oval(0, 0, 50, 50, f"round({colour},{colour}{shade} 30%,{colour}00)")


# ---------------------------------------------------------------- things that only dress the room

def vase(x, y, s=1.0, colour="#4a9fa8"):
    t, r, out = Tone(colour), random.Random(12), []
    for a, b in ((-40, -150), (2, -176), (44, -146), (-16, -128), (24, -118)):
        out.append(line(f"M0,-50 Q{a * .2:.0f},{b * .6:.0f} {a},{b}", "#8a5a3c", 3.5))
        out += [leaf(a + i * 13 - 13, b + abs(i - 1) * 12, 1.7, r.uniform(-50, 50), r.choice(["#ee5f45", "#f28a38", "#f7bb45"])) for i in (0, 2, 1)]
    out.append(path("M-16,-66 C-14,-52 -34,-44 -34,-24 C-34,-6 -22,0 0,0 C22,0 34,-6 34,-24 C34,-44 14,-52 16,-66Z", f"ball({t.pale},{t.base} 55%,{t.dark})"))
    out.append(oval(0, -66, 18, 5, t.deep))
    return put(x, y, oval(6, 0, 36, 7, INK, opacity=.4, filter="url(#b4)"), group(None, *out, filter="url(#part)"), s=s)


def mirror(x, y):
    return put(x, y, group(None, oval(0, 0, 104, 128, f"turn(50,{GOLD.pale},{GOLD.base} 45%,{GOLD.dark})"), oval(0, 0, 86, 110, "turn(55,#fdf3dc,#f6d9b4 40%,#d9c4c0)"), path("M-60,30 L10,-92 L40,-76 L-40,66Z", "#fff", opacity=.45),
                                *[leaf(a, b, 1.8, c, GOLD.pale) for a, b, c in ((0, -122, 0), (-20, -116, -40), (20, -116, 40))], filter="url(#piece)"), name="mirror", filter="url(#hung)")


def bookcase(x, y):
    t, r, out = Tone("#a9623a"), random.Random(7), []
    out += [box(-160, -640, 320, 640, 14, t.side), box(-140, -616, 280, 584, 6, "down(#5a2f30,#6f3c34)")]
    for j, yy in enumerate((-474, -332, -190, -48)):
        a = -132
        while a < 96:
            w, h = r.randint(16, 30), r.randint(74, 108)
            c = Tone(r.choice(["#d9574f", "#f0a03c", "#3f9a90", "#7c5a9a", "#f3dcb0", "#5f86b0"]))
            if r.random() < .16:
                a += 34
                continue
            out += [box(a, yy - h, w, h, 4, c.side), box(a + 3, yy - h + 14, w - 6, 5, 2, c.pale, opacity=.8)]
            a += w + 2
        out += [box(-142, yy, 284, 15, 4, f"down({t.pale},{t.base})"), box(-140, yy + 15, 280, 18, 0, "down(#3a162680,#3a162600)")]
    out.append(box(-172, -656, 344, 26, 9, f"down({t.pale},{t.base})"))
    return put(x, y, ground(0, 0, 165, 16), group(None, *out, filter="url(#piece)"), name="bookcase")


def armchair(x, y, cloth="#f0a94c"):
    t, out = Tone(cloth), []
    out += [path(f"M{a - 10},-30 h20 l-4,30 h-12Z", WOOD.side) for a in (-96, 96)]
    out.append(path("M-112,-70 V-220 C-120,-320 -60,-336 0,-336 C60,-336 120,-320 112,-220 V-70Z", f"down({t.light},{t.base} 45%,{t.deep})"))
    out.append(path(smooth([(-80, -280), (0, -306), (80, -280), (88, -190), (78, -130), (-78, -130), (-88, -190)]), f"ball({t.pale},{t.light} 40%,{t.dark})", filter="url(#part)"))
    out.append(path(smooth([(-88, -134), (0, -146), (88, -134), (98, -104), (88, -74), (-88, -74), (-98, -104)]), f"down({t.pale},{t.light} 38%,{t.base} 54%,{t.dark})", filter="url(#part)"))
    out.append(path("M-106,-80 H106 V-28 C60,-22 -60,-22 -106,-28Z", f"down({t.deep},{t.base} 30%,{t.dark})"))
    for s in (-1, 1): out.append(path(f"M{s * 84},-26 C{s * 78},-80 {s * 72},-186 {s * 114},-190 C{s * 156},-186 {s * 154},-80 {s * 146},-26Z", f"turn(62,{t.light},{t.base} 45%,{t.dark})", filter="url(#part)"))
    return put(x, y, ground(0, 0, 150, 24), group(None, *out, filter="url(#piece)"), pillow(0, -166, 84, 6, "#7c5a9a", "#ffe0a8"), name="armchair")


def dresser(x, y):
    t, out = Tone("#5aa093"), []
    out += [path(f"M{a - 12},-34 h24 l-4,34 h-16Z", WOOD.side) for a in (-140, 140)]
    out.append(box(-170, -236, 340, 212, 14, t.body))
    for j in range(2):
        for i in range(2):
            out += [box(-156 + i * 160, -212 + j * 92, 152, 80, 10, t.dark, opacity=.8), box(-153 + i * 160, -209 + j * 92, 148, 76, 9, f"turn(60,{t.light},{t.base})"), oval(-80 + i * 160, -170 + j * 92, 9, 9, "ball(#ffe6a8,#c9803c)")]
    out += [box(-184, -248, 368, 26, 10, f"down({WOOD.base},{WOOD.dark})"), box(-184, -262, 368, 22, 10, f"right({WOOD.pale},{WOOD.light} 60%,{WOOD.base})")]
    return put(x, y, ground(0, 0, 172, 18), group(None, *out, filter="url(#piece)"), name="dresser")


def foreground(x, y, s=1.0, flip=1):
    """Leaves close to us, out of focus: they frame the picture and give it depth."""
    out = [f'<use href="#blade" transform="rotate({a}) translate(0,-30) scale({w},{h})" fill="down({c}, {d})"/>' for a, w, h, c, d in (
        (14, 2.6, 3.6, "#2f7a58", "#1f5248"), (-58, 2.9, 4.2, "#3f9462", "#25604e"), (-8, 2.9, 4.6, "#3f9462", "#25604e"), (-34, 3.1, 5.0, "#56aa68", "#2f7a58"))]
    return put(x, y, *out, s=s, sx=s * flip, name="foreground", filter="url(#b2)")


def basket(x, y):
    w = Tone("#d99a5c")
    weave = [line(f"M-56,{v} Q0,{v + 12} 56,{v}", w.dark, 4, opacity=.55) for v in (-50, -36, -22)] + [line(f"M{u},-64 L{u * .84:.0f},-6", w.dark, 3, opacity=.4) for u in range(-44, 50, 15)]
    ball = lambda a, b, r, c: group(None, oval(a, b, r, r, f"ball({Tone(c).pale},{c} 55%,{Tone(c).dark})"), line(f"M{a - r * .7:.0f},{b - r * .3:.0f} Q{a},{b - r:.0f} {a + r * .8:.0f},{b} M{a - r * .8:.0f},{b + r * .1:.0f} Q{a},{b - r * .6:.0f} {a + r * .7:.0f},{b + r * .4:.0f}", Tone(c).dark, 2.5, opacity=.6), filter="url(#part)")
    return put(x, y, ground(0, -2, 58, 13, .55), group(None, line("M34,-70 L70,-136 M46,-70 L40,-140", "#c98548", 5), ball(-28, -76, 27, "#3fa39a"), ball(22, -80, 30, "#f0685a"), ball(-2, -64, 24, "#f9b040"),
               path("M-62,-66 Q0,-48 62,-66 L50,-8 Q0,8 -50,-8Z", f"right({w.light},{w.base} 40%,{w.dark})"), *weave, line("M-62,-66 Q0,-48 62,-66", w.pale, 9), filter="url(#piece)"), name="basket")


def tag(x, y, turn=6, s=1.0):
    """One of Rosemary's labels."""
    return put(x, y, line("M0,0 q5,8 1,16", "#8a5f44", 2.4), path("M-9,22 L1,14 L11,22 V52 H-9Z", "turn(50,#e6bc88,#c48f5c)", stroke="#7a4a34", stroke_width=1.4, stroke_linejoin="round"), oval(1, 22, 2.4, 2.4, "#7a4a34"), line("M-4,32 H6 M-4,39 H7 M-4,46 H2", "#7a4a34", 2), turn=turn, s=s, filter="url(#lift-a-little)")


def tin(x, y, worn=False):
    """The keys that fit nothing live here."""
    t = Tone("#9aa09a" if worn else "#2f9d95")
    return put(x, y, oval(6, 0, 40, 7, INK, opacity=.4, filter="url(#b4)"), group(None, box(-34, -40, 68, 40, 7, f"right({t.light},{t.base} 45%,{t.dark})"), box(-38, -50, 76, 15, 6, f"down({t.pale},{t.base})"), leaf(0, -16, 1.0, 0, "#cdbca4" if worn else "#ffd98a"), filter="url(#part)"), tag(32, -44, -14, .7))


def first_day():
    """What is carried out before anything can be mended: sheets, a rod, eleven boxes. Not the bucket. Where each stands, how large
    and how deep, and its drawing; whoever clears away begins at the end."""
    sheets = [(-190, 112, 1.52, 112, dust_sheet(0, 0, 392, 216, seed=2)), (500, 150, 1, 150, dust_sheet(0, 0, 210, 226))]
    few = [(180 + x, 300 + y, 1, 300 + i, group(None, carton(0, 0, *more), filter="url(#piece)")) for i, (x, y, *more) in enumerate([(-44, 0, 96, 66), (50, 4, 84, 54, "#c9966a"), (-30, -79, 74, 48, "#d9aa7c", True, -3)])]
    pile = [(-420 + 1.12 * x, 336 + 1.12 * y, 1.12, 336 + i, group(None, carton(0, 0, *more), filter="url(#piece)")) for i, (x, y, *more) in enumerate(PILE)]
    return [*sheets, (60, 478, 1, 470, fallen_rod(0, 0)), (372, 420, 1, 420, bucket(0, 0, 1.1)), *few, *pile]
