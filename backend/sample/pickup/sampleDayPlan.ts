/*
 * Holds the script of the sample day as plain data: routes with their stops, jobs on no route, and
 * jobs of the next days. Times are minutes from the present moment, not clock times, so the same
 * plan shows a day in full swing at whatever hour it is built. The plan names no sender, customer
 * or id; these are worked out from a job's place in the list when the day is built. The same lists
 * serve both cities.
 */
import type { PickupJobData, PickupJobStatus, PickupRouteStatus } from '@/lib/pickup/records';

/**
 * One stop as the script knows it. Fields left out fall back when the job is made: no actual count
 * becomes null, note and resolution become empty, photos become 0, and without an order the job is
 * left with no shipment.
 */
export interface PlannedJob {
  status: PickupJobStatus;
  /** Minutes from now. */
  window: readonly [from: number, to: number];
  /** Kind of packaging and how many. */
  places: readonly [kind: string, count: number];
  /**
   * Null stands for a weight nobody has told yet, which is not the same as 0; the volume is
   * treated alike.
   */
  weightKg: number | null;
  volumeM3: number | null;
  /**
   * Places really taken, which may be fewer than planned: one stop has 9 of 12 boxes and a note
   * that says why.
   */
  actual?: number;
  note?: string;
  resolution?: string;
  /**
   * Just a number here; it goes unchanged into the stored job, which accepts a count in place of
   * pictures.
   */
  photos?: number;
  /** What the pickup costs the customer. */
  amount?: number;
  /** The customer's order is known to the accounting system. */
  hasOrder?: boolean;
  /**
   * Laid over the generated job data last, so whatever stands here wins. One loose job uses this
   * to replace its sender's address and set both coordinates to null.
   */
  data?: Partial<PickupJobData>;
}

/**
 * One trip with its stops. Driver and vehicle are counted from 0 within their own kind, and the
 * same pair of numbers is looked up in whichever city the day is built for.
 */
export interface PlannedRoute {
  name: string;
  /**
   * Decides how many events the route gets, from one for a draft to four for a completed route. A
   * published route also counts as not yet acknowledged by its driver.
   */
  status: PickupRouteStatus;
  /** Places in the city's directory. */
  driver: number;
  vehicle: number;
  /** Minutes from now. */
  startsIn: number;
  /** The driver has not seen the last change. */
  changedByDispatcher?: boolean;
  /**
   * Left out for routes that have not set off, and then no location is stored. The coordinates are
   * not given here: they are taken from the last handled stop.
   */
  position?: { minutesAgo: number; accuracy: number; warning?: string };
  /**
   * Handled stops must come before pending ones, since the age of each is worked out from its
   * place among them.
   */
  jobs: readonly PlannedJob[];
}

/**
 * Between them the routes cover the statuses draft, published, started and completed, and several
 * of the ways a stop can end. At noon the first route, with -150, starts at 09:30, and its first
 * window of -150 to -30 reads 09:30 to 11:30. The last one adds up to 964 kg and 6.3 cubic metres,
 * which is what its overload rests on, so changing those weights or its vehicle may undo the case.
 */
