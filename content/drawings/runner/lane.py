"""The lane that one runs down. x goes to the right, 100 units are one of the world; z goes ahead and is measured in paces."""
import json
from bundles import *
from gardens import *
from lawn import bed, pumpkin
from street import FENCES, fence
from trees import maple

HERE = os.path.dirname(os.path.abspath(__file__))
LANE, EDGE = 2.18, 476           # from the middle to a lane, in units of the world; half the width of the stones
FAR, SIGHT = 48, 6               # where the still pictures hang before the camera; its distance from the runner
STEP, ROWS = 1.5, 1200           # paces between two signs of a course; the height of a stretch of stones, 6 paces long
SKY_, GROUND, STONES, THINGS = -400, -300, -200, 0


# ---------------------------------------------------------------- pictures

def sky(colours):
    """From the horizon up; the station waits at the end of the lane."""
    wide = 2600
    woods = put(-wide / 2, 30, hills(wide / .62), s=.62)
    far = "".join(put(x, 6, maple(0, 0, .34, c, i, 40)) for i, (x, c) in enumerate(((-420, "gold"), (-330, "orange"), (-250, "gold"), (250, "orange"), (340, "rose"), (430, "gold"), (-900, "rose"), (900, "orange"), (-760, "gold"), (740, "red"))))
    waiting = group(None, box(-150, -66, 300, 72, 6, "down(#fff0d4,#f0cfa0)"), path("M-176,-62 L-120,-112 H120 L176,-62Z", "down(#e0705e,#b94a4a)"), *(box(a - 17, -46, 34, 46, 5, "#3f9a94") for a in (-84, 0, 84)), oval(0, -86, 18, 18, "#fffaf0"), line("M0,-86 V-97 M0,-86 H8", "#7a3f34", 3), filter="url(#far)")
    sun = oval(-330, -700, 420, 420, "round(#ffffff,#fff9dcb0 22%,#fff0c000)")
    clouds = put(330, -860, cloud()) + put(-180, -980, cloud(), s=.7) + put(860, -560, cloud(), s=.8) + put(-900, -480, cloud())
    return box(-wide / 2, -1400, wide, 1420, 0, f"down({colours})") + sun + clouds + woods + far + waiting


def meadow():
    """From the horizon down, with the bed of the lane."""
    reach = 1.4
    bed_ = f"M0,0 L{(EDGE + 36) * reach:.0f},{1000 * reach:.0f} H{-(EDGE + 36) * reach:.0f}Z"
    return box(-1300, -6, 2600, 1410, 0, "down(#d9d27a,#a9c45e 16%,#7cab50 55%,#5b9048)") + path(bed_, "down(#d8a874,#b98a5c)", stroke="#8fae55", stroke_width=10)


def stones():
    """A stretch of the lane from above; the next one goes on where it ends."""
    r, out, high = random.Random(4), [box(-EDGE, 0, 2 * EDGE, ROWS, 0, "#c99a68")], 75
    for y in range(0, ROWS, high):
        x = -EDGE
        while x < EDGE - 20:
            k = min(r.uniform(104, 168), EDGE - x)
            if EDGE - x - k < 50: k = EDGE - x
            t = Tone(r.choice(["#f0d2a4", "#e8c49a", "#f6ddb4", "#e3bb98", "#efc9a0"]))
            out.append(box(x + 5, y + 5, k - 10, high - 10, 22, f"down({t.light},{t.base})"))
            x += k
    return "".join(out + [oval(0, i * 150 + 75, 13, 20, "#fffaf0", opacity=.9) for i in range(8)])


def arch(good):
    """Over one lane; what one will wear and what it pays come with the scene."""
    wood, veil = ("#e9a24a", "#ffd76a") if good else ("#7a5a86", "#a487b8")
    t = Tone(wood)
    leaves = ("#ee5f45", "#f7bb45", "#f28a38", "#d9607a") if good else ("#8a6a72", "#7a5a6a", "#a08088")
    crown_ = "".join(put(212 * math.cos(a) * .93, -440 - 160 * math.sin(a), leaf(0, 0, 2.5, a * 57 + i * 40, leaves[i % len(leaves)])) for i, a in enumerate(i * math.pi / 12 for i in range(13)))
    top = path("M-214,-440 C-214,-640 214,-640 214,-440 H170 C170,-590 -170,-590 -170,-440Z", t.body)
    medal = oval(0, -330, 96, 96, "#fffaf0", filter="url(#press)") + oval(0, -330, 86, 86, "down(#9be8c8,#3aa99f)" if good else "down(#d9b8d9,#8a5a9a)")
    return path("M-176,0 V-430 Q-176,-560 0,-560 Q176,-560 176,-430 V0Z", f"down({veil}66,{veil}22)") + group(None, *(box(a - 19, -470, 38, 474, 10, t.side) for a in (-192, 192)), top, filter="url(#piece)") + crown_ + medal


