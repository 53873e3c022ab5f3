"""Writes the places of the story and what players choose there as recipes for the baker: python3 pictures.py FOLDER"""
import sys
import dressing_room, garden, sitting_room

if __name__ == "__main__":
    for place in (sitting_room, garden, dressing_room): place.write(sys.argv[1])
