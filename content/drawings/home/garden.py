"""Two gardens and one hedge. Hazel's house stands on (0, 0), Rowan's garden begins NEXT_DOOR to its right."""
import birds
from gardens import *
from places import *

NEXT_DOOR = 2100
LEFT, TOP, RIGHT, BOTTOM = -1333, -1446, NEXT_DOOR + 1333, 1222  # the longest phone sees all of its height
ROWAN_GOES = 208  # the quest c2-beds: until then he is here, and so is his stick
PREFIX, HERS, HIS = "garden-", "Garden_1/Decor/", "Garden_2/Decor/"
SKY_, FAR, GRASS, PAVED, AIR, FRONT = -9900, -9700, -9500, -9400, 9000, 9500  # orders



def smoke(bundle, x, y):
    """Somebody is at home."""
    fades = [dict(at=t, alpha=a) for t, a in ((0, 0), (.12, 1), (.5, .6), (1, 0))]
    settings = dict(loops=True, warm=True, rate=1.5, life=[5, 7], speed=[.3, .42], direction=[68, 88], gravity=[.035, 0], size=[1, 1.5], sizeOverLife=[[0, .6], [1, 2.2]], sprites=[bundle.piece("puff", puff(), .5)], colorOverLife=dict(alphas=fades))
    return node("Smoke", x, y, components=dict(ParticleSystem=dict(order=order(0), settings=settings)))


class Outdoors(Choice):
    """What stands here is changed by the bubbles above it, so each thing also has a small picture for its bubble."""

    def slot(self, scene, base, prefix, states=None):
        made = super().slot(scene, base, prefix, states)
        title = f"bubble-{self.name}"
        scene.pictures[title] = self.small(self.preview("a"), 88, 80)
        made["components"]["SceneDecor"]["bubbleIco"] = title
        return made


class Several(Outdoors):
    """The same thing in several places: where, how large, whether mirrored."""
    places = ()

    def nodes(self, bundle, key, title):
        picture, sharp = bundle.piece(title, self.draw(key), self.sharp_of(key)), self.sharp_of(key)
        return [sprite(picture, x - self.x, y - self.y, order(y, 1), sharp, (-k if flip else k, k), name=f"Picture{i}") for i, (x, y, k, flip) in enumerate(self.places)]


class Fence(Several):
    places = [(-430, 560, 1, False), (-790, 560, 1, True), (-1150, 560, 1, False), (448, 560, 1, False), (808, 560, 1, True)]


class Beds(Several):
    places = [(-430, 600, 1, False), (450, 604, 1, True), (-268, 74, .64, True), (282, 78, .66, False), (-880, 602, 1, True), (826, 602, 1, False)]

    def nodes(self, bundle, key, title):
        out = super().nodes(bundle, key, title)
        if key not in "ab": return out
        fruit = bundle.piece("pumpkin", pumpkin(0, 0, .8))
        return out + [sprite(fruit, x - self.x, y - self.y, order(y, 2), scale=k, name=f"Pumpkin{x}") for x, y, k in ((-196, 96, 1), (-150, 116, .7), (206, 104, .82))]


class Plots(Several):
    places = [(NEXT_DOOR - 372, 404, 1, False), (NEXT_DOOR + 452, 476, .88, True)]


class Lanterns(Several):
    places = [(-110, -204, .7, False), (110, -204, .7, False)]

    def nodes(self, bundle, key, title):
        out = super().nodes(bundle, key, title)
        for part in out: part["components"]["SpriteRenderer"]["order"] = order(0, 6)
        return out


class Paved(Outdoors):
    """A path lies under everything; its anchor is that of its garden."""

    def nodes(self, bundle, key, title):
        return [sprite(bundle.piece(title, self.draw(key), self.sharp_of(key)), 0, 0, PAVED, self.sharp_of(key), name="Picture")]


class Door(Outdoors):
    """The house wakes up with its door."""

    def nodes(self, bundle, key, title):
        out = [sprite(bundle.piece(title, self.draw(key)), 0, 0, order(0, 4), name="Picture")]
        return out + [sprite(bundle.piece("old-house", house(None, None, worn=True), 1.1), 0, 0, order(0, 2), 1.1, name="House") if key == "old" else smoke(bundle, 244, -806)]


def resting(bundle, key):
    """Basil has waited for the bench."""
    return [] if key == "old" else [sleeper(bundle, 70, -52, .62, order(262, 3))]


