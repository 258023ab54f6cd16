/*
 * Lays the filtered shipments out as cards, keyed by cargoRowKey, which also decides whether each
 * one is a favorite. The height passed to CardList follows the screen, so a change to the card's
 * layout may call for new figures here.
 */
import { useIsMobile } from '@/lib/browser/media';
import type { WorkSchedules } from '@/lib/cargo/deliveryTime';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { CardList } from '@/ui/lists/CardList';
import { CargoCard, type CargoCardActions } from './CargoCard';
import { cargoRowKey } from './cargoRowKey';

interface CargoCardListProps extends CargoCardActions {
  filteredItems: readonly Perevozka[];
  workScheduleByInn: WorkSchedules;
  useServiceRequest: boolean;
  showSums: boolean;
  isFavorite: (number: string) => boolean;
  motionEnabled?: boolean;
}

const NARROW_CARD = 181.3;
const WIDE_CARD = 111.3;

/**
 * Props not picked out here reach each card through the spread.
 */
export function CargoCardList({ filteredItems, isFavorite, motionEnabled, ...card }: CargoCardListProps) {
  const isMobile = useIsMobile();
  return (
    <CardList
      items={filteredItems}
      keyOf={cargoRowKey}
      usualHeight={isMobile ? NARROW_CARD : WIDE_CARD}
      motionEnabled={motionEnabled}
    >
      {(item) => <CargoCard item={item} favorite={isFavorite(cargoRowKey(item))} {...card} />}
    </CardList>
  );
}
