"""More of the sitting room: table, garland, wall clock, the bare wall, and what is carried out first."""
from kit import *
from pieces import *


# ---------------------------------------------------------------- table

TABLES = {
    "old": dict(wood="#a08878", kind="round", old=True),
    "a": dict(wood="#9a5636", kind="round"),
    "b": dict(wood="#f0b65c", kind="folding"),
    "c": dict(wood="#c58a54", kind="cellar"),
    "d": dict(wood="#8a4f74", kind="round"),
    "e": dict(wood="#8fbf8a", kind="folding"),
    "f": dict(wood="#5fa8c0", kind="round"),
    "g": dict(wood="#7a3f2c", kind="cellar"),
}


def small_table(wood, kind, old=False):
    t, out, more = Tone(wood), [], []
    if kind == "round":
        legs = [(-92, 12), (104, -12)]
        out = [path(f"M{a},-78 l{-b},72 h-13 l{b - 4},-72Z", t.side) for a, b in legs[:1 if old else 2]] + [path("M-10,-74 h20 l-3,84 h-14Z", t.side)]
        if old:  # three legs and an atlas, open at the sea
            out.append(put(102, -4, box(-40, -15, 84, 15, 3, "right(#b98a78,#8a5f5c)"), box(-36, -11, 78, 7, 1, "#f0e0c4"), path("M-54,-22 Q-26,-36 0,-24 Q26,-36 56,-22 L58,-14 Q28,-24 0,-15 Q-28,-24 -56,-14Z", "down(#fff6e0,#d9c0a0)"), path("M-46,-24 Q-26,-33 -4,-24 L-4,-18 Q-28,-27 -48,-19Z M4,-24 Q26,-33 48,-24 L50,-19 Q28,-27 4,-18Z", "#6fb4c0"),
                           path("M-30,-27 q8,-3 12,1 q-6,4 -12,-1Z M22,-29 q8,0 12,4 q-8,2 -12,-4Z", "#a8c070"), box(-8, -60, 15, 35, 3, t.side)))
        out += [oval(0, -84, 148, 42, t.deep), oval(0, -94, 148, 42, f"turn(30,{t.pale},{t.light} 40%,{t.base})")]
        if old: out += [line("M-96,-104 L-30,-92 L-44,-80 L10,-66", t.deep, 3, opacity=.8), path("M-142,-86 l16,2 6,12 -10,4Z", "#5f4650"), oval(30, -112, 34, 8, t.dark, opacity=.45)]
        else:  # the rings of a thousand cups
            out += [oval(0, -94, 130, 35, "none", stroke=t.base, stroke_width=3, opacity=.6)] + [oval(a, b, 19, 6.5, "none", stroke=t.deep, stroke_width=2.4, opacity=.38) for a, b in ((-92, -92), (-74, -100), (-18, -74), (92, -98), (78, -90), (8, -118), (-40, -116))]
    elif kind == "folding":  # gone in four seconds
        for a, b in ((-104, 92), (104, -92)): out += [line(f"M{a},-84 L{b},-2", t.deep, 13), line(f"M{a - 2},-84 L{b - 2},-3", t.light, 6)]
        out += [line("M-62,-30 H62", t.dark, 8), oval(0, -43, 8, 8, f"ball({GOLD.pale},{GOLD.deep})"), path("M-124,-124 H124 L146,-82 H-146Z", f"turn(25,{t.pale},{t.light} 50%,{t.base})"), path("M-110,-118 H110 L124,-90 H-124Z", "turn(25,#8fd0c4,#4fa89c)"), *[line(f"M{a},-118 L{a * 1.13:.0f},-90", "#fff3dc", 5, opacity=.75) for a in (-80, -40, 0, 40, 80)], box(-148, -84, 296, 13, 5, f"down({t.base},{t.deep})")]
    else:  # a cellar door on legs; it still has its handle
        out += [path(f"M{a - 12},-76 h24 l{b},74 h-18Z", f"right({t.base},{t.deep})") for a, b in ((-116, -4), (116, 4))] + [box(-110, -40, 220, 9, 3, t.deep)]
        out += [path("M-130,-128 H130 L150,-84 H-150Z", f"turn(20,{t.pale},{t.light} 45%,{t.base})"), *[line(f"M{a},-127 L{a * 1.15:.0f},-85", t.deep, 3.5, opacity=.7) for a in (-78, -26, 26, 78)], box(-152, -86, 304, 17, 4, f"down({t.base},{t.deep})"), *[line(f"M{a},-85 v15", t.deep, 3, opacity=.6) for a in (-90, -30, 30, 90)],
                *[path(f"M{s * 140},{-96} L{s * 66},{-99} q{-s * 12},4 0,7 L{s * 143},{-89}Z M{s * 131},{-119} L{s * 66},{-119} q{-s * 12},3 0,6 L{s * 134},{-112}Z", "#4a3444") for s in (-1,)], oval(104, -104, 19, 9, "none", stroke="#4a3444", stroke_width=5.5), oval(104, -113, 6, 4, "#6a4a5c")]
    return group(None, ground(0, 2, 128, 22, .45), group(None, *out, *more, filter="url(#piece)"))


