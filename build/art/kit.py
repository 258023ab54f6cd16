"""The miniature world of the guest pictures: trucks, ferries, warehouses and parcels in the brand's blue and white.

Lengths are metres, x runs to the right, y away from the viewer, z up.
"""

import math
import random

import bmesh
import bpy
from mathutils import Vector

BRAND = "#3655ff"
DEEP = "#1a2a80"
PAPER = "#f7f8fb"
PALE = "#c1ccff"


def linear(colour):
    """A web colour as the renderer counts it."""
    parts = [int(colour[i : i + 2], 16) / 255 for i in (1, 3, 5)]
    return tuple(c / 12.92 if c <= 0.04045 else ((c + 0.055) / 1.055) ** 2.4 for c in parts) + (1.0,)


def material(colour, rough=0.55, glow=0.0, metal=0.0):
    name = f"{colour}-{rough}-{glow}-{metal}"
    found = bpy.data.materials.get(name)
    if found:
        return found
    made = bpy.data.materials.new(name)
    made.use_nodes = True
    shader = made.node_tree.nodes["Principled BSDF"]
    shader.inputs["Base Color"].default_value = linear(colour)
    shader.inputs["Roughness"].default_value = rough
    shader.inputs["Metallic"].default_value = metal
    if glow:
        shader.inputs["Emission"].default_value = linear(colour)
        shader.inputs["Emission Strength"].default_value = glow
    return made


class Group:
    """Things that move together: everything made through a group stands relative to its place and heading."""

    def __init__(self, x=0.0, y=0.0, z=0.0, turn=0.0, scale=1.0):
        self.root = bpy.data.objects.new("group", None)
        self.root.location = (x, y, z)
        self.root.rotation_euler = (0, 0, math.radians(turn))
        self.root.scale = (scale,) * 3
        bpy.context.collection.objects.link(self.root)

    def add(self, data, look, bevel=0.0, smooth=False):
        thing = bpy.data.objects.new("thing", data)
        bpy.context.collection.objects.link(thing)
        thing.parent = self.root
        if look:
            data.materials.append(look)
        if bevel:
            edge = thing.modifiers.new("edge", "BEVEL")
            edge.width = bevel
            edge.segments = 3
            edge.limit_method = "ANGLE"
            edge.harden_normals = False
        if smooth:
            for face in data.polygons:
                face.use_smooth = True
            data.use_auto_smooth = True
        return thing

    def prism(self, outline, z, height, look, bevel=0.0, flare=1.0):
        """An outline in plan, raised to a height; `flare` widens the top."""
        low = [(x, y, z) for x, y in outline]
        high = [(x * flare, y * flare, z + height) for x, y in outline]
        count = len(outline)
        faces = [tuple(reversed(range(count))), tuple(range(count, 2 * count))]
        faces += [(i, (i + 1) % count, (i + 1) % count + count, i + count) for i in range(count)]
        mesh = bpy.data.meshes.new("prism")
        mesh.from_pydata(low + high, [], faces)
        return self.add(mesh, look, bevel)

    def box(self, x, y, z, long, deep, high, look, bevel=0.03):
        """A box that stands on z, centred on x and y."""
        a, b = long / 2, deep / 2
        return self.prism([(x - a, y - b), (x + a, y - b), (x + a, y + b), (x - a, y + b)], z, high, look, bevel)

    def ribbed(self, x, y, z, long, deep, high, look, pitch=0.42, depth=0.07):
        """A box whose long sides are pressed into ribs, like a container's."""
        count = max(2, round(long / pitch))
        step = long / count
        front = []
        for i in range(count):
            start = x - long / 2 + i * step
            front += [(start, 0), (start + step * 0.35, 0), (start + step * 0.5, depth), (start + step * 0.85, depth)]
        front.append((x + long / 2, 0))
        near = [(px, y - deep / 2 + d) for px, d in front]
        far = [(px, y + deep / 2 - d) for px, d in reversed(front)]
        return self.prism(near + far, z, high, look)

    def rod(self, start, end, radius, look, sides=20):
        """A round bar between two points."""
        a, b = Vector(start), Vector(end)
        work = bmesh.new()
        bmesh.ops.create_cone(
            work, cap_ends=True, segments=sides, radius1=radius, radius2=radius, depth=(b - a).length
        )
        mesh = bpy.data.meshes.new("rod")
        work.to_mesh(mesh)
        work.free()
        thing = self.add(mesh, look, min(radius * 0.12, 0.04), smooth=True)
        thing.location = (a + b) / 2
        thing.rotation_euler = (b - a).to_track_quat("Z", "Y").to_euler()
        return thing

    def word(self, text, size, look, place, turn=(90, 0, 0), thick=0.015, font=None, centre=True):
        curve = bpy.data.curves.new("word", "FONT")
        curve.body = text
        curve.size = size
        curve.extrude = thick
        if font:
            curve.font = font
        if centre:
            curve.align_x = "CENTER"
            curve.align_y = "CENTER"
        thing = bpy.data.objects.new("word", curve)
        bpy.context.collection.objects.link(thing)
        thing.parent = self.root
        thing.location = place
        thing.rotation_euler = tuple(math.radians(angle) for angle in turn)
        curve.materials.append(look)
        return thing


