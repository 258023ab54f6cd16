/*
 * Builds the sample's employees together with the history of their rates. The hand-written people
 * come first and generated ones fill up to the wanted count, so the known ones keep the same ids
 * whatever the size. Pay is split off from each person into separate rate records, linked by
 * employee id.
 */
import { isoDate } from '@/lib/dates/calendar';
import { shiftDay } from '../calendar';
import { createRandom } from '../random';
import type { StoredEmployee, StoredRate } from './records';

/**
 * Order matters: generated people use the first six, or all eight when more than 100 employees are
 * asked for, and the very first is the default.
 */
const DEPARTMENTS = [
  'Склад Москва',
  'Склад Калининград',
  'Последняя миля Калининград',
  'Отдел продаж',
  'Администрация',
  'Магистраль',
  // Only in a large company.
  'Заборная логистика Москва',
  'Дирекция',
] as const;

/**
 * A person as written down here: only the name and rate are required, and buildPeople fills in the
 * rest. The rate and accrual type end up in the rate record, not in the employee.
 */
type Person = Partial<Omit<StoredEmployee, 'id'>> & {
  full_name: string;
  accrual_type?: StoredRate['accrual_type'];
  rate: number;
};

const COURIER = {
  department: 'Последняя миля Калининград',
  position: 'Водитель-экспедитор',
  accrual_type: 'shift',
} as const;

/** Those whom somebody looks for: couriers of the shipments, and every odd case. */
const KNOWN: readonly Person[] = [
  { ...COURIER, full_name: 'Ершов Павел Андреевич', cooperation_type: 'self_employed', rate: 3400 },
  { ...COURIER, full_name: 'Белов Кирилл Олегович', cooperation_type: 'ip', rate: 3100 },
  { ...COURIER, full_name: 'Кузнецов Андрей Петрович', rate: 3000 },
  { ...COURIER, full_name: 'Кузнецов Алексей Игоревич', rate: 2900 },
  {
    full_name: 'Соколова Марина Игоревна',
    login: 'staff@quarn.example',
    department: 'Администрация',
    position: 'Офис-менеджер',
    accrual_type: 'month',
    rate: 94_500,
  },
  {
    full_name: 'Дроздова Елена Павловна',
    department: 'Склад Калининград, Последняя миля Калининград',
    position: 'Начальник терминала',
    accrual_type: 'month',
    employee_role: 'department_head',
    rate: 147_000,
  },
  {
    full_name: 'Тарасов Виктор Юрьевич',
    department: 'Склад Москва, Магистраль',
    position: 'Начальник смены',
    accrual_type: 'shift',
    employee_role: 'department_head',
    rate: 5200,
  },
  { full_name: 'Гусев Роман Ильич', position: 'Стажёр', accrual_type: 'shift', rate: 0 },
  { full_name: 'Мельник Роман Сергеевич', position: 'Кладовщик', rate: 420 },
  { full_name: 'Жукова Инна Викторовна', department: 'Отдел продаж', position: 'Оператор', rate: 380 },
  { full_name: 'Кравец Антон Львович', position: 'Комплектовщик', rate: 400 },
  { full_name: 'Орлова Софья Денисовна', department: '', position: 'Переводчик', rate: 600 },
  { full_name: '', login: 'night.shift@quarn.example', department: 'Склад Калининград', rate: 410 },
  {
    full_name: 'Савельев Игорь Николаевич',
    department: 'Магистраль',
    position: 'Механик',
    accrual_type: 'month',
    rate: 105_000,
  },
  { full_name: 'Лапина Ольга Юрьевна', department: 'Отдел продаж', accrual_type: 'month', rate: 88_200, active: false },
];

/** By their places in the list above, from 1. */
export const ODD_EMPLOYEES = {
  newRate: 1,
  onlyMarks: 10,
  marksAndHours: 11,
  /** Paid as a sole trader, on the staff since. */
  formerTrader: 14,
  paidTooMuch: 9,
} as const;

