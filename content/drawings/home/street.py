"""What players choose between the road and the front door: fence, mailbox, path, lantern, door.

Hazel's garden and Rowan's share the kinds and differ in values. Every piece stands on (0, 0), the middle of its foot.
"""
from kit import *
from pieces import *

IRON, STONE = Tone("#6a4a5c"), Tone("#d9bf9f")


# ---------------------------------------------------------------- fence: a length of 360

FENCES = {
    "old": dict(wood="#b7a08c", kind="pickets", old=True),
    "a": dict(wood="#fff3dc", kind="pickets"),
    "b": dict(wood="#3f9f98", kind="rail"),
    "c": dict(wood="#b97c4c", kind="woven"),
    "d": dict(wood="#9a6a9c", kind="pickets"),
    "e": dict(wood="#f4b4c4", kind="pickets"),
    "f": dict(wood="#f7c84a", kind="rail"),
    "g": dict(wood="#8a4a30", kind="woven"),
}


def fence(wood, kind, old=False, w=360, seed=1):
    t, r, out, x0 = Tone(wood), random.Random(seed), [], -w / 2
    if kind == "pickets":
        if old:  # one rail has let go, some pickets have left
            out += [put(x0, -78, box(0, 0, w * .62, 14, 5, t.body), turn=3), put(w / 2, -84, box(-w * .5, 0, w * .5, 14, 5, t.body), turn=-5), put(x0, -36, box(0, 0, w, 14, 5, t.body), turn=1.2)]
        else: out += [box(x0, -84, w, 15, 5, t.body), box(x0, -38, w, 15, 5, t.body)]
        k = round(w / 45)
        for i in range(k):
            x = x0 + 8 + i * (w - 14) / k
            top = "q15,-34 30,0"
            if old and i % 8 in (2, 5): continue
            if old and i % 8 == 3: top = "l6,26 7,-14 6,22 11,-8"
            out.append(put(x + 15, 0, path(f"M-15,0 v-104 {top} V0Z", f"right({t.pale},{t.base} 45%,{t.dark})", stroke=t.dark, stroke_width=1.5), "" if not old else line("M-4,-84 l3,30 -4,26", t.deep, 2.5, opacity=.5), turn=(-7, 4, 0, 9, -3, 0, 12, -5)[i % 8] if old else 0))
        if old:
            out += [put(x0 + w * .36, 8, path("M-52,-9 H40 q26,9 0,18 H-52Z", t.body, stroke=t.dark, stroke_width=1.5), turn=-6), line(f"M{x0 + w * .64:.0f},-2 C{x0 + w * .6:.0f},-40 {x0 + w * .72:.0f},-60 {x0 + w * .66:.0f},-104", "#7d8a4c", 4)]
            out += [f'<use href="#blade" transform="translate({x0 + w * .655 + s * 3:.0f},{y}) rotate({s * 62}) scale(.36)" fill="#93a058"/>' for y, s in ((-30, 1), (-46, -1), (-62, 1), (-78, -1), (-94, 1))]
    elif kind == "rail":  # low: one sees over it, and is seen
        out += [box(x0, y, w, 13, 6, f"down({t.pale},{t.base} 40%,{t.deep})") for y in (-62, -34)]
        k = round(w / 88)
        for i in range(k + 1):
            x = x0 + 12 + i * (w - 24) / k
            out += [box(x - 11, -76, 22, 78, 5, f"right({t.light},{t.base} 45%,{t.dark})"), box(x - 14, -80, 28, 9, 4, t.body), oval(x, -88, 11, 11, "ball(#fffaf0,#ffe9c4 50%,#d9a56c)")]
    else:  # rods woven around stakes
        k = round(w / 36)
        at = [x0 + 10 + i * (w - 20) / k for i in range(k + 1)]
        stake = lambda x, a, b: line(f"M{x:.0f},{a} V{b}", f"{t.deep}", 15) + line(f"M{x - 2:.0f},{a} V{b}", t.base, 9) + line(f"M{x - 4:.0f},{a} V{b}", t.pale, 2.5, opacity=.6)
        tops = [-112 - r.randint(0, 20) for _ in at]
        out += [stake(x, tops[i], -2) for i, x in enumerate(at)]
        for j in range(8):
            y, c = -15 - j * 11.4, Tone(mix(t.base, r.choice(["#e8b878", "#8a5440", "#c98a54"]), r.uniform(.1, .6)))
            way = smooth([(x0 - 2, y)] + [(x, y + (2.5 if (i + j) % 2 else -2.5)) for i, x in enumerate(at)] + [(w / 2 + 2, y)], False)
            out += [line(way, c.deep, 12), line(way, c.base, 9), line(way.replace(f",{n(float(y))}", f",{n(float(y))}", 1), c.pale, 2.2, opacity=.55, transform="translate(0,-2.5)")]
            out += [stake(x, y - 6, y + 5) for i, x in enumerate(at) if (i + j) % 2]
        out += [leaf(x0 + w * .2, -118, 1.1, 30, "#e8894a"), leaf(x0 + w * .7, -112, .9, -40, "#f0b04a")]
    return group(None, box(x0, -6, w, 16, 8, INK, opacity=.45, filter="url(#b4)"), group(None, *out, filter="url(#piece)"))


