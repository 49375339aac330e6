#!/usr/bin/python3
"""Draws the models of a generator side by side, each from two sides and in the middle of each of its clips."""
import argparse
import importlib
import pathlib
import sys

sys.dont_write_bytecode = True
sys.path[0] = str(pathlib.Path(__file__).resolve().parents[1])

from PIL import Image, ImageDraw

from kit.render import Camera, render

SIZE, COLUMNS = 300, 6


def views(path, model):
    shape = model.shape()
    front = Camera.framing(shape, margin=0.1)
    yield f"{pathlib.Path(path).stem}: {len(shape)} triangles", shape, front
    yield "", shape, Camera.framing(shape, yaw=215, pitch=40)
    for clip in model.clips:
        yield clip, model.shape(clip, 0.3), front


def sheet(generator):
    models = [(path, make(*arguments)) for path, make, *arguments in generator.files() if path.endswith(".glb")]
    cells = [view for path, model in models for view in views(path, model)]
    picture = Image.new("RGBA", (COLUMNS * SIZE, -(-len(cells) // COLUMNS) * SIZE), "#6f8a68")
    for i, (title, shape, camera) in enumerate(cells):
        corner = i % COLUMNS * SIZE, i // COLUMNS * SIZE
        picture.alpha_composite(render(shape, SIZE, camera=camera, samples=2), corner)
        ImageDraw.Draw(picture).text(corner, title)
    return picture


if __name__ == "__main__":
    parser = argparse.ArgumentParser(description=__doc__)
    parser.add_argument("generator", help="such as units")
    parser.add_argument("picture", help="the PNG file to write")
    options = parser.parse_args()
    sheet(importlib.import_module(options.generator)).save(options.picture)
