/*
 * Has a route checked through 2ГИС and shows either a forecast with a proposed order or the
 * reasons why there is none. The dialog and its parts only draw; useRouteCheck holds the answer,
 * the confirmation and the loading and error states. Each answer is kept with the signature of the
 * route it was requested for, and it becomes outdated when that signature changes or the answer
 * grows too old. The confirmation comes before the calculation, because changing it discards the
 * answer. An outdated answer stays visible but cannot be applied.
 */
import { Button } from '@mantine/core';
import { IconRoute } from '@tabler/icons-react';
import { useEffect, useState } from 'react';
import { useLatest } from '@/lib/async/latest';
import { fixedRu } from '@/lib/format/numbers';
import { failureText } from '@/lib/http/errorTexts';
import { formatCityDateTime, pickupCityTimeZone } from '@/lib/pickup/cityTime';
import { jobWindowText } from '@/lib/pickup/jobRules';
import type { PickupJob, PickupRoute, PickupSnapshot } from '@/lib/pickup/records';
import { isPickupRouteCompleted } from '@/lib/pickup/statuses';
import { FormError } from '@/ui/forms/FormError';
import { DialogHead } from '@/ui/layers/DialogHead';
import { ModalDialog } from '@/ui/layers/ModalDialog';
import { FieldHint, LabeledCheckbox } from '../../editor/fields';
import { type PickupCall, withoutNulls } from '../../pickupClient';
import styles from './RouteCheckDialog.module.css';
import { RouteComparisonMap } from './RouteComparisonMap';
import { RouteVariantPanel } from './RouteVariantPanel';
import { isOutOfDate, type RouteCheckResult, routeCheckSignature, routingServiceWarnings } from './routeCheck';

interface RouteCheckProps {
  route: PickupRoute;
  /** Its stops in their order. */
  jobs: readonly PickupJob[];
  snapshot: PickupSnapshot;
  call: PickupCall;
  busy: boolean;
  stale: boolean;
  /** Gives whether the proposed order was applied. */
  onApply: (result: RouteCheckResult) => Promise<boolean>;
}

/**
 * The dialog is keyed by the route's id, so when another route is selected while it is open, a new
 * dialog starts without the former route's answer or confirmation.
 */
export function RouteCheckButton(props: RouteCheckProps) {
  const { route, busy, stale } = props;
  const [open, setOpen] = useState(false);
  return (
    <>
      <Button
        variant="default"
        leftSection={<IconRoute size={18} />}
        disabled={busy || stale || isPickupRouteCompleted(route.status)}
        onClick={() => setOpen(true)}
      >
        2ГИС
      </Button>
      {open && <RouteCheckDialog key={route.id} {...props} onClose={() => setOpen(false)} />}
    </>
  );
}

/** Asks the routing service whether the route can be driven as planned, and for a better order. */
export function RouteCheckDialog(props: RouteCheckProps & { onClose: () => void }) {
  const { jobs, busy, stale, onClose } = props;
  // Called here and handed down to Forecast, because Forecast goes away whenever the answer is
  // cleared, and the loading state and the confirmation have to outlive that.
  const check = useRouteCheck(props);
  const { result, loading, error, confirmed } = check;
  return (
    <ModalDialog title="Проверка маршрута через 2ГИС" onClose={onClose} className={styles.dialog}>
      <DialogHead title="2ГИС" onClose={onClose} />
      <ul className={styles.stops}>
        {jobs.map((job) => (
          <li key={job.id}>
            <b>{job.data.senderName}</b>
            <p>Окно забора: {jobWindowText(job)}</p>
            <p>Часы отправителя: {job.data.warehouseHours || 'Не указаны'}</p>
          </li>
        ))}
      </ul>
      <fieldset disabled={loading}>
        <LabeledCheckbox
          label="Я сверил окна забора с часами отправителей и перерывами на выбранную дату"
          checked={confirmed}
          onChange={check.confirm}
        />
      </fieldset>
      {!confirmed && (
        <FieldHint>
          Без подтверждения окон оценка будет неполной. При изменении маршрута подтверждение сбрасывается.
        </FieldHint>
      )}
      <div>
        <Button
          variant={result && !check.outdated ? 'default' : 'filled'}
          disabled={loading || busy || stale}
          onClick={() => void check.run()}
        >
          {loading ? 'Запрос к 2ГИС…' : 'Рассчитать через 2ГИС'}
        </Button>
      </div>
      {loading && <p role="status">До минуты на ответ 2ГИС.</p>}
      <FormError>{error}</FormError>
      {result && !result.current && <NoForecast result={result} />}
      {result?.current && <Forecast {...props} result={result} check={check} />}
    </ModalDialog>
  );
}

