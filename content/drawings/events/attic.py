"""Boxes in the attic: the place, its cases, and who lives in the empty one."""
import os, sys
sys.path += [f"{os.path.dirname(os.path.abspath(__file__))}/../{name}" for name in ("passes", "offers")]
import draw, hosts, room
from cat import cat
from gems import gem
from things import glow, rays, spark
from kit import *
from pieces import inside
from recipes import drawn

LEATHER = {"coral": "#e2604f", "teal": "#2f9d95", "honey": "#eda53c", "plum": "#8c55a8"}
STRAP, BRASS, BUCKLE = Tone("#7a3f34"), "ball(#fff0b0,#f0b440 55%,#b9700f)", "down(#fff0b0,#f0b440 45%,#c07a1a)"


# ---------------------------------------------------------------- the place

def attic(w, h, floor, light):
    """(0, 0) is the middle of the edge where the floor begins; `floor` is how much of it is seen."""
    top = floor - h
    wall = box(-w / 2, top, w, -top + 4, 0, "down(#3f2142,#6d3c5c 60%,#8a4f62)") + "".join(line(f"M{-w / 2},{y} H{w / 2}", "#2c1536", 4, opacity=.35) for y in range(-60, int(top), -92))
    rafters = "".join(group(None, path(f"M{k * w * .58:.0f},{top * .42:.0f} L{k * 34},{top - 120} H{-k * 60} L{k * w * .58:.0f},{top * .42 + 120:.0f}Z", "down(#9a5f4a,#6d3a3c)"), filter="url(#piece)") for k in (-1, 1))
    boards = put(0, 0, room.floor(-w / 2 - 40, w / 2 + 40, floor + 20, "#a96a55"))
    lamp = glow(*light, 780, "#ffb45a", .62) + glow(*light, 330, "#ffe9a8", .5)
    return wall + rafters + boards + box(-w / 2, -10, w, 18, 0, "down(#8a5040,#5c2f38)") + lamp


def moon(r=150):
    """A round window at dusk."""
    stars = "".join(spark(x, y, s) for x, y, s in ((-70, -60, 16), (-30, -104, 11), (-92, 14, 11)))
    return group(None, oval(0, 0, r + 24, r + 24, "down(#a9623a,#6d3a35)"), filter="url(#piece)") + oval(0, 0, r, r, "down(#4f5fae,#c98ac0 65%,#ffb98a)") + oval(42, -46, 40, 40, "ball(#fffdf0,#ffe9b0)") + stars + line(f"M{-r},0 H{r} M0,{-r} V{r}", "#8a4f3c", 16)


def web():
    """Hangs in an upper left corner."""
    ring = lambda k: f"M{230 * k:.0f},{36 * k:.0f} Q{176 * k:.0f},{66 * k:.0f} {176 * k:.0f},{140 * k:.0f} Q{110 * k:.0f},{138 * k:.0f} {84 * k:.0f},{206 * k:.0f} Q{40 * k:.0f},{190 * k:.0f} {10 * k:.0f},{224 * k:.0f}"
    return put(-125, -120, *[line(d, "#ffffff", 3, opacity=.3) for d in ("M0,0 L250,40", "M0,0 L190,150", "M0,0 L90,220", "M0,0 L10,240", *map(ring, (.35, .65, .95)))])


def lantern():
    """Hangs from a fist."""
    H = hosts
    glass = H.soft("M-26 58H26L20 118H-20Z", "#ffd76a", H.ellipse(0, 92, 14, 20, "round(#ffffff,#fff2a8)"), size=3)
    handle = H.fx(H.line("M-22 50C-22 8 22 8 22 50", "#7a4a34", 6), outline=(1, "#3a1626", .8), room=.5)
    return H.put(H.ellipse(0, 88, 84, 84, "round(#ffe08a88,#ffe08a00)") + handle + H.soft("M-30 48Q0 30 30 48L26 60H-26Z", "#a9623a", size=3) + glass + H.soft("M-24 116H24L29 130H-29Z", "#a9623a", size=3), 0, 16, 131)


