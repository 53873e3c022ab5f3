"""The people who stand behind a pass, from head to foot. The origin lies on the ground between the feet."""
import os, sys
sys.path.append(f"{os.path.dirname(os.path.abspath(__file__))}/../people")
from math import cos, radians, sin
import cast as people
from clothes import *
from extras import *
from figure import *
from poses import POSES, posed

HIDDEN = {20: (26, 29), 27.5: (29,), 35: (37,), 73: (37,), 28.9: (35, 37), 34: (35, 37)}  # by what is worn over it


def joint(bone, bones, pose):
    """Where a bone's pivot lies."""
    px, py = 0, 0
    while bone:
        parent, x, y = bones[bone]
        a = radians(turned(pose, parent)[0]) if parent else 0
        px, py = px + x, py + y * turned(pose, parent)[1]
        px, py, bone = px * cos(a) - py * sin(a), px * sin(a) + py * cos(a), parent
    return px, py


def ordered(layer, bone, pose):
    """The layer of a limb's part in a pose."""
    if not bone.startswith(("arm", "forearm", "hand")): return layer
    if bone[-1] in pose.get("over", "") and layer >= 70: return layer + 25
    return layer


def whole(who, mood, pose, view="side"):
    b, hands = build(who), pose.get("hands", who["hands"])
    pose, bones = posed(pose), skeleton(b)
    things = [thing for wears in who["wears"].values() for thing in wears]
    parts = turned_to(view, who, naked(b, who["skin"], hands)) + worn(who, things, view)
    parts += [(HEAD[name], "head", svg) for name, svg in face(who, mood, view).items() if name not in ("ears", "ear")] + hair(who, view, "earrings" in who["wears"])
    layers = {layer for layer, *_ in parts}
    parts = [p for p in parts if p[2] and not layers & set(HIDDEN.get(p[0], ()))]
    if layers & {73, 75}: parts = [(layer, bone, fade(svg, b["lower"] * .6, b["lower"] * .5)) if layer == 72 else (layer, bone, svg) for layer, bone, svg in parts]
    rows = sorted(((ordered(layer, bone, pose), bone, svg) for layer, bone, svg in parts), key=lambda row: row[0])
    ground = b["ankle"] - max(joint(f"foot{s}", bones, pose)[1] for s in "LR")
    return put("".join(place(svg, bone, bones, pose) for _, bone, svg in rows), 0, ground)


def cocoa():
    """A cup held before the chest."""
    cup = soft("M-25 -24H25L22 22Q20 32 10 32H-10Q-20 32 -22 22Z", "#ee5a52", "<path d='M-30 -6H30V6H-30Z' fill='#fff3dc' opacity='.85'/>", size=5)
    return fx(line("M24 -12C42 -14 42 14 21 14", "#ee5a52", 7), outline=(1, ink("#ee5a52"), .8), room=1) + cup + ellipse(0, -24, 25, 6, "#7a4326") + soft("M-16 -27C-16 -37 -4 -37 -2 -30C2 -38 16 -36 15 -26C8 -20 -10 -20 -16 -27Z", "#fff6ec", size=2)


def dressed(who, **wears): return {**who, "wears": {**who["wears"], **wears}}


HIP = POSES["hip"]
WARM = dict(hips=2, body=-3, neck=1, head=5, armL=24, forearmL=-152, handL=30, armR=-24, forearmR=152, handR=-30, legL=-4, legR=-8, shinR=6, over="LR", hands=("fist", "fist"))
HURRAH = dict(hips=3, body=-4, neck=0, head=4, armL=128, forearmL=38, armR=-128, forearmR=-42, legL=4, shinL=2, legR=-8, shinR=6, hands=("open", "open"))

olive = people.olive
cosy = dressed(people.hazel, necklace=[], hair=[], shoes=[people.wear(shoes, "#9a5a3a", "boots", "#4a2c24")], extra1=[people.wear(scarf, "#e2574c", "#fff0d8"), people.thing(88, "head", beanie())],
               coat=[people.wear(coat, "#4f86c6", 78, 2, flare=18, buttons="#fff3dc", cuff="#cfe4f7")])

def empty(who): return {**who, "wears": {part: things for part, things in who["wears"].items() if part != "extra2"}}


def plain(who, portrait=(.385, -1, 14)):
    """As everybody knows them, with both hands free."""
    return dict(calm=lambda: whole(empty(who), "happy", dict(HIP, hands=("fist", "relaxed"))), glad=lambda: whole(empty(who), "laughing", HURRAH), portrait=who, face=portrait)


# As they stand there, and when the player has something to be glad about.
HOSTS = {
    "ivy": plain(people.ivy), "rowan": plain(people.rowan), "ash": plain(people.ash),
    "olive": dict(calm=lambda: whole(olive, "happy", dict(HIP, hands=("fist", "hold"))), glad=lambda: whole(empty(olive), "laughing", HURRAH), portrait=people.olive, face=(.385, -1, 14)),
    "hazel": dict(calm=lambda: whole(dressed(cosy, extra2=[people.thing(94, "body", put(cocoa(), 2, -92))]), "happy", WARM), glad=lambda: whole(cosy, "laughing", HURRAH), portrait=cosy, face=(.39, -3, 16)),
}
