"""Writes the pictures by which windows tell the story: what is to do, and whose place it is: python3 pictures.py FOLDER

Everything in them stands in the places or is worn by somebody, and is drawn there."""
import json, os, sys
HERE = os.path.dirname(os.path.abspath(__file__))
sys.path += [f"{HERE}/../home", f"{HERE}/../people"]
import cast as people, closeups, draw, figure, garden, previews, sitting_room
from cat import cat
from gardens import *
from lawn import *
from room import *

LIBRARY = f"{HERE}/../../library"
WIDE, HIGH, FLOOR = 420, 212, 48  # of a card's picture, and where its floor begins, from the middle
CARD = f"M{-WIDE / 2},{HIGH / 2}V{34 - HIGH / 2}q0,-34 34,-34H{WIDE / 2 - 34}q34,0 34,34V{HIGH / 2}Z"


def picture(canvas, *drawings, **more):
    """Each drawing as its own room made it, one over the other: text of a place, or (people's text, x, y, scale)."""
    layers = [dict(svg=elements(d)) if isinstance(d, str) else dict(svg=draw.elements(d[0]), at=list(d[1:3]), scale=d[3]) for d in drawings]
    return dict(canvas=list(canvas), layers=layers, **more)


# ---------------------------------------------------------------- cards of quests

def wall(colour): return box(-WIDE / 2, -HIGH / 2, WIDE, HIGH, 0, colour)


def indoors(*art, colour="down(#d9f0e0,#aedbc9)", back=""):
    planks = box(-WIDE / 2, FLOOR, WIDE, 62, 0, "down(#d9955c,#eeb074 40%,#e2a066)") + box(-WIDE / 2, FLOOR - 12, WIDE, 13, 0, "down(#fff8e4,#f0d4ac)")
    return inside(CARD, back or wall(colour), planks, *art)


def outdoors(*art):
    lawn_ = path(f"M{-WIDE / 2},18Q-90,-2 10,14T{WIDE / 2},8V{HIGH / 2}H{-WIDE / 2}Z", "down(#c3d36c,#9fc05a 40%,#79a850)")
    trees = oval(-130, 16, 92, 44, "#f3b98a") + oval(128, 18, 112, 52, "#f6c48c") + oval(0, 22, 92, 34, "#f0a98a")
    return inside(CARD, wall("down(#c9e6cf,#fff0c4 70%,#fbd9a4)"), trees, lawn_, *art)


def standing(drawing, seen, feet=88, room=(300, 168)):
    """As large as the card allows; its middle in the middle."""
    x, y, w, h = seen
    k = min(room[0] / w, room[1] / h)
    shade = oval(6, feet - 2, w * k * .48, 9, INK, opacity=.28, filter="url(#b4)")
    return shade + put(-(x + w / 2) * k, feet - (y + h) * k, drawing, s=k)


def hanging(drawing, seen, room=(250, 140)):
    x, y, w, h = seen
    k = min(room[0] / w, room[1] / h)
    return put(-(x + w / 2) * k, -30 - (y + h / 2) * k, drawing, s=k)


def behind(drawing, k, top): return put(0, top, drawing, s=k)


HONEY = "down(#fff0c8,#f9d7a0)"
CURTAINED = put(0, 43, window(0, 0, 440, 432), s=.33) + put(0, -112, curtains(**CURTAINS["b"]), s=.33)
PAPERED = "".join(put(-210 + i * 43, -106 + j * 43, paper(**PAPERS["a"]), s=.24) for j in range(5) for i in range(10))


def chosen(choice):
    """The first variant of a thing, in its place."""
    art = choice.draw("a")
    if choice.name == "curtains": return indoors(CURTAINED, colour=HONEY)
    if choice.name == "wallpaper": return indoors(back=PAPERED)
    if choice.name in ("picture", "garland"): return indoors(hanging(art, choice.seen), colour=HONEY)
    if choice.name == "carpet": return indoors(put(0, 60, art, s=.34), colour=HONEY)
    if choice.name in ("lanterns", "door"): return inside(CARD, wall("down(#fdebcb,#f3cf9d)"), standing(art, choice.seen, 96, (300, 186)))
    if choice.name.endswith("path"): return outdoors(put(-(choice.seen[0] + choice.seen[2] / 2) * .42, 6, art, s=.42))
    if choice in sitting_room.CHOICES: return indoors(standing(art, choice.seen), colour=HONEY if choice.name in ("fireplace", "lamp") else "down(#d9f0e0,#aedbc9)")
    return outdoors(standing(art, choice.seen))


