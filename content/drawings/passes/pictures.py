"""Writes what the battle passes show as recipes for the baker: python3 pictures.py FOLDER

Each file of themes/ is a season: its host, place, sign and colours. All of them share the pictures of their windows."""
import json, os, sys
HERE = os.path.dirname(os.path.abspath(__file__))
import hosts, draw, event, offers, places
from places import awning, layer, lights
from things import *

WHITE, CREAM, EDGE, LIP = "#ffffff", "#fffaf0", "#d99a5b", "#b9743f"


class Book:
    def __init__(self, bundle): self.bundle, self.pictures, self.templates, self.clips, self.animators = bundle, {}, {}, {}, {}

    def add(self, name, w, h, *parts, middle=(0, 0), sharp=1, **more):
        """'middle' is the place of the drawing that lies in the middle of the picture."""
        layers = [part if isinstance(part, dict) else layer(part) for part in (parts if any(isinstance(p, dict) for p in parts) else ["".join(parts)])]
        if sharp != 1 or middle != (0, 0): layers = [dict(layers=layers, scale=sharp, at=[-middle[0] * sharp, -middle[1] * sharp])]
        self.pictures[name] = dict(canvas=[round(w * sharp), round(h * sharp)], layers=layers, **more)

    def framed(self, name, w, h, border, *parts, **more): self.add(name, w, h, *parts, border=[border] * 4 if isinstance(border, int) else border, **more)

    def write(self, folder, file):
        for kind in ("pictures", "templates"):
            recipes = {"pictures": self.pictures} if kind == "pictures" else dict(templates=self.templates, clips=self.clips, animators=self.animators)
            if not recipes[kind]: continue
            os.makedirs(f"{folder}/{kind}", exist_ok=True)
            with open(f"{folder}/{kind}/{file}.json", "w") as out: json.dump({"bundle": self.bundle, **recipes}, out)


def plate(w, h, r, fill, lift=0, **a): return box(-w / 2, -h / 2 + lift, w, h, r, fill, **a)


# ---------------------------------------------------------------- chests, for everybody

def chests():
    """Shut ones for cards and bars; in parts, and larger, for the overlay that opens them."""
    book = Book("MainUi")
    for kind in CHESTS:
        book.add(f"chest-{kind}", 312, 380 if kind == "big" else 312, chest(kind), middle=(0, -40 if kind == "big" else -9), sharp=.9)
    for kind in CHESTS:
        book.add(f"chest-{kind}-box", 312, 168, chest(kind, "box"), middle=(0, 52), sharp=1.6)
        height, middle = (245, -109.5) if kind == "big" else (156, -74)  # with room for the crown; it turns about the same place
        book.add(f"chest-{kind}-lid", 324, height, chest(kind, "lid"), middle=(0, middle), sharp=1.6)
    book.add("chest-inside", 312, 60, hollow(), middle=(0, -30), sharp=1.6)
    return book


# ---------------------------------------------------------------- what the windows are made of

def card(edge, lip, face, sunk=False):
    out = "" if sunk else plate(176, 176, 46, lip, 6)
    return group(None, out, plate(176, 176, 46, edge, 2 if sunk else -6), filter="url(#press)") + box(-81, -82 + (8 if sunk else 0), 162, 163, 40, face)


def knob(r, ring, face, *parts): return group(None, oval(0, 0, r, r, ring), filter="url(#press)") + oval(0, 0, r * .83, r * .83, face) + "".join(parts)


def padlock(s=1.0):
    body = group(None, path("M-17,-4 V-14 C-17,-36 17,-36 17,-14 V-4", "none", stroke="#8d97a8", stroke_width=9), box(-25, -6, 50, 38, 10, "down(#ffb45a,#e0702a)"), filter="url(#part)")
    return put(0, -2, body, oval(0, 10, 5, 5, "#6a2f1c"), box(-2.5, 10, 5, 13, 2, "#6a2f1c"), s=s)


