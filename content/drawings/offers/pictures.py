"""Writes the pictures of offers: the tin and the pig, each on its stage, and gems for the cascade: python3 pictures.py FOLDER

A stage is the upper half of a window. Who stands behind the thing looks out over it."""
import json, os, sys
HERE = os.path.dirname(os.path.abspath(__file__))
sys.path += [f"{HERE}/../home", f"{HERE}/../people"]
import cast as people, draw, figure
import goods, messages, rooms, sellers
from cat import cat
from kit import *
from gardens import *
from room import *
import lawn, street
from gems import gem, heap, rays, spark

WIDE, HIGH, FLOOR = 880, 850, 290  # of a stage, and where its table begins, from the middle
STAGE = f"M{50 - WIDE / 2},{-HIGH / 2}H{WIDE / 2 - 50}q50,0 50,50V{HIGH / 2 - 50}q0,50 -50,50H{50 - WIDE / 2}q-50,0 -50,-50V{50 - HIGH / 2}q0,-50 50,-50Z"
TEAL, ROSE, EAR = Tone("#2f9d95"), Tone("#ff9db0"), Tone("#f27a96")


def confetti(seed, many=46):
    r = random.Random(seed)
    return "".join(put(r.uniform(-400, 400), r.uniform(-400, 120), box(-7, -12, 14, 24, 4, r.choice(["#ee5a52", "#4f9ed9", "#57b98a", "#f7b73c", "#ffffff"])), turn=r.uniform(0, 180)) for _ in range(many))


# ---------------------------------------------------------------- the tin

def lid():
    t = TEAL
    return group(None, path("M-248,-40 Q-248,-92 -200,-100 Q0,-140 200,-100 Q248,-92 248,-40 Q0,8 -248,-40Z", f"down({t.pale},{t.base} 60%,{t.dark})"), path("M-248,-44 Q0,4 248,-44 V-20 Q0,28 -248,-20Z", f"down({t.light},{t.dark})"), oval(0, -92, 74, 13, "#123f44"), filter="url(#piece)")


def tin(fill, bare=False):
    """0: shut; 1: gems lift its lid, which is left out when it is `bare`; 2: it will not shut."""
    t = TEAL
    front = path("M-236,-226 Q0,-186 236,-226 L222,-28 Q218,4 180,10 Q0,34 -180,10 Q-218,4 -222,-28Z", f"right({t.light},{t.base} 45%,{t.dark})")
    band = path("M-226,-60 Q0,-22 226,-60 L224,-40 Q0,-2 -224,-40Z", "#ffe9b0", opacity=.8)
    rim = path("M-240,-232 Q0,-190 240,-232 V-204 Q0,-162 -240,-204Z", f"down({t.pale},{t.light})")
    plate = group(None, leaf(0, -96, 8.2, -4, "down(#ffe27a,#f2952e)"), filter="url(#part)")
    shadow = oval(14, 10, 270, 36, INK, opacity=.42, filter="url(#b8)")
    if fill == 0: return shadow + group(None, front, band, filter="url(#piece)") + plate + put(0, -206, lid()) + gem(0, -316, 110, 12)
    back = group(None, path("M-236,-232 Q0,-276 236,-232 Q0,-186 -236,-232Z", "down(#4a2030,#6a3038)"), filter="url(#part)")
    body = group(None, front, rim, band, filter="url(#piece)") + plate
    if fill == 1: return shadow + back + heap(380, 70, 104, 5, -206) + body + ("" if bare else put(16, -292, lid(), turn=7))
    return shadow + put(-190, -330, lid(), turn=-62) + back + oval(0, -260, 330, 190, "round(#fffbe0,#ffe07a90 40%,#ffd76a00)") + heap(430, 160, 108, 8, -200) + body + gem(-262, -20, 96, -24) + gem(268, -16, 104, 18) + gem(196, 8, 84, -12)


# ---------------------------------------------------------------- the pig

