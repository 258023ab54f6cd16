/*
 * Hands PaperList the orders that a company has placed for reconciliation acts, with their load
 * state, columns and a builder for cards. An order's state is reduced to two cases by isSent, and
 * the table, the card and the shared text all take their wording from statusText. The code has no
 * branch for service mode, since the orders belong to a single company there too.
 */
import type { SverkaRequest } from '@/lib/documents/papers';
import { AppBadge } from '@/ui/AppBadge';
import type { Column } from '@/ui/tables/columns';
import { DocumentCardFrame, DocumentCardLine } from '../cards/DocumentCardFrame';
import { PaperList, type PaperSectionProps } from '../papers/PaperList';
import { dayCell } from '../papers/paperCells';
import { shareDocumentText } from '../shareDocumentText';
import type { SverkiCatalog } from './useSverkiCatalog';

/**
 * Only the members about orders are taken from the catalog, so the compiler reports it here when
 * one of them is renamed or changes its type.
 */
type SverkaRequestsProps = PaperSectionProps &
  Pick<SverkiCatalog, 'sverkiRequests' | 'sverkiRequestsLoading' | 'sverkiRequestsError' | 'reloadSverkiRequests'>;

const COLUMNS: readonly Column<SverkaRequest>[] = [
  { key: 'contract', title: 'Договор', width: 21, cell: ({ contract }) => contract || '—' },
  { key: 'periodFrom', title: 'Период с', width: 7, cell: ({ periodFrom }) => dayCell(periodFrom) },
  { key: 'periodTo', title: 'Период по', width: 7, cell: ({ periodTo }) => dayCell(periodTo) },
  { key: 'createdAt', title: 'Создана', width: 7, cell: ({ createdAt }) => dayCell(createdAt) },
  { key: 'status', title: 'Статус', width: 11, cell: statusPill },
];

/** The acts that the company has ordered. */
export function SverkaRequests(props: SverkaRequestsProps) {
  const { isDocFavorite, toggleDocFavorite } = props;
  return (
    <PaperList
      {...props}
      label="Заявки на акт сверки"
      rows={props.sverkiRequests}
      loading={props.sverkiRequestsLoading}
      loadingText="Загрузка заявок..."
      error={props.sverkiRequestsError}
      onRetry={props.reloadSverkiRequests}
      emptyText="Заявок пока нет"
      columns={COLUMNS}
      card={(request) => {
        // The prefix keeps an order's mark apart from that of an act with the same id, as both are
        // kept under 'reconciliation'.
        const id = `request-${request.id}`;
        return (
          <DocumentCardFrame
            head={`Договор: ${request.contract || '—'}`}
            onShare={() => shareRequest(request)}
            isFavorite={isDocFavorite('reconciliation', id)}
            onToggleFavorite={() => toggleDocFavorite('reconciliation', id)}
          >
            <DocumentCardLine>
              <span>С: {dayCell(request.periodFrom)}</span>
              <span>По: {dayCell(request.periodTo)}</span>
            </DocumentCardLine>
            <DocumentCardLine end={statusPill(request)}>{dayCell(request.createdAt)}</DocumentCardLine>
          </DocumentCardFrame>
        );
      }}
    />
  );
}

/**
 * Only the exact value 'edo_sent' counts as sent. Any other status, also an empty or unknown one,
 * is shown as still waiting: "new" would give 'Ожидает формирования' in the info tone.
 */
const isSent = ({ status }: SverkaRequest) => status === 'edo_sent';
const statusText = (request: SverkaRequest) => (isSent(request) ? 'Отправлена в ЭДО' : 'Ожидает формирования');

/**
 * This has to stay a function declaration. COLUMNS refers to it while the module is loading, when
 * a const declared down here could not be read yet.
 */
function statusPill(request: SverkaRequest) {
  return <AppBadge tone={isSent(request) ? 'success' : 'info'}>{statusText(request)}</AppBadge>;
}

/**
 * The contract line is kept even without a contract and then shows a dash, while an empty period
 * or creation date passes its falsy value instead of a line. Dates go out as they are stored, not
 * through dayCell as on the card.
 */
function shareRequest(request: SverkaRequest) {
  const { id, contract, periodFrom, periodTo, createdAt } = request;
  return shareDocumentText(`Акт сверки #${id}`, [
    `Заявка на акт сверки #${id}`,
    `Договор: ${contract || '—'}`,
    periodFrom && `Период с: ${periodFrom}`,
    periodTo && `Период по: ${periodTo}`,
    createdAt && `Создана: ${createdAt}`,
    `Статус: ${statusText(request)}`,
  ]);
}
