"""Writes what events need of people and animals: python3 pictures.py FOLDER"""
import json, os, sys
sys.path.append(f"{os.path.dirname(os.path.abspath(__file__))}/../home")
from cat import cat
from kit import *

CAT = dict(about="Basil looks over the edge of a ribbon, 60 below the middle.", canvas=[260, 200], layers=[dict(svg=elements(cat(0, 60, 1.75, "peering")))])


def write(folder, bundle, pictures):
    os.makedirs(f"{folder}/pictures", exist_ok=True)
    with open(f"{folder}/pictures/{bundle}.json", "w") as file: json.dump(dict(bundle=bundle, pictures=pictures), file)


if __name__ == "__main__": write(sys.argv[1], "daily-bonus", {"daily-cat": CAT})
