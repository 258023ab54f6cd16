/*
 * Holds the choices for a single letter and derives from them the record that is previewed or
 * sent. The directory, the remembered last send and the typed period flow into `letter`, and
 * previews and send outcomes keep the record they belong to, so a late answer isn't shown for
 * another choice. The status that comes with the directory is handed on through `applyStatus`. A
 * successful send is stored under the administrator's login and becomes the starting point of the
 * next visit.
 */
import { useMemo, useState } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import { useLatestLoad } from '@/lib/async/latest';
import { useAction } from '@/lib/async/useAction';
import type { DateRange } from '@/lib/dates/periods';
import { failureText } from '@/lib/http/errorTexts';
import { readLastSummarySend, saveLastSummarySend } from './lastSummarySend';
import { companiesOfUser, fetchSummaryDirectory, type SummaryDirectory } from './summaryDirectory';
import {
  previewLetter,
  previousWeekRange,
  type SummaryEmailType,
  type SummaryLetter,
  sendLetter,
} from './summaryLetters';
import type { SummaryStatus } from './summaryMailingApi';
import { nextRequest } from './useHeard';

const NOBODY = { targetLogin: '', inn: '', companyName: '' };

/**
 * `letter` is compared by identity: it tells which request the other fields answer.
 */
interface Preview {
  letter: SummaryLetter;
  loading: boolean;
  error: string | null;
  html: string;
  subject: string;
}

interface SendOutcome {
  letter: SummaryLetter;
  text: string;
  failed: boolean;
}

