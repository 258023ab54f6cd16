/*
 * Joins the choice of a month, the upload of a statement, the table of counterparties and the
 * dialog that makes an article. Rows, file and errors live in useStatement; this view adds the
 * subdivisions and the line that is open. A press in the table goes through openAll to the dialog,
 * and a created article comes back as a mark on the rows.
 */
import { useState } from 'react';
import { useLatestLoad } from '@/lib/async/latest';
import { yearMonthKey } from '@/lib/dates/periods';
import { toHundredths } from '@/lib/format/rounding';
import { sumOf } from '@/lib/lists/sumOf';
import { FilePick } from '@/ui/forms/FilePick';
import { FormError } from '@/ui/forms/FormError';
import { MonthYearSelect } from '@/ui/forms/MonthYearSelect';
import { ListStateView } from '@/ui/lists/ListStateView';
import { BusyButton } from '../../../controls/BusyButton';
import { CardStack } from '../../../controls/CardStack';
import { ConsoleCard } from '../../../controls/ConsoleCard';
import { fetchSubdivisions } from '../../../pnl/pnlClient';
import { StatementCategoryDialog } from './StatementCategoryDialog';
import { StatementRowsTable } from './StatementRowsTable';
import type { StatementCounterpartyRow } from './statement';
import styles from './statement.module.css';
import { useStatement } from './useStatement';

interface StatementUploadViewProps {
  adminToken: string;
}

/** Whom the carrier paid in a month, by its bank statement, and what of it counts as a cost. */
export function StatementUploadView({ adminToken }: StatementUploadViewProps) {
  const statement = useStatement(adminToken);
  const { month, file, uploading, rows, loading, error } = statement;
  // Loaded with the view and not with the dialog, so that opening one line after another uses the
  // same list.
  const subdivisions = useLatestLoad(() => fetchSubdivisions(adminToken), [adminToken], []);
  // Null while the dialog is closed. It holds a summed copy, so later changes to the rows do not
  // reach a dialog that is open.
  const [opened, setOpened] = useState<StatementCounterpartyRow | null>(null);
  /** Lines of one counterparty are marked together: what only one of them says would leave out the others' money. */
  const openAll = (row: StatementCounterpartyRow) => {
    const lines = rows.filter(({ counterparty }) => counterparty === row.counterparty);
    // Fractions added in floating point leave remainders, as 0.1 + 0.2 gives 0.30000000000000004,
    // and this sum becomes the amount of the form.
    const totalAmount = toHundredths(sumOf(lines, (line) => line.totalAmount));
    // Lines of 1000 for 4 payments and 500 for 6 open as 1500 for 10. The other fields are those
    // of the pressed line.
    setOpened({ ...row, totalAmount, count: sumOf(lines, ({ count }) => count) });
  };
  // Rows take precedence over the state of loading: progress, an error or an empty month shows
  // when there are none. The upload button appears once a file is chosen.
  return (
    <CardStack>
      <ConsoleCard
        title="Загрузка выписки"
        note="Загрузите выписку — расходные операции будут сгруппированы по контрагентам."
      >
        <div className={styles.upload}>
          <MonthYearSelect
            {...month}
            years={[month.year - 1, month.year, month.year + 1]}
            onChange={statement.setMonth}
          />
          <FilePick
            label={file?.name ?? 'Выберите файл выписки'}
            hint="XLS / XLSX / CSV — учитываются только расходные операции"
            accept=".xls,.xlsx,.csv"
            busy={uploading}
            onPick={statement.chooseFile}
          />
          {file && (
            <BusyButton busy={uploading} busyText="Обработка..." onClick={statement.uploadFile}>
              Загрузить и сгруппировать
            </BusyButton>
          )}
          <FormError>{statement.uploadError}</FormError>
        </div>
      </ConsoleCard>
      {rows.length > 0 ? (
        <StatementRowsTable
          rows={rows}
          onToggle={statement.toggleAccounted}
          onCreate={openAll}
          onDrop={statement.dropCounterparty}
        />
      ) : (
        <ListStateView loading={loading} error={error} emptyText="" onRetry={statement.reload} />
      )}
      {opened && (
        <StatementCategoryDialog
          adminToken={adminToken}
          row={opened}
          month={month}
          monthKey={yearMonthKey(month.year, month.month)}
          subdivisions={subdivisions}
          onCreated={() => {
            // Changes the marks on the screen, for every line of that name, and sends no request
            // of its own; the dialog calls this after its own request was accepted.
            statement.showAccounted(opened.counterparty);
            setOpened(null);
          }}
          onClose={() => setOpened(null)}
        />
      )}
    </CardStack>
  );
}
