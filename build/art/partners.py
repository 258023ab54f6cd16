"""Draws the marks of the sample partners: one ink, a sign and a word cut from the site's own typeface.

Run by `draw.sh`; arguments: the folder of the typeface, the folder for the marks.
"""

import math
import sys
from functools import cache
from pathlib import Path

from fontTools.pens.svgPathPen import SVGPathPen
from fontTools.pens.transformPen import TransformPen
from fontTools.ttLib import TTFont
from fontTools.varLib import instancer

FONTS, TARGET = Path(sys.argv[1]), Path(sys.argv[2])
INK = "#4c5572"
WIDTH, HEIGHT = 180, 48


@cache
def typeface(script, weight):
    font = TTFont(FONTS / f"golos-text-{script}-wght-normal.woff2")
    return instancer.instantiateVariableFont(font, {"wght": weight})


def word(text, x, baseline, size, weight=700, spacing=0.0, slant=0.0):
    """The text as an outline, and where it ends."""
    pieces = []
    for letter in text:
        font = next(f for s in ("cyrillic", "latin") if ord(letter) in (f := typeface(s, weight)).getBestCmap())
        glyph = font.getBestCmap()[ord(letter)]
        scale = size / font["head"].unitsPerEm
        glyphs = font.getGlyphSet()
        pen = SVGPathPen(glyphs, ntos=lambda value: f"{value:.1f}".rstrip("0").rstrip("."))
        glyphs[glyph].draw(TransformPen(pen, (scale, 0, slant * scale, -scale, x, baseline)))
        pieces.append(pen.getCommands())
        x += glyphs[glyph].width * scale + spacing
    return "".join(pieces), x - spacing


def ring(x, y, outer, inner, teeth=0, depth=0.0):
    """A ring; with teeth it is a cog."""
    steps = teeth * 4 or 48
    points = []
    for step in range(steps):
        radius = outer - (depth if teeth and step % 4 > 1 else 0)
        angle = 2 * math.pi * (step - 0.5) / steps
        points.append(f"{x + radius * math.cos(angle):.1f} {y + radius * math.sin(angle):.1f}")
    hole = f"M{x - inner} {y}a{inner} {inner} 0 1 0 {2 * inner} 0a{inner} {inner} 0 1 0 {-2 * inner} 0z"
    return "M" + "L".join(points) + "z" + hole


def save(name, sign, *words):
    end = max(right for _, right in words)
    shift = max(0.0, (WIDTH - end) / 2)
    outlines = "".join(outline for outline, _ in words)
    (TARGET / f"{name}.svg").write_text(
        f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 {WIDTH} {HEIGHT}" width="{WIDTH}" height="{HEIGHT}">'
        f'<g fill="{INK}" fill-rule="evenodd" transform="translate({shift:.1f})"><path d="{sign}"/>'
        f'<path fill-rule="nonzero" d="{outlines}"/></g></svg>\n'
    )


TARGET.mkdir(parents=True, exist_ok=True)
save("polka", "M0 12h30v5H0zM3 17h5v14H3zM22 17h5v14h-5zM0 31h30v5H0z", word("янтарная", 39, 21, 15, 500), word("полка", 39, 37, 19, 800))
save("shesternya", ring(18, 24, 17, 7, 10, 4), word("Шестерня", 43, 31, 21, 700, -0.2))
save("yaschik", "M2 12h28v7H2zM4 21h24v16H4zM13 24h6v4h-6z", word("ЯЩИК", 39, 27, 20, 900, 0.6), word("экспресс", 39.5, 39, 11.5, 500, 0.9))
save("tovarik", "M0 24a16 16 0 1 1 32 0a16 16 0 1 1-32 0zM7 17v6h6v14h6V23h6v-6z", word("товарик", 39, 31, 23, 800, -0.6))
save("mayak", "M11 8h10v7H11zM8 17h16l-1 4H9zM9 23h14l3 17H6z", word("МАЯК", 35, 25, 18, 800, 2.2), word("ЛОГИСТИК", 35.5, 38, 9.5, 600, 1.9))
save("porshen", "M3 9h24v5H3zM3 16h24v4H3zM3 22h24v7H3zM12 29h6v11h-6z", word("Поршень и Ко", 35, 31, 19.5, 600, -0.3))
save("lavka", "M4 9h26l4 10H0zM3 21h28v18H3zM9 26v13h7V26z", word("Лавка", 42, 31, 22, 500, -0.3), word("39", 111, 31, 22, 900, -0.5))
save("sever-sklad", "M17 7 34 18v21H0V18zM17 16 11 30h12z", word("СЕВЕРНЫЙ", 43, 23, 14.5, 800, 0.7), word("СКЛАД", 43, 38, 14.5, 500, 4.9))
save("gaika", "M10 9h18l9 15-9 15H10L1 24zM11 24a8 8 0 1 0 16 0a8 8 0 1 0-16 0z", word("гайка", 46, 32, 27, 900, -0.8))
save("dostavych", "M0 14h20v4H0zM6 22h14v4H6zM12 30h8v4h-8zM22 12l12 12-12 12z", word("Доставыч", 40, 31, 21, 800, -0.3, 0.18))
