import type { TimesheetDayCode } from '@/lib/timesheet/dayCodes';

// What the keys do in the timesheet: the same as taps, choices and typing, and the way from cell to cell.

/** What a key asks for while a cell has the focus. */
export type CellKey =
  | { action: 'move'; rows: number; columns: number }
  /** To the first or last day. */
  | { action: 'edge'; isLast: boolean }
  | { action: 'tap' }
  | { action: 'pick' }
  | { action: 'choose'; code: TimesheetDayCode | '' }
  /** The letter begins two codes. */
  | { action: 'wait' }
  /** The key begins what is typed into the cell's field. */
  | { action: 'type' };

const MOVES: Readonly<Record<string, readonly [rows: number, columns: number]>> = {
  ArrowUp: [-1, 0],
  ArrowDown: [1, 0],
  ArrowLeft: [0, -1],
  ArrowRight: [0, 1],
};
const LETTERS: Readonly<Record<string, TimesheetDayCode>> = { Я: 'Я', Б: 'Б', В: 'В', П: 'ПР', У: 'УВ' };
const SECOND_LETTERS: Readonly<Record<string, TimesheetDayCode>> = { Г: 'ОГ', Т: 'ОТ' };

type Keys = Pick<KeyboardEvent, 'key' | 'altKey' | 'ctrlKey' | 'metaKey'>;

/** `afterO`: the key before it in this cell was an "О". */
export function readCellKey({ key, altKey, ctrlKey, metaKey }: Keys, afterO: boolean): CellKey | null {
  if (key === 'ContextMenu' || (altKey && key === 'ArrowDown')) return { action: 'pick' };
  if (altKey || ctrlKey || metaKey) return null;
  const move = MOVES[key];
  if (move) return { action: 'move', rows: move[0], columns: move[1] };
  if (key === 'Home' || key === 'End') return { action: 'edge', isLast: key === 'End' };
  if (key === 'Enter' || key === ' ') return { action: 'tap' };
  if (key === 'Delete' || key === 'Backspace') return { action: 'choose', code: '' };
  if (/^\d$/.test(key)) return { action: 'type' };
  const letter = key.toUpperCase();
  if (letter === 'О') return { action: 'wait' };
  const code = (afterO ? SECOND_LETTERS[letter] : undefined) ?? LETTERS[letter];
  return code ? { action: 'choose', code } : null;
}

type Caret = Pick<HTMLInputElement, 'value' | 'selectionStart' | 'selectionEnd'>;

/** Where a key leads from a field, in rows and columns; null for the field's own keys. Staying means going back to the cell. */
export function readFieldKey(key: string, { value, selectionStart, selectionEnd }: Caret) {
  if (key === 'Escape') return [0, 0] as const;
  if (key === 'Enter') return [1, 0] as const;
  // The caret has further to go.
  if (key === 'ArrowLeft' && selectionEnd !== 0) return null;
  if (key === 'ArrowRight' && selectionStart !== value.length) return null;
  return MOVES[key] ?? null;
}

/** In frames: a row that was scrolled far away has to be drawn first. */
const PATIENCE = 10;

/** Moves the focus over so many rows and columns; at the edge it goes to the cell itself. */
export function moveFocus(from: HTMLTableCellElement, rows: number, columns: number, patience = PATIENCE): void {
  const body = from.closest('tbody');
  const index = Number(body?.dataset.index) + rows;
  const row = body?.parentElement?.querySelector<HTMLTableSectionElement>(`:scope > [data-index="${index}"]`)?.rows[0];
  focusCell(row?.cells[from.cellIndex + columns] ?? from);
  const isEdge = rows < 0 ? index < 0 : !body?.nextElementSibling;
  if (row || isEdge || patience === 0) return;
  requestAnimationFrame(() => {
    if (document.activeElement === from) moveFocus(from, rows, columns, patience - 1);
  });
}

export function focusCell(cell: HTMLElement): void {
  cell.focus({ preventScroll: true });
  // Only so far that it can be seen: the platform would bring it to the middle.
  cell.scrollIntoView({ block: 'nearest', inline: 'nearest' });
}
