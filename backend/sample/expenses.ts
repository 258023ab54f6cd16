/*
 * Makes the expense requests of the sample: seven by various staff, then six by one person, one
 * for each entry of `SAMPLES`. Both groups start from `BLANK_EXPENSE`, get their dates by counting
 * back from `now` and take the category's name from `EXPENSE_CATEGORIES`. Attachments list ids and
 * file names, while the contents lie apart in `files` under the same ids, so the two have to be
 * kept in step.
 */
import { isoDate } from '@/lib/dates/calendar';
import { BLANK_EXPENSE, type ExpenseRequest, type ExpenseStatus } from '@/lib/expenses/expenseRequest';
import { shiftDay } from './calendar';
import { textPdf } from './pdf';

/**
 * The status is widened to a plain string so that a value outside `ExpenseStatus`, such as
 * `on_hold` below, can be stored.
 */
export interface StoredExpense extends Omit<ExpenseRequest, 'status'> {
  /** One of `ExpenseStatus`, or newer than the portal. */
  status: string;
  /** What came with it: data addresses by the ids of the files. */
  files: Readonly<Record<string, string>>;
  /** Known from its list only: the console has to file it before it can decide on it. */
  unregistered?: boolean;
}

/** What departments spend on; some only for one kind of transport. */
export const EXPENSE_CATEGORIES = [
  { id: 'fuel', name: 'Топливо', transport: 'auto' },
  { id: 'tyres', name: 'Шины и ремонт', transport: 'auto' },
  { id: 'port', name: 'Портовые сборы', transport: 'ferry' },
  { id: 'agent', name: 'Услуги парома', transport: 'ferry' },
  { id: 'office', name: 'Хозяйственные расходы', transport: '' },
  { id: 'trip', name: 'Командировка', transport: '' },
] as const;

/** Has no budget of its own. */
export const CLOSED_DEPARTMENT = 'Архив';

/**
 * Status, category id, department, amount and comment, in that order. `ownExpenses` also goes by
 * the position: it decides the date, the document number and which extra fields are filled, so
 * moving an entry changes more than its place.
 */
const SAMPLES: readonly (readonly [ExpenseStatus, string, string, number, string])[] = [
  ['draft', 'fuel', 'Склад Москва', 4200, ''],
  ['pending_approval', 'tyres', 'Склад Москва', 18_600, 'Два колеса для Е421КА 77'],
  ['approved', 'port', 'Склад Калининград', 52_000, ''],
  ['rejected', 'trip', 'Администрация', 31_500, 'Обучение водителей'],
  ['sent', 'office', 'Администрация', 2780.5, ''],
  ['paid', 'agent', 'Склад Калининград', 96_400, ''],
];

/** Of one person, who can sign in and follow them. */
function ownExpenses(now: Date): StoredExpense[] {
  return SAMPLES.map(([status, categoryId, department, amount, comment], place): StoredExpense => {
    // Six days apart: place 0 is 1 day back, place 1 is 7 and place 5 is 31.
    const day = shiftDay(now, place * -6 - 1);
    // Only the approved request has a file that can be opened. The paid one gives just a name in
    // `attachmentNames`, with no attachment and no content behind it.
    const hasFiles = status === 'approved';
    return {
      ...BLANK_EXPENSE,
      id: `expense-sample-${place + 1}`,
      login: 'staff@quarn.example',
      createdAt: day.toISOString(),
      docNumber: place % 2 === 0 ? `РС-${140 + place}` : '',
      docDate: isoDate(day),
      period: isoDate(day).slice(0, 7),
      department,
      categoryId,
      categoryName: categoryName(categoryId),
      amount,
      vatRate: place % 2 === 0 ? '22' : '',
      comment,
      vehicleOrEmployee: place < 2 ? 'Е421КА 77' : '',
      transportType: categoryId === 'port' || categoryId === 'agent' ? 'ferry' : 'auto',
      employeeName: place === 3 ? 'Соколова Марина Игоревна' : '',
      supplierName: place === 1 ? 'ООО «Шинный центр»' : '',
      attachments: hasFiles ? [{ id: 'file-1', fileName: 'счёт порта.pdf' }] : [],
      attachmentNames: status === 'paid' ? ['чек.jpg'] : [],
      status,
      rejectionReason: status === 'rejected' ? 'Нет сметы: приложите программу обучения и стоимость.' : '',
      files: hasFiles ? { 'file-1': invoice('Port of Kaliningrad, 52 000 RUB') } : {},
    };
  });
}

/**
 * An id that is not in the list gives an empty name instead of an error.
 */
const categoryName = (categoryId: string) => EXPENSE_CATEGORIES.find(({ id }) => id === categoryId)?.name ?? '';

/**
 * `btoa` throws on characters above U+00FF, so the PDF text has to stay within them; the subjects
 * are written in Latin letters for that reason. It must also stand above `OTHERS`, which calls it
 * while the module loads, when a `const` further down could not be read yet.
 */
const invoice = (subject: string) =>
  `data:application/pdf;base64,${btoa(textPdf(['QUARN', 'Invoice', '', subject, '', 'Sample document']))}`;
