import { type ReactNode, useMemo } from 'react';
import { uniqueKeys } from '@/lib/lists/uniqueKeys';
import { CardList } from '@/ui/lists/CardList';

interface DocumentCardListProps<Item> {
  items: readonly Item[];
  /** The number of the document, or "". Several may share one. */
  keyOf: (item: Item) => string;
  motionEnabled?: boolean;
  /** Draws a card: `DocumentCardFrame`. */
  children: (item: Item) => ReactNode;
}

const USUAL_HEIGHT = 136;

export function DocumentCardList<Item extends object>({ items, keyOf, ...list }: DocumentCardListProps<Item>) {
  const uniqueKeyOf = useMemo(() => uniqueKeys(items, keyOf), [items, keyOf]);
  return <CardList items={items} keyOf={uniqueKeyOf} usualHeight={USUAL_HEIGHT} {...list} />;
}
