"""What players choose. Every piece stands on (0, 0), the middle of its front edge on the floor, or hangs from its middle.

A variant is a row of values: a few base colours and the names of parts. 'old' is the worn-out state of the same drawing.
"""
import math, random
from kit import *

GOLD, WOOD, OAK, WHITE = Tone("#e6a63c"), Tone("#a9623a"), Tone("#c98548"), Tone("#f3dfc0")


def clip(name, d, *parts):
    return f'<clipPath id="{name}"><path d="{d}"/></clipPath>' + group(None, *parts, clip_path=f"url(#{name})")


_count = 0


def fresh():
    global _count
    _count += 1
    return f"c{_count}"


def inside(d, *parts):
    return clip(fresh(), d, *parts)


def leaf(x, y, size, turn, fill, **a):
    """A small maple leaf, as a symbol."""
    return f'<use href="#leaf" transform="translate({x:.0f},{y:.0f}) rotate({turn:.0f}) scale({size:.2f})" fill="{fill}"{attrs(a)}/>'


def flower(x, y, r, colour, heart="#ffd45a"):
    t = Tone(colour)
    name = shared("flower-" + colour[1:], lambda: "".join(oval(0, -6, 4.3, 5.6, t.light if i < 2 or i == 4 else t.base, transform=f"rotate({i * 72})") for i in range(5)) + oval(0, 0, 3.5, 3.5, f"ball(#fff0a0,{heart})"))
    return f'<use href="#{name}" transform="translate({x:.0f},{y:.0f}) scale({r / 10:.2f})"/>'


# ---------------------------------------------------------------- sofa

SOFAS = {
    "old": dict(cloth="#b39a86", back="camel", arm="roll", legs="turned", old=True),
    "a": dict(cloth="#f0685a", back="camel", arm="roll", legs="turned", pillows=["#f9b040", "#3fa39a"], throw="#ffe9c0"),
    "b": dict(cloth="#2f9d95", back="arch", arm="puff", legs="block", pillows=["#fff0d0", "#f8b44e"], buttons=True),
    "c": dict(cloth="#fbe6c4", back="straight", arm="roll", legs="skirt", pillows=["#7d5aa6", "#e8607a"], pattern="#e8828a"),
    "d": dict(cloth="#5a6cc0", back="arch", arm="roll", legs="turned", pillows=["#ffce7a", "#f0787a"], throw="#ffe2c8", buttons=True),
    "e": dict(cloth="#ffd9c4", back="camel", arm="puff", legs="skirt", pillows=["#d9486a", "#fff0d0"], pattern="#d9486a"),
    "f": dict(cloth="#a9cf94", back="arch", arm="roll", legs="turned", pillows=["#f7b0c0", "#fff3dc"], throw="#fff0e4", buttons=True),
    "g": dict(cloth="#58b4d0", back="straight", arm="puff", legs="block", pillows=["#ffd45a", "#fff3dc"], pattern="#e4f6fb"),
    "h": dict(cloth="#c46a34", back="camel", arm="roll", legs="turned", pillows=["#7c4a8c", "#ffd890"], throw="#ffe2b0"),
}
BACKS = {
    "camel": "M-244,-80 V-226 C-244,-282 -196,-276 -150,-276 C-86,-276 -66,-312 0,-312 C66,-312 86,-276 150,-276 C196,-276 244,-282 244,-226 V-80Z",
    "arch": "M-246,-80 V-200 C-246,-288 -130,-316 0,-316 C130,-316 246,-288 246,-200 V-80Z",
    "straight": "M-246,-80 V-262 C-246,-288 -232,-298 -206,-298 H206 C232,-298 246,-288 246,-262 V-80Z",
}


def pillow(x, y, size, turn, colour, motif=None):
    t, s = Tone(colour), size / 2
    d = f"M{-s},{-s} Q0,{-s * .8} {s},{-s} Q{s * .84},0 {s},{s} Q0,{s * .88} {-s},{s} Q{-s * .84},0 {-s},{-s}Z"
    inner = leaf(0, 2, size / 34, 12, motif, opacity=.9) if motif else ""
    return put(x, y, path(d, f"ball({t.pale},{t.base} 55%,{t.dark})", stroke=t.base, stroke_width=5, stroke_linejoin="round"), inner, turn=turn, filter="url(#part)")


def patch(x, y, w, h, turn, colour):
    return put(x, y, box(-w / 2, -h / 2, w, h, 5, colour), box(-w / 2 + 4, -h / 2 + 4, w - 8, h - 8, 3, "none", stroke="#fff3dc", stroke_width=2, stroke_dasharray="6 5", opacity=.8), turn=turn)