/** A drawn receipt. */
const PHOTO =
  'data:image/png;base64,iVBORw0KGgoAAAANSUhEUgAAADwAAABUAQAAAAD2IGnoAAAANklEQVR42mNgwA34/4MB+QwGCIGNQYo5QE32H/hHdQ0VXdjM+f8BRGJhUGYyc5/FYyDCxsANAJQQkRfCdbTZAAAAAElFTkSuQmCC';
/**
 * Declares itself as HTML, where the other contents are PDF or PNG, so one request has an
 * attachment of another type.
 */
const WEB_PAGE = 'data:text/html;base64,PGgxPkludm9pY2U8L2gxPjxzY3JpcHQ+YWxlcnQoMSk8L3NjcmlwdD4=';

/**
 * The fields that each entry must give. The rest may be left out, because `buildExpenses` lays
 * defaults under them.
 */
type Person = Partial<StoredExpense> & Pick<StoredExpense, 'status' | 'login' | 'department' | 'categoryId' | 'amount'>;

/**
 * Spread first in an entry, so that whatever the entry states itself wins over these shared
 * values.
 */
const MECHANIC = { login: 'employee14@quarn.example', department: 'Магистраль' } as const;
const TERMINAL = { login: 'employee6@quarn.example', department: 'Склад Калининград', transportType: 'ferry' } as const;

/** The oldest first. */
const OTHERS: readonly Person[] = [
  {
    ...TERMINAL,
    status: 'approved',
    categoryId: 'agent',
    amount: 118_400,
    docNumber: 'ПП-77',
    vatRate: '0',
    supplierName: 'ООО «Балтийский паром»',
    supplierInn: '3906000771',
    attachments: [{ id: 'lost', fileName: 'договор фрахта.pdf' }],
  },
  {
    ...MECHANIC,
    status: 'approved',
    categoryId: 'tyres',
    amount: 64_350.75,
    docNumber: 'А-1182',
    vatRate: '22',
    comment: 'Плановая замена резины на прицепе перед зимой, восемь колёс с балансировкой',
    vehicleOrEmployee: 'Р553ТВ 77',
    supplierName: 'ООО «Автосервис Тракт»',
    supplierInn: '7743000118',
    attachments: [{ id: 'page', fileName: 'счёт.html' }],
    files: { page: WEB_PAGE },
  },
  {
    ...MECHANIC,
    // Waits for something that this portal has never heard of.
    status: 'on_hold',
    categoryId: 'fuel',
    amount: 9100,
    vehicleOrEmployee: 'Р553ТВ 77',
  },
  {
    status: 'sent',
    login: 'employee10@quarn.example',
    department: 'Отдел продаж',
    categoryId: 'trip',
    amount: 27_800,
    docNumber: '38',
    comment: 'Выставка в Калининграде, два дня',
    employeeName: 'Жукова Инна Викторовна',
    supplierInn: '7701000038',
  },
  {
    status: 'pending_approval',
    login: 'night.shift@quarn.example',
    department: 'Управляющая компания',
    categoryId: 'office',
    amount: 12_900,
    comment: 'Рации для ночной смены',
    attachments: [{ id: 'photo', fileName: 'чек.png' }],
    files: { photo: PHOTO },
  },
  {
    ...TERMINAL,
    status: 'pending_approval',
    categoryId: 'port',
    amount: 41_250,
    docNumber: 'КМТП-5120',
    vatRate: '22',
    supplierName: 'Калининградский порт',
    attachments: [
      { id: 'invoice', fileName: 'счёт КМТП-5120.pdf' },
      { id: 'photo', fileName: 'накладная.png' },
    ],
    files: { invoice: invoice('Port dues, 41 250 RUB'), photo: PHOTO },
  },
  {
    status: 'pending_approval',
    login: 'driver@quarn.example',
    department: 'Последняя миля Калининград',
    categoryId: 'fuel',
    amount: 6480.5,
    docNumber: 'АЗС-204',
    vatRate: '20',
    vehicleOrEmployee: 'О107ММ 39',
    unregistered: true,
  },
];

/** The oldest first. */
export function buildExpenses(now: Date): StoredExpense[] {
  // Attachments are not matched with `files` here: the first entry lists the id `lost` and keeps
  // the empty `files`, so its attachment has a name but no content.
  const others = OTHERS.map((person, place): StoredExpense => {
    // Two days apart and ending before today: with seven entries, place 0 is 14 days back and
    // place 6 is 2. The third argument grows with the place too, from 9 to 15.
    const day = shiftDay(now, (place - OTHERS.length) * 2, 9 + place, 15);
    // `person` comes last, so its fields replace the defaults, `files` among them. Put earlier, it
    // would lose its files to the empty object. The id follows the position, so a new entry
    // belongs at the end if the ids of the others are to stay.
    return {
      ...BLANK_EXPENSE,
      files: {},
      id: `expense-staff-${place + 1}`,
      createdAt: day.toISOString(),
      docDate: isoDate(day),
      period: isoDate(day).slice(0, 7),
      categoryName: categoryName(person.categoryId),
      ...person,
    };
  });
  // The two groups are joined as they are, without sorting by date: the staff's requests reach
  // from 14 to 2 days back, then the person's own begin at 1 day back.
  return [...others, ...ownExpenses(now)];
}