def company(bundle, key):
    """His cap, and a cat who sits upright: it is his best chair."""
    if key == "old": return []
    cap_, cat_ = ((-74, -52), (74, -48)) if key != "c" else ((-6, -54), (62, -54))
    return [sprite(bundle.piece("cap", cap(0, 0)), *cap_, order(214, 2), name="Cap"), sprite(bundle.piece("cat", cat(0, 0, .62 if key != "c" else .5, "sitting")), *cat_, order(214, 3), name="Cat")]


CHOICES = [
    Fence("fence", HERS + "Fence", lambda k: fence(**FENCES[k]), -430, 560, (-189, -160, 378, 165), treasure=4),
    Outdoors("mailbox", HERS + "Mailbox", lambda k: mailbox(**MAILBOXES[k]), -214, 590, (-71, -226, 142, 231), shadow=(30, 8)),
    Paved("path", HERS + "Path", lambda k: front_path(PATHS[k]["kind"]), 0, 0, (-216, 30, 452, 930), sharp=1.1),
    Beds("beds", HERS + "Beds", lambda k: bed(BEDS[k]["what"], 330), -430, 600, (-174, -95, 348, 125), look=(880, -30)),
    Lanterns("lanterns", HERS + "Lanterns", lambda k: lantern(**LANTERNS[k]), -110, -204, (-40, -48, 80, 96), bubble=(-10, -30)),
    Door("door", HERS + "Door", lambda k: door(**DOORS[k]), 0, 0, (-90, -288, 180, 291), bubble=(20, -40)),
    Outdoors("bench", HERS + "Bench", lambda k: bench(**BENCHES[k]), 400, 262, (-157, -180, 314, 194), shadow=(140, 16, .45), extras=resting, treasure=4),
    Outdoors("rowan-mailbox", HIS + "Mailbox", lambda k: mailbox(**LETTERBOXES[k]), NEXT_DOOR - 150, 590, (-86, -260, 172, 271), shadow=(30, 8)),
    Plots("rowan-bed", HIS + "Bed", lambda k: bed(PLOTS[k]["what"], 330), NEXT_DOOR - 372, 404, (-174, -190, 348, 222)),
    Outdoors("rowan-lantern", HIS + "Lantern", lambda k: lantern(**POSTS[k]), NEXT_DOOR + 462, 196, (-66, -290, 132, 298), shadow=(34, 8)),
    Paved("rowan-path", HIS + "Path", lambda k: track_to_gap(TRACKS[k]["kind"]), NEXT_DOOR, 0, (-190, 20, 592, 940), sharp=1.1),
    Outdoors("rowan-wicket", HIS + "Wicket", lambda k: wicket(**WICKETS[k]), NEXT_DOOR + GAP, 50, (-125, -270, 249, 277)),
    Outdoors("rowan-bench", HIS + "Bench", lambda k: bench(**SEATS[k]), NEXT_DOOR + 30, 214, (-154, -256, 308, 266), shadow=(130, 15, .45), extras=company),
]


# ---------------------------------------------------------------- what nobody chooses

def country(base):
    """Sky, hills and woods behind both gardens, and the lawn in front of them."""
    sky = base.part("sky", box(0, 0, 8, 256, 0, SKY), 0, 0, 8, 256, pivot=(.5, 1))
    sun = base.piece("sun", oval(0, 0, 420, 420, "round(#ffffff,#fff9dcb0 22%,#fff0c000)"), BLURRED)
    cloud_, hill = base.piece("cloud", cloud(), .7), base.part("hills", hills(1600), 0, -480, 1600, 530, .5, (0, 0))
    grass_ = base.part("lawn", box(0, 0, 8, 256, 0, LAWN), 0, 0, 8, 256, pivot=(.5, 1))
    middle, wide = (LEFT + RIGHT) / 2, RIGHT - LEFT + 4
    out = [sprite(sky, middle, TOP, SKY_, 1, (wide / 8, (-TOP + 10) / 256)), sprite(sun, -410, -848, SKY_ + 1, BLURRED), sprite(sun, NEXT_DOOR - 410, -848, SKY_ + 1, BLURRED, name="SunNextDoor"),
           sprite(grass_, middle, -52, GRASS, 1, (wide / 8, (BOTTOM + 54) / 256))]
    out += [living("Drift", sprite(cloud_, x, y, SKY_ + 2, .7, k, name=f"Cloud{x}")) for x, y, k in ((250, -1010, 1), (-260, -1250, .9), (2010, -1280, 1), (-230, -930, .8), (20, -880, .55), (-900, -1000, .9), (1000, -940, .8), (1700, -1010, 1), (2250, -900, .7), (2800, -980, .9))]
    out += [flock(base, y, speed, i) for i, (y, speed) in enumerate(((-1060, 1), (-960, .8)))]
    out += [sprite(hill, LEFT - 60 + 1600 * (i + i % 2), 50, SKY_ + 3, .5, (-1 if i % 2 else 1, 1), name=f"Hills{i}") for i in range(4)]
    small = {c: base.piece(f"far-{c[1:]}", maple(0, 0, 1, c, i, 24, "#b98068", .9), .6) for i, c in enumerate(("#f9b36a", "#f4a07a", "#f9c06a"))}
    tones = list(small.values())
    out += [sprite(tones[i % 3], LEFT + 80 + i * 165, -86, FAR, .6, (.56, .62, .6)[i % 3], name=f"Far{i}", color="#ffffffcc") for i in range(29)]
    row = base.piece("shrubs", shrubs(700, "#9dba58"), .8)
    return out + [sprite(row, LEFT + i * 690, -66, FAR + 20, .8, name=f"Shrubs{i}") for i in range(7)]