const SURNAMES = [
  'Абрамов',
  'Воронин',
  'Громов',
  'Зайцев',
  'Климов',
  'Логинов',
  'Панин',
  'Рябов',
  'Фомин',
  'Шилов',
] as const;
const NAMES = ['Сергей', 'Никита', 'Дмитрий', 'Артём', 'Егор', 'Илья', 'Максим', 'Тимур', 'Юрий', 'Вадим'] as const;
const FATHERS = ['Олегович', 'Петрович', 'Иванович', 'Маратович', 'Юрьевич', 'Львович', 'Глебович'] as const;
/**
 * Shift and hour stand twice to be picked more often than month.
 */
const TYPES = ['shift', 'hour', 'month', 'shift', 'hour'] as const;
const COOPERATIONS = ['staff', 'staff', 'self_employed', 'ip'] as const;
const POSITIONS = { hour: 'Кладовщик', shift: 'Водитель погрузчика', month: 'Менеджер' } as const;
/**
 * Lowest and highest rate before rounding, so a result can fall slightly outside: 130,000 rounds
 * to 130,200.
 */
const RATES = { hour: [320, 520], shift: [2400, 4200], month: [60_000, 130_000] } as const;

export function buildPeople(now: Date, count: number): { employees: StoredEmployee[]; rates: StoredRate[] } {
  // A count below the number of known people doesn't shorten their list; it only means nobody is
  // generated.
  const people: Person[] = [...KNOWN, ...somePeople(count - KNOWN.length, count > 100 ? 8 : 6)];
  const firstDay = `${now.getFullYear() - 2}-01-01`;
  const employees: StoredEmployee[] = [];
  const rates: StoredRate[] = [];
  // The id is the place in the list plus one, which is what ODD_EMPLOYEES relies on. Moving a
  // known person means changing the numbers there too.
  for (const [place, { rate, accrual_type = 'hour', ...person }] of people.entries()) {
    const id = place + 1;
    const addRate = (effective_from: string, accrual_rate: number) => {
      const created_at = `${effective_from}T09:00:00.000Z`;
      // Rate ids run on through all employees, so they differ from employee ids as soon as
      // somebody has two rates.
      rates.push({ id: rates.length + 1, employee_id: id, effective_from, accrual_type, accrual_rate, created_at });
    };
    // The person is spread last, so what is written there replaces a default, even an empty
    // department or name.
    employees.push({
      id,
      login: `employee${id}@quarn.example`,
      email: '',
      department: DEPARTMENTS[0],
      former_departments: [],
      position: '',
      cooperation_type: 'staff',
      employee_role: 'employee',
      active: true,
      ...person,
    });
    // The employee with a new rate starts 400 lower: 3,000 from the first day, then 3,400.
    addRate(firstDay, id === ODD_EMPLOYEES.newRate ? rate - 400 : rate);
    // The raise is moved back to the first of its month, so 2024-05-17 becomes 2024-05-01 and no
    // month has two rates.
    if (id === ODD_EMPLOYEES.newRate) addRate(isoDate(shiftDay(now, -100)).replace(/\d\d$/, '01'), rate);
  }
  return { employees, rates };
}

function somePeople(count: number, departments: number): Person[] {
  // One seeded generator serves everybody in turn. An extra draw, or a changed order of draws,
  // alters the people that follow.
  const random = createRandom(1501);
  return Array.from({ length: Math.max(0, count) }, (_, place) => {
    const accrual_type = random.pick(TYPES);
    const [low, high] = RATES[accrual_type];
    // Monthly rates are multiples of 2,100, which divides by the 21 days that staff pay counts in
    // a month, so a day's pay comes out whole: 60,900 gives 2,900.
    const step = accrual_type === 'month' ? 2100 : 10;
    const surname = SURNAMES[place % SURNAMES.length];
    // Surnames repeat every ten places, and the added tenth of the place shifts the first name
    // each time: place 0 takes name 0, place 10 takes 31 % 10 = 1. Surname and first name together
    // repeat only after 100 people.
    return {
      full_name: `${surname} ${NAMES[(place * 3 + Math.floor(place / 10)) % NAMES.length]} ${random.pick(FATHERS)}`,
      department: DEPARTMENTS[place % departments] ?? DEPARTMENTS[0],
      position: POSITIONS[accrual_type],
      cooperation_type: random.pick(COOPERATIONS),
      accrual_type,
      rate: Math.round(random.whole(low, high) / step) * step,
    };
  });
}
