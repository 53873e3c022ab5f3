"""Olive's lucky dip: her shop, her machine, and how its balls move."""
import os, sys
HERE = os.path.dirname(os.path.abspath(__file__))
sys.path += [f"{HERE}/../home", f"{HERE}/../people", f"{HERE}/../passes"]
import draw, hosts
from things import *

BALLS = ("#ee5a52", "#4fb59a", "#f5b83d", "#8c5fd0", "#4f9fe0", "#f58ab0")
GOLD_DOWN = "down(#fff0b0,#f5bd48 45%,#c8821f)"
SHARP = 1.12                                  # as the machine stands on an upright screen
MIDDLE, RADIUS, BALL = 594, 258, 66           # of the globe above the foot, and of a ball


def picture(w, h, *parts, at=(0, 0), sharp=SHARP, **more):
    """'at' is the place of the drawing that lies in the middle."""
    return dict(canvas=[round(w * sharp), round(h * sharp)], layers=[dict(svg=elements(*parts), scale=sharp, at=[-at[0] * sharp, -at[1] * sharp])], **more)


# ---------------------------------------------------------------- the machine; its foot stands on (0, 0)

def capsule(x, y, r, c, turn=0, inner=""):
    t, k = Tone(c), r * .06
    return put(x, y, put(0, 0, oval(0, 0, r, r, "ball(#ffffff,#e9f6f6 55%,#b9d6e0)"), inner, path(f"M{-r},{-k} A{r},{r} 0 0 0 {r},{-k} Q0,{r * .16:.1f} {-r},{-k}Z", f"down({t.light},{t.base} 40%,{t.dark})"), line(f"M{-r * .98:.1f},{-k} Q0,{r * .17:.1f} {r * .98:.1f},{-k}", t.deep, r * .09, opacity=.85), turn=turn),
               oval(-r * .34, -r * .48, r * .3, r * .18, "#ffffff", opacity=.9, transform=f"rotate(-32 {-r * .34:.1f} {-r * .48:.1f})"), oval(0, 0, r - 1.5, r - 1.5, "none", stroke=mix(c, INK, .6), stroke_width=3, opacity=.55))


def bow(x, y, s=1.0, c="#ffc64a"):
    """Olive's headscarf, tied on top."""
    t = Tone(c)
    dots = lambda pts: "".join(oval(a, b, 6.5, 6.5, "#fff3dc") for a, b in pts)
    wing = lambda k: group(None, path(f"M0,0 C{k * 30},-66 {k * 120},-92 {k * 138},-58 C{k * 154},-24 {k * 130},26 {k * 104},28 C{k * 64},30 {k * 24},16 0,0Z", t.body), dots([(k * a, b) for a, b in ((58, -34), (92, -56), (100, -18), (64, 4), (126, -30))]), filter="url(#part)")
    return put(x, y, wing(-1), wing(1), group(None, oval(0, -4, 32, 28, t.body), dots([(-10, -10), (10, 2)]), filter="url(#part)"), s=s)


def box_below():
    """The chest with its awning, the disc of the crank and the chute."""
    red, green = Tone("#e8574e"), Tone("#3fa88f")
    d = "M-226,-330 H226 L250,-52 q2,52 -46,52 H-204 q-48,0 -46,-52Z"
    out = group(None, path(d, f"right({red.light},{red.base} 35%,{red.dark})"), inside(d, box(-260, -40, 520, 44, 0, red.deep, opacity=.5), path("M-210,-330 L-232,0 H-196 L-176,-330Z", "#ffffff", opacity=.16)), filter="url(#piece)")
    for i in range(8):
        a = -248 + i * 62
        out += group(None, path(f"M{a},-372 H{a + 62} V-312 a31,27 0 0 1 -62,0Z", "down(#fffaf0,#f3d9ae)" if i % 2 else f"down({green.light},{green.base} 50%,{green.dark})"), filter="url(#press)")
    out += group(None, oval(-112, -176, 82, 82, "down(#fffaf0,#f2d3a0)"), filter="url(#part)") + oval(-112, -176, 66, 66, GOLD_DOWN)
    return out + group(None, box(16, -256, 182, 178, 40, GOLD_DOWN), filter="url(#part)") + box(32, -240, 150, 146, 28, "down(#4a1f2c,#7a3a3a)")