def pig(full):
    """Made of china, in love with its coins. It looks to the left."""
    t = ROSE
    body = "M-196,-150 C-196,-262 -104,-312 20,-312 C150,-312 224,-248 224,-152 C224,-58 140,-22 20,-22 C-104,-22 -196,-58 -196,-150Z"
    leg = lambda x, far=False: path(f"M{x - 36},-86 H{x + 36} L{x + 29},0 Q{x},14 {x - 29},0Z", f"down({t.dark}00,{t.dark if far else t.base} 45%,{t.deep if far else t.dark})") + path(f"M{x - 31},-18 H{x + 31} L{x + 29},0 Q{x},14 {x - 29},0Z", "#c95474")
    spots = "".join(leaf(x, y, s, r, "#ffffff", opacity=.75) for x, y, s, r in ((70, -190, 3.2, -16), (150, -120, 2.4, 20), (20, -92, 2.2, 8), (130, -236, 1.9, 34)))
    eyes = line("M-152,-228 q16,-20 34,-2 M-64,-236 q18,-22 38,-2", "#5a1d35", 9) if full else "".join(oval(x, -226, 16, 20, "#4a1830") + oval(x - 5, -233, 6, 7, "#fff") for x in (-132, -46))
    face = (group(None, path("M-150,-268 C-176,-330 -150,-352 -112,-330 C-92,-318 -84,-296 -84,-276Z", EAR.body), path("M-30,-300 C-26,-360 8,-372 30,-340 C40,-324 38,-306 30,-292Z", EAR.body), filter="url(#part)")
            + group(None, oval(-150, -152, 66, 52, f"ball({t.pale},{EAR.light} 55%,{EAR.base})"), filter="url(#piece)") + oval(-170, -152, 10, 17, "#a83a58") + oval(-130, -152, 10, 17, "#a83a58") + eyes + oval(-60, -176, 28, 17, "#ff6f8e", opacity=.6) + line("M-120,-98 q34,26 72,-2", "#a83a58", 8))
    slot = box(-6, -318, 112, 17, 8.5, "#7a2a48") + box(-2, -312, 104, 7, 3.5, "#4a1830")
    curl = group(None, line("M220,-170 C262,-176 268,-226 238,-224 C212,-220 226,-182 262,-196", EAR.base, 15), filter="url(#part)")
    return oval(14, 2, 250, 30, INK, opacity=.42, filter="url(#b8)") + curl + leg(-70, True) + leg(150, True) + group(None, path(body, f"ball({t.pale},{t.base} 50%,{t.dark})"), filter="url(#piece)") + inside(body, spots) + oval(-20, -282, 90, 15, "#ffffff", opacity=.55) + slot + face + leg(-116) + leg(100)


# ---------------------------------------------------------------- a room, before and after

def photo(*room, edge="down(#fffdf6,#ffeccb)"):
    """On paper, with room for a word below. The floor of the room begins at 70."""
    frame = "M-250,-310H250V210H-250Z"
    art = group(None, box(-280, -340, 560, 680, 24, edge), filter="url(#lift)") + inside(frame, *room) + path(frame, "none", stroke="#7a3a3a", stroke_width=3, opacity=.35)
    return art


def snapshot(art): return dict(canvas=[592, 716], layers=[dict(svg=elements(art))])


def boards_(colour): return box(-250, 70, 500, 150, 0, colour) + box(-250, 56, 500, 18, 0, "down(#fff8e4,#f0d4ac)")


def before():
    wall_ = box(-250, -310, 500, 380, 0, "down(#d8cbbb,#bfae9c)")
    return photo(wall_, boards_("down(#a08872,#8a735f)"), put(-70, -20, window(0, 0, 440, 432), s=.42), put(-110, 170, dust_sheet(0, 0), s=.8), put(120, 180, cartons(0, 0), s=.8), box(-250, -310, 500, 520, 0, "#6a5a6a", opacity=.18), edge="down(#efe3d6,#d9c5b2)")


def after():
    papers = [put(-250 + i * 90, -310 + j * 90, paper(**PAPERS["a"]), s=.5) for j in range(5) for i in range(6)]
    return photo(*papers, boards_("down(#d9955c,#eeb074 40%,#e2a066)"), put(-60, -20, view(440, 432), window(0, 0, 440, 432), s=.5), put(-60, -256, curtains(**CURTAINS["a"]), s=.5), put(0, 160, carpet(**CARPETS["a"]), s=.5), put(-40, 130, sofa(**SOFAS["b"]), s=.56), put(170, 130, lamp(**LAMPS["a"]), s=.62))


# ---------------------------------------------------------------- stages

def wall(top, bottom, *more):
    return inside(STAGE, box(-WIDE / 2, -HIGH / 2, WIDE, HIGH, 0, f"down({top},{bottom})"), put(0, 40, rays(760)), oval(0, 40, 370, 370, "round(#fffdf0,#fffdf080 35%,#fffdf000)"), *more)


