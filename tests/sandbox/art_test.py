"""The driver of the sandbox's generators, the kit's shapes and pictures, and the cities on the map."""
import pathlib
import shutil
import subprocess
import sys
import tempfile
import unittest

ART = pathlib.Path(__file__).resolve().parents[2] / "sandbox/art"
sys.dont_write_bytecode = True
sys.path.insert(0, str(ART))

import numpy as np

from kit.render import Camera, render
from kit.shapes import box, cylinder, prism, profile, ring

RED, BLUE = "#ff0000", "#0000ff"


class DriverTest(unittest.TestCase):
    def setUp(self):
        self.folder = pathlib.Path(self.enterContext(tempfile.TemporaryDirectory()))
        shutil.copy(ART / "make.py", self.folder)
        (self.folder / "kit").mkdir()

    def write(self, name, text):
        (self.folder / name).write_text(text)

    def make(self):
        result = subprocess.run([sys.executable, self.folder / "make.py", self.folder / "out"], capture_output=True, text=True)
        return result.stdout.strip() if result.returncode == 0 else "failed: " + result.stderr

    def made(self):
        return {file.name: file.read_text() for file in self.folder.glob("out/content/*")}

    def test_the_folder_follows_the_sources(self):
        self.write("kit/colors.py", "ROOF = 'red'")
        self.write("roof.py", "from kit import colors\ndef files(): yield 'roof.txt', str, colors.ROOF")
        self.write("wall.py", "def files(): yield 'wall.txt', str, 'white'")
        self.assertEqual(self.make(), "2 of 2 generators run")
        self.assertEqual(self.make(), "0 of 2 generators run")

        self.write("kit/colors.py", "ROOF = 'blue'")
        self.assertEqual(self.make(), "1 of 2 generators run")
        self.assertEqual(self.made(), {"roof.txt": "blue", "wall.txt": "white"})

        self.write("wall.py", "def files(): yield 'roof.txt', str, 'green'")
        self.assertIn("roof.txt is made twice", self.make())

        (self.folder / "wall.py").unlink()
        self.make()
        self.assertEqual(self.made(), {"roof.txt": "blue"})


class KitTest(unittest.TestCase):
    def test_solids_face_outwards(self):
        corners = [(0, 0), (2, 0), (0, 1)]
        for shape, volume in [(box(1, 2, 3, RED), 6), (box(1, 2, 3, RED).flipped(), 6), (cylinder(1, 1, RED, 4), 2),
                              (ring(2, 1, 1, RED, 4), 6), (prism(corners, 1, RED), 1), (profile(corners[::-1], 1, RED), 1)]:
            self.assertAlmostEqual(np.linalg.det(shape.points).sum() / 6, volume)

    def test_the_nearer_of_two_crossing_shapes_is_seen(self):
        cross = box(2, 1, 0.1, RED).turned(y=30) + box(2, 1, 0.1, BLUE).turned(y=-30)
        picture = render(cross.glowing(), 20, camera=Camera((0, 0.5, -10), (0, 0.5, 0), 2))
        self.assertEqual([picture.getpixel(at) for at in ((5, 10), (15, 10), (10, 1))],
                         [(0, 0, 255, 255), (255, 0, 0, 255), (0, 0, 0, 0)])


class MapTest(unittest.TestCase):
    def test_a_city_needs_a_row(self):
        sys.path.insert(0, str(ART.parent / "map"))
        import make
        scene = (ART.parent / "map/scene.json").read_text()
        make.check_cities(scene)
        for old, new in (("Ironport", "Irnport"), ('"CityLevel": 1', '"CityLevel": 9')):
            with self.assertRaisesRegex(SystemExit, "no city Iro?nport of level"):
                make.check_cities(scene.replace(old, new))


if __name__ == "__main__":
    unittest.main()