# ---------------------------------------------------------------- garland: from hook to hook

GARLANDS = {
    "old": dict(kind="knot"),
    "a": dict(kind="leaves"),
    "b": dict(kind="bulbs"),
    "c": dict(kind="names"),
}


def bulb(x, y, r, lit=True, colour="#ffd45a"):
    return (oval(x, y, r * 4, r * 4, "round(#ffe58ac0,#ffd06a00)") if lit else "") + oval(x, y, r, r * 1.25, f"ball(#fffdf0,{colour})" if lit else "ball(#d8cabc,#96847c)")


def garland(x0, x1, y, kind="leaves", step=230, sag=46, knot=1):
    """knot: between which hooks the old one has drawn itself together."""
    r, out, x = random.Random(6), [], x0
    cord = lambda a, b, s: line(f"M{a:.0f},{y} Q{(a + b) / 2:.0f},{y + s * 2} {b:.0f},{y}", "#7a4a3a", 3)
    hook = lambda a: oval(a, y, 6, 6, "ball(#ffe6a8,#b9743a)")
    if kind == "knot":  # two bulbs, and a knot that has won
        a, tangle = x0 + step * (knot + .5), random.Random(8)
        loops = smooth([(a + math.cos(i * 2.3) * tangle.uniform(12, 44), y + 80 + math.sin(i * 2.3) * tangle.uniform(10, 34)) for i in range(17)], False)
        out += [line(f"M{a - step / 2:.0f},{y} Q{a - 60:.0f},{y + 50} {a - 24:.0f},{y + 66} M{a + 24:.0f},{y + 60} Q{a + 70:.0f},{y + 44} {a + step / 2:.0f},{y} M{a + 20:.0f},{y + 104} q14,12 6,26", "#7f6558", 3.5), line(loops, "#5f4640", 5), line(loops, "#9a7c6a", 2.6)]
        out += [box(a + 21, y + 128, 11, 12, 3, "#7a5a50"), bulb(a + 26, y + 149, 9, False), box(a - 34, y + 100, 11, 10, 3, "#7a5a50"), bulb(a - 29, y + 119, 9, False), leaf(a + 34, y + 72, 1.3, 40, "#a8705c"), leaf(a - 36, y + 70, 1.1, -60, "#b08a64")]
        return group("garland", *out, *[hook(x0 + i * step) for i in range(int((x1 - x0) / step) + 2)])
    while x < x1:
        at = lambda u: (x + u * step, y + sag * 4 * u * (1 - u))
        out.append(cord(x, x + step, sag))
        if kind == "leaves":
            for i in range(1, 8):
                a, b = at(i / 8)
                out.append(leaf(a, b + 12, 1.55, 180 + r.uniform(-24, 24), r.choice(["#ee5f45", "#f28a38", "#f7bb45", "#d9506a"]), stroke="#7a2f38", stroke_width=1) if i % 2 else bulb(a, b + 13, 7))
        elif kind == "bulbs":  # at equal distances
            for i in range(1, 6):
                a, b = at(i / 6)
                out += [box(a - 6, b + 1, 12, 14, 3, "right(#4a9a94,#2a5f68)"), bulb(a, b + 27, 12, colour=["#ffc94a", "#ffb07a"][i % 2])]
        else:  # paper leaves with names on them
            for i in range(1, 5):
                a, b = at(i / 5)
                c = ["#ffd07a", "#f59a80", "#fff0cc", "#8fcdb4"][i % 4]
                out += [line(f"M{a:.0f},{b:.0f} v12", "#7a4a3a", 2), put(a, b + 36, leaf(0, 0, 2.15, 180, c, stroke="#8a4a3c", stroke_width=.7), line("M-11,-3 q4,-5 7,0 t7,0 t7,-1", "#7b3b2e", 2.4), turn=r.uniform(-12, 12))]
        out.append(hook(x))
        x += step
    return group("garland", *out, hook(x))


