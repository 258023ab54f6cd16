/*
 * Shows the subdivisions in a table, adds one by name and removes one by id. Neither adding nor
 * removing touches the rows on the page: both end in a reload, and the table shows what the server
 * then lists. A refused removal is reported above the table and a refused addition inside the
 * form, so neither message replaces the other.
 */
import { TextInput } from '@mantine/core';
import { IconPlus } from '@tabler/icons-react';
import { type FormEvent, useMemo, useState } from 'react';
import { useLatestLoad } from '@/lib/async/latest';
import { useAction } from '@/lib/async/useAction';
import { Card } from '@/ui/Card';
import { FormError } from '@/ui/forms/FormError';
import { ListStateView } from '@/ui/lists/ListStateView';
import type { Column } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import { BusyButton } from '../../controls/BusyButton';
import { CardStack } from '../../controls/CardStack';
import { removalColumn } from '../../controls/removalColumn';
import { ViewHead } from '../../controls/ViewHead';
import { acceptedAnswer, deletePnlRow, fetchSubdivisions, pnlPostJson } from '../../pnl/pnlClient';
import type { Subdivision } from '../../pnl/pnlModel';
import styles from './subdivisions.module.css';

interface SubdivisionsDirectoryProps {
  adminToken: string;
}

/** The company's cost centres, which the views of costs offer. */
export function SubdivisionsDirectory({ adminToken }: SubdivisionsDirectoryProps) {
  const { data, loading, error, reload } = useLatestLoad(() => fetchSubdivisions(adminToken), [adminToken], []);
  const [refusal, setRefusal] = useState<string | null>(null);
  // The removal column closes over the token and reload, hence both dependencies. React keeps
  // setRefusal the same between renders, so it needs no mention there.
  const columns = useMemo<readonly Column<Subdivision>[]>(
    () => [
      { key: 'name', title: 'Название', width: 16, cell: ({ name }) => name },
      { key: 'code', title: 'Код', width: 12, cell: ({ code }) => code || '—' },
      removalColumn({
        question: 'Удалить подразделение?',
        // The reload follows a failed removal too, so the table catches up when the row was
        // already gone. A rejection passes through finally and still reaches the caller.
        remove: ({ id }) => deletePnlRow(adminToken, `/api/subdivisions/${id}`).finally(reload),
        onError: setRefusal,
      }),
    ],
    [adminToken, reload],
  );

  // Rows loaded earlier stay on the page when a reload fails, with the error above them.
  return (
    <div className={styles.page}>
      <CardStack>
        <ViewHead title="Справочник подразделений" note="Подразделения для выбора на странице расходов" />
        <Card title="Добавить подразделение">
          <SubdivisionForm adminToken={adminToken} onAdded={reload} />
        </Card>
        <FormError>{refusal}</FormError>
        {(!data || error) && (
          <ListStateView
            loading={loading}
            loadingText="Загрузка..."
            error={error}
            emptyText=""
            onRetry={reload}
            hasRows={data !== null}
          />
        )}
        {data && <DataTable label="Подразделения" columns={columns} rows={data} keyOf={keyOf} />}
      </CardStack>
    </div>
  );
}

const keyOf = ({ id }: Subdivision) => id;

/**
 * The typed name lives here and not in the directory, so a keystroke does not render the table
 * again.
 */
function SubdivisionForm({ adminToken, onAdded }: { adminToken: string; onAdded: () => void }) {
  const [name, setName] = useState('');
  const { busyKey, error, run } = useAction();
  const add = async () => {
    // When this throws, the lines below are not reached and the name stays in the field for
    // another try. The name goes out trimmed, but the field is compared untrimmed: " Склад " is
    // sent as "Склад" and the field is still cleared.
    acceptedAnswer(await pnlPostJson(adminToken, '/api/subdivisions', { name: name.trim() }));
    // The next one may have been typed meanwhile.
    setName((now) => (now === name ? '' : now));
    onAdded();
  };
  // Without preventDefault the browser would load the page anew. A name of spaces only trims to ''
  // and nothing is sent.
  const submit = (event: FormEvent) => {
    event.preventDefault();
    if (name.trim()) void run('add', add, 'Не удалось добавить подразделение');
  };
  return (
    <form className={styles.form} onSubmit={submit}>
      <TextInput
        label="Название"
        description="Код для URL создаётся автоматически из названия"
        inputWrapperOrder={['label', 'input', 'description']}
        placeholder="Заборная логистика Москва"
        autoComplete="off"
        value={name}
        onChange={(event) => setName(event.currentTarget.value)}
      />
      <FormError>{error}</FormError>
      <BusyButton
        type="submit"
        busy={busyKey !== null}
        leftSection={<IconPlus size={16} stroke={2} aria-hidden="true" />}
      >
        Добавить
      </BusyButton>
    </form>
  );
}