def sofa(cloth, back, arm, legs, pillows=(), throw=None, buttons=False, pattern=None, old=False):
    t, out = Tone(cloth), []
    if legs != "skirt":
        for x in (-236, 236) if legs == "turned" else (-228, -80, 80, 228):
            if old and x > 0: continue
            out.append(path(f"M{x - 13},-34 H{x + 13} C{x + 15},-20 {x + 7},-14 {x + 8},0 H{x - 8} C{x - 7},-14 {x - 15},-20 {x - 13},-34Z" if legs == "turned"
                            else f"M{x - 14},-34 H{x + 14} L{x + 9},0 H{x - 9}Z", WOOD.side))
    if old: out += [box(208, -15, 62, 14, 3, "right(#c66a5a,#8d3f48)"), box(214, -29, 54, 14, 3, "right(#6f95a0,#4a5f78)")]
    sprigs = ""
    if pattern:  # flowers printed on the cloth
        bits = [flower(x, y, 11, c) + leaf(x + 15, y + 9, .55, 60, "#8fb07a") for x, y, c in ((14, 16, pattern), (44, 50, "#f0a860"), (74, 16, "#f0a860"), (104, 50, pattern))]
        out.append(f'<pattern id="cloth" width="120" height="68" patternUnits="userSpaceOnUse">{"".join(bits)}</pattern>')
        sprigs = box(-310, -330, 620, 340, 0, "url(#cloth)")
    out.append(path(BACKS[back], f"down({t.light},{t.base} 40%,{t.deep})"))
    if pattern: out.append(inside(BACKS[back], sprigs))
    # Two back cushions leaning on the frame, or a buttoned back.
    if buttons:
        for i in range(-3, 4):
            for y, shift in ((-254, 0), (-206, 31), (-158, 0)):
                x = i * 62 + shift
                if abs(x) > 205 or (y == -254 and abs(x) > 130): continue
                out.append(line(f"M{x - 24},{y + 20} Q{x - 6},{y + 4} {x},{y} Q{x + 6},{y + 4} {x + 24},{y + 20}", t.dark, 3, opacity=.7))
                out.append(oval(x, y, 6, 5.5, f"ball({t.pale},{t.dark})"))
    else:
        for s in (-1, 1):
            d = smooth([(s * 5, -246), (s * 60, -258), (s * 158, -254), (s * 206, -240), (s * 208, -180), (s * 204, -128), (s * 100, -120), (s * 6, -126), (s * 1, -185)])
            out.append(group(None, path(d, f"ball({t.pale},{t.light} 35%,{t.base} 75%,{t.dark})"), inside(d, sprigs) if pattern else "", filter="url(#part)"))
    # Shadow of the back on the seat, then seat cushions: top face light, front face in the base colour.
    out.append(box(-214, -150, 428, 40, 18, t.deep, opacity=.75))
    for s in (-1, 1):
        sag = 8 if old else 0
        d = smooth([(s * 4, -138 + sag), (s * 100, -146 + sag * 2), (s * 204, -140), (s * 218, -112), (s * 212, -80), (s * 104, -73), (s * 5, -77), (s * -1, -108)])
        out.append(group(None, path(d, f"down({t.pale},{t.light} 38%,{t.base} 52%,{t.dark})"), inside(d, sprigs) if pattern else "",
                         line(f"M{s * 10},-106 Q{s * 104},-101 {s * 208},-109", t.pale, 3, opacity=.75), filter="url(#part)"))
    front = "M-226,-82 H226 V-30 C120,-24 -120,-24 -226,-30Z"
    if legs == "skirt":
        front = "M-240,-82 H240 V-4 " + "".join(f"Q{x - 15},4 {x - 30},-4 " for x in range(240, -240, -30)) + "Z"
    out.append(path(front, f"down({t.deep},{t.base} 25%,{t.dark})"))
    if pattern: out.append(inside(front, sprigs))
    if legs == "skirt":
        out += [line(f"M{x},-60 Q{x + 3},-30 {x},-4", t.dark, 4, opacity=.45) for x in range(-210, 230, 30)]
        out.append(line("M-226,-62 H226", t.pale, 4))
    # Arms in front of everything.
    for s in (-1, 1):
        foot = 2 if legs == "skirt" else -26
        if arm == "roll":
            d = f"M{s * 204},{foot} V-132 C{s * 190},-150 {s * 186},-210 {s * 238},-214 C{s * 292},-214 {s * 296},-156 {s * 272},-134 V{foot}Z"
            roll = oval(s * 240, -173, 27, 27, f"ball({t.pale},{t.light} 45%,{t.dark})") + line(f"M{s * 240 - 13},-168 a13,13 0 1 1 13,13", t.dark, 3.5, opacity=.55) + \
                line(f"M{s * 238},-128 V{foot - 14}", t.dark, 4, opacity=.4)
        else:
            d = f"M{s * 200},{foot} C{s * 192},-80 {s * 186},-196 {s * 240},-198 C{s * 296},-196 {s * 292},-80 {s * 280},{foot}Z"
            roll = line(f"M{s * 240 - 24},-150 Q{s * 240 - 18},-180 {s * 240 + 4},-182", t.pale, 7, opacity=.8)
        out.append(group(None, path(d, f"turn(62,{t.light},{t.base} 45%,{t.dark})"), inside(d, sprigs) if pattern else "", roll, filter="url(#part)"))
    if throw:
        w = Tone(throw)
        d = "M188,-206 C214,-228 268,-226 290,-204 C298,-160 290,-110 292,-64 L196,-60 C200,-110 184,-160 188,-206Z"
        out.append(group(None, path(d, f"turn(60,{w.pale},{w.base} 50%,{w.dark})"), inside(d, *[line(f"M180,{y} Q240,{y + 8} 300,{y - 2}", c, 9, opacity=.85) for y, c in ((-176, "#3fa39a"), (-158, "#f6b04c"), (-92, "#3fa39a"), (-74, "#f6b04c"))]),
                         *[line(f"M{x},-62 v{13 + x % 3}", w.base, 5) for x in range(200, 292, 11)], filter="url(#part)"))
    for i, c in enumerate(pillows):
        s = -1 if i == 0 else 1
        out.append(pillow(s * 146, -166, 88, s * 9, c, "#fff3dc" if i == 0 else None))
        if i == 1 and throw: out.append(pillow(s * 84, -152, 66, -12, "#ffe6b4", "#e8785a"))
    if old:
        out += [patch(-128, -190, 58, 46, -8, "#8fa08a"), patch(70, -54, 48, 34, 6, "#c98a72"), patch(-246, -96, 40, 44, 7, "#a58a9a"),
                path("M86,-252 l16,10 14,-8 10,16 16,2 -8,16 6,14 -20,2 -12,14 -16,-10 -16,2 2,-18 -12,-12 16,-10Z", "#fff1d8", stroke=t.deep, stroke_width=3, stroke_linejoin="round"),
                line("M104,-138 c-16,-6 16,-12 0,-18 c-16,-6 16,-12 0,-18 c-12,-6 14,-12 2,-18", "#7d7480", 5), line("M104,-138 c-16,-6 16,-12 0,-18 c-16,-6 16,-12 0,-18 c-12,-6 14,-12 2,-18", "#cfc6cf", 2),
                line("M-60,-106 l14,12 -6,12 14,10", t.deep, 4), line("M-206,-216 l-12,14 8,10", t.deep, 3)]
    return group(None, *out, filter="url(#piece)")


