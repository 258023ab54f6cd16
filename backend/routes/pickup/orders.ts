import { cargoNumberKey } from '@/lib/cargo/cargoNumber';
import { assertPickupInput, clipText } from '@/lib/pickup/inputRules';
import { asText, type WireRecord } from '@/lib/wire/record';
import { withBillSum } from '../../sample/pickup/price';
import type { StoredJob } from '../../sample/pickup/records';
import type { Sample } from '../../sample/sample';
import { DONE, type PickupCommand, seenJob } from './command';

/** The customer's order with this number, however many zeros and capitals it is written with. */
function findOrder({ orders }: Sample, { data }: StoredJob, number: string) {
  const keyOf = (value: unknown) => cargoNumberKey(value).toLowerCase();
  const key = keyOf(number);
  return orders.find(({ row, customer }) => {
    return keyOf(row.НомерЗаявки) === key && (!data.customerInn || customer.inn === data.customerInn);
  });
}

export function requireKnownOrder(sample: Sample, job: StoredJob, number: string): void {
  assertPickupInput(number, 'Введите номер заявки');
  assertPickupInput(findOrder(sample, job, number), `Заявка № ${number} у этого заказчика не найдена`);
}

/** The job with this order number and the transport that belongs to it; that of another order goes with its number. */
export function withOrderNumber(sample: Sample, job: StoredJob, zayavkaNumber: string): StoredJob {
  const { data, billing } = job;
  const order = findOrder(sample, job, zayavkaNumber);
  const transport = asText(order?.row.НомерПеревозки);
  const isCorrected = data.zayavkaNumber !== '' && data.zayavkaNumber !== zayavkaNumber;
  const keepsMatch = !isCorrected || billing.matchedTransports.includes(transport);
  const unknown = { state: 'error', error: `Заявка № ${zayavkaNumber} у заказчика не найдена` };
  const missing = zayavkaNumber ? unknown : { state: 'waiting' };
  return {
    ...job,
    data: { ...data, zayavkaNumber, cargoNumber: isCorrected ? '' : data.cargoNumber },
    billing: keepsMatch ? billing : { ...billing, matchedTransports: [] },
    linked_transport_number: transport,
    number_sync_info: order ? { state: 'synced' } : missing,
  };
}

/** The cargo is in the warehouse: from now on its pickup can be billed. */
export function handedIn(sample: Sample, job: StoredJob, zayavkaNumber: string): StoredJob {
  return withBillSum(sample, { ...withOrderNumber(sample, job, zayavkaNumber), status: 'deposited' });
}

/** Asked before the driver hands the cargo in. */
export function validateOrder(command: PickupCommand): WireRecord {
  requireKnownOrder(command.sample, seenJob(command), clipText(command.fields.number, 100));
  return DONE;
}