def crank():
    knob = lambda x: oval(x, 0, 27, 27, "ball(#ffb29a,#e8574e 55%,#a92c3f)")
    return group(None, box(-78, -17, 156, 34, 17, GOLD_DOWN), knob(-70), knob(70), filter="url(#press)") + oval(0, 0, 20, 20, "ball(#fff6cc,#f0b440 60%,#b9700f)")


def globe_back():
    out = group(None, box(-172, 196, 344, 46, 20, GOLD_DOWN), filter="url(#part)")
    return out + group(None, oval(0, 0, RADIUS + 8, RADIUS + 8, "round(#d9f4ee,#a9dcd6 70%,#7fc0c4)"), filter="url(#piece)") + glow(0, -30, RADIUS * .9, "#fffbe6", .8)


def globe_front():
    out = path("M-196,-110 C-160,-200 -90,-226 -40,-232 C-100,-190 -150,-130 -166,-40 C-190,-30 -206,-70 -196,-110Z", "#ffffff", opacity=.62) + oval(0, 0, RADIUS, RADIUS, "round(#ffffff00 78%,#ffffff00 80%,#ffffff70)") + path("M120,196 C180,150 214,90 222,30", "none", stroke="#ffffff", stroke_width=14, stroke_linecap="round", opacity=.5)
    return out + group(None, path("M-104,-238 C-60,-292 60,-292 104,-238 Q0,-262 -104,-238Z", GOLD_DOWN), filter="url(#part)") + bow(0, -276, .92)


def machine(x, y, s, balls):
    """The whole of it, for small pictures."""
    spots = PLACES[balls]
    return put(x, y, box_below(), put(-112, -176, crank()), put(0, -MIDDLE, globe_back(), *[capsule(a, b, BALL, BALLS[i % 6], tilt(i)) for i, (a, b) in enumerate(spots)], globe_front()), s=s)


# ---------------------------------------------------------------- her shop

GOODS = ("honey-pot", "potted-plant", "jar", "bread", "teapot", "pie", "tangerine", "canned-food", "sunflower", "cheese-wedge", "red-apple", "cupcake", "yarn", "candle", "croissant", "pear")


def shelf(first):
    """As wide as any screen. Out of focus, so that nobody looks there for long."""
    goods = [dict(icon=GOODS[(i + first) % len(GOODS)], size=118, at=[(i - 8) * 152, -20]) for i in range(17)]
    return dict(canvas=[2600, 190], soft=2, layers=[dict(layers=goods, blur=2.4), dict(svg=elements(group(None, box(-1320, 42, 2640, 30, 6, "down(#d9955c,#a9623a)"), filter="url(#lift)")))])


def wall(): return dict(canvas=[2592, 400], soft=4, layers=[dict(svg=elements(box(-1296, -200, 2592, 400, 0, "down(#ffe9c0,#fbc98f 80%)"), *[box(-1296 + i * 108, -200, 54, 400, 0, "#fff6df", opacity=.45) for i in range(24)]))])


def counter(): return dict(canvas=[2592, 560], soft=2, layers=[dict(svg=elements(box(-1296, -280, 2592, 560, 0, "down(#c97d4a,#8f4f38)"), box(-1296, -280, 2592, 44, 0, "down(#f0bc84,#d99a5e)"), *[line(f"M{-1296 + 90 + i * 180},-220 V280", "#7a3f30", 4, opacity=.3) for i in range(15)]))])