def windows():
    book = Book("pass-ui")
    white = "down(#ffffff,#b9b9c6)"
    book.framed("pass-stripe", 160, 400, 60, plate(160, 400, 54, "down(#ffffff,#e4efe8)"))
    book.framed("pass-stripe-gold", 176, 416, 68, group(None, plate(160, 400, 54, "#b5620f"), filter="url(#press)"), plate(148, 388, 48, "down(#ffe27a,#ffbe3a 50%,#f79a2e)"), plate(146, 386, 47, "none", stroke="#fff6c0", stroke_width=5, opacity=.8))
    for name, paints in dict(free=("#d99a5b", "#b9743f", "down(#fffdf6,#ffeccb)"), gold=("#d8871f", "#a8550c", "down(#fffdf2,#ffedb4)"), take=("#5ec25a", "#2b7f3a", "down(#ffffff,#e4fbc6)"), film=("#a37bd6", "#5d2f99", "down(#ffffff,#efe0ff)")).items():
        book.framed(f"pass-card-{name}", 204, 204, 72, card(*paints))
        if name in ("free", "gold"): book.framed(f"pass-card-{name}-taken", 204, 204, 72, card(*paints, True))
    book.framed("pass-card-edge", 204, 204, 72, card("#ffffff", "#b4a494", "none"))
    book.framed("pass-card-face", 204, 204, 72, box(-81, -82, 162, 163, 40, "down(#fffdf2,#ffedb4)"))
    book.add("pass-light", 420, 130, oval(0, 0, 206, 62, "round(#ffffff,#ffffff00)"), soft=2)
    book.add("pass-card-rays", 380, 170, put(0, 0, rays(0, 0, 190, 14, "#ffc23e", 6, .75), sx=1, s=.46), soft=2)
    book.add("pass-gleam", 220, 300, group(None, path("M20,-150 H70 L-30,150 H-80Z", WHITE, opacity=.8), path("M86,-150 H102 L2,150 H-14Z", WHITE, opacity=.6), filter="url(#b8)"), soft=2)
    book.add("pass-disc", 108, 112, knob(46, CREAM, "down(#ffd768,#f2952e)"))
    book.add("pass-disc-ring", 108, 112, knob(46, WHITE, WHITE))
    book.add("pass-disc-later", 84, 84, oval(0, 0, 38, 38, "down(#ffffff,#a8a8b8)"))
    book.add("pass-stage", 128, 132, knob(56, CREAM, "down(#ffd768,#f2952e)"))
    book.add("pass-lock", 92, 96, knob(40, CREAM, "down(#ffe07a,#ef8a2a)", padlock(.62)))
    book.add("pass-lock-large", 116, 120, knob(50, CREAM, "down(#ffe07a,#ef8a2a)", padlock(.84)))
    book.add("pass-loupe", 92, 96, knob(38, CREAM, "down(#fffdf6,#ffe6bd)", oval(-4, -4, 14, 14, "none", stroke="#7b3b2e", stroke_width=7), line("M7,7 L18,18", "#7b3b2e", 9)))
    book.add("pass-check", 92, 96, knob(36, CREAM, "down(#9be873,#3fae4a)", line("M-14,2 L-4,12 L16,-11", WHITE, 9)))
    book.framed("pass-border", 36, 36, 16, group(None, plate(20, 20, 9, "#fff3c8"), filter="url(#press)"), plate(12, 12, 5, "#f0a030"))
    book.framed("pass-tab", 128, 96, [46, 44, 46, 44], group(None, plate(112, 80, 36, CREAM), filter="url(#press)"))
    book.framed("pass-tab-in", 98, 66, 30, plate(98, 66, 30, "down(#ffffff,#c4c4d0)"), box(-35, -28, 70, 22, 11, WHITE, opacity=.5))
    book.framed("pass-tab-gold", 98, 66, 30, plate(98, 66, 30, "down(#ffe27a,#f0902a)"), box(-35, -28, 70, 22, 11, WHITE, opacity=.4))
    book.add("pass-crown", 80, 72, sign("crown", 0, 0, 56, "#fffbe6"))
    book.framed("pass-prize", 220, 560, 92, group(None, plate(196, 536, 64, "#ffcf5a"), filter="url(#hung)"), plate(180, 520, 56, "down(#a86ae0,#5d2f99)"))
    book.add("pass-prize-rays", 640, 640, glow(0, 0, 310, "#ff9a5a", .7), rays(0, 0, 320, 16, "#e3b0ff", 6, .8), rays(0, 0, 240, 12, "#ffd9f0", 18, .5, .3), glow(0, 0, 190, "#ffb86a", .9), soft=2)
    book.add("pass-more", 200, 204, group(None, oval(0, 4, 88, 88, "#3a1560"), oval(0, 0, 88, 88, CREAM), oval(0, 0, 80, 80, "down(#cfa0f5,#7a3fbc)"), filter="url(#press)"), rays(0, 0, 78, 12, "#ffe9a0", 8, .7), put(0, 8, chest("big"), s=.37))
    book.add("pass-spark", 120, 140, spark(0, 0, 60))
    book.add("pass-how", 348, 356, group(None, oval(0, 0, 164, 164, "#12383a"), filter="url(#press)"), oval(0, 0, 156, 156, "down(#fffdf6,#ffe6bd)"))
    book.add("pass-golden-ticket", 220, 170, ticket(0, 0, 196, turn=-16))
    book.add("pass-golden", 780, 480, ticket(0, 0, 720, kind=None, turn=-3))
    book.add("bp_regular_ticket", 180, 132, ticket(0, 0, 150, ("#ff9c7c", "#ee4f52", "#a8253c"), "leaf"))
    book.add("bp_short_ticket", 180, 132, ticket(0, 0, 150, ("#b5e6ff", "#3f9be4", "#1f57a6"), "snow"))
    book.add("pass-party", 1296, 1440, plate(1296, 1440, 0, "down(#5a2048,#3a1440 55%,#241030)"), put(0, -260, glow(0, 0, 760, "#ff7a3a", .7), rays(0, 0, 900, 16, "#ffc04a", 6, .75), rays(0, 0, 650, 12, "#fff0a8", 20, .5, .3), glow(0, 0, 440, "#ffe08a", .9)), soft=2)
    return book


