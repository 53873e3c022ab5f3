"""Writes the lanes that one runs down, and whoever runs there, as recipes for the baker: python3 pictures.py FOLDER"""
import os, sys
HERE = os.path.dirname(os.path.abspath(__file__))

if __name__ == "__main__":
    import behind
    sys.path.insert(0, f"{HERE}/../home")
    import lane
    behind.write(sys.argv[1])
    lane.write(sys.argv[1], behind)