# ---------------------------------------------------------------- wall clock: hangs from its nail

CLOCKS = {"old": dict(wood="#9a7f72", old=True, letter=True), "a": dict(wood="#9a5636", letter=True), "empty": dict(wood="#9a5636"), "train": dict(wood="#9a5636", hands=(290, 240))}  # empty: after chapter 2; train: at 9:40


def pendulum(brass=GOLD):
    """It swings about (0, 0)."""
    return line("M0,10 V100", brass.base, 4.5) + oval(0, 108, 16, 16, f"ball({brass.pale},{brass.base} 50%,{brass.deep})") + oval(-4, 103, 5, 4, "#fff8dc", opacity=.7)


def wall_clock(wood, old=False, letter=False, hands=(93, 18)):
    """Hangs from its nail, (0, 0). A keyhole in its face, and for a while a letter behind the pendulum. It stands at one second to three; the
    pendulum of one that runs is a picture of its own."""
    t, out = Tone(wood), []
    brass = Tone("#a8988a") if old else GOLD
    out += [path("M-34,-4 Q0,-40 34,-4Z", f"turn(30,{t.light},{t.base} 50%,{t.deep})"), oval(0, -20, 6, 6, f"ball({brass.pale},{brass.deep})")]
    out += [path("M-40,92 H40 V246 Q40,258 28,262 L0,282 L-28,262 Q-40,258 -40,246Z", f"right({t.light},{t.base} 40%,{t.deep})"), box(-28, 116, 56, 124, 7, "down(#3f2430,#6a4038)")]
    if letter: out.append(put(9, 204, box(-14, -26, 30, 44, 2, "down(#fff6e0,#e6cda4)"), line("M-14,-25 L1,-12 L16,-25", "#b98a6a", 2.4), turn=9))
    if old: out.append(put(0, 100, pendulum(brass)))
    out.append(path("M-28,240 V150 L8,116 H22 L-28,186Z", "#fff", opacity=.16))
    out += [oval(0, 50, 58, 58, f"turn(50,{t.pale},{t.base} 45%,{t.deep})"), oval(0, 50, 48, 48, f"ball({brass.pale},{brass.base} 50%,{brass.deep})"), oval(0, 50, 43, 43, "ball(#fffaf0,#ffeed0 60%,#e9cda4)" if not old else "ball(#e4d6c4,#cdbba8 60%,#a8948a)")]
    ink = "#5a2f38"
    for i in range(12):
        a = i * math.pi / 6
        out.append(line(f"M{math.sin(a) * 35:.1f},{50 - math.cos(a) * 35:.1f} L{math.sin(a) * (29 if i % 3 else 26):.1f},{50 - math.cos(a) * (29 if i % 3 else 26):.1f}", ink, 3 if i % 3 else 5))
    out += [box(-5, 61, 10, 10, 1.5, "#3a1626")]  # small and square: not for a door
    hand = lambda deg, far, wide: line(f"M0,50 L{math.sin(math.radians(deg)) * far:.1f},{50 - math.cos(math.radians(deg)) * far:.1f}", ink, wide)
    hour, minute = (89, 359) if old else hands
    out += [hand(hour, 20, 6), hand(minute, 31, 4), oval(0, 50, 5, 5, f"ball({brass.pale},{brass.deep})")]
    if old: out += [line("M-40,30 L-18,44 L-30,66 L-12,84", "#fff8ec", 2.2, opacity=.8), line("M38,98 C30,130 20,140 -2,146 M38,98 C34,118 20,126 6,124 M30,120 L8,104", "#f0e6e0", 1.8, opacity=.75)]
    return put(0, 42, line("M0,-22 V-40", "#7a4a3a", 3), oval(0, -42, 5, 5, "#d99a3a"), group(None, *out, filter="url(#piece)", transform="rotate(5 0 -40)" if old else None))