# ---------------------------------------------------------------- mailbox

MAILBOXES = {
    "old": dict(metal="#b28a74", body="round", old=True),
    "a": dict(metal="#2f948e", body="round"),
    "b": dict(metal="#f3ac3e", body="wide", mark="9"),
    "c": dict(metal="#fff0d4", body="house"),
}
LETTERBOXES = {  # Rowan's
    "old": dict(metal="#a39a86", body="pillar", old=True),
    "a": dict(metal="#3d8a58", body="pillar"),
    "b": dict(metal="#f3ac3e", body="wide"),
    "c": dict(metal="#c9605a", body="robin"),
}


def mailbox(metal, body, mark=None, old=False):
    t, w = Tone(metal), Tone("#9a8070" if old else "#b0683c")
    out = [box(-9, -122, 18, 124, 5, w.side)]
    if body == "round":
        out += [box(-46, -126, 92, 12, 5, w.body), path("M-46,-126 V-162 C-46,-198 6,-198 6,-162 V-126Z", t.deep),
                path("M-20,-188 H22 C52,-188 52,-162 52,-162 V-126 H6 V-162 C6,-180 -4,-188 -20,-188Z", f"down({t.light},{t.base} 45%,{t.dark})")]
        if old:
            out += [path("M-38,-128 V-160 C-38,-186 -2,-186 -2,-160 V-128Z", "#3f2630"), put(-20, -124, path("M-20,0 V30 C-20,56 18,56 18,30 V0Z", f"ball({t.pale},{t.base} 60%,{t.dark})", stroke=t.deep, stroke_width=2), turn=16),
                    *[path(smooth([(x + a * s, y + b * s) for a, b in ((-9, -3), (0, -8), (10, -2), (7, 7), (-5, 6))]), "#a4563c", opacity=.75) for x, y, s in ((30, -172, 1), (44, -140, 1.1), (16, -134, .7))], line("M34,-150 L58,-122", "#8f8078", 5), path("M52,-126 l14,14 12,-12 -14,-14Z", "#a8685c")]
        else: out += [path("M-40,-128 V-160 C-40,-188 0,-188 0,-160 V-128Z", f"ball({t.pale},{t.base})"), box(-30, -158, 20, 6, 3, t.deep), line("M31,-150 V-204", "#fff3dc", 5), path("M31,-206 h25 v17 h-25Z", "#f0604c")]
    elif body == "wide":  # wide enough for parcels
        out += [line("M-7,-104 L-40,-124 M7,-104 L40,-124", w.dark, 8), box(-70, -130, 140, 10, 4, w.body), box(-64, -190, 128, 62, 9, f"down({t.light},{t.base} 40%,{t.dark})"),
                path("M-70,-186 L-58,-208 H58 L70,-186 Q70,-178 62,-178 H-62 Q-70,-178 -70,-186Z" if mark else "M-70,-184 C-66,-228 66,-228 70,-184 Q70,-177 62,-177 H-62 Q-70,-177 -70,-184Z", f"down({t.pale},{t.light} 60%,{t.dark})"), box(-40, -168, 80, 9, 4, t.deep), box(-40, -160, 80, 3, 1, t.pale)]
        out.append(number(mark, 0, -142, 24, "#7b3b2e") if mark else leaf(0, -144, .9, 0, t.deep))
        if mark: out.append(put(26, 0, box(-22, -34, 48, 36, 3, "down(#e0b07c,#b97c50)"), line("M2,-34 V2 M-22,-16 H26", "#fff0cc", 3)))
        else: out += [box(14, -118, 62, 26, 13, f"down({t.light},{t.deep})"), oval(74, -105, 9, 12, "#5a3038"), box(40, -114, 56, 18, 9, "down(#fffaf0,#e6d0b0)"), oval(95, -105, 5, 8, "#d8bc98"), line("M66,-114 V-96", "#d2504a", 4)]  # the timetable comes in a tube
    elif body == "house":  # twenty minutes, four times
        out += [box(-48, -128, 96, 11, 5, w.body), box(18, -222, 15, 34, 3, "right(#e08a6a,#a9503f)"), box(15, -226, 21, 8, 3, "#e8a07c"), path("M-38,-126 V-174 L0,-206 L38,-174 V-126Z", f"right({t.pale},{t.base} 45%,{t.dark})"),
                path("M-54,-166 L0,-216 L54,-166 Q56,-158 46,-157 L0,-197 L-46,-157 Q-56,-158 -54,-166Z", "turn(30,#f0836a,#d2604e 50%,#9a3f48)"), box(-22, -160, 44, 8, 4, "#7b3b2e"), oval(0, -178, 7, 7, "ball(#fff6c0,#ffc04a)"), box(-9, -146, 18, 20, 4, "right(#4fb0a4,#2f7f80)"), oval(5, -136, 2.2, 2.2, "#ffe08a")]
    elif body == "pillar":  # at the prescribed height, which the post proves
        out = [box(-12, -116, 24, 118, 3, f"right({WHITE.pale},{WHITE.base} 45%,{WHITE.dark})"), *[box(-12, -108 + i * 13, 11 if i % 3 else 18, 3.5, 1, "#8a4a44") for i in range(8)],
               box(-40, -198, 80, 86, 8, f"right({t.light},{t.base} 45%,{t.dark})"), path("M-48,-192 C-44,-222 44,-222 48,-192 Q48,-186 42,-186 H-42 Q-48,-186 -48,-192Z", f"down({t.pale},{t.base} 55%,{t.dark})"), box(-27, -172, 54, 9, 4, "#3f2630"), box(-27, -150, 54, 26, 4, f"down({WHITE.pale},{WHITE.base})"), line("M-19,-141 H19 M-19,-133 H8", "#a07464", 3)]
        if old: out += [*[put(0, -167, box(-37, -6, 74, 12, 1, "down(#f3e2b8,#d0b688)"), turn=k) for k in (24, -22)], leaf(-18, -212, 1.3, 50, "#a8704c"), line("M30,-196 l-6,18 7,12", t.deep, 3)]
    else:  # letter 9: somebody lives on top, under a roof of his own
        out += [box(-48, -128, 96, 11, 5, w.body), box(-40, -178, 80, 52, 8, f"down({t.light},{t.base} 45%,{t.dark})"), box(-24, -162, 48, 8, 4, t.deep), box(-50, -186, 100, 11, 5, w.body), *[box(a - 4, -236, 8, 52, 3, w.side) for a in (-38, 38)],
                path("M-60,-228 L0,-266 L60,-228 Q60,-220 52,-220 H-52 Q-60,-220 -60,-228Z", f"turn(40,{GOLD.pale},{OAK.base} 45%,{OAK.deep})"), robin(0, -186, .8)]
    return put(0, 0, ground(0, 0, 24, 8, .5), group(None, *out, filter="url(#piece)"), turn=-5 if old else 0)


