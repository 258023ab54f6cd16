#!/bin/sh
# Draws the guest site's scenes and partner marks anew into public/guest/. The results are committed: run this only after
# changing a scene. The pictures that are vectors by hand (hero.svg, icon-*.svg) stay as they are.
# Needs, on Debian: apt-get install blender webp python3-fonttools python3-brotli
# Usage: build/art/draw.sh [SCENE or "all"] [SAMPLES, fewer than 100 for a rough half-size draft]
set -eu
export PYTHONDONTWRITEBYTECODE=1
here=$(cd "$(dirname "$0")" && pwd)
public="$here/../../public/guest"
fonts="$here/../../node_modules/@fontsource-variable/golos-text/files"
work=$(mktemp -d)
trap 'rm -rf "$work"' EXIT

/usr/bin/python3 "$here/partners.py" "$fonts" "$public/partners"
# The renderer reads no variable fonts: it gets the heaviest cut.
/usr/bin/python3 -m fontTools.varLib.instancer --quiet "$fonts/golos-text-latin-wght-normal.woff2" wght=900 -o "$work/brand.woff2"
/usr/bin/python3 -m fontTools.ttLib.woff2 decompress -o "$work/brand.ttf" "$work/brand.woff2" 2>/dev/null
blender --background -noaudio --python "$here/scenes.py" -- "${1:-all}" "${2:-300}" "$work" "$work/brand.ttf" >"$work/log" || {
  tail -n 20 "$work/log"
  exit 1
}
mkdir -p "$public/generated"
for picture in "$work"/*.png; do
  # The company's scene is rich in detail: at 60 it weighs as much as the others at 80.
  [ "$(basename "$picture" .png)" = about ] && quality=60 || quality=80
  cwebp -quiet -q "$quality" "$picture" -o "$public/generated/$(basename "$picture" .png).webp"
done
