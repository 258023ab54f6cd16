/*
 * Controls the filling of the document cache in steps and shows how far it has come. The selects
 * and buttons at the top call setters and actions from the props. The status that comes back is
 * spread over the tiles and the table of months. The card itself keeps no state, so whatever is
 * shown follows from the latest props.
 */
import { Button } from '@mantine/core';
import { FormError } from '@/ui/forms/FormError';
import { Spinner } from '@/ui/Spinner';
import { BusyButton } from '../../controls/BusyButton';
import { ConsoleCard } from '../../controls/ConsoleCard';
import { BackfillMonths } from './BackfillMonths';
import { CACHE_TABLES, type DocumentCacheBackfillStatus } from './cacheBackfill';
import { Fact, FactTile } from './FactTile';
import { FigureChoice } from './FigureChoice';
import styles from './integrations.module.css';
import type { CacheBackfill } from './useCacheBackfill';

/**
 * In this list and the two below, the number is the value compared with the current choice and the
 * text is what the select shows. The current value should be among the numbers, or the select has
 * no option to match it.
 */
const HISTORY = [
  [180, '180 дней'],
  [365, '365 дней'],
  [730, '730 дней (с 01.01.2025)'],
] as const;
const STEPS = [
  [30, '30 дней'],
  [60, '60 дней'],
  [90, '90 дней'],
] as const;
const STEPS_AT_ONCE = [
  [1, '1'],
  [3, '3'],
  [5, '5'],
  [13, '13 (весь год)'],
] as const;

/**
 * The sentences are joined by spaces into one paragraph, so line breaks here do not reach the
 * page.
 */
const NOTE = [
  'Восстановление истории с 01.01.2025: последовательные запросы в 1С шагом 30 дней (перевозки, отправки, счета, УПД) с merge в cache_*.',
  'После деплоя нажмите «Сброс + шаг» — backfill начнётся с 01.01.2025.',
  'Один клик «Следующий шаг» — один тип данных (4 клика = 30 дней).',
  'Крон recent — последние 30 дней каждые 5 мин; крон deep — последние 90 дней 4×/сутки (01:00, 07:00, 13:00, 19:00 UTC).',
].join(' ');

export function DocumentCacheBackfillCard(props: CacheBackfill) {
  // A status already loaded stays on the page while another is being fetched or after an error.
  // The spinner is for the first load, when there is nothing to show yet.
  const { backfill, backfillLoading, backfillError } = props;
  return (
    <ConsoleCard
      title="Кэш перевозок и документов (1С → PostgreSQL)"
      note={NOTE}
      actions={<BackfillControls {...props} />}
    >
      <FormError>{backfillError}</FormError>
      {backfill && (
        <>
          <BackfillTiles {...backfill} />
          <BackfillMonths {...backfill} />
        </>
      )}
      {!backfill && backfillLoading && <Spinner height="small" label="Загрузка…" />}
    </ConsoleCard>
  );
}

function BackfillControls(props: CacheBackfill) {
  // The two flags act differently. A run disables the refresh and both resets, whereas loading the
  // status leaves the resets and the next step available. A status answer can therefore arrive
  // after a step begun later, and the code behind these props has to cope with that order.
  const { historyDays, stepDays, maxSteps, backfillLoading, backfillRunning, loadBackfillStatus, runBackfill } = props;
  return (
    <>
      <div className={styles.row}>
        <FigureChoice caption="Глубина:" choices={HISTORY} value={historyDays} onChange={props.setHistoryDays} />
        <FigureChoice caption="Шаг:" choices={STEPS} value={stepDays} onChange={props.setStepDays} />
        <FigureChoice caption="Шагов за клик:" choices={STEPS_AT_ONCE} value={maxSteps} onChange={props.setMaxSteps} />
      </div>
      <div className={styles.row}>
        <BusyButton
          className={styles.steady}
          variant="default"
          busy={backfillLoading}
          busyText="…"
          disabled={backfillRunning}
          onClick={() => void loadBackfillStatus()}
        >
          Обновить статус
        </BusyButton>
        <Button
          className={styles.apart}
          variant="subtle"
          color="red"
          disabled={backfillRunning}
          data-one-press
          onClick={() => void runBackfill('reset')}
        >
          Сбросить прогресс
        </Button>
        <BusyButton
          className={styles.steady}
          busy={backfillRunning}
          busyText="Загрузка…"
          onClick={() => void runBackfill('step')}
        >
          Следующий шаг
        </BusyButton>
        <Button
          variant="default"
          disabled={backfillRunning}
          data-one-press
          onClick={() => void runBackfill('reset_and_run')}
        >
          Сброс + шаг
        </Button>
      </div>
    </>
  );
}

function BackfillTiles({ state, cacheEarliestDate, coverage }: DocumentCacheBackfillStatus) {
  // The dates are compared as strings, which gives the right order as long as both are written
  // year first with equal padding: '2025-05-01' > '2025-01-01' is true and raises the warning.
  // Equal dates raise none. The check for '' is needed because any filled date is greater than an
  // empty string.
  const beginsLate = cacheEarliestDate !== '' && state.rangeStart > cacheEarliestDate;
  return (
    <div className={styles.tiles}>
      <FactTile title="Backfill">
        <Fact>
          Диапазон: <Day>{state.rangeStart}</Day> — <Day>{state.rangeEnd}</Day>
          {cacheEarliestDate && ' · мин. '}
          <Day>{cacheEarliestDate}</Day>
        </Fact>
        {beginsLate && (
          <Fact tone="warning">
            Backfill начался позже <Day>{cacheEarliestDate}</Day>. «Сброс + шаг» с 730 дней загрузит янв–апр 2025.
          </Fact>
        )}
        <Fact>
          След. шаг с: <Day>{state.nextFrom}</Day>
          {state.nextKindLabel && ` · ${state.nextKindLabel}`}
        </Fact>
        <Fact tone={state.done && 'success'}>{state.done ? 'Завершено' : 'В процессе'}</Fact>
      </FactTile>
      {CACHE_TABLES.map((table) => {
        // The same table name picks the coverage entry and forms the title. An empty table has no
        // dates to show, so each missing end of the range becomes a dash while the count is still
        // printed.
        const { count, minDate, maxDate } = coverage[table];
        return (
          <FactTile key={table} title={`cache_${table}`}>
            <Fact>Записей: {count}</Fact>
            <Fact>
              Даты: <Day>{minDate || '—'}</Day> … <Day>{maxDate || '—'}</Day>
            </Fact>
          </FactTile>
        );
      })}
    </div>
  );
}

/** Its hyphens would let it break. */
function Day({ children }: { children: string }) {
  return <span className={styles.day}>{children}</span>;
}