# ---------------------------------------------------------------- the wall below the old paper: one night, in pencil

def plaster():
    """A tile of 180, in place of a wallpaper."""
    r = random.Random(5)
    bits = [box(0, 0, 181, 181, 0, "#ead5b8")] + [oval(r.uniform(44, 136), r.uniform(40, 140), r.uniform(20, 38), r.uniform(12, 26), r.choice(["#e3cbac", "#f0dec4"]), opacity=.55, filter="url(#b4)") for _ in range(7)]
    return "".join(bits)


def remains(x, y, w, h, seed=1):
    """A strip of the old paper that did not want to go."""
    r = random.Random(seed)
    edge = [(x + w - i * w / 6, y + h * r.uniform(.45, 1)) for i in range(7)]
    d = f"M{x},{y} H{x + w} L" + "L".join(f"{a:.0f},{b:.0f}" for a, b in edge) + "Z"
    return put(3, 4, path(d, INK, opacity=.22, filter="url(#b2)")) + path(d, "#cbb59a", stroke="#f3e4cc", stroke_width=3, stroke_linejoin="round") + inside(d, box(x + w * .3, y, w * .34, h, 0, "#bfa68c"), leaf(x + w * .47, y + h * .3, 1.15, 15, "#a98f7c"))


def writing(x, y, long, r):
    """A line that nobody must read: words of loops and strokes."""
    d, u = f"M{x},{y}", x
    while u < x + long:
        for _ in range(r.randint(3, 7)):
            d, u = d + r.choice(["q2,-9 5,-8 t1,8", "q5,-10 6,-1 t1,1", "q4,-20 6,-17 t-1,17", "q6,-8 5,-1 t2,0", "q3,-9 5,-7 q1,16 -4,16 t6,-10"]), u + 7
        u += 11
        d += f"M{u},{y + r.randint(-2, 2)}"
    return line(d, "#85707a", 2.2, opacity=.85)


def pencil(x, y, s=1.0):
    """One night, by the hour. What it says is told in a bubble: no picture contains words."""
    r, out = random.Random(2), []
    for i, (hour, a) in enumerate((("23:40", 0), ("0:15", 4), ("1:10", 2), ("1:25", 8), ("2:30", 3), ("3:00", 6))):
        out.append(number(hour, a - 112, i * 37 - 7, 17, "#85707a", 3))
        out.append(writing(a - 78, i * 37, (150, 186, 120, 70, 170, 96)[i], r))
    return put(x, y, *out, s=s, turn=-2, name="pencil")