def flock(base, y, speed, number):
    """They cross both gardens, and take their time to come back."""
    bird = base.piece("bird", birds.flying(), .8)
    wings = [living("Flap", sprite(bird, x, dy, SKY_ + 4, .8, k, name=f"Bird{i}"), 1 + i * .13) for i, (x, dy, k) in enumerate(((0, 0, 1.3), (-84, 34, 1.05), (-110, -40, .95), (-172, 4, .85)))]
    return node(f"Flock{number}", LEFT - 120, y, node("Body", 0, 0, *wings), components=dict(Animator=dict(controller="Home_Fly", speed=speed)))


def robins(base):
    """Two on the lawn: one hops about, one eats, each when it likes."""
    bird = base.piece("robin", birds.robin())
    stand = lambda name, x, y, side: node(name, x, y, node("Body", 0, 0, sprite(bird, 0, 0, order(y, 4), scale=(side, 1))), components=dict(Animator=dict(controller=f"Home_{name}")))
    times = dict(dog1AnimLengthMin=3, dog1AnimLengthMax=9, dog2AnimIdleLengthMin=2, dog2AnimIdleLengthMax=6, dog2AnimEatingLengthMin=1.5, dog2AnimEatingLengthMax=4)
    return node("Robins", 0, 0, stand("Hopper", 186, 322, 1), stand("Eater", 240, 356, -1), components=dict(DogHouseAnimController=dict(dog1="Hopper", dog2="Eater", **times)))


def woods(base):
    """Large maples behind the houses, and near ones to the left and right."""
    trees = {c: base.piece(f"maple-{c}", maple(0, 0, 1, c, i, 150, size=.62), 1.2) for i, c in ((3, "gold"), (4, "orange"), (6, "rose"), (12, "red"))}
    rows = [("gold", -540, -60, 1.5), ("orange", 520, -70, 1.66), ("rose", -350, -90, 1.6), ("red", 350, -110, 1.34), ("red", -860, -50, 1.4), ("rose", -1180, -20, 1.62), ("gold", 880, -56, 1.36), ("rose", 1190, -40, 1.6),
            ("orange", 1540, -60, 1.5), ("gold", 2040, -90, 1.5), ("rose", 2660, -80, 1.5), ("gold", 2970, -56, 1.36), ("red", 3290, -20, 1.66)]
    out = [living("Tree", sprite(trees[c], x, y, FAR + 10 + i, 1.2, k, name=f"Maple{i}"), .7 + i % 5 * .11) for i, (c, x, y, k) in enumerate(sorted(rows, key=lambda row: row[2]))]
    shade = base.shadow("tree-shadow", 90, 18, .5)
    near = [("red", -520, 330, 1.3), ("orange", 1090, 250, 1.5), ("red", 1290, 420, 1.45), ("gold", 1010, 560, 1.2), ("rose", 1350, 700, 1.5)]
    for i, (c, x, y, k) in enumerate(near): out += [sprite(shade, x + 10, y, order(y), BLURRED, name=f"NearShadow{i}"), living("Tree", sprite(trees[c], x, y, order(y, 1), 1.2, k, name=f"Near{i}"), 1 + i * .09)]
    greens = {c: base.piece(f"bush-{i}", bush(0, 0, 1, c, i + 2)) for i, c in enumerate(("green", "#8fb050"))}
    bushes = [("green", -400, 44, 1), ("#8fb050", 420, 46, 1.05), ("#8fb050", -960, 150, 1.2), ("green", -1240, 300, 1.3), ("green", 980, 170, 1.3), ("#8fb050", 1180, 330, 1.4), ("green", 1120, 640, 1.5), ("#8fb050", 1240, 860, 1.7),
              ("green", 1534, 60, .8), ("#8fb050", 1480, 640, 1.3), ("green", 3060, 300, 1.2), ("#8fb050", 3330, 180, 1.4)]
    return out + [sprite(greens[c], x, y, order(y, 1), scale=k, name=f"Bush{i}") for i, (c, x, y, k) in enumerate(bushes)]


