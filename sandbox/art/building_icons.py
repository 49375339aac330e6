"""Pictures of the models of the city and the world, for screens."""
from city_buildings import CITY_BUILDINGS
from city_objects import pedestal, plot, statue
from city_walls import gatehouse
from kit.palette import ASPHALT, CONCRETE, YELLOW
from kit.render import Camera, render
from kit.shapes import box
from world_entries import ENTRIES, manor


def road():
    return box(2.5, 0.1, 4, CONCRETE) + box(2, 0.12, 4.02, ASPHALT) + box(0.14, 0.14, 0.7, YELLOW).row(3, z=1.3)


def icon(make):
    shape = make()
    return render(shape, 192, camera=Camera.framing(shape, yaw=40, pitch=30, margin=0.03))


SHAPES = {
    **{f"icon_building_{name.lower()}": lambda make=make: make().shape() for name, make in CITY_BUILDINGS.items() if "_" not in name},
    **{f"icon_entry_{name}": lambda make=make: make().shape() for name, make in (ENTRIES | {"Manor": manor}).items()},
    "icon_building_wall": gatehouse,
    "icon_building_road": road,
    "icon_event_land": lambda: plot().shape(),
    "icon_statue": lambda: pedestal().shape() + statue().shape().at(y=0.85),
}


def files():
    for name, make in SHAPES.items():
        yield f"Android/commonatlas.bd/CommonAtlas.atlas/{name}.png", icon, make
