"""Hazel's sitting room. (0, 0) is the middle of the line where the back wall meets the floor."""
from places import *
from room import *

LEFT, TOP, RIGHT, BOTTOM = -1333, -1523, 1333, 1145  # the longest phone sees all of its height
PREFIX, HOME = "sitting-room-", "House_1/Decor/"
INTRODUCED = 103  # the quest c1-lamp: until then Ash is with the lamp
ROWAN_GOES, IVY_GOES = 101, 311  # c1-dust and c3-strip: until then they are here, and want room for a stick and for elbows
WALL, HUNG, FLOOR, RUG, LIGHT_, FRONT = -9900, -9700, -9500, -9300, 9000, 9500  # orders


def hung(drawing): return group(None, drawing, filter="url(#hung)")


# ---------------------------------------------------------------- what players choose

def tea(bundle, key):
    """For two, on a table that can bear it."""
    if key == "old": return []
    high = -94 if key == "a" else -110
    pot, cup_ = bundle.icon("teapot", "teapot", 100, colours=dict(hue=166)), bundle.icon("cup", "hot-beverage", 62)
    return [sprite(pot, -52, high - 40, order(372, 3), name="Teapot"), sprite(cup_, 46, high - 10, order(372, 3), name="Cup")]


def mantelpiece(bundle, key):
    """The tin with the keys that fit nothing stands there on every day."""
    old = key == "old"
    out = [sprite(bundle.piece("old-tin" if old else "tin", tin(0, 0, old)), -36, -406, order(14, 2), name="Tin")]
    if old: return out
    light = bundle.piece("light", glow("#7a3408", "90"), BLURRED)
    sparks = dict(loops=True, warm=True, rate=2.4, life=[.7, 1.5], speed=[.5, 1.1], direction=[78, 102], gravity=[.15, .2], size=[.05, .11], color="#ffd27a", otherColor="#ff9a4a", adds=True, shape="Box", shapeSize=[1, .1], sizeOverLife=[[0, 1], [1, 0]])
    out += [living("Flicker", sprite(bundle.piece("fire", fire()), 0, 0, order(14, 2))), node("Sparks", 0, -50, components=dict(ParticleSystem=dict(order=order(14, 3), settings=sparks))), sounding("fire_crackles", 0.7)]
    return out + [sprite(bundle.icon("candle", "candle", 84), -126, -450, order(14, 2), name="Candle"), sprite(bundle.piece("vase", vase(0, 0, .62)), 112, -406, order(14, 2), name="Vase"),
                  living("Flicker", sprite(light, 0, 56, order(14, 4), BLURRED, (6.6, 5.3), name="Glow", adds=True)), sprite(light, 0, -74, order(14, 4), BLURRED, (4.6, 3.7), name="GlowAbove", adds=True, color="#a08060")]


def lamp_light(bundle, key):
    if key == "old": return []
    return [sprite(bundle.piece("light", glow("#7a5a20", "90"), BLURRED), 0, -412, LIGHT_, BLURRED, (6, 4.8), name="Glow", adds=True)]


def wool(bundle, key):
    """Somebody sits here again."""
    if key == "old": return []
    return [sprite(bundle.shadow("basket-shadow", 58, 13, .55), -326, 224, order(330), BLURRED, name="BasketShadow"), sprite(bundle.piece("basket", basket(0, 0)), -326, 226, order(330, 1), name="Basket")]


SPAN, HOOKS = 230, range(-4, 9)


class Garland(Choice):
    """One span is drawn, and hangs between all hooks; the old one has drawn itself together between two."""

    def nodes(self, bundle, key, title):
        spans = [SPAN] if key == "old" else [i * SPAN for i in HOOKS]
        return [sprite(bundle.piece(title, self.draw(key)), x, 0, HUNG + 60, name=f"Span{x}") for x in spans]


