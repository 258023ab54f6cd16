/*
 * Shows a sending's parcels summed up by customer or by receiver, with lines that open to the
 * shipments of that party. The same rows feed the table and the bar above it, while the ticked and
 * the opened keys live in the details state that comes in through the props. For users who may
 * edit planned dates, the bar turns the ticked lines into cargo numbers and passes them to the
 * action that queues the job.
 */
import type { Column } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import { GroupedTable } from '@/ui/tables/GroupedTable';
import { JobMessage, PlanDateMenu } from '../PlanDateMenu';
import type { PartyGroup } from '../parties';
import { RowCheckBox, withKey, withoutKeys } from '../RowCheckBox';
import { density, densityBand, formatDensity } from '../sendingFigures';
import type { SendingDetailsState } from '../useSendingDetails';
import type { SendingsPage } from '../useSendingsPage';
import { cargoColumns, measureColumns, partyColumn, plannedArrivalColumn, positionColumn } from './detailColumns';
import {
  buildPartyCargoRows,
  type DetailSource,
  groupParcelsByParty,
  type Measures,
  type PartyRow,
  type SendingCargoRow,
  sortDetailRows,
  sumGroupTotals,
} from './detailRows';
import styles from './details.module.css';

interface SendingByPartyTableProps extends Pick<SendingsPage, 'details' | 'actions' | 'canEditPlanDate' | 'showSums'> {
  source: DetailSource;
  /**
   * Decides both how the parcels are grouped and which wording the table uses.
   */
  group: PartyGroup;
  /** Of the sending. */
  rowKey: string;
  openCargo: (number: string) => void;
}

/**
 * Being a Record over PartyGroup, it makes the compiler ask for texts as soon as a group is added.
 */
const TEXTS: Record<PartyGroup, { title: string; all: string; one: string; selected: string }> = {
  customer: {
    title: 'Заказчик',
    all: 'Выбрать всех заказчиков',
    one: 'Выбрать заказчика',
    selected: 'Выбрано заказчиков',
  },
  receiver: {
    title: 'Получатель',
    all: 'Выбрать всех получателей',
    one: 'Выбрать получателя',
    selected: 'Выбрано получателей',
  },
};

/**
 * The key starts with the rowKey of the sending, so "Вега" in sending 41 is "41::Вега" and is not
 * mixed up with the same party in another sending.
 */
const partyKey = ({ key }: PartyRow) => key;

/** One line for each customer or receiver, with what they have in the sending and how dense it is. */
export function SendingByPartyTable(props: SendingByPartyTableProps) {
  const { source, group, rowKey, details, actions, canEditPlanDate, showSums, openCargo } = props;
  const { sendingsSummarySort: sort, expandedPartyKey, setExpandedPartyKey } = details;
  const rows = sortDetailRows(groupParcelsByParty(source, rowKey, group), sort.column ?? 'index', sort.order);
  // The party column puts its own caption into the totals; it has to follow the spread, or the
  // dash from partyColumn would win.
  const columns: Column<PartyRow>[] = [
    ...(canEditPlanDate ? [selectColumn(rows, group, details)] : []),
    positionColumn,
    { ...partyColumn(TEXTS[group].title), opens: true, total: 'Итого' },
    ...measureColumns(showSums, source),
    densityColumn,
    plannedArrivalColumn(source.plannedArrivalDate),
  ];
  // A single key is kept as the opened one, so opening a line closes the one before it, and a
  // click on the opened line sets null.
  return (
    <>
      {canEditPlanDate && <PartyPlanDateBar rows={rows} group={group} details={details} actions={actions} />}
      <GroupedTable
        label={`${TEXTS[group].title} и груз`}
        columns={columns}
        rows={rows}
        keyOf={partyKey}
        sort={sort}
        sortHint="Сортировка"
        totals="below"
        box="30rem"
        openKey={expandedPartyKey}
        onToggle={(key) => setExpandedPartyKey(key === expandedPartyKey ? null : key)}
        openHint="Показать перевозки"
        closeHint="Свернуть перевозки"
        content={(party) => (
          <PartyCargoRows source={source} group={group} party={party} showSums={showSums} openCargo={openCargo} />
        )}
      />
      <p className={styles.legend}>
        Плотность (идеал 200): <b data-band="good">зелёный 180-220</b>, <b data-band="fair">жёлтый 150-179 / 221-260</b>
        , <b data-band="bad">красный {'<150 / >260'}</b>
      </p>
    </>
  );
}

/**
 * Takes any set of measures, so a line and the totals are rated and coloured by the same code.
 */
