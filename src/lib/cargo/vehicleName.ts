import { asText } from '@/lib/wire/record';
import { rememberTexts } from '@/lib/wire/remember';

const LETTER = '[A-ZА-Я]';
const CONTAINER = new RegExp(`(${LETTER}{4})[\\s-]*(\\d{7})$`);
const PLATE = new RegExp(`(${LETTER})[\\s-]*(\\d{3})[\\s-]*(${LETTER}{2})(?:[\\s-]*/?\\s*(\\d{2,3}))?$`);
// As whole words; \b does not see Cyrillic letters.
const LABELS = /(?<!\p{L})(?:НАИМЕНОВАНИЕ\s*ТС|КОНТЕЙНЕР)(?!\p{L})[:-]?\s*/gu;

// The twelve letters of Russian plates have Latin doubles, and people type either.
const LATIN = 'ABEKMHOPCTYX';
const CYRILLIC = 'АВЕКМНОРСТУХ';
const inCyrillic = (plate: string) => plate.replace(/[A-Z]/g, (letter) => CYRILLIC[LATIN.indexOf(letter)] ?? letter);

const readVehicle = rememberTexts((name) => {
  const text = name.toUpperCase().replace(/\s+/g, ' ');
  const [, owner, serial] = CONTAINER.exec(text) ?? [];
  if (owner) return `${owner} ${serial}`;
  const plate = PLATE.exec(text);
  return plate ? inCyrillic(plate.slice(1).join('')) : text.replace(LABELS, '').replace(/\s+/g, ' ').trim();
});

/**
 * One spelling for a vehicle: "MSKU 1234567" for a container, "А123ВС77" for a plate, whatever stands before them;
 * any other name in capitals without its label words.
 */
export function normalizeVehicleNumber(value: unknown): string {
  return readVehicle(asText(value));
}
