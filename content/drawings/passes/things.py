"""What every pass shares: chests, tickets, and the light behind them. Taken from the places: their kit and their finish."""
import os, sys
sys.path.append(f"{os.path.dirname(os.path.abspath(__file__))}/../home")
from kit import *
from pieces import inside

GOLD = ("#fff0a0", "#ffc936", "#ee8f22", "#a8550c")

# ---------------------------------------------------------------- light

def wheel(count, spread):
    d = ""
    for i in range(count):
        a, b = math.tau * i / count, math.pi / count * spread
        d += f"M0,0 L{1000 * math.cos(a - b):.0f},{1000 * math.sin(a - b):.0f} L{1000 * math.cos(a + b):.0f},{1000 * math.sin(a + b):.0f}Z"
    return d


def rays(x, y, r, count=14, colour="#fff2b0", turn=0, alpha=.5, spread=.5):
    """A wheel of light whose ends nobody sees."""
    name = f"beam{colour[1:]}"
    fade = f'<defs><radialGradient id="{name}" gradientUnits="userSpaceOnUse" cx="0" cy="0" r="1000"><stop offset=".1" stop-color="{colour}"/><stop offset=".6" stop-color="{colour}" stop-opacity=".45"/><stop offset="1" stop-color="{colour}" stop-opacity="0"/></radialGradient></defs>'
    return put(x, y, fade, path(wheel(count, spread), f"url(#{name})", transform=f"scale({r / 1000:.3f})"), turn=turn, opacity=alpha)


def glow(x, y, r, colour="#ffe9a0", alpha=.8, ry=None): return oval(x, y, r, ry or r, f"round({colour},{colour}80 35%,{colour}00)", opacity=alpha)


def spark(x, y, r, turn=0, colour="#fffbe6"):
    q = r * .12
    return put(x, y, oval(0, 0, r * .75, r * .75, "round(#ffe98acc,#ffe98a00)"), path(f"M0,{-r} Q{q},{-q} {r * .72},0 Q{q},{q} 0,{r} Q{-q},{q} {-r * .72},0 Q{-q},{-q} 0,{-r}Z", colour), turn=turn)


# ---------------------------------------------------------------- signs and tickets

LEAF = "M0,10 L-1,4 L-7,6 L-6,3 L-11,-2 L-8,-3 L-9,-7 L-5,-6 L-4,-8 L-2,-5 L-3,-12 L-1,-11 L0,-15 L1,-11 L3,-12 L2,-5 L4,-8 L5,-6 L9,-7 L8,-3 L11,-2 L6,3 L7,6 L1,4Z"


def sign(kind, x, y, size, colour):
    """A leaf, a snowflake, a flower, a sun, a drop, a star or a crown in one colour; 'size' is its height."""
    if kind == "leaf": return put(x, y, path(LEAF, colour, stroke=colour, stroke_width=1.5, stroke_linejoin="round"), s=size / 27)
    if kind == "snow": return put(x, y, *[put(0, 0, line("M0,0 V-12 M0,-7 L-4,-11 M0,-7 L4,-11", colour, 3), turn=60 * i) for i in range(6)], s=size / 27)
    if kind == "flower": return put(x, y, *[put(0, 0, oval(0, -7.5, 4.6, 6, colour), turn=72 * i) for i in range(5)], s=size / 27)
    if kind == "sun": return put(x, y, oval(0, 0, 7, 7, colour), *[put(0, 0, line("M0,-10 V-13", colour, 3), turn=45 * i) for i in range(8)], s=size / 27)
    if kind == "drop": return put(x, y, path("M0,-14 C5,-6 9,-1 9,5 A9,9 0 0 1 -9,5 C-9,-1 -5,-6 0,-14Z", colour), s=size / 28)
    if kind == "star": return put(x, y, path("M0,-14 L4,-5 13.5,-4.4 6.2,1.8 8.6,11 0,6 -8.6,11 -6.2,1.8 -13.5,-4.4 -4,-5Z", colour, stroke=colour, stroke_width=2, stroke_linejoin="round"), s=size / 27)
    return put(x, y, path("M-13,8 L-15,-8 L-7,-2 L0,-13 L7,-2 L15,-8 L13,8 Q0,11 -13,8Z", colour, stroke=colour, stroke_width=2, stroke_linejoin="round"), s=size / 25)