def olive(isGlad):
    """Her hand shows the machine; or both are up in the air."""
    shows = dict(hosts.POSES["talk"], armR=-44, forearmR=-62, handR=0, hands=("fist", "offer"), armL=46, forearmL=-92, handL=24)
    return dict(svg=draw.elements(hosts.whole(hosts.empty(hosts.olive), "laughing", hosts.HURRAH) if isGlad else hosts.whole(hosts.empty(hosts.olive), "happy", shows)))


def badge():
    """Ten are cheaper."""
    return group(None, *(put(0, 0, box(-58, -58, 116, 116, 22, "#dc4150"), turn=a) for a in (0, 30, 60)), filter="url(#press)")


def look():
    """The button that tells what is inside."""
    knob = group(None, oval(0, 4, 50, 50, "#e6c9a0"), oval(0, 0, 50, 50, "#fffaf0"), oval(0, 0, 43, 43, "down(#7fdcca,#3aa99f)"), filter="url(#press)") + oval(0, -19, 30, 18, "#ffffff", opacity=.3)
    return knob + oval(-5, -5, 15, 15, "none", stroke="#ffffff", stroke_width=8) + line("M7,7 L20,20", "#ffffff", 10)


def half(c, lower):
    """Of a ball that has sprung open."""
    t = Tone(c)
    return path("M-110,0 A110,110 0 0 0 110,0 Q0,24 -110,0Z", f"down({t.light},{t.base} 40%,{t.dark})", stroke=t.deep, stroke_width=4) if lower else path("M-110,0 A110,110 0 0 1 110,0 Q0,24 -110,0Z", "down(#ffffff,#d9eaf2)", stroke="#7a6a90", stroke_width=4)


def token(r):
    """What the machine takes: brass with Olive's heart."""
    petals = "".join(oval(r * .93 * math.cos(a * math.tau / 14), r * .93 * math.sin(a * math.tau / 14), r * .2, r * .2, "#e89a2a") for a in range(14))
    heart = "M0,26 C-34,2 -30,-24 -14,-24 C-6,-24 0,-18 0,-10 C0,-18 6,-24 14,-24 C30,-24 34,2 0,26Z"
    return group(None, petals, oval(0, 0, r * .94, r * .94, "down(#ffe28a,#f2a73a)"), filter="url(#press)") + oval(0, 0, r * .74, r * .74, "down(#d9574e,#ff8a72)") + oval(0, 0, r * .74, r * .74, "none", stroke="#b9600f", stroke_width=r * .05) + put(0, r * .04, path(heart, "#fff6dc"), s=r / 52) + oval(-r * .34, -r * .6, r * .3, r * .12, "#ffffff", opacity=.7, transform=f"rotate(-28 {-r * .34:.1f} {-r * .6:.1f})")


# ---------------------------------------------------------------- where balls come to rest

def settle(balls, seed=4):
    """They fall and push each other until nothing moves."""
    room = RADIUS - 8
    for step in range(900):
        for a in balls: a[1] += 1.4 if step < 800 else .2
        for _ in range(3):
            for i, a in enumerate(balls):
                for b in balls[:i]:
                    dx, dy = b[0] - a[0], b[1] - a[1]
                    d = math.hypot(dx, dy) or 1
                    if d < 2 * BALL:
                        k = (2 * BALL - d) / d / 2
                        a[0] -= dx * k; a[1] -= dy * k; b[0] += dx * k; b[1] += dy * k
                d = math.hypot(*a)
                if d > room - BALL: a[0] *= (room - BALL) / d; a[1] *= (room - BALL) / d
    return balls


def places():
    """By how many there are. The last one is always the next to go; the others sink a little."""
    r = random.Random(4)
    ten = sorted(settle([[r.uniform(-125, 125), r.uniform(-125, 125)] for _ in range(10)]), key=lambda ball: -ball[1])
    found = {10: ten}
    for count in range(9, -1, -1): found[count] = settle([ball[:] for ball in found[count + 1][:-1]])
    return found


PLACES = places()


def tilt(i): return (i * 67) % 80 - 40


# ---------------------------------------------------------------- how they move

