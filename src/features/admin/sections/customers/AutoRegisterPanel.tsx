/*
 * Renders the candidates for registration together with their counts, the load state and the
 * outcome of the last batch. The state and the requests belong to useAutoRegistration; what is
 * computed here is derived from it on every render: the rows that are shown, whether there are
 * any, and whether a batch may be offered. The search text comes from the parent among the
 * options, so the candidates follow the search of the directory. The helpers at the end turn the
 * mode, the counts and the batch result into text.
 */
import { NativeSelect } from '@mantine/core';
import { type ReactNode, useMemo } from 'react';
import { useIsMobile } from '@/lib/browser/media';
import { uniqueKeys } from '@/lib/lists/uniqueKeys';
import { ListStateView } from '@/ui/lists/ListStateView';
import { DataTable } from '@/ui/tables/DataTable';
import { companyColumns } from '../../companyDirectory/CompanyTable';
import { BusyButton } from '../../controls/BusyButton';
import { StatusLine } from '../../controls/StatusLine';
import { SteadyHeight } from '../../controls/SteadyHeight';
import type { CustomerDirectoryEntry } from '../../customerDirectory';
import styles from './customers.module.css';
import type { AutoRegisterResult, AutoRegisterStats } from './customersApi';
import { type AutoRegistrationOptions, useAutoRegistration } from './useAutoRegistration';

const BATCH_SIZES = [10, 20, 50, 100];
/**
 * Limits the rows drawn, not the count reported: with 350 candidates the table has 200 rows and
 * the statistics line still says 350.
 */
const MOST_SHOWN = 200;

/**
 * Built once for the module, so the table gets the same array on every render.
 */
const COLUMNS = companyColumns<CustomerDirectoryEntry>('customer_name');

/**
 * The options are handed to the hook as they are; the role is taken out first, since it decides
 * about the batch controls and nothing else here.
 */
interface AutoRegisterPanelProps extends AutoRegistrationOptions {
  isSuperAdmin: boolean;
}

/** Shows whom the back end would register by itself, and lets superadministrators start a batch. */
export function AutoRegisterPanel({ isSuperAdmin, ...options }: AutoRegisterPanelProps) {
  const registration = useAutoRegistration(options);
  const { autoRegisterCandidates, autoRegisterStats, autoRegisterResult, autoRegisterLoading } = registration;
  const shown = useMemo(() => autoRegisterCandidates.slice(0, MOST_SHOWN), [autoRegisterCandidates]);
  // The keys are made from the rows that are shown, so both have to come from the same cut list.
  const keyOf = useMemo(() => uniqueKeys(shown, ({ inn }) => inn), [shown]);
  const { autoRegisterError: error } = registration;
  // Rows of an earlier load are hidden while a new one runs. An error does not hide them by
  // itself; it is passed to the list state separately.
  const hasRows = !autoRegisterLoading && shown.length > 0;
  // A batch is registered out of all present candidates, not of those that were searched for. They have to be known.
  const isWhole = options.search.trim() === '' && shown.length > 0 && !error;
  // The mode is null as long as it is unknown, and that hides the size choice and the button just
  // as false does. They are left out, not disabled, so a search typed above the directory makes
  // them disappear until it is cleared.
  const canRun = isSuperAdmin && registration.autoRegisterAutoModeEnabled && isWhole;
  const isMobile = useIsMobile();
  // Made in one place because it stands either directly in the panel or inside the fold, depending
  // on the screen.
  const table = <DataTable label="Кандидаты" columns={COLUMNS} rows={shown} keyOf={keyOf} box="11rem" />;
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
              busy={registration.autoRegisterApplying || autoRegisterLoading}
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
        <ListStateView
          loading={autoRegisterLoading}
          loadingText="Загрузка кандидатов…"
          error={error}
          emptyText="Кандидатов нет."
          onRetry={registration.refreshAutoRegister}
          hasRows={hasRows}
        />
        {hasRows && (isMobile ? <Folded>{table}</Folded> : table)}
      </SteadyHeight>
    </section>
  );
}

/** On phones the cards of all candidates would stand before the directory itself. */
function Folded({ children }: { children: ReactNode }) {
  // Without an `open` attribute the browser starts with the content closed, and the summary opens
  // it.
  return (
    <details className={styles.folded}>
      <summary>Кандидаты</summary>
      {children}
    </details>
  );
}

/**
 * Null is kept apart from false: after a failed load the panel shows a dash and does not claim
 * that the mode is off.
 */
function AutoMode({ enabled }: { enabled: boolean | null }) {
  if (enabled === null) return '—';
  return enabled ? <b className={styles.on}>включен</b> : 'выключен (AUTO_REGISTER_FROM_CUSTOMERS=false)';
}

/**
 * The number of candidates is a parameter because the statistics do not contain it; the caller
 * passes the length of the full list, before it is cut for display.
 */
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
  // The jitter comes on top of the delay: 1000ms + jitter 500ms stands for a pause between 1000
  // and 1500 ms.
  const pause = `Пауза между письмами: ${result.email_delay_ms}ms + jitter ${result.email_jitter_ms}ms.`;
  return `Результат партии: ${counts.join(', ')}. ${pause}`;
}