class Wallpaper(Choice):
    def nodes(self, bundle, key, title):
        tile = bundle.part(title, paper(**PAPERS[key]), 0, 0, 180, 180)
        out = [tiled(tile, -1440, 0, 2880, 1530, WALL, name="Paper")]
        return out + worn_panels(bundle) if key == "old" else out

    def small(self, drawing, size, room): return dict(canvas=[size, size], layers=[dict(svg=elements(inside("M20,10H160Q170,10 170,20V160Q170,170 160,170H20Q10,170 10,160V20Q10,10 20,10Z", drawing)), at=[-90, -90])])


def worn_panels(bundle):
    """Painted together with the paper; the chimney stands between them."""
    tile, board = bundle.part("old-panels", panels(-150, 1050, True), 0, -246, 900, 246), bundle.piece("old-board", loose_board(), 1)
    return [tiled(tile, -1500, 0, 1619, 246, WALL + 12, name="PanelsLeft"), tiled(tile, 450, 0, 1000, 246, WALL + 12, name="PanelsRight"), sprite(board, 0, 0, WALL + 13, 1, name="Board")]


def bare_wall(bundle):
    """What one night left under the old paper."""
    tile = bundle.part("plaster", plaster(), 0, 0, 180, 180)
    rests = [remains(a, -950 if b < 0 else -420, w, abs(b), i) for i, (a, b, w) in enumerate(((-560, -150, 120), (-380, -60, 90), (60, -96, 54), (458, -180, 90), (460, 120, 100)))]
    return [tiled(tile, -1440, 0, 2880, 1530, WALL, name="Plaster"), sprite(bundle.piece("remains", "".join(rests), 1), 0, 0, WALL + 8, 1, name="Remains"),
            sprite(bundle.piece("pencil", pencil(FIRE + 6, -690, .94)), 0, 0, WALL + 8, name="Pencil"), *worn_panels(bundle)]


def torn_patch(bundle):
    """Where the picture hung: it took a piece of the paper with it, and below stands one line."""
    return [sprite(bundle.piece("torn-patch", torn_paper()), 0, 0, WALL + 9, name="Patch")]


class Curtains(Choice):
    """The window does not quite close: rod and cloth are pictures of their own."""

    def nodes(self, bundle, key, title):
        if key == "old": return super().nodes(bundle, key, title) + [sprite(bundle.piece("label-of-curtains", tag(0, 0, 0, 1.5)), 214, 326, order(self.depth, 2), turn=7, name="Label")]
        part = lambda side: hung(curtains(**CURTAINS[key], high=764, part=side))
        out = [sprite(bundle.piece(title, part("rod")), 0, 0, order(self.depth, 3), name="Rod")]
        for name, side, speed in (("Left", -1, 1), ("Right", 1, .83)):
            cloth = bundle.piece(f"{title}-{name.lower()}", put(-side * 290, 0, part(side)))
            out.append(living("Sway", sprite(cloth, side * 290, 0, order(self.depth, 1), name=name), speed))
        return out


class Carpet(Choice):
    """The floor is waxed when the carpet comes."""

    def nodes(self, bundle, key, title):
        shade = bundle.piece(f"{title}-shadow", oval(8, 12, 430, 132, INK, opacity=.4, filter="url(#b8)"), BLURRED)
        out = [sprite(shade, 0, 0, RUG, BLURRED, name="Shadow"), sprite(bundle.piece(title, self.draw(key), self.sharp_of(key)), 0, 0, RUG + 1, self.sharp_of(key), name="Picture")]
        return boards(bundle, "old-floor", True, FLOOR + 5, .6, -self.x, -self.y) + out if key == "old" else out


def boards(bundle, name, worn, above, sharp, x=0, y=0):
    """In three parts, since no page is wide enough for all."""
    wide, drawing = (RIGHT - LEFT) / 3, floor(LEFT - 20, RIGHT + 20, BOTTOM + 10, worn=worn)
    return [sprite(bundle.part(f"{name}-{i}", drawing, LEFT + i * wide, 0, wide, BOTTOM, sharp, (0, 1)), x + LEFT + i * wide, y, above, sharp, (1.0008, 1), name=f"Floor{i}") for i in range(3)]


