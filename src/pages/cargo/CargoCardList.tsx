import type { WorkSchedules } from '@/lib/cargo/deliveryTime';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { asText } from '@/lib/wire/record';
import { useStaggeredEntrance } from '@/ui/motion';
import { useVirtualRows } from '@/ui/useVirtualRows';
import { CargoCard, type CargoCardActions } from './CargoCard';
import styles from './CargoCardList.module.css';

interface CargoCardListProps extends CargoCardActions {
  filteredItems: readonly Perevozka[];
  workScheduleByInn: WorkSchedules;
  useServiceRequest: boolean;
  showSums: boolean;
  isFavorite: (number: string) => boolean;
  motionEnabled?: boolean;
}

const GAP = 8;
const USUAL_HEIGHT = 180;

export function CargoCardList({ filteredItems, isFavorite, motionEnabled = false, ...card }: CargoCardListProps) {
  const entrance = useStaggeredEntrance(motionEnabled);
  const { rows, spaceAfter, listRef, rowRef } = useVirtualRows<HTMLLIElement>({
    count: filteredItems.length,
    estimateSize: () => USUAL_HEIGHT,
    getItemKey: (index) => asText(filteredItems[index]?.Number) || String(index),
    gap: GAP,
  });
  return (
    <ul ref={listRef} className={`${styles.cards} ${entrance}`} style={{ paddingBottom: spaceAfter }}>
      {rows.map(({ index, key, spaceBefore }) => {
        const item = filteredItems[index];
        return (
          item && (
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
          )
        );
      })}
    </ul>
  );
}
