"""Rowan's jars, his garden, and the wall where they stand."""
import draw, hosts, poses
from kit import *
from pieces import inside
from recipes import drawn
from things import glow, spark
from trees import maple

GLASS = "M-92,-176 C-100,-160 -102,-140 -102,-120 V-34 Q-102,0 -66,0 H66 Q102,0 102,-34 V-120 C102,-140 100,-160 92,-176Z"
LID = "M-96,-190 Q-104,-238 -60,-238 H60 Q104,-238 96,-190 L84,-176 L62,-190 L40,-176 L18,-190 L-4,-176 L-26,-190 L-48,-176 L-70,-190 L-86,-176Z"


def berry(x, y, turn):
    return put(x, y, path("M0,27 C-14,22 -29,2 -25,-12 C-20,-26 20,-26 25,-12 C29,2 14,22 0,27Z", "ball(#ff8a7a,#e23c4e 55%,#a81f3a)", stroke="#8a1a30", stroke_width=2), path("M0,-14 L-18,-20 L-9,-24 L0,-32 L9,-24 L18,-20Z", "#6fae4a"), *[oval(a, b, 2, 3, "#ffe08a") for a, b in ((-10, -4), (2, 2), (12, -6), (-4, 12), (8, 12))], turn=turn)


def jar(rows, lid=False):
    """200 wide and 240 high; its foot stands on (0, 0)."""
    r = random.Random(5)
    berries = "".join(berry(-66 + i * 44 + k % 2 * 22 + r.uniform(-5, 5), -30 - k * 38, r.uniform(-40, 40)) for k in range(rows) for i in range(4 - k % 2))
    out = group(None, path(GLASS, "down(#f2fffb,#cfeae6)"), filter="url(#part)") + inside(GLASS, berries) + path(GLASS, "right(#ffffff70,#ffffff00 30%,#7fb8b800 70%,#5fa0a050)", stroke="#7fb4b0", stroke_width=4) + line("M-78,-150 Q-84,-80 -78,-40", "#ffffff", 13, opacity=.85)
    out += group(None, box(-84, -196, 168, 26, 12, "down(#e9f6f3,#a9cfca)"), filter="url(#part)")
    return out + (group(None, path(LID, "down(#ff8a72,#dc4150)"), filter="url(#part)") + line("M-88,-200 H88", "#fff3dc", 8) if lid else "")


def rowan():
    """He shows what is in the jar beside him."""
    return hosts.whole(hosts.dressed(hosts.people.rowan, extra2=[]), "happy", poses.POSES["point"])


TREES = ((-1020, 1.7, "gold", 3), (-700, 1.4, "rose", 8), (-430, 1.5, "gold", 3), (20, 1.2, "orange", 5), (440, 1.6, "rose", 6), (820, 1.4, "gold", 9), (1060, 1.7, "orange", 4))
GARDEN = box(-1100, -460, 2200, 920, 0, "down(#bfe8e0,#fff0cc 60%,#f6c48c)") + "".join(maple(x, 280 + s * 12, s, c, seed, 150) for x, s, c, seed in TREES) + oval(0, 620, 1900, 400, "down(#b9d265,#86a84c)")


def card(edge, lip, top, low):
    """160 x 176, with 20 around it for the shadow."""
    return group(None, box(-80, -75, 160, 163, 50, lip), box(-80, -88, 160, 163, 50, edge), filter="url(#lift)") + box(-72, -81, 144, 147, 43, f"down({top},{low})")


def framed(*paints): return dict(drawn(200, 216, card(*paints)), border=[74, 76, 74, 86])


PICTURES = {
    "jars-garden": drawn(2200, 920, GARDEN),
    "jars-rowan": dict(canvas=[620, 560], layers=[dict(svg=draw.elements(rowan()), scale=0.9, at=[0, 560])]),
    "jars-wall": drawn(64, 250, box(-32, -125, 64, 250, 0, "#934f38"), box(-32, 118, 64, 7, 0, "#6a3329", opacity=.6), box(-32, -125, 64, 4, 0, "#b3714c", opacity=.5)),
    "jars-plank": dict(drawn(160, 90, group(None, box(-70, -30, 140, 44, 10, "down(#f0bc84,#c98350)"), filter="url(#lift)")), border=[40, 40, 40, 40]),
    "jars-done": framed("#8fbf7a", "#5f8f52", "#f4ffe6", "#d9f0bd"),
    "jars-now": framed("#f2a52e", "#b9600f", "#fffbe6", "#ffdf8a"),
    "jars-later": framed("#d9b48a", "#a97c50", "#fbeed6", "#ecd2a6"),
    "jars-full": drawn(230, 264, jar(4, True), middle=(0, -122)), "jars-half": drawn(230, 264, jar(2), middle=(0, -122)), "jars-empty": drawn(230, 264, jar(0), middle=(0, -122)),
    "jars-show": drawn(340, 410, jar(4, True), spark(-70, -220, 26), spark(80, -150, 30, 8), middle=(0, -122), scale=1.5),
    "icon": drawn(140, 140, put(0, 58, jar(3), s=.5)),
}
