"""Hazel as one sees her in a run: from behind, in four parts that can be changed."""
import json, os, sys
sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)) + "/../people")
from cast import *
from body import naked, place, skeleton, turned
from figure import HEAD, build, face, hair, on_head, turned_to, worn
from hair import braid, leaf, lock
from poses import posed
from puppets import METRE, Bundle, bones_of, node

WHO = dict(hazel, hands=("fist", "fist"))
B = build(WHO)
RUNNING = [dict(hips=4, body=-7, neck=0, head=4, armL=(56, .92), forearmL=(-62, .62), armR=(-44, .8), forearmR=(-104, .86), legL=(14, .94), shinL=(16, .4), footL=-20, legR=(-9, 1), shinR=(5, 1)),
           dict(hips=0, body=0, neck=0, head=0, armL=(30, .96), forearmL=(-60, .8), armR=(-30, .96), forearmR=(60, .8), legL=(8, .94), shinL=(4, .8), legR=(-8, .94), shinR=(-4, .8))]
TWIN = {"L": "R", "R": "L"}


def over(pose):
    """The same step with the other foot."""
    turn = lambda v: (-v[0], v[1]) if isinstance(v, tuple) else -v
    return {bone[:-1] + TWIN[bone[-1]] if bone[-1] in TWIN else bone: turn(v) for bone, v in pose.items()}


STANDING = dict(armL=(30, .96), forearmL=(-46, .8), armR=(-30, .96), forearmR=(46, .8), legL=7, shinL=-3, legR=-7, shinR=3)
CHEERING = dict(armL=118, forearmL=44, armR=-118, forearmR=-44, legL=10, shinL=-4, legR=-10, shinR=4)
POSES = dict(ready=[STANDING], run=[RUNNING[0], RUNNING[1], over(RUNNING[0]), over(RUNNING[1])], victory=[CHEERING])


def rig():
    def pose(p):
        p = posed(p)
        return dict(bones={bone: list(turned(p, bone)) for bone in skeleton(B) if turned(p, bone) != (0, 1)}, hands=["fist", "fist"])
    return dict(rest="ready", hands=["fist", "fist"], poses={name: [pose(p) for p in steps] for name, steps in POSES.items()}, emotions=dict(idle=dict(mood="idle", pose="", seconds=0)))


def skin():
    """What clothes leave free; her face is elsewhere."""
    return [row for row in naked(B, WHO["skin"], ("fist", "fist")) if row[0] not in (20, 30, 34)]


def shirt(colour): return wear(top, colour, .42, neckline=1, trim=dim(colour, .16))(B)


def pair_of_trousers(colour):
    seat = "".join(soft(f"M{s * 12} 6H{s * 42}V30L{s * 27} 38L{s * 12} 30Z", dim(colour, .1), size=2) for s in (1, -1))
    return wear(trousers, colour, length=.9)(B) + [(46, "hips", seat)]


def pair_of_shoes(colour, sole="#fff3dc"):
    g = -B["ankle"]
    heel = soft(f"M-17 -16C-21 0 -24 {g - 18} -23 {g - 3}H23C24 {g - 18} 21 0 17 -16C8 -10 -8 -10 -17 -16Z", colour, soft(f"M-7 -8H7V{g - 14}H-7Z", lit(colour, .4), size=2), size=4) + soft(f"M-25 {g - 8}H25Q27 {g + 2} 20 {g + 2}H-20Q-27 {g + 2} -25 {g - 8}Z", sole, size=2)
    return [(26, f"foot{s}", heel) for s in "LR"]


def hair_of(colour, braided=True):
    skull = "M0 -146C66 -146 110 -98 116 -34C120 18 108 74 74 104C46 124 -46 124 -74 104C-108 74 -120 18 -116 -34C-110 -98 -66 -146 0 -146Z"
    strands = [f"M{x * .16} -140C{x * .9} -110 {x * 1.16} -40 {x * .8} 60Q{x * .5} 104 {x * .12} 112" for x in (-104, -88, -70, -50, -28, -8, 12, 32, 54, 74, 92, 106)]
    cap = lock(skull, colour, strands, "M-84 -70C-64 -104 -20 -118 30 -112", 9) + leaf(88, -58, 1.25, 24)
    _, x, y = skeleton(B)["tail"]
    tail = put(on_head(braid(colour, 0, 96, 6, 21, "#3fae8a", 0), WHO), -x, -y)
    return [(86, "head", on_head(cap, WHO))] + ([(87, "tail", tail)] if braided else [])


