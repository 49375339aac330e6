"""Flat pictures, written as SVG. Most are drawn in a square of 48 units."""
import io
import subprocess

from PIL import Image

from kit.palette import LIGHT

DEFINITIONS = """<defs>
  <linearGradient id="lit" x2="0" y2="1"><stop stop-color="#fff" stop-opacity=".45"/>
    <stop offset=".55" stop-color="#fff" stop-opacity="0"/><stop offset="1" stop-opacity=".28"/></linearGradient>
  <linearGradient id="slate" x2="0" y2="1"><stop stop-color="#34465a"/><stop offset="1" stop-color="#1b2531"/></linearGradient>
</defs>"""


def png(drawing, width, height=None, units=(48, 48)):
    """The drawing, which is `units` large, as a file of so many pixels."""
    svg = (f'<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="{height or width}" '
           f'viewBox="0 0 {units[0]} {units[1]}">{DEFINITIONS}{drawing}</svg>')
    return subprocess.run(["rsvg-convert"], input=svg.encode(), stdout=subprocess.PIPE, check=True).stdout


def layered(size, *layers):
    """A square picture of drawings and pictures, from the back to the front."""
    result = Image.new("RGBA", (size, size))
    for layer in layers:
        result.alpha_composite(Image.open(io.BytesIO(png(layer, size))).convert("RGBA") if isinstance(layer, str) else layer)
    return result


def lit(shape, color, more=""):
    """A shape, given as the start of an element such as `path d="..."`, in a colour with light from above."""
    return f'<{shape} fill="{color}" {more}/><{shape} fill="url(#lit)"/>'


def path(points):
    return f'path d="{points}"'


def filled(points, color="#fff"):
    return f'<path fill-rule="evenodd" d="{points}" fill="{color}"/>'


def line(points, width=4, color="#fff"):
    return (f'<path d="{points}" fill="none" stroke="{color}" stroke-width="{width}" stroke-linecap="round" '
            'stroke-linejoin="round"/>')


def placed(drawing, x, y, scale=1):
    return f'<g transform="translate({x} {y}) scale({scale})">{drawing}</g>'


def star(x, y, size, color=LIGHT):
    corners = "M0 -1 L.24 -.33 .95 -.31 .38 .12 .59 .81 0 .4 -.59 .81 -.38 .12 -.95 -.31 -.24 -.33Z"
    return placed(filled(corners, color), x, y, size)
