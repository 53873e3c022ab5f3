"""Writes what events need of people and animals: python3 pictures.py FOLDER"""
import json, os, sys
HERE = os.path.dirname(os.path.abspath(__file__))
sys.path += [f"{HERE}/../home", f"{HERE}/../people"]
import album, attic, dip, jars
from cat import cat
from recipes import drawn

CAT = dict(drawn(260, 200, cat(0, 60, 1.75, "peering")), about="Basil looks over the edge of a ribbon, 60 below the middle.")


OUTSIDE = ("icon", "dropSticker")  # seen at home and in levels, where nothing else of an event is


def write(folder, bundle, pictures, templates=None):
    """`templates` holds clips and animators, too."""
    pictures = {name: dict(picture, first=99) if name in OUTSIDE else picture for name, picture in pictures.items()}
    for kind, content in dict(pictures=dict(pictures=pictures), templates=templates).items():
        if not content: continue
        os.makedirs(f"{folder}/{kind}", exist_ok=True)
        with open(f"{folder}/{kind}/{bundle}.json", "w") as file: json.dump(dict(bundle=bundle, **content), file)


if __name__ == "__main__":
    write(sys.argv[1], "daily-bonus", {"daily-cat": CAT})
    write(sys.argv[1], "event-jars", jars.PICTURES)
    write(sys.argv[1], "event-attic", attic.PICTURES)
    write(sys.argv[1], "event-dip", dip.pictures(), dip.templates())
    write(sys.argv[1], "event-album", album.pictures())
    write(sys.argv[1], "MainUi", {"gacha_money": dip.picture(160, 160, dip.token(68), sharp=1)})
