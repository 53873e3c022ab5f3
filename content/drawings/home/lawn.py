"""What players choose on the lawn: flower beds, bench, tea table, Rowan's wicket; and what they clear away first."""
from kit import *
from pieces import *

GREENS = ["#5f9f4c", "#79b555", "#478a4f", "#93c25c"]


# ---------------------------------------------------------------- flower beds

BEDS = {"old": dict(what="dry"), "a": dict(what="asters"), "b": dict(what="white"), "c": dict(what="pumpkins")}
PLOTS = {"old": dict(what="string"), "a": dict(what="lettuce"), "b": dict(what="wild"), "c": dict(what="peas")}  # Rowan's


def aster(x, y, r, colour, heart="#ffc94a"):
    t = Tone(colour)
    name = shared("aster-" + colour[1:], lambda: "".join(oval(0, -7, 2.3, 5, t.light if i % 2 else t.base, transform=f"rotate({i * 30})") for i in range(12)) + oval(0, 0, 4.4, 4.2, f"ball(#fff0a0,{heart} 50%,#d98a3c)"))
    return f'<use href="#{name}" transform="translate({x:.0f},{y:.0f}) scale({r / 11:.2f})"/>'


def pumpkin(x, y, s=1.0, colour="#f58a35"):
    t = Tone(colour)
    ribs = [oval(a, -42, b, 42, f"ball({t.pale},{t.base} 45%,{t.dark})") for a, b in ((-40, 26), (40, 26), (-24, 28), (24, 28), (0, 28))]
    return put(x, y, ground(0, 0, 62, 13, .5), group(None, path("M-6,-78 C-4,-96 6,-104 18,-102 L22,-92 C12,-92 10,-86 10,-78Z", "#7a8a45"), *ribs, filter="url(#piece)"), s=s)


def grass(x, y, turn, wide, high, fill):
    return f'<use href="#blade" transform="translate({x:.0f},{y:.0f}) rotate({turn:.0f}) scale({wide:.2f},{high:.2f})" fill="{fill}"/>'


