import { NativeSelect } from '@mantine/core';
import { useMemo } from 'react';
import { uniqueKeys } from '@/lib/lists/uniqueKeys';
import { ListStateView } from '@/ui/lists/ListStateView';
import type { Column } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import { BusyButton } from '../../controls/BusyButton';
import { StatusLine } from '../../controls/StatusLine';
import { SteadyHeight } from '../../controls/SteadyHeight';
import type { CustomerDirectoryEntry } from '../../customerDirectory';
import styles from './customers.module.css';
import type { AutoRegisterResult, AutoRegisterStats } from './customersApi';
import { type AutoRegistrationOptions, useAutoRegistration } from './useAutoRegistration';

const BATCH_SIZES = [10, 20, 50, 100];
const MOST_SHOWN = 200;

const COLUMNS: readonly Column<CustomerDirectoryEntry>[] = [
  { key: 'inn', title: 'ИНН', width: 9, grow: 0, cell: ({ inn }) => inn || '—' },
  { key: 'name', title: 'Наименование', width: 18, cell: ({ customer_name }) => customer_name || '—' },
  { key: 'email', title: 'Email', width: 16, cell: ({ email }) => email || '—' },
];

interface AutoRegisterPanelProps extends AutoRegistrationOptions {
  isSuperAdmin: boolean;
}

/** Shows whom the back end would register by itself, and lets superadministrators start a batch. */
export function AutoRegisterPanel({ isSuperAdmin, ...options }: AutoRegisterPanelProps) {
  const registration = useAutoRegistration(options);
  const { autoRegisterCandidates, autoRegisterStats, autoRegisterResult, autoRegisterLoading } = registration;
  const shown = useMemo(() => autoRegisterCandidates.slice(0, MOST_SHOWN), [autoRegisterCandidates]);
  const keyOf = useMemo(() => uniqueKeys(shown, ({ inn }) => inn), [shown]);
  const canRun = isSuperAdmin && registration.autoRegisterAutoModeEnabled && shown.length > 0;
  return (
    <section className={styles.panel} aria-label="Автосоздание пользователей">
      <div className={styles.panelHead}>
        <h3>Dry-run: кандидаты на автосоздание</h3>
        <p>
          Auto-mode: <AutoMode enabled={registration.autoRegisterAutoModeEnabled} />
        </p>
        <BusyButton variant="default" busy={autoRegisterLoading} onClick={registration.refreshAutoRegister}>
          Обновить dry-run
        </BusyButton>
        {canRun && (
          <>
            <NativeSelect
              aria-label="Размер партии авто-регистрации"
              data={BATCH_SIZES.map((size) => ({ value: String(size), label: `Партия: ${size}` }))}
              value={registration.autoRegisterBatchSize}
              onChange={(event) => registration.setAutoRegisterBatchSize(Number(event.currentTarget.value))}
            />
            <BusyButton
              variant="default"
              busy={registration.autoRegisterApplying}
              onClick={() => void registration.runAutoRegisterBatch()}
            >
              Авто-режим: запустить партию
            </BusyButton>
          </>
        )}
      </div>
      <p>Кандидат: валидный email из справочника и отсутствие пользователя с таким login/email.</p>
      {autoRegisterStats && <p>{statsText(autoRegisterStats, autoRegisterCandidates.length)}</p>}
      <StatusLine>{autoRegisterResult && resultText(autoRegisterResult)}</StatusLine>
      <SteadyHeight loading={autoRegisterLoading}>
        {autoRegisterLoading || shown.length === 0 ? (
          <ListStateView
            loading={autoRegisterLoading}
            loadingText="Загрузка кандидатов…"
            error={registration.autoRegisterError}
            emptyText="Кандидатов нет."
            onRetry={registration.refreshAutoRegister}
          />
        ) : (
          <DataTable label="Кандидаты" columns={COLUMNS} rows={shown} keyOf={keyOf} box="11rem" />
        )}
      </SteadyHeight>
    </section>
  );
}

function AutoMode({ enabled }: { enabled: boolean | null }) {
  if (enabled === null) return '—';
  return enabled ? <b className={styles.on}>включен</b> : 'выключен (AUTO_REGISTER_FROM_CUSTOMERS=false)';
}

function statsText(stats: AutoRegisterStats, candidates: number): string {
  return [
    `Всего в справочнике: ${stats.total}`,
    `с email: ${stats.withEmail}`,
    `валидных email: ${stats.validEmail}`,
    `уже зарегистрированы: ${stats.alreadyRegistered}`,
    `кандидаты: ${candidates}`,
  ].join('; ');
}

function resultText(result: AutoRegisterResult): string {
  const counts = [
    `обработано ${result.processed}`,
    `создано ${result.created}`,
    `пропущено ${result.skipped_existing}`,
    `email отправлено ${result.email_sent}`,
    `ошибок email ${result.email_failed}`,
    `осталось кандидатов ${result.remaining_candidates}`,
  ];
  const pause = `Пауза между письмами: ${result.email_delay_ms}ms + jitter ${result.email_jitter_ms}ms.`;
  return `Результат партии: ${counts.join(', ')}. ${pause}`;
}