def ash():
    pose = dict(hips=-2, body=3, neck=0, head=-4, armL=44, forearmL=-92, handL=24, armR=-30, forearmR=-112, handR=10, legL=8, shinL=-4, legR=-4, shinR=2, hands=("fist", "fist"))
    return hosts.whole(hosts.dressed(hosts.people.ash, extra2=[hosts.people.thing(70, "handR", lantern())]), "happy", pose)


# ---------------------------------------------------------------- cases: 400 wide and 244 high, standing on (0, 0)

def corner(x, y):
    k = math.copysign(1, y + 118)
    return path(f"M{x},{y} h{-math.copysign(58, x)} q{math.copysign(8, x)},{-44 * k} {math.copysign(58, x)},{-50 * k}Z", "down(#ffd77a,#d98f2c)")


def strap(x, top, low): return box(x - 18, top, 36, low - top, 3, f"right({STRAP.light},{STRAP.base} 40%,{STRAP.deep})")


def lower(colour):
    t, d = Tone(LEATHER[colour]), "M-200,-118 H200 V-40 q0,40 -44,40 H-156 q-44,0 -44,-40Z"
    body = group(None, path(d, t.body), inside(d, strap(-112, -118, 0), strap(112, -118, 0), corner(-200, 0), corner(200, 0), box(-200, -118, 400, 12, 0, t.deep, opacity=.5)), filter="url(#piece)")
    return body + group(None, box(-80, -116, 160, 86, 0, "none"), line("M-46,-88 C-46,-52 46,-52 46,-88", STRAP.deep, 22), line("M-46,-88 C-46,-54 46,-54 46,-88", STRAP.light, 12), oval(-46, -90, 13, 13, BRASS), oval(46, -90, 13, 13, BRASS), filter="url(#part)")


def lid(colour):
    t, d = Tone(LEATHER[colour]), "M-200,-116 V-198 q0,-46 46,-46 H154 q46,0 46,46 V-116Z"
    leaf = put(-150, -166, '<use href="#leaf" transform="scale(2)" fill="#fff3dc"/>', turn=-14)
    body = group(None, path(d, f"down({t.pale},{t.light} 14%,{t.base} 60%,{t.dark})"), inside(d, strap(-112, -244, -116), strap(112, -244, -116), corner(-200, -244), corner(200, -244), leaf), filter="url(#piece)")
    return body + "".join(group(None, box(x - 20, -140, 40, 46, 9, BUCKLE), oval(x, -112, 6, 6, "#7a4310"), filter="url(#part)") for x in (-112, 112))


def back(colour, lining):
    """The lid from inside, and the dark below it."""
    t, l = Tone(LEATHER[colour]), Tone(lining)
    out = group(None, path("M-190,-112 L-172,-300 q4,-34 40,-34 H132 q36,0 40,34 L190,-112Z", t.dark), filter="url(#piece)")
    out += path("M-172,-112 L-156,-292 q3,-24 30,-24 H126 q27,0 30,24 L172,-112Z", f"down({l.light},{lining} 50%,{l.deep})") + "".join(line(f"M{x},-308 L{x * 1.1:.0f},-120", l.dark, 3, opacity=.5) for x in range(-120, 121, 40))
    return out + path("M-188,-112 C-180,-146 180,-146 188,-112Z", "#4a1f2c")