def picture_of(key):
    values = dict(PICTURES[key])
    return hung(picture(values.pop("frame"), **values))


CHOICES = [
    Wallpaper("wallpaper", HOME + "Wallpaper", lambda k: paper(**PAPERS[k]), 0, 0, (-1333, -1255, 2666, 1027), WALL / 10),
    Garland("garland", HOME + "Garland", lambda k: hung(garland(-115, 114, 0, **GARLANDS[k], knot=0)), -545, -946, (-121, -8, 242, 174), HUNG / 10 + 6, touch=False),
    Curtains("curtains", HOME + "Curtains", lambda k: hung(curtains(**CURTAINS[k], high=764)), -190, -772, (-328, -20, 656, 800), HUNG / 10 + 4),
    Choice("picture", HOME + "Picture", picture_of, FIRE, -596, (-130, -118, 260, 220), HUNG / 10 + 5),
    Carpet("carpet", HOME + "Carpet", lambda k: carpet(**CARPETS[k]), 20, 340, (-490, -150, 980, 300), RUG / 10, treasure=4),
    Choice("fireplace", HOME + "Fireplace", lambda k: fireplace(**FIRES[k]), FIRE, 14, (-197, -410, 394, 440), shadow=(196, 16), extras=mantelpiece, treasure=5),
    Choice("lamp", HOME + "Lamp", lambda k: lamp(**LAMPS[k]), -500, 62, (-100, -528, 200, 532), shadow=(56, 12), extras=lamp_light, treasure=1),
    Choice("sofa", HOME + "Sofa", lambda k: sofa(**SOFAS[k]), -190, 104, (-296, -314, 592, 318), shadow=(290, 30, .65), extras=wool, treasure=5),
    Choice("plant", HOME + "Plant", lambda k: plant(**PLANTS[k]), 506, 128, (-135, -392, 270, 400), scale=.94, shadow=(62, 14, .6), treasure=1),
    Choice("table", HOME + "Table", lambda k: small_table(**TABLES[k]), -290, 372, (-157, -140, 314, 148), shadow=(128, 22, .45), extras=tea, treasure=4),
]


# ---------------------------------------------------------------- what nobody chooses

def outlook(base):
    """The window. Leaves fall between the trees and its bars."""
    wide, high = 440, 432
    leaves = [base.piece(f"outside-{i}", leaf(0, 0, 1, 0, c)) for i, c in enumerate(("#ee5f45", "#f7bb45"))]
    fades = [dict(at=t, alpha=a) for t, a in ((0, 0), (.1, 1), (.85, 1), (1, 0))]
    settings = dict(loops=True, warm=True, rate=.5, life=[5, 6.5], speed=[.05, .12], angle=[0, 360], spin=[-60, 60], shape="Box", shapeSize=[3.6, .4], gravity=[.02, -.16], size=[.12, .2], sprites=leaves, colorOverLife=dict(alphas=fades))
    return [sprite(base.piece("view", view(wide, high)), -190, -300, HUNG + 8, name="View"), node("LeavesOutside", -190, -260 - high, components=dict(ParticleSystem=dict(order=HUNG + 9, settings=settings))),
            sprite(base.piece("window", window(0, 0, wide, high)), -190, -300, HUNG + 10, name="Window")]


