"""Pictures that fill the screen: the player's own room with the piece that is sold, and the wardrobe with what is sold to wear.

Upright screens show the middle of a room, wide ones cut above and below: what matters stands around (0, 0)."""
import os, sys
sys.path.append(f"{os.path.dirname(os.path.abspath(__file__))}/../passes")
import cast as people, draw, hosts
import dressing_room as wardrobes
from kit import *
from indoor import *
from pieces import *
from poses import POSES
from room import *

WIDE, HIGH, SHARP = 1400, 1640, .8


def picture_of(x, y, *parts):
    """(x, y) of the drawing lies in the middle."""
    k = SHARP
    return dict(canvas=[round(WIDE * k), round(HIGH * k)], layers=[dict(svg=elements(*parts), scale=k, at=[-x * k, -y * k])])


def sitting_room(**looks):
    """As the player has furnished it, with new pieces in it."""
    left, right = -900, 900
    look = lambda kind, rows: rows[looks.get(kind, "a")]
    wall = [put(x, y, paper(**look("wallpaper", PAPERS))) for y in range(-1120, -200, 180) for x in range(-900, 900, 180)]
    hung = lambda *parts: group(None, *parts, filter="url(#hung)")
    out = [box(left, -1200, right - left, 1200, 0, look("wallpaper", PAPERS)["base"]), *wall, panels(left, right), put(-190, -300, view(440, 432)), window(-190, -300, 440, 432), beam(left, right)]
    out += [put(-545 + i * 230, -946, hung(garland(-115, 114, 0, **GARLANDS["a"], knot=0))) for i in range(-1, 6)]
    out += [put(-190, -772, hung(curtains(**look("curtains", CURTAINS), high=764))), put(288, -596, hung(picture("#e0a03c", what="hills"))), put(470, -640, hung(wall_clock(**CLOCKS["a"])))]
    out += [floor(left, right, 800), put(20, 340, carpet(**look("carpet", CARPETS))), put(288, 14, fireplace(**look("fireplace", FIRES)), fire()), put(112 + 288, -392, vase(0, 0, .62))]
    out += [put(-500, 62, lamp(**look("lamp", LAMPS))), put(506, 128, plant(**PLANTS["a"]), s=.94), oval(-180, 108, 290, 30, INK, opacity=.4, filter="url(#b8)"), put(-190, 104, sofa(**look("sofa", SOFAS)))]
    out += [put(-326, 226, basket(0, 0)), put(-40, 140, oval(0, -190, 420, 260, "round(#fff6c870,#fff6c800)"))]
    return out


def wardrobe():
    """Somebody stands in the niche, and turns."""
    stripes = "".join(put(x, 0, wardrobes.paper(), s=1.1) for x in range(-900, 900, 99))
    drapes = put(-150, 300, wardrobes.drape()) + put(150, 300, wardrobes.drape(), sx=-1, s=1)
    rug = oval(0, 130, 400, 104, INK, opacity=.35, filter="url(#b8)") + put(0, 112, carpet(**CARPETS["a"]), s=.9)
    return [stripes, put(0, -10, wardrobes.niche(), s=1.02), floor(-900, 900, 900), box(-900, -24, 1800, 26, 0, "down(#fff8e4,#f0d4ac)"), rug, drapes]


def whole(who, mood, pose, k, size):
    """From head to foot; the feet stand on the lower edge."""
    w, h = size
    return dict(canvas=[w, h], layers=[dict(svg=draw.elements(hosts.whole(who, mood, pose)), at=[0, h / 2 - 16], scale=k)])


def eye():
    return group(None, oval(0, 5, 58, 58, "#e6c9a0"), oval(0, 0, 58, 58, "#fffaf0"), oval(0, 0, 50, 50, "down(#ffd768,#f2952e)"), filter="url(#piece)") + path("M-31,0 Q0,-33 31,0 Q0,33 -31,0Z", "#fff") + oval(0, 0, 12, 12, "#98480c")


def hat():
    """Beside the home."""
    return dict(canvas=[190, 190], layers=[dict(svg=draw.elements(people.straw_hat(band="#e2436b")), scale=.4, at=[0, 46])])


SHARED = {"offer-eye": dict(canvas=[140, 140], layers=[dict(svg=elements(eye()))])}
EMPTY = {**people.ivy, "wears": {part: things for part, things in people.ivy["wears"].items() if part != "extra2"}}
GLAD = whole(people.hazel, "laughing", hosts.HURRAH, .74, (620, 760))
ROSES = {"background": picture_of(-60, -190, *sitting_room(sofa="e", curtains="c", lamp="c")), "ivy": whole(EMPTY, "thinking", dict(POSES["think"]), 1.0, (620, 1060))}
SUNDAY = {"sunday-wardrobe": picture_of(90, -540, *wardrobe())}
EVENINGS = {"background": picture_of(200, -190, *sitting_room(fireplace="e", lamp="d", curtains="a")), "olive": whole(people.olive, "happy", dict(POSES["hip"], hands=("fist", "hold")), 1.0, (620, 1060))}
