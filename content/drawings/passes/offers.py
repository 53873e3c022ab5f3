"""What is sold with the passes. The stages take the colours of the pack, the hosts come out of their seasons."""
import places
from places import layer
from things import *

WIDE, HIGH, FLOOR = 880, 850, 290  # of a stage, and where its ground begins, from the middle
RED, BLUE = ("#ff9c7c", "#ee4f52", "#a8253c"), ("#b5e6ff", "#3f9be4", "#1f57a6")


def sheet(w, h, r): return f"M{r - w / 2},{-h / 2}H{w / 2 - r}q{r},0 {r},{r}V{h / 2 - r}q0,{r} {-r},{r}H{r - w / 2}q{-r},0 {-r},{-r}V{r - h / 2}q0,{-r} {r},{-r}Z"


STAGE = sheet(WIDE, HIGH, 50)
HALF = f"M-80,{HIGH / 2}L80,{-HIGH / 2}H{WIDE}V{HIGH / 2}Z"  # the right one


def burst(r):
    """For how much less something costs."""
    points = [(r * (1 if i % 2 else .87) * math.sin(math.tau * i / 32), -r * (1 if i % 2 else .87) * math.cos(math.tau * i / 32)) for i in range(32)]
    star = "M" + " L".join(f"{x:.1f},{y:.1f}" for x, y in points) + "Z"
    return group(None, path(star, "#fffaf0", stroke="#fffaf0", stroke_width=14, stroke_linejoin="round"), filter="url(#lift)") + path(star, "down(#ff9a78,#dc4150)")


def tag(w, h):
    """A price on a string, which hangs from above."""
    d = f"M{-w / 2},58 L-30,0 Q0,-14 30,0 L{w / 2},58 V{h - 26} Q{w / 2},{h} {w / 2 - 26},{h} H{26 - w / 2} Q{-w / 2},{h} {-w / 2},{h - 26}Z"
    return group(None, path(d, "#fffaf0", stroke="#fffaf0", stroke_width=14, stroke_linejoin="round"), filter="url(#lift)") + path(d, "down(#ff9a78,#dc4150)") + oval(0, 28, 14, 14, "#fffaf0")


def clouds(w):
    """What the furniture rises from; they hide where the hosts end."""
    puffs = [(-w / 2 + w * i / 8, 74 + i * 37 % 50) for i in range(9)]
    return inside(STAGE, put(0, HIGH / 2, group(None, *[oval(x, 0, r * 1.25, r, "down(#ffffff,#a9cdee)") for x, r in puffs], filter="url(#lift)")))


def snow(): return "".join(oval(90 + i * 83 % 330, -360 + i * 137 % 640, 7 + i % 3 * 3, 7 + i % 3 * 3, "#ffffff", opacity=.85) for i in range(16))


def shared(book):
    """Parts of their windows."""
    white = inside(STAGE, box(-WIDE / 2, -HIGH / 2, WIDE, HIGH, 0, "down(#ffffff,#b9b9c8)"), put(0, 40, rays(0, 0, 760, 16, "#ffffff", 4, .8), glow(0, 0, 380, "#ffffff", .8)))
    book.add("offer-light", 896, 866, white, soft=2)
    book.add("offer-floor", 896, 866, inside(STAGE, box(-WIDE / 2, FLOOR, WIDE, HIGH, 0, "down(#d0d0d8,#ffffff)")), soft=2)
    book.add("offer-edge", 896, 866, path(STAGE, "none", stroke="#fffaf0", stroke_width=8))
    book.add("offer-halves", 896, 866, inside(STAGE, box(-WIDE / 2, -HIGH / 2, WIDE, HIGH, 0, "down(#8fdcb8,#2f8a72)"), path(HALF, "down(#a9dcff,#4f86cf)"), snow(), line(f"M80,{-HIGH / 2}L-80,{HIGH / 2}", "#fffaf0", 12)))
    book.add("offer-rays", 896, 866, inside(STAGE, rays(0, 60, 800, 20, "#ffffff", 4, 1)), soft=2)
    book.add("offer-glow", 640, 640, glow(0, 0, 310, "#ffffff", .9), soft=2)
    book.add("offer-clouds", 896, 866, clouds(WIDE))
    book.add("offer-burst", 260, 268, burst(112))
    book.add("offer-tag", 330, 250, put(0, -100, tag(290, 210)))
    book.add("golden-ticket-large", 660, 480, ticket(0, 0, 580, turn=-5))
    book.add("offer-ticket-red", 340, 250, ticket(0, 0, 290, RED, turn=-9))
    book.add("offer-ticket-blue", 340, 250, ticket(0, 0, 290, BLUE, turn=7))
    book.add("offer-plus", 92, 96, group(None, oval(0, 0, 38, 38, "#fffaf0"), filter="url(#press)"), oval(0, 0, 31, 31, "down(#9be873,#3fae4a)"), line("M-15,0 H15 M0,-15 V15", "#ffffff", 10))