BODY = "Machine/Body"
CHUTE = f"{BODY}/Chute/Ball"
OUT = [f"{BODY}/Out{i}" for i in range(4)]


def ball(i): return f"{BODY}/Balls/B{i}"


class Motion:
    """A clip: what somebody does not move is where it was."""

    def __init__(self, length, loops=False): self.length, self.loops, self.tracks, self.events = length, loops, {}, []

    def key(self, track, time, value, ease=None):
        if isinstance(value, float): value = round(value, 3)
        self.tracks.setdefault(track, []).append([round(time, 3), value] + ([ease] if ease else []))

    def still(self, node, **values):
        for what, value in values.items(): self.key(f"{node}:{what}", 0, value)

    def at(self, node, time, x, y, ease=None):
        self.key(f"{node}:anchoredX", time, float(x), ease)
        self.key(f"{node}:anchoredY", time, float(-y), ease)

    def say(self, time, what, *about): self.events.append([round(time, 3), what, *about])

    def clip(self): return dict(length=self.length, **(dict(loops=True) if self.loops else {}), tracks=self.tracks, events=sorted(self.events, key=lambda e: e[0]))

    # --- what many of them do

    def calm(self, party=0):
        """The machine stands; nothing has come out of it."""
        self.still(BODY, angle=0, anchoredY=0)
        self.still(f"{BODY}/Crank", angle=0)
        self.still(CHUTE, active=False)
        for node in OUT: self.still(node, active=False)
        if party is not None: self.party((0, party))

    def party(self, *lights):
        """Light behind the machine; what else can be done steps back."""
        for time, light in lights:
            self.key("Party:alpha", time, light)
            self.key("Controls:alpha", time, 1 - light)

    def lie(self, count, scale=True):
        for i in range(10):
            self.still(ball(i), active=i < count, **(dict(scale=1) if scale else {}))
            if i < count:
                self.at(ball(i), 0, *PLACES[count][i])
                self.still(ball(i), angle=tilt(i))

    def turn_crank(self, start, time, rounds):
        self.key(f"{BODY}/Crank:angle", 0, 0)
        self.key(f"{BODY}/Crank:angle", start, 0)
        self.key(f"{BODY}/Crank:angle", start + time, -360 * rounds)

    def rumble(self, start, end, by):
        """It trembles, more and more, and stands again."""
        for what in ("angle", "anchoredY"): self.key(f"{BODY}:{what}", 0, 0)
        count = int((end - start) / .06)
        for i in range(count):
            force = by * min(1, (i + 2) / 6)
            self.key(f"{BODY}:angle", start + i * .06, (-1) ** i * force)
            self.key(f"{BODY}:anchoredY", start + i * .06, 5 * force * (i % 2))
        for what in ("angle", "anchoredY"): self.key(f"{BODY}:{what}", end, 0)


def idle(count):
    """The balls breathe, each in its own time."""
    m = Motion(3, True)
    m.calm()
    m.lie(count, False)
    for i in range(count):
        track, top = f"{ball(i)}:scale", (i * .73) % 2.4 + .3
        for time, size in ((0, 1), (top, 1.035), (3, 1)): m.key(track, time, size)
    return m


