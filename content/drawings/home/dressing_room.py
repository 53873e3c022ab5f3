"""The rooms in which people are dressed. (0, 0) lies under their feet, or is the middle of the mirror before which they sit."""
from bundles import *
from room import *

WALL, FLOOR, STANDING, HUNG = -900, -800, -600, -500  # orders; people are drawn at 0
SIDE, LINE = 3100, -110  # how far the room reaches, and where its floor begins
SOFT = .6  # nobody looks at what lies behind


def paper():
    """It repeats every 90."""
    return box(0, -1300, 90, 1300, 0, "down(#f8d6ca,#f0bdb6 60%,#dd9a9c)") + box(0, -1300, 45, 1300, 0, "#ffffff", opacity=.1)


def niche():
    """Full of light, as if somebody had just opened a window."""
    return path("M-330,0 V-880 C-330,-1330 330,-1330 330,-880 V0Z", "#fff0d2", filter="url(#hung)") + path("M-300,0 V-876 C-300,-1290 300,-1290 300,-876 V0Z", "down(#ffe9b8,#ffd59a 60%,#f6b884)") + \
        oval(0, -640, 280, 480, "round(#fffbe6,#fffbe680 35%,#fffbe600)")


def drape():
    """The left one; its lower end sways."""
    folds = []
    for i in range(6):
        a, b, c = 560 - i * 46, 590 - i * 18, 600 - i * 12
        colours = "#7a3f8e,#a868bd 45%,#6a3480" if i % 2 else "#6a3480,#9a5ab0 50%,#5c2c72"
        folds.append(path(f"M{-a},-2000 C{-a},-900 {-b},-500 {-c},60 h40 C{-(560 - i * 26)},-500 {-(500 - i * 46)},-900 {-(500 - i * 46)},-2000Z", f"right({colours})"))
    return group(None, *folds, filter="url(#hung)")


def looking_glass():
    """As wide as shoulders and hair; what it shows is only light."""
    frame = "M-{0},900 V-260 C-{0},-{1} {0},-{1} {0},-260 V900Z"
    gleams = path("M-408,-120 L60,-900 L190,-860 L-408,120Z", "#ffffff", opacity=.28) + path("M-408,320 L330,-740 L370,-660 L-408,430Z", "#ffffff", opacity=.18)
    return path(frame.format(440, 960), f"right({GOLD.dark},{GOLD.pale} 20%,{GOLD.base} 80%,{GOLD.dark})", filter="url(#hung)") + path(frame.format(408, 910), "turn(35,#f6eeff,#dccbf3 45%,#c3a9e6)") + inside(frame.format(408, 910), gleams)


def walls(bundle, line):
    """Wall and floor, which begins at that line."""
    board = bundle.part("board", box(0, -24, 30, 26, 0, "down(#fff8e4,#f0d4ac)"), 0, -24, 30, 26, SOFT)
    wide, sharp = 2 * SIDE / 3, .4
    boards = [sprite(bundle.part(f"floor-{i}", floor(-SIDE, SIDE, 1000), i * wide - SIDE, 0, wide, 1000, sharp, (0, 1)), i * wide - SIDE, line, FLOOR, sharp, (1.0008, 1), name=f"Floor{i}") for i in range(3)]
    return [tiled(bundle.part("paper", paper(), 0, -1300, 90, 1300, SOFT), -SIDE, line, 2 * SIDE, 1300, WALL, SOFT, scale=(1, 2), name="Paper"), *boards, tiled(board, -SIDE, line + 2, 2 * SIDE, 26, FLOOR + 1, SOFT, name="Board")]


def drapes(bundle, x=0, y=-2000):
    """Each hangs from its upper end, where it moves least."""
    left = bundle.part("drape", drape(), -620, -2000, 340, 2080, SOFT, (0, 1))
    return [living("Sway", sprite(left, side * (620 + x), y, HUNG, SOFT, (-side, 1), name=name)) for side, name in ((-1, "DrapeLeft"), (1, "DrapeRight"))]


