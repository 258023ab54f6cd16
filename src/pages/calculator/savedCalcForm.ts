import { loginKey } from '@/lib/accounts/loginKey';
import { readSession, writeSession } from '@/lib/browser/storage';
import { type ActivePresets, BOX_SIZE_KEYS, type CalcPlace, volumeM3FromDims } from '@/lib/calculator/boxes';
import { type PickedAddress, readGeoPoint } from '@/lib/calculator/records';
import { type CityKey, type Direction, directionCities, parseTransportMode } from '@/lib/calculator/transportModes';
import { dayFromToday } from '@/lib/dates/periods';
import { formText, readFormText } from '@/lib/forms/formText';
import { readNumber } from '@/lib/wire/numbers';
import { asText, isRecord, rowsOf, textsOf } from '@/lib/wire/record';
import { type CalcForm, type CalcSide, createCalcForm, createSide } from './calcForm';

/** Each login has a form of its own, and so have guests. */
const keptKey = (login: string) => `quarn.calc.form ${loginKey(login)}`;
const GUEST = '';

/**
 * What has been entered outlives a reload and a look at another section: phones drop pages in the background. It lasts no
 * longer than the browser's tab.
 */
export function keepForm(login: string, form: CalcForm, draftId = '', isStored = false): void {
  // Whoever has signed in has taken it over.
  forgetForm(GUEST);
  writeSession(keptKey(login), formText({ ...form, draftId, isStored }));
}

export function forgetForm(login: string): void {
  writeSession(keptKey(login), null);
}

/** For a form that has become an order. What has been entered since is another calculation. */
export function forgetOrderedForm(login: string, ordered: CalcForm): void {
  const { form } = readKept(login);
  keepForm(login, isSameForm(form, ordered) ? createCalcForm(ordered.direction) : form);
}

interface KeptForm {
  form: CalcForm;
  /** The saved draft that it came from, or went into; "" while there is none. */
  draftId: string;
  /** The back end has it as it stands. */
  isStored: boolean;
}

export function readKept(login: string): KeptForm {
  const kept = readFormText(readSession(keptKey(GUEST)) ?? readSession(keptKey(login)));
  const { draftId, isStored } = isRecord(kept) ? kept : {};
  return { form: readCalcForm(kept), draftId: asText(draftId), isStored: isStored === true };
}

/** Whether the kept form says more than one that nobody has touched, and nobody else knows it. */
export function isSomethingKept(login: string): boolean {
  const { form, isStored } = readKept(login);
  return !isStored && !isSameForm(form, createCalcForm(form.direction));
}

/** A press on what is chosen already makes another form that says the same. */
export function isSameForm(one: CalcForm, other: CalcForm): boolean {
  return formText(readCalcForm(one)) === formText(readCalcForm(other));
}

/** The form as a draft holds it; what is missing or out of date starts anew. */
export function readCalcForm(saved: unknown): CalcForm {
  if (!isRecord(saved)) return createCalcForm();
  const direction: Direction = saved.direction === 'kgd_mow' ? 'kgd_mow' : 'mow_kgd';
  const cities = directionCities(direction);
  const fresh = createCalcForm(direction);
  const places = rowsOf(saved.places).map(readPlace);
  const dataZabora = asText(saved.dataZabora);
  return {
    ...fresh,
    direction,
    from: readSide(saved.from, cities.from),
    to: readSide(saved.to, cities.to),
    ...(places.length > 0 && { places }),
    activePresetIdx: readPresets(saved.activePresetIdx),
    mainlineMode: parseTransportMode(saved.mainlineMode),
    declaredValueRub: readAmount(saved.declaredValueRub),
    extraCodes: textsOf(saved.extraCodes),
    // A day that has passed is of no use.
    ...(dataZabora >= dayFromToday(0) && { dataZabora }),
  };
}

function readSide(saved: unknown, city: CityKey): CalcSide {
  const mode = isRecord(saved) && saved.mode === 'courier' ? 'courier' : 'point';
  const fresh = createSide(city, mode);
  if (!isRecord(saved)) return fresh;
  const side = { ...fresh, phone: asText(saved.phone), fullName: asText(saved.fullName) };
  // The warehouse may have moved since.
  if (mode === 'point') return side;
  const addr = readAddress(saved.addr, city);
  // The search on the map writes into the field, too: a page closed meanwhile must not come back with two addresses.
  return { ...side, addr, query: addr?.fullAddress || asText(saved.query) || fresh.query };
}

function readAddress(saved: unknown, city: CityKey): PickedAddress | null {
  const point = isRecord(saved) ? readGeoPoint(saved.point) : null;
  if (!isRecord(saved) || !point) return null;
  const sourceId = asText(saved.sourceId);
  return {
    label: asText(saved.label),
    fullAddress: asText(saved.fullAddress),
    point,
    city,
    ...(sourceId && { sourceId }),
  };
}

/** NaN stays: its field says that it is no amount. */
function readAmount(saved: unknown): number {
  return Number.isNaN(saved) ? Number.NaN : Math.max(0, readNumber(saved) ?? 0);
}

function readPlace(saved: Record<string, unknown>): CalcPlace {
  const size = (key: string) => readAmount(saved[key]);
  const [lengthCm, widthCm, heightCm] = [size('lengthCm'), size('widthCm'), size('heightCm')];
  return {
    weightKg: size('weightKg'),
    volumeM3: size('volumeM3') || volumeM3FromDims(lengthCm, widthCm, heightCm),
    lengthCm,
    widthCm,
    heightCm,
    boxRequired: saved.boxRequired === true,
  };
}

function readPresets(saved: unknown): ActivePresets {
  if (!isRecord(saved)) return {};
  return Object.fromEntries(
    Object.entries(saved).flatMap(([place, value]) => {
      const preset = BOX_SIZE_KEYS.find((key) => key === value);
      return preset ? [[Number(place), preset]] : [];
    }),
  );
}
