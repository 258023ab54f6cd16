/*
 * Draws a picture from a seed and encodes it as a PNG without an image library. The boxes are laid
 * out first as plain rectangles; png then asks a callback for the colour of each pixel, compresses
 * the rows and wraps them in chunks with their checksums.
 */
import { createRandom } from './random';

const WIDTH = 320;
const HEIGHT = 240;
const FLOOR = 176;

type Colour = readonly [red: number, green: number, blue: number];

interface Box {
  left: number;
  top: number;
  width: number;
  height: number;
  colour: Colour;
}

/** A drawn stack of boxes on a pallet in place of a driver's photo, as a PNG file. */
export async function pickupPhoto(seed: number): Promise<Uint8Array> {
  const random = createRandom(seed);
  // The pallet spans 70 to 260, and the rows above it start at 74 or later and end by 256, so no
  // box hangs over.
  const boxes: Box[] = [{ left: 70, top: FLOOR + 14, width: 190, height: 12, colour: [122, 88, 52] }];
  let top = FLOOR + 14;
  for (let row = 0; row < 3; row++) {
    const height = random.whole(34, 46);
    // Rows grow upwards: with a height of 40 the first one reaches from 190 up to 150.
    top -= height;
    let left = 74 + row * random.whole(4, 16);
    while (left < 226 - row * 20) {
      // left is below 226 here, so even the box cut off at 256 is more than 30 wide.
      const width = Math.min(random.whole(40, 72), 256 - left);
      const tone = random.whole(-14, 14);
      boxes.push({ left, top, width, height, colour: [193 + tone, 152 + tone, 103 + tone] });
      left += width + 2;
    }
  }
  return png((x, y) => {
    // The rectangles never overlap, so the first hit is the only one.
    const box = boxes.find(
      ({ left, top, width, height }) => x >= left && x < left + width && y >= top && y < top + height,
    );
    if (!box) return y < FLOOR ? [206 - y / 8, 212 - y / 8, 219 - y / 8] : [150 - y / 8, 152 - y / 8, 156 - y / 8];
    const isTape = Math.abs(x - box.left - box.width / 2) < 3;
    const isEdge = x === box.left || y === box.top;
    // Tape wins over the edge, so the dark top line is broken where the tape crosses it.
    const light = isTape ? 1.12 : isEdge ? 0.72 : 1;
    const [red, green, blue] = box.colour;
    return [red * light, green * light, blue * light];
  });
}

async function png(colourAt: (x: number, y: number) => Colour): Promise<Uint8Array> {
  // Each line of a PNG begins with the number of its filter; 0 is none.
  const pixels = new Uint8ClampedArray(HEIGHT * (1 + WIDTH * 3));
  // A row takes 961 bytes. Pixels start one byte after its beginning, which leaves the filter byte
  // at 0. The clamped array rounds the fractions of the shading.
  for (let y = 0; y < HEIGHT; y++) {
    for (let x = 0; x < WIDTH; x++) pixels.set(colourAt(x, y), y * (1 + WIDTH * 3) + 1 + x * 3);
  }
  const header = new Uint8Array(13);
  const view = new DataView(header.buffer);
  view.setUint32(0, WIDTH);
  view.setUint32(4, HEIGHT);
  // Eight bits a channel, colour type 2 for RGB without alpha. The last three bytes stay 0:
  // standard compression and filters, no interlacing.
  header.set([8, 2], 8);
  // PNG wants the zlib wrapper, which 'deflate' writes and 'deflate-raw' leaves out.
  const data = new Blob([pixels]).stream().pipeThrough(new CompressionStream('deflate'));
  const parts = [
    new Uint8Array([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a]),
    chunk('IHDR', header),
    chunk('IDAT', new Uint8Array(await new Response(data).arrayBuffer())),
    chunk('IEND', new Uint8Array()),
  ];
  return new Uint8Array(await new Blob(parts).arrayBuffer());
}

/**
 * The 12 extra bytes are the length, the name and the checksum, four each. DataView writes
 * big-endian by default, as PNG requires.
 */
function chunk(name: string, data: Uint8Array): Uint8Array<ArrayBuffer> {
  const bytes = new Uint8Array(data.length + 12);
  const view = new DataView(bytes.buffer);
  view.setUint32(0, data.length);
  bytes.set(new TextEncoder().encode(name), 4);
  bytes.set(data, 8);
  // The checksum covers the name and the data but not the length.
  view.setUint32(data.length + 8, checksum(bytes.subarray(4, data.length + 8)));
  return bytes;
}

/** CRC-32 */
function checksum(bytes: Uint8Array): number {
  let sum = 0xffffffff;
  for (const byte of bytes) {
    sum ^= byte;
    for (let bit = 0; bit < 8; bit++) sum = sum & 1 ? (sum >>> 1) ^ 0xedb88320 : sum >>> 1;
  }
  // Bitwise results are signed in JavaScript; >>> 0 makes the sum unsigned.
  return ~sum >>> 0;
}
