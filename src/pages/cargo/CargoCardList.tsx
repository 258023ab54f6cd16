import { useIsMobile } from '@/lib/browser/media';
import type { WorkSchedules } from '@/lib/cargo/deliveryTime';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { asText } from '@/lib/wire/record';
import { AllNew } from '@/ui/lists/settled';
import { useStaggeredEntrance } from '@/ui/motion';
import { useVirtualRows } from '@/ui/useVirtualRows';
import { CargoCard, type CargoCardActions } from './CargoCard';
import styles from './CargoCardList.module.css';
import { cargoRowKey } from './cargoRowKey';

interface CargoCardListProps extends CargoCardActions {
  filteredItems: readonly Perevozka[];
  workScheduleByInn: WorkSchedules;
  useServiceRequest: boolean;
  showSums: boolean;
  isFavorite: (number: string) => boolean;
  motionEnabled?: boolean;
}

const GAP = 8;
const NARROW_CARD = 181.3;
const WIDE_CARD = 111.3;

export function CargoCardList({ filteredItems, isFavorite, motionEnabled = false, ...card }: CargoCardListProps) {
  const isMobile = useIsMobile();
  const entrance = useStaggeredEntrance(motionEnabled);
  const { rows, spaceAfter, listRef, rowRef, allNew } = useVirtualRows<Perevozka, HTMLLIElement>({
    items: filteredItems,
    keyOf: cargoRowKey,
    usualHeight: isMobile ? NARROW_CARD : WIDE_CARD,
    gap: GAP,
    overscan: 2,
  });
  return (
    <ul ref={listRef} className={`${styles.cards} ${entrance}`} style={{ paddingBottom: spaceAfter }}>
      <AllNew value={allNew}>
        {rows.map(({ item, index, key, spaceBefore }) => (
          <li
            key={key}
            ref={rowRef}
            data-index={index}
            aria-setsize={filteredItems.length}
            aria-posinset={index + 1}
            style={{ marginTop: spaceBefore }}
          >
            <CargoCard item={item} favorite={isFavorite(asText(item.Number))} {...card} />
          </li>
        ))}
      </AllNew>
    </ul>
  );
}
