import type { Direction, MainlineMode } from '@/lib/calculator/transportModes';

export interface Vehicle {
  /** As the list of shipments names it: a plate or a container number. */
  plate: string;
  /** As the list of sendings names it, make and blanks included. */
  fullName: string;
  type: string;
  driver: string;
  phone: string;
}

const MAKES = ['Volvo FH', 'Scania R450', 'DAF XF', 'КАМАЗ 54901', 'MAN TGX'] as const;
const DRIVERS = [
  'Лапин Олег',
  'Савельев Игорь',
  'Дроздов Михаил',
  'Кравец Антон',
  'Жуков Денис',
  'Мельник Роман',
] as const;
const LETTERS = 'АВЕКМНОРСТУХ';
const ROUND_DAYS = 6;

export function truck(index: number): Vehicle {
  const letter = (shift: number) => LETTERS[(index * 5 + shift) % LETTERS.length] ?? 'А';
  const digits = String(100 + ((index * 137) % 900));
  const region = index % 3 === 0 ? '77' : '39';
  const make = MAKES[index % MAKES.length] ?? MAKES[0];
  return {
    plate: `${letter(0)}${digits}${letter(3)}${letter(7)}${region}`,
    fullName: `${make} ${letter(0)} ${digits} ${letter(3)}${letter(7)} / ${region}`,
    type: 'Тягач с полуприцепом',
    driver: DRIVERS[index % DRIVERS.length] ?? DRIVERS[0],
    phone: `+7 (000) 000-${String(10 + (index % 90))}-39`,
  };
}

function container(index: number): Vehicle {
  const digits = String(1_000_000 + ((index * 7919) % 9_000_000));
  return {
    plate: `QRNU ${digits}`,
    fullName: `Контейнер: QRNU-${digits}`,
    type: 'Контейнер 40 футов',
    driver: '',
    phone: '',
  };
}

/** The vehicle of one departure; `slot` tells those of one day apart. A truck returns after half its round and leaves
 * again after a whole one, a container is seen once. Planes have none. */
export function vehicleOf(
  transport: MainlineMode,
  direction: Direction,
  dayNumber: number,
  slot: number,
): Vehicle | null {
  if (transport === 'air') return null;
  if (transport === 'ferry') return container((dayNumber * 2 + (direction === 'kgd_mow' ? 1 : 0)) * 50 + slot);
  const onTheWay = dayNumber + (direction === 'kgd_mow' ? ROUND_DAYS / 2 : 0);
  return truck((onTheWay % ROUND_DAYS) + slot * ROUND_DAYS);
}