LOOKS = {  # what arches give: the part of the body, its drawing, and the icon above the arch
    "tshirt-green": ("tshirt", lambda: shirt("#4fb58a"), "t-shirt"), "tshirt-coral": ("tshirt", lambda: shirt("#ee6a5a"), "t-shirt"), "tshirt-grey": ("tshirt", lambda: shirt("#9a8a9a"), "t-shirt"),
    "trousers-honey": ("trousers", lambda: pair_of_trousers("#d9973c"), "jeans"), "trousers-plum": ("trousers", lambda: pair_of_trousers("#7a5a86"), "jeans"),
    "shoes-honey": ("shoes", lambda: pair_of_shoes("#ffc93c"), "running-shoe"), "shoes-mud": ("shoes", lambda: pair_of_shoes("#7a5a4a", "#b59a7a"), "womans-boot"),
    "hair-red": ("hair", lambda: hair_of("#e2553f"), "ribbon"), "hair-dust": ("hair", lambda: hair_of("#a8988c"), "sponge")}


def whole(who, mood, pose, raised=()):
    """A person as one picture, with hands that are free; the origin is the ground below. 'raised': arms that lie before the head."""
    b, pose, who = build(who), posed(pose), dict(who, wears={part: things for part, things in who["wears"].items() if part not in ("extra2", "coat")})
    things = [thing for worn_ in who["wears"].values() for thing in worn_]
    rows = turned_to("side", who, naked(b, who["skin"], ("fist", "fist"))) + worn(who, things, "side") + [(HEAD[n], "head", svg) for n, svg in face(who, mood, "side").items() if n not in ("ears", "ear")] + hair(who, "side", "earrings" in who["wears"])
    sleeved = {layer for layer, *_ in rows} & {35, 37}
    rows = [(layer + 25 * (layer >= 70 and bone in raised), bone, svg) for layer, bone, svg in rows if svg and not (sleeved and layer in (28.9, 34))]
    return "".join(place(svg, bone, skeleton(b), pose) for _, bone, svg in sorted(rows, key=lambda row: row[0]))


def cheering_olive(): return whole(olive, "laughing", dict(CHEERING, head=-4), ("forearmL", "forearmR", "handL", "handR"))


def dressed_to_run():
    return dict(hazel, wears=dict(hazel["wears"], tshirt=[wear(top, "#ffc93c", .42, trim="#ee5a52")], trousers=[wear(trousers, "#5b8fc4", length=.9)], necklace=[]))


def winner(): return whole(dressed_to_run(), "laughing", dict(CHEERING, head=-4), ("forearmL", "forearmR", "handL", "handR"))


def dashing_hazel():
    pose = dict(hips=6, body=8, head=-8, legL=(-52, 1), shinL=44, footL=-4, legR=(42, 1), shinR=(52, .96), footR=-30, armL=44, forearmL=-78, armR=-40, forearmR=-66)
    return whole(dressed_to_run(), "laughing", pose)


def pieces(bundle, name, rows):
    """One piece for each bone and layer."""
    known = {}
    for layer, bone, svg in rows: known[layer, bone] = known.get((layer, bone), "") + svg
    return [dict(bone=bone, layer=layer, front=bundle.part(f"{name}-{bone}-{layer * 10:.0f}", svg)) for (layer, bone), svg in known.items()]


def write(folder):
    bundle = Bundle("runner-assets")
    wears = dict(skin=skin(), tshirt=shirt("#ffc93c"), trousers=pair_of_trousers("#5b8fc4"), shoes=pair_of_shoes("#ee5a52"), hair=hair_of(WHO["hairColour"]))
    garment = lambda name: dict(SkinnedMeshRemapper={}) if name in ("tshirt", "trousers", "shoes") else {}
    parts = []
    for name, rows in wears.items():
        part = dict(name=name, **node(pieces(bundle, f"runner-{name}", rows)))
        part["components"].update(garment(name))
        parts.append(part)
    bundle.templates["runner-hazel"] = dict(components=dict(Figure=dict(rig=rig())), children=[dict(name="Bones", scale=round(1 / METRE, 6), children=bones_of(B)), *parts])
    for name, (part, draw, _) in LOOKS.items(): bundle.templates[f"runner-{name}"] = node(pieces(bundle, f"runner-{name}", draw()))
    bundle.pictures["runner-winner"] = dict(canvas=[800, 1200], pivot=[.5, 0], layers=[dict(svg=elements(winner()), at=[0, 580])])
    bundle.pictures["runner-olive"] = dict(canvas=[720, 1100], pivot=[.5, 0], layers=[dict(svg=elements(cheering_olive()), at=[0, 530])])
    for kind, content in (("pictures", bundle.pictures), ("templates", bundle.templates)):
        os.makedirs(f"{folder}/{kind}", exist_ok=True)
        with open(f"{folder}/{kind}/runner-people.json", "w") as file: json.dump({"bundle": bundle.name, kind: content}, file)
