"""The picture album: what is stuck into it, the places that wait for that, and the book itself."""
import json, os, sys
HERE = os.path.dirname(os.path.abspath(__file__))
sys.path += [f"{HERE}/../home", f"{HERE}/../people", f"{HERE}/../passes"]
import cast as people, cat, draw, figure
from things import *

MOODS = dict(hazel="happy", rowan="kind", olive="laughing", ash="idle", ivy="smirk")
OTHER_ICONS = dict(ladybug="lady-beetle")      # where the package has another name
WIDE, HIGH = 300, 330
HEAD_AND_SHOULDERS = "M-400 -400H400V170Q400 205 360 205H-360Q-400 205 -400 170Z"
SAND, EDGE = "#e9c692", "#c08a52"


def names():
    """The library says which pictures there are, and on which pages."""
    with open(f"{HERE}/../../library/events.json") as file: return {row["picture"]: row["page"] for row in json.load(file)["values"]["albumPictures"]}


def art(name):
    """People by their names, everything else out of the icon package."""
    if name == "basil": return dict(svg=elements(put(0, 24, cat.head(0, 0), cat.whiskers(0, 0), s=2.25)))
    if name in MOODS: return dict(svg=draw.elements(draw.inside(HEAD_AND_SHOULDERS, figure.bust(getattr(people, name), MOODS[name]))), at=[0, -10], scale=.7)
    return dict(icon=OTHER_ICONS.get(name, name), size=236)


def stuck(name): return dict(canvas=[WIDE, HIGH], layers=[dict(layers=[art(name)], outline=dict(width=8, colour="#fffdf6"), shadow=dict(y=6, blur=5, colour=INK, alpha=.4))])


def place(name): return dict(canvas=[WIDE, HIGH], soft=2, layers=[dict(layers=[dict(layers=[art(name)], flat=SAND, outline=dict(width=5, colour=SAND))], outline=dict(width=4, colour=EDGE))])


def splash(): return dict(canvas=[420, 420], soft=4, layers=[dict(svg=elements(glow(0, 0, 205, "#ffd24a", 1), rays(0, 0, 208, 14, "#ffb340", 6, .9)))])


def framed(w, h, border, *parts, **more): return dict(canvas=[w, h], border=[border] * 4, layers=[dict(svg=elements(*parts))], **more)


def cover():
    """Cloth with a golden seam."""
    out = group(None, box(-120, -116, 240, 244, 56, "#5f2a52"), box(-120, -122, 240, 240, 56, "down(#b0628a,#8a3f6c 50%,#6d2f5a)"), filter="url(#press)")
    return framed(280, 280, 90, out)


def paper(): return framed(200, 200, 60, box(-84, -80, 182, 180, 30, "#e0bf8e"), box(-90, -86, 182, 180, 30, "#f7e3bd"), box(-96, -92, 182, 180, 30, "down(#fffaf0,#fcefd6)"))


def ring():
    way = "M-34,16 C-30,-26 32,-26 34,16"
    return dict(canvas=[96, 72], layers=[dict(svg=elements(group(None, line(way, "#c98a2c", 17), line(way, "#ffe08a", 9), filter="url(#press)")))])


def leaves():
    """Pale, in the corners of a page."""
    return dict(canvas=[880, 1120], soft=4, layers=[dict(svg=elements(*(put(a, b, f'<use href="#leaf" fill="#e9c48c"/>', s=k * 3, turn=t, opacity=.5) for a, b, k, t in ((-370, -470, 2.2, 20), (380, -90, 2.6, 70), (-380, 140, 1.8, 140), (0, 100, 1.5, 40), (350, 310, 1.8, 200)))))])


def waits():
    """A ring of dots around the place that waits."""
    return dict(canvas=[360, 360], layers=[dict(svg=elements(oval(0, 0, 168, 168, "none", stroke="#f2952e", stroke_width=9, stroke_dasharray="4 24", stroke_linecap="round")))])


def mark(): return dict(canvas=[52, 54], layers=[dict(svg=elements(oval(0, 0, 24, 24, "#e0ac70"), oval(0, 1, 20, 20, "#fff3da")))])


def curl():
    """Where a page bends while it turns."""
    return dict(canvas=[70, 200], soft=2, layers=[dict(svg=elements(box(-35, -100, 70, 200, 0, "right(#ffffff00,#ffffff 30%,#e6c9a0 60%,#5a2a1060 75%,#5a2a1000)")))])


def icon():
    """A picture that sticks out of a book."""
    book = group(None, box(-46, -50, 92, 104, 14, "down(#b0628a,#6d2f5a)"), filter="url(#press)") + box(-36, -42, 76, 88, 8, "#fffaf0")
    return dict(canvas=[140, 140], layers=[dict(svg=elements(book)), dict(icon="sunflower", size=66, at=[2, 2], angle=-8, outline=dict(width=4, colour="#fffdf6"), shadow=dict(y=3, blur=2, colour=INK, alpha=.5))])


def pictures():
    out = {}
    for name, page in names().items():  # what a page shows lies together, and nothing else does, so that only the one that is seen costs memory
        for what, picture in {name: stuck(name), f"{name}_slot": place(name), f"{name}_splash": splash()}.items(): out[what] = dict(picture, first=page)
    won = dict(canvas=[160, 160], layers=[dict(icon="sunflower", size=112, angle=-8, outline=dict(width=6, colour="#fffdf6"), shadow=dict(y=4, blur=3, colour=INK, alpha=.5))])
    return out | {"album-told": stuck("sunflower"), "album-cover": cover(), "album-paper": paper(), "album-ring": ring(), "album-leaves": leaves(), "album-waits": waits(), "album-mark": mark(), "album-curl": curl(), "dropSticker": won, "icon": icon()}