def grounds():
    """In the colours of a pass; its offers stand on it, too."""
    book = Book("MainUi")
    book.framed("pass-ground", 240, 400, [76, 76, 76, 76], plate(240, 400, 70, "down(#ffffff,#b9b9c6)"))
    book.framed("pass-ground-edge", 280, 300, 100, group(None, plate(240, 260, 76, "#f0b04a"), filter="url(#hung)"))
    return book


# ---------------------------------------------------------------- seasons

DECORS = {"lamp": (places.P.lamp, places.P.LAMPS, .22), "sofa": (places.P.sofa, places.P.SOFAS, .3), "fireplace": (places.P.fireplace, places.P.FIRES, .27)}


def photo(*decors):
    """One or two decors of the pass in their room, by their names in the library."""
    d = "M-100,-84 H100 V62 H-100Z"

    def stand(name, x, y):
        kind, number = name.split("-")
        draw_it, looks, size = DECORS[kind]
        return put(x, y, draw_it(**looks["abcdefgh"[int(number) - 1]]), s=size)
    spots = [(0, 46)] if len(decors) == 1 else [(-20, 48), (72, 40)]
    return group(None, box(-116, -100, 232, 206, 16, CREAM), filter="url(#press)") + inside(d, box(-100, -84, 200, 150, 0, "down(#d9f0e0,#aedbc9)"), box(-100, 24, 200, 60, 0, "down(#d9955c,#eeb074)"), *[stand(name, *spot) for name, spot in zip(decors, spots)])


def ribbon(paints):
    """The band, and what hangs from its left end."""
    a, b, c, tail, dark = paints
    band = group(None, plate(320, 128, 40, c), plate(320, 121, 40, f"down({a},{b} 55%,{c})", -3), filter="url(#hung)") + box(-144, -55, 288, 46, 23, "down(#ffffff9a,#ffffff1c)") + line("M-120,42 H120", WHITE, 3, opacity=.35, stroke_dasharray="10 12")
    end = group(None, path("M-52,-48 H52 V48 H-52 L-24,0Z", f"down({tail},{dark})"), filter="url(#press)")
    return band, end


def saying():
    """A bubble beside the host, who stands at its left or, on wide screens, above it."""
    tail = lambda name, turn, **places: {"name": name, "rect": {"anchors": "center", "size": [0, 0]}, "components": {"TurningPlace": places}, "children": [{"name": "Tail", "rect": {"anchors": "center", "size": [84, 56]}, "angles": turn, "components": picture("frame-bubble-tail")}]}
    stretched = lambda offsets, **part: {"rect": {"anchors": "stretch", "offsets": offsets}, "components": part}
    picture = lambda name, **more: {"Image": {"sprite": name, "catchesTouches": False, **more}}
    return {"rect": {"anchors": "center", "size": [300, 130]}, "components": {"CanvasGroup": {"blocksTouches": False}}, "children": [
        tail("Left", -90, upright={"anchor": [0, .5], "position": [-18, -16]}, wide={"scale": 0}),
        tail("Up", 180, upright={"scale": 0}, wide={"anchor": [.5, 1], "position": [30, 18]}),
        {"name": "Frame", **stretched([-10, -16, -10, -6], **picture("frame-bubble", mode="Sliced"))},
        {"name": "Text", **stretched([22, 14, 22, 10], Label={"text": "", "size": 42, "minSize": 26, "font": "Poetsen_One_MG", "color": "#7b3b2e"})}]}


