/*
 * Shows how long sendings take, by type of transport, and lets a type be opened to its single
 * sendings. The page supplies wording, loading and the rules for measuring and routing, while
 * TransitAnalysisScreen runs the load, the filters and the statistics. The screen hands the
 * filters and the finished analysis back through inPage, which places them under the page's
 * heading. Both the counts and the opened list rest on the same functions in sendingsTransit, so
 * they agree.
 */
import { useMemo } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import type { TransportType } from '@/lib/cargo/transport';
import { useDateFilter } from '@/lib/filters/dateFilter';
import { fetchSendingsList } from '@/lib/lists/documentLists';
import { hasCredentials } from '@/lib/lists/listRequest';
import type { WireRecord } from '@/lib/wire/record';
import { FilterBar } from '@/ui/filters/FilterBar';
import { PageBody, PageHead } from '@/ui/PageHead';
import { DrilldownTable } from '@/ui/transit/DrilldownTable';
import { TransitAnalysisScreen, type TransitWords } from '@/ui/transit/TransitAnalysisScreen';
import { buildSendingsDrilldown, isSendingOnRoute, SENDINGS_MEASURE } from './sendingsTransit';

interface QuarnSendingsAnalysisPageProps {
  auth: AuthRecord;
  /** The sendings of all customers. */
  useServiceRequest: boolean;
  onBack: () => void;
}

const WORDS: TransitWords = {
  explanation: (
    <>
      Скорость отправок: часы в пути от отгрузки (<code>send_start_at</code>) до готовности груза (
      <code>first_ready_at</code>). Период отбирает отправки по дате рейса в выбранном диапазоне. В расчёт входят только
      завершённые отправки с метрикой готовности. Нажмите строку типа — список отправок.
    </>
  ),
  basis: 'дате отправки',
  completed: 'Завершённых отправок',
  skipped: 'без метрики готовности',
  loading: 'Загрузка отправок…',
  count: 'Отправок',
  openHint: 'Показать отправки',
  closeHint: 'Свернуть список отправок',
  empty:
    'За выбранный период нет завершённых отправок с метрикой транзита. Попробуйте другой период или дождитесь пересчёта метрик отправок.',
  cumulativeTitle: 'Завершено за срок',
  cumulativeExplanation:
    'Накопительный процент отправок, завершённых за N дней и быстрее. Показаны только сроки с ненулевой долей.',
  cumulativeLegend: [
    '≤4 д — 80% означает: 80% отправок завершены за 4 дня или быстрее',
    'Справа — количество отправок в этой доле',
  ],
};

/**
 * Column titles of the opened list: for a sending, "who" is the vehicle rather than a customer.
 */
const JOURNEY_TITLES = { who: 'ТС', start: 'Отправка', end: 'Готовность' };

/** How long sendings are on their way until their cargo is ready. */
export function QuarnSendingsAnalysisPage({ auth, useServiceRequest, onBack }: QuarnSendingsAnalysisPageProps) {
  // No storage key is given, so this page uses the default date filter state, unlike the timeline
  // page, which keeps its own.
  const period = useDateFilter();
  // Staff name no company; a customer's request is bound to the inn of the account.
  const activeInn = useServiceRequest ? undefined : auth.inn;
  // Without credentials load is null and nothing is requested. The load function is new on every
  // render, so loadDeps must name whatever it closes over: login, company, mode and password. The
  // range is missing there because the screen passes it in as an argument.
  return (
    <TransitAnalysisScreen
      words={WORDS}
      period={period}
      load={
        hasCredentials(auth) ? (range) => fetchSendingsList({ auth, ...range, activeInn, useServiceRequest }) : null
      }
      loadDeps={[`${auth.login} ${activeInn ?? ''} ${useServiceRequest}`, auth.password]}
      byDeparture
      measure={SENDINGS_MEASURE}
      isOnRoute={isSendingOnRoute}
      Drilldown={Drilldown}
      inPage={(filters, analysis) => (
        <>
          <PageHead title="Анализ отправок" onBack={onBack}>
            <FilterBar>{filters}</FilterBar>
          </PageHead>
          <PageBody>{analysis}</PageBody>
        </>
      )}
    />
  );
}

/**
 * Kept outside the page component: a component created during rendering would have a new identity
 * each time, and React would remount the open list.
 */
function Drilldown({ rows, type }: { rows: readonly WireRecord[]; type: TransportType }) {
  // Rebuilding means measuring and sorting every sending, so it is done only when the rows or the
  // type change.
  const journeys = useMemo(() => buildSendingsDrilldown(rows, type), [rows, type]);
  return <DrilldownTable type={type} unit="отпр." titles={JOURNEY_TITLES} journeys={journeys} />;
}
