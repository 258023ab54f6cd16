import { IconArrowLeft } from '@tabler/icons-react';
import { type ReactNode, useRef } from 'react';
import { useIsMobile, usePrefersReducedMotion } from '@/lib/browser/media';
import { CalcRouteCard } from '@/ui/calculator/CalcRouteCard';
import { useQuarnCalcSummaryLayoutSync } from '@/ui/calculator/useQuarnCalcSummaryLayoutSync';
import { FormError } from '@/ui/FormError';
import frame from '@/ui/frame.module.css';
import { IconButton } from '@/ui/IconButton';
import { CalcSideCard } from './CalcSideCard';
import styles from './CalculatorScreen.module.css';
import { CargoCard } from './CargoCard';
import { withDirection } from './calcForm';
import { ExtrasCard } from './ExtrasCard';
import { PriceBar } from './PriceBar';
import { QuoteSummary } from './QuoteSummary';
import { TariffCard } from './TariffCard';
import type { Calculator } from './useCalculator';

interface CalculatorScreenProps {
  calculator: Calculator;
  /** The page around a guest's calculator has the first-level heading already. */
  heading: 'h1' | 'h2';
  onBack: () => void;
  /** Stands above the form. */
  notice?: ReactNode;
  /** Ask for the people whom the courier meets. */
  withContacts: boolean;
  /** The main buttons: below the price, on phones in the bar at the bottom. */
  actions: ReactNode;
  /** What came of them. */
  message: string;
  error?: string;
  /** Further buttons, always below the price. */
  moreActions?: ReactNode;
}

/** The form with the price beside it; on phones the price stays in sight at the bottom. */
export function CalculatorScreen(props: CalculatorScreenProps) {
  const { calculator, heading: Heading, onBack, notice, withContacts, message, error = '', moreActions } = props;
  const { form, setForm, change, tariffs } = calculator;
  const isMobile = useIsMobile();
  const behavior = usePrefersReducedMotion() ? 'auto' : 'smooth';
  const page = useRef<HTMLDivElement>(null);
  const routeCard = useRef<HTMLElement>(null);
  const mainColumn = useRef<HTMLDivElement>(null);
  const summary = useRef<HTMLDivElement>(null);
  useQuarnCalcSummaryLayoutSync(page, routeCard, mainColumn);

  const actions = (
    <>
      <div className={styles.outcome}>
        <p role="status">{message}</p>
        <FormError>{error}</FormError>
      </div>
      {props.actions}
    </>
  );
  return (
    <div ref={page} className={`${frame.frame} ${styles.page}`}>
      <div className={styles.head}>
        <IconButton title="Назад" onClick={onBack}>
          <IconArrowLeft size={20} stroke={1.75} />
        </IconButton>
        <Heading>Расчёт доставки</Heading>
      </div>
      <div className={styles.columns}>
        <div ref={mainColumn} className={styles.main}>
          {notice}
          <CalcRouteCard
            cardRef={routeCard}
            direction={form.direction}
            onDirectionChange={(direction) => setForm((old) => withDirection(old, direction))}
          />
          <CalcSideCard name="from" calculator={calculator} withContact={withContacts} />
          <CalcSideCard name="to" calculator={calculator} withContact={withContacts} />
          <CargoCard calculator={calculator} />
          {tariffs.length > 0 && (
            <TariffCard
              tariffs={tariffs}
              chosen={form.mainlineMode}
              onChoose={(mainlineMode) => change({ mainlineMode })}
            />
          )}
          <ExtrasCard calculator={calculator} />
        </div>
        <div ref={summary} className={styles.side}>
          <QuoteSummary calculator={calculator}>
            {!isMobile && actions}
            {moreActions}
          </QuoteSummary>
        </div>
      </div>
      {isMobile && (
        <PriceBar
          calculator={calculator}
          onShowDetails={() => summary.current?.scrollIntoView({ behavior, block: 'center' })}
        >
          {actions}
        </PriceBar>
      )}
    </div>
  );
}