def lawn(base):
    """Three pieces of turf lie all over it, but not where people walk."""
    turfs = [base.part(f"turf-{i}", turf(i), 0, 0, 700, 300, .9) for i in range(3)]
    spots = [(x, y) for y in (180, 470, 760, 1040) for x in (LEFT + 10, -960, 250, 960, 1340, 1680, 2500, 2780)]
    return [sprite(turfs[i % 3], x + (y % 100), y + 180, GRASS + 10, .9, (.95, .8 + y / 2400), name=f"Turf{i}") for i, (x, y) in enumerate(spots)]


def houses(base):
    out = [sprite(base.piece("house", house(None, None), 1.25), 0, 0, order(0, 1), 1.25, name="House")]
    # Her house from the best chair on the other side: her door, her lamp.
    door_light = base.piece("door-light", oval(0, 0, 130, 110, "round(#8a5a20,#8a5a2000)"), BLURRED)
    out += [sprite(base.piece("far-house", house()), NEXT_DOOR + GAP, -8, FAR + 30, scale=.52, name="FarHouse"), sprite(door_light, NEXT_DOOR + GAP, -112, FAR + 31, BLURRED, name="DoorLight", adds=True)]
    hedges = base.piece("hedge-left", hedge(-30, GAP - 88, 46)), base.piece("hedge-right", hedge(GAP + 88, 920, 46, seed=7))
    out += [sprite(picture, NEXT_DOOR, 0, FAR + 40, name=f"Hedge{i}") for i, picture in enumerate(hedges)]
    return out + [sprite(base.piece("station", station(), 1.25), NEXT_DOOR - 300, 6, order(6, 1), 1.25, .98, name="Station"), smoke(base, NEXT_DOOR - 420, -496)]


def falling(base):
    """Leaves that have waited until somebody looks."""
    leaves = [base.piece(f"falling-{i}", leaf(0, 0, 1.5, i * 40, c), 1) for i, c in enumerate(FALLEN)]
    settings = dict(loops=True, warm=True, rate=3, life=[7, 11], speed=[.1, .3], size=[.2, .34], angle=[0, 360], spin=[-70, 70], shape="Box", shapeSize=[(RIGHT - LEFT) / 100, .5], gravity=[-.03, -.11], sprites=leaves, colorOverLife=dict(alphas=[dict(at=t, alpha=a) for t, a in ((0, 0), (.1, 1), (.9, 1), (1, 0))]))
    return [node("Falling", (LEFT + RIGHT) / 2, -560, components=dict(ParticleSystem=dict(order=AIR - 1, settings=settings)))]


def air(base):
    veil = base.part("veil", box(0, 0, 64, 64, 0, "turn(55,#fff0b038,#fff0b000 45%,#7a2a3a00 70%,#7a2a3a24)"), 0, 0, 64, 64, pivot=(.5, .5))
    dusk = base.part("dusk", box(0, 0, 8, 64, 0, "down(#1f4a3a00,#1f4a3a70 56%,#1f4a3a80)"), 0, 0, 8, 64, pivot=(.5, 0))
    middle, wide = (LEFT + RIGHT) / 2, RIGHT - LEFT
    return [sprite(veil, middle, (TOP + BOTTOM) / 2, AIR, 1, (wide / 64, (BOTTOM - TOP) / 64)), sprite(dusk, middle, BOTTOM, AIR + 1, 1, (wide / 8, 607 / 64))]


# ---------------------------------------------------------------- what the story clears away

