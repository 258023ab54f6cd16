/** The wording of one event's notifications. The back end keeps one for each event. */
export interface PushTemplate {
  eventId: string;
  /** The event's name. */
  label: string;
  /** Empty: the standard title. */
  titleTemplate: string;
  /** Blank: the standard text. */
  bodyTemplate: string;
  /** False: nothing is sent about this event. */
  enabled: boolean;
  /** Of the last change; empty when there was none. */
  updatedAt: string;
}

const BODIES = new Map([
  ['bill_created', 'Вам выставлен счет № {bill_number} по перевозке № {cargo_number} на сумму {bill_sum} ₽.'],
  ['bill_paid', 'Счет № {bill_number} по перевозке № {cargo_number} оплачен.'],
  [
    'daily_summary',
    'В пути: {in_transit}\nГотово к выдаче: {ready_for_pickup}\nНеоплаченные счета: {unpaid_count} шт. на сумму {unpaid_sum} ₽',
  ],
  ['planned_delivery_date', 'Перевозка № {cargo_number} плановая дата доставки {plan_date}'],
  ['app_update', 'Вышла новая версия — обновите приложение'],
]);

/** The text of an event that has no template of its own. */
export function defaultPushBodyTemplate(eventId: string): string {
  return BODIES.get(eventId) ?? '{stage_label}. № {cargo_number}';
}

/** What a template may hold in curly braces. The last four only the back end knows. */
export const TEMPLATE_PLACEHOLDERS = [
  { key: 'cargo_number', hint: 'Номер перевозки из 1С (поле Number), как в карточке груза' },
  { key: 'number', hint: 'То же, что {cargo_number} — алиас для совместимости со старыми шаблонами' },
  { key: 'stage_label', hint: 'Название события или этапа: «Доставлена», «Отправлена», «Создан счёт» и т.п.' },
  { key: 'mest', hint: 'Количество мест (из 1С, поле Mest)' },
  { key: 'w', hint: 'Фактический вес груза, кг (из 1С, поле W)' },
  { key: 'pw', hint: 'Платный (расчётный) вес, кг (из 1С, поле PW)' },
  { key: 'volume', hint: 'Объём груза, м³ (из 1С, поле Value)' },
  { key: 'sender', hint: 'Отправитель (из 1С, поле Sender)' },
  { key: 'receiver', hint: 'Получатель (из 1С, поле Receiver или Poluchatel)' },
  { key: 'bill_sum', hint: 'Сумма счёта в рублях с форматированием (из 1С: SumDoc, SumBill и др.)' },
  { key: 'bill_number', hint: 'Номер счёта без префикса 0000- (из 1С: BillNum, NumberBill, BillNumber и др.)' },
  { key: 'auto_reg', hint: 'Гос. номер автомобиля последней мили (из 1С: LMAutoReg, без региона после «/»)' },
  { key: 'auto_type', hint: 'Марка автомобиля (из 1С: LMAutoType или AutoType)' },
  { key: 'driver', hint: 'Экспедитор / водитель последней мили (из 1С: LMDriver или Driver)' },
  { key: 'driver_tel', hint: 'Телефон экспедитора (из 1С: LMDriverTel или DriverTel)' },
  { key: 'plan_date', hint: 'Плановая дата доставки / прибытия на терминал (ДД.ММ.ГГГГ)' },
  { key: 'version_name', hint: 'Номер версии приложения (для шаблона «Новая версия»)' },
  { key: 'in_transit', hint: 'Ежедневная сводка: перевозок в пути (не доставлены)' },
  { key: 'ready_for_pickup', hint: 'Ежедневная сводка: готово к выдаче' },
  { key: 'unpaid_count', hint: 'Ежедневная сводка: число неоплаченных счетов' },
  { key: 'unpaid_sum', hint: 'Ежедневная сводка: сумма неоплаченных счетов, ₽' },
] as const;
