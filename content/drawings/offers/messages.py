"""What small windows show above their words: no film, no post, a purchase that was found again, and one that failed."""
import cast as people, street
from cat import cat
from kit import *
from gardens import *
from gems import rays
from goods import bow
from poses import POSES
from sellers import EMPTY_HANDED, figure_
from trees import maple

WIDE, HIGH, TABLE = 840, 500, 140  # of a picture, and where its table begins, from the middle
FRAME = f"M{50 - WIDE / 2},{-HIGH / 2}H{WIDE / 2 - 50}q50,0 50,50V{HIGH / 2 - 50}q0,50 -50,50H{50 - WIDE / 2}q-50,0 -50,-50V{50 - HIGH / 2}q0,-50 50,-50Z"


def picture(*things):
    art = inside(FRAME, *things) + path(FRAME, "none", stroke="#fffaf0", stroke_width=8)
    return dict(canvas=[WIDE + 16, HIGH + 16], layers=[dict(svg=elements(art))])


def indoors(top, bottom, *things):
    table = box(-WIDE / 2, TABLE, WIDE, HIGH, 0, "down(#d9955c,#eeb074 60%,#e2a066)") + box(-WIDE / 2, TABLE - 14, WIDE, 18, 0, "down(#fff8e4,#f0d4ac)")
    return picture(box(-WIDE / 2, -HIGH / 2, WIDE, HIGH, 0, f"down({top},{bottom})"), put(0, 0, rays(640)), table, *things)


def projector():
    t = Tone("#7c5a9a")
    holes = lambda r: [oval(r * .56 * math.cos(i * 1.2566), r * .56 * math.sin(i * 1.2566), r * .2, r * .2, "#3a2246") for i in range(5)]
    reel = lambda x, y, r: put(x, y, oval(0, 0, r, r, f"down({t.light},{t.dark})"), *holes(r), oval(0, 0, r * .14, r * .14, "#ffe9a0"))
    case = path("M-196,-230H150Q176,-230 176,-204V-50H-196Z", f"down({t.light},{t.base} 45%,{t.dark})")
    lens = path("M-196,-190L-262,-214V-104L-196,-128Z", f"down({t.base},{t.deep})")
    feet = path("M-150,-50L-186,4H-150L-116,-50ZM96,-50L132,4H168L140,-50Z", f"down({t.dark},{t.deep})")
    return (oval(10, 4, 250, 28, INK, opacity=.4, filter="url(#b8)") + group(None, reel(-120, -330, 92), reel(92, -344, 104), filter="url(#piece)")
            + group(None, case, lens, feet, filter="url(#piece)") + oval(-18, -140, 44, 44, "down(#ffe9a0,#e39a2e)") + leaf(-18, -140, 2.4, 0, "#a8550c"))


def snore(x, y, s):
    z = "M-20,-22H18L-18,22H22"
    return put(x, y, line(z, "#5f8fb0", 22), line(z, "#ffffff", 12), s=s)


def parcel():
    t, ribbon = Tone("#dba878"), "right(#ff8a7a,#e8485a 45%,#b3263f)"
    return (oval(10, 4, 230, 26, INK, opacity=.4, filter="url(#b8)") + group(None, box(-190, -232, 380, 236, 16, f"right({t.pale},{t.base} 50%,{t.dark})"), box(-198, -240, 396, 54, 14, f"down({t.pale},{t.base})"), box(-28, -240, 56, 244, 2, ribbon), filter="url(#piece)") + bow(0, -240, 1.1))


def post():
    """A robin keeps the letterbox warm."""
    trees = maple(-310, 130, .9, "gold", 3, 90) + maple(320, 140, 1.0, "rose", 6, 90) + maple(150, 110, .62, "orange", 5, 70)
    return picture(box(-WIDE / 2, -HIGH / 2, WIDE, HIGH, 0, "down(#bfe8e0,#fff0cc 70%)"), trees, oval(0, 300, 700, 220, "down(#b9d265,#86a84c)"), put(4, 214, street.mailbox(**street.MAILBOXES["a"]), s=1.76), street.robin(-24, 214 - 328, 1.8))


def shop():
    """Olive can't help it."""
    counter = box(-WIDE / 2, 180, WIDE, HIGH, 0, "down(#d9955c,#eeb074 60%,#e2a066)") + box(-WIDE / 2, 166, WIDE, 18, 0, "down(#fff8e4,#f0d4ac)")
    back = dict(svg=elements(inside(FRAME, box(-WIDE / 2, -HIGH / 2, WIDE, HIGH, 0, "down(#d9f0e2,#a2d4bc)"), put(0, 0, rays(640)))))
    front = dict(svg=elements(inside(FRAME, counter) + path(FRAME, "none", stroke="#fffaf0", stroke_width=8)))
    return dict(canvas=[WIDE + 16, HIGH + 16], layers=[back, figure_(EMPTY_HANDED(people.olive), "shy", POSES["shrug"], 0, 545, .8, FRAME), front])


PICTURES = {
    "message-no-film": indoors("#cfe6f0", "#8fb8d4", put(30, 214, projector(), s=.8), cat(10, 44, 1.45, "asleep"), snore(-190, -120, 1.1), snore(-246, -178, .8)),
    "message-no-post": post(),
    "message-no-purchase": shop(),
    "message-purchase": indoors("#fff0d4", "#f2d3a4", put(0, 136, street.door(**street.DOORS["a"]), s=1.42), put(0, 216, parcel(), s=.78), street.robin(112, 30, 1.7))}
