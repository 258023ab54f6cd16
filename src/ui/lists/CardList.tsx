import type { ReactNode } from 'react';
import { useStaggeredEntrance } from '../motion';
import styles from './CardList.module.css';
import { AllNew, Rushing } from './settled';
import { useVirtualRows } from './useVirtualRows';

interface CardListProps<Item> {
  items: readonly Item[];
  keyOf: (item: Item) => string;
  /** Of a card in pixels, a first guess; the list measures its cards. */
  usualHeight: number;
  motionEnabled?: boolean;
  /** Draws a card. */
  children: (item: Item) => ReactNode;
}

const GAP = 8;

/** A long list of cards, of which only those near the window are drawn. Its container for queries is called "cards". */
export function CardList<Item>(props: CardListProps<Item>) {
  const { items, keyOf, usualHeight, motionEnabled = false, children } = props;
  const entrance = useStaggeredEntrance(motionEnabled);
  const { rows, spaceAfter, listRef, rowRef, allNew, rushing } = useVirtualRows<Item, HTMLLIElement>({
    items,
    keyOf,
    usualHeight,
    gap: GAP,
    overscan: 2,
  });
  return (
    <ul ref={listRef} className={`${styles.cards} ${entrance}`} style={{ paddingBottom: spaceAfter }}>
      <AllNew value={allNew}>
        <Rushing value={rushing}>
          {rows.map(({ item, index, key, spaceBefore }) => (
            <li
              key={key}
              ref={rowRef}
              data-index={index}
              aria-setsize={items.length}
              aria-posinset={index + 1}
              style={{ marginTop: spaceBefore }}
            >
              {children(item)}
            </li>
          ))}
        </Rushing>
      </AllNew>
    </ul>
  );
}