def torn_paper():
    """(0, 0) is where a picture hung."""
    r = random.Random(9)
    edge = [(math.cos(a) * r.uniform(110, 128), 6 + math.sin(a) * r.uniform(60, 74)) for a in [i * math.tau / 34 for i in range(34)]]
    d = "M" + "L".join(f"{x:.0f},{y:.0f}" for x, y in edge) + "Z"
    return path(d, "#ead5b8", stroke="#fbf0dc", stroke_width=7, stroke_linejoin="round") + inside(d, oval(-20, 30, 70, 30, "#e0c8a8", opacity=.6, filter="url(#b8)"), path(d, stroke=INK, stroke_width=10, opacity=.16, filter="url(#b4)")) + writing(-66, 12, 128, r)


# ---------------------------------------------------------------- what is carried out first: dust sheets, eleven boxes, a curtain rod

def carton(x, y, w, h, colour="#d2a070", open_=False, turn=0):
    t = Tone(colour)
    top = [path(f"M{-w / 2},{-h} L{-w / 2 + 9},{-h - 15} H{w / 2 - 5} L{w / 2},{-h}Z", f"right({t.pale},{t.light})"), line(f"M0,{-h - 14} V{-h}", t.dark, 3, opacity=.6)]
    if open_: top = [path(f"M{-w / 2},{-h} L{-w / 2 + 9},{-h - 15} H{w / 2 - 5} L{w / 2},{-h}Z", "#6f4a44"), path(f"M{-w / 2},{-h} l-20,-18 10,-12 20,15Z", t.light), path(f"M{w / 2},{-h} l22,-14 -8,-14 -18,12Z", t.base)]
    return put(x, y, *top, box(-w / 2, -h, w, h, 3, f"right({t.light},{t.base} 50%,{t.dark})"), box(-9, -h, 18, h * .42, 1, "#efd9a8", opacity=.85), box(-w / 2 + 10, -h * .36, w * .3, h * .2, 2, "#fff3dc", opacity=.8), turn=turn)


PILE = [(-78, -2, 104, 76), (34, -2, 112, 70, "#c9966a"), (128, 0, 74, 56, "#d9aa7c"), (-84, -93, 92, 62, "#d9aa7c", False, -2), (14, -88, 84, 58), (90, -74, 62, 44, "#c08a60", False, 3), (-70, -170, 70, 44, "#c9966a", True, 2), (16, -160, 56, 36, "#d9aa7c")]  # eight boxes, the lowest first


def cartons(x, y, s=1.0): return put(x, y, ground(0, 0, 160, 16, .5), group(None, *[carton(*box_) for box_ in PILE], filter="url(#piece)"), s=s)


def dust_sheet(x, y, w=250, high=210, s=1.0, seed=1):
    """Something that will be an armchair again."""
    c, r = Tone("#efe0ca"), random.Random(seed)
    d = f"M{-w / 2 - 12},2 C{-w / 2 - 4},-40 {-w / 2},-90 {-w / 2 + 4},-112 C{-w / 2 + 8},-138 {-w * .36},-136 {-w * .33},-150 C{-w * .32},{-high - 6} {-w * .2},{-high} 0,{-high - 4} C{w * .2},{-high} {w * .32},{-high - 4} {w * .33},-150 C{w * .36},-136 {w / 2 - 8},-138 {w / 2 - 4},-112 C{w / 2},-90 {w / 2 + 4},-40 {w / 2 + 14},0 Q{w * .42},10 {w * .34},0 T{w * .16},4 T{-w * .04},2 T{-w * .22},4 T{-w * .38},2 T{-w / 2 - 12},2Z"
    folds = [(-.33, -148, -.42), (.33, -148, .42), (-.18, -high + 30, -.26), (.12, -high + 40, .2), (-.02, -118, -.08), (.24, -110, .3)]
    return put(x, y, ground(0, 2, w / 2, 18, .5), group(None, path(d, f"turn(50,{c.pale},{c.base} 45%,{c.dark})"), inside(d, oval(0, -104, w * .32, 26, "#fffaf0", opacity=.7, filter="url(#b8)"), *[path(f"M{a * w:.0f},{b} C{a * w + 8:.0f},{b * .7:.0f} {e * w + 2:.0f},{b * .3:.0f} {e * w + 15:.0f},8 H{e * w - 13:.0f} C{e * w - 10:.0f},{b * .3:.0f} {a * w - 2:.0f},{b * .6:.0f} {a * w:.0f},{b}Z", f"right({c.deep}90,{c.dark}60 45%,{c.pale}00)") for a, b, e in folds]), filter="url(#piece)"), s=s)