/**
 * How often the age of an answer is looked at again. The time is kept in state because an idle
 * dialog would otherwise not render, and a forecast would go on looking fresh. It may thus be
 * marked as outdated some 15 seconds after its time has run out.
 */
const CLOCK_MS = 15_000;

function useRouteCheck({ route, jobs, snapshot, call, onApply, onClose }: RouteCheckProps & { onClose: () => void }) {
  // Made anew from the live props on every render. Both the confirmation and the answer are
  // compared with it, so neither needs an effect to reset it when the route changes.
  const signature = routeCheckSignature(route, jobs, snapshot);
  // The signature stored beside the result is the one that decides about its age, not the field of
  // the same name inside the result.
  const [answer, setAnswer] = useState<{ result: RouteCheckResult; signature: string } | null>(null);
  const [loading, setLoading] = useState(false);
  const [error, setError] = useState<string | null>(null);
  // A confirmation is for the route as it was then.
  const [confirmedFor, setConfirmedFor] = useState('');
  const [clock, setClock] = useState(Date.now);
  const begin = useLatest();
  useEffect(() => {
    const timer = window.setInterval(() => setClock(Date.now()), CLOCK_MS);
    return () => window.clearInterval(timer);
  }, []);

  // Holds only while the route is the one that was confirmed: after a change the signatures differ
  // and the box shows as unticked.
  const confirmed = confirmedFor === signature;
  const outdated = answer !== null && isOutOfDate(answer.result, answer.signature, signature, clock);
  const run = async () => {
    // Tells later whether this run is still the latest one. An older run that ends late must not
    // touch the answer, the error or the loading flag, which by then belong to the newer run.
    const isCurrent = begin();
    setLoading(true);
    setError(null);
    // Cleared before the request, so that a failed check leaves its error alone on the screen and
    // not next to an old forecast.
    setAnswer(null);
    try {
      const command = { action: 'check_route', id: route.id, version: route.version, startAddress: '' };
      const result = await call({ ...command, windowsConfirmed: confirmed });
      if (!isCurrent()) return;
      // This is the signature from when the run was started, not from when the answer came. If the
      // route changes during the request, the two differ and the answer is shown as outdated at
      // once.
      setAnswer({ result: withoutNulls(result) as RouteCheckResult, signature });
      setClock(Date.now());
    } catch (failure) {
      if (isCurrent()) setError(failureText(failure, 'Не удалось проверить маршрут'));
    }
    if (isCurrent()) setLoading(false);
  };
  const apply = async () => {
    // An order worked out for an earlier state of the route must not be applied, whatever the
    // button shows.
    if (!answer || outdated) return;
    setError(null);
    // Where the order was not applied, the dialog stays open and asks for a new calculation.
    if (await onApply(answer.result)) onClose();
    else setError('Не удалось применить порядок. Повторите расчёт через 2ГИС.');
  };
  const confirm = (isConfirmed: boolean) => {
    setConfirmedFor(isConfirmed ? signature : '');
    // The answer was calculated with the other value of windowsConfirmed, so it goes both on
    // ticking and on unticking.
    setAnswer(null);
  };
  return { result: answer?.result, outdated, loading, error, confirmed, confirm, run, apply };
}