# ---------------------------------------------------------------- carpet: drawn from above, then laid on the floor

CARPETS = {
    "old": dict(base="#a98f84", rim="#8a7476", mark="#c4ac9a", shape="oblong", old=True),
    "a": dict(base="#7c4a8c", rim="#ffe2b0", mark="#f7a04a", shape="round"),
    "b": dict(base="#d9574f", rim="#ffe6bd", mark="#ffd08a", shape="oblong"),
    "c": dict(base="#6fae92", rim="#fff0d2", mark="#fff0d2", shape="scallop"),
    "d": dict(base="#3f5690", rim="#ffd890", mark="#ffc860", shape="round"),
    "e": dict(base="#b4d694", rim="#fff3dc", mark="#f08aa0", shape="scallop"),
    "f": dict(base="#4ba4c2", rim="#fff3dc", mark="#ffd45a", shape="round"),
    "g": dict(base="#b0502c", rim="#ffd890", mark="#ffb04a", shape="oblong"),
}
TILT = .42  # how high a length that runs away from us is drawn


def lay(points):
    return "M" + "L".join(f"{x * (1 + y * .00042):.1f},{y * TILT:.1f}" for x, y in points) + "Z"


def oblong(w, h, r):
    p = []
    for cx, cy, a in ((w - r, h - r, 0), (r - w, h - r, 90), (r - w, r - h, 180), (w - r, r - h, 270)):
        p += [(cx + r * math.cos(math.radians(a + i * 15)), cy + r * math.sin(math.radians(a + i * 15))) for i in range(7)]
    return p


def ring(r, waves=0, deep=0, ry=.82):
    return [(math.cos(a) * (r + deep * abs(math.sin(a * waves / 2))), math.sin(a) * (r + deep * abs(math.sin(a * waves / 2))) * ry) for a in [i * math.tau / k for k in [176 if waves else 84] for i in range(k)]]


def flat_leaf(x, y, size, turn, fill, **a):
    return f'<g transform="translate({x * (1 + y * .00042):.1f},{y * TILT:.1f}) scale(1,{TILT})"{attrs(a)}>' + leaf(0, 0, size, turn, fill) + "</g>"


def carpet(base, rim, mark, shape, old=False):
    t, r, out = Tone(base), Tone(rim), []
    w, h = 420, 300
    paint = f"turn(20,{t.light},{t.base} 45%,{t.dark})"
    if shape == "oblong":
        fringe = ""
        for s in (-1, 1):
            for y in range(-280, 285, 13):
                if not (old and y % 4 == 0): fringe += f"M{s * w * (1 + y * .00042) - s * 6:.0f},{y * TILT:.0f} l{s * (20 + y % 5)},{2 + y % 3}"
        out.append(line(fringe, r.base, 4))
        shapes = [(oblong(w, h, 26), r.base), (oblong(w - 20, h - 20, 20), paint), (oblong(w - 52, h - 56, 16), r.base), (oblong(w - 62, h - 68, 14), paint)]
        marks = [(x, y) for x in (-330, 330) for y in (-205, 205)]
    else:
        waves, deep = (22, 22) if shape == "scallop" else (0, 0)
        shapes = [(ring(w - deep, waves, deep), r.base), (ring(w - 24 - deep, waves, deep), paint), (ring(w - 84), r.base), (ring(w - 94), t.base), (ring(w - 112), paint)]
        marks = []
    edge = lay(shapes[0][0])
    out.append(put(0, 7, path(edge, r.deep)))  # its thickness
    out += [path(lay(p), f) for p, f in shapes]
    if shape == "oblong":
        out += [flat_leaf(x, y, 3.0, 45 if x * y > 0 else -45, mark) for x, y in marks]
        mid = [(math.cos(a) * 150 * (1 + .12 * math.cos(8 * a)), math.sin(a) * 128 * (1 + .12 * math.cos(8 * a))) for a in [i * math.pi / 60 for i in range(120)]]
        out += [path(lay(mid), mark), path(lay([(x * .88, y * .88) for x, y in mid]), t.dark), flat_leaf(0, 12, 7.0, 0, r.base)]
        out += [flat_leaf(s * 232, 0, 3.4, s * 90, mark) for s in (-1, 1)]
    else:
        k = 12
        for i in range(k):
            a = math.tau * (i + .5) / k
            out.append(flat_leaf(math.cos(a) * 366, math.sin(a) * 366 * .82, 2.5, math.degrees(a) + 90, mark if i % 2 else r.base))
        for i in range(8):
            a = math.tau * i / 8
            out.append(flat_leaf(math.cos(a) * 190, math.sin(a) * 190 * .82, 5.4, math.degrees(a) + 90, mark if i % 2 else r.base))
        out += [path(lay(ring(72)), r.base), path(lay(ring(60)), mark), path(lay(ring(36)), r.base)]
    if old:
        out += [path(lay([(x * .2 - 150, y * .2 + 90) for x, y in ring(420, 7, 60)]), "#6f5560", opacity=.55), path(lay([(x * .12 + 180, y * .13 - 130) for x, y in ring(420, 5, 90)]), "#6f5560", opacity=.5),
                path(lay([(x * .12 + 250, y * .14 + 130) for x, y in ring(420, 6, 140)]), "#b87a50", stroke="#5f4650", stroke_width=3),
                path("M350,126 L452,126 L470,84 C430,88 372,96 350,126Z", f"turn(30,#d8c3ae,#9a8078)", stroke="#6f5560", stroke_width=3, stroke_linejoin="round")]
    return group(None, *out, filter="url(#part)")


# ---------------------------------------------------------------- lamp

LAMPS = {
    "old": dict(metal="#8c7a78", shade="#b8a48c", foot="plain", head="cone", old=True),
    "a": dict(metal="#d99a3a", shade="#ffcf74", foot="plain", head="bell"),
    "b": dict(metal="#a9623a", shade="#ffd9a0", foot="tripod", head="drum"),
    "c": dict(metal="#7d5a8c", shade="#ffc27e", foot="plain", head="globes"),
    "d": dict(metal="#4f6a3c", shade="#ffab52", foot="tripod", head="bell"),
}


