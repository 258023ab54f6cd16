const MAX_FILE_BYTES = 25_000_000;
const LONGER_SIDE = 1500;
/** Of the data address. */
const MAX_LENGTH = 1_100_000;

const FAILURE = 'Не удалось обработать фото';

/** A photo small enough to be kept on the device and sent over a weak link, as a JPEG data address. */
export async function compressPhotoToDataUrl(file: File): Promise<string> {
  if (!file.type.startsWith('image/')) throw new Error('Выберите фотографию');
  if (file.size > MAX_FILE_BYTES) throw new Error('Исходное фото должно быть меньше 25 МБ');
  const canvas = await drawScaled(file);
  for (const quality of [0.78, 0.5]) {
    const address = canvas.toDataURL('image/jpeg', quality);
    // A device that is short of memory gives an empty picture and no error.
    if (!address.startsWith('data:image/jpeg;base64,')) throw new Error(FAILURE);
    if (address.length <= MAX_LENGTH) return address;
  }
  throw new Error('Фото слишком большое. Выберите другое');
}

async function drawScaled(file: File): Promise<HTMLCanvasElement> {
  const address = URL.createObjectURL(file);
  try {
    const image = await decode(address);
    const scale = Math.min(1, LONGER_SIDE / Math.max(image.naturalWidth, image.naturalHeight));
    const canvas = document.createElement('canvas');
    canvas.width = Math.round(image.naturalWidth * scale);
    canvas.height = Math.round(image.naturalHeight * scale);
    const context = canvas.getContext('2d');
    if (!context) throw new Error(FAILURE);
    context.drawImage(image, 0, 0, canvas.width, canvas.height);
    return canvas;
  } finally {
    URL.revokeObjectURL(address);
  }
}

async function decode(address: string): Promise<HTMLImageElement> {
  const image = new Image();
  image.src = address;
  try {
    await image.decode();
  } catch {
    // The browser says why in English.
    throw new Error(FAILURE);
  }
  return image;
}