def one(count):
    """So many are seen; the last of them comes out."""
    r, m, last = random.Random(count), Motion(1.5), count - 1
    m.calm()
    m.lie(count)
    m.tracks.pop(f"{BODY}:angle"); m.tracks.pop(f"{BODY}:anchoredY"); m.tracks.pop(f"{BODY}/Crank:angle"); m.tracks.pop(f"{CHUTE}:active")
    m.turn_crank(0, .55, 1)
    m.rumble(.1, 1, 1.1)
    for i in range(last):
        x, y = PLACES[count][i]
        m.at(ball(i), .15, x, y)
        for k in range(4): m.at(ball(i), .27 + k * .15, *held(x + r.uniform(-46, 46), y - r.uniform(10, 74)))
        m.at(ball(i), 1, *PLACES[last][i])
        m.key(f"{ball(i)}:angle", 1, tilt(i))
    m.at(ball(last), .25, *PLACES[count][last])
    m.at(ball(last), .5, 30, -110)
    m.at(ball(last), .72, 0, RADIUS - BALL - 4, "step")
    m.key(f"{ball(last)}:active", .72, False)
    m.key(f"{CHUTE}:active", 0, False)
    m.key(f"{CHUTE}:active", .86, True)
    m.key(f"{CHUTE}:sprite", 0, f"dip-ball-{last % 6}")
    for time, y, ease in ((0, 150, "step"), (.86, 150, "in"), (1.02, -10, "out"), (1.12, 22, "in"), (1.22, -10, None)): m.key(f"{CHUTE}:anchoredY", time, y, ease)
    m.key(f"{CHUTE}:angle", .86, 60)
    m.key(f"{CHUTE}:angle", 1.3, -14)
    m.say(.02, "PlaySound", "dip_crank")
    m.say(.4, "ChangeCount")
    m.say(.98, "PlaySound", "dip_ball")
    m.say(1.5, "OnDropAnimComplete")
    return m


def held(x, y):
    """Within the glass."""
    d = max(1, math.hypot(x, y) / (RADIUS - BALL - 12))
    return x / d, y / d


def all_of(count):
    """It is a feast: light behind the machine, all balls whirl, and they roll out before it."""
    m = Motion(2.7)
    m.calm(None)
    m.lie(count)
    for track in (f"{BODY}:angle", f"{BODY}:anchoredY", f"{BODY}/Crank:angle"): m.tracks.pop(track)
    m.turn_crank(0, 2.1, 4)
    m.rumble(.1, 2.3, 1.5)
    m.party((0, 0), (.35, 1))
    for i in range(count):
        leaves, ring, start = 1.35 + i * .08, (170 if i % 3 else 76) * (.94 if i % 2 else 1), i * 2.4 + .4
        m.at(ball(i), .15, *PLACES[count][i])
        steps = int((leaves - .4) / .1)
        for k in range(steps):
            a = start + (k * .1) * 7.4 * (1 if i % 3 else -1)
            m.at(ball(i), .4 + k * .1, ring * math.cos(a), ring * math.sin(a), "linear")
        m.key(f"{ball(i)}:angle", leaves, tilt(i) + 540)
        m.at(ball(i), leaves + .14, 0, RADIUS - BALL - 4, "step")
        m.key(f"{ball(i)}:active", leaves + .14, False)
    for k, (node, (x, y)) in enumerate(zip(OUT, ((-210, 86), (10, 136), (214, 92), (-90, 60)))):
        if k >= count: continue
        start = 1.52 + k * .17
        m.key(f"{node}:active", start, True)
        m.key(f"{node}:anchoredX", 0, 107, "step")
        m.key(f"{node}:anchoredX", start, 107, "out")
        m.key(f"{node}:anchoredX", start + .6, float(x))
        m.key(f"{node}:angle", start, 0)
        m.key(f"{node}:angle", start + .6, float((107 - x) * 1.4))
        for time, h, ease in ((0, 150, "step"), (start, 150, "in"), (start + .26, -y, "out"), (start + .4, 40 - y, "in"), (start + .54, -y, None)): m.key(f"{node}:anchoredY", time, float(h), ease)
        for time, size in ((start, .7), (start + .2, 1)): m.key(f"{node}:scale", time, size)
        m.say(start + .24, "PlaySound", "dip_ball")
    m.say(.02, "PlaySound", "dip_whirl")
    m.say(.35, "OnShowSkipButton")
    m.say(2.7, "OnDropAnimComplete")
    return m


def skipped():
    m = Motion(.05)
    m.calm(1)
    for i in range(10): m.still(ball(i), active=False)
    m.say(.05, "OnDropAnimComplete")
    return m


