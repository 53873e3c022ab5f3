"""Bundles of pictures and templates, and the nodes that templates are made of.

100 drawing units are 1 world unit. Drawings count y downwards, the scene upwards."""
import json, os
from kit import *

SHARP = 1.25  # pixels a unit of what players choose: one may come close to it
WORN = 1.0    # of what it replaces
PLANE = 2200  # a piece is drawn on a plane of this size, its anchor in the middle, and cut out


class Bundle:
    def __init__(self, name): self.name, self.pictures, self.templates = name, {}, {}

    def piece(self, name, drawing, sharp=SHARP):
        """Cut to what can be seen; its anchor is the pivot."""
        side = round(PLANE * sharp)
        self.pictures[name] = dict(canvas=[side, side], trim=True, layers=[dict(svg=elements(drawing), scale=sharp)])
        return name

    def part(self, name, drawing, x, y, w, h, sharp=1.0, pivot=(0, 0), **more):
        """What lies in a rectangle, for pictures that repeat or meet; (x, y) is its upper left corner."""
        self.pictures[name] = dict(canvas=[round(w * sharp), round(h * sharp)], pivot=list(pivot), layers=[dict(svg=elements(drawing), scale=sharp, at=[-(x + w / 2) * sharp, -(y + h / 2) * sharp])], **more)
        return name

    def icon(self, name, icon, size, sharp=SHARP, **more):
        """A small thing out of the icon package, standing on its foot, with the finish of a part."""
        side = round(size * 1.3 * sharp)
        self.pictures[name] = dict(canvas=[side, side], pivot=[.5, .5], trim=True, layers=[dict(icon=icon, size=size * sharp, **more, shade=dict(x=-3, y=-4, blur=3, colour="#5a1d45", alpha=.34), outline=dict(width=1.5, colour="#5a2438", alpha=.6))])
        return name

    def shadow(self, name, rx, ry=None, alpha=.5):
        """Of what stands: a wide soft one that leans away from the light, a tight dark one under the feet."""
        ry = ry or rx * .16
        wide = oval(rx * .1, ry * .25, rx * 1.08, ry * 1.25, INK, opacity=alpha * .62, filter="url(#foot-wide)")
        return self.piece(name, wide + oval(0, -1, rx * .95, ry * .5, INK, opacity=alpha * .9, filter="url(#foot)"), BLURRED)

    def write(self, folder):
        for kind, content in (("pictures", self.pictures), ("templates", self.templates)):
            if not content: continue
            os.makedirs(f"{folder}/{kind}", exist_ok=True)
            with open(f"{folder}/{kind}/{self.name}.json", "w") as file: json.dump({"bundle": self.name, kind: content}, file)


class Lent:
    """Draws into another bundle, under names of its own."""

    def __init__(self, bundle, prefix):
        for kind in ("piece", "part", "icon", "shadow"): setattr(self, kind, lambda name, *values, draw=getattr(bundle, kind), **more: draw(prefix + name, *values, **more))


BLURRED = .25  # pixels a unit of shadows and light


def at(x, y, depth=0): return [round(x / 100, 4), round(-y / 100, 4)] + ([depth] if depth else [])


def node(name, x=0, y=0, *children, depth=0, **more):
    out = dict(name=name, **more)
    if x or y or depth: out["position"] = at(x, y, depth)
    if children: out["children"] = list(children)
    return out


def sprite(picture, x=0, y=0, order=0, sharp=SHARP, scale=1.0, name=None, turn=0, **more):
    """scale: a number, or one for each axis; turn: degrees, clockwise."""
    sx, sy = scale if isinstance(scale, tuple) else (scale, scale)
    return node(name or picture, x, y, **(dict(angles=-turn) if turn else {}), scale=[round(sx / sharp, 5), round(sy / sharp, 5)], components=dict(SpriteRenderer=dict(sprite=picture, order=order, **more)))


def living(movement, child, speed=1):
    """The child moves by itself, from its own place; content/templates/home.json has the movements. Neighbours of different speed
    never move in step."""
    name, place, child = child["name"], child.pop("position", [0, 0]), {**child, "name": "GlowBody" if child["name"].startswith("Glow") else "Body"}
    return dict(name=name, position=place, components=dict(Animator=dict(controller=f"Home_{movement}", speed=speed)), children=[child])


def sounding(sound, volume=1.0, name="Sound"):
    """What one hears as long as this stands there."""
    return node(name, components=dict(AudioSource={}, PlaceSound=dict(sound=sound, volume=volume)))


def tiled(picture, x, y, w, h, order, sharp=1.0, **more):
    """Repeats a picture over a rectangle; (x, y) is its lower left corner."""
    return sprite(picture, x, y, order, sharp, mode="Tiled", size=[round(w * sharp / 100, 4), round(h * sharp / 100, 4)], **more)