function Density({ of: { weight, volume } }: { of: Measures }) {
  const value = density(weight, volume);
  return (
    <b className={styles.density} data-band={densityBand(value)}>
      {formatDensity(value)}
    </b>
  );
}

/**
 * A row has no density field, so sorting by this key relies on the separate case in
 * sortDetailRows.
 */
const densityColumn: Column<PartyRow> = {
  key: 'density',
  title: 'Плотность',
  width: 5.5,
  figures: true,
  sortBy: true,
  cell: (row) => <Density of={row} />,
  // Density of the summed weight and volume, not a mean of the lines. Weights of 300 and 100 on
  // volumes of 1 and 3 are rated as 400 on 4, so big loads count for more.
  total: (rows) => <Density of={sumGroupTotals(rows)} />,
};

/**
 * The box in the head replaces the whole set, with the keys of the current rows or with nothing,
 * while the box of a line changes only its own key. The length check matters because every() is
 * true for an empty list, which would show the head box as ticked over no lines.
 */
function selectColumn(
  rows: readonly PartyRow[],
  group: PartyGroup,
  { selectedPartyKeys: selected, setSelectedPartyKeys }: SendingDetailsState,
): Column<PartyRow> {
  const { all, one } = TEXTS[group];
  return {
    key: 'select',
    title: all,
    width: 2.75,
    grow: 0,
    head: (
      <RowCheckBox
        label={all}
        checked={rows.length > 0 && rows.every(({ key }) => selected.has(key))}
        onChange={(isIn) => setSelectedPartyKeys(new Set(isIn ? rows.map(partyKey) : []))}
      />
    ),
    cell: ({ key, party }) => (
      <RowCheckBox
        label={`${one} ${party}`}
        checked={selected.has(key)}
        onChange={(isIn) => setSelectedPartyKeys(withKey(selected, key, isIn))}
      />
    ),
  };
}

interface PartyPlanDateBarProps extends Pick<SendingByPartyTableProps, 'group' | 'details' | 'actions'> {
  rows: readonly PartyRow[];
}

/** Queues a planned arrival for what the selected parties have in the sending. */
function PartyPlanDateBar({ rows, group, details, actions }: PartyPlanDateBarProps) {
  const { selectedPartyKeys, setSelectedPartyKeys } = details;
  // Narrows the shared set to the rows of this table: ticked keys that are not among them are
  // neither counted nor sent.
  const selected = rows.filter(({ key }) => selectedPartyKeys.has(key));
  // A shipment that two ticked receivers share comes up twice: "Альтаир" with 0000-100 and "Вега"
  // with 0000-100 and 99 give three entries. A party whose parcels have no cargo number adds none,
  // though it counts as selected.
  const numbers = selected.flatMap(({ cargoNumbers }) => cargoNumbers);
  // The ticks go only once the job is queued; otherwise they stay, so the user can try again. The
  // update works on the current set and takes out just the keys ticked when the job was sent, so
  // that ticks added during the wait survive.
  const apply = async () => {
    const isQueued = await actions.applyByCustomerPlanDate(numbers, group);
    if (isQueued) setSelectedPartyKeys((keys) => withoutKeys(keys, selectedPartyKeys));
  };
  return (
    <div className={styles.bar}>
      <span>
        {TEXTS[group].selected}: <b>{selected.length}</b>
      </span>
      <PlanDateMenu job={actions.partyPlanDate} disabled={selected.length === 0} onApply={() => void apply()} />
      <JobMessage job={actions.partyPlanDate} />
    </div>
  );
}

const cargoKey = ({ cargo }: SendingCargoRow) => cargo;

interface PartyCargoRowsProps extends Pick<SendingByPartyTableProps, 'source' | 'group' | 'showSums' | 'openCargo'> {
  party: PartyRow;
}

/**
 * The content of an opened line. The shipments keep the order of the parcels, as no sort is passed
 * to the table.
 */
function PartyCargoRows({ source, group, party, showSums, openCargo }: PartyCargoRowsProps) {
  const rows = buildPartyCargoRows(source, party, group);
  // Happens for a party whose parcels all lack a cargo number, since there is no shipment to list.
  if (rows.length === 0) return null;
  const columns = [
    positionColumn,
    ...cargoColumns(openCargo),
    ...measureColumns(showSums, source),
    partyColumn(TEXTS[group].title),
    plannedArrivalColumn(source.plannedArrivalDate),
  ];
  return <DataTable label={`Перевозки: ${party.party}`} columns={columns} rows={rows} keyOf={cargoKey} box="20rem" />;
}