def bed(what, w=330, seed=8):
    """Soil, something around it, something in it. (0, 0) is its middle, its front edge lies 28 lower."""
    r, soil, rim = random.Random(seed), [oval(0, 0, w / 2, 28, "down(#7a4a3c,#5a3030)")], "stones"
    rows = lambda step, deep=10: [(a, b) for b in (-deep, deep) for a in [(-.42 + i * step / w) * w + (0 if b < 0 else step / 2) for i in range(int(.84 * w / step) + 1)]]
    out = []
    if what in ("asters", "wild"):
        for i in range(int(w / 6)):
            a = r.uniform(-.47, .47) * w
            out.append(grass(a, r.uniform(-10, 12), r.uniform(-34, 34), k := r.uniform(.4, .8 if what == "asters" else .6), k * (1.9 if what == "wild" else 1.15), r.choice(GREENS)))
        high = 58 if what == "asters" else 92
        spots = sorted((12 + r.uniform(-4, 4) - r.random() * high, (i / int(w / 13) - .5) * .94 * w + r.uniform(-6, 6)) for i in range(int(w / 13) + 1))
        if what == "wild":  # nobody can assess them
            rim = "grass"
            out += [line(f"M{a:.0f},{b:.0f} Q{a + 5:.0f},{b + 30:.0f} {a * .96:.0f},8", "#5f9050", 3) for b, a in spots]
            for i, (b, a) in enumerate(spots):
                if i % 4 == 0: out += [path(smooth([(a - 13, b - 7), (a - 5, b - 12), (a + 5, b - 11), (a + 13, b - 8), (a + 9, b + 6), (a - 9, b + 6)]), "ball(#ffa07a,#ee5540 60%,#b93a44)"), oval(a, b - 4, 4, 3, "#5a2438")]  # a poppy
                elif i % 4 == 1: out.append(aster(a, b, 13, "#6f86d8", "#5a6ac0"))
                elif i % 4 == 2: out.append(aster(a, b, 12, "#fff0dc"))
                else: out += [oval(a, b - i2 * 8, 6 - i2, 6, c) for i2, c in enumerate(("#c9a0e8", "#b084dc", "#9a6cd0"))]
        else: out += [aster(a, b, r.uniform(11, 15) + b / 12 + 3, r.choice(["#ff7a6a", "#ffb84a", "#fff0dc", "#b98ae0", "#ff9ab0", "#9a78d8"])) for b, a in spots]
    elif what == "white":  # in rows, behind a little hedge of box
        rim = "box"
        for j, (y, up) in enumerate(((-14, 52), (4, 34))):
            for i in range(int(w * .88 / 27)):
                a = -w * .43 + i * 27 + j * 13.5
                out += [line(f"M{a:.0f},{y} V{y - up}", "#5f9050", 3.5), grass(a, y, -30, .4, .5, GREENS[i % 3]), grass(a, y, 30, .4, .5, GREENS[2 - i % 3]), aster(a, y - up, 15, "#fff3dc", "#ffd45a")]
    elif what == "pumpkins":  # and thyme: nobody makes soup from roses
        def thyme(a, b, k):
            dots = [oval(a + math.cos(q) * k * d, b - k * .34 + math.sin(q) * k * .5 * d, 3.4, 3, r.choice(["#e0b8f4", "#c99ae4", "#f6dcf8"])) for q, d in [(r.uniform(0, 6.3), r.uniform(.2, .9)) for _ in range(int(k * .8))]]
            return group(None, path(smooth([(a - k, b + 4), (a - k * .8, b - k * .5), (a - k * .2, b - k * .86), (a + k * .5, b - k * .74), (a + k, b - k * .2), (a + k * .8, b + 7), (a, b + 10)]), "ball(#c4d69a,#86ac72 55%,#4f7f5c)"), *dots, filter="url(#part)")
        out += [thyme(a * w, -6, 25) for a in (-.4, -.02, .27)]
        for a, b, s, c in ((-.26, 2, .66, "#f58a35"), (.13, 0, .8, "#ee7836"), (.4, 2, .46, "#f7ac45")): out.append(pumpkin(a * w, b + 8, s * min(1, w / 300 + .1), c))
        out += [thyme(a * w, 8, k) for a, k in ((-.43, 19), (-.09, 24), (.29, 20))]
    elif what == "dry":
        rim = "loose"
        for i in range(int(w / 17)):
            a, up, lean = (i / int(w / 17) - .48) * .92 * w, r.uniform(34, 78), r.uniform(-20, 20)
            c = r.choice(["#a88a5c", "#8f7450", "#b89a6a"])
            out.append(line(f"M{a:.0f},6 Q{a:.0f},{-up * .7:.0f} {a + lean:.0f},{-up:.0f} q{lean * .5:.0f},4 {lean * .7:.0f},14", c, 3.5))
            out.append(put(a + lean * 1.7, -up + 16, *[oval(0, 5, 2.6, 6, "#8a6a54", transform=f"rotate({k})") for k in (-60, -25, 10, 45)], oval(0, 0, 6, 5, "#6f4f44")) if i % 3 else f'<use href="#blade" transform="translate({a:.0f},{-up * .4:.0f}) rotate({120 if lean > 0 else -120}) scale(.5,.5)" fill="{c}"/>')
        out += [leaf(r.uniform(-.4, .4) * w, r.uniform(-4, 12), 1.0, r.uniform(0, 360), r.choice(["#b87850", "#a8704c", "#c98a54"])) for _ in range(9)]
    elif what == "string":  # measured, and nothing else
        rim = "loose"
        out += [line(f"M{-w * .4:.0f},{y} H{w * .4:.0f}", "#4a2830", 5, opacity=.45) for y in (-12, 0, 12)]
        for s in (-1, 1): out += [box(s * w * .42 - 5, -38, 10, 44, 3, "right(#c9a888,#8a6a5c)"), box(s * w * .42 - 8, -30, 16, 9, 4, "#f0e0c4")]
        out += [line(f"M{-w * .42:.0f},-26 Q0,-8 {w * .42:.0f},-26", "#fff0d4", 3), path(f"M-8,-17 h20 v15 l-10,7 -10,-7Z", "#d9b07c", stroke="#8a5f44", stroke_width=1.5)]
    elif what == "lettuce":  # in ranks
        rim = "boards"
        for i, (a, b) in enumerate(rows(44, 11)):
            c = Tone("#8cc25a" if (i + (b > 0)) % 2 else "#a85a78")
            out += [path(smooth([(a + math.cos(q) * k * (1 + .12 * math.sin(7 * q)), b - 9 + math.sin(q) * k * .72) for q in [j * math.tau / 16 for j in range(16)]]), f) for k, f in ((22, f"ball({c.light},{c.base} 55%,{c.dark})"), (15, f"ball({c.pale},{c.light} 50%,{c.base})"), (8, c.pale))]
        out.append(put(w * .44, -6, line("M0,8 V-40", "#b07a4c", 5), box(-19, -58, 38, 24, 4, "down(#fff6e0,#ecd2a8)"), line("M-11,-50 H11 M-11,-42 H4", "#a07464", 2.5)))
    else:  # sweet peas on canes: letter 17
        for a in [(-.3 + i * .3) * w for i in range(3)]:
            out += [line(f"M{a + s * 34:.0f},{4 - abs(s) * 4} L{a + s * -3:.0f},-176", "#c98f54", 5) for s in (-1, 0, 1)] + [line(f"M{a - 8:.0f},-160 h16", "#fff0cc", 4)]
            for i in range(26):
                y = -8 - i * 6
                u = a + math.sin(i * 1.1) * (34 + y * .16)
                out.append(grass(u, y, r.uniform(-80, 80), .42, .42, r.choice(GREENS)))
            for i in range(15):
                y = -22 - i * 9.6
                u, c = a + math.sin(i * 2.2 + a) * (32 + y * .15), Tone(r.choice(["#f59ab8", "#c58ae0", "#ffe0e4", "#ee6a8c"]))
                out += [path(f"M{u:.0f},{y + 7:.0f} c-17,-3 -13,-18 0,-13 c13,-5 17,10 0,13Z", f"ball({c.pale},{c.base} 60%,{c.dark})"), oval(u, y + 4, 4.5, 4, c.pale)]
    edge = []
    for i in range(int(w / 34)):
        a = -w / 2 + 14 + i * 34
        y = 16 + 13 * math.sqrt(max(0, 1 - (2 * a / w) ** 2))
        c = Tone(r.choice(["#e0c8a8", "#d6bca4", "#ead6b4"] if rim != "loose" else ["#b3a08c", "#a89488"]))
        if rim in ("stones", "loose"):
            if rim == "stones" or i % 4 != 2: edge.append(oval(a + 4, y + (r.uniform(-3, 5) if rim == "loose" else 0), 20, 13, f"ball({c.pale},{c.base} 55%,{c.dark})"))
        elif rim == "grass": edge += [grass(a + k * 8, y + 12, r.uniform(-24, 24), .34, r.uniform(.5, .8), r.choice(GREENS)) for k in range(4)]
    if rim == "box":  # clipped into balls
        for i in range(int(w / 30)):
            a = -w / 2 + 18 + i * (w - 36) / (int(w / 30) - 1)
            y = 14 + 13 * math.sqrt(max(0, 1 - (2 * a / w) ** 2))
            edge += [oval(a, y - 6, 19, 18, "ball(#b9dc78,#6fa850 50%,#3f7a4c)")] + [oval(a + u, y + v - 6, 3.4, 2.6, "#cfe88c", opacity=.7) for u, v in ((-8, -7), (1, -10), (-3, -1), (-11, 1), (7, -4))]
    if rim == "boards": edge = [path(f"M{-w / 2 - 4:.0f},2 L{-w / 2 + 20:.0f},26 H{w / 2 - 20:.0f} L{w / 2 + 4:.0f},2 V16 L{w / 2 - 18:.0f},42 H{-w / 2 + 18:.0f} L{-w / 2 - 4:.0f},16Z", "down(#d9a064,#a96a42)"), line(f"M{-w / 2 - 2:.0f},2 L{-w / 2 + 20:.0f},26 H{w / 2 - 20:.0f} L{w / 2 + 2:.0f},2", "#f6d09a", 4)]
    return group(None, ground(0, 14, w / 2, 18, .4), group(None, *soil, *out, *edge, filter="url(#part)"))