/** Why there is none: what the service said about the addresses. */
function NoForecast({ result }: { result: RouteCheckResult }) {
  const warnings = routingServiceWarnings(result.warnings);
  const entries = result.dgisDebug ?? [];
  // Other warnings have been filtered out by now, so an answer may well have some and still end
  // here with the plain request to repeat.
  if (warnings.length === 0 && entries.length === 0) return <p>2ГИС не вернул результат. Повторите расчёт.</p>;
  return (
    <>
      <ul>
        {warnings.map((warning) => (
          <li key={warning}>{warning}</li>
        ))}
      </ul>
      {entries.length > 0 && <RoutingServiceDebugView entries={entries} />}
    </>
  );
}

function RoutingServiceDebugView({ entries }: { entries: NonNullable<RouteCheckResult['dgisDebug']> }) {
  return (
    <div className={styles.debug}>
      {entries.map(({ service, httpStatus, responseBody }, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the answers never change their order
        <div key={place}>
          <b>
            {service === 'geocode' ? 'Геокодер' : 'Маршрутизация'} · HTTP {httpStatus}
          </b>
          <pre className="allow-text-select">{JSON.stringify(responseBody, null, 2)}</pre>
        </div>
      ))}
    </div>
  );
}

/**
 * The status is a plain string from the back end. One that is not listed here gets the tone
 * "none", as does any outdated forecast.
 */
const TONES = new Set(['ok', 'warning', 'error']);

interface ForecastProps extends RouteCheckProps {
  result: RouteCheckResult;
  check: ReturnType<typeof useRouteCheck>;
}

function Forecast({ route, jobs, busy, stale, result, check }: ForecastProps) {
  const { current, proposed } = result;
  // Closed again after each calculation, because a new run clears the answer and unmounts this
  // component.
  const [showsMap, setShowsMap] = useState(false);
  const tone = check.outdated || !TONES.has(result.status) ? 'none' : result.status;
  // A missing variant gives undefined, which is not 0, so both orders must be there and free of
  // unreachable legs before they are compared. The difference is current minus proposed: 42.5 km
  // against 38 km gives 4.5, so a positive number is a saving.
  const isReachable = current?.unreachable === 0 && proposed?.unreachable === 0;
  return (
    <>
      <p className={styles.verdict} data-tone={tone}>
        {check.outdated ? 'Расчёт устарел — повторите через 2ГИС' : result.message}
      </p>
      <p>{result.originLabel}</p>
      <p>
        Старт: {formatCityDateTime(result.departure, pickupCityTimeZone(route.city))} ·{' '}
        {result.traffic === 'jam'
          ? 'текущие пробки на старте; далее прогноз на время выезда с каждой точки'
          : 'статистика движения на время выезда с каждой точки'}
      </p>
      <FieldHint>
        Время уточнено с учётом ожидания и погрузки. Это прогноз: дорожная обстановка может измениться. Линии на карте
        рассчитаны на время старта.
      </FieldHint>
      <div className={styles.variants}>
        {current && <RouteVariantPanel title="Текущий порядок" variant={current} jobs={jobs} />}
        {proposed && <RouteVariantPanel title="Предложенный порядок" variant={proposed} jobs={jobs} />}
      </div>
      {current && proposed && isReachable && (
        <p>
          Изменение: {fixedRu(current.km - proposed.km, 1)} км и {Math.round(current.minutes - proposed.minutes)} мин.
        </p>
      )}
      <div>
        <Button variant="default" onClick={() => setShowsMap(!showsMap)}>
          {showsMap ? 'Скрыть карту' : 'Сравнить на карте'}
        </Button>
      </div>
      {showsMap && <RouteComparisonMap result={result} />}
      {result.ids && (
        <div>
          <Button
            disabled={busy || stale || check.loading || check.outdated || Boolean(proposed?.unreachable)}
            data-one-press
            onClick={() => void check.apply()}
          >
            Применить порядок
          </Button>
        </div>
      )}
    </>
  );
}
