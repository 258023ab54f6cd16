import { formatRub } from '@/lib/format/money';
import { paymentStatusColor } from '@/lib/payments/paymentText';
import type { WireRecord } from '@/lib/wire/record';
import type { DocumentColumn } from '../documentRows';
import styles from './invoiceColumns.module.css';
import type { InvoiceView } from './invoiceView';

const roubles = (amount: number | undefined): string => (amount === undefined ? '—' : formatRub(amount, true));

interface InvoiceColumnsOptions {
  viewOf: (invoice: WireRecord) => InvoiceView;
  isMobile: boolean;
  showSums: boolean;
}

/**
 * The columns that only invoices have. Another one is an entry here, with `sortBy: (invoice) => …` if its head sorts the
 * invoices of a customer (without customers they come by date) and `only: 'wide'` if phones have no room for it.
 */
export function invoiceColumns({ viewOf, isMobile, showSums }: InvoiceColumnsOptions): DocumentColumn[] {
  return [...(showSums ? financeColumns(viewOf, isMobile) : [])];
}

/** Sum, paid and still due, wide enough for nine digits; on phones one below the other. */
function financeColumns(viewOf: (invoice: WireRecord) => InvoiceView, isMobile: boolean): DocumentColumn[] {
  const balance = ({ balance: due, payState }: InvoiceView) => (
    <span style={{ color: paymentStatusColor(payState) }}>{roubles(due)}</span>
  );
  const figures = { figures: true, sortBy: true, width: 7, grow: 0 } as const;
  if (isMobile) {
    return [
      {
        ...figures,
        key: 'sum',
        title: 'Сум. Опл. Ост.',
        hint: 'Сумма, оплачено, остаток',
        width: 6.5,
        cell: (invoice) => {
          const view = viewOf(invoice);
          return (
            <span className={styles.stack}>
              <strong>{roubles(view.sum)}</strong>
              <span>{roubles(view.paid)}</span>
              {balance(view)}
            </span>
          );
        },
      },
    ];
  }
  return [
    { ...figures, key: 'sum', title: 'Сумма', cell: (invoice) => <strong>{roubles(viewOf(invoice).sum)}</strong> },
    { ...figures, key: 'paid', title: 'Оплачено', short: 'Опл.', cell: (invoice) => roubles(viewOf(invoice).paid) },
    { ...figures, key: 'balance', title: 'Остаток', short: 'Ост.', cell: (invoice) => balance(viewOf(invoice)) },
  ];
}
