/*
 * Draws the rows of a document as a list: service text, the state and route of the shipment, and
 * the figures. The lookups come in with the props of DocumentLineCards, pass through it unread and
 * are used in LineCargo, which searches them by the number that lineCargoNumber takes from the
 * row. ServiceText cuts its words into tokens, and a token that is not plain text becomes a button
 * that hands its value to onOpenCargo.
 */
import { splitCargoNumberTokens } from '@/lib/cargo/cargoNumber';
import { type CargoNumberMap, lookupByCargoNumber } from '@/lib/documents/cargoLookups';
import { lineCargoNumber } from '@/lib/documents/documentNumbers';
import { formatRub } from '@/lib/format/money';
import { stripCompanyForm } from '@/lib/format/names';
import { asText, firstNonEmptyText, type WireRecord } from '@/lib/wire/record';
import { CargoStatusBadge, RouteLabelBadge } from '@/ui/cargo/badges';
import { CellSpinner } from '@/ui/Spinner';
import styles from './DocumentLineCards.module.css';

/** What the open screen knows of the shipments that a document names. A card over another screen knows nothing. */
export interface LineCargoLookups {
  /**
   * While this is true, a line whose state is not found yet shows a spinner in place of both
   * badges.
   */
  perevozkiLoading?: boolean;
  cargoStateByNumber?: CargoNumberMap<string>;
  cargoRouteByNumber?: CargoNumberMap<string>;
}

interface DocumentLineCardsProps extends LineCargoLookups {
  rows: readonly WireRecord[];
  emptyText: string;
  onOpenCargo: (number: string) => void;
  showSums?: boolean;
}

/** The lines of an invoice or a UPD. */
export function DocumentLineCards(props: DocumentLineCardsProps) {
  // What is left in lookups is exactly LineCargoLookups, so a field added there reaches LineCargo
  // without a change here. Price and sum show unless the caller passes false; the quantity stays
  // either way.
  const { rows, emptyText, onOpenCargo, showSums = true, ...lookups } = props;
  if (rows.length === 0) return <p className={styles.empty}>{emptyText}</p>;
  return (
    <ul className={styles.lines}>
      {rows.map((line, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the lines of a document never change places
        <li key={index} className={styles.line}>
          <ServiceText text={firstNonEmptyText(line, ['Operation', 'Name'])} onOpenCargo={onOpenCargo} />
          <LineCargo number={lineCargoNumber(line)} {...lookups} />
          <dl className={styles.figures}>
            <LineFigure label="Кол-во" value={asText(line.Quantity) || '—'} />
            {showSums && (
              <>
                <LineFigure label="Цена" value={amountText(line.Price)} />
                <LineFigure label="Сумма" value={amountText(line.Sum)} />
              </>
            )}
          </dl>
        </li>
      ))}
    </ul>
  );
}

function LineFigure({ label, value }: { label: string; value: string }) {
  return (
    <div>
      <dt>{label}</dt>
      <dd>{value}</dd>
    </div>
  );
}

/**
 * An amount whose text is empty becomes a dash and never reaches formatRub.
 */
const amountText = (amount: unknown): string => (asText(amount) ? formatRub(amount) : '—');

interface ServiceTextProps {
  text: string;
  onOpenCargo: (number: string) => void;
}

/** The words of the line; the numbers of shipments in it open their cards. */
function ServiceText({ text, onOpenCargo }: ServiceTextProps) {
  // The tooltip and the tokens both come from the stripped text, so they agree.
  const bare = stripCompanyForm(text);
  if (!bare) return <p>—</p>;
  return (
    <p title={bare}>
      {splitCargoNumberTokens(bare).map(({ type, value }, index) =>
        type === 'text' ? (
          value
        ) : (
          <button
            // biome-ignore lint/suspicious/noArrayIndexKey: a number may come twice in a text that never changes
            key={index}
            type="button"
            className={styles.cargoLink}
            title="Открыть карточку перевозки"
            onClick={() => onOpenCargo(value)}
          >
            {value}
          </button>
        ),
      )}
    </p>
  );
}

interface LineCargoProps extends LineCargoLookups {
  number: string | null;
}

function LineCargo({ number, perevozkiLoading, cargoStateByNumber, cargoRouteByNumber }: LineCargoProps) {
  // A screen that passes no map and is not loading gets no block at all; one map alone is enough
  // to draw it.
  if (!cargoStateByNumber && !cargoRouteByNumber && !perevozkiLoading) return null;
  // A state that is already found outranks the loading flag, so its badge stays visible during a
  // reload. A known route does not stop the spinner.
  const state = lookupByCargoNumber(cargoStateByNumber, number);
  return (
    <div className={styles.cargo}>
      {perevozkiLoading && !state ? (
        <CellSpinner />
      ) : (
        <>
          <CargoStatusBadge status={state} />
          <RouteLabelBadge route={lookupByCargoNumber(cargoRouteByNumber, number) ?? ''} />
        </>
      )}
    </div>
  );
}
