/*
 * Lays out the calculator: route, both sides, places, tariff and extras in the main column, the
 * price in a summary beside it. Values and setters come from the calculator object, while the
 * buttons, messages and notice are passed in by the caller. The width decides where the buttons
 * go: into the summary on wide screens, into a PriceBar on phones. The refs serve the layout hook
 * and the jump from the bar to the summary.
 */
import { type ReactNode, useRef } from 'react';
import { useIsMobile, usePrefersReducedMotion } from '@/lib/browser/media';
import { CalcColumns } from '@/ui/calculator/CalcColumns';
import { CalcRouteCard } from '@/ui/calculator/CalcRouteCard';
import { ExtrasCard } from '@/ui/calculator/ExtrasCard';
import { PriceBar } from '@/ui/calculator/PriceBar';
import { QuoteSummary } from '@/ui/calculator/QuoteSummary';
import { TariffCard } from '@/ui/calculator/TariffCard';
import { useQuarnCalcSummaryLayoutSync } from '@/ui/calculator/useQuarnCalcSummaryLayoutSync';
import { FormError } from '@/ui/forms/FormError';
import frame from '@/ui/frame.module.css';
import { CalcSideCard } from './CalcSideCard';
import styles from './CalculatorScreen.module.css';
import { withDirection } from './calcForm';
import { PlacesCard } from './PlacesCard';
import type { Calculator } from './useCalculator';

interface CalculatorScreenProps {
  calculator: Calculator;
  /** Stands above the form. */
  notice?: ReactNode;
  /** Ask for the people whom the courier meets. */
  withContacts: boolean;
  /**
   * Placed in the summary or in the bar, not in both, so there is one such button on the page at a
   * time.
   */
  orderButton: ReactNode;
  draftButton?: ReactNode;
  /** Further buttons, always below the price. */
  moreActions?: ReactNode;
  /** What came of a press. */
  message: string;
  error?: string | null;
}

/** The form with the price beside it; on phones the price and the main buttons stay in sight at the bottom. */
export function CalculatorScreen(props: CalculatorScreenProps) {
  const { calculator, notice, withContacts, orderButton, draftButton, moreActions, message, error = null } = props;
  // missing is the text that says what the form still lacks. Before the first price the summary
  // adds that the calculation will update by itself; once a quote exists, or in the narrow bar,
  // the text stands alone.
  const { form, setForm, change, quote, quoting, missing } = calculator;
  const isMobile = useIsMobile();
  // Whoever asks the system for less motion gets a jump to the summary in place of a smooth
  // scroll.
  const behavior = usePrefersReducedMotion() ? 'auto' : 'smooth';
  // These refs have to be attached to the elements below, since the layout hook and the scroll
  // read the DOM through them. Before mounting they hold null, hence the optional call when
  // scrolling.
  const page = useRef<HTMLDivElement>(null);
  const routeCard = useRef<HTMLElement>(null);
  const mainColumn = useRef<HTMLDivElement>(null);
  const summary = useRef<HTMLDivElement>(null);
  useQuarnCalcSummaryLayoutSync(page, routeCard, mainColumn);

  // Built once and put in one of two places, so a message is not announced twice. The status
  // paragraph stays in the page even with an empty message: screen readers announce a change
  // inside a live region more reliably than a region that has just appeared.
  const outcome = (
    <>
      <p role="status">{message}</p>
      <FormError>{error}</FormError>
    </>
  );
  // On phones moreActions stays in the summary, while the order and draft buttons and the outcome
  // move to the bar.
  return (
    <div ref={page} className={`${frame.frame} ${styles.page}`}>
      <CalcColumns
        mainRef={mainColumn}
        summaryRef={summary}
        summary={
          <QuoteSummary
            quote={quote}
            loading={quoting}
            error={calculator.quoteError}
            onRetry={calculator.retryQuote}
            hint={missing && !quote ? `${missing} — расчёт обновится автоматически` : missing}
          >
            {isMobile ? (
              moreActions
            ) : (
              <div className={styles.buttons}>
                {orderButton}
                <div className={styles.harmless}>
                  {draftButton}
                  {moreActions}
                </div>
                <div className={styles.outcome}>{outcome}</div>
              </div>
            )}
          </QuoteSummary>
        }
      >
        {notice}
        <CalcRouteCard
          cardRef={routeCard}
          direction={form.direction}
          onDirectionChange={(direction) => setForm((old) => withDirection(old, direction))}
        />
        <CalcSideCard name="from" calculator={calculator} withContact={withContacts} />
        <CalcSideCard name="to" calculator={calculator} withContact={withContacts} />
        <PlacesCard calculator={calculator} />
        <TariffCard
          tariffs={calculator.tariffs}
          chosen={form.mainlineMode}
          onChoose={(mainlineMode) => change({ mainlineMode })}
        />
        <ExtrasCard
          extras={calculator.extras}
          chosen={form.extraCodes}
          onChange={(extraCodes) => change({ extraCodes })}
          error={calculator.extrasError}
          onRetry={calculator.retryExtras}
        />
      </CalcColumns>
      {isMobile && (
        <PriceBar
          quote={quote}
          loading={quoting}
          error={calculator.quoteError}
          hint={missing}
          outcome={outcome}
          onShowDetails={() => summary.current?.scrollIntoView({ behavior, block: 'center' })}
        >
          {draftButton}
          {orderButton}
        </PriceBar>
      )}
    </div>
  );
}
