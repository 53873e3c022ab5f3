"""Writes what events need of people and animals: python3 pictures.py FOLDER"""
import json, os, sys
HERE = os.path.dirname(os.path.abspath(__file__))
sys.path += [f"{HERE}/../home", f"{HERE}/../people"]
import cast as people, dip, draw, figure
from cat import cat
from kit import *
from pieces import inside

CAT = dict(about="Basil looks over the edge of a ribbon, 60 below the middle.", canvas=[260, 200], layers=[dict(svg=elements(cat(0, 60, 1.75, "peering")))])


# ---------------------------------------------------------------- Rowan's jars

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


def standing(drawing): return dict(canvas=[230, 264], layers=[dict(svg=elements(put(0, 122, drawing)))])


def tree(x, y, r, light, dark): return box(x - r * .09, y - r * .2, r * .18, r * 1.3, 8, "#8a5a44") + "".join(oval(x + a * r, y + b * r, r * c, r * c * .94, f"ball({light},{dark})") for a, b, c in ((-.5, -.1, .55), (.5, -.12, .56), (0, -.5, .66), (0, 0, .6)))


GARDEN = box(-1100, -460, 2200, 920, 0, "down(#bfe8e0,#fff0cc 70%)") + "".join(tree(x, 60, r, a, b) for x, r, a, b in ((-860, 250, "#ffd76a", "#e88a34"), (-400, 230, "#ff9a6a", "#d9564a"), (150, 200, "#ffc46a", "#e07a34"), (480, 250, "#ff9a8a", "#cf4a5a"), (900, 260, "#ffd76a", "#e88a34"))) + oval(0, 520, 1500, 330, "down(#b9d265,#86a84c)")
JARS = {
    "jars-garden": dict(canvas=[2200, 920], layers=[dict(svg=elements(GARDEN))]),
    "jars-rowan": dict(canvas=[560, 700], layers=[dict(svg=draw.elements(figure.bust(people.rowan, "happy", "front")), at=[0, 60], scale=1.0)]),
    "jars-full": standing(jar(4, True)), "jars-half": standing(jar(2)), "jars-empty": standing(jar(0)),
    "icon": dict(canvas=[140, 140], layers=[dict(svg=elements(put(0, 58, jar(3), s=.5)))]),
}


def write(folder, bundle, pictures, templates=None):
    """`templates` holds clips and animators, too."""
    for kind, content in dict(pictures=dict(pictures=pictures), templates=templates).items():
        if not content: continue
        os.makedirs(f"{folder}/{kind}", exist_ok=True)
        with open(f"{folder}/{kind}/{bundle}.json", "w") as file: json.dump(dict(bundle=bundle, **content), file)


if __name__ == "__main__":
    write(sys.argv[1], "daily-bonus", {"daily-cat": CAT})
    write(sys.argv[1], "event-jars", JARS)
    write(sys.argv[1], "event-dip", dip.pictures(), dip.templates())
    write(sys.argv[1], "MainUi", {"gacha_money": dip.picture(160, 160, dip.token(74), sharp=1)})