def robin(x, y, s=1.0):
    return put(x, y, line("M-4,0 v-8 M5,0 v-8", "#7a4a3a", 2.5), path("M14,-14 L34,-22 L30,-12 L16,-6Z", "#8a5a44"), path("M-22,-24 C-24,-44 -2,-46 6,-34 C18,-28 20,-12 8,-6 C-8,0 -20,-8 -22,-24Z", "ball(#c08a64,#9a6248 60%,#6f4038)"),
               path("M-22,-26 C-22,-38 -10,-40 -6,-32 C0,-22 -2,-8 -10,-7 C-18,-10 -22,-16 -22,-26Z", "ball(#ffa868,#ee6a3c)"), oval(-13, -33, 2.4, 2.6, INK), path("M-21,-31 l-8,3 8,2Z", "#5a3a34"), s=s)


# ---------------------------------------------------------------- path: laid flat inside any outline, wider towards us

PATHS = {"old": dict(kind="sunk"), "a": dict(kind="flags"), "b": dict(kind="bricks"), "c": dict(kind="river")}
TRACKS = {"old": dict(kind="track"), "a": dict(kind="gravel"), "b": dict(kind="steps"), "c": dict(kind="curve")}


def paving(kind, way, x0, x1, y0, y1, middle=lambda y: 0, seed=21):
    """way: its outline; middle(y): where it runs, for what stands in it singly."""
    r, out, edge, bed_ = random.Random(seed), [], "#8fae55", "#b98a5c"
    big = lambda y: 1 + (y - y0) * .0008
    y = y0 + 14.0
    if kind in ("flags", "sunk"):
        while y < y1:
            w = 62 * big(y)
            x = x0 - r.uniform(0, 30)
            while x < x1:
                k = w * r.uniform(.85, 1.25)
                c = Tone(r.choice(["#f0d2a4", "#e8c49a", "#f6ddb4", "#e3bb98"] if kind == "flags" else ["#b8a48e", "#a8958a", "#c2ad94"]))
                if kind == "flags": out.append(box(round(x + 2), round(y + r.uniform(0, 3)), round(k - 4), round(w * .4), round(w * r.uniform(.13, .2)), f"down({c.light},{c.base})"))
                elif r.random() < .78:  # sunk on one side, cracked, some gone
                    out.append(put(x + k / 2, y + w * .2, path(f"M{-k / 2 + 4:.0f},{-w * .16:.0f} L{k / 2 - 9:.0f},{-w * .19:.0f} L{k / 2 - 4:.0f},{w * .13:.0f} L{-k / 2 + 8:.0f},{w * .17:.0f}Z", f"down({c.light},{c.base} 50%,{c.dark})", stroke=c.base, stroke_width=4, stroke_linejoin="round"),
                                   line(f"M{-k * .1:.0f},{-w * .17:.0f} l{k * .1:.0f},{w * .12:.0f} {-k * .08:.0f},{w * .08:.0f} {k * .12:.0f},{w * .11:.0f}", c.deep, 2.5) if r.random() < .5 else "", turn=r.uniform(-5, 5)))
                else: out += [f'<use href="#blade" transform="translate({x + k * r.uniform(.2, .8):.0f},{y + w * .3:.0f}) rotate({r.uniform(-40, 40):.0f}) scale(.3,{r.uniform(.35, .6):.2f})" fill="{r.choice(["#8a9a4c", "#a3ad5a", "#6f8546"])}"/>' for _ in range(7)]
                x += k
            y += w * .44
        if kind == "sunk": edge, bed_ = "#8a9a50", "#8c7a54"
    elif kind in ("bricks", "curve"):  # in rows, with a spirit level
        edge, bed_, j = "#9a4a3c", "#c98f74", 0
        while y < y1:
            w, h = 54 * big(y), 19 * big(y)
            x = x0 - (j % 2) * w / 2
            while x < x1:
                c = Tone(mix("#d9745a", r.choice(["#f0a070", "#b9584c", "#e8896a"]), r.random() * .7))
                at = middle(y) if kind == "curve" else 0
                out.append(box(round(x + 1.5 + at), round(y), round(w - 3), round(h - 3), 3, f"down({c.light},{c.base})"))
                x += w
            y += h
            j += 1
    elif kind == "river":  # every house in the street brought one
        edge, bed_, j = "#8fae55", "#a58460", 0
        while y < y1 + 30:
            w = 50 * big(y)
            x = x0 - (j % 2) * w / 2
            while x < x1 + w:
                c, k = Tone(r.choice(["#d8c0a4", "#b9a8a8", "#e8cfa8", "#c9a08c", "#a8b0a4", "#e0b898"])), w * r.uniform(.47, .56)
                p = [(x + math.cos(a) * k * r.uniform(.88, 1.05), y + math.sin(a) * k * .46 * r.uniform(.88, 1.05)) for a in [i * math.tau / 7 for i in range(7)]]
                out.append(path(smooth(p), f"ball({c.pale},{c.base} 55%,{c.dark})"))
                x += w
            y += w * .42
            j += 1
    elif kind == "gravel":  # raked
        edge, bed_ = "#a9734c", "down(#ecd6b0,#dcbf94)"
        v = y0
        while v < y1 + 40:  # three teeth at a time
            for k in range(3): out.append(line(f"M{middle(v) + x0:.0f},{v + k * 8 - 14:.0f} Q{middle(v):.0f},{v + k * 8 + 22:.0f} {middle(v) + x1:.0f},{v + k * 8 - 14:.0f}", "#b08a60", 2.6, opacity=.42))
            v += 36 * big(v)
        out += [oval(r.uniform(x0, x1) + middle(v), v, k, k * .6, r.choice(["#fff3d8", "#c9a27c", "#b08a74"]), opacity=.8) for k, v in [(r.uniform(2.5, 5), r.uniform(y0, y1)) for _ in range(int((x1 - x0) * (y1 - y0) / 600))]]
    else:  # single stones, one pace apart; or moss with one worn track
        if kind == "track":
            k = [(middle(v), v, 17 * big(v) + math.sin(v / 23) * 3) for v in range(int(y0) + 4, int(y1) + 40, 30)]
            d = smooth([(a - c, b) for a, b, c in k] + [(a + c, b) for a, b, c in k[::-1]])
            moss = [oval(middle(v) + r.uniform(-1, 1) * 70 * big(v), v, r.uniform(22, 52), r.uniform(7, 13), r.choice(["#7f9a4c", "#a3b356", "#6c8a4a"]), opacity=.6) for v in [r.uniform(y0, y1) for _ in range(int((y1 - y0) / 5))]]
            return group(None, group(None, *moss, filter="url(#b4)"), path(d, "down(#a98a62,#bd9a6c)", stroke="#7a8a48", stroke_width=5), inside(d, *[oval(middle(v) + s * 7, v, 9, 4, "#8f7050", opacity=.55) for s, v in zip([-1, 1] * 40, range(int(y0) + 14, int(y1), 24))]))
        y = y0 + 20
        while y < y1:
            k, c, a = 48 * big(y), Tone(r.choice(["#e3c8a4", "#d8bca0", "#ead2ae"])), middle(y)
            p = [(a + math.cos(i * .785) * k * r.uniform(.92, 1.06), y + math.sin(i * .785) * k * .4 * r.uniform(.92, 1.06)) for i in range(8)]
            out += [oval(a + 3, y + 8, k * 1.02, k * .42, "#3f5f3a", opacity=.6), path(smooth([(u, v + 5) for u, v in p]), c.deep), path(smooth(p), f"ball({c.pale},{c.light} 40%,{c.base})")]
            y += k * 1.12
        return group(None, *out)
    return group(None, path(way, bed_, stroke=edge, stroke_width=12), inside(way, *out, path(way, "none", stroke="#6b4a30", stroke_width=26, opacity=.35, filter="url(#b8)")))