/** One letter to one user: which one, about which company, how it looks, and whether it went out. */
export function useSummaryEmailSandbox(
  auth: AuthRecord,
  applyStatus: (request: number, status: SummaryStatus) => void,
) {
  const directory = useLatestLoad(async () => {
    // Numbered before the request leaves, so that a slow directory can't replace a status that was
    // asked for later.
    const request = nextRequest();
    const answer = await fetchSummaryDirectory(auth);
    applyStatus(request, answer.status);
    return answer;
  }, [auth]);
  // After a failed reload, those known before: the chosen company and its letter would go with them.
  const known = directory.data;

  const [remembered, setRemembered] = useState(() => readLastSummarySend(auth.login));
  const [chosen, setChosen] = useState(remembered ?? NOBODY);
  const [typedPeriod, setTypedPeriod] = useState<DateRange | null>(null);
  const [emailType, setEmailType] = useState<SummaryEmailType>('weekly_summary');
  const user = useMemo(() => {
    // Logins are matched without regard to case, as the remembered one may be written differently
    // from the directory's.
    const login = chosen.targetLogin.toLowerCase();
    return known?.users.find((one) => one.login.toLowerCase() === login);
  }, [known, chosen.targetLogin]);
  const companies = useMemo(() => companiesOfUser(user, known?.customers ?? []), [user, known]);

  // Somebody remembered who is a user no more is nobody.
  const targetLogin = user?.login ?? (known ? '' : chosen.targetLogin);
  // Until the directory is there the remembered recipient stands as it was stored. Once it is
  // known and lacks that login, `targetLogin` is empty and the remembered company goes too.
  const remaining = targetLogin ? chosen : NOBODY;
  // The chosen company counts while the user still has it, then the user's first one, then what
  // was remembered. Right after `chooseUser` the chosen `inn` is empty, which normally leads to
  // the first.
  const { inn, name } = companies.find((company) => company.inn === chosen.inn) ??
    companies[0] ?? { inn: remaining.inn, name: remaining.companyName };
  // A typed period beats the remembered one and the directory's, also when the directory loads
  // later.
  const { dateFrom, dateTo } = typedPeriod ?? firstPeriod(remembered, known);
  // Every change makes another record: what was asked for the one before is told apart by that.
  const letter = useMemo<SummaryLetter>(
    () => ({ emailType, targetLogin, inn, companyName: name, dateFrom, dateTo }),
    [emailType, targetLogin, inn, name, dateFrom, dateTo],
  );

  const [lastPreview, setLastPreview] = useState<Preview | null>(null);
  // A preview disappears as soon as any field of the letter changes. Going back to the old values
  // makes a new record too, so it has to be asked for again.
  const preview = lastPreview?.letter === letter ? lastPreview : null;
  const [sent, setSent] = useState<SendOutcome | null>(null);
  const sending = useAction((text) => setSent({ letter, text, failed: true }));

  const previewEmail = async () => {
    // Drops an answer once a preview of another letter has been started, and ends the loading
    // state in the same step.
    const tell = (fields: Partial<Preview>) =>
      setLastPreview((last) => (last?.letter === letter ? { ...last, ...fields, loading: false } : last));
    setSent(null);
    // The order of the spreads matters: empty fields first, then the preview of this same letter
    // if there is one, so that it stays visible during a reload, and last the fields that a new
    // request resets.
    setLastPreview({ html: '', subject: '', ...preview, letter, loading: true, error: null });
    try {
      tell(await previewLetter(auth, letter));
    } catch (failure) {
      tell({ error: failureText(failure, 'Ошибка') });
    }
  };

  const sendEmail = () =>
    sending.run(
      'send',
      async () => {
        setSent(null);
        const sentTo = await sendLetter(auth, letter);
        // Reached after the back end has accepted the letter; a failed send is therefore neither
        // reported as sent nor remembered.
        setSent({ letter, text: `Письмо отправлено на ${sentTo}`, failed: false });
        saveLastSummarySend(auth.login, letter);
        // From now on the period comes from this letter, so a reloaded directory with another
        // default doesn't move the dates.
        setRemembered(letter);
      },
      'Ошибка',
    );

  return {
    users: known?.users ?? [],
    customers: known?.customers ?? [],
    directoryLoading: directory.loading,
    directoryError: directory.error ?? (known && !directory.loading ? whatIsMissing(known) : null),
    loadSummaryDirectory: directory.reload,

    letter,
    companies,
    chooseEmailType: setEmailType,
    /** The first company of the user is chosen with it. */
    chooseUser: (login: string) => setChosen({ ...NOBODY, targetLogin: login }),
    // Takes the derived login, not the stored choice, so a remembered user who is gone isn't
    // brought back. The name stays empty because it is looked up in `companies`.
    chooseCompany: (chosenInn: string) => setChosen({ targetLogin, inn: chosenInn, companyName: '' }),
    // Changing one day fixes the other at the value it has now.
    changePeriod: (fields: Partial<DateRange>) => setTypedPeriod({ dateFrom, dateTo, ...fields }),

    /** Of the letter as it is chosen now; null until somebody has asked for it. */
    preview,
    sending: sending.busyKey !== null,
    /** How the last letter fared. */
    sendMessage: sent && messageAbout(sent, letter),
    previewOrSendSummaryEmail: (action: 'preview' | 'send') => (action === 'preview' ? previewEmail() : sendEmail()),
  };
}

export type SummaryEmailSandbox = ReturnType<typeof useSummaryEmailSandbox>;

/** A failure says whose letter it was once another one is chosen. */
function messageAbout({ letter, text, failed }: SendOutcome, chosen: SummaryLetter) {
  // Compared by identity, so the login is put in front after any change, even if the recipient is
  // still the same.
  return { text: failed && letter !== chosen ? `${letter.targetLogin}: ${text}` : text, failed };
}

function firstPeriod(remembered: DateRange | null, directory: SummaryDirectory | null): DateRange {
  const usual = previousWeekRange();
  // Without a remembered send the back end's default comes before the previous week. With one,
  // that default is passed over, and a missing day is filled from the previous week.
  if (!remembered) return directory?.defaultPeriod ?? usual;
  return { dateFrom: remembered.dateFrom || usual.dateFrom, dateTo: remembered.dateTo || usual.dateTo };
}

function whatIsMissing({ users, customers }: SummaryDirectory): string | null {
  // Missing users are told first; the hint about customers appears once there are some.
  if (users.length === 0) return 'Нет активных пользователей в registered_users.';
  return customers.length === 0 ? 'Справочник cache_customers пуст. Запустите cron refresh-cache.' : null;
}
