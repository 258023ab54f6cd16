/*
 * Sets up the shared transit analysis screen for mainline cargo: it supplies the wording, the
 * loader, the measure and the table of single journeys. The only state of its own is the date by
 * which the period picks cargo. That choice goes into the request, the wording and the filter
 * together, so they cannot disagree. The screen calls the loader with a range and hands rows of
 * one transport type to the drilldown.
 */
import { useMemo, useState } from 'react';
import type { Perevozka } from '@/lib/cargo/perevozka';
import type { TransportType } from '@/lib/cargo/transport';
import { DATE_FILTER_STORAGE_KEY } from '@/lib/dates/dateFilterState';
import { useDateFilterState } from '@/lib/filters/dateFilter';
import { fetchAdminPerevozki } from '@/lib/lists/cargoLists';
import { isLongTransit } from '@/lib/transit/transitStats';
import { ChoiceFilter } from '@/ui/filters/ChoiceFilter';
import { DrilldownTable } from '@/ui/transit/DrilldownTable';
import { TransitAnalysisScreen, type TransitWords } from '@/ui/transit/TransitAnalysisScreen';
import { buildMainlineDrilldown, isCargoOnRoute, MAINLINE_MEASURE } from './mainlineTransit';

type DateBasis = 'vr' | 'prih';

/**
 * These complete a phrase that begins with «по», hence the case they stand in.
 */
const BASIS_WORDS: Record<DateBasis, string> = { vr: 'дате выдачи', prih: 'дате приёмки' };
/**
 * The basis is left out because it follows the user's choice; it is added on each render.
 */
const WORDS: Omit<TransitWords, 'basis'> = {
  explanation: (
    <>
      Скорость магистрали: календарные дни от приёмки (<code>DatePrih</code>) до выдачи (<code>DateVr</code>). Период
      отбирает перевозки по дате выдачи или приёмки в выбранном диапазоне, но срок считается за весь путь — поэтому
      максимум может быть больше длины периода (груз принят давно, выдан в выбранном интервале). Нажмите строку типа —
      список перевозок.
    </>
  ),
  completed: 'Завершённых перевозок',
  skipped: 'без полной пары дат',
  loading: 'Загрузка перевозок…',
  count: 'Грузов',
  openHint: 'Показать перевозки',
  closeHint: 'Свернуть список перевозок',
  empty:
    'За выбранный период нет перевозок с датой приёмки и выдачи. Попробуйте другой месяц или фильтр по дате приёмки.',
  cumulativeTitle: 'Доставлено за срок',
  cumulativeExplanation:
    'Накопительный процент грузов, выданных за N дней и быстрее. Показаны только сроки с ненулевой долей.',
  cumulativeLegend: [
    '≤4 д — 80% означает: 80% грузов выданы за 4 дня или быстрее',
    'Справа — количество грузов в этой доле',
  ],
};
const JOURNEY_TITLES = { who: 'Заказчик', start: 'Приход', end: 'Выдача' };
/**
 * Shown only on journeys that isLongTransit finds long for their transport type.
 */
const LONG_HINT = 'Длинный срок: приёмка значительно раньше выдачи в выбранном периоде';

/** How long cargo takes from acceptance to hand-over. */
export function AdminMagistralAnalysisSection({ adminToken }: { adminToken: string }) {
  // The console has no shared period of its own; this one is the portal's, as stored.
  const period = useDateFilterState(DATE_FILTER_STORAGE_KEY);
  // Cargo accepted on 20 April and handed over on 4 May belongs to May by "vr", but to April by
  // "prih". The choice is among the load dependencies, so changing it loads anew. "vr" is also
  // what the reset and the filter's empty choice return to, so the three must stay alike.
  const [dateField, setDateField] = useState<DateBasis>('vr');
  return (
    <TransitAnalysisScreen
      words={{ ...WORDS, basis: BASIS_WORDS[dateField] }}
      period={period}
      load={adminToken ? (range) => fetchAdminPerevozki(adminToken, range, { dateField }) : null}
      loadDeps={[adminToken, dateField]}
      byDeparture={dateField === 'prih'}
      measure={MAINLINE_MEASURE}
      isOnRoute={isCargoOnRoute}
      Drilldown={Drilldown}
      onReset={() => setDateField('vr')}
      filters={(menu) => (
        <ChoiceFilter
          {...menu('basis')}
          label="Период по"
          asSentence
          value={BASIS_WORDS[dateField]}
          allLabel="Период по дате выдачи"
          options={[{ value: 'prih', label: 'Период по дате приёмки' }]}
          selected={dateField}
          none="vr"
          onChange={setDateField}
        />
      )}
    />
  );
}

/**
 * Declared outside the section so that it remains the same component on each render; one created
 * inside would be mounted afresh every time.
 */
function Drilldown({ rows, type }: { rows: readonly Perevozka[]; type: TransportType }) {
  // Rebuilt only when the rows or the type change. A long journey is copied with its hint added,
  // and the others pass through as they are.
  const journeys = useMemo(
    () =>
      buildMainlineDrilldown(rows, type).map((journey) =>
        isLongTransit(journey.days, type) ? { ...journey, daysHint: LONG_HINT } : journey,
      ),
    [rows, type],
  );
  return <DrilldownTable type={type} unit="перев." titles={JOURNEY_TITLES} journeys={journeys} />;
}