def shell(base):
    panel = base.part("panels", panels(-150, 300), 0, -246, 150, 246)
    light = base.part("chimney", box(0, 0, 338, 40, 0, "right(#fffbe080,#fffbe018 20%,#6b245018)") + box(338, 0, 34, 40, 0, "right(#3a162648,#3a162600)"), 0, 0, 372, 40, .5, (0, 0))
    top = base.part("beam", beam(-170, 1190), 0, -1012, 1020, 88)
    top_of_all = base.part("ceiling", ceiling(240), 0, -240, 8, 280, .5, (0, 1))
    return [tiled(panel, -1500, 0, 1619, 246, WALL + 10, name="PanelsLeft"), tiled(panel, 450, 0, 1000, 246, WALL + 10, name="PanelsRight"), sprite(light, FIRE - 169, 0, WALL + 14, .5, (1, -TOP / 40), name="Chimney"),
            tiled(top, -1500, -924, 3060, 88, HUNG, name="Beam"), sprite(top_of_all, LEFT - 10, TOP, HUNG - 1, .5, ((RIGHT - LEFT + 20) / 8, 1), name="Ceiling"),
            *outlook(base), *boards(base, "floor", False, FLOOR, .85)]


def furniture(base):
    """What only a wide screen shows, and what has stood here since the first day."""
    out = [sprite(base.piece("mirror", hung(mirror(0, 0)), 1), 860, -470, HUNG + 50, 1, name="Mirror")]
    for name, drawing, x, y, shade in (("bookcase", bookcase(0, 0), -800, 16, (165, 16)), ("dresser", dresser(0, 0), 860, 20, (172, 18)), ("armchair", armchair(0, 0), -1010, 200, (150, 24))):
        out += [sprite(base.shadow(name + "-shadow", *shade), x, y, order(y), BLURRED), sprite(base.piece(name, drawing, 1), x, y, order(y, 1), 1)]
    for name, icon, size, x, y, depth in (("pot", "potted-plant", 104, -886, -690, 16), ("radio", "radio", 100, -730, -684, 16), ("teddy", "teddy-bear", 104, 950, -280, 20)): out.append(sprite(base.icon(name, icon, size, 1), x, y, order(depth, 2), 1))
    out.append(sprite(base.piece("vase", vase(0, 0, .9, "#f0776a"), 1), 770, -234, order(20, 2), 1))
    label = base.piece("label", tag(0, 0, 0))  # Rosemary's
    out += [sprite(label, -497, -262, order(62, 4), turn=6, name="LabelOfLamp"), sprite(label, -432, -24, order(104, 4), turn=-8, name="LabelOfSofa")]
    return out


def basil(base):
    """Wherever the next clue is. At last that is a suitcase."""
    return [sprite(base.shadow("cat-shadow", 74, 13, .45), 372, 262, order(262), BLURRED, name="CatShadow"), sleeper(base, 372, 262, .9, order(262, 1))]


def lights(base):
    """Sun on the floor and in the air, a warm veil over all of it, and leaves close to us."""
    veil = base.part("veil", box(0, 0, 64, 64, 0, "turn(50,#fff0b038,#fff0b000 45%,#7a2a3a00 70%,#7a2a3a30)"), 0, 0, 64, 64, pivot=(.5, .5))
    leaves = base.piece("foreground", foreground(0, 0, 1.5), .5)
    return [sprite(base.piece("sunlight", sunlight(-96, 330), .5), 0, 0, RUG + 20, .5, adds=True, color="#8a8a8a"), sprite(base.piece("beams", beams(-190, -700), .3), 0, 0, LIGHT_, .3, adds=True),
            sprite(veil, (LEFT + RIGHT) / 2, (TOP + BOTTOM) / 2, LIGHT_ + 10, 1, ((RIGHT - LEFT) / 64, (BOTTOM - TOP) / 64)),
            *(living("Rustle", sprite(leaves, x, BOTTOM - 10, FRONT, .5, (side, 1), name=name)) for name, x, side in (("LeavesRight", RIGHT + 30, 1), ("LeavesLeft", LEFT - 30, -1)))]


def on_the_sofa(base):
    """The left half. The right one is for guests who stay."""
    return [living("Breathe", sprite(base.piece("cat-seated", cat(0, 0, .78)), -312, -20, order(104, 5)))]


