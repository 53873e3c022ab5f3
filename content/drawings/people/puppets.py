"""The bundle of a figure: its bones, and the pieces that lie on them."""
import json, os
from body import skeleton
from draw import elements

SHARP = 2            # parts are drawn this much larger than people are measured: dialogues show them near
METRE = 565          # pixels
SKIRTS = 50          # their layer
LIMBS = dict(leg=22, shin=16)      # half as thick as they are, for what hangs over them

AT_REST = ('idle', 'blink', 'relaxed', 'hold')    # moods and hands of people at home

# What others hide is left out, by layers: bare feet in shoes, turn-ups in boots, sleeves and shoulders under sleeves, a leaf
# under hats.
UNDER = {20: (26, 29), 27.5: (29,), 34.9: (37,), 35: (37,), 73: (37,), 73.5: (37,), 28.9: (35, 37), 34: (35, 37), 72: (73, 75), 89: (88, 90)}


class Bundle:
    def __init__(self, name): self.name, self.pictures, self.known, self.templates = name, {}, {}, {}

    def part(self, name, svg):
        """The name of a part's picture; its bone is the origin."""
        if svg not in self.known:
            self.known[svg] = name
            self.pictures[name] = dict(canvas=[720 * SHARP, 960 * SHARP], trim=True, layers=[dict(svg=elements(svg), scale=SHARP)])
        return self.known[svg]

    def beside(self, name, rank):
        """What is seen together shares pages: how people stand at home, from the side (2); their moods and gestures in
        dialogues (1); the rest."""
        if name: self.pictures[name]['first'] = max(rank, self.pictures[name].get('first', 0))

    def small(self, name, svg, size, scale=1): self.pictures[name] = dict(canvas=[size, size], layers=[dict(svg=elements(svg), scale=scale)])

    def pieces(self, name, make, **more):
        """What make(view) gives, front and side of each part together."""
        front, side = ({(layer, bone): '' for layer, bone, _ in make(view)} for view in ('front', 'side'))
        for view, rows in (('front', front), ('side', side)):
            for layer, bone, svg in make(view): rows[layer, bone] += svg
        out = []
        for layer, bone in {**front, **side}:
            a, b, title = front.get((layer, bone), ''), side.get((layer, bone), ''), f'{name}-{bone}-{layer * 10:.0f}'
            piece = dict(bone=bone, layer=layer, **more)
            if a: piece['front'] = self.part(title, a)
            if b and b != a: piece['side'] = self.part(title + '-side', b)
            if a and not b: piece['only'] = 'front'
            self.beside(piece.get('side') or (a and b and piece['front']), 2)
            if layer in UNDER: piece['under'] = UNDER[layer]
            if layer == 70: piece['held'] = True
            if layer == 26.8: piece['seated'] = True
            if a or b: out.append(piece)
        return out

    def choices(self, name, by, options, make):
        """One piece with a picture for each mood or gesture: make(option, view) is the drawing."""
        looks = {view: {o: self.part(f'{name}-{o}{"-side" * (view == "side")}', svg) for o in options if (svg := make(o, view))} for view in ('front', 'side')}
        for option, picture in looks['side'].items(): self.beside(picture, 2 if option in AT_REST else 1)
        if looks['side'] == looks['front']: del looks['side']
        return dict(by=by, **looks)

    def write(self, folder):
        for kind, content in (('pictures', self.pictures), ('templates', self.templates)):
            os.makedirs(f'{folder}/{kind}', exist_ok=True)
            with open(f'{folder}/{kind}/{self.name}.json', 'w') as file: json.dump({'bundle': self.name, kind: content}, file)


def node(pieces, without=None, **more):
    """Braids and skirts swing; skirts keep out of the legs below them."""
    parts = dict(FigurePart=dict(pieces=pieces, scale=1 / SHARP, **(dict(without=without) if without else {})))
    if any(piece['bone'] == 'tail' for piece in pieces): parts['Cloth'] = dict(bone='tail', fabric=dict(reach=1, stiffness=55, damping=5))
    if any(piece['layer'] == SKIRTS for piece in pieces):
        parts['Cloth'] = dict(bone='hips', layer=SKIRTS, fabric=dict(reach=.4, stiffness=90, damping=9))
        parts['BonePhysicsRemapper'] = dict(influenceTargetName='hips', influenceTargetDestination='')
    return dict(components=parts, **more)


def bones_of(b, parent=None):
    limb = lambda name: dict(components=dict(ClothCollider=dict(radius=round(LIMBS[name[:-1]] * b['leg'], 1), length=b['knee'] - b['hips'] if name[:-1] == 'leg' else b['ankle'] - b['knee']))) if name[:-1] in LIMBS else {}
    return [dict(name=name, position=[round(x, 2), round(-y, 2)], children=bones_of(b, name), **limb(name)) for name, (above, x, y) in skeleton(b).items() if above == parent]
