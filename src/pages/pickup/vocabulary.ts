/**
 * Holds the Russian wording of the pickup pages as plain data: a caption, tables that turn the
 * action of an event into a label, and the reasons for a cancellation. The keys of both tables are
 * data and must match what events carry, be it a code such as `arrive` or a Russian phrase; the
 * labels are only shown. `pickupEventActionLabel` has a fallback for unknown actions, while a miss
 * in `PICKUP_TIMELINE_LABELS` gives undefined.
 */
export const BACK_TO_TODAY = 'Вернуться к сегодняшнему дню';

/**
 * Typed by plain strings, so the compiler does not report a code without a label; such a code ends
 * in the fallback of `pickupEventActionLabel`.
 */
const EVENT_ACTION_LABELS: Record<string, string> = {
  set_job_billing: 'Изменены расчёты с заказчиком',
  set_job_order: 'Изменён номер заявки',
  set_job_status: 'Изменён статус забора',
  save_job: 'Забор сохранён',
  delete_job: 'Забор удалён',
  save_route: 'Маршрут сохранён',
  delete_route: 'Маршрут удалён',
  assign: 'Заборы назначены на маршрут',
  reorder: 'Изменён порядок точек',
  publish: 'Маршрут опубликован',
  start: 'Водитель приступил к маршруту',
  acknowledge: 'Водитель подтвердил маршрут',
  finish: 'Маршрут завершён',
  deposit: 'Груз сдан на склад',
  arrive: 'Водитель прибыл на точку',
  complete: 'Груз забран',
  problem: 'Сообщение о проблеме',
  cancel: 'Забор отменён',
  assign_many: 'Заборы назначены на маршрут',
  save_resource: 'Справочник обновлён',
  delete_resource: 'Запись справочника удалена',
  location_unreliable: 'Водитель сообщил о неверной позиции GPS',
  billing_send: 'Передача стоимости в 1С',
  resolve: 'Проблема рассмотрена диспетчером',
  cancel_job: 'Забор отменён',
};

/** Older events carry their action in Russian words. */
export function pickupEventActionLabel(action: string): string {
  // `arrive` is found in the table; 'Прибыл на точку' is not, but begins with a Cyrillic letter
  // and is shown as it is; an unlisted Latin code becomes 'Другое действие'. The ё is named on its
  // own because it lies outside the range а-я.
  return EVENT_ACTION_LABELS[action] ?? (/^[а-яё]/i.test(action) ? action : 'Другое действие');
}

/** What the timeline of a job calls the events that it shows. */
export const PICKUP_TIMELINE_LABELS: Record<string, string> = {
  arrive: 'На точке',
  'Прибыл на точку': 'На точке',
  complete: 'Груз забран',
  'Груз забран': 'Груз забран',
  problem: 'Проблема',
  'Проблема на точке': 'Проблема',
  resolve: 'Решение диспетчера',
  'Решение диспетчера': 'Решение диспетчера',
  cancel: 'Отменён',
  'Забор отменён': 'Отменён',
  'Груз сдан на склад': 'Сдан на склад',
};

/** Why a job is cancelled: what is stored, and what the choice shows. */
export const PICKUP_CANCEL_REASONS = [
  { value: 'Ошибочно создан', label: 'Ошибочно создан' },
  { value: 'Заказчик отменил забор', label: 'Заказчик отменил' },
  { value: 'Отправитель не готов / нет груза', label: 'Нет груза / не готов' },
  { value: 'Неверный адрес или окно времени', label: 'Неверный адрес или время' },
  { value: 'Перенос на другую дату', label: 'Перенос на другую дату' },
  { value: 'Дубль заявки', label: 'Дубль заявки' },
  { value: 'Не успеваем по маршруту', label: 'Не успеваем по маршруту' },
];
