import { cargoNumberKey } from '@/lib/cargo/cargoNumber';
import { assertPickupInput, clipText } from '@/lib/pickup/inputRules';
import { asText, type WireRecord } from '@/lib/wire/record';
import { pickupPrice, transportsOf } from '../../sample/pickup/price';
import type { StoredJob } from '../../sample/pickup/records';
import type { Sample } from '../../sample/sample';
import { DONE, type PickupCommand, seenJob } from './command';

/** The customer's order with this number, however many zeros it is written with. */
function findOrder({ orders }: Sample, { data }: StoredJob, number: string) {
  const key = cargoNumberKey(number);
  return orders.find(({ row, customer }) => {
    return cargoNumberKey(row.НомерЗаявки) === key && (!data.customerInn || customer.inn === data.customerInn);
  });
}

export function requireKnownOrder(sample: Sample, job: StoredJob, number: string): void {
  assertPickupInput(number, 'Введите номер заявки');
  assertPickupInput(findOrder(sample, job, number), `Заявка № ${number} у этого заказчика не найдена`);
}

/** The job with another order number, the transport that belongs to it, and whether the accounting system knows both. */
export function withOrderNumber(
  sample: Sample,
  job: StoredJob,
  zayavkaNumber: string,
): Pick<StoredJob, 'data' | 'linked_transport_number' | 'number_sync_info'> {
  const order = findOrder(sample, job, zayavkaNumber);
  return {
    data: { ...job.data, zayavkaNumber },
    linked_transport_number: asText(order?.row.НомерПеревозки) || job.linked_transport_number,
    number_sync_info: order
      ? { state: 'synced' }
      : { state: 'error', error: `Заявка № ${zayavkaNumber} у заказчика не найдена` },
  };
}

/** The cargo is in the warehouse: from now on its pickup can be billed. */
export function handedIn(sample: Sample, job: StoredJob, zayavkaNumber: string): Partial<StoredJob> {
  const known = { ...job, ...withOrderNumber(sample, job, zayavkaNumber) };
  const { customerBillMode, priceRub } = job.data;
  const isAutomatic = customerBillMode === 'auto' && priceRub === null;
  const amount = isAutomatic ? pickupPrice(sample, known, transportsOf(sample, known)).amount : priceRub;
  const billing = { ...job.billing, amount, updatedAt: sample.clock().toISOString() };
  return { ...known, status: 'deposited', billing };
}

/** Asked before the driver hands the cargo in. */
export function validateOrder(command: PickupCommand): WireRecord {
  requireKnownOrder(command.sample, seenJob(command), clipText(command.fields.number, 100));
  return DONE;
}