# ---------------------------------------------------------------- bench

BENCHES = {
    "old": dict(wood="#a08878", kind="garden", old=True),
    "a": dict(wood="#b9683c", kind="garden"),
    "b": dict(wood="#46a89c", kind="shelf"),
    "c": dict(wood="#8a5578", kind="station"),
    "d": dict(wood="#f0b04a", kind="garden"),
    "e": dict(wood="#f08aa0", kind="garden"),
    "f": dict(wood="#3f9fc0", kind="station"),
    "g": dict(wood="#a85a2c", kind="shelf"),
}
SEATS = {  # Rowan's, across the hedge
    "old": dict(wood="#a08878", kind="chair", old=True),
    "a": dict(wood="#3f8a5c", kind="pair"),
    "b": dict(wood="#f0b254", kind="plank"),
    "c": dict(wood="#b9683c", kind="swing"),
}


def cup(x, y, colour, s=1.0, spoon=0):
    """With its saucer, seen a little from above; spoon: the side on which one lies."""
    c = Tone(colour)
    return put(x, y, oval(2, 4, 25, 9, INK, opacity=.28), oval(0, 0, 23, 8.5, f"down({WHITE.pale},{WHITE.dark})"), oval(0, -1.5, 15, 5, WHITE.dark, opacity=.5),
               path("M12,-16 c13,-3 12,12 -1,10", stroke=c.dark, stroke_width=3.5), path("M-14,-21 H14 C14,-8 9,-1 0,-1 C-9,-1 -14,-8 -14,-21Z", f"right({c.light},{c.base} 45%,{c.dark})"), oval(0, -21, 14, 4.6, c.pale), oval(0, -20.6, 11, 3.2, "#8a4a30"),
               (line(f"M{spoon * 20},5 l{spoon * 17},-5", "#7a6a80", 5) + line(f"M{spoon * 20},4.4 l{spoon * 17},-5", "#f6f0ea", 2.6) + oval(spoon * 20, 5, 6.5, 4, "ball(#ffffff,#cfc4d0 60%,#8a7a90)")) if spoon else "", s=s)