def ticket(x, y, size, colours=GOLD, kind="crown", turn=-10):
    """'size' is its width. Two notches and a torn edge: it cannot be anything else. Without a sign it has room for words."""
    a, b, c = colours[:3]
    dark = mix(c, "#3a1626", .45)
    d = "M-88,-54 H88 Q98,-54 98,-44 V-16 A17,17 0 0 0 98,18 V44 Q98,54 88,54 H-88 Q-98,54 -98,44 V18 A17,17 0 0 0 -98,-16 V-44 Q-98,-54 -88,-54Z"
    body = group(None, path(d, dark, transform="translate(0,7)"), path(d, f"turn(55,{a},{b} 45%,{c})"), filter="url(#press)")
    inner = box(-80, -39, 160, 78, 12, "none", stroke=mix(a, "#ffffff", .5), stroke_width=4 if kind else 2.4, opacity=.75)
    shine = inside(d, path("M-100,-60 H-40 L-84,60 H-130Z", "#ffffff", opacity=.28), path("M-22,-60 H-2 L-46,60 H-66Z", "#ffffff", opacity=.22))
    marks = [line("M46,-38 V38", mix(a, "#ffffff", .4), 4, stroke_dasharray="2 11", opacity=.9), sign(kind, -18, 3, 62, mix(c, "#3a1626", .3)), sign(kind, -18, 0, 62, "#fffbe6")] if kind else []
    return put(x, y, body, shine, inner, *marks, turn=turn, s=size / 196)


# ---------------------------------------------------------------- chests

CHESTS = {  # wood, metal, what shines on the lock
    "free": ("#4f9fc4", ("#ffffff", "#cfdcee", "#8796b8"), "#e9f4ff"),
    "gold": ("#d9485a", ("#fff3a8", "#ffc936", "#c9761a"), "#fff6c0"),
    "big": ("#8148bf", ("#fff6b8", "#ffcf3e", "#d07a16"), "#fff6c0")}


def chest(kind, state="shut"):
    """304 wide, the middle of the shut chest is the origin. State: shut, box (without its lid), lid."""
    wood, (a, b, c), gem = CHESTS[kind]
    t, metal, side = Tone(wood), f"down({a},{b} 45%,{c})", f"right({a},{b} 40%,{c})"
    front = "M-148,-22 H148 L136,112 Q134,128 118,128 H-118 Q-134,128 -136,112Z"
    lid = "M-152,-8 V-46 C-152,-128 -96,-146 0,-146 C96,-146 152,-128 152,-46 V-8Z"
    planks = "".join(line(f"M{px},-20 L{px * .92:.0f},128", t.deep, 3, opacity=.5) for px in (-60, 0, 60))
    bands = "".join(path(f"M{s * 118},-22 h{-s * 34} L{s * 78},128 h{s * 32}Z", side) for s in (-1, 1))
    box_ = group(None, path(front, f"down({t.light},{t.base} 40%,{t.dark})"), inside(front, planks, box(-160, -24, 320, 30, 0, f"down({t.deep}99,{t.deep}00)")), bands, path("M-142,92 H142 L136,112 Q134,128 118,128 H-118 Q-134,128 -136,112Z", metal), *[oval(s * (98 - i * 5), 24 + i * 52, 7, 7, f"ball(#ffffff,{b} 60%,{c})") for s in (-1, 1) for i in (0, 1)], filter="url(#piece)")
    ribs = "".join(path(f"M{s * 118},-8 C{s * 122},-60 {s * 112},-110 {s * 84},-138 L{s * 54},-144 C{s * 82},-110 {s * 88},-60 {s * 84},-8Z", side) for s in (-1, 1))
    lock = group(None, path("M-30,-34 H30 V6 Q30,32 0,42 Q-30,32 -30,6Z", metal), filter="url(#piece)") + oval(0, -8, 9, 9, "#6a2f1c") + path("M-5,-6 H5 L8,16 H-8Z", "#6a2f1c") + oval(-12, -22, 9, 5, gem, opacity=.9)
    lid_ = group(None, path(lid, f"down({t.pale},{t.base} 45%,{t.dark})"), inside(lid, line("M-160,-96 C-80,-120 80,-120 160,-96 M-160,-56 H160", t.deep, 3, opacity=.45), path("M-130,-60 C-126,-104 -90,-128 -40,-134 L-52,-112 C-88,-104 -108,-86 -112,-58Z", "#ffffff", opacity=.35)), ribs, box(-156, -32, 312, 30, 12, metal), *[oval(s * 101, -76, 7, 7, f"ball(#ffffff,{b} 60%,{c})") for s in (-1, 1)], filter="url(#piece)")
    crown = group(None, path("M-44,-136 L-54,-196 L-24,-174 L0,-212 L24,-174 L54,-196 L44,-136 Q0,-146 -44,-136Z", metal), *[oval(px, py, 9, 9, f"ball(#ffffff,{q})") for px, py, q in ((-54, -200, "#ff6a7a"), (0, -216, "#5ec2f2"), (54, -200, "#ff6a7a"))], filter="url(#piece)") if kind == "big" else ""
    if state == "lid": return lid_ + crown
    if state == "box": return box_ + put(0, 20, lock, s=.9)
    return box_ + lid_ + crown + lock


def hollow():
    """Behind the box of an open chest: its inside, full of light."""
    return group(None, path("M-148,-22 C-140,-58 140,-58 148,-22 C140,-2 -140,-2 -148,-22Z", "#4a1c30"), filter="url(#piece)") + path("M-132,-22 C-120,-46 120,-46 132,-22 C120,-8 -120,-8 -132,-22Z", "down(#fff6c0,#ffb93e)")