def lamp(metal, shade, foot, head, old=False):
    m, s, out = Tone(metal), Tone(shade), []
    if foot == "tripod":
        out += [line(f"M0,-330 L{x},-4", c, 13) for x, c in ((4, m.deep), (-62, m.base), (62, m.dark))] + [oval(0, -330, 16, 12, m.side)]
    else:
        out += [path("M-52,-8 C-52,-26 -20,-30 0,-30 C20,-30 52,-26 52,-8 C52,4 -52,4 -52,-8Z", f"ball({m.pale},{m.base} 50%,{m.deep})"),
                box(-6, -380, 12, 358, 6, f"right({m.pale},{m.base} 40%,{m.deep})")]
        out += [oval(0, y, 12, 9, f"ball({m.pale},{m.base} 40%,{m.deep})") for y in (-30, -200, -330)]
    lit = f"down({mix(shade, '#ffffff', .35)},{mix(shade, '#fff2b0', .6)} 55%,{s.base})" if not old else s.body
    glow = "" if old else oval(0, -410, 210, 200, "round(#ffe9a0b0,#ffd88a50 45%,#ffd88a00)")
    if head == "globes":
        out.append(line("M0,-370 C0,-440 -10,-470 -58,-462 M0,-380 C0,-430 20,-436 54,-424 M0,-372 V-480", m.base, 8))
        out += [oval(x, y, 34, 34, f"ball(#fffbe2,{mix(shade, '#fff2b0', .5)} 55%,{s.base})", filter="url(#part)") for x, y in ((-64, -436), (60, -396), (0, -494))]
    else:
        d = {"bell": "M-36,-486 C-40,-440 -62,-400 -92,-366 C-60,-352 60,-352 92,-366 C62,-400 40,-440 36,-486 C20,-492 -20,-492 -36,-486Z",
             "cone": "M-42,-480 L-86,-372 C-50,-360 50,-360 86,-372 L42,-480 C20,-486 -20,-486 -42,-480Z",
             "drum": "M-74,-478 L-88,-358 C-50,-346 50,-346 88,-358 L74,-478 C40,-486 -40,-486 -74,-478Z"}[head]
        bits = [path(d, lit)]
        if head == "bell":
            bits += [line(f"M{x * .4:.0f},-488 C{x * .44:.0f},-440 {x * .68:.0f},-400 {x},-358", s.dark, 2.5, opacity=.45) for x in (-60, -22, 22, 60)]
            bits.append(line("M-90,-366 C-60,-352 60,-352 90,-366", s.dark, 7))
            bits += [oval(x, -348 - abs(x) * .12, 5, 8, "ball(#fff0c0,#e8894a)") for x in range(-80, 81, 20)]
        if head == "drum": bits += [line("M-87,-366 C-50,-354 50,-354 87,-366 M-75,-470 C-40,-478 40,-478 75,-470", "#ef7d5f", 6), leaf(0, -412, 2.4, 8, "#f3a25c", opacity=.8)]
        if old: bits += [path("M10,-362 L22,-410 L36,-396 L48,-420 L56,-366Z", "#5f4c50"), patch(-34, -410, 34, 28, -12, "#9a8f7a"), line("M-20,-478 l8,22 -8,12", s.deep, 3)]
        out.append(put(0, 0, *bits, turn=0, filter="url(#part)") if not old else group(None, *bits, transform="rotate(13 0 -370)"))
    return group(None, glow, group(None, *out, filter="url(#piece)", transform="rotate(-4)" if old else None))


# ---------------------------------------------------------------- fireplace

FIRES = {
    "old": dict(wall="brick", stone="#a58a80", shelf="#8a6a58", old=True),
    "a": dict(wall="brick", stone="#d9795c", shelf="#a9623a"),
    "b": dict(wall="panel", stone="#fff0d6", shelf="#fff3dc", tiles="#3f9fa0"),
    "c": dict(wall="rock", stone="#c9b39c", shelf="#8a4f38"),
    "d": dict(wall="panel", stone="#4f6290", shelf="#d9a45c", tiles="#f0a04c"),
    "e": dict(wall="brick", stone="#efd9c0", shelf="#3f8f86"),
    "f": dict(wall="panel", stone="#e4efd6", shelf="#c99a68", tiles="#e88aa0"),
    "g": dict(wall="brick", stone="#f2e2bc", shelf="#3f8fae"),
    "h": dict(wall="rock", stone="#b8785a", shelf="#6a3a34"),
}
HEARTH = "M-92,0 V-150 C-92,-214 -50,-238 0,-238 C50,-238 92,-214 92,-150 V0Z"


def bricks(x0, y0, x1, y1, colour, seed, w=46, h=21):
    r, t, out, gleam = random.Random(seed), Tone(colour), [], ""
    for j, y in enumerate(range(y0, y1, h + 4)):
        x = x0 - (j % 2) * w / 2
        while x < x1:
            a, b = max(x, x0), min(x + w, x1)
            if b - a > 6:
                c = mix(mix(t.base, t.light, r.random() * .7), t.dark, r.random() * .35)
                out.append(box(a, y, b - a, min(h, y1 - y), 5, c))
                gleam += f"M{a + 5:.0f},{y + 4} h{max(2, b - a - 12):.0f}"
            x += w + 4
    return "".join(out) + line(gleam, "#fff0cc", 4, opacity=.28)


def flames():
    def tongue(x, h, w, a, b):
        return path(f"M{x - w},-30 C{x - w * 1.5},{-h * .45} {x - w * .3},{-h * .55} {x + w * .1},{-h} C{x + w * .4},{-h * .66} {x + w * 1.6},{-h * .5} {x + w},-30 C{x + w * .5},-18 {x - w * .5},-18 {x - w},-30Z", f"down({a},{b})")
    return group(None, oval(0, -70, 120, 110, "round(#ffb84a90,#ff8a3a40 55%,#ff8a3a00)"),
                 tongue(-30, 112, 23, "#ff7a3c", "#ffb03c"), tongue(30, 124, 23, "#ff6a3c", "#ffb03c"), tongue(0, 158, 30, "#ff8a3c", "#ffc24a"),
                 tongue(-14, 92, 16, "#ffc24a", "#ffe27a"), tongue(17, 100, 17, "#ffc24a", "#ffe27a"), tongue(2, 70, 12, "#fff0a0", "#fffbe0"))