# Functions, because each scene starts without any material.
def white():
    return material("#ffffff", 0.5)


def blue():
    return material(BRAND, 0.45)


def navy():
    return material(DEEP, 0.4)


def glass():
    return material("#16226b", 0.08)


def tyre():
    return material("#141c4a", 0.7)


def soft():
    return material(PALE, 0.6)


def wheel(group, x, y, radius=0.5):
    group.rod((x, y - 0.17, radius), (x, y + 0.17, radius), radius, tyre(), 32)
    side = -0.19 if y < 0 else 0.19
    group.rod((x, y + side * 0.8, radius), (x, y + side, radius), radius * 0.55, soft(), 24)


def truck(x, y, turn, font, body="white", z=0.0, scale=1.0):
    """A tractor with a semi-trailer, its front towards +x before the turn."""
    g = Group(x, y, z, turn, scale)
    paint, letters = (white(), blue()) if body == "white" else (blue(), white())
    # Trailer: frame rails above and below, ribs between them.
    g.ribbed(-2.6, 0, 1.25, 12.9, 2.5, 2.65, paint)
    g.box(-2.6, 0, 1.08, 13.1, 2.58, 0.24, paint, 0.03)
    g.box(-2.6, 0, 3.82, 13.1, 2.58, 0.16, paint, 0.03)
    for end in (-9.1, 3.9):
        g.box(end, 0, 1.1, 0.16, 2.58, 2.85, paint, 0.03)
    g.box(-2.4, 0, 0.85, 12.2, 1.1, 0.24, navy(), 0.02)
    for side in (-1, 1):
        g.word("QUARN", 2.35, letters, (-2.6, side * 1.265, 2.58), (90, 0, 0 if side < 0 else 180), 0.03, font)
        g.box(-3.0, side * 1.12, 0.5, 5.2, 0.06, 0.6, paint, 0.02)
    for along in (-7.6, -6.3, -5.0):
        for side in (-1.05, 1.05):
            wheel(g, along, side)
    # Tractor
    profile = [(4.45, 0), (7.0, 0), (7.05, 1.3), (6.75, 2.75), (6.2, 3.1), (4.45, 3.1)]
    cab = g.prism(profile, -1.22, 2.44, blue(), 0.12)
    cab.rotation_euler = (math.radians(90), 0, 0)
    cab.location = (0, 0, 0.62)
    cab.matrix_parent_inverse.identity()
    wind = g.prism([(0, -1.05), (0.05, -1.05), (0.05, 1.05), (0, 1.05)], 0, 1.2, glass(), 0.02)
    wind.location = (6.98, 0, 2.05)
    wind.rotation_euler = (0, math.radians(-11.5), 0)
    for side in (-1.235, 1.235):
        g.box(6.05, side, 2.15, 0.95, 0.04, 0.85, glass(), 0.02)
        wheel(g, 6.1, side * 0.85)
        wheel(g, 3.4, side * 0.85)
    g.box(4.6, 0, 0.7, 4.6, 1.0, 0.3, navy(), 0.02)
    g.box(7.0, 0, 0.42, 0.25, 2.4, 0.55, soft(), 0.06)
    for side in (-0.85, 0.85):
        g.box(7.12, side, 0.62, 0.06, 0.42, 0.2, material("#ffffff", 0.3, 2.5), 0.03)
    return g