def image(name, w, h): return {"rect": {"anchors": "center", "size": [w, h]}, "components": {"Image": {"sprite": name, "catchesTouches": False}}}


def sale(book):
    """The golden pass for less: furniture in the back, the host before it."""
    P = places.P
    room = inside(STAGE, put(-290, 340, P.lamp(**P.LAMPS["b"]), s=.9), put(250, 334, P.fireplace(**P.FIRES["b"]), s=.76))
    book.add("sale-room", 896, 866, room)
    book.templates["decorImg"] = image("sale-room", 896, 866)
    book.templates["char"] = {"rect": {"anchors": "center", "pivot": [.5, 0], "size": [760, 740]}, "components": {"Image": {"keepsShape": True, "catchesTouches": False}, "BattlePassSaleOfferCharImage": {"image": ""}}}
    book.add("icon", 190, 190, ticket(0, 8, 170, turn=-12), put(46, -44, burst(36)))


def longer(book):
    """More time: leaves fall while one thinks about it."""
    for i, colour in enumerate(("#ff9a4c", "#ee5f45", "#ffc93e")): book.add(f"leaf-{i + 1}", 84, 84, sign("leaf", 0, 0, 62, colour))
    spots = ((-430, 0, 1), (-250, .45, 2), (-60, .2, 3), (120, .7, 1), (300, .1, 2), (450, .55, 3))
    fall = lambda at: [[0, 560 - 1400 * at], [7 * (1 - at), -840, "step"], [7 * (1 - at) + .001, 560], [7, 560 - 1400 * at]]
    turn = lambda at: [[0, 360 * at], [7, 360 * at + 360]]
    leaves = [{"name": f"Leaf{i}", "rect": {"anchors": "center", "position": [x, 0], "size": [70, 70]}, "components": {"Image": {"sprite": f"leaf-{kind}", "color": "#ffffffd0", "catchesTouches": False}}} for i, (x, _, kind) in enumerate(spots)]
    book.templates["leaves"] = {"rect": {"anchors": "center", "size": [0, 0]}, "components": {"Animator": {"controller": "FallingLeaves"}}, "children": leaves}
    linear = lambda keys: [[*key, "linear"] if len(key) == 2 else key for key in keys]
    book.clips["FallingLeaves_Idle"] = {"length": 7, "loops": True, "tracks": {f"Leaf{i}:{what}": linear(keys(at)) for i, (_, at, _) in enumerate(spots) for what, keys in (("anchoredY", fall), ("angle", turn))}}
    book.animators["FallingLeaves"] = {"states": {"Idle": "FallingLeaves_Idle"}}
    book.pictures["icon"] = dict(canvas=[190, 190], layers=[dict(svg=elements(ticket(-8, 20, 160, turn=-12))), places.icon("stopwatch", 40, -34, 92)])


def both(book):
    """Its window shows things that the passes give."""
    book.add("icon", 190, 190, ticket(-18, -24, 140, BLUE, turn=10), ticket(12, 28, 150, RED, turn=-10))


BUNDLES = {"offer-pass-sale": sale, "offer-pass-time": longer, "offer-both-passes": both}
