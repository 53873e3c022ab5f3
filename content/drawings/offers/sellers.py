"""Who stands behind what offers sell, from the waist up."""
import os, sys
sys.path.append(f"{os.path.dirname(os.path.abspath(__file__))}/../passes")
import cast as people, draw, hosts
import goods
from goods import HONEY, MINT, ROSE, SKY, WOOD, glow, jar, drawer, niche, pocket, shelf, tin
from kit import *
from pieces import inside
from poses import POSES

EMPTY_HANDED = lambda who: {**who, "wears": {part: things for part, things in who["wears"].items() if part != "extra2"}}


def figure_(who, mood, pose, x, y, k, within=None):
    """A layer with somebody whose feet stand on (x, y)."""
    art = draw.put(hosts.whole(who, mood, pose, "front"), x, y, 0, k)
    return dict(svg=draw.elements(draw.inside(within, art) if within else art))


# ---------------------------------------------------------------- two sets

def beside_a_card(tone, who, mood, pose, x, y):
    """A niche, 384 x 552, whose host looks out at the top."""
    w, h, over = 384, 552, 196
    low = (h + over) / 2
    window = f"M{-w / 2},{-low} H{w / 2} V{low - 40} q0,40 -40,40 H{40 - w / 2} q-40,0 -40,-40Z"
    return dict(canvas=[w + 8, h + over + 8], layers=[dict(svg=elements(put(0, low - h / 2, niche(w, h, tone)))), figure_(who, mood, pose, x, low + y, 1.08, window)])


SETS = {
    "double-1": beside_a_card(HONEY, EMPTY_HANDED(people.ash), "happy", dict(POSES["burden"], hands=("relaxed", "relaxed")), 0, 480),
    "double-2": beside_a_card(MINT, people.hazel, "laughing", dict(POSES["relaxed"], hands=("relaxed", "relaxed")), 8, 500)}


# ---------------------------------------------------------------- a stall

def stall():
    """880 x 850: Olive offers it all."""
    w, h = 880, 850
    outline = goods.sheet(w, h, 50)
    top = h / 2 - 130
    wall = box(-w / 2, -h / 2, w, h, 0, "down(#c8e4d2,#a9d3c0)") + "".join(box(x, -h / 2, 44, h, 0, "#ffffff", opacity=.14) for x in range(-w // 2, w // 2, 88))
    side = lambda x, *rows: "".join(shelf(x, y, 250, *things) for y, things in zip((-90, 90, 270), rows))
    left = side(-312, ((-60, jar, .44), (60, tin, .4)), ((-60, drawer, .38), (64, pocket, .42)), ((-56, tin, .4), (62, jar, .44)))
    right = side(312, ((-56, pocket, .46), (62, jar, .44)), ((-56, tin, .38), (62, drawer, .36)), ((-60, jar, .44), (62, pocket, .44)))
    counter = box(-w / 2, top, w, 130, 0, f"down({WOOD.dark},{WOOD.base})") + "".join(line(f"M{x},{top + 36} V{h / 2}", WOOD.deep, 4, opacity=.5) for x in range(-w // 2 + 110, w // 2, 110)) + box(-w / 2, top, w, 36, 8, f"down({WOOD.pale},{WOOD.light} 40%,{WOOD.base})")
    olive = figure_(EMPTY_HANDED(people.olive), "happy", POSES["talk"], -16, 800, 1.22, outline)
    return dict(canvas=[w + 16, h + 16], layers=[dict(svg=elements(inside(outline, wall, left, right, glow(0, 0, 420, "#fff3c8")))), olive, dict(svg=elements(inside(outline, counter) + path(outline, "none", stroke="#fffaf0", stroke_width=8)))])


def awning():
    """972 x 190, hung from its beam."""
    stripes = "".join(path(f"M{-486 + i * 108},-70 h108 V40 a54,46 0 0 1 -108,0Z", "down(#ff9273,#ee5f55 70%,#c23a4c)" if i % 2 else "down(#fffaf0,#ffeccb 70%,#dcb184)") for i in range(9))
    return dict(canvas=[1020, 220], layers=[dict(svg=elements(put(0, 12, *[path(f"M{-486 + i * 108},-70 h108 V40 a54,46 0 0 1 -108,0Z", INK) for i in range(9)], opacity=.22, filter="url(#b8)"), stripes, group(None, box(-502, -98, 1004, 36, 12, f"down({WOOD.pale},{WOOD.light} 40%,{WOOD.base})"), filter="url(#piece)")))])


STALL = {"stall": stall(), "stall-awning": awning(), **{f"stall-niche-{i + 1}": goods.picture(252, 258, niche(244, 250, tone)) for i, tone in enumerate((ROSE, SKY, HONEY))}}
