"""The rendered guest pictures. Run by `draw.sh`; arguments: scene or "all", samples, target folder, brand font.

Every picture keeps its left half calm, because the page writes its heading there.
"""

import math
import sys
from pathlib import Path

import bpy

sys.path.append(str(Path(__file__).parent))
import kit  # noqa: E402


def camera(place, target, lens=50):
    eye = bpy.data.objects.new("eye", bpy.data.cameras.new("eye"))
    eye.data.lens = lens
    eye.data.clip_end = 2000
    eye.location = place
    eye.rotation_euler = (kit.Vector(target) - kit.Vector(place)).to_track_quat("-Z", "Y").to_euler()
    bpy.context.collection.objects.link(eye)
    bpy.context.scene.camera = eye


def light(sun=2.5, sky=0.42, angle=(50, 0, -42), softness=6, colour="#dfe5ff"):
    lamp = bpy.data.objects.new("sun", bpy.data.lights.new("sun", "SUN"))
    lamp.data.energy = sun
    lamp.data.angle = math.radians(softness)
    lamp.rotation_euler = tuple(math.radians(part) for part in angle)
    bpy.context.collection.objects.link(lamp)
    world = bpy.data.worlds.new("sky")
    world.use_nodes = True
    world.node_tree.nodes["Background"].inputs[0].default_value = kit.linear(colour)
    world.node_tree.nodes["Background"].inputs[1].default_value = sky
    bpy.context.scene.world = world


def lines(group, places, long, wide, z=0.0, turn=0):
    """Paint on the ground."""
    for x, y in places:
        mark = (long, wide) if turn == 0 else (wide, long)
        group.box(x, y, z, *mark, 0.02, kit.white(), 0)


def about(font):
    """The corridor: the quay, the trucks on it and the ferry that waits for them."""
    kit.sea(kit.BRAND, 0.3)
    quay = kit.Group()
    quay.box(30, -27, -0.6, 190, 40, 3.0, kit.material(kit.BRAND, 0.7), 0.15)
    quay.box(30, -7.6, 2.1, 190, 0.7, 0.5, kit.white(), 0.08)
    lines(quay, [(-50 + step * 6, -16.4) for step in range(28)], 3, 0.3, 2.4)
    kit.ferry(24, 2.5, 180, font, 0.6)
    kit.truck(-4, -13, 0, font, "white", 2.4)
    kit.truck(20, -13, 0, font, "blue", 2.4)
    kit.truck(12, -20.5, 180, font, "white", 2.4)
    looks = [(kit.white(), kit.blue()), (kit.blue(), kit.white())]
    for x, y, level, look in [(41, -12, 0, 0), (41, -12, 1, 1), (48, -12, 0, 1), (41, -15, 0, 1), (48, -15, 0, 0), (48, -12, 1, 0)]:
        kit.container(x, y, 2.4 + level * 2.62, 0, looks[look][0], font, looks[look][1])
    light()
    camera((-34, -78, 40), (5, -6, 3), 46)


def warehouses(font):
    """A yard with its trucks at the docks."""
    kit.ground(kit.BRAND)
    kit.warehouse(14, 6, 0, font, 5)
    yard = kit.Group()
    lines(yard, [(14 + (place - 2.5) * 5.2, -7) for place in range(6)], 21, 0.14, 0, 90)
    kit.truck(14 - 10.4, -4.6, -90, font, "white")
    kit.truck(14, -4.6, -90, font, "blue")
    kit.truck(14 + 5.2, -4.6, -90, font, "white")
    for seed, (x, y, rows) in enumerate([(7.4, 1.4, 3), (9.2, 0.6, 2), (7.9, -0.6, 2), (24, 1.6, 3), (25.6, 1.2, 3), (24.4, -0.2, 1)]):
        kit.pallet(x, y, seed * 7 - 12, rows, seed)
    light()
    camera((-30, -54, 29), (5.5, -1, 3), 47)


def atmosphere(font):
    """The ferry alone on the open sea, seen from the air, with its route behind it."""
    kit.sea("#2237ae", 0.45, detail=0.22)
    kit.ferry(38, 30, 200, font)
    route = kit.Group(38, 30, 0, 200)
    for step in range(16):
        route.box(-42 - step * 9, 0, 0.05, 5, 0.9, 0.05, kit.white(), 0.02)
    light(2.1, 0.3, (48, 0, -30), 5)
    camera((10, -100, 130), (10, 2, 0), 42)


def phone(font):
    """The application, as large as the truck that it follows."""
    g = kit.Group(9, 0, 0, -18)
    slab(g, 0, 0, 0, 8.4, 17.2, 0.75, 1.15, kit.navy())
    slab(g, 0, -0.39, 0.35, 7.7, 16.5, 0.05, 0.85, kit.material("#f1f3f8", 0.6, 0.1))
    slab(g, 0, -0.5, 13.2, 6.9, 3.1, 0.16, 0.5, kit.blue())
    for rib in range(9):
        g.box(-2.8 + rib * 0.7, -0.585, 13.25, 0.12, 0.05, 3.0, kit.material("#2b45dc", 0.5), 0)
    g.word("QUARN", 1.65, kit.white(), (0, -0.64, 14.7), (90, 0, 0), 0.03, font)
    for row in range(4):
        foot = 10.0 - row * 2.85
        lift = -0.62 if row != 1 else -1.25
        slab(g, 0 if row != 1 else 0.5, lift, foot, 6.9, 2.5, 0.16, 0.32, kit.white())
        at = 0 if row != 1 else 0.5
        slab(g, at - 2.1, lift - 0.1, foot + 1.6, 2.0, 0.36, 0.06, 0.1, kit.navy())
        slab(g, at - 1.75, lift - 0.1, foot + 0.95, 2.7, 0.26, 0.06, 0.1, kit.soft())
        slab(g, at - 2.05, lift - 0.1, foot + 0.45, 2.1, 0.26, 0.06, 0.1, kit.soft())
        slab(g, at + 2.2, lift - 0.1, foot + 1.5, 1.7, 0.55, 0.06, 0.26, kit.blue() if row == 1 else kit.soft())