def bench(wood, kind, old=False):
    t, out, more = Tone(wood), [], ""
    iron = "#6f5a62" if old else "#4a3444"
    slat = lambda x, y, w, h, light=False: box(x, y, w, h, min(8, h / 2), f"down({t.pale},{t.base})" if light else f"down({t.light},{t.base} 45%,{t.dark})")
    if kind == "garden":
        out = [line(f"M{a},-4 L{a - s * 6},-132", iron, 12) for a, s in ((-106, 1), (106, -1))]
        if old:  # two slats left, one of them for show
            out += [put(0, -126, slat(-134, -10, 268, 20), turn=3.5), slat(-142, -58, 284, 12, True), put(30, -2, slat(-128, -8, 190, 15), turn=-5), path("M-60,-50 l18,3 -9,4 12,2 -21,4Z", t.deep)]
        else: out += [slat(-136, -138 + i * 27, 272, 20) for i in range(3)] + [slat(-142, -60 + i * 10, 284, 12, True) for i in range(3)]
        out += [line(f"M{a},-4 V-40 M{a},-62 q{s * 10},-34 {s * -6},-40", iron, 10) for a, s in ((-128, -1), (128, 1))]
        more = pillow(-74, -90, 66, -7, "#fff0d0", "#ee5f45") if not old else leaf(60, -60, 1.3, 40, "#b87850")
    elif kind == "shelf":  # for a polite distance
        for s in (-1, 1):
            out += [line(f"M{s * 46},-4 V-60 M{s * 132},-4 V-60", t.deep, 12), *[box(s * a - 7, -132 - b, 14, 76 + b, 5, t.side) for a, b in ((50, 0), (70, 8), (90, 11), (110, 8), (130, 0))], path(f"M{s * 40},-128 Q{s * 90},-162 {s * 140},-128 V-112 Q{s * 90},-144 {s * 40},-112Z", f"down({t.pale},{t.base} 50%,{t.dark})")]
            out += [path(f"M{s * 36},-64 H{s * 140} L{s * 146},-40 H{s * 34}Z", f"down({t.pale},{t.light})"), box(min(s * 34, s * 146), -42, 112, 14, 5, f"down({t.base},{t.deep})")]
        out += [box(-40, -84, 80, 12, 4, f"right({WHITE.pale},{WHITE.base})"), box(-40, -74, 80, 10, 4, WHITE.dark), line("M-30,-66 V-40 M30,-66 V-40", t.deep, 7)]
        more = cup(0, -84, "#f0775c", .95)
    elif kind == "station":  # from platform 2
        for s in (-1, 1): out += [line(f"M{s * 118},0 C{s * 122},-40 {s * 106},-70 {s * 112},-160", iron, 11), line(f"M{s * 134},0 C{s * 146},-20 {s * 128},-40 {s * 132},-56 C{s * 136},-100 {s * 160},-88 {s * 148},-72", iron, 9), oval(s * 112, -164, 8, 8, f"ball({GOLD.pale},{GOLD.deep})")]
        out += [slat(-124, -158 + i * 17, 248, 13) for i in range(5)] + [slat(-140, -66 + i * 9, 280, 10, True) for i in range(3)] + [box(-140, -40, 280, 7, 3, t.deep)]
        more = put(0, -128, oval(0, 0, 31, 31, "ball(#fffaf0,#ffe9c4 60%,#e0b888)"), oval(0, 0, 25, 25, "none", stroke="#d2504a", stroke_width=6), number("2", 0, 0, 34, "#7b3b2e"), filter="url(#part)")
    elif kind == "chair":  # turned to the hedge: one sees its back
        out = [line(f"M{s * 44},-66 L{s * 50},-4", t.deep, 10) for s in (-1, 1)] + [path("M-50,-84 H50 L56,-62 H-56Z", f"down({t.pale},{t.light})"), box(-56, -64, 112, 12, 4, t.dark)]
        out += [line(f"M{s * 48},0 L{s * 44},-186", t.dark, 13) + line(f"M{s * 48 - 2},-4 L{s * 44 - 2},-184", t.light, 5) for s in (-1, 1)] + [path(f"M-46,{y} Q0,{y - 13} 46,{y} V{y + 17} Q0,{y + 6} -46,{y + 17}Z", f"down({t.light},{t.base} 50%,{t.dark})") for y in (-176, -142, -108)]
        out.append(line("M-48,-34 H48", t.dark, 7))
    elif kind == "pair":  # two seats and an armrest between
        for s in (-1, 1):
            out += [line(f"M{s * 124},-4 V-56", iron, 10), *[box(s * (20 + i * 25) - 7, -142, 14, 84, 5, t.side) for i in range(5)], box(min(s * 8, s * 132), -156, 124, 19, 8, f"down({t.pale},{t.base} 50%,{t.dark})"), box(min(s * 8, s * 132), -84, 124, 10, 4, t.dark), path(f"M{s * 6},-62 H{s * 134} L{s * 140},-40 H{s * 6}Z", f"down({t.pale},{t.light})")]
        out += [box(-140, -42, 280, 13, 5, f"down({t.base},{t.deep})"), line("M0,-2 V-56", iron, 10)] + [box(a - 9, -98, 18, 12, 5, f"down({t.pale},{t.base})") + box(a - 5, -88, 10, 44, 3, t.deep) for a in (-134, 0, 134)]
    elif kind == "plank":  # long, without a middle
        out = [path(f"M{a - 14},-44 H{a + 14} L{a + 20},0 H{a + 8} L{a},-18 L{a - 8},0 H{a - 20}Z", f"right({t.base},{t.deep})") for a in (-112, 112)] + [path("M-142,-66 H142 L150,-44 H-150Z", f"right({t.pale},{t.light} 60%,{t.base})"), line("M-146,-55 H146", t.dark, 2.5, opacity=.6), box(-150, -46, 300, 15, 6, f"down({t.base},{t.deep})")]
        more = pillow(-88, -82, 52, -8, "#7c5a9a", "#ffe0a8") + pillow(92, -82, 52, 7, "#ee7a5c", "#fff0d0")
    else:  # a swing: letter 41, the last
        for s in (-1, 1): out += [line(f"M{s * 118},-232 L{s * 146},0 M{s * 118},-232 L{s * 104},-8", t.deep, 14), line(f"M{s * 117},-232 L{s * 144},-4", t.base, 8)]
        out += [box(-142, -246, 284, 18, 8, t.body), *[line(f"M{s * 92},-230 L{s * 92},-60", "#fff0cc", 4.5) for s in (-1, 1)]]
        out += [box(-100, -132 + i * 21, 200, 16, 7, f"down({t.light},{t.base} 45%,{t.dark})") for i in range(3)] + [path("M-98,-70 H98 L106,-50 H-106Z", f"down({t.pale},{t.light})"), box(-106, -52, 212, 13, 5, f"down({t.base},{t.deep})")]
        more = pillow(-52, -88, 56, -6, "#ffe0a0", "#ee6a4a") + "".join(leaf(a, -246 + abs(a) % 7, 1.3, a, c) for a, c in ((-128, "#ee5f45"), (-110, "#f7bb45"), (112, "#f28a38"), (130, "#d9506a")))
    return group(None, ground(0, -2, 60 if kind == "chair" else 146, 18, .5), group(None, *out, filter="url(#piece)", transform="rotate(-2.5)" if old and kind == "garden" else None), more)