def log(x, y, w, turn, old=False):
    c = Tone("#8f8480" if old else "#9a5a3c")
    return put(x, y, box(-w / 2, -12, w, 24, 12, f"down({c.light},{c.base} 40%,{c.deep})"), oval(w / 2 - 10, 0, 10, 11, f"ball(#ffd9a0,#d9955c)" if not old else "#b8aca4"), oval(w / 2 - 10, 0, 5, 6, "none", stroke=c.base, stroke_width=2), turn=turn)


def fire():
    """Before the other logs, by itself: it flickers."""
    return flames() + log(0, -14, 124, 3)


def fireplace(wall, stone, shelf, tiles=None, old=False):
    t, w, out = Tone(stone), Tone(shelf), []
    body = "M-156,0 V-362 H156 V0Z"
    if wall == "brick":
        out += [path(body, t.deep), bricks(-154, -360, 154, 0, stone, 3)]
        arch = []
        for i in range(-5, 6):  # the arch of standing bricks
            a = i * 17
            arch.append(f'<g transform="translate(0,-146) rotate({a})">' + box(-13, -126, 26, 36, 6, t.light if i % 2 else t.base) + "</g>")
        out += arch
    elif wall == "rock":
        r = random.Random(11)
        out.append(path(body, mix(t.deep, INK, .25)))
        y = -362
        rows = []
        while y < -6:
            h, x = r.randint(44, 58), -158
            while x < 150:
                k = min(r.randint(50, 92), 160 - x)
                if 160 - x - k < 30: k = 160 - x
                c = Tone(mix(stone, r.choice(["#d9a878", "#a8a0a8", "#e8cfae", "#b8927a"]), r.uniform(.1, .5)))
                p = [(x + k * a + r.uniform(-3, 3), y + h * b + r.uniform(-3, 3)) for a, b in ((.16, .06), (.55, .03), (.9, .1), (.97, .5), (.88, .93), (.5, .97), (.12, .92), (.03, .5))]
                rows.append(path(smooth(p), f"ball({c.pale},{c.base} 50%,{c.dark})"))
                x += k
            y += h
        out.append(inside(body, *rows))
    else:
        out += [path(body, f"right({t.light},{t.base} 30%,{mix(t.base, t.dark, .5)})")]
        for s in (-1, 1):
            out.append(box(s * 128 - 20, -330, 40, 318, 8, f"right({t.dark},{t.pale} 30%,{t.base})", opacity=.9))
            out += [line(f"M{s * 128 + i * 10},-316 V-28", t.dark, 4, opacity=.4) for i in (-1, 0, 1)]
        out.append(box(-98, -346, 196, 54, 12, f"down({t.dark},{t.light} 30%)", opacity=.75))
        out += [leaf(x, -318, 1.7, k, "#d9a25c") for x, k in ((0, 0), (-44, -70), (44, 70))]
        k = Tone(tiles)
        for i in range(8):
            for j in range(10):
                x, y = -104 + i * 26, -252 + j * 26
                out.append(box(x, y, 24, min(24, -y), 4, k.light if (i + j) % 2 else k.base) + (oval(x + 12, y + 12, 5, 5, "#fff0d0", opacity=.7) if (i + j) % 2 and y < -20 else ""))
    # The hole: dark above, glowing at the fire.
    hole = [path(HEARTH, "down(#3a1a24,#5a2a2c)"), inside(HEARTH, f'<use href="#{shared("hearth-bricks", lambda: bricks(-92, -238, 92, 0, "#7a3f3c", 8, 40, 18))}" opacity=".55"/>'),
            inside(HEARTH, path("M-92,0 V-240 H92 V0 H70 V-140 C70,-190 40,-210 0,-210 C-40,-210 -70,-190 -70,-140 V0Z", INK, opacity=.35))]
    if old:
        hole += [log(-20, -14, 96, 8, True), oval(10, -4, 70, 9, "#8f8588"), *[line(d, "#f0e6e0", 1.8, opacity=.75) for d in (
            "M-88,-190 C-60,-200 -50,-226 -46,-232 M-90,-160 C-50,-176 -28,-214 -20,-236 M-92,-236 L-30,-172 M-92,-236 L-64,-150 M-92,-236 L-10,-208",)]]
    else:
        hole += [inside(HEARTH, oval(0, -60, 150, 150, "round(#ff9a3cd0,#ff7a3c60 50%,#ff7a3c00)")), log(-30, -16, 92, 0), log(34, -16, 88, 0), log(2, -32, 104, -7)]
        hole += [line("M-72,0 V-34 M72,0 V-34", "#4a2a30", 7), oval(-72, -38, 7, 7, "ball(#ffe0a0,#b9743a)"), oval(72, -38, 7, 7, "ball(#ffe0a0,#b9743a)")]
    out.append(group(None, *hole))
    out.append(path(HEARTH.replace("Z", ""), stroke=t.deep if wall != "panel" else GOLD.base, stroke_width=5))
    # The shelf, seen a little from above: its top is a light strip.
    out += [box(-150, -372, 300, 16, 4, INK, opacity=.35), path("M-146,-364 h34 c0,22 -12,34 -34,36Z", w.side), path("M146,-364 h-34 c0,22 12,34 34,36Z", w.side),
            box(-184, -396, 368, 34, 9, f"down({w.base},{w.dark})"), box(-184, -408, 368, 20, 9, f"right({w.pale},{w.light} 60%,{w.base})")]
    if old: out += [line("M40,-396 l10,14 -6,10 12,10", w.deep, 3.5), path("M120,-250 l24,-6 8,26 -18,12 -16,-8Z", "#4a3038"), path("M-140,-90 l20,8 -4,30 -24,-2Z", "#4a3038"), line("M-150,-330 l18,24 -10,18 22,20 -6,22", "#5a4048", 3.5)]
    slab = "M-196,6 L-176,-16 H176 L196,6 V22 C196,28 190,30 184,30 H-184 C-190,30 -196,28 -196,22Z"
    k = Tone("#9a8a88" if old else "#c99a7c" if wall == "brick" else "#d8c2a8")
    return group(None, group(None, *out, filter="url(#piece)"), group(None, path(slab, k.base), path("M-196,6 L-176,-16 H176 L196,6Z", f"right({k.pale},{k.light})"),
                 "" if old else oval(0, -4, 130, 12, "#ffb85a", opacity=.5, filter="url(#b8)"), filter="url(#piece)"))