def slab(g, x, y, z, wide, high, thick, corner, look):
    """An upright plate with round corners, its face towards the viewer."""
    corner = min(corner, wide / 2 - 0.001, high / 2 - 0.001)
    outline = []
    for cx, cy, start in [(1, 1, 0), (-1, 1, 90), (-1, -1, 180), (1, -1, 270)]:
        for step in range(9):
            angle = math.radians(start + step * 11.25)
            outline.append(
                (cx * (wide / 2 - corner) + corner * math.cos(angle), cy * (high / 2 - corner) + corner * math.sin(angle))
            )
    plate = g.prism(outline, -thick / 2, thick, look, min(0.06, thick / 4))
    plate.location = (x, y, z + high / 2)
    plate.rotation_euler = (math.radians(90), 0, 0)
    return plate


def app(font):
    kit.ground(kit.BRAND)
    phone(font)
    kit.truck(0.6, -6.6, 8, font, "white", 0, 0.5)
    kit.parcel(17.2, -4.2, 0, 20, 3, 2.6, 2.2)
    kit.parcel(17.4, -4.1, 2.2, -8, 1.9, 1.7, 1.5, kit.blue(), kit.white())
    kit.parcel(15.2, -7.4, 0, -14, 1.8, 1.8, 1.2)
    light(angle=(52, 0, -30))
    camera((-9, -44, 27), (5.2, -2, 7.4), 45)


def headset(g):
    """Lies over a parcel: whoever asks is heard."""
    points = [(3.1 * math.cos(math.radians(a)), 0, 3.1 * math.sin(math.radians(a))) for a in range(0, 181, 9)]
    for start, end in zip(points, points[1:]):
        g.rod(start, end, 0.3, kit.white())
    for joint in points[1:-1]:
        g.rod((joint[0], -0.01, joint[2]), (joint[0], 0.01, joint[2]), 0.3, kit.white())
    for side in (-1, 1):
        g.rod((side * 2.55, 0, -0.25), (side * 3.25, 0, -0.25), 1.25, kit.navy(), 40)
        g.rod((side * 3.2, 0, -0.25), (side * 3.6, 0, -0.25), 1.05, kit.white(), 40)
    arm = [(-3.4, -0.3, -1.1), (-3.2, -1.7, -2.0), (-2.3, -2.9, -2.35), (-1.2, -3.5, -2.4)]
    for start, end in zip(arm, arm[1:]):
        g.rod(start, end, 0.13, kit.white())
    g.rod(arm[-1], (-0.5, -3.7, -2.4), 0.32, kit.navy())


def faq(font):
    """Questions among parcels."""
    kit.ground(kit.BRAND)
    mark = kit.Group(9.5, 0, 0, -16)
    sign = mark.word("?", 17, kit.white(), (0, 0, 6.1), (90, 0, 0), 1.1, font)
    sign.data.bevel_depth = 0.16
    sign.data.bevel_resolution = 3
    kit.parcel(1.6, 0.6, 0, 14, 5.4, 4.6, 3.6)
    ears = kit.Group(1.6, 0.2, 5.05, 24, 0.86)
    headset(ears)
    kit.parcel(16.8, -0.6, 0, -24, 4.4, 4, 3.4, kit.blue(), kit.white())
    kit.parcel(16.6, -0.5, 3.4, 6, 2.9, 2.6, 2.2)
    kit.parcel(14.2, -5.6, 0, 18, 2.4, 2.2, 1.6)
    kit.parcel(6.2, -6.4, 0, -12, 2.0, 1.8, 1.3, kit.blue(), kit.white())
    light(angle=(52, 0, -30))
    camera((-6, -39, 16), (6.2, -1, 5.4), 46)


SCENES = {"about": about, "warehouses": warehouses, "app": app, "faq": faq, "atmosphere": atmosphere}


def render(name, quality, folder, font_file):
    bpy.ops.wm.read_factory_settings(use_empty=True)
    SCENES[name](bpy.data.fonts.load(font_file))
    scene = bpy.context.scene
    scene.render.engine = "CYCLES"
    scene.cycles.samples = quality
    scene.cycles.use_denoising = False
    scene.cycles.max_bounces = 5
    scene.cycles.sample_clamp_indirect = 2
    scene.view_settings.view_transform = "Standard"
    scene.render.resolution_x, scene.render.resolution_y = 1440, 900
    scene.render.resolution_percentage = 100 if quality >= 100 else 50
    scene.render.filepath = str(Path(folder) / f"{name}.png")
    bpy.ops.render.render(write_still=True)


wanted, quality, folder, font_file = sys.argv[sys.argv.index("--") + 1 :]
for scene_name in SCENES if wanted == "all" else [wanted]:
    render(scene_name, int(quality), folder, font_file)