# ---------------------------------------------------------------- lantern: hangs from its plate on the wall, or stands on a post

LANTERNS = {
    "old": dict(metal="#97827c", glass="#b9ab98", head="cage", old=True),
    "a": dict(metal="#5a3a44", glass="#ffc44a", head="cage"),
    "b": dict(metal="#d99a3a", glass="#ffe0a0", head="globe"),
    "c": dict(metal="#c2483f", glass="#58c07a", head="signal"),
}
POSTS = {  # Rowan's, on a post
    "old": dict(metal="#97827c", glass="#b9ab98", head="cage", post=True, old=True),
    "a": dict(metal="#3f7f5c", glass="#ffd86a", head="platform", post=True),
    "b": dict(metal="#d99a3a", glass="#ffe0a0", head="globe", post=True),
    "c": dict(metal="#7a4a6c", glass="#ffb84a", head="tiffany", post=True),
}


def lantern(metal, glass, head, post=False, old=False):
    """Its middle is (0, 0); on a post, its foot."""
    m, out = Tone(metal), []
    lit = f"down(#fffbe0,{mix(glass, '#fff2a0', .35)} 40%,{glass})" if not old else f"turn(50,{mix(glass, '#fff3dc', .3)},{glass} 50%,{mix(glass, INK, .25)})"
    if head == "cage":
        out += [line("M0,-34 V-44", m.deep, 5), path("M-27,-20 L-12,-38 H12 L27,-20 Q28,-16 24,-16 H-24 Q-28,-16 -27,-20Z", f"right({m.light},{m.base} 45%,{m.deep})"), path("M-21,-16 H21 L15,28 H-15Z", lit),
                line("M-21,-16 L-15,28 M21,-16 L15,28 M0,-16 V28 M-18,8 H18", m.base, 4), box(-18, 26, 36, 8, 3, f"right({m.light},{m.deep})")]
        if old: out += [path("M2,-14 L18,-14 L10,2 L4,-6Z", "#4a3038", opacity=.8), line("M-14,-6 L-4,8 L-10,20", "#f3e8da", 2, opacity=.8)]
    elif head == "globe": out += [box(-13, -36, 26, 13, 4, f"right({m.light},{m.base} 45%,{m.deep})"), oval(0, 4, 31, 31, f"ball(#fffdf0,{mix(glass, '#fff6c8', .5)} 55%,{glass})")]
    elif head == "signal":  # green means: come in
        out += [line("M-17,-30 C-20,-58 20,-58 17,-30", m.deep, 4.5), box(-9, -42, 18, 12, 3, m.side), path("M-23,-28 H23 L18,-36 H-18Z", m.body), box(-22, -28, 44, 58, 7, f"right({m.light},{m.base} 40%,{m.deep})"), box(-26, 27, 52, 8, 3, f"right({m.light},{m.deep})"),
                oval(0, 0, 18, 18, f"ball({GOLD.pale},{GOLD.base} 50%,{GOLD.deep})"), oval(0, 0, 13, 13, f"ball(#f4ffe0,{mix(glass, '#d8ff9a', .35)} 40%,{glass})")]
    elif head == "platform":  # a swan neck with a tin hat
        out += [line("M0,32 V-30 C0,-66 50,-66 50,-30", m.deep, 10), line("M-1.5,32 V-30 C0,-63 48,-64 48,-30", m.base, 5.5), oval(50, -4, 15, 15, f"ball(#fffdf0,{glass})"), path("M42,-34 H58 C62,-22 88,-20 90,-6 C70,0 30,0 10,-6 C12,-20 38,-22 42,-34Z", f"right({m.pale},{m.base} 45%,{m.deep})"), line("M12,-6 C30,0 70,0 88,-6", "#fff3dc", 3.5)]
    else:  # panes of coloured glass: letter 30
        d = "M-30,-18 L-12,-42 H12 L30,-18 L20,34 H-20Z"
        cells = [("M-30,-18 L-12,-42 H0 V-18Z", "#ff9a5a"), ("M30,-18 L12,-42 H0 V-18Z", "#ffd25a"), ("M-30,-18 H0 V8 H-25Z", "#58b8a8"), ("M30,-18 H0 V8 H25Z", "#e8607a"), ("M-25,8 H0 V34 H-20Z", "#ffc44a"), ("M25,8 H0 V34 H20Z", "#8a6cc0")]
        out += [*[path(a, f"ball(#fffbe0,{mix(c, '#fff2a0', .25)} 45%,{c})") for a, c in cells], *[path(a, stroke=m.deep, stroke_width=3.5, stroke_linejoin="round") for a, c in cells], path(d, stroke=m.base, stroke_width=5, stroke_linejoin="round"), line("M0,-42 V-52", m.deep, 6), oval(0, -54, 6, 6, f"ball({GOLD.pale},{GOLD.deep})")]
    halo = "" if old else oval(50 if head == "platform" else 0, 0, 78, 78, f"round({mix(glass, '#ffe58a', .5)}b0,{mix(glass, '#ffd06a', .5)}00)")
    if post:
        pole = [box(-7, -196, 14, 190, 4, f"right({m.light},{m.base} 40%,{m.deep})"), path("M-26,0 C-26,-16 -12,-14 -9,-30 H9 C12,-14 26,-16 26,0Z", f"right({m.light},{m.base} 40%,{m.deep})"), oval(0, -120, 11, 6, m.body), oval(0, -196, 14, 7, m.body)]
        return group(None, ground(0, 0, 28, 9, .5), put(0, -232, halo), group(None, *pole, put(0, -232, *out, turn=14 if old else 0), filter="url(#piece)", transform="rotate(-4)" if old else None))
    arm = [box(-9, -60, 18, 26, 5, f"right({m.light},{m.deep})")]
    if old: return group(None, group(None, *arm, oval(-4, -54, 2.5, 2.5, INK)), put(0, -46, put(0, 46, *out), turn=24, filter="url(#part)"))
    return group(None, halo, group(None, *arm, *out, filter="url(#part)"))


