/*
 * Finds what the lists of the section show. Each finder reads the shared filter from the query,
 * narrows the groups by day, then their lines by box and search text, and drops groups left
 * without lines; the summary has no groups and is filtered row by row. The found entries are
 * turned into wire rows by the caller and only then sorted and paged by `pageOf`. Nothing here
 * modifies the marketplace.
 */
import { isoDate } from '@/lib/dates/calendar';
import { sortBy } from '@/lib/lists/sorting';
import { readPlainNumber } from '@/lib/wire/numbers';
import { asText, type WireRecord } from '@/lib/wire/record';
import { DAY, inPeriod } from '../../access';
import type {
  ClaimLine,
  ClaimsRevision,
  Inventory,
  InventoryLine,
  Marketplace,
  ReturnedGroup,
  SummaryRow,
} from '../../sample/marketplace/records';
import { sentBoxes } from '../../sample/marketplace/rows';
import { hasStatus } from '../../sample/marketplace/summary';

/** What an address asks for. */
export type Query = Readonly<Record<string, string>>;

/** A group with those of its lines that the filters leave; one without any is not found. */
interface Found<Group, Line> {
  group: Group;
  lines: readonly Line[];
}

function groupsWith<Group, Line>(
  groups: readonly Group[],
  linesOf: (group: Group) => readonly Line[],
): Found<Group, Line>[] {
  // A group that has no lines to begin with is dropped as well, even when no filter is set.
  return groups.map((group) => ({ group, lines: linesOf(group) })).filter(({ lines }) => lines.length > 0);
}

/** What every list of the section can be narrowed by. */
function readFilter(query: Query) {
  const from = asText(query.dateFrom);
  const to = asText(query.dateTo);
  // A malformed date counts as not given. As a text, '9999' sorts after the ISO day of any earlier
  // year, which leaves the period open at its end.
  const period = { from: DAY.test(from) ? from : '', to: DAY.test(to) ? to : '9999' };
  const boxId = asText(query.boxId).toLowerCase();
  const search = asText(query.q).toLowerCase();
  return {
    holdsDay: (day: string) => inPeriod(day, period),
    // An empty `boxId` is part of every text, so it lets all boxes through. The search needs a hit
    // in just one of the values.
    holds: (box: string, values: readonly unknown[]) =>
      box.includes(boxId) && (!search || values.some((value) => asText(value).toLowerCase().includes(search))),
  };
}

/** A list is narrowed by a part of the number; `view` is left out by who wants the lines of one inventory. */
export function findInventories({ inventories }: Marketplace, query: Query): Found<Inventory, InventoryLine>[] {
  const filter = readFilter(query);
  const number = asText(query.inventoryNumber);
  const asked = inventories
    .newestFirst()
    .filter(({ id }) => (query.view === undefined ? id === number : id.includes(number)))
    .filter(({ createdAt }) => filter.holdsDay(isoDate(createdAt)));
  // The inventory's id is among the searched values, so a search for it keeps all lines that pass
  // the box filter.
  return groupsWith(asked, ({ id, lines }) =>
    lines.filter((line) => filter.holds(line.boxNumber, [id, ...Object.values(line)])),
  );
}

export function findReturned(market: Marketplace, query: Query): Found<ReturnedGroup, WireRecord>[] {
  const filter = readFilter(query);
  const sent = sentBoxes(market);
  const asked = market.returned.newestFirst().filter(({ uploadedAt }) => filter.holdsDay(isoDate(uploadedAt)));
  // The search covers the box's own fields and those of the sent box, the latter winning where
  // names coincide. The resulting line carries only `boxId` and the sent fields; for a box never
  // sent, just `boxId`.
  return groupsWith(asked, ({ documentNumber, boxes }) =>
    boxes
      .filter((box) => filter.holds(box.boxId, [documentNumber, ...Object.values({ ...box, ...sent.get(box.boxId) })]))
      .map(({ boxId }) => ({ boxId, ...sent.get(boxId) })),
  );
}

export function findClaims(market: Marketplace, query: Query): Found<ClaimsRevision, ClaimLine>[] {
  const filter = readFilter(query);
  const boxes = new Map<string, string>();
  // Claim lines know only their barcode, so the way from barcode to box is built when a box is
  // asked for. Otherwise the box stays '' and passes the empty filter.
  if (query.boxId) {
    for (const { lines } of market.inventories.newestFirst()) {
      for (const { shk, boxNumber } of lines) boxes.set(shk, boxNumber);
    }
  }
  const asked = market.claims.newestFirst().filter(({ uploadedAt }) => filter.holdsDay(isoDate(uploadedAt)));
  return groupsWith(asked, ({ sourceFilename, lines }) =>
    lines.filter(({ shk, columns }) => filter.holds(boxes.get(shk) ?? '', [sourceFilename, ...Object.values(columns)])),
  );
}

export function findSummary({ summary }: Marketplace, query: Query): SummaryRow[] {
  const filter = readFilter(query);
  const claim = asText(query.claimNumber);
  const status = asText(query.filterLogisticsStatus);
  // A row has to meet all conditions. The claim number matches by a part, and `onlyNotInInbound`
  // counts only when it is exactly "true".
  return summary.rows.filter(
    ({ row, day, claimId, ...entry }) =>
      (query.onlyNotInInbound !== 'true' || !entry.hasInbound) &&
      (!status || hasStatus(entry, status)) &&
      (!claim || claimId.includes(claim)) &&
      filter.holdsDay(day) &&
      filter.holds(asText(row.boxId), [claimId, ...Object.values(row)]),
  );
}

/** The asked page in the asked order. */
export function pageOf(rows: readonly WireRecord[], query: Query): { items: WireRecord[]; total: number } {
  const limit = Number(query.limit) || 50;
  // Page 3 with a limit of 50 starts at row 100; a missing, zero or negative page counts as the
  // first.
  const start = (Math.max(1, Number(query.page) || 1) - 1) * limit;
  const { sortBy: column } = query;
  // Sorts all rows before the cut, as sorting a single page would leave the order across pages
  // wrong.
  const sorted = column ? sortBy(rows, (row) => sortKey(row[column]), query.sortDir === 'desc' ? 'desc' : 'asc') : rows;
  return { items: sorted.slice(start, start + limit), total: rows.length };
}

/** Some amounts are texts. */
const sortKey = (value: unknown): string | number => readPlainNumber(value) ?? asText(value);