# ---------------------------------------------------------------- tea table, laid for five

TEAS = {"old": dict(laid=False), "a": dict(laid=True)}


def stool(x, y, colour, s=1.0):
    t = Tone(colour)
    return put(x, y, ground(0, 0, 30, 8, .4), group(None, *[line(f"M{a * .7:.0f},-54 L{a},{-2 if b else -12}", t.deep, 8) for a, b in ((-12, 0), (14, 0), (-25, 1), (25, 1))], oval(0, -54, 33, 12, t.deep), oval(0, -60, 33, 12, f"turn(30,{t.pale},{t.base})"), filter="url(#part)"), s=s)


def chair_back(x, y, colour, round_=False):
    """What one sees of a chair behind the table."""
    t = Tone(colour)
    bow = [line("M-34,0 V-124 C-34,-168 34,-168 34,-124 V0", t.deep, 12), line("M-35,0 V-124 C-35,-168 33,-168 33,-124 V0", t.base, 8), line("M-12,-60 V-150 M12,-60 V-150", t.dark, 6)]
    slats = [line("M-34,0 V-158 M34,0 V-158", t.deep, 11), line("M-35,-2 V-158 M33,-2 V-158", t.base, 7)] + [path(f"M-32,{b} Q0,{b - 10} 32,{b} V{b + 15} Q0,{b + 6} -32,{b + 15}Z", t.body) for b in (-152, -128)]
    return put(x, y, *(bow if round_ else slats), filter="url(#part)")