# ---------------------------------------------------------------- curtains: hang from the middle of the rod, for a window 400 wide

CURTAINS = {
    "old": dict(cloth="#a8968e", rod="#7d6a66", tie=False, old=True),
    "a": dict(cloth="#f8b648", rod="#b9743a", tie=True, hem="#f0705c"),
    "b": dict(cloth="#6fae8e", rod="#a9623a", tie=True, hem="#fff0d0", valance=True),
    "c": dict(cloth="#f0705c", rod="#8a5a3c", tie=False, hem="#ffd68a", leaves="#ffd68a"),
}


def drape(s, t, tie, hem, high, leaves=None, old=False):
    """One side: folds between lines that run from the rod to the tie and on to the hem."""
    k, out, r = 7, [], random.Random(4)

    def edge(i):
        top = 172 + i * 18
        if not tie: return [(top, 6), (top + 2 + (r.uniform(-6, 6) if old else 0), high * .5), (top - 4 + i * .8, high - (r.choice([0, 30, 70]) if old else 0))]
        return [(top - 8 + i, 6), (top + 8 + i * .4, high * .25), (238 + i * 8, high * .56), (222 + i * 12.5, high * .76), (214 + i * 14, high)]
    edges = [edge(i) for i in range(k + 1)]
    for i in range(k):
        a, b = edges[i], edges[i + 1]
        back = smooth(b[::-1], False).replace("M", "L", 1)
        low = f"Q{(a[-1][0] + b[-1][0]) / 2:.0f},{high + 9} {b[-1][0]:.0f},{b[-1][1]:.0f}"
        out.append(path(smooth(a, False) + low + back + f"Q{(a[0][0] + b[0][0]) / 2:.0f},{-4} {a[0][0]:.0f},{a[0][1]}Z", f"right({t.dark},{t.base} 22%,{t.light} 48%,{t.base} 74%,{t.dark})"))
        if hem:
            x0, x1 = a[-1][0], b[-1][0]
            out.append(line(f"M{x0:.0f},{high - 16} Q{(x0 + x1) / 2:.0f},{high - 8} {x1:.0f},{high - 16}", hem, 8))
        if leaves:
            out += [leaf((a[1][0] + b[1][0]) / 2, y, 1.05, 20 if i % 2 else -20, leaves, opacity=.8) for y in range(60 + (i % 2) * 45, int(high) - 40, 90)]
    if tie:
        y = high * .56
        h = Tone(hem)
        out += [path(f"M234,{y - 9:.0f} Q266,{y + 6:.0f} 298,{y - 12:.0f} L299,{y + 7:.0f} Q266,{y + 25:.0f} 233,{y + 11:.0f}Z", h.side), line(f"M284,{y + 12:.0f} q5,18 0,34", h.dark, 4), oval(284, y + 52, 7, 12, f"ball({h.pale},{h.dark})")]
    return group(None, *out, filter="url(#piece)", transform="scale(-1,1)" if s < 0 else None)


def curtains(cloth, rod, tie, hem=None, valance=False, leaves=None, old=False, high=560, part="all"):
    """part: the rod with what hangs before it, or one side; those move by themselves."""
    t, r = Tone(cloth), Tone(rod)
    if part in (-1, 1): return drape(part, t, tie, hem, high, leaves, old)
    pole = [box(-306, -8, 612, 15, 7, f"down({r.pale},{r.base} 45%,{r.deep})"), *[oval(s * 312, 0, 15, 15, f"ball({r.pale},{r.base} 45%,{r.deep})") for s in (-1, 1)]]
    out = [group(None, *pole, filter="url(#piece)", transform="rotate(2.4)" if old else None), *([drape(-1, t, tie, hem, high - (20 if old else 0), leaves, old), drape(1, t, tie, hem, high, leaves, old)] if part == "all" else [])]
    if not valance: out += [oval(s * x, 0, 9, 12, "none", stroke=r.base, stroke_width=5) for s in (-1, 1) for x in range(180, 300, 29)]
    if valance:
        d = "M-292,-14 H292 V56 " + "".join(f"Q{x - 36.5},{104} {x - 73},56 " for x in [292 - i * 73 for i in range(8)]) + "Z"
        out.append(group(None, path(d, f"down({t.light},{t.base} 50%,{t.dark})"), *[line(f"M{x},-8 Q{x + 4},30 {x},56", t.dark, 4, opacity=.5) for x in range(-219, 230, 73)],
                         line("M292,50 " + "".join(f"Q{292 - i * 73 - 36.5},98 {219 - i * 73},50 " for i in range(8)), hem, 7), filter="url(#piece)"))
    if old: out += [path("M-226,210 l22,-16 10,30 16,6 -18,22 -4,30 -24,-26Z", "#4a3a40", opacity=.75), path("M196,330 l16,-10 8,26 -14,20Z", "#4a3a40", opacity=.7), patch(226, 150, 40, 36, 8, "#8a9a8c")]
    return group(None, *out)


# ---------------------------------------------------------------- picture: hangs from its middle

PICTURES = {
    "old": dict(frame="#8c7668", what="hills", old=True),
    "a": dict(frame="#e0a03c", what="hills"),
    "b": dict(frame="#fff0d6", what="fox"),
    "c": dict(frame="#a9623a", what="three"),
}