def bin_():
    """Out all night: a fish that was, a banana that is no more."""
    t = Tone("#6f8fb0")
    can = "M-88,-192 Q0,-166 88,-192 L70,-14 Q64,6 0,6 Q-64,6 -70,-14Z"
    bones = "".join(line(f"M{-w},{b - 9} Q0,{b + 9} {w},{b - 9}", "#fffaf0", 9) for w, b in ((40, 8), (34, -16), (26, -40), (17, -62)))
    fish = put(-42, -206, group(None, line("M0,30 V-84", "#fffaf0", 11), bones, path("M0,-78 L-34,-122 Q0,-108 34,-122Z", "#fffaf0"), filter="url(#part)"), turn=-16)
    peel = path("M-34,-6 C-34,30 -52,58 -66,66 C-34,72 -14,48 -8,26 C-8,62 4,90 22,98 C32,70 26,42 20,24 C34,46 54,54 72,48 C52,32 40,10 34,-8 C20,-24 -20,-24 -34,-6Z", "down(#fff0a0,#f8cb3a 45%,#e59a1e)")
    lid = path("M-96,0 C-84,-44 84,-44 96,0 Q98,15 82,15 H-82 Q-98,15 -96,0Z", f"down({t.pale},{t.base})") + line("M-22,-34 C-22,-58 22,-58 22,-34", t.deep, 11)
    ribs = "".join(line(f"M{a},-186 L{a * .82:.0f},6", t.deep, 6, opacity=.5) for a in (-54, -18, 18, 54)) + line("M-90,-136 Q0,-110 90,-136", t.pale, 10, opacity=.55) + line("M-80,-44 Q0,-20 80,-44", t.deep, 8, opacity=.4)
    body = group(None, path(can, f"right({t.light},{t.base} 35%,{t.deep})"), inside(can, ribs), filter="url(#piece)")
    return group(None, oval(0, -192, 88, 25, t.deep), filter="url(#piece)") + oval(0, -190, 76, 17, "#26344a") + fish + body + put(34, -172, group(None, peel, filter="url(#part)"), s=.72) + put(-118, -50, group(None, lid, filter="url(#part)"), turn=-66)


# ---------------------------------------------------------------- what stands there

def standing(name, x, z, *children, **components):
    return node(name, x * 100, 0, *children, depth=round(z, 3), components=components) if components else node(name, x * 100, 0, *children, depth=round(z, 3))


def volume(wide, deep=.5): return dict(size=[wide, 1, deep])


def coin(name, x, z): return standing(name, x, z, sprite("runner-shade", 0, 0, THINGS, BLURRED, name="Shade"), node("Turn", 0, -96, sprite("icon-coin", 0, 0, THINGS, 1, .95), components=dict(Animator=dict(controller="Runner_Coin"))), Coin={}, Volume=volume(1))


def trash(name, x, z): return standing(name, x, z, sprite("runner-shade", 0, 0, THINGS, BLURRED, 2, name="Shade"), sprite("runner-bin", 0, 0, THINGS, .8), Trash={}, Volume=volume(1))


def gate(name, x, z, look, amount, icon):
    good = amount > 0
    words = dict(name="Amount", position=[0, 1.6], scale=.01, rect=dict(anchors="center", size=[400, 150]), components=dict(Label=dict(text="", size=118, font="Poetsen_One_MG", material=f"Text_On{'Green' if good else 'Red'}", color="#ffffff")))
    parts = dict(coinsAmount=amount, clothingItem=dict(part=look.split("-")[0], look=f"runner-{look}", icon=icon), icon="Icon", amount="Amount", fxFactory="/Effects", localEffect=f"Runner_{'Joy' if good else 'Pity'}")
    return standing(name, x, z, sprite(f"runner-arch-{'good' if good else 'bad'}", 0, 0, THINGS, .7, name="Gate"), node("Icon", 0, -330, components=dict(SpriteRenderer=dict(order=THINGS))), words, Arch=parts, Volume=volume(2.2))


def course(arches, icons, plan):
    """Coins, bins and arches from their two lines of signs."""
    out = []
    for side, signs in ((-1, plan["left"]), (1, plan["right"])):
        for i, sign in enumerate(signs):
            name, x, z = f"{'Left' if side < 0 else 'Right'}{i}", side * LANE, 14 + i * STEP
            if sign == "o": out.append(coin(name, x, z))
            elif sign == "x": out.append(trash(name, x, z))
            elif sign != ".":
                look, amount = arches[sign]
                out.append(gate(name, x, z, look, amount, icons[look]))
    return out


