// The rows are laid out as grids, so that columns share the room there is and a row can become a card. Some browsers then
// take the elements of a table for plain boxes: they say what they are.

export const TABLE = { role: 'table' };
export const ROWS = { role: 'rowgroup' };
export const ROW = { role: 'row' };
export const CELL = { role: 'cell' };
export const HEAD = { role: 'columnheader', scope: 'col' };

// A table whose cells are worked in.
export const GRID = { role: 'grid' };
export const GRID_CELL = { role: 'gridcell' };
export const GRID_NAME = { role: 'rowheader' };