export const ROUTES: readonly PlannedRoute[] = [
  {
    name: 'Кольцо, первый рейс',
    status: 'started',
    driver: 0,
    vehicle: 0,
    startsIn: -150,
    position: { minutesAgo: 1, accuracy: 18 },
    jobs: [
      {
        status: 'picked_up',
        window: [-150, -30],
        places: ['Коробка', 6],
        weightKg: 84,
        volumeM3: 0.6,
        actual: 6,
        photos: 2,
        hasOrder: true,
      },
      {
        status: 'picked_up',
        window: [-90, 30],
        places: ['Паллета', 1],
        weightKg: 210,
        volumeM3: 1.4,
        actual: 1,
        photos: 1,
      },
      {
        status: 'pending',
        window: [-30, 150],
        places: ['Коробка', 4],
        weightKg: 52,
        volumeM3: 0.4,
        hasOrder: true,
        data: { requirements: 'Хрупкое: не класть под другие места', documents: [{ number: 'СЧ-118', date: '' }] },
      },
      { status: 'pending', window: [30, 240], places: ['Мешок', 8], weightKg: 160, volumeM3: 1.1, hasOrder: true },
    ],
  },
  {
    name: 'Склады у кольца',
    status: 'started',
    driver: 1,
    vehicle: 1,
    startsIn: -200,
    changedByDispatcher: true,
    position: { minutesAgo: 3, accuracy: 640 },
    jobs: [
      {
        status: 'partial',
        window: [-200, -60],
        places: ['Коробка', 12],
        weightKg: 190,
        volumeM3: 1.3,
        actual: 9,
        note: 'Три коробки ещё не упакованы',
        photos: 1,
        hasOrder: true,
      },
      {
        status: 'resolved',
        window: [-180, -30],
        places: ['Ящик', 3],
        weightKg: 45,
        volumeM3: 0.3,
        note: 'Склад закрыт на учёт',
        resolution: 'Отправитель привезёт груз сам',
      },
      { status: 'arrived', window: [-60, 90], places: ['Рулон', 5], weightKg: 130, volumeM3: 0.9, hasOrder: true },
      { status: 'pending', window: [0, 210], places: ['Коробка', 2], weightKg: 18, volumeM3: 0.1, hasOrder: true },
    ],
  },
  {
    name: 'Заводской район',
    status: 'started',
    driver: 2,
    vehicle: 1,
    startsIn: -120,
    position: { minutesAgo: 4, accuracy: 35, warning: 'Позиция прыгает: до прошлой точки 90 км за минуту' },
    jobs: [
      {
        status: 'problem',
        window: [-120, -10],
        places: ['Паллета', 2],
        weightKg: 380,
        volumeM3: 2.6,
        note: 'Не пускают без доверенности',
      },
      { status: 'pending', window: [-30, 180], places: ['Коробка', 7], weightKg: 96, volumeM3: 0.7, hasOrder: true },
    ],
  },
  {
    name: 'Утренний рейс',
    status: 'completed',
    driver: 0,
    vehicle: 0,
    startsIn: -420,
    position: { minutesAgo: 170, accuracy: 22 },
    jobs: [
      {
        status: 'deposited',
        window: [-400, -280],
        places: ['Коробка', 10],
        weightKg: 140,
        volumeM3: 1,
        actual: 10,
        photos: 3,
        amount: 1900,
        hasOrder: true,
        data: { issueCustomerBill: true, customerBillMode: 'auto' },
      },
      {
        status: 'deposited',
        window: [-360, -240],
        places: ['Бочка', 2],
        weightKg: 240,
        volumeM3: 0.5,
        actual: 2,
        photos: 1,
        hasOrder: true,
        data: { issueCustomerBill: true, customerBillMode: 'manual' },
      },
    ],
  },
  {
    name: 'Вечерний рейс',
    status: 'published',
    driver: 0,
    vehicle: 1,
    startsIn: 60,
    jobs: [
      { status: 'pending', window: [60, 300], places: ['Коробка', 5], weightKg: 61, volumeM3: 0.5, hasOrder: true },
      { status: 'pending', window: [90, 330], places: ['Поддон', 1], weightKg: 170, volumeM3: 1.2 },
    ],
  },
  {
    // Too heavy for its small van.
    name: 'Рейс в область',
    status: 'draft',
    driver: 2,
    vehicle: 2,
    startsIn: -10,
    jobs: [
      { status: 'pending', window: [-10, 300], places: ['Паллета', 3], weightKg: 620, volumeM3: 4.2, hasOrder: true },
      { status: 'pending', window: [0, 320], places: ['Катушка', 2], weightKg: 310, volumeM3: 1.8 },
      { status: 'pending', window: [0, 330], places: ['Коробка', 3], weightKg: 34, volumeM3: 0.3, hasOrder: true },
    ],
  },
];

/**
 * Ties jobs of different days into one series through the shared group id. In a city's plan three
 * jobs carry it: a loose one today and one each in one and two days, all with six boxes of 75 kg.
 */
const SERIES: Partial<PickupJobData> = {
  scheduleMode: 'periodic',
  schedulePattern: 'dates',
  scheduleGroupId: '5f0c7a1e-0b6d-4a55-9c1f-2d8e6b7a9c30',
};

/** On no route yet. */
export const LOOSE_JOBS: readonly PlannedJob[] = [
  { status: 'pending', window: [-240, -12], places: ['Коробка', 3], weightKg: 27, volumeM3: 0.2 },
  { status: 'pending', window: [-120, 24], places: ['Ящик', 2], weightKg: 40, volumeM3: 0.3, hasOrder: true },
  { status: 'pending', window: [60, 300], places: ['Паллета', 1], weightKg: null, volumeM3: null },
  {
    status: 'pending',
    window: [60, 330],
    places: ['Коробка', 4],
    weightKg: 48,
    volumeM3: 0.4,
    data: { address: 'Садовое товарищество «Маяк», участок 14', latitude: null, longitude: null },
  },
  {
    status: 'pending',
    window: [90, 360],
    places: ['Коробка', 6],
    weightKg: 75,
    volumeM3: 0.6,
    data: SERIES,
    hasOrder: true,
  },
  {
    status: 'cancelled',
    window: [-60, 120],
    places: ['Мешок', 4],
    weightKg: 80,
    volumeM3: 0.5,
    resolution: 'Заказчик отменил забор',
  },
];

/** Of the next days. */
export const LATER_JOBS: readonly (PlannedJob & { days: number })[] = [
  { days: 1, status: 'pending', window: [0, 240], places: ['Коробка', 6], weightKg: 75, volumeM3: 0.6, data: SERIES },
  {
    days: 1,
    status: 'pending',
    window: [-60, 180],
    places: ['Поддон', 2],
    weightKg: 290,
    volumeM3: 2.1,
    hasOrder: true,
  },
  { days: 2, status: 'pending', window: [0, 240], places: ['Коробка', 6], weightKg: 75, volumeM3: 0.6, data: SERIES },
];