def length(plan): return 14 + max(len(plan["left"]), len(plan["right"])) * STEP


def sides(plan, end):
    """What stands left and right repeats; somebody cheers now and then."""
    out, rows = [], (1.4, 4.4, 8, 12.2, 17, 23, 30, 38)
    for start in range(0, int(end) + 40, 46):
        for i, z in enumerate(rows):
            for s in (-1, 1):
                side, at_ = ("Right" if s > 0 else "Left") + str(start), start + z
                tree = plan["trees"][(i + (s > 0) * 3) % 4]
                out.append(standing(f"Tree{side}-{i}", s * (7.9 + .9 * (i % 2)), at_, sprite(f"runner-tree-{tree}", 0, 0, THINGS, .55, 1.55)))
                out.append(standing(f"Fence{side}-{i}", s * 6.2, at_ - 1.1, sprite("runner-fence", 0, 0, THINGS, .7, 1.1)))
                out.append(standing(f"Bed{side}-{i}", s * 5.7, at_ - 1.9, sprite("runner-pumpkins" if i % 2 else "runner-asters", 0, 0, THINGS, .7, (s, 1) if i % 2 else 1)))
        out.append(standing(f"Olive{start}", 6.4, start + 27, sprite("runner-olive", 0, 0, THINGS, 1, .72)))
    return out


def runner():
    """Whoever runs; the parts that a run changes are children of the figure."""
    figure = dict(name="Figure", template="runner-hazel", position=[0, 0], scale=3.58)
    joints = "Figure/Bones"
    parts = dict(PlayerMoveController=dict(moveInput="", moveComponent=""), MoveInput={}, MoveComponent=dict(target="", forwardSpeed=6.4, horizontalInputMultiplier=LANE, horizontalSpeed=9, currentTrack=-1),
                 TriggerComponent=dict(course="/Course", size=[.8, 1, .3]), PlayerTriggerController=dict(triggerComponent=""), PlayerAnimationListener={}, Animator=dict(controller="Runner_Person"),
                 PlayerVisualController=dict(figure="Figure", animator="", initialBlinkingRenderers=["Figure"], positiveEmoji="Runner_Happy", negativeEmoji="Runner_Sad"),
                 CharacterAppearanceFactory=dict(clothingContainer="Figure", hairContainer="Figure"),
                 PlayerAppearanceController=dict(rootBone=joints, hair="Figure/hair", tshirt="Figure/tshirt", trousers="Figure/trousers", shoes="Figure/shoes", appearanceFactory="", playerVisualController=""))
    return node("Runner", -LANE * 100, 0, sprite("runner-shade", 0, 0, THINGS, BLURRED, 2.4, name="Shade"), figure, components=parts)


def eye(plan_name):
    """The camera takes along what is too far away to come nearer."""
    hung = lambda name, picture, order, sharp, depth=FAR, **more: dict(name=name, position=[0, 0, depth], scale=depth / SIGHT, children=[sprite(picture, 0, 0, order, sharp, **more)])
    haze = [hung(f"Haze{z}", "runner-haze", THINGS, BLURRED, SIGHT + z) for z in (24, 12)]
    # Before the place and the grove of levels, behind the run's own screens.
    seen = dict(depth=.5, clears=True, clearColor="#fff0c4", layers=1, far=60, near=.4, fieldOfView=60)
    ground = hung("Meadow", "runner-meadow", GROUND, .5)
    ground["children"] = [node("Lying", 0, 0, *ground["children"])]
    return dict(name="Eye", position=[0, 10, -SIGHT], components=dict(Camera=dict(settings=seen)), children=[hung("Sky", f"runner-sky-{plan_name}", SKY_, .5), ground, *haze, node("Before", 0, 0, depth=SIGHT)])


def run(name, plan, arches, icons):
    end = length(plan)
    finish = standing("Finish", 0, end, sprite("runner-finish", 0, 0, THINGS, .7), Volume=volume(12))
    floor = [dict(name=f"Stones{i}", position=[0, 0, i * 6], angles=[90, 0, 0], scale=[1, .5, 1], children=[sprite("runner-stones", 0, 0, STONES, .6)]) for i in range(int(end / 6) + 10)]
    follower = dict(sourceCamera="/Eye", target="/Runner", offset=[0, 10, -SIGHT], follows=[0, 0, 1], upright=dict(height=1000, foot=.12), wide=dict(height=615, foot=.097), ground="/Eye/Meadow/Lying")
    canvas = dict(name="Canvas", rect=dict(anchors="center"), components=dict(Canvas=dict(camera="../CanvasCamera"), CanvasScaler={}), children=[dict(name="Screens", template="RunnerScreens")])
    # Far from the place in which somebody has just spoken: its things would stand on the lane.
    return dict(roots=[dict(name="Run", position=[0, 0, 500], components=dict(GameLifetimeScope=dict(canvas="Canvas"), GameStateBinder=dict(listeners=["Runner", "Rig"])), children=[
        eye(name), node("Rig", components=dict(CameraFollower=follower, CameraController=dict(cameraFollower=""))), node("Floor", 0, 0, *floor), node("Sides", 0, 0, *sides(plan, end)),
        node("Course", 0, 0, *course(arches, icons, plan), finish), node("Effects", components=dict(FxFactory=dict(cameraContainer="/Eye/Before", levelContainer="/Effects"))), runner(),
        node("CanvasCamera", 0, 0, components=dict(Camera=dict(settings=dict(layers=0, depth=1)))), canvas])])