def table(*things):
    return inside(STAGE, box(-WIDE / 2, FLOOR, WIDE, HIGH, 0, "down(#d9955c,#eeb074 40%,#e2a066)"), box(-WIDE / 2, FLOOR - 14, WIDE, 18, 0, "down(#fff8e4,#f0d4ac)")) + "".join(things) + path(STAGE, "none", stroke="#fffaf0", stroke_width=8)


def stage(back, front, who=None):
    """`who`: somebody behind the table, as (mood, x, y, scale)."""
    layers = [dict(svg=elements(back))]
    if who:
        mood, x, y, k = who
        layers.append(dict(svg=draw.elements(figure.bust(people.hazel, mood, "front")), at=[x, y], scale=k))
    return dict(canvas=[WIDE + 16, HIGH + 16], layers=[*layers, dict(svg=elements(front))])


def moving(wide, high, drawing): return dict(canvas=[wide, high], layers=[dict(svg=elements(drawing))])


def icon(drawing, x=0, y=0, k=.34):
    """Beside the home."""
    return dict(canvas=[190, 190], layers=[dict(svg=elements(put(x, y, drawing, s=k)))])


TIN = dict(
    shut=stage(wall("#d9f0ea", "#a5d8cf"), table(), ("thinking", 8, -150, 1.1)),
    lifted=stage(wall("#fff2c0", "#ffd27a"), table(spark(-330, -200, 56, 8), spark(330, -140, 46, -6)), ("surprised", 0, -190, 1.14)),
    full=stage(wall("#ffe79a", "#ffb04e", confetti(4)), table(put(40, 390, tin(2), s=1.0), spark(-350, -250, 56, 8), spark(350, -120, 46, -6)), ("laughing", 70, -200, 1.12)),
    # What moves lies on the stage by itself.
    tin=moving(680, 500, put(0, 190, tin(0), s=1.12)),
    rattle=moving(820, 160, line("M-330,-40 q-26,40 0,80 M-372,-60 q-40,60 0,120 M330,-40 q26,40 0,80 M372,-60 q40,60 0,120", "#ffffff", 13, opacity=.9)),
    body=moving(680, 500, put(0, 190, tin(1, bare=True), s=1.08)),
    lid=moving(600, 260, put(0, 60, lid(), s=1.08, turn=7)))
CLOUD = "M-196,86 C-268,90 -286,10 -222,-14 C-236,-82 -148,-112 -104,-74 C-66,-126 40,-124 70,-76 C128,-110 208,-74 200,-14 C274,0 268,88 196,86Z"
PIG = dict(
    cloud=moving(580, 250, group(None, path(CLOUD, "down(#ffffff,#f3f7fb)"), filter="url(#piece)")),
    puff=moving(90, 70, group(None, oval(0, 0, 36, 25, "down(#ffffff,#f3f7fb)"), filter="url(#piece)")),
    counting=stage(wall("#e6f6ff", "#a9d8f5"), table(cat(-310, 400, 2.1, "sitting"), put(92, 380, pig(False), s=1.16))),
    full=stage(wall("#fff0b0", "#ffbf5e", confetti(9)), table(cat(-310, 400, 2.1, "sitting"), put(92, 380, pig(True), s=1.16), spark(-360, -200, 52, 8))))

DOORSTEP = put(0, 279, street.door(**street.DOORS["a"]), s=2.2)
AWAY = stage(wall("#fff0d4", "#f2d3a4"), table(DOORSTEP, inside(STAGE, put(-130, 381, lawn.heap(0, 0, 300, 3, 96), s=1.9)), cat(196, 385, 2.3, "sitting")))
EVERY_DAY = {
    "mainBg": stage(wall("#fff0d4", "#f2d3a4"), table(DOORSTEP, cat(-250, 385, 2.0, "sitting"))),
    "mainBgItem": moving(420, 420, put(0, 180, goods.jar(), s=1.3)),
    "windowBg": moving(640, 150, box(-314, -69, 628, 138, 69, "#fffdf3", stroke="#e3b27a", stroke_width=6)),
    "itemImage": moving(130, 130, gem(0, 0, 112, -8))}


def write(folder, bundle, pictures):
    """What is seen beside the home has a page of its own, so that the home needs nothing else of the bundle."""
    if bundle != "MainUi": pictures = {name: dict(picture, first=1) if name.startswith("icon") else picture for name, picture in pictures.items()}
    os.makedirs(f"{folder}/pictures", exist_ok=True)
    with open(f"{folder}/pictures/{bundle}.json", "w") as file: json.dump(dict(bundle=bundle, pictures=pictures), file)


