"""How a drawing becomes a recipe of the baker."""
from kit import elements


def drawn(w, h, *parts, middle=(0, 0), scale=1, **more):
    """'middle' is the place of the drawing that lies in the middle of the picture."""
    return dict(canvas=[w, h], layers=[dict(svg=elements(*parts), scale=scale, at=[-middle[0] * scale, -middle[1] * scale])], **more)
