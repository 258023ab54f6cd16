import { useCallback, useEffect, useRef, useState } from 'react';
import { randomUuid } from '@/lib/browser/randomId';
import type { CityKey } from '@/lib/calculator/transportModes';
import { holdPageDuring } from '@/lib/forms/unsavedWork';
import { failureText } from '@/lib/http/errorTexts';
import type { PickupSnapshot } from '@/lib/pickup/records';
import { rowsOf, type WireRecord } from '@/lib/wire/record';
import { readSnapshot } from './daySnapshot';
import { acceptMark } from './outbox/acceptedMarks';
import { chainAfterQueuedArrive, flushOutbox, type PickupOutboxItem } from './outbox/outbox';
import type { PickupOutbox } from './outbox/usePickupOutbox';
import { isUndelivered, type PickupCall } from './pickupClient';
import type { PickupAct } from './pickupContext';

interface CommandOptions {
  call: PickupCall;
  login: string;
  hasAccess: boolean;
  serviceBrowse: boolean;
  snapshot: PickupSnapshot;
  city: CityKey;
  date: string;
  outbox: PickupOutbox;
  refresh: () => Promise<void>;
  showError: (message: string | null) => void;
  showNotice: (message: string) => void;
}

const CHAINED = 'Отметка сохранена на устройстве. Она будет отправлена после подтверждения прибытия.';
const KEPT = 'Отметка сохранена на устройстве и ожидает отправки. Не выходите из аккаунта до синхронизации.';

/** The one road of every change: one at a time, until the day that it made is on the screen. */
export function usePickupCommands(options: CommandOptions) {
  const { call, hasAccess } = options;
  const latest = useRef(options);
  latest.current = options;
  // State alone would let a quick second tap through.
  const running = useRef(false);
  const [busy, setBusy] = useState(false);

  const alone = useCallback(async <T>(job: () => Promise<T>): Promise<T | false> => {
    // A mark may still be on its way from the page as it was open before.
    if (running.current || latest.current.outbox.sending) return false;
    running.current = true;
    setBusy(true);
    latest.current.showError(null);
    latest.current.showNotice('');
    try {
      return await job();
    } finally {
      running.current = false;
      setBusy(false);
    }
  }, []);

  const act: PickupAct = useCallback(
    async (command, title, queueable = false) => {
      if (queueable && !latest.current.outbox.ready) return false;
      return alone(async () => {
        // The mark belongs to the day and account that it was made in, also when another one is on the screen by then.
        const { call, login, serviceBrowse, snapshot, city, date, outbox, showError, showNotice } = latest.current;
        const { requestId = randomUuid() } = command;
        const body = { ...command, requestId, ...(serviceBrowse && { serviceBrowse }) };
        const job = snapshot.jobs.find(({ id }) => id === command.id);
        const context = { address: job?.data.address ?? '', date, city };
        const mark: PickupOutboxItem = { id: body.requestId, body, title, context };
        const keep = async (kept: PickupOutboxItem, notice: string) => {
          await outbox.save([...outbox.items, kept]);
          showNotice(notice);
        };
        try {
          const chained = queueable ? chainAfterQueuedArrive(body, job, outbox.items) : null;
          if (chained) {
            await keep({ ...mark, body: { ...chained, requestId: mark.id } }, CHAINED);
            return true;
          }
          try {
            if (queueable) await sendMark(mark, { call, login, outbox });
            else await call(body);
          } catch (failure) {
            if (!queueable || !isUndelivered(failure)) throw failure;
            await keep(mark, KEPT);
            return true;
          } finally {
            if (queueable) outbox.showSending(null);
          }
          showNotice(title);
          await latest.current.refresh();
          return true;
        } catch (failure) {
          showError(failureText(failure));
          return false;
        }
      });
    },
    [alone],
  );

  /** Turns with the account, its access and the end of the page: a flush that outlives them stops. */
  const generation = useRef(0);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another client or access begins another generation
  useEffect(
    () => () => {
      generation.current += 1;
    },
    [call, hasAccess],
  );

  const sync = useCallback(async () => {
    const { outbox, hasAccess } = latest.current;
    if (!hasAccess || !outbox.ready) return;
    await alone(async () => {
      const mine = generation.current;
      const goesOn = () => generation.current === mine;
      const { call, login, showError, showNotice } = latest.current;
      try {
        const left = await flushOutbox(outbox.items, {
          send: (item) => sendMark(item, { call, login, outbox }),
          isKnown: async (item) => {
            const known = await isKnown(item, call);
            if (known) acceptMark(login, item);
            return known;
          },
          save: outbox.save,
          goesOn,
        }).finally(() => outbox.showSending(null));
        if (!goesOn()) return;
        const rest = `Требуют проверки: ${left.length}. Независимые отметки отправлены.`;
        showNotice(left.length > 0 ? rest : 'Все отметки отправлены');
        await latest.current.refresh();
      } catch (failure) {
        if (!goesOn()) return;
        showError(`${failureText(failure)} Отметки сохранены. При конфликте сначала обновите данные.`);
      }
    });
  }, [alone]);

  return { act, busy: busy || options.outbox.sending !== null, sync };
}

async function sendMark(
  mark: PickupOutboxItem,
  { call, login, outbox }: Pick<CommandOptions, 'call' | 'login' | 'outbox'>,
) {
  outbox.showSending(mark);
  await holdPageDuring(() => call(mark.body));
  acceptMark(login, mark);
}

/** The state that tells of each mark. Of a pickup or a problem it tells too little: those the driver has to compare. */
const STATES_AFTER = new Map([
  ['arrive', 'arrived'],
  ['start', 'started'],
  ['deposit', 'completed'],
]);

async function isKnown({ body, context }: PickupOutboxItem, call: PickupCall): Promise<boolean> {
  const state = STATES_AFTER.get(body.action);
  if (!context || !state) return false;
  const { city, date } = context;
  const browse = body.serviceBrowse === true && { serviceBrowse: true };
  const { jobs, routes } = readSnapshot(await call({ action: 'snapshot', city, date, ...browse }));
  const records = body.action === 'arrive' ? jobs : routes;
  const hasOrder = ({ id, number }: WireRecord) =>
    jobs.some((job) => job.id === id && job.data.zayavkaNumber === number);
  return (
    records.some(({ id, status }) => id === body.id && status === state) &&
    // A hand-over names orders; in another window they may have been others.
    rowsOf(body.zayavka_numbers).every(hasOrder)
  );
}
