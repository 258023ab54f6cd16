import { useState } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import { useAction } from '@/lib/async/useAction';
import { askUser } from '@/lib/browser/ask';
import { failureText } from '@/lib/http/errorTexts';
import { changeFailureText } from '@/lib/http/lostAnswer';
import { editsToSave, mergeEdits, readPresent } from '../../mergeEdits';
import type { CarryOn } from '../../sectionTypes';
import { formatSummaryPeriod } from './labels';
import {
  fetchSummaryRecipients,
  fetchSummaryStatus,
  NO_STORED_CONFIG,
  type SummarySelection,
  saveSummaryCron,
  startMailing,
  stopMailing,
} from './summaryMailingApi';
import { RULE_WORDINGS, type SummaryRules, sameRules, selectSame } from './summaryRules';
import { nextRequest } from './useHeard';
import { useMailingStatus } from './useMailingStatus';

/** How the last action ended. */
export interface MailingMessage {
  text: string;
  failed: boolean;
  /** In which card it was started, and is told. */
  card: 'rules' | 'journal';
}

/** What is typed, and the rules that it began with. */
interface RulesEdit {
  opened: SummaryRules;
  rules: SummaryRules;
}

interface Preview extends SummarySelection {
  rules: SummaryRules;
}

type Say = (text: string, failed?: boolean) => void;

/** The automatic mailing: its rules, whom they select, and what starts and stops it. */
export function useSummaryMailing(auth: AuthRecord, carryOn: CarryOn) {
  const status = useMailingStatus(auth, carryOn);
  const { config, applyStatus, refreshSummaryStatus, loadSummaryLogs, continueSummaryMailing } = status;
  const [edited, setEdited] = useState<RulesEdit | null>(null);
  const [preview, setPreview] = useState<Preview | null>(null);
  const [message, setMessage] = useState<MailingMessage | null>(null);
  const action = useAction();
  // Whatever else is under way, a mailing can be stopped.
  const stopping = useAction();

  const saved = config?.rules ?? null;
  // What is being changed stays as it is, whatever the back end tells meanwhile.
  const { rules, opened } = edited ?? { rules: saved, opened: saved };
  /** The rules on the screen are not those by which letters go out. */
  const hasUnsavedRules = rules !== null && saved !== null && !sameRules(rules, saved);

  /** Runs a step of an action, and tells in its card how it ended. */
  const told =
    (card: MailingMessage['card'], job: (say: Say) => Promise<void>, fallback = 'Ошибка') =>
    async () => {
      const say: Say = (text, failed = false) => setMessage({ text, failed, card });
      setMessage(null);
      await job(say).catch((failure) => say(failureText(failure, fallback), true));
    };
  const refresh = () => Promise.all([refreshSummaryStatus(), loadSummaryLogs()]);

  const readStoredRules = async () => {
    const request = nextRequest();
    const present = await readPresent(() => fetchSummaryStatus(auth));
    applyStatus(request, present);
    return (present.config ?? NO_STORED_CONFIG).rules;
  };

  const saveSummaryRules = (enabled?: boolean) =>
    action.run(
      'save',
      told('rules', async (say) => {
        if (!rules || !opened) return;
        const mine = { ...rules, enabled: enabled ?? rules.enabled };
        const sent = { opened, rules: mine };
        // A slip that was taken back may be in the store by now: what is typed stays until it is saved.
        setEdited(sent);
        const next = editsToSave({ opened, mine, present: await readStoredRules(), wordings: RULE_WORDINGS });
        if (!next) return;
        const answer = await saveSummaryCron(auth, next);
        applyStatus(nextRequest(), { ...answer, config: answer.config ?? (config && { ...config, rules: next }) });
        // What was changed while they were being saved is still to be saved, and nothing else.
        setEdited((now) =>
          now && now !== sent ? { opened: next, rules: mergeEdits(mine, now.rules, next).merged } : null,
        );
        say(enabled === undefined ? 'Правила сохранены' : `Автоотправка ${enabled ? 'включена' : 'выключена'}`);
      }),
    );

  /** Shows whom these rules select, and gives it in words. */
  const showSelection = async (chosen: SummaryRules) => {
    try {
      const selection = await fetchSummaryRecipients(auth, chosen);
      const { count, period } = selection;
      setPreview({ ...selection, rules: chosen });
      return `В выборке: ${count} писем${period ? ` (период ${formatSummaryPeriod(period)})` : ''}`;
    } catch (failure) {
      setPreview(null);
      throw failure;
    }
  };

  const showSummaryRecipients = (card: MailingMessage['card']) =>
    action.run(
      'recipients',
      told(card, async (say) => {
        if (rules) say(await showSelection(rules));
      }),
    );

  const runSummaryMailingNow = async (reloadDirectory: () => void) => {
    const question = 'Отправить сводки всем из выборки сейчас?';
    if (!askUser(hasUnsavedRules ? `${question} Рассылка пойдёт по сохранённым правилам.` : question)) return;
    // The action lasts until the state of the mailing is known: nobody is to start it twice.
    await action.run(
      'run',
      told('rules', async (say) => {
        const stored = await readStoredRules();
        if (saved && !selectSame(stored, saved)) {
          throw new Error(`Правила рассылки изменились, письма не отправлены. ${await showSelection(stored)}`);
        }
        try {
          const { job, isRunning, sent, failed, recipients } = await startMailing(auth);
          applyStatus(nextRequest(), { config: null, job });
          say(
            isRunning
              ? `Рассылка запущена: ${job?.sent || sent} из ${job?.total || recipients}. Прогресс обновляется автоматически.`
              : `Готово: отправлено ${sent}, ошибок ${failed}, в выборке ${recipients}`,
          );
          reloadDirectory();
          // A mailing that is known to run is driven on. One of which the answer tells no more has to be asked for.
          await Promise.all([refresh(), isRunning && !job && continueSummaryMailing()]);
        } catch (failure) {
          // The answer may be lost, and the mailing on its way all the same.
          const text = changeFailureText(failure, 'Ошибка');
          say(text.includes('504') ? `${text} — проверяем, могла ли рассылка стартовать…` : text, true);
          await Promise.all([refresh(), continueSummaryMailing()]);
        }
      }),
    );
  };

  const stopSummaryMailing = async () => {
    if (!askUser('Остановить рассылку? Уже отправленные письма не отзываются.')) return;
    const stop = async (say: Say) => {
      const { job = null, ok, message, sent, recipients } = await stopMailing(auth);
      applyStatus(nextRequest(), { config: null, job });
      if (ok) say(`${message || 'Рассылка остановлена'}: отправлено ${sent} из ${recipients}.`);
      else say(message || 'Не удалось остановить', true);
      await refresh();
    };
    await stopping.run('stop', told('journal', stop, 'Ошибка остановки'));
  };

  return {
    ...status,
    rules,
    hasUnsavedRules,
    changeRules: (fields: Partial<SummaryRules>) => {
      if (!rules || !opened) return;
      const next = { ...rules, ...fields };
      // While others are on their way into the store, these differ from what it will hold.
      setEdited(action.busyKey !== 'save' && saved && sameRules(next, saved) ? null : { opened, rules: next });
    },
    preview,
    /** The rules on the screen would select others by now. */
    isPreviewOutdated: preview !== null && rules !== null && !selectSame(preview.rules, rules),
    busyAction: stopping.busyKey ?? action.busyKey,
    message,
    saveSummaryRules,
    showSummaryRecipients,
    runSummaryMailingNow,
    stopSummaryMailing,
  };
}

export type SummaryMailing = ReturnType<typeof useSummaryMailing>;
