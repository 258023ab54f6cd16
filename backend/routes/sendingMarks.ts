/*
 * Keeps customs marks, chosen ferries and queued plan dates in memory for as long as the routes
 * live. Marks and ferries are stored by row key and handed out as whole maps. A plan date becomes
 * a task whose state is not stored but worked out from its age whenever it is shown. A status
 * request that finds a task done also writes its date into the sample's shipments, so until
 * someone asks, the shipments keep their old date.
 */
import { Hono } from 'hono';
import { canonicalCargoNumber } from '@/lib/cargo/cargoNumber';
import { asText, textsOf } from '@/lib/wire/record';
import { DAY, requirePermission, signedIn, signedInByHeaders } from '../access';
import { ApiError, readBody } from '../request';
import type { Sample } from '../sample/sample';

interface PlanDateTask {
  cargo_number: string;
  target_date: string;
  updated_at: string;
  last_error: string;
  /** When it was queued; its state follows from that. */
  queuedAt: number;
  /** What becomes of it in the end. */
  ending: 'done' | 'error' | 'uncertain';
}

/**
 * A task is pending for the first 15 seconds, sending until 30 and verifying until 45; from then
 * on it shows its ending.
 */
const STEP_MS = 15_000;
const STEPS = ['pending', 'sending', 'verifying'];

/** What the portal keeps beside the sendings: customs marks, ferries, and the dates on their way into the accounting system. */
export default function sendingMarkRoutes(sample: Sample): Hono {
  const routes = new Hono();
  const eor: Record<string, string[]> = {};
  const ferries: Record<string, object> = {};
  // Keyed by the canonical cargo number, so different spellings of one number lead to the same
  // task.
  const tasks = new Map<string, PlanDateTask>();

  routes.get('/sendings-eor', (c) => {
    signedInByHeaders(sample, c);
    return c.json({ map: eor });
  });

  routes.post('/sendings-eor', async (c) => {
    const body = await readBody(c);
    requirePermission(signedIn(sample, body), 'eor', 'cms_access');
    // The sent list replaces the earlier one for this row; nothing is merged.
    eor[asText(body.rowKey)] = textsOf(body.statuses);
    return c.json({ ok: true });
  });

  routes.get('/ferries-list', (c) =>
    c.json({ ferries: sample.ferries.newestFirst().map(({ id, name, mmsi }) => ({ id, name, mmsi })) }),
  );

  routes.get('/sendings-ferry', (c) => {
    signedInByHeaders(sample, c);
    return c.json({ map: ferries });
  });

  routes.post('/sendings-ferry', async (c) => {
    const { rowKey, ferryId, eta, ...credentials } = await readBody(c);
    if (signedIn(sample, credentials).kind !== 'user') throw new ApiError(401, 'Неверный логин или пароль');
    const ferry = sample.ferries.find(ferryId);
    // A ferry that is not found removes the mark, which is also how a choice is taken back.
    if (ferry) ferries[asText(rowKey)] = { ferry_id: ferry.id, ferry_name: ferry.name, eta };
    else delete ferries[asText(rowKey)];
    return c.json({ ok: true });
  });

  const queue = (number: string, date: string, ending: PlanDateTask['ending']) => {
    const now = sample.clock();
    const task = {
      cargo_number: canonicalCargoNumber(number),
      target_date: date,
      updated_at: now.toISOString(),
      last_error: '',
      queuedAt: now.getTime(),
      ending,
    };
    // Queueing a number again replaces its task, so the steps start over with the new date and
    // ending.
    tasks.set(task.cargo_number, task);
    return shown(task, now);
  };

  /** Whoever sees that a date is written finds it in the lists that load after that. */
  const writeDates = (answer: readonly ReturnType<typeof shown>[]) => {
    const days = new Map(
      answer.filter(({ state }) => state === 'done').map((task) => [task.cargo_number, task.target_date]),
    );
    if (days.size === 0) return;
    for (const shipment of sample.shipments) {
      const day = days.get(canonicalCargoNumber(shipment.number));
      // A date with a time but no zone is read as local time, so this is local midnight; the bare
      // date would mean midnight in UTC.
      if (day) shipment.plannedArrival = new Date(`${day}T00:00`);
    }
  };

  routes.post('/sendings-plan-date', async (c) => {
    const account = signedInByHeaders(sample, c);
    const { action, date, cargoNumber, cargoNumbers } = await readBody(c);
    const numbers = textsOf(cargoNumbers);
    if (action === 'status') {
      const now = sample.clock();
      // Numbers that were never queued are left out, so the answer can be shorter than the
      // question.
      const known = numbers.flatMap((number) => tasks.get(canonicalCargoNumber(number)) ?? []);
      const answer = known.map((task) => shown(task, now));
      writeDates(answer);
      return c.json({ tasks: answer });
    }
    // Asking for the state needs no more than a sign-in; queueing a date needs the permission
    // checked here.
    requirePermission(account, 'eor', 'supervisor', 'cms_access');
    if (!DAY.test(asText(date))) throw new ApiError(400, 'Укажите дату');
    if (action === 'resume') return c.json({ task: queue(asText(cargoNumber), asText(date), 'done') });
    // The second shipment is refused, and of the third nobody knows.
    const endings: PlanDateTask['ending'][] = ['done', 'error', 'uncertain'];
    // From the fourth shipment on the list of endings has run out, and each ends as done.
    const queued = numbers.map((number, index) => queue(number, asText(date), endings[index] ?? 'done'));
    return c.json({ queued: queued.length, tasks: queued });
  });

  return routes;
}

/**
 * Takes the queue time and the ending out of the answer, so the page learns the outcome only when
 * it is due. After 20 seconds the step is 1, sending; after 50 it is 3, past the list, and the
 * ending applies.
 */
function shown({ queuedAt, ending, ...task }: PlanDateTask, now: Date) {
  const step = Math.floor((now.getTime() - queuedAt) / STEP_MS);
  const state = STEPS[step] ?? ending;
  const last_error = state === 'error' ? 'Перевозка закрыта для изменений' : '';
  return { ...task, state, last_error };
}