# ---------------------------------------------------------------- front door: stands on its threshold

DOORS = {
    "old": dict(paint_="#9fa093", frame_="#cbb69c", kind="arch", old=True),
    "a": dict(paint_="#2f948e", frame_="#fff3dc", kind="arch"),
    "b": dict(paint_="#ee6a55", frame_="#fff3dc", kind="square"),
    "c": dict(paint_="#cf9150", frame_="#a9683e", kind="oak"),
}


def scratch():
    """A bicycle, a child of seven, and exactly fast enough. Every door keeps it, at the same place."""
    long, short = "M-55,-27 C-47,-47 -28,-61 16,-57", "M-45,-27 C-38,-41 -24,-50 6,-48"
    return line(long, "#4a2830", 4.5, opacity=.5, transform="translate(1,2)") + line(long, "#f2d2a2", 3.4, stroke_dasharray="21 4.5 13 5 27 4 7 6") + line(short, "#f2d2a2", 2, stroke_dasharray="5 7 16 6 9 8", opacity=.9)


def door(paint_, frame_, kind, old=False):
    t, f, out = Tone(paint_), Tone(frame_), []
    warm = "down(#ffe9a0,#ffc66a)"
    if kind == "arch":
        out += [path("M-80,0 V-220 C-80,-306 80,-306 80,-220 V0Z", f.side), path("M-64,0 V-216 C-64,-284 64,-284 64,-216 V0Z", "#3f2630" if old else t.deep)]
        leaf_ = [path("M-64,0 V-216 C-64,-284 64,-284 64,-216 V0Z", f"turn(40,{t.light},{t.base} 50%,{t.dark})"), oval(0, -196, 31, 35, f.base), oval(0, -196, 24, 28, warm if not old else "turn(50,#b9ab98,#7a6a68)"), line("M0,-225 V-167 M-25,-196 H25", f.base, 5)]
        leaf_ += [box(a, -138, 45, 112, 8, t.dark, opacity=.55) + box(a + 3, -134, 42, 108, 7, t.base) for a in (-51, 6)] + [oval(50, -112, 7, 7, "ball(#ffe9a0,#c9803c)")]
        if old:  # the paint has let go and shows four older ones
            flakes = [((-34, -238), 15, "#c9a57c"), ((38, -74), 17, "#b98a90"), ((-36, -104), 18, "#d6c6aa"), ((30, -152), 11, "#8fb0a6"), ((-50, -166), 10, "#b98a90"), ((50, -204), 10, "#d6c6aa"), ((36, -22), 12, "#c9a57c")]
            for (x, y), k, c in flakes:
                p = [(x + a * k, y + b * k * 1.25) for a, b in ((-.7, -.3), (-.2, -1), (.5, -.9), (.55, -.2), (.9, .3), (.5, 1), (-.1, .75), (-.6, .9), (-.9, .3))]
                leaf_ += [path(smooth([(u + 2, v + 2.5) for u, v in p]), t.deep, opacity=.6), path(smooth(p), c), path(smooth([(x + (u - x) * .45 + 2, y + (v - y) * .45 + 2) for u, v in p]), mix(c, "#8f6a58", .5))]
            leaf_ += [line("M-10,-224 L4,-200 L-6,-182 M4,-200 L20,-190", "#f3e8da", 2.4)]
        else: leaf_.append(group(None, *[leaf(math.cos(i * .45) * 26, -196 + math.sin(i * .45) * 31, 1.15, i * 40, c) for i, c in enumerate(["#ee5f45", "#f7bb45", "#f28a38"] * 5) if i < 14], filter="url(#part)"))
    elif kind == "square":  # to be seen from the road
        out += [box(-80, -262, 160, 262, 4, f.side), box(-90, -282, 180, 24, 6, f.body), box(-84, -262, 168, 7, 2, f.dark), box(-62, -248, 124, 34, 3, warm), line("M-21,-248 V-214 M21,-248 V-214", f.base, 5), box(-62, -206, 124, 206, 2, t.deep)]
        leaf_ = [box(-62, -206, 124, 206, 3, f"turn(40,{t.light},{t.base} 50%,{t.dark})"), *[box(a, b, 45, h, 5, t.dark, opacity=.6) + box(a + 3, b + 4, 42, h - 4, 4, f"turn(50,{t.base},{t.light})") for a in (-51, 6) for b, h in ((-194, 78), (-74, 56))],
                 box(-22, -104, 44, 12, 5, "down(#ffe9a0,#c9803c)"), box(-16, -100, 32, 4, 2, "#7a4a34"), oval(0, -150, 12, 12, "none", stroke="#e8b050", stroke_width=5), oval(0, -162, 6, 6, "ball(#fff0b0,#c9803c)"), oval(52, -100, 6.5, 6.5, "ball(#ffe9a0,#c9803c)")]
    else:  # bare oak; one sees who is coming
        d = "M-64,0 V-222 Q-62,-250 0,-254 Q62,-250 64,-222 V0Z"
        out += [path("M-84,0 V-232 Q-82,-276 0,-282 Q82,-276 84,-232 V0Z", f"right({f.light},{f.base} 40%,{f.deep})"), line("M-74,-10 V-226 Q-70,-262 0,-268 Q70,-262 74,-226", f.pale, 2.5, opacity=.5), path(d, t.deep)]
        leaf_ = [path(d, f"right({t.light},{t.base} 45%,{t.dark})"), inside(d, *[line(f"M{x},0 V-260", t.deep, 3.5, opacity=.65) + line(f"M{x + 3},0 V-260", t.pale, 2, opacity=.5) for x in (-38, -13, 13, 38)], *[line(f"M{x},{y} q3,-20 0,-44", t.dark, 2, opacity=.6) for x, y in ((-52, -70), (-26, -90), (2, -60), (26, -30), (50, -140), (-50, -190))]),
                 *[path(f"M-64,{y - 6} H-10 q14,-2 18,6 q-4,8 -18,6 H-64Z", "down(#6a4a5c,#3f2a38)") + oval(-52, y, 3, 3, "#b898a0") + oval(-24, y, 3, 3, "#b898a0") for y in (-88, -218)],
                 box(-25, -196, 50, 54, 8, "down(#6a4a5c,#3f2a38)"), box(-19, -190, 38, 42, 4, warm), line("M0,-190 V-148 M-19,-169 H19", "#4a3040", 4), oval(46, -112, 9, 9, "none", stroke="#4a3040", stroke_width=5)]
    turn = group(None, *leaf_, scratch(), transform="rotate(-2.2 -64 0)" if old else None)
    return group(None, *out, turn, box(-88, -6, 176, 12, 4, f"down({STONE.pale},{STONE.dark})"), filter="url(#part)")