def finish_line():
    t = Tone("#ee5a52")
    return group(None, *(box(a - 18, -800, 36, 804, 10, Tone("#fff3dc").side) for a in (-500, 500)), path("M-540,-800 H540 V-670 Q0,-630 -540,-670Z", t.body), filter="url(#piece)") + "".join(put(x, -736, leaf(0, 0, 3, i * 40, "#ffd76a")) for i, x in enumerate(range(-420, 421, 120)))


def offer(behind):
    """What the window shows that offers a run: she is on her way already."""
    view = "M-380,-190 q0,-50 50,-50 H330 q50,0 50,50 V190 q0,50 -50,50 H-330 q-50,0 -50,-50Z"
    country = box(-400, -260, 800, 520, 0, f"down({SKY[5:-1]})") + put(-500, 60, hills(1600), s=.62) + box(-400, 50, 800, 200, 0, "down(#c3d36c,#7cab50)") + put(-250, 90, maple(0, 0, 1, "red", 3, 90)) + put(280, 80, maple(0, 0, 1.1, "gold", 6, 90))
    way = path("M-400,250 V150 Q0,90 400,150 V250Z", "down(#f6ddb4,#d8a874)") + "".join(line(f"M{x},{y} h{-long}", "#ffffff", 10, opacity=.85) for x, y, long in ((-170, -120, 120), (-200, -10, 170), (-160, 110, 130)))
    return dict(canvas=[800, 800], trim=True, layers=[dict(svg=elements(inside(view, country, way)), at=[0, 100]), dict(svg=behind.elements(behind.dashing_hazel()), scale=.62, at=[-10, 285])])


def write(folder, behind):
    with open(f"{HERE}/courses.json") as file: plans = json.load(file)
    assets, scenes = Bundle("runner-assets"), Bundle("runner-scenes")
    for name, (_, _, icon) in behind.LOOKS.items(): assets.icon(f"runner-icon-{icon}", icon, 126, 1)
    assets.pictures["runner-dressed"] = dict(canvas=[150, 150], layers=[dict(icon="t-shirt", size=118, shadow=dict(y=3, blur=3, colour="#2a1030", alpha=.5))])
    for good in (True, False): assets.piece(f"runner-arch-{'good' if good else 'bad'}", arch(good), .7)
    for tree in ("red", "orange", "gold", "green", "rose"): assets.piece(f"runner-tree-{tree}", maple(0, 0, 1, tree, 3, 130), .55)
    assets.piece("runner-fence", fence(**FENCES["a"], w=300), .7)
    assets.piece("runner-pumpkins", pumpkin(0, 0, 1.25, "#f58a35") + pumpkin(70, 10, .8, "#f7ac45"), .7)
    assets.piece("runner-asters", bed("asters", 250), .7)
    assets.piece("runner-bin", bin_(), .8)
    assets.piece("runner-finish", finish_line(), .7)
    assets.shadow("runner-shade", 40, 9, .7)
    assets.piece("runner-haze", oval(0, 0, 1000, 130, "round(#ffe9b8a0,#ffe9b800)"), BLURRED)
    assets.part("runner-meadow", meadow(), -1300, 0, 2600, 1400, .5, (.5, 1))
    assets.part("runner-stones", stones(), -EDGE, 0, 2 * EDGE, ROWS, .6, (.5, 1))      # by its far end: what lies behind the eye is not drawn
    icons = {look: f"runner-icon-{icon}" for look, (_, _, icon) in behind.LOOKS.items()}
    for name, plan in plans["courses"].items():
        assets.part(f"runner-sky-{name}", sky(plan["sky"]), -1300, -1400, 2600, 1410, .5, (.5, 0))
        scenes.templates[name] = run(name, plan, plans["arches"], icons)
    window = Bundle("MainUi")
    window.pictures["run-offer"] = offer(behind)
    for bundle in (assets, scenes): bundle.write(folder)
    window.write(folder)
