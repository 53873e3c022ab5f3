"""Maples, and what one sees of them from the window."""
from pieces import *


LEAVES = {"red": "#e2553f", "orange": "#f28a38", "gold": "#f7bb45", "green": "#7fae57", "rose": "#d9607a"}


def crown(lobes, colour, seed, leaves, size=1.0):
    """Clumps of leaves: shade below right, light above left, loose leaves over the edge."""
    t, r, sun = Tone(LEAVES.get(colour, colour)), random.Random(seed), "#ffd667"
    lobes = [(a + r.uniform(-.1, .1) * c, b + r.uniform(-.1, .1) * c, c * r.uniform(.92, 1.08)) for a, b, c in lobes]
    top, low = min(b - c for a, b, c in lobes), max(b + c for a, b, c in lobes)
    clumps = [oval(a, b, c, c * .92, f"down({t.base},{t.dark} 75%,{mix(t.dark, t.deep, .4)})") for a, b, c in lobes]
    clumps += [oval(a - c * .14, b - c * .2, c * .74, c * .66, f"ball({mix(t.base, sun, .4)},{t.base} 60%,{t.base}00)") for a, b, c in lobes]
    dabs, rim = {}, {}
    for i in range(leaves):
        a, b, c = r.choice(lobes)
        w, d = r.uniform(0, math.tau), math.sqrt(r.uniform(.05, 1.12))
        u, v = math.cos(w) * d, math.sin(w) * d
        lit = -(u * .8 + v) + r.uniform(-.5, .5) - ((b - top) / (low - top) - .45) * 2.2 - a / 400
        tone = mix(t.base, sun, .62) if lit > 1.0 else mix(t.base, sun, .38) if lit > .25 else mix(t.base, sun, .14) if lit > -.6 else mix(t.base, t.dark, .7)
        (rim if d > .98 else dabs).setdefault(tone, []).append(f'<use href="#spray" transform="translate({a + u * c:.0f},{b + v * c * .92:.0f}) scale({r.choice([-1, 1]) * r.uniform(.8, 1.15) * size:.2f})"/>')
    tones = lambda d: "".join(group(None, *v, fill=k) for k, v in sorted(d.items(), key=lambda i: sum(rgb(i[0]))))  # the light ones on top
    return group(None, tones(rim), *clumps, tones(dabs), filter="url(#far)")


def maple(x, y, s, colour, seed=1, leaves=90, trunk="#8a5340", size=.8):
    k = Tone(trunk)
    lobes = [(0, -256, 98), (-86, -222, 74), (88, -218, 78), (-58, -304, 74), (56, -310, 74), (-2, -356, 58), (-126, -262, 50), (126, -262, 52), (10, -200, 78)]
    wood = path("M-24,6 C-14,-40 -14,-90 -20,-150 L-64,-214 L-48,-220 L-8,-170 L2,-250 L16,-250 L14,-168 L54,-216 L68,-208 L22,-146 C16,-90 16,-40 30,6 C10,12 -8,12 -24,6Z", f"right({k.light},{k.base} 35%,{k.deep})")
    return put(x, y, group(None, wood, filter="url(#far)"), crown(lobes, colour, seed, leaves, size), s=s)


def grove(w, h):
    """What one sees from the window; (0, 0) is its upper left."""
    r, out = random.Random(3), [box(0, 0, w, h, 0, "down(#bfe8e0,#fff3d0 38%,#ffd9a0 60%)")]
    out.append(oval(w * .36, h * .2, w * .55, w * .55, "round(#ffffff,#fffbe6b0 22%,#fff0c000)"))
    out.append(path(f"M0,{h * .52} C{w * .2},{h * .42} {w * .4},{h * .5} {w * .6},{h * .45} S{w * .9},{h * .4} {w},{h * .46} V{h} H0Z", "#fbcf9e"))
    out += [oval(i * w / 11, h * (.53 + r.uniform(-.03, .03)), w * .08, h * .07, r.choice(["#f9b885", "#f6ae7c", "#fbc98a", "#f2a08a"])) for i in range(12)]
    out.append(path(f"M0,{h * .63} C{w * .3},{h * .55} {w * .6},{h * .61} {w},{h * .56} V{h} H0Z", "down(#e6d284,#a8bb62 60%,#8fa958)"))
    s = h / 620
    out += [maple(w * a, h * b, s * c, d, i, 60) for i, (a, b, c, d) in enumerate([(.36, .62, .56, "gold"), (.56, .61, .46, "rose"), (.7, .63, .6, "orange"), (.9, .68, .84, "red"), (.13, .73, 1.0, "orange")])]
    out.append(path(f"M{w * .47},{h * .62} C{w * .53},{h * .72} {w * .4},{h * .82} {w * .34},{h} H{w * .7} C{w * .66},{h * .84} {w * .6},{h * .76} {w * .5},{h * .62}Z", "down(#fff0cc,#f3d3a0)"))
    for i in range(9):  # a fence along the meadow
        a = w * (.66 + i * .045)
        out.append(box(a, h * (.77 + i * .006), w * .018, h * .1, 3, "down(#fffaf0,#f0d9b8)"))
    out.append(line(f"M{w * .65},{h * .8} L{w * 1.05},{h * .845} M{w * .65},{h * .84} L{w * 1.05},{h * .885}", "#fff3dc", h * .012))
    out += [leaf(w * r.random(), h * (.3 + .7 * r.random()), s * r.uniform(.8, 1.3), r.uniform(0, 360), r.choice(["#ee5f45", "#f28a38", "#f7bb45"])) for _ in range(16)]
    return group(None, *out)
