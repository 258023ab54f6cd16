/*
 * Renders the bar above the workbook: a tab for each sheet in actions.tabs, then the buttons that
 * suit the chosen sheet, a row count and the switch that folds the table. It holds no state of its
 * own: the workbook and the folding come from the store, the handlers and the STOP form's text
 * from actions, and tab loading from hydration. A pressed tab goes to hydration, and the sheet
 * prop then decides which tab is marked as pressed and which set of buttons SheetActions picks.
 * Buttons that work on the rows also wait while the save state is 'saving'.
 */
import { Button, NativeSelect, TextInput } from '@mantine/core';
import { useMemo } from 'react';
import { isUlSheet, STOP_MATCH_MODE_LABELS } from '@/lib/returns/columns';
import { countItogStopRows } from '@/lib/returns/editStopWords';
import { sheetDataRowCount } from '@/lib/returns/summaryRows';
import type { ReturnsSheet } from '@/lib/returns/types';
import { collectItogUlNumbers, ulNumberOfId } from '@/lib/returns/ulNumbers';
import styles from './returns.module.css';
import { useSaveState } from './saveQueue';
import { collectTranslationItems } from './translation';
import type { ReturnsHydration } from './useReturnsSheetHydration';
import type { ReturnsStore } from './useReturnsStore';
import type { ReturnsWorkbookActions } from './useReturnsWorkbookActions';

interface ReturnsWorkbookToolbarProps {
  store: ReturnsStore;
  actions: ReturnsWorkbookActions;
  hydration: ReturnsHydration;
  sheet: ReturnsSheet;
}

/**
 * Keyed by sheet id. An id that is not listed gives undefined, so its tab has no data-tone
 * attribute at all.
 */
const TONES: Record<string, string> = {
  itog: 'danger',
  kgd: 'warning',
  plomby: 'warning',
  stop: 'warning',
  fix: 'purple',
};

/** The sheets as tabs, and what can be done with the chosen one. */
export function ReturnsWorkbookToolbar({ store, actions, hydration, sheet }: ReturnsWorkbookToolbarProps) {
  const { workbook, isCollapsed, setCollapsed } = store;
  // Collected again only when the store holds another workbook object. Without a workbook the set
  // is empty and no tab gets the tick.
  const inItog = useMemo(() => (workbook ? collectItogUlNumbers(workbook) : new Set<string>()), [workbook]);
  return (
    <div className={styles.toolbar}>
      <div className={styles.tabs} role="toolbar" aria-label="Листы">
        {actions.tabs.map(({ id, name }) => {
          // Being in the set outranks TONES: such a tab turns to 'success' and gets the tick after
          // its name.
          const isIn = inItog.has(ulNumberOfId(id));
          return (
            <button
              key={id}
              type="button"
              className={styles.tab}
              data-tone={isIn ? 'success' : TONES[id]}
              aria-pressed={id === sheet.id}
              onClick={() => void hydration.handleTabSelect(id)}
            >
              {name}
              {isIn && ' ✓'}
            </button>
          );
        })}
      </div>
      <div className={styles.actions}>
        <Button variant="default" disabled={actions.exporting} onClick={() => void actions.handleExport()}>
          {actions.exporting ? 'Экспорт…' : 'Скачать Excel'}
        </Button>
        <SheetActions store={store} actions={actions} sheet={sheet} />
        <span role="status">
          {hydration.loadingUlTab === sheet.id ? 'Загрузка листа…' : `${sheetDataRowCount(sheet)} строк`}
        </span>
        <Button variant="subtle" onClick={() => setCollapsed(!isCollapsed)}>
          {isCollapsed ? 'Показать таблицу' : 'Свернуть'}
        </Button>
      </div>
    </div>
  );
}

type SheetActionsProps = Omit<ReturnsWorkbookToolbarProps, 'hydration'>;

/**
 * The three fixed ids are checked first, then isUlSheet. A sheet that matches none of them has no
 * buttons of its own and shows only the common ones.
 */
