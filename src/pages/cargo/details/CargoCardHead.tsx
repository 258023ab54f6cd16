/*
 * Draws the top of a shipment's card: the bar with its buttons, the line of document numbers, and
 * the route chip for phones. All three work from the shipment row alone and keep no state; presses
 * go out through the callbacks they are given. Whether a link can be opened is decided here, by
 * passing on its callback or withholding it.
 */
import { IconChevronLeft, IconHeart, IconHeartFilled, IconMessageReport, IconShare2 } from '@tabler/icons-react';
import { formatCargoNumber } from '@/lib/cargo/cargoNumber';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { cityCode } from '@/lib/cargo/places';
import { cargoRoleLabel } from '@/lib/cargo/roles';
import { asText, type WireRecord } from '@/lib/wire/record';
import { ActLink, InvoiceLink } from '@/ui/cargo/links';
import { TransportIcon } from '@/ui/cargo/TransportIcon';
import { IconButton } from '@/ui/IconButton';
import { CardHeaderButton } from '@/ui/layers/CardHeaderButton';
import { CardLayerHead } from '@/ui/layers/CardLayerHead';
import styles from './CargoCardHead.module.css';
import { documentNumber, isBillField, isUpdField } from './cargoCardFigures';

/**
 * The filled heart takes the same size but no stroke, so a new size has to be set there as well.
 */
const ICON = { size: 20, stroke: 1.75 };

interface CargoCardHeadProps {
  item: Perevozka;
  isFavorite: boolean;
  isSharing: boolean;
  onShare: () => void;
  /**
   * Required but may be undefined, so a caller has to say outright that claims cannot be made.
   */
  onCreateClaim: ((number: string) => void) | undefined;
  onToggleFavorite: () => void;
  onClose: () => void;
}

export function CargoCardHead(props: CargoCardHeadProps) {
  const { item, isFavorite, isSharing, onShare, onCreateClaim, onToggleFavorite, onClose } = props;
  // As text, a missing number can be tested and passed to `onCreateClaim`, which wants a string.
  const number = asText(item.Number);
  // The claim button stays in its place and is disabled when there is no handler or no number; a
  // claim has to name its shipment.
  return (
    <CardLayerHead icon={<TransportIcon item={item} size={24} />} badge={cargoRoleLabel(item)} onClose={onClose}>
      <CardHeaderButton title="Поделиться" icon={<IconShare2 {...ICON} />} onPress={onShare} busy={isSharing} />
      <IconButton
        title="Создать претензию"
        disabled={!onCreateClaim || !number}
        onClick={() => onCreateClaim?.(number)}
      >
        <IconMessageReport {...ICON} />
      </IconButton>
      <IconButton
        title={isFavorite ? 'Удалить из избранного' : 'Добавить в избранное'}
        data-one-press
        onClick={onToggleFavorite}
      >
        {isFavorite ? <IconHeartFilled size={20} className={styles.favorite} /> : <IconHeart {...ICON} />}
      </IconButton>
    </CardLayerHead>
  );
}

/**
 * Both openers are needed even when sums are hidden: the line itself decides not to use them.
 */
interface DocumentLineProps {
  item: Perevozka;
  /** The cards of both hold sums. */
  showSums: boolean;
  onOpenInvoice: ((invoice: unknown) => void) | undefined;
  onOpenAct: ((act: unknown) => void) | undefined;
}

/** The shipment's number and those of its invoice and UPD. A UPD downloads its papers by the number of the shipment. */
export function DocumentLine({ item, showSums, onOpenInvoice, onOpenAct }: DocumentLineProps) {
  // An empty result leaves out the whole entry, label included, so a shipment without papers shows
  // only its own number.
  const bill = documentNumber(item, isBillField);
  const upd = documentNumber(item, isUpdField);
  // Without the right to see sums the numbers are still shown, but the links get no `onOpen`, so
  // nothing leads to a card with money on it.
  return (
    <div className={styles.documentLine}>
      <h2>{formatCargoNumber(item.Number)}</h2>
      {bill && (
        <span>
          Счёт <InvoiceLink invoice={invoiceReference(item, bill)} onOpen={showSums ? onOpenInvoice : undefined} />
        </span>
      )}
      {upd && (
        <span>
          УПД <ActLink act={{ Number: upd, CargoNumber: item.Number }} onOpen={showSums ? onOpenAct : undefined} />
        </span>
      )}
    </div>
  );
}

/** Numbers start anew each year, and several customers may have them alike. */
function invoiceReference({ Customer, INN, DatePrih }: Perevozka, number: string): WireRecord {
  // The number alone could match several invoices. The customer and tax number tell apart equal
  // numbers of different companies, and the arrival date those of different years: an invoice for
  // a shipment that came on 2026-03-05 is looked for around 2026.
  return { Number: number, Customer, INN, _invoiceReferenceDate: DatePrih };
}

/** For phones: where the shipment goes, then where it comes from. */
export function RouteChip({ item }: { item: Perevozka }) {
  // The receiver's city comes first, and the chevron between the two points left, towards it.
  // Swapping the pair would turn the route around.
  const [to, from] = [cityCode(item.CityReceiver), cityCode(item.CitySender)];
  // One known city is enough for a chip, with a dash for the other: only a sender in MSK gives '—'
  // on the left and 'MSK' on the right. As the chip has the role of an image, its label repeats
  // both ends in words.
  if (!to && !from) return null;
  return (
    <div className={styles.routeChip} role="img" aria-label={`Маршрут ${to || '—'} — ${from || '—'}`}>
      {to || '—'}
      <IconChevronLeft size={16} />
      <i />
      {from || '—'}
    </div>
  );
}