class Season:
    def __init__(self, theme): self.theme, self.host = theme, hosts.HOSTS[theme["host"]]

    def figure(self, mood, x, y, s, cut=None):
        """A layer of people's own text; what lies below 'cut' is left out."""
        svg = self.host[mood]()
        if cut is not None: svg = draw.inside(f"M-600 -1300H600V{-cut}H-600Z", svg)
        return dict(svg=draw.elements(svg), at=[x, y], scale=s)

    def behind(self, x, y, s):
        """To the waist, which lies higher in tall people."""
        waist = self.theme.get("waist", 440)
        return [self.figure("calm", x, y + waist * 1.3 * s, 1.3 * s, waist)]

    def place(self, w, y, x, s, front=0, **more):
        return getattr(places, self.theme["place"])(w, y, x, s, front, self.behind, **self.look(), **more)

    def look(self): return {"look": self.theme["look"]} if "look" in self.theme else {}

    def awning(self, *where): return awning(*where, *self.theme.get("awning", []))

    def header(self):
        """1080 wide, with the host to the waist; (0, 0) of the drawing is its upper left corner."""
        if self.theme["place"] == "stall": return self.place(1080, 442, 640, .51, 90) + [layer(self.awning(0, 1080, -46, 88), lights(-30, 1120, 34, 184, 24))]
        return self.place(1080, 480, 446, .6, 60, fire=912, pane=180) + [layer(lights(-30, 1120, 10, 184, 26))]

    def side(self):
        """460 x 1080, for wide screens."""
        if self.theme["place"] == "stall": return self.place(600, 880, 262, .8, 220) + [layer(self.awning(-40, 560, -40, 120), lights(-30, 560, 76, 184, 26))]
        return self.place(600, 1088, 240, 1, 60, fire=520, pane=60) + [layer(lights(-30, 560, 40, 184, 26))]

    def card(self):
        """The host's place, without the host: 1440 x 1920, so that it also covers wide screens."""
        nobody = lambda x, y, s: []
        ground = [box(-40, 1400, 1520, 600, 0, "down(#c98a52,#a85f3c 40%,#7a3f34)"), *[line(f"M{720 + i * 130},1400 L{720 + i * 260},2300", "#7a3f34", 4, opacity=.45) for i in range(-8, 9)], box(-40, 1398, 1520, 60, 0, "down(#3a162680,#3a162600)")]
        if self.theme["place"] == "stall": back = places.stall(1440, 1130, 740, .96, 300, nobody, **self.look())
        else: back = places.fireside(1440, 1400, 720, 1.05, 0, nobody, fire=1130, pane=360, hearth=0, **self.look())
        return back + [layer(*ground, glow(720, 900, 620, "#fff3c0", .6))]

    def face(self):
        k, x, y = self.host["face"]
        ring = draw.path("M0 -66C37 -66 66 -37 66 0C66 37 37 66 0 66C-37 66 -66 37 -66 0C-66 -37 -37 -66 0 -66Z", f"down({self.theme['edge']},{self.theme['deep']})")
        clip = "M0 -62C34 -62 62 -34 62 0C62 34 34 62 0 62C-34 62 -62 34 -62 0C-62 -34 -34 -62 0 -62Z"
        return draw.elements(ring + draw.inside(clip, draw.put(hosts.bust(self.host["portrait"], "happy"), x, y, 0, k)))

    def write(self, folder):
        t, book = self.theme, Book(self.theme["bundle"])
        book.add("bpWindowFullBg", 1080, 600, *self.header(), middle=(540, 300), room=40)
        book.add("bpWindowFullBgWide", 460, 1080, *self.side(), middle=(230, 540), room=40)
        book.add("bpCardBg", 1440, 1920, *self.card(), middle=(720, 960), soft=2, room=40)
        marks = "".join(sign(t["sign"], x, y, 54, WHITE) for x, y in ((-96, -80), (90, 74)))
        book.add("bpWindowDecor", 380, 340, group(None, marks, opacity=.13))
        book.add("decorsPreview", 260, 236, photo(*t["photo"]))
        book.add("character", 760, 1330, self.figure("calm", 0, 625, 1.3), trim=True)
        book.add("characterGlad", 900, 1000, self.figure("glad", 0, 1040, 1.3, 440), trim=True)
        book.pictures["icon"] = dict(canvas=[140, 140], layers=[dict(svg=self.face())])
        band, end = ribbon(t["ribbon"])
        book.framed("bpRibbon", 360, 166, [70, 60, 70, 60], band)
        book.add("bpRibbonTail", 124, 120, end)
        book.templates["header"] = saying()
        book.write(folder, t["bundle"])


if __name__ == "__main__":
    folder = sys.argv[1]
    chests().write(folder, "chests")
    windows().write(folder, "pass-ui")
    shared = grounds()
    offers.shared(shared)
    shared.write(folder, "pass-offers")
    for name, draw_into in {**offers.BUNDLES, **event.BUNDLES}.items():
        book = Book(name)
        draw_into(book)
        book.write(folder, name)
    for name in sorted(os.listdir(f"{HERE}/themes")):
        with open(f"{HERE}/themes/{name}") as theme: Season(json.load(theme)).write(folder)