# What is to do where nothing is chosen.
DONE = {
    "c1-dust": lambda: indoors(put(-96, 86, dust_sheet(0, 0), s=.5), put(60, 90, cartons(0, 0), s=.62), colour="down(#e6dccb,#cdbba4)"),
    "c1-clock": lambda: indoors(put(0, -104, wall_clock(**CLOCKS["a"]), s=.6), colour=HONEY),
    "c2-leaves": lambda: outdoors(put(20, 30, cat(0, 0, .8, "peering"), s=.9), put(0, 94, heap(0, 0, 290, 3, 90), s=.86)),
    "c2-tea": lambda: outdoors(standing(tea_table(**TEAS["a"]), (-190, -170, 380, 190))),
    "c3-strip": lambda: inside(CARD, wall("down(#f3e2c8,#e6cfb0)"), put(-200, -104, remains(0, 0, 120, 130, 2)), put(90, -104, remains(0, 0, 110, 90, 3)), put(0, 70, pencil(0, 0, .7))),
    "c3-friday": lambda: outdoors(standing(station(), (-170, -210, 340, 220), 96, (360, 180))),
    "s1-nettles": lambda: outdoors(put(-40, 98, nettles(0, 0, 260, 4, 150), s=.8), put(110, 96, barrow(0, 0), s=.62)),
}


def to_wear(name):
    """A skin that the quest offers, before violet."""
    violet = inside(CARD, wall("down(#ecdcfa,#c9a4e8)"), oval(0, 0, 170, 120, "round(#fff6ffd0,#fff6ff00)"))
    return violet, (previews.preview(name, 0), 0, 4, 1.44)


def cards(name, quest):
    things = {c.name: c for c in sitting_room.CHOICES + garden.CHOICES}
    if name in DONE: return DONE[name](),
    if name in people.WARDROBE: return to_wear(name)
    if "decor" not in quest: sys.exit(f"{name}: nothing is chosen in this quest, so its card needs a row in DONE of content/drawings/story/pictures.py")
    return chosen(things[quest["decor"]]),


# ---------------------------------------------------------------- places

def sitting_room_view(cloth):
    """The window between its curtains. The middle of the picture is the origin."""
    walls = [put(-720 + i * 180, -900 + j * 180, paper(**PAPERS["a"])) for j in range(11) for i in range(8)]
    skirting, planks = put(0, 640, panels(-720, 720)), put(0, 640, floor(-720, 720, 260))
    return "".join(walls) + skirting + planks + put(-60, 400, view(440, 432), window(0, 0, 440, 432), s=1.3) + put(-60, -214, curtains(**CURTAINS[cloth], high=764), s=1.3) + put(-470, 700, lamp(**LAMPS[cloth]), s=1.2)


def garden_view(_):
    sky, lawn_ = box(-720, -900, 1440, 1100, 0, SKY), path("M-720,190Q-240,160 100,184T720,176V900H-720Z", LAWN)
    trees = [maple(x, 200, k, colour, i, 150, size=.62) for i, (x, k, colour) in enumerate(((-500, 1.9, "gold"), (470, 2.1, "orange"), (-220, 1.7, "rose"), (250, 1.6, "red")))]
    return sky + put(-800, 220, hills(1600)) + "".join(trees) + lawn_ + put(-40, 330, house(), s=.86) + put(-420, 520, fence(**FENCES["a"])) + put(420, 520, fence(**FENCES["a"]))


PLACES = {"sitting-room": sitting_room_view, "garden": garden_view}
LOOKS = {"chapter-1": "a", "chapter-2": "a", "chapter-3": "c", "chapter-side-1": "a"}


def vignette(make):
    """A place, small enough for a card."""
    edge = "M-114,-94H114Q138,-94 138,-70V70Q138,94 114,94H-114Q-138,94 -138,70V-70Q-138,-94 -114,-94Z"
    return picture((276, 188), inside(edge, put(0, 10, make("a"), s=.19)))


def host(name, mood):
    """Who is at home there, for the top of windows; what lies below hides where the drawing ends."""
    return picture((760, 900), (figure.bust(people.PEOPLE[name], mood), 0, -60, 1.9), trim=True)


# ---------------------------------------------------------------- all of them

def library(file):
    with open(f"{LIBRARY}/{file}.json") as source: return json.load(source)


def write(folder, bundle, pictures):
    os.makedirs(f"{folder}/pictures", exist_ok=True)
    with open(f"{folder}/pictures/{bundle}.json", "w") as file: json.dump(dict(bundle=bundle, pictures=pictures), file)


if __name__ == "__main__":
    for story in (library("story"), library("next-door")):
        for chapter in story["questChapter"].values():
            quests = [name for part in chapter.get("quest", ()) for name in story["questRange"][part]["quests"]]
            if not quests: continue
            drawn = {f"ico_quest_{story['quest'][name]['id']}": picture((WIDE, HIGH), *cards(name, story["quest"][name])) for name in quests}
            write(sys.argv[1], chapter["bundle"], {"chapter_quest_bg": picture((1296, 1440), put(0, 0, PLACES[chapter["location"]](LOOKS[chapter["bundle"]]), s=.9)), **drawn})
    write(sys.argv[1], "navigation", {f"place_{library('places')['location'][name]['id']}": vignette(make) for name, make in PLACES.items()})
    closeups.write(sys.argv[1])
    write(sys.argv[1], "npc-hazel", dict(navigation_character=host("hazel", "idle"), navigation_character_complete=host("hazel", "happy")))