def fall(m, i, start, count):
    x, y = PLACES[count][i]
    m.key(f"{ball(i)}:active", 0, False)
    m.key(f"{ball(i)}:active", start, True)
    m.key(f"{ball(i)}:anchoredX", 0, float(x) * .4, "step")
    m.key(f"{ball(i)}:anchoredX", start, float(x) * .4)
    m.key(f"{ball(i)}:anchoredX", start + .3, float(x))
    for time, h, ease in ((0, -RADIUS + BALL, "step"), (start, -RADIUS + BALL, "in"), (start + .24, y, "out"), (start + .34, y - 34, "in"), (start + .44, y, None)): m.key(f"{ball(i)}:anchoredY", time, float(-h), ease)
    m.still(ball(i), scale=1, angle=tilt(i))
    m.say(start + .22, "PlaySound", "dip_ball")


def appear(count):
    """The next ones fall into the machine."""
    m = Motion(round(.1 + count * .07 + .5, 2))
    m.calm(None)
    m.party((0, 1), (.3, 0))
    for i in range(10):
        if i < count: fall(m, i, .1 + i * .07, count)
        else: m.still(ball(i), active=False)
    m.say(m.length, "OnAppearanceComplete")
    return m


def one_more():
    """Nine lie there, and there are more to come."""
    m = Motion(.55)
    m.calm()
    for i in range(9):
        m.still(ball(i), active=True, scale=1, angle=tilt(i))
        m.at(ball(i), 0, *PLACES[9][i])
        m.at(ball(i), .2, *PLACES[9][i])
        m.at(ball(i), .36, *PLACES[10][i])
    fall(m, 9, .05, 10)
    m.say(.55, "OnAppearanceComplete")
    return m


def motions():
    states = {f"Drop_idle_{n_}": idle(n_) for n_ in range(11)}
    states |= {f"Drop_{n_}": one(n_) for n_ in range(1, 11)}
    states |= {f"Drop_all_{n_}": all_of(n_) for n_ in range(2, 11)}
    states |= {f"Drop_appearance_{n_}": appear(n_) for n_ in range(1, 11)}
    return states | {"Drop_ball_add": one_more(), "Skipped": skipped()}


# ---------------------------------------------------------------- all of it

def pictures():
    balls = {f"dip-ball-{i}": picture(150, 150, capsule(0, 0, BALL, c)) for i, c in enumerate(BALLS)}
    return balls | {
        "dip-wall": wall(), "dip-counter": counter(), "dip-shelf-1": shelf(0), "dip-shelf-2": shelf(5), "dip-shelf-3": shelf(10),
        "dip-box": picture(540, 420, box_below(), at=(0, -186)), "dip-crank": picture(220, 80, crank()),
        "dip-back": picture(560, 580, globe_back()), "dip-front": picture(560, 650, globe_front(), at=(0, -52)),
        "dip-look": picture(108, 112, look(), sharp=1), "dip-sale": picture(180, 180, badge(), sharp=1),
        "dip-half-upper": picture(240, 150, half("#8c5fd0", False), at=(0, -48), sharp=1), "dip-half-lower": picture(240, 150, half("#8c5fd0", True), at=(0, 52), sharp=1),
        "dip-machine": picture(560, 980, machine(0, 0, 1, 7), at=(0, -470), sharp=.8),
        "char": dict(canvas=[640, 1040], layers=[dict(olive(False), at=[0, 505])]),
        "char-glad": dict(canvas=[760, 1200], layers=[dict(olive(True), at=[0, 585])]),
        "icon": dict(canvas=[140, 140], layers=[dict(svg=elements(machine(0, 66, .138, 7)))])}


def templates():
    """The machine's motions, for each number of balls."""
    states = motions()
    return dict(clips={f"Dip_{name}": m.clip() for name, m in states.items()},
                animators={"Dip": dict(states={name: f"Dip_{name}" for name in states}, parameters={"skip": "trigger"}, transitions=[{"to": "Skipped", "when": ["skip"]}])})