def container(x, y, z, turn, look, font=None, letters=None, long=6.1):
    g = Group(x, y, z, turn)
    g.ribbed(0, 0, 0.12, long - 0.2, 2.4, 2.36, look, 0.36, 0.06)
    for level in (0, 2.44):
        g.box(0, 0, level, long, 2.44, 0.15, look, 0.02)
    for end in (-1, 1):
        for side in (-1, 1):
            g.box(end * (long / 2 - 0.08), side * 1.15, 0, 0.17, 0.17, 2.59, look, 0.02)
        g.box(end * (long / 2 - 0.04), 0, 0.1, 0.05, 2.2, 2.4, look, 0.01)
        for bar in (-0.75, -0.3, 0.3, 0.75):
            g.rod((end * (long / 2 + 0.02), bar, 0.2), (end * (long / 2 + 0.02), bar, 2.4), 0.035, soft(), 10)
    if font:
        g.word("QUARN", 1.45, letters, (0, -1.225, 1.3), (90, 0, 0), 0.02, font)
    return g


def parcel(x, y, z, turn, long, deep, high, look=None, tape=None):
    g = Group(x, y, z, turn)
    g.box(0, 0, 0, long, deep, high, look or white(), 0.025 * min(long, high))
    band = min(long, deep) * 0.16
    g.box(0, 0, -0.001, band, deep * 1.006, high * 1.006, tape or blue(), 0.01)
    return g


def pallet(x, y, turn, rows=3, seed=1, z=0.0):
    """A stack of boxes on boards, no two stacks alike."""
    g = Group(x, y, z, turn)
    for board in (-0.34, 0, 0.34):
        g.box(0, board, 0, 1.25, 0.12, 0.11, soft(), 0.01)
    g.box(0, 0, 0.11, 1.25, 0.85, 0.04, soft(), 0.01)
    dice = random.Random(seed)
    for row in range(rows):
        for column in (-0.31, 0.31):
            look = blue() if dice.random() < 0.3 else white()
            g.box(column, dice.uniform(-0.02, 0.02), 0.15 + row * 0.42, 0.58, 0.76, 0.4, look, 0.02)
            g.box(column, 0, 0.149 + row * 0.42, 0.09, 0.79, 0.403, soft() if look != blue() else white(), 0.005)
    return g


def warehouse(x, y, turn, font, doors=5):
    g = Group(x, y, 0, turn)
    long = doors * 5.2 + 2
    g.ribbed(0, 9, 1.1, long, 18, 7.6, white(), 0.8, 0.09)
    g.box(0, 9, 0, long + 0.3, 18.3, 1.15, soft(), 0.04)
    g.box(0, 9, 8.6, long + 0.4, 18.4, 0.6, blue(), 0.05)
    g.box(0, -0.9, 5.1, long - 1, 2.2, 0.22, blue(), 0.04)
    g.word("QUARN", 3.1, blue(), (0, -0.06, 7.0), (90, 0, 0), 0.1, font)
    for door in range(doors):
        middle = (door - (doors - 1) / 2) * 5.2
        g.box(middle, -0.02, 1.1, 3.5, 0.5, 3.75, navy(), 0.05)
        g.box(middle, -0.2, 1.1, 2.8, 0.3, 3.2, blue(), 0.03)
        for line in range(1, 5):
            g.box(middle, -0.36, 1.1 + line * 0.64, 2.8, 0.02, 0.05, navy(), 0)
        for side in (-1.95, 1.95):
            g.box(middle + side, -0.5, 0.3, 0.25, 0.7, 0.9, navy(), 0.04)
    return g


