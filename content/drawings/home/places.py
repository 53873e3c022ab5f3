"""How a place is put together: what stands in it, its cameras and bounds, and the variants of what players choose.

Whatever stands is drawn by the depth of its feet: ten steps of order a unit, so that a piece has room for its parts."""
from bundles import *
from cat import TAIL, cat, sleepy_tail

ASSETS = "Assets/Artdes/"


def order(depth, part=0): return round(depth) * 10 + part


def sleeper(bundle, x, y, s, above):
    """Basil breathes, his tail dreams, and now and then he needs more room."""
    coat, tail = bundle.piece("cat", cat(0, 0, s, "dreaming")), bundle.piece("cat-tail", put(0, 0, sleepy_tail(), s=s))
    return living("Stretch", living("Breathe", node("Cat", x, y, sprite(coat, 0, 0, above), living("Flick", sprite(tail, TAIL[0] * s, TAIL[1] * s, above + 1)))))


def away(number, thing):
    """Something that a scene makes hop away: it moves the Body of Away1, Away2 ..."""
    return dict(name=f"Away{number}", position=thing.pop("position", [0, 0]), children=[dict(name="Body", children=[{**thing, "name": "Picture"}])])


class Choice:
    """A place for one thing, in its worn state and in three variants, each a bundle of its own.

    draw(key) is the drawing of 'old', 'a', 'b' or 'c' on its anchor; (x, y) is where that stands in the place. seen is the
    part of the plane that it may fill: left, top, width, height. extras(bundle, key) adds nodes, placed from the anchor. look is
    what the camera shows of it, if not its middle; bubble is where its bubble hangs, if not there. A treasure has
    more variants than three, 'd' and so on; players save for them, or win or buy them."""

    def __init__(self, name, path, draw, x, y, seen, depth=None, scale=1.0, shadow=None, sharp=SHARP, treasure=0, extras=None, touch=True, preview=None, look=None, bubble=None):
        self.look, self.bubble, self.keys = look, bubble, "abcdefgh"[:3 + treasure]
        self.name, self.path, self.draw, self.x, self.y, self.seen, self.scale, self.shadow, self.sharp = name, path, draw, x, y, seen, scale, shadow, sharp
        self.depth, self.extras, self.touch, self.preview = y if depth is None else depth, extras or (lambda bundle, key: []), touch, preview or draw

    def nodes(self, bundle, key, title):
        out, sharp = [], self.sharp_of(key)
        if self.shadow: out.append(sprite(bundle.shadow(f"{title}-shadow", *self.shadow), 0, 0, order(self.depth), BLURRED, name="Shadow"))
        out.append(sprite(bundle.piece(title, self.draw(key), sharp), 0, 0, order(self.depth, 1), sharp, self.scale, name="Picture"))
        return out + self.extras(bundle, key)

    def sharp_of(self, key): return min(self.sharp, WORN) if key == "old" else self.sharp

    def variants(self):
        """Those that players choose among, each with its small picture."""
        for i, key in enumerate(self.keys):
            bundle = Bundle(f"decor-{self.name}-{i + 1}")
            folder = f"{ASSETS}Rooms/{self.path}/Var_{i + 1}"
            for use in ("", "_prv"): bundle.templates[folder + use] = dict(children=self.nodes(bundle, key, "thing"))
            bundle.pictures[f"{folder}_preview"] = self.small(self.preview(key), 195, 172)
            yield bundle

    def small(self, drawing, size, room):
        x, y, w, h = self.seen
        k = room / max(w, h)
        return dict(canvas=[size, size], layers=[dict(svg=elements(drawing), scale=round(k, 4), at=[-(x + w / 2) * k, -(y + h / 2) * k])])

    def slot(self, scene, base, prefix, states=None):
        """Its node in the scene. The states lie in a bundle beside it, which is not needed any more when everything is new:
        State_1 is the worn thing."""
        title = f"old-{self.name}"
        states = states or {1: lambda: self.nodes(base, "old", title)}
        for number, make in states.items(): base.templates[f"{ASSETS}Rooms/{self.path}/State_{number}"] = dict(children=make())
        x, y, w, h = (v * self.scale for v in self.seen)
        parts = dict(SceneDecor=dict(scenePath=f"Rooms/{self.path}", assetPath=f"{ASSETS}Rooms/{self.path}", setupPath=f"Rooms/{self.path}", bundlePathPrefix=prefix))
        if self.touch: parts["BoxArea"] = dict(center=at(x + w / 2, y + h / 2), size=[round(w / 100, 3), round(h / 100, 3), 0])
        children = [node("Setup_helper", *(self.look or (x + w / 2, y + h / 2)))]
        if self.bubble:
            children.append(node("BubblePlace", *self.bubble))
            parts["SceneDecor"]["bubblePlace"] = "BubblePlace"
        return node(self.path.split("/")[-1], self.x, self.y, *children, depth=-self.depth / 1000, components=parts)


def story_slot(base, prefix, path, x, y, states, look=(0, 0)):
    """What the story changes and nobody chooses."""
    for number, children in states.items(): base.templates[f"{ASSETS}Rooms/{path}/State_{number}"] = dict(children=children)
    folder = f"Rooms/{path}"
    return node(path.split("/")[-1], x, y, node("Setup_helper", *look), components=dict(SceneDecor=dict(scenePath=folder, assetPath=ASSETS + folder, setupPath=folder, bundlePathPrefix=prefix)))


def place(scene, location, rooms, people, bounds, start, size, rests=(0,), waiting={}):
    """The scene of a place. rooms: a node for each; people: name, where they stand, their scale; bounds: left, top, right, bottom;
    start: where the camera looks first; rests: from where else the place looks best, from left to right; size: half the height that
    the cutscene camera sees; waiting: until which quest somebody stands elsewhere, and how far from their point."""
    left, top, right, bottom = bounds
    characters = [node(name, x, y, scale=k, components=dict(SortingGroup=dict(order=order(y)), StandingOrder={}, **({"WaitingPlace": waiting[name]} if name in waiting else {}))) for name, x, y, k in people]
    scene.templates[f"location_{location}"] = dict(roots=[
        node("Location", components=dict(LocationArtScene=dict(roomsRoot="/Rooms", charsRoot="/Characters", cutsceneCameraObject="/CutSceneCamera", cameraBoundsObject="/CameraBounds"))),
        node("Rooms", 0, 0, *rooms), node("Characters", 0, 0, *characters),
        node("CutSceneCamera", *start, depth=-10, components=dict(Camera=dict(settings=dict(size=size, clears=True, clearColor="#6d3548", layers=1)), SplitModeController={}, SkipCutsceneReceiver={}, StoryMusic={}, BoundedCamera=dict(bounds="/CameraBounds"))),
        node("CameraBounds", *start, depth=-10, components=dict(CameraBounds=dict(left="Left", right="Right", top="Top", bottom="Bottom", rests=[x / 100 for x in rests])), children=[
            node("Left", left - start[0]), node("Right", right - start[0]), node("Top", 0, top - start[1]), node("Bottom", 0, bottom - start[1])])])