def wilderness(base, left, right, gaps):
    """The lawn before anybody has found it."""
    grass_ = base.part("wild-lawn", box(0, 0, 8, 256, 0, WILD_LAWN), 0, 0, 8, 256, pivot=(.5, 1))
    wild = base.part("wild-turf", turf(5, True), 0, 0, 700, 300, .9)
    out = [sprite(grass_, (left + right) / 2, -52, GRASS + 20, 1, ((right - left) / 8, (BOTTOM + 54) / 256), name="WildLawn")]
    return out + [sprite(wild, x, y, GRASS + 21, .9, name=f"Wild{i}") for i, (x, y) in enumerate(gaps)]


def leaves_everywhere(base):
    out = wilderness(base, LEFT - 2, 1050, [(x, y) for y in (330, 620, 920, 1210) for x in (LEFT + 6, -680, -20, 400)])
    pile = base.piece("heap", heap(0, 0, 320, 3, 90))
    for i, (x, y, k) in enumerate(((-250, 190, .94), (330, 170, .82), (390, 400, 1.03), (-330, 440, 1.12), (60, 500, .8), (-900, 380, 1), (760, 520, 1))): out.append(away(i + 1, sprite(pile, x, y, order(y, 2), scale=(-k if i % 2 else k, k))))
    return out + [away(8, sprite(base.piece("broken-pot", broken_pot(0, 0, .9)), -128, 262, order(262, 2))), away(9, sprite(base.piece("branch", branch(0, 0, 1.1)), 50, 340, order(340, 2))),
                  sprite(base.piece("cat-peering", cat(0, 0, .8, "peering")), 404, 318, order(399), name="Cat")]


def tidy(base): return [living("Breathe", sprite(base.icon("hedgehog", "hedgehog", 92), 316, 356, order(392), name="Hedgehog"), 1.7)]


def nettles_everywhere(base):
    out = wilderness(base, 1050, RIGHT + 2, [(x, y) for y in (330, 620, 920, 1210) for x in (1120, 1600, 2380, 2740)])
    clump = base.piece("nettles", nettles(0, 0, 240, 4, 150))
    for i, (x, y, k) in enumerate(((-120, 98, .66), (186, 84, .5), (556, 110, .8), (-470, 300, 1.08), (430, 424, 1.2), (-520, 560, 1), (-250, 374, .74))): out.append(away(i + 1, sprite(clump, NEXT_DOOR + x, y, order(y, 2), scale=(-k if i % 2 else k, k))))
    return out + [sprite(base.piece("barrow", barrow(0, 0, 1.05)), NEXT_DOOR + 366, 600, order(600, 2), name="Barrow")]


def tea(base, key): return [sprite(base.shadow("tea-shadow", 170, 24, .45), 0, 0, order(336), BLURRED, name="Shadow"), sprite(base.piece(f"tea-{key}", tea_table(**TEAS[key])), 0, 0, order(336, 1), scale=.9, name="Table")]


def write(folder):
    scene, base = Bundle("garden"), Bundle("garden-base")
    slots = {HERS: [], HIS: []}
    for choice in CHOICES:
        slots[HIS if choice.path.startswith(HIS) else HERS].append(choice.slot(scene, base, PREFIX))
        for bundle in choice.variants(): bundle.write(folder)
    stays = Lent(scene, "garden-")  # what is still there when everything is new
    slots[HERS] += [story_slot(base, PREFIX, HERS + "Leaves", 0, 0, {1: leaves_everywhere(base), 2: tidy(stays)}, look=(60, 420)), story_slot(base, PREFIX, HERS + "Tea", -282, 336, {1: tea(base, "old"), 2: tea(stays, "a")})]
    slots[HIS].append(story_slot(base, PREFIX, HIS + "Nettles", 0, 0, {1: nettles_everywhere(base), 2: []}, look=(NEXT_DOOR, 400)))
    rooms = [node("Country", 0, 0, *country(scene), *woods(scene), *lawn(scene), *houses(scene), robins(scene), *falling(scene), *air(scene), sounding("garden_air")), node("Garden_1", 0, 0, node("Decor", 0, 0, *slots[HERS])), node("Garden_2", 0, 0, node("Decor", 0, 0, *slots[HIS]))]
    people = [("Hazel", 60, 412, 1.9), *((name, -50, 400, 1.9) for name in ("Rowan", "Ash", "Olive", "Ivy"))]
    place(scene, 2, rooms, people, (LEFT, TOP, RIGHT, BOTTOM), (0, -112), 6, (0, NEXT_DOOR), waiting={"Rowan": dict(untilQuest=ROWAN_GOES, at=[-0.2, 0])})
    for bundle in (scene, base): bundle.write(folder)
