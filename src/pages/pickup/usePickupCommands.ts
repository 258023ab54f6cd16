import { useCallback, useEffect, useRef, useState } from 'react';
import { randomUuid } from '@/lib/browser/randomId';
import type { CityKey } from '@/lib/calculator/transportModes';
import { failureText } from '@/lib/http/errorTexts';
import type { PickupSnapshot } from '@/lib/pickup/records';
import { chainAfterQueuedArrive, flushOutbox, type PickupOutboxItem } from './outbox/outbox';
import type { PickupOutbox } from './outbox/usePickupOutbox';
import { isUndelivered, type PickupCall } from './pickupClient';
import type { PickupAct } from './pickupContext';

interface CommandOptions {
  call: PickupCall;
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
    if (running.current) return false;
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
        const { serviceBrowse, snapshot, city, date, outbox, showError, showNotice } = latest.current;
        const body = { ...command, requestId: randomUuid(), ...(serviceBrowse && { serviceBrowse }) };
        const job = snapshot.jobs.find(({ id }) => id === command.id);
        const keep = async (kept: PickupOutboxItem['body'], notice: string) => {
          const context = { address: job?.data.address ?? '', date, city };
          await outbox.save([...outbox.items, { id: kept.requestId, body: kept, title, context }]);
          showNotice(notice);
        };
        try {
          const chained = queueable ? chainAfterQueuedArrive(body, job, outbox.items) : null;
          if (chained) {
            await keep({ ...chained, requestId: body.requestId }, CHAINED);
            return true;
          }
          try {
            await latest.current.call(body);
          } catch (failure) {
            if (!queueable || !isUndelivered(failure)) throw failure;
            await keep(body, KEPT);
            return true;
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
      const { call, showError, showNotice } = latest.current;
      try {
        const left = await flushOutbox(outbox.items, { send: call, save: outbox.save, goesOn });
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

  return { act, busy, sync };
}