def tea_table(laid):
    """Five stools that never belonged together, five cups, five spoons that always did."""
    w, c = Tone("#b0683c" if laid else "#a08878"), Tone("#fff0d4")
    back = [chair_back(-84, -58, "#8a62a8"), chair_back(84, -58, "#3f9a90", True)] if laid else []
    legs = [path(f"M{a},-96 l{-b},88 h-14 l{b - 4},-88Z", w.side) for a, b in ((-82, 16), (96, -16))] + [path("M-11,-90 h22 l-3,92 h-16Z", w.side)]
    top = [oval(0, -112, 156, 50, w.deep), oval(0, -121, 156, 50, f"turn(30,{w.pale},{w.light} 40%,{w.base})")]
    if not laid:
        top += [line(f"M{-150 + abs(y) * .5:.0f},{-121 + y} H{150 - abs(y) * .5:.0f}", w.dark, 3, opacity=.6) for y in (-26, -9, 9, 26)] + [leaf(a, b, 1.4, a, k) for a, b, k in ((-60, -130, "#c97a4c"), (30, -108, "#b87850"), (74, -134, "#d99a54"), (-14, -142, "#b87850"))]
        return group(None, ground(0, 0, 130, 20, .5), group(None, *legs, *top, filter="url(#piece)"))
    hem = "M-156,-124 C-160,-100 -158,-84 -150,-70 " + "".join(f"Q{-150 + i * 30 + 15 + 0},{-46 + 14 * math.sin((i + .5) * math.pi / 10):.0f} {-120 + i * 30},{-70 + 24 * math.sin((i + 1) * math.pi / 10):.0f} " for i in range(10)) + "C158,-84 160,-100 156,-124Z"
    cloth = [path(hem, f"right({c.pale},{c.base} 40%,{c.dark})"), inside(hem, *[line(f"M{x},-90 Q{x * 1.04:.0f},-60 {x * 1.02:.0f},-30", c.dark, 5, opacity=.55) for x in (-126, -84, -38, 12, 62, 108, 140)], line("M-156,-100 C-130,-52 130,-52 156,-100", "#ee7a5c", 7, transform="translate(0,8)")),
             oval(0, -121, 156, 50, f"turn(30,#fffaf0,{c.light} 45%,{mix(c.base, c.dark, .35)})"), oval(0, -121, 134, 41, "none", stroke="#ee7a5c", stroke_width=3, opacity=.55)]
    pot = Tone("#2f9d95")
    teapot = [oval(4, 3, 40, 12, INK, opacity=.28), path("M26,-34 C44,-36 42,-56 58,-58 L62,-50 C52,-46 52,-20 28,-16Z", f"right({pot.base},{pot.dark})"), line("M-28,-46 C-58,-52 -54,-10 -27,-16", pot.dark, 8), path("M-34,-26 C-34,-58 34,-58 34,-26 C34,-4 20,0 0,0 C-20,0 -34,-4 -34,-26Z", f"ball({pot.pale},{pot.base} 50%,{pot.deep})"), oval(0, -49, 17, 5.5, pot.light), oval(0, -57, 5.5, 5.5, "ball(#ffe9a0,#d98a3c)")]
    sugar = [oval(2, 2, 21, 7, INK, opacity=.25), path("M-17,-18 H17 C17,-4 10,0 0,0 C-10,0 -17,-4 -17,-18Z", "right(#f8a8b8,#e0708c 50%,#a94a70)"), oval(0, -18, 17, 6, "#f9c0cc"), *[box(a, b, 10, 9, 2, "down(#fffdf5,#f0dcc4)") for a, b in ((-12, -26), (1, -27), (-6, -33))]]
    cups = [cup(-66, -141, "#b98ae0", .84, -1), cup(64, -142, "#5ab0a4", .84, 1), cup(-112, -112, "#f7b64a", 1, 1), cup(112, -112, "#ee6a5c", 1, -1), cup(4, -84, "#6f9ad0", 1.1, 1)]
    return group(None, ground(0, 0, 150, 24, .55), *back, group(None, *legs, *cloth, filter="url(#piece)"), group(None, *cups[:2], put(2, -122, *teapot, s=.9), put(-50, -100, *sugar, s=.9), *cups[2:], filter="url(#part)"), stool(-178, -2, "#ee7a5c"), stool(178, -2, "#f0b254"), stool(36, 36, "#b0683c", 1.05))


# ---------------------------------------------------------------- Rowan's wicket: stands in a gap of 170 in the hedge

WICKETS = {"old": dict(kind="twigs"), "a": dict(kind="white"), "b": dict(kind="arch"), "c": dict(kind="barrier")}