def scene(x, y, w, h, what, old=False):
    d = f"M{x},{y}h{w}v{h}h{-w}Z"
    k = []
    if what == "hills":
        k = [box(x, y, w, h, 0, "down(#ffd9a0,#ff9f7a)"), oval(x + w * .32, y + h * .42, 17, 17, "#fff3c0"), oval(x + w * .2, y + h * 1.1, w * .6, h * .52, "#c9788a"), oval(x + w * .85, y + h * 1.15, w * .6, h * .6, "#8a5a9a"),
             oval(x + w * .4, y + h * 1.35, w * .8, h * .6, "#5f9a7a"), *[put(x + w * a, y + h * b, box(-2, -4, 4, 16, 1, "#7a4538"), oval(0, -14, 13, 16, c), s=s) for a, b, c, s in ((.66, .66, "#ee6a4a", 1.1), (.82, .72, "#f6a83c", .9), (.16, .78, "#f6a83c", .9))]]
    elif what == "fox":
        k = [box(x, y, w, h, 0, "down(#a8d8c8,#74b8a8)"), put(x + w / 2, y + h * .6, path("M-44,60 C-44,10 -22,4 0,4 C22,4 44,10 44,60Z", "#e8743c"), path("M-38,-46 L-14,-30 H14 L38,-46 C44,-6 30,20 0,26 C-30,20 -44,-6 -38,-46Z", "ball(#ffb45c,#ee7a3c)", stroke="#ee7a3c", stroke_width=4, stroke_linejoin="round"),
             path("M-38,-8 C-20,-6 -8,2 0,14 C8,2 20,-6 38,-8 C32,14 18,24 0,27 C-18,24 -32,14 -38,-8Z", "#fff3dc"), oval(-15, -7, 4.5, 5.5, INK), oval(15, -7, 4.5, 5.5, INK), oval(0, 15, 6, 4.5, INK), path("M-16,34 L0,46 L16,34 L16,54 L0,46 L-16,54Z", "#3f8f9a"))]
    else:
        k = [box(x, y, w, h, 0, "#fff3dc"), leaf(x + w / 2, y + h / 2 + 4, min(w, h) / 30, 0, what)]
    if old: k.append(box(x, y, w, h, 0, "#8a7a70", opacity=.62))
    return inside(d, *k)


def frame(x, y, w, h, colour, what, old=False, b=16):
    f = Tone(colour)
    return group(None, box(x - w / 2, y - h / 2, w, h, 10, f"turn(50,{f.pale},{f.base} 45%,{f.dark})"), box(x - w / 2 + b * .45, y - h / 2 + b * .45, w - b * .9, h - b * .9, 6, "none", stroke=f.dark, stroke_width=2.5, opacity=.5),
                 scene(x - w / 2 + b, y - h / 2 + b, w - 2 * b, h - 2 * b, what, old), box(x - w / 2 + b, y - h / 2 + b, w - 2 * b, h - 2 * b, 2, "none", stroke=f.deep, stroke_width=3, opacity=.7),
                 path(f"M{x - w / 2 + b},{y + h / 2 - b} V{y - h / 2 + b} H{x + w * .1} Z", "#fff", opacity=.16), filter="url(#piece)")


def picture(frame_, what, old=False):
    if what == "three":
        return group(None, frame(-62, 4, 104, 136, frame_, "#ee6a4a", b=13), frame(58, -34, 116, 76, frame_, "hills", b=11), frame(42, 48, 84, 68, frame_, "#f0a03c", b=11))
    out = [frame(0, 0, 232, 168, frame_, what, old)]
    if old: out += [line("M-60,-60 L-20,-20 L-50,10 L-10,50 M-20,-20 L40,-40 M-50,10 L-90,20", "#f6ece4", 2.5, opacity=.9)]
    return group(None, line("M-60,-80 L0,-112 L60,-80", "#7a4a3a", 3), oval(0, -113, 5, 5, "#d99a3a"), *out, transform="rotate(-9 0 -112)" if old else None)


# ---------------------------------------------------------------- plant

PLANTS = {
    "old": dict(pot="#a08478", leaf_="#a5905c", kind="rubber", old=True),
    "a": dict(pot="#f0895c", leaf_="#3f9a5c", kind="rubber"),
    "b": dict(pot="#fff0d6", leaf_="#5aa84c", kind="fern"),
    "c": dict(pot="#4a8fa8", leaf_="#e8623c", kind="maple"),
    "d": dict(pot="#8a4fa0", leaf_="#f2b632", kind="maple"),
}


def blade(x, y, size, turn, t, wide=1.0):
    return f'<g transform="translate({x:.0f},{y:.0f}) rotate({turn:.0f}) scale({size * wide:.2f},{size:.2f})"><use href="#blade" fill="right({t.light},{t.base} 48%,{t.dark} 52%,{mix(t.base, t.dark, .5)})"/>' + line("M0,-2 V-46", t.pale, 1.6, opacity=.7) + "</g>"


