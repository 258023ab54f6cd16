import type { PickupJob, PickupJobData } from '@/lib/pickup/records';
import { isPickupJobForBilling } from '@/lib/pickup/statuses';

/** The fields that the billing card changes. */
export type JobBillingData = Pick<
  PickupJobData,
  'issueCustomerBill' | 'customerBillMode' | 'priceRub' | 'note' | 'payment'
>;

export function billingOf(data: PickupJobData): JobBillingData {
  const { issueCustomerBill, customerBillMode, priceRub, note, payment } = data;
  return { issueCustomerBill, customerBillMode, priceRub, note, payment };
}

export function billingSummary({ issueCustomerBill, customerBillMode }: PickupJobData): string {
  if (!issueCustomerBill) return 'Без счёта';
  return customerBillMode === 'auto' ? 'Автоматически' : 'Вручную';
}

/** Whether the pickup is in the billing journal, and what that means. */
export function billingJournalHint(job: PickupJob): string {
  if (job.data.issueCustomerBill !== true) {
    return 'Забор не включён в журнал счетов: выключено «Выставлять счёт». Включите его в расчётах ниже и сохраните.';
  }
  return isPickupJobForBilling(job)
    ? `Забор включён в журнал счетов за ${job.date.split('-').reverse().join('.')}. Связанную перевозку, сумму и результат передачи проверьте в журнале. Номер заявки сам по себе не подтверждает синхронизацию с 1С.`
    : 'Выставление счёта включено. Забор появится в журнале после сдачи груза на склад.';
}

/** How far the order number has got on its way to the accounting system. */
export function numberSyncText({ number_sync_info: info }: PickupJob): string {
  if (!info) return 'Нет сведений об очереди';
  if (info.state === 'synced') return 'Подтверждена';
  return info.state === 'error' ? 'Ошибка — требуется проверка' : 'Ожидает синхронизации';
}