def suitcase(base):
    """Open, and taken."""
    return [sprite(base.shadow("suitcase-shadow", 112, 16, .5), 372, 266, order(266), BLURRED), sprite(base.piece("suitcase-lid", suitcase_lid(0, 0)), 372, 262, order(266, 1)),
            living("Breathe", sprite(base.piece("cat-packed", cat(0, 0, .8)), 372, 226, order(266, 2))), sprite(base.piece("suitcase", suitcase_front(0, 0)), 372, 266, order(266, 3))]


def rowans_cup(base): return [sprite(base.piece("rowans-cup", cup(0, 0, "#6f9ad0", .92)), 0, 0, order(14, 3))]


def spare_bucket(base):
    """Not the bucket, but it has stood beside the fireplace since."""
    return [sprite(base.shadow("bucket-shadow", 36, 8), 398, 88, order(88), BLURRED), sprite(base.piece("bucket", bucket(0, 0, .88)), 398, 88, order(88, 1))]


def first_day_things(base): return [away(i, sprite(base.piece(f"first-{i}", drawing, 1), x, y, order(depth, 5), 1, s)) for i, (x, y, s, depth, drawing) in enumerate(first_day(), 1)]


def clock(base, key):
    out = [sprite(base.piece(f"clock-{key}", hung(wall_clock(**CLOCKS[key]))), 0, 0, HUNG + 50, scale=.94, name="Clock")]
    if key == "old": return out
    out.append(living("Swing", sprite(base.piece("pendulum", pendulum()), 0, 142 * .94, HUNG + 51, scale=.94, name="Pendulum")))
    return out + [sounding("clock_ticks", 0.5)]


def write(folder):
    scene, base = Bundle("sitting-room"), Bundle("sitting-room-base")
    slots = []
    for choice in CHOICES:
        states = {1: lambda c=choice: c.nodes(base, "old", f"old-{c.name}")}
        if choice.name == "wallpaper": states[2] = lambda: bare_wall(base)
        if choice.name == "picture": states |= {2: lambda: torn_patch(base), 3: lambda: []}
        slots.append(choice.slot(scene, base, PREFIX, states))
        for bundle in choice.variants(): bundle.write(folder)
    stays = Lent(scene, "room-")  # what is still there when everything is new: then nobody needs the pictures of the worn things
    slots += [story_slot(base, PREFIX, HOME + "Clock", 530, -635, {1: clock(base, "old"), 2: clock(stays, "a"), 3: clock(stays, "empty"), 4: clock(stays, "train")}),
              story_slot(base, PREFIX, HOME + "Cup", FIRE + 52, -391, {1: [], 2: rowans_cup(stays), 3: [sprite(stays.piece("ring-in-dust", ring_in_dust()), 0, 0, order(14, 3))]}),
              story_slot(base, PREFIX, HOME + "Basil", 0, 0, {1: basil(stays), 2: suitcase(stays), 3: on_the_sofa(stays)}),
              story_slot(base, PREFIX, HOME + "Dust", 0, 0, {1: first_day_things(base), 2: spare_bucket(stays)})]
    house = node("House_1", 0, 0, node("Shell", 0, 0, *shell(scene), *furniture(scene), *lights(scene), sounding("room_air")), node("Decor", 0, 0, *slots))
    people = [("Hazel", 30, 400, 2.7), *((name, 186, 388, 2.7) for name in ("Rowan", "Ash", "Olive", "Ivy"))]
    place(scene, 1, [house], people, (LEFT, TOP, RIGHT, BOTTOM), (0, -189), 6, waiting={"Ash": dict(untilQuest=INTRODUCED, at=[-2.4, 0]), "Rowan": dict(untilQuest=ROWAN_GOES, at=[0.16, 0]), "Ivy": dict(untilQuest=IVY_GOES, at=[0.16, 0])})
    for bundle in (scene, base): bundle.write(folder)
