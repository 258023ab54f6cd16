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