def ferry(x, y, turn, font, z=0.0, scale=1.0):
    """A freight ferry, its bow towards +x before the turn."""
    g = Group(x, y, z, turn, scale)
    half = [(-30, 5.6), (-28, 6.4), (12, 6.4), (20, 5.6), (26, 3.6), (31, 0.6)]
    outline = [(px, -py) for px, py in half] + [(px, py) for px, py in reversed(half)]
    g.prism(outline, -1.5, 2.6, navy(), 0.05, 1.0)
    g.prism(outline, 1.1, 4.0, blue(), 0.08, 1.025)
    g.prism([(px * 1.025, py * 1.025) for px, py in outline], 5.1, 0.35, white(), 0.05)
    for side in (-1, 1):
        g.word("QUARN", 4.6, white(), (-8, side * 6.62, 3.2), (90, 0, 0 if side < 0 else 180), 0.06, font)
    # Bridge and cabins at the bow, the open deck behind them.
    g.box(17, 0, 5.4, 10, 11.4, 2.9, white(), 0.15)
    g.box(18, 0, 8.3, 7.2, 10.2, 2.5, white(), 0.15)
    g.box(19, 0, 10.8, 4.6, 12.6, 2.1, white(), 0.15)
    g.box(21.3, 0, 11.5, 0.12, 12.0, 0.95, glass(), 0.02)
    for side in (-1, 1):
        for window in range(7):
            g.box(13 + window * 1.3, side * 5.71, 6.6, 0.75, 0.06, 0.75, glass(), 0.05)
        for window in range(4):
            g.box(15.6 + window * 1.5, side * 5.11, 9.2, 0.85, 0.06, 0.8, glass(), 0.05)
        g.box(-9, side * 6.35, 5.4, 40, 0.14, 1.0, white(), 0.03)
    g.box(13.4, 0, 10.2, 2.2, 3.4, 4.2, blue(), 0.25)
    g.box(13.4, 0, 13.2, 2.25, 3.45, 0.6, white(), 0.1)
    g.rod((20, 0, 12.8), (20, 0, 17), 0.12, white())
    g.rod((20, -1.4, 15.4), (20, 1.4, 15.4), 0.07, white())
    # Cargo on the deck
    looks = [(white(), blue()), (blue(), white()), (soft(), navy())]
    dice = random.Random(4)
    for lane in (-4.3, -1.45, 1.45, 4.3):
        for slot in range(5):
            paint, letters = looks[dice.randrange(3)]
            for level in range(2 if dice.random() < 0.35 else 1):
                box = container(-25 + slot * 6.7, lane, 5.45 + level * 2.62, 0, paint, font, letters)
                box.root.parent = g.root
    return g


def sea(colour=BRAND, waves=0.35, size=900, z=0.0, detail=0.35):
    """Water: a plane that only its reflections make wavy."""
    g = Group()
    plane = g.prism([(-size, -size), (size, -size), (size, size), (-size, size)], z - 1, 1, None)
    made = bpy.data.materials.new("sea")
    made.use_nodes = True
    nodes, links = made.node_tree.nodes, made.node_tree.links
    shader = nodes["Principled BSDF"]
    shader.inputs["Base Color"].default_value = linear(colour)
    shader.inputs["Roughness"].default_value = 0.22
    noise = nodes.new("ShaderNodeTexNoise")
    noise.inputs["Scale"].default_value = detail
    noise.inputs["Detail"].default_value = 5
    place = nodes.new("ShaderNodeTexCoord")
    stretch = nodes.new("ShaderNodeMapping")
    stretch.inputs["Scale"].default_value = (1.0, 2.4, 1.0)
    bump = nodes.new("ShaderNodeBump")
    bump.inputs["Strength"].default_value = waves
    bump.inputs["Distance"].default_value = 0.9
    links.new(place.outputs["Object"], stretch.inputs["Vector"])
    links.new(stretch.outputs["Vector"], noise.inputs["Vector"])
    links.new(noise.outputs["Fac"], bump.inputs["Height"])
    links.new(bump.outputs["Normal"], shader.inputs["Normal"])
    plane.data.materials.append(made)


def ground(colour=BRAND, size=900, z=0.0):
    Group().prism([(-size, -size), (size, -size), (size, size), (-size, size)], z - 1, 1, material(colour, 0.75))