def plant(pot, leaf_, kind, old=False):
    p, t, out = Tone(pot), Tone(leaf_), []
    stems = Tone("#7a5a3c")
    if kind == "rubber":
        rows = [(-4, -300, -6, 1.75), (-34, -262, -42, 1.7), (36, -268, 40, 1.7), (-44, -214, -66, 1.75), (46, -220, 62, 1.75), (-4, -226, 4, 1.6), (-40, -166, -82, 1.55), (44, -170, 84, 1.55), (-24, -178, -28, 1.45), (26, -176, 26, 1.45), (0, -140, -8, 1.2)]
        if old: rows = [(-18, -262, -118, 1.3), (22, -240, 128, 1.4), (-26, -196, -140, 1.3), (24, -176, 146, 1.1)]
        out.append(line("M0,-90 C-4,-150 4,-220 0,-310 M0,-130 Q-20,-190 -40,-220 M0,-140 Q24,-190 44,-226" if not old else "M0,-90 C-6,-150 10,-220 -18,-262 M0,-150 Q20,-200 24,-240 M0,-130 Q-18,-170 -26,-196", stems.base, 8))
        out += [group(None, blade(x, y, s, a, t, 1.15), filter="url(#part)") for x, y, a, s in rows]
    elif kind == "fern":  # arching blades, the far ones darker
        for x, y, lift, tone in ((-62, -316, 330, t.dark), (66, -310, 325, t.dark), (-104, -262, 330, t.dark), (106, -256, 325, t.dark), (0, -338, 330, t.base), (-128, -190, 300, t.base), (130, -184, 295, t.base),
                                 (-40, -286, 300, t.light), (46, -278, 290, t.light), (-88, -206, 280, t.light), (92, -198, 275, t.light), (-112, -128, 225, t.light), (114, -122, 220, t.light)):
            s, w = x / 130, 20
            d = f"M{s * 10:.0f},-92 C{x * .16 - w:.0f},{-lift * .62:.0f} {x * .55 - w * .8:.0f},{-lift:.0f} {x},{y} C{x * .62 + w:.0f},{-lift * .84:.0f} {x * .36 + w:.0f},{-lift * .5:.0f} {s * 10 + 5:.0f},-92Z"
            out.append(group(None, path(d, f"turn(60,{mix(tone, t.pale, .35)},{tone} 55%,{mix(tone, t.dark, .6)})"), line(f"M{s * 10:.0f},-100 C{x * .26:.0f},{-lift * .6:.0f} {x * .6:.0f},{-lift * .92:.0f} {x * .97:.0f},{y}", t.pale, 2, opacity=.55), filter="url(#part)"))
    else:
        out.append(line("M0,-90 C-10,-140 14,-170 0,-220 M2,-170 Q-30,-200 -50,-222 M2,-180 Q34,-210 50,-240", stems.base, 11))
        r = random.Random(9)
        for tone, shift in ((t.deep, 10), (t.dark, 4), (t.base, 0), (mix(t.base, "#ffc65a", .4), -8), (mix(t.base, "#ffd667", .7), -14)):
            k = 30 if shift >= 0 else 18 if shift > -10 else 8
            for _ in range(k):
                a, d = r.uniform(0, math.tau), math.sqrt(r.random()) * (1 if shift >= 0 else .72)
                out.append(leaf(shift + math.cos(a) * d * 96, shift - 252 + math.sin(a) * d * 78, r.uniform(1.5, 2.1), r.uniform(-60, 60), tone))
    pot_d = "M-62,-104 H62 L48,-10 C46,2 -46,2 -48,-10Z"
    out += [group(None, path(pot_d, f"right({p.light},{p.base} 40%,{p.dark})"), oval(0, -107, 62, 10, "#5a3430"), path("M-64,-110 C-40,-100 40,-100 64,-110 Q70,-110 70,-104 V-92 Q70,-86 64,-85 C40,-77 -40,-77 -64,-85 Q-70,-86 -70,-92 V-104 Q-70,-110 -64,-110Z", f"right({p.pale},{p.base} 45%,{p.dark})"),
                  *([line("M20,-84 l-10,22 12,14 -8,20", p.deep, 3.5), path("M-68,-110 l22,6 -8,14 -14,2Z", "#5a3430")] if old else [line(f"M-52,-54 Q0,-42 52,-54", p.pale, 6, opacity=.8)]), filter="url(#part)")]
    if old: out += [group(None, blade(-66, -4, .7, 80, t), blade(84, 2, .6, -70, t))]
    return group(None, *out, filter="url(#piece)")


# ---------------------------------------------------------------- wallpaper: a tile of 180

PAPERS = {
    "old": dict(base="#cbb59a", stripe="#bfa68c", mark="#a98f7c", kind="leaves", old=True),
    "a": dict(base="#b4dccb", stripe="#a6d3c0", mark="#fff6dc", kind="sprigs"),
    "b": dict(base="#ffe3b4", stripe="#fbd7a0", mark="#f2ad74", kind="leaves"),
    "c": dict(base="#e6b3c4", stripe="#dca3b8", mark="#fff0e0", kind="trellis"),
}


def paper(base, stripe, mark, kind, old=False):
    bits = [box(0, 0, 181, 181, 0, base)]
    if kind == "leaves":
        bits += [box(x, 0, 45, 181, 0, stripe) for x in (0, 90)]
        bits += [leaf(x, y, 1.15, a, mark, opacity=.75) for x, y, a in ((22, 40, 15), (112, 130, -15))] + [oval(x, y, 3.5, 3.5, mark, opacity=.8) for x, y in ((22, 130), (112, 40), (67, 85), (157, 175), (67, 175), (157, 85))]
    elif kind == "sprigs":
        for x, y, f in ((45, 70, 1), (135, 160, -1)):
            bits.append(put(x, y, line("M0,26 C-8,0 8,-20 0,-44", mark, 3, opacity=.7), *[f'<use href="#blade" transform="translate(0,{yy}) rotate({s * 58}) scale(.34)" fill="{mark}" opacity=".75"/>' for yy in (12, -6, -24) for s in (-1, 1)], oval(0, -48, 6, 6, "#f6b48a"), sx=f))
        bits += [oval(x, y, 3, 3, mark, opacity=.7) for x, y in ((135, 40), (45, 130), (90, 90), (0, 0), (180, 180), (0, 180), (180, 0))]
    else:
        bits += [line("M0,90 Q45,60 90,0 Q135,60 180,90 Q135,120 90,180 Q45,120 0,90Z", stripe, 9), line("M0,90 Q45,60 90,0 Q135,60 180,90 Q135,120 90,180 Q45,120 0,90Z", mark, 2.5, opacity=.6), flower(90, 90, 15, "#fbe0cf", "#f0a060"), flower(0, 0, 15, "#fbe0cf", "#f0a060"), flower(180, 0, 15, "#fbe0cf", "#f0a060"), flower(0, 180, 15, "#fbe0cf", "#f0a060"), flower(180, 180, 15, "#fbe0cf", "#f0a060")]
    return "".join(bits)