def bucket(x, y, s=1.0):
    """Dented. Not the bucket."""
    t = Tone("#a9b4b4")
    return put(x, y, ground(0, 0, 40, 9, .5), group(None, path("M-42,-68 H42 L36,-40 L26,-34 L33,-22 L30,-2 C20,4 -20,4 -30,-2Z", f"right({t.pale},{t.base} 40%,{t.deep})"), oval(0, -68, 42, 11, f"right({t.light},{t.dark})"), oval(0, -67, 35, 8, "#5f5060"), line("M-36,-46 Q0,-34 35,-44", t.dark, 3.5, opacity=.7), path("M26,-34 L33,-22 L24,-24Z", t.deep), line("M-41,-66 C-40,-24 34,-22 41,-66", "#6a5a68", 4), box(-12, -41, 24, 9, 4, "#b0744a"), filter="url(#part)"), s=s)


def fallen_rod(x, y, s=1.0):
    r = Tone("#9a7a68")
    return put(x, y, box(-200, 0, 420, 10, 5, INK, opacity=.4, filter="url(#b4)", transform="rotate(-5)"), group(None, box(-210, -9, 420, 14, 7, f"down({r.pale},{r.base} 45%,{r.deep})"), oval(-214, -2, 14, 14, f"ball({r.pale},{r.deep})"), oval(214, -2, 14, 14, f"ball({r.pale},{r.deep})"), *[oval(a, -2, 8, 13, "none", stroke=r.deep, stroke_width=4.5) for a in (-150, -128, 60, 150)], filter="url(#part)", transform="rotate(-5)"), s=s)


# ---------------------------------------------------------------- what comes and goes

def ring_in_dust():
    """Of a cup that stood there."""
    return path("M-58,0 a58,11 0 1 0 116,0 a58,11 0 1 0 -116,0Z M-22,0 a22,7.5 0 1 0 44,0 a22,7.5 0 1 0 -44,0Z", "#fff0d8", opacity=.62, fill_rule="evenodd")


def suitcase_lid(x, y):
    t = Tone("#3f7f8f")
    return put(x, y, group(None, path("M-104,-58 L-92,-168 Q-90,-180 -78,-180 H78 Q90,-180 92,-168 L104,-58Z", t.side), path("M-86,-66 L-77,-156 Q-76,-164 -68,-164 H68 Q76,-164 77,-156 L86,-66Z", "down(#f6d9c0,#e0b090)"), line("M-80,-112 H80", "#c98a6a", 5), filter="url(#piece)"))


def suitcase_front(x, y):
    t = Tone("#3f7f8f")
    return put(x, y, group(None, path("M-110,-58 H110 L106,-8 Q105,2 94,2 H-94 Q-105,2 -106,-8Z", t.side), box(-112, -64, 224, 13, 6, f"right({t.pale},{t.base} 45%,{t.dark})"), path("M-26,-40 q0,-14 12,-14 h28 q12,0 12,14", stroke="#8a4a30", stroke_width=8), *[box(a, -52, 18, 22, 4, f"down({GOLD.pale},{GOLD.deep})") for a in (-78, 60)],
                           *[path(f"M{a},-8 v-46 h12 v46Z", t.dark, opacity=.5) for a in (-98, 86)], filter="url(#piece)"))
