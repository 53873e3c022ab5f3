"""Those who fly over the gardens, and two who stay for the crumbs."""
from kit import *


def flying():
    return path("M-30,2 C-22,-12 -8,-10 0,0 C8,-10 22,-12 30,2 C20,-5 10,-4 0,6 C-10,-4 -20,-5 -30,2Z", "#7a5468", opacity=.8)


def robin():
    """Stands on (0, 0) and looks to the left."""
    t = Tone("#a9795a")
    return group(None, line("M-3,-9 l-2,9 M5,-9 l1,9", "#7a4a34", 2), path("M14,-22 L36,-20 L33,-13 L14,-13Z", t.dark), path("M-22,-30 C-20,-44 2,-46 8,-32 C20,-30 22,-12 8,-8 C-8,-4 -22,-12 -22,-30Z", f"ball({t.pale},{t.base} 55%,{t.dark})"),
                 path("M-22,-30 C-18,-34 -10,-32 -8,-24 C-6,-16 -8,-9 -8,-8 C-18,-11 -23,-20 -22,-30Z", "down(#ff9a5c,#e8603c)"), path("M0,-26 C12,-28 20,-20 22,-14 C10,-10 2,-16 0,-26Z", t.dark), path("M-21,-35 l-9,4 l9,3Z", "#f2b04a"), oval(-13, -36, 2.4, 2.4, INK), filter="url(#part)")
