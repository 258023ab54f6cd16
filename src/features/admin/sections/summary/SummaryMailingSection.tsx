/*
 * Lays out the section: a card for trying out one letter, the rules, the journal and, once there
 * is one, the preview of the letter. SandboxPage supplies the sign-in data, and two hooks then
 * hold the state that the cards share. The sandbox hook is given the mailing's applyStatus, so a
 * status that it receives reaches the mailing too. Pressing the button for the letter scrolls down
 * to the preview and holds it in view for a moment while the cards above it are still growing.
 */
import { Button } from '@mantine/core';
import { useRef } from 'react';
import type { Account, AuthRecord } from '@/lib/accounts/types';
import { FormError } from '@/ui/forms/FormError';
import { IsolatedHtmlFrame } from '@/ui/IsolatedHtmlFrame';
import { scrollBoxOf, whenContentGrows } from '@/ui/layers/layers';
import { Spinner } from '@/ui/Spinner';
import { Hint } from '../../controls/Hint';
import { SandboxPage } from '../../controls/SandboxPage';
import type { CarryOn } from '../../sectionTypes';
import { SummaryEmailSandboxCard } from './SummaryEmailSandboxCard';
import { SummaryJournalCard } from './SummaryJournalCard';
import { SummaryRulesCard } from './SummaryRulesCard';
import styles from './summary.module.css';
import { useSummaryEmailSandbox } from './useSummaryEmailSandbox';
import { useSummaryMailing } from './useSummaryMailing';

interface SummaryMailingSectionProps {
  activeAccount: Account;
  /**
   * Must come from a parent that stays mounted when the section is closed, or a running mailing
   * would no longer be driven on.
   */
  carryOn: CarryOn;
  onBack: () => void;
}

/** Summaries by e-mail: one to try, and the mailing to everybody. */
export function SummaryMailingSection({ carryOn, ...page }: SummaryMailingSectionProps) {
  return (
    <SandboxPage title="Отчёт — песочница" {...page}>
      {(auth) => <SummaryMailing auth={auth} carryOn={carryOn} />}
    </SandboxPage>
  );
}

/**
 * A component of its own because its hooks need auth, which exists only inside the function that
 * SandboxPage calls.
 */
function SummaryMailing({ auth, carryOn }: { auth: AuthRecord; carryOn: CarryOn }) {
  const mailing = useSummaryMailing(auth, carryOn);
  const sandbox = useSummaryEmailSandbox(auth, mailing.applyStatus);
  // The letter stands below the other cards, far from the buttons that it is about.
  const tryOut = useRef<HTMLDivElement>(null);
  // Empty until a preview with HTML is drawn. It is read at the press of the button, not while
  // rendering, and showSteadily() does nothing when it is null.
  const letter = useRef<HTMLDivElement>(null);
  const { directoryError, directoryLoading, preview } = sandbox;
  return (
    <>
      <Hint>
        Справочники: пользователи из БД, контрагенты из cache_customers. Выберите тип email-уведомления и предпросмотр.
        Для еженедельной сводки задайте период (DatePrih); остальные типы строятся по данным кэша или демо-примеру.
      </Hint>
      {directoryError && (
        <div className={styles.failure}>
          <FormError>{directoryError}</FormError>
        </div>
      )}
      <div ref={tryOut}>
        <SummaryEmailSandboxCard sandbox={sandbox} onShowLetter={() => showSteadily(letter.current)} />
      </div>
      <SummaryRulesCard mailing={mailing} reloadDirectory={sandbox.loadSummaryDirectory} />
      <SummaryJournalCard auth={auth} mailing={mailing} />
      {preview?.html && (
        <div ref={letter} className={styles.letter}>
          <p className={styles.subject}>
            <b>{preview.subject}</b>
            <Button size="xs" variant="subtle" onClick={() => tryOut.current?.scrollIntoView()}>
              Вернуться к отправке
            </Button>
          </p>
          <IsolatedHtmlFrame title="Предпросмотр письма" html={preview.html} />
        </div>
      )}
      {directoryLoading && <Spinner height="small" label="Загрузка справочников…" />}
    </>
  );
}

/** How long what was passed on the way may take to get its true height. */
const SETTLING_MS = 1000;

/** The cards of the journal, above the letter, grow when they are drawn, and would push it out of sight again. */
function showSteadily(part: HTMLElement | null): void {
  const box = scrollBoxOf(part);
  if (!part || !box) return;
  const show = () => part.scrollIntoView();
  show();
  // One signal ends everything: it stops the watching and removes the window listeners. It fires
  // after SETTLING_MS or at the user's first wheel, press or key, whichever comes first; a later
  // abort has no effect.
  const end = new AbortController();
  const stopWatching = whenContentGrows(box, show);
  end.signal.addEventListener('abort', stopWatching);
  setTimeout(() => end.abort(), SETTLING_MS);
  // Without this, someone who scrolls away within the first second would be pulled back whenever a
  // card grew. The listeners are passive because they only take note and never hold up the
  // scrolling.
  for (const move of ['wheel', 'pointerdown', 'keydown']) {
    window.addEventListener(move, () => end.abort(), { signal: end.signal, passive: true });
  }
}