def wicket(kind):
    t, out, r = Tone("#fff3dc"), [], random.Random(5)
    if kind == "twigs":  # twelve years, one man, one cup
        for s in (-1, 1):
            for i in range(7):  # stems that somebody has pushed aside every day
                a, up, c = s * (104 - i * 9), 218 - i * 25, Tone(["#8a6048", "#a5785a", "#7a5a48"][i % 3])
                tip = a - s * (34 - i * 11), -up
                way = f"M{a},0 C{a - s * 34},{-up * .35:.0f} {a + s * (30 + i * 3)},{-up * .6:.0f} {tip[0]},{tip[1]}"
                out += [line(way, c.deep, 9 - i * .6), line(way, c.base, 5.5 - i * .5)]
                out += [grass(a + s * (10 - 16 * q) + r.uniform(-9, 9), -up * q, r.uniform(-110, 110), .42, .5, r.choice(["#8fae54", "#a3b45a", "#6f9450", "#c9a050"])) for q in (.45, .62, .78, .9, 1)]
            out.append(line(f"M{s * 66},-92 q{s * 20},12 {s * 44},-2", "#f0dcb0", 5))  # tied back, with a bow
        out.append(path("M-14,-1 l12,-9 4,6 11,-4 -6,9Z", "#c9a27c"))
    elif kind == "white":
        for s in (-1, 1): out += [box(s * 84 - 12, -150, 24, 152, 5, t.side), path(f"M{s * 84 - 17},-148 L{s * 84},-172 L{s * 84 + 17},-148Z", f"right({t.pale},{t.dark})")]
        high = lambda x: -128 + 34 * math.cos(x / 70 * 1.4)
        out += [box(-72, -38, 144, 13, 4, t.body), box(-72, -88, 144, 13, 4, t.body), line("M-66,-30 L66,-82", t.dark, 9)]
        out += [path(f"M{x - 11},-8 V{high(x):.0f} q11,-20 22,0 V-8Z", t.side, stroke=t.dark, stroke_width=1.5) for x in range(-58, 60, 29)] + [oval(60, -84, 7, 7, f"ball({GOLD.pale},{GOLD.deep})")]
    elif kind == "arch":  # nothing to open, nothing to shut
        t = Tone("#5aa093")
        d = "M-84,0 V-170 C-84,-262 84,-262 84,-170 V0"
        out += [line(d, t.deep, 22), line(d, t.base, 16), line("M-88,0 V-170 C-86,-264 78,-266 88,-172", t.pale, 4, opacity=.7), *[line(f"M{s * 96},{y} H{s * 72}", t.light, 6) for s in (-1, 1) for y in range(-160, -10, 30)]]
        for i in range(40):
            q = i / 39 * math.pi
            x, y = -math.cos(q) * 86, -172 - math.sin(q) * 68
            out.append(grass(x + r.uniform(-12, 12), y + r.uniform(-12, 12), r.uniform(0, 360), .4, .42, r.choice(GREENS)))
        out += [flower(-math.cos(q) * 88 + r.uniform(-8, 8), -172 - math.sin(q) * 70 + r.uniform(-8, 8), r.uniform(10, 14), r.choice(["#ff9ab0", "#fff0dc", "#ff7a6a"])) for q in [i / 13 * math.pi for i in range(14)]]
    else:  # the old ticket barrier: letter 40, meant as an insult
        for s in (-1, 1): out += [box(s * 78 - 15, -128, 30, 130, 5, "right(#6fb08c,#3d8a58 45%,#26543f)"), box(s * 78 - 19, -136, 38, 14, 5, f"right({GOLD.pale},{GOLD.base} 50%,{GOLD.deep})"), box(s * 78 - 10, -106, 20, 30, 4, "down(#fff6e0,#ecd2a8)"), line(f"M{s * 78 - 5},-98 h10 M{s * 78 - 5},-90 h10", "#a07464", 2.5)]
        out += [put(-64, -84, box(0, -9, 132, 18, 8, "down(#fffaf0,#ffe0b4)"), *[path(f"M{x},-9 h16 l-9,18 h-16Z", "down(#f0705c,#c9443f)") for x in range(18, 126, 32)], turn=-4), oval(-64, -84, 11, 11, f"ball({GOLD.pale},{GOLD.base} 50%,{GOLD.deep})")]
        out += [line("M-62,-222 V-130 M62,-222 V-130", "#3d8a58", 8), path("M-84,-262 H84 Q92,-262 92,-254 V-222 Q92,-214 84,-214 H-84 Q-92,-214 -92,-222 V-254 Q-92,-262 -84,-262Z", "down(#4a9a6c,#2f7050)"), box(-85, -255, 170, 34, 6, "none", stroke="#fff0cc", stroke_width=3), *[put(a, -238, path("M-22,-10 H22 V-4 a4,4 0 0 0 0,8 V10 H-22 V4 a4,4 0 0 0 0,-8Z", c), line("M8,-8 V8", "#8a5f44", 2, stroke_dasharray="3 4"), leaf(-7, 1, .5, 0, "#d2504a"), turn=k) for a, c, k in ((-30, "#fff3dc", -6), (30, "#ffd98a", 5))]]  # two tickets: see chapter 8
    return group(None, ground(0, 0, 92, 12, .4), group(None, *out, filter="url(#piece)"))


# ---------------------------------------------------------------- what lies about outside before the clearing quests

def heap(x, y, w=260, seed=3, high=78):
    """Leaves to the knee. Something underneath breathes."""
    r, out = random.Random(seed), [path(smooth([(-w / 2, 4), (-w * .32, -high * .62), (-w * .06, -high), (w * .22, -high * .74), (w / 2, 2), (0, 14)]), "down(#c96a40,#8f4438)")]
    for _ in range(int(w * .8)):
        a = r.uniform(-.52, .52) * w
        top = -high * max(0, 1 - (2.05 * a / w) ** 2) ** .8
        b = r.uniform(top, 10)
        out.append(leaf(a, b, r.uniform(1.0, 1.7), r.uniform(0, 360), mix(r.choice(["#d9603f", "#e8893c", "#e8ac48", "#c9566a", "#b87044"]), "#7a3a34", .3 * (b - top) / (high + 10)), stroke="#7a3430", stroke_width=.6))
    return put(x, y, ground(0, 6, w / 2, 14, .4), group(None, *out, filter="url(#part)"))


def branch(x, y, s=1.0):
    t, out = Tone("#8f6a58"), []
    for d, w in (("M-170,-6 C-90,-30 10,-8 170,-34", 24), ("M-60,-22 C-30,-60 -10,-70 30,-96", 13), ("M40,-18 C80,-50 110,-60 140,-92", 11), ("M-110,-16 C-130,-44 -128,-60 -146,-80", 9), ("M4,-78 L-10,-108", 7)): out += [line(d, t.deep, w), line(d, t.base, w * .68, transform="translate(-1,-2)"), line(d, t.pale, w * .16, transform=f"translate(-2,{-w * .24:.1f})", opacity=.6)]
    out += [oval(-172, -6, 8, 13, "ball(#f0d0a0,#c99a6c)"), oval(-172, -6, 4, 7, "none", stroke="#9a6a4c", stroke_width=2)]
    out += [leaf(a, b, 1.5, k, c) for a, b, k, c in ((34, -104, 20, "#c97a44"), (146, -98, 50, "#b8603f"), (-152, -88, -40, "#d99a4c"), (-14, -114, -10, "#c9603f"), (176, -38, 90, "#d9894a"), (96, -62, 10, "#b87044"))]
    return put(x, y, ground(0, 0, 160, 10, .45), group(None, *out, filter="url(#piece)"), s=s)


