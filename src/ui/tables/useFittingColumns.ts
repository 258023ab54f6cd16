import { useMergedRef } from '@mantine/hooks';
import { type Column, leastWidth } from './columns';
import styles from './fittingColumns.module.css';
import { useHasRoom } from './useHasRoom';

/** In pixels for each rem: a little narrower than they ask for, usual columns still hold their texts. */
const TIGHT = 15.4;
/** In pixels: the frame and the ends of a row. */
const AROUND_ROW = 10;

/**
 * Rows wherever columns find room in the element that gets `ref` and `className`: the usual ones, or narrower ones with less
 * between them. Without room for either, each row is a card of the usual ones.
 */
export function useFittingColumns<Row>(usual: readonly Column<Row>[], narrower: readonly Column<Row>[]) {
  const forUsual = useHasRoom(leastWidth(usual) * TIGHT);
  const forNarrower = useHasRoom(leastWidth(narrower) * 16 + AROUND_ROW);
  const isNarrow = !forUsual.hasRoom && forNarrower.hasRoom;
  return {
    ref: useMergedRef(forUsual.ref, forNarrower.ref),
    className: isNarrow ? styles.narrow : '',
    columns: isNarrow ? narrower : usual,
    asCards: !forNarrower.hasRoom,
  };
}