def spider():
    """Everybody shall like her. (0, 0) is her middle; her thread is the game's."""
    fur, legs = Tone("#7d5aa6"), ""
    for k in (-1, 1):
        for i, (a, b, c, d) in enumerate(((62, -58, 104, -6), (74, -28, 122, 30), (72, 6, 116, 66), (58, 34, 88, 92))):
            legs += line(f"M{k * 34},{-14 + i * 14} Q{k * a},{b} {k * c},{d}", fur.deep, 13) + line(f"M{k * 34},{-16 + i * 14} Q{k * a},{b - 3} {k * c},{d - 2}", fur.light, 4, opacity=.5)
    eye = lambda x: oval(x, -8, 22, 24, "#fffdf6", stroke=fur.deep, stroke_width=3) + oval(x * .86, -4, 11, 13, INK) + oval(x * .86 - 4, -10, 4.4, 4.4, "#fff")
    smile = path("M-22,24 Q0,50 22,24 Q0,30 -22,24Z", "#5a1d3a") + path("M-9,29 L-3,40 L2,30Z M6,30 L12,37 L15,27Z", "#fffdf6")
    bow = put(0, -58, path("M0,0 L-34,-20 Q-40,0 -34,18Z M0,0 L34,-20 Q40,0 34,18Z", "#ff7d6b", stroke="#a92c3f", stroke_width=3, stroke_linejoin="round"), oval(0, 0, 9, 9, "#ffb09a", stroke="#a92c3f", stroke_width=3))
    return group(None, legs, oval(0, 0, 66, 62, f"ball({fur.pale},{fur.base} 55%,{fur.dark})"), filter="url(#piece)") + eye(-24) + eye(24) + smile + oval(-44, 18, 11, 7, "#ff9ab0", opacity=.7) + oval(44, 18, 11, 7, "#ff9ab0", opacity=.7) + bow


# ---------------------------------------------------------------- recipes

def shut(colour): return lower(colour) + lid(colour)


def step(edge, rim, face, r): return group(None, oval(0, 0, r, r, edge), filter="url(#press)") + oval(0, 0, r - rim, r - rim, face) + oval(0, -r * .36, r * .58, r * .3, "#ffffff", opacity=.35)


PICTURES = {
    "attic-upright": drawn(1320, 2560, attic(1320, 2560, 1180, (60, -240)), middle=(0, -100), soft=2),
    "attic-wide": drawn(2640, 1320, attic(2640, 1320, 560, (-490, -220)), middle=(0, -100), soft=2),
    "attic-moon": drawn(370, 370, moon()),
    "attic-dusk": drawn(40, 400, box(-20, -200, 40, 400, 0, "down(#2c1536d8,#2c153600)")),
    "attic-bubble": dict(drawn(200, 200, group(None, box(-80, -86, 160, 156, 54, "#fffaf0"), filter="url(#lift)"), box(-73, -79, 146, 142, 48, "down(#fffdf6,#ffeccb)"), middle=(0, -4)), border=[76, 76, 76, 76]),
    "attic-tail": drawn(96, 80, path("M-44,12 L40,-30 V30Z", "#fffaf0", stroke="#fffaf0", stroke_width=8, stroke_linejoin="round")),
    "attic-web": drawn(260, 250, web()),
    "attic-ash": dict(canvas=[640, 760], layers=[dict(svg=draw.elements(ash()), at=[0, 700])]),
    "attic-cat": drawn(260, 230, cat(0, 0, 1.15, "sitting"), middle=(20, -92)),
    "attic-spider": drawn(400, 330, spider(), middle=(0, 5), scale=1.5),
    "attic-step": drawn(100, 104, step("#e8c9a0", 7, "down(#fff3da,#efcf9c)", 45)),
    "attic-step-now": drawn(144, 148, step("#fffaf0", 10, "down(#ffd768,#f2952e)", 66)),
    "attic-told-box": drawn(420, 270, shut("coral"), middle=(0, -121)),
    "attic-told-gem": drawn(420, 350, back("honey", "#f7d9a0"), glow(0, -200, 190, "#fffbe0", 1), gem(0, -214, 190), lower("honey"), spark(-150, -280, 40), spark(150, -290, 48, 8), middle=(0, -164)),
    "icon": drawn(140, 140, put(0, 30, shut("coral"), s=.29)),
    **{f"attic-low-{c}": drawn(504, 164, lower(c), middle=(0, -59), scale=1.2) for c in LEATHER},
    **{f"attic-lid-{c}": drawn(504, 200, lid(c), middle=(0, -169), scale=1.2) for c in LEATHER},
    **{f"attic-open-{c}": drawn(480, 300, back(c, "#f7d9a0"), middle=(0, -222), scale=1.2) for c in LEATHER},
    **{f"attic-dim-{c}": drawn(480, 300, back(c, "#b58fa8"), middle=(0, -222), scale=1.2) for c in LEATHER},
}
