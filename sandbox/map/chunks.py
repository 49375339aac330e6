#!/usr/bin/python3
"""Writes the table WorldMapConfig: chunks.py FILE. It tells the terrain piece of each of the world's chunks."""
import math
import pathlib
import sys

SIDE = 66  # chunks
BORDERS = {9999995: ("Corner", "Corner"), 9999996: ("Right border", "BorderAlongZ"), 9999997: ("Left border", "BorderAlongZ"),
           9999998: ("Lower border", "BorderAlongX"), 9999999: ("Upper border", "BorderAlongX")}
# What the editor scatters at random, by row and column: a few chunks beside the players' homes.
RECIPES = {(20, 20): "Wm_pond=2 ZoomMax=1 ZoomMin=0.8|Wm_grove=9 ZoomMax=1 ZoomMin=0.7",
           (20, 21): "Wm_crag=6 ZoomMin=0.5 ZoomMax=1|Wm_grove=6 ZoomMax=1 ZoomMin=0.7",
           (21, 20): "Wm_grove=14 ZoomMax=1 ZoomMin=0.6",
           (21, 21): "Wm_crag=4"}


def piece(row, column):
    """Patches of a few chunks."""
    wetness = math.sin(1.3 * column + 2 * math.sin(0.7 * row)) + math.sin(1.1 * row + 0.4 * column)
    roughness = math.sin(0.9 * column - 1.7 * row) + math.sin(0.5 * row + 1.9 * column)
    return "Forest" if wetness > 0.7 else "Dunes" if wetness < -1.2 else "Hills" if roughness > 0.5 else "Plain"


def rows():
    yield "ID,Descript,ResName,RotAngle,DecoArr"
    for row in range(1, SIDE + 1):
        for column in range(1, SIDE + 1):
            yield f"{(row - 1) * SIDE + column},地块{row}_{column},Terrain_{piece(row, column)},0,{RECIPES.get((row, column), '')}"
    for number, (description, name) in BORDERS.items():
        yield f"{number},{description},Terrain_{name},0,"


if __name__ == "__main__":
    file = pathlib.Path(sys.argv[1])
    file.parent.mkdir(parents=True, exist_ok=True)
    file.write_text("\n".join(rows()) + "\n", encoding="utf-8")