if __name__ == "__main__":
    write(sys.argv[1], "offer-money-box", {**{f"money-box-{name}": picture for name, picture in TIN.items()}, "icon": icon(tin(1), 0, 62), "icon1.png": icon(tin(0), 0, 62), "icon2.png": icon(tin(1), 0, 62)})
    write(sys.argv[1], "offer-piggy-bank", {**{f"piggy-bank-{name}": picture for name, picture in PIG.items()}, "icon": icon(pig(False), 0, 62, .4), "icon-pig": icon(pig(True), 0, 62, .4)})
    write(sys.argv[1], "offer-beginner-coins", dict(pic_before=snapshot(before()), pic_after=snapshot(after()), icon=icon(after(), 0, 0, .25), **{"good-start-hazel": rooms.GLAD, "good-start": stage(wall("#ffb06a", "#ff8f5a", confetti(11)), path(STAGE, "none", stroke="#fffaf0", stroke_width=8))}))
    things = {f"cascade-gems-{i + 1}": dict(canvas=[220, 240], layers=[dict(svg=elements(put(0, 104, thing(), s=s)))]) for i, (thing, s) in enumerate(((goods.handful, .72), (goods.pocket, .78), (goods.tin, .68), (goods.jar, .76), (goods.chest, .56)))}
    write(sys.argv[1], "offer-cascade", {**things, "cascade-ground": dict(canvas=[120, 120], border=[50, 50, 50, 50], layers=[dict(svg=elements(box(-57, -57, 114, 114, 44, "#b4dfc6", stroke="#d99a5b", stroke_width=5), box(-50, -50, 100, 100, 38, "none", stroke="#7fbf9c", stroke_width=5, opacity=.6)))]), "cascade-cat": dict(canvas=[360, 330], layers=[dict(svg=elements(cat(0, 142, 1.5, "sitting")))]), "icon": icon(heap(300, 190, 96, 7, 0), 0, 62, .48)})
    write(sys.argv[1], "offer-at-rest", {"resting-host": stage(wall("#fff0b0", "#ffbf5e", confetti(5)), table(put(-190, 390, goods.jar(), s=1.2), put(220, 390, goods.chest(), s=1.1)), ("laughing", 20, -170, 1.1)), "resting-stage": stage(wall("#fff0b0", "#ffbf5e", confetti(5)), path(STAGE, "none", stroke="#fffaf0", stroke_width=8)), "resting-star": dict(canvas=[160, 160], layers=[dict(svg=elements(spark(0, 0, 70)))]), "Decor": dict(canvas=[620, 340], layers=[dict(svg=elements(put(0, 160, sofa(**SOFAS["e"]))))]), "offerPicture.png": snapshot(after()), **EVERY_DAY, "icon": icon(sofa(**SOFAS["e"]), 0, 60, .3)})
    back, front = goods.crate()
    box = stage(wall("#d9f0ea", "#a5d8cf"), table(put(0, 390, back, s=1.7)))
    box["layers"].insert(1, dict(svg=draw.elements(figure.bust(people.ash, "happy", "front")), at=[0, -215], scale=1.0))
    write(sys.argv[1], "offer-helpers", {"helpers": box, "helpers-box": dict(canvas=[WIDE + 16, HIGH + 16], layers=[dict(svg=elements(put(0, 390, front, s=1.7)))]), "icon": icon(back + front, 0, 50, .44)})
    filled = lambda back, front: back + heap(230, 120, 92, 5, -128) + front
    write(sys.argv[1], "offer-double", {**sellers.SETS, "icon": icon(put(-96, 0, filled(*goods.suitcase()), s=.84) + put(104, 12, filled(*goods.pail()), s=.84), 0, 56, .38)})
    write(sys.argv[1], "offer-triple", {**sellers.STALL, "icon": icon(filled(*goods.hamper()), 0, 58, .4)})
    write(sys.argv[1], "offer-away", dict(away=AWAY, icon=icon(cat(0, 0, 1, "sitting"), 0, 62, .8)))
    write(sys.argv[1], "offer-cold-evenings", {**rooms.EVENINGS, "icon": icon(fireplace(**FIRES["e"]), 0, 62, .3)})
    write(sys.argv[1], "offer-roses", {**rooms.ROSES, "icon": icon(sofa(**SOFAS["e"]), 0, 60, .3)})
    write(sys.argv[1], "offer-sunday", {**rooms.SUNDAY, "icon": rooms.hat()})
    write(sys.argv[1], "MainUi", {**goods.PICTURES, **rooms.SHARED, **messages.PICTURES})