function SheetActions(props: SheetActionsProps) {
  const { store, actions, sheet } = props;
  // True only for the state 'saving'; any other save state leaves the buttons usable.
  const saving = useSaveState(store.auth, store.session?.jobId) === 'saving';
  if (sheet.id === 'itog') return <ItogActions {...props} saving={saving} />;
  if (sheet.id === 'stop') return <StopWordForm {...props} saving={saving} />;
  if (sheet.id === 'kgd') {
    return (
      <>
        <Button
          variant="default"
          disabled={saving}
          data-one-press
          onClick={() => void actions.handleRemoveKgdDuplicates()}
        >
          Удалить дубли
        </Button>
        <Button
          variant="default"
          disabled={saving}
          data-one-press
          onClick={() => void actions.handleRecalcItogFromKgd()}
        >
          Пересчитать итог
        </Button>
      </>
    );
  }
  if (!isUlSheet(sheet)) return null;
  return (
    <Button variant="default" disabled={saving} data-one-press onClick={actions.handleDeleteUlSheet}>
      Удалить УЛ
    </Button>
  );
}

/**
 * Gets both of its counts from the data and not from the handlers, so that a button can show how
 * much it would do and stay disabled when there is nothing to do.
 */
function ItogActions({ store, actions, sheet, saving }: SheetActionsProps & { saving: boolean }) {
  const { workbook, isBusy } = store;
  // Null means that no translation is running. While one runs, both translating and removing STOP
  // rows are locked, and the label counts along, such as "Перевод 3/10…".
  const { translateProgress: progress } = actions;
  const stopCount = useMemo(() => (workbook ? countItogStopRows(workbook) : 0), [workbook]);
  // Depends on the rows alone, so a change elsewhere in the workbook does not count again. Three
  // items give "Перевести (3)"; none gives the bare word and a disabled button.
  const toTranslate = useMemo(() => collectTranslationItems(sheet.rows).length, [sheet.rows]);
  // Preparing is offered only once a 'fix' sheet exists, so creating it comes first.
  const hasFix = workbook?.sheets.some(({ id }) => id === 'fix');
  return (
    <>
      <Button variant="default" data-one-press onClick={actions.handleCreateFix}>
        Создать FIX
      </Button>
      {hasFix && (
        <Button disabled={saving || isBusy} data-one-press onClick={() => void actions.handlePrepareTd()}>
          Подготовить ТД
        </Button>
      )}
      <Button
        variant="default"
        disabled={saving || progress !== null || toTranslate === 0}
        data-one-press
        onClick={() => void actions.handleTranslateItog()}
      >
        {progress
          ? `Перевод ${progress.done}/${progress.total}…`
          : toTranslate > 0
            ? `Перевести (${toTranslate})`
            : 'Перевести'}
      </Button>
      <Button
        variant="default"
        disabled={saving || progress !== null || isBusy || stopCount === 0}
        data-one-press
        onClick={actions.handleRemoveItogStopRows}
      >
        {stopCount > 0 ? `Удалить STOP (${stopCount})` : 'Удалить STOP строки'}
      </Button>
    </>
  );
}

const MATCH_MODES = (['exact', 'partial'] as const).map((value) => ({ value, label: STOP_MATCH_MODE_LABELS[value] }));

/**
 * The text and the match mode live in actions, so this form only displays them and passes changes
 * on.
 */
function StopWordForm({ actions, saving }: SheetActionsProps & { saving: boolean }) {
  return (
    <form
      className={styles.stopForm}
      onSubmit={(event) => {
        // Without this the browser would submit the form itself and load the page anew.
        event.preventDefault();
        void actions.handleAddStopWord();
      }}
    >
      <TextInput
        aria-label="Наименование"
        placeholder="Наименование…"
        value={actions.newStopWord}
        onChange={(event) => actions.setNewStopWord(event.currentTarget.value)}
        onKeyDown={(event) => {
          if (event.key !== 'Enter') return;
          // The form alone would not tell what is wrong with an empty text.
          event.preventDefault();
          // With the default prevented the browser does not submit the form as well, so one press
          // of Enter makes one call.
          void actions.handleAddStopWord();
        }}
      />
      <NativeSelect
        aria-label="Совпадение"
        data={MATCH_MODES}
        value={actions.newStopMatchMode}
        onChange={(event) => actions.setNewStopMatchMode(event.currentTarget.value === 'partial' ? 'partial' : 'exact')}
      />
      <Button type="submit" variant="default" disabled={saving || !actions.newStopWord.trim()}>
        Добавить STOP
      </Button>
    </form>
  );
}