def furniture(bundle, line, things):
    """What only a wide screen shows."""
    out = []
    for name, drawing, x, y, size, under in things:
        if under: out.append(sprite(bundle.shadow(f"{name}-shadow", *under), x, line + y, STANDING, BLURRED, size, name=f"{name}Shadow"))
        out.append(sprite(bundle.piece(name, drawing, .9), x, line + y, STANDING + 1, .9, size, name=name))
    return out


def dressing_room(bundle):
    rug = bundle.piece("rug", oval(0, 20, 420, 104, INK, opacity=.35, filter="url(#b8)") + put(0, 0, carpet(**CARPETS["a"]), s=.92), 1)
    things = [("mirror", mirror(0, 0), 1000, -700, 1.4, None), ("lamp", lamp(**LAMPS["a"]), 1480, 60, 1.3, (56, 12)), ("dresser", dresser(0, 0), 1000, 36, 1.34, (172, 18)), ("plant", plant(**PLANTS["c"]), -860, 40, 1.25, (62, 14))]
    return [*walls(bundle, LINE), sprite(bundle.part("niche", niche(), -360, -1350, 720, 1350, SOFT, (.5, 0)), 0, LINE, WALL + 10, SOFT, name="Niche"), sprite(rug, 0, 0, FLOOR + 10, 1, name="Rug"), *drapes(bundle), *furniture(bundle, LINE, things)]


def boudoir(bundle):
    things = [("mirror", mirror(0, 0), 1290, -960, 1.4, None), ("lamp", lamp(**LAMPS["a"]), 1640, 40, 1.5, (56, 12)), ("dresser", dresser(0, 0), 1210, 20, 1.8, (172, 18)), ("plant", plant(**PLANTS["c"]), 1230, -420, 1, None)]
    return [*walls(bundle, 760), sprite(bundle.part("looking-glass", looking_glass(), -480, -980, 960, 1960, SOFT, (.5, .5)), 0, 0, WALL + 10, SOFT, name="LookingGlass"), *drapes(bundle, 90, -1290), *furniture(bundle, 760, things)]


def scene(bundle, name, things, upright, wide):
    """A camera for whoever stands here and for what is behind, another one for the canvas that is touched; it lies far from
    the canvas of the game."""
    seen = dict(clears=True, clearColor="#f8d6ca", layers=1 | 1 << 19)
    hand = dict(name="Hand", rect=dict(anchors="stretch", offsets=[0, 0, 0, 0]), components=dict(Image=dict(color="#ffffff00"), ClickDragHandler={}))
    people = dict(name="Person", rect=dict(anchors="center", size=[0, 0]))
    parts = dict(uiCanvas="Canvas", uiCamera="CanvasCamera", mainCamera="PersonCamera", background="Background", room="Background/Room", charPoint="Canvas/Person", characterClickDragHandler="Canvas/Hand", vertical=upright, horizontal=wide)
    bundle.templates[name] = dict(roots=[dict(name=name, position=[200, 0], components=dict(DressingScreenScene=parts), children=[
        node("PersonCamera", depth=-100, components=dict(Camera=dict(settings=seen))), node("CanvasCamera", depth=-100, components=dict(Camera=dict(settings=dict(layers=0, depth=1)))),
        node("Background", 0, 0, node("Room", 0, 0, *things), sounding("wardrobe_air")),
        dict(name="Canvas", rect=dict(anchors="center"), components=dict(Canvas=dict(camera="../CanvasCamera"), CanvasScaler={}), children=[hand, people])])])


def stand(scale, at, room, room_at=(0, 0), back=1, down=0): return dict(characterScale=scale, characterPosition=at, roomScale=room, roomPosition=room_at, stepBack=back, lookDown=down)


def write(folder):
    bundle = Bundle("dressing")
    scene(bundle, "Wardrobe", dressing_room(bundle), stand(918, (0, -675), 1, (0, -540), 1.155, 126), stand(474, (-387, -372), .62, (-310, -298), 1.23, 133))
    scene(bundle, "Makeup", boudoir(bundle), stand(542, (0, 0), 1), stand(360, (-130, 0), .62, (-310, 0)))
    bundle.write(folder)