def broken_pot(x, y, s=1.0):
    p = Tone("#c98468")
    return put(x, y, ground(0, 0, 66, 11, .45), group(None, path("M-20,-6 C10,-30 50,-20 70,0Z", "down(#7a4a3c,#5a3030)"), put(-14, -36, path("M-34,-38 H34 L24,34 C14,40 -14,40 -24,34Z", f"right({p.light},{p.base} 45%,{p.dark})"), path("M-40,-42 H10 L16,-30 26,-42 H40 V-22 H-40Z", f"right({p.pale},{p.base} 50%,{p.dark})"), path("M26,-42 L14,-14 24,2 8,20 L30,26 L40,-42Z", "#5a3030"), turn=-74), path("M58,2 L70,-20 L90,-12 L84,4Z", f"ball({p.pale},{p.dark})"), path("M34,8 l12,-12 14,8 -8,8Z", f"ball({p.pale},{p.base})"), filter="url(#piece)"), s=s)


def nettles(x, y, w=200, seed=4, high=150):
    """A clump that leans outwards; toothed leaves in pairs, hanging lower the older they are."""
    r, k = random.Random(seed), max(4, int(w / 30))
    leaf_ = "M0,0 L8,-11 14,-9 21,-15 27,-10 36,-12 40,-5 56,5 42,9 35,7 28,14 20,10 12,13 6,7Z"
    out = [path(smooth([(-w * .46, 6), (-w * .4, -high * .3), (-w * .12, -high * .5), (w * .16, -high * .46), (w * .42, -high * .28), (w * .46, 6)]), "down(#55784a,#3f5f44)", opacity=.9)]
    for i in sorted(range(k), key=lambda i: (i * 7 + seed) % k):
        q = (i + .5) / k * 2 - 1
        up, a, tip = high * (1 - .34 * q * q) * r.uniform(.78, 1.02), q * w * .36, q * w * .5 + r.uniform(-8, 8)
        t, steps = Tone(r.choice(["#79a552", "#6a964e", "#8cb05c"])), max(5, round(up / 21))
        at = lambda b: (a + (tip - a) * b * b, -up * b)
        out.append(line(f"M{a:.0f},2 Q{a:.0f},{-up * .55:.0f} {tip:.0f},{-up:.0f}", mix(t.dark, t.deep, .5), 5))
        for j in range(1, steps + 1):
            b = j / steps
            u, v = at(b)
            size = (.62 + .42 * math.sin(math.pi * min(1, b * 1.05) ** .8)) if b < 1 else .5
            if .35 < b < .9: out += [line(f"M{u:.0f},{v:.0f} q{s_ * 10},2 {s_ * 13},{18 + j * 2}", "#d9dca0", 3.2, stroke_dasharray="1 5") for s_ in (-1, 1)]  # in bloom
            for side in (-1, 1):
                droop = 46 - 40 * b + r.uniform(-8, 8) if b < 1 else -48
                out.append(put(u, v, path(leaf_, f"down({t.light},{t.base} 50%,{t.dark})"), line("M4,1 Q24,-2 46,5", t.pale, 1.8, opacity=.75), s=size, sx=side * size, turn=side * droop, filter="url(#part)"))
    out += [grass((i / (w / 9) - .5) * w, 5, r.uniform(-34, 34), .3, r.uniform(.35, .7), r.choice(["#8a9a4c", "#6f8a48", "#a3a85a"])) for i in range(int(w / 9) + 1)]
    return put(x, y, ground(0, 0, w / 2, 12, .45), *out)


def barrow(x, y, s=1.0):
    """Without its wheel."""
    t, w = Tone("#8f9a8c"), Tone("#a5826c")
    tray = "M-112,-104 H74 L44,-40 C40,-32 -44,-30 -52,-38Z"
    return put(x, y, ground(10, 0, 112, 13, .5), group(None, group(None, line("M-128,-22 L-40,-46 L160,-66 M56,-44 L70,4 M34,-42 L44,-2", w.deep, 12), line("M-128,-24 L-40,-48 L160,-68", w.base, 7), line("M138,-66 L164,-68.5", "#c9605a", 14), line("M-128,-23 L-104,-24", "#6f5a5c", 13), oval(-126, -23, 5, 5, "#e6d2c0"),
               path(tray, f"turn(50,{t.light},{t.base} 50%,{t.dark})"), inside(tray, path("M-70,-30 C-50,-58 -30,-40 -10,-52 C6,-62 20,-40 60,-56 V-20 H-70Z", "#a4563c", opacity=.6), line("M-74,-96 L-34,-34 M40,-96 L18,-34", t.deep, 4, opacity=.5)), path("M-118,-108 Q-20,-122 80,-108 L74,-96 Q-20,-86 -112,-96Z", f"right({t.pale},{t.base})"), path("M-102,-103 Q-20,-113 66,-103 Q-20,-92 -102,-103Z", "#5a4038"), leaf(-30, -108, 1.4, 20, "#c97a4c"), leaf(14, -106, 1.2, -50, "#d99a54"), transform="rotate(-8)"), filter="url(#piece)"), s=s)
