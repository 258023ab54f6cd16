/*
 * Puts together the claims list, as table columns and as cards, with the actions for each claim
 * and the dialog that is open. The state comes in through the props from the catalog: the buttons
 * call its functions, and ClaimDialogs renders whichever dialog claimDialog names. Small helpers
 * make the number and the amount, so that a claim reads the same in the table and on its card.
 */
import { type ReactNode, useMemo } from 'react';
import { type Claim, claimStatusLook } from '@/lib/claims/claimModel';
import { FIRST_DAY } from '@/lib/dates/dateFilterState';
import { dayAndMonth } from '@/lib/dates/format';
import type { DateRange } from '@/lib/dates/periods';
import { readDate } from '@/lib/documents/papers';
import { formatRub } from '@/lib/format/money';
import type { AppNavigation } from '@/lib/shell/useAppNavigation';
import { CargoNumberLink } from '@/ui/cargo/links';
import { EmptyNote } from '@/ui/EmptyNote';
import type { Column } from '@/ui/tables/columns';
import { DocumentCardFrame, DocumentCardLine } from '../cards/DocumentCardFrame';
import { PaperList, type PaperSectionProps } from '../papers/PaperList';
import { dayCell } from '../papers/paperCells';
import { shareDocumentText } from '../shareDocumentText';
import { ClaimButtons, type ClaimOperations } from './ClaimButtons';
import { ClaimDetailModal } from './ClaimDetailModal';
import { ClaimEditorModal } from './ClaimEditorModal';
import { ClaimReplyModal } from './ClaimReplyModal';
import { ClaimStatusBadge } from './ClaimStatusBadge';
import styles from './ClaimsSection.module.css';
import type { ClaimsCatalog } from './useClaimsCatalog';

interface ClaimsSectionProps extends PaperSectionProps, ClaimsCatalog {
  /**
   * Takes its type from the navigation, so a changed signature there shows up here when compiling.
   */
  onOpenCargo: AppNavigation['openCargoInPlace'];
}

/** The customer's claims, with all that can be done about them. */
export function ClaimsSection(props: ClaimsSectionProps) {
  const { isDocFavorite, toggleDocFavorite } = props;
  const columns = useClaimColumns(props);
  // The note has the role "status", so screen readers announce it without the focus being moved.
  // The dialogs stand beside the list and not inside a card or a row, so an open one doesn't
  // depend on its claim still being listed.
  return (
    <>
      {props.isSavedClaimHidden && (
        <p role="status" className={styles.saved}>
          Претензия сохранена
        </p>
      )}
      <PaperList
        {...props}
        choices={[props.claimsStatusFilter, props.claimsCustomerFilter]}
        label="Претензии"
        rows={props.filteredClaims}
        loading={props.claimsLoading}
        loadingText="Загрузка претензий..."
        error={props.claimsError}
        onRetry={props.reloadClaims}
        actionError={props.claimActionError}
        emptyText={noClaimsText(props.claimsPeriod)}
        columns={columns}
        card={(claim) => (
          <DocumentCardFrame
            head={claimNumberOf(claim)}
            date={readDate(claim.createdAt)}
            onShare={() => shareClaim(claim)}
            isFavorite={isDocFavorite('claims', claim.id)}
            onToggleFavorite={() => toggleDocFavorite('claims', claim.id)}
          >
            <DocumentCardLine end={<ClaimStatusBadge status={claim.status} />}>
              Перевозка: {claim.cargoNumber || '—'}
            </DocumentCardLine>
            <p className={styles.description}>{claim.description || '—'}</p>
            <DocumentCardLine end={<b>{amountText(claim)}</b>}>Сумма</DocumentCardLine>
            <DocumentCardLine parted>
              <ClaimButtons claim={claim} {...props} />
            </DocumentCardLine>
          </DocumentCardFrame>
        )}
      />
      <ClaimDialogs {...props} />
    </>
  );
}

/** Whoever looks for an older claim must not take it for lost. */
function noClaimsText({ dateFrom, dateTo }: DateRange): ReactNode {
  const text = 'Претензий пока нет';
  // When the period starts at FIRST_DAY, no earlier claims are cut off and a hint about the period
  // would only mislead. With any later start the hint names both ends, so that the reader can
  // think of widening it.
  if (dateFrom === FIRST_DAY) return text;
  return <EmptyNote title={text} hint={`за период ${dayAndMonth(dateFrom)} – ${dayAndMonth(dateTo)}`} />;
}

/**
 * An empty number falls back to the id just as a missing one does, hence || and not ??. Claim 42
 * without a number becomes "#42".
 */
const claimNumberOf = ({ claimNumber, id }: Claim): string => claimNumber || `#${id}`;

/**
 * Compared with null and not tested for truth, so that an amount of 0 is formatted and doesn't
 * turn into a dash.
 */
const amountText = ({ requestedAmount }: Claim): string =>
  requestedAmount === null ? '—' : formatRub(requestedAmount);

function useClaimColumns(props: ClaimsSectionProps): Column<Claim>[] {
  // Taken out one by one to serve as dependencies below. The props object is new on each render,
  // and depending on it would rebuild the columns every time.
  const { onOpenCargo, runningClaimIds, openClaimDetailModal, openDraftEditor, openClaimReplyModal, runClaimAction } =
    props;
  // The set of running ids is a dependency because the cells with the buttons read it. The catalog
  // must therefore supply a new set whenever an action starts or ends; one changed in place would
  // leave the old columns, and their buttons, as they were.
  return useMemo(() => {
    // The type makes the compiler complain if an operation that ClaimButtons needs is forgotten
    // here. A new one must also be added to the dependencies, or the cells would go on calling an
    // outdated function.
    const operations: ClaimOperations = {
      runningClaimIds,
      openClaimDetailModal,
      openDraftEditor,
      openClaimReplyModal,
      runClaimAction,
    };
    return [
      { key: 'number', title: 'Номер', width: 5.5, grow: 0, cell: claimNumberOf },
      { key: 'date', title: 'Дата', width: 7.25, grow: 0, cell: ({ createdAt }) => dayCell(readDate(createdAt)) },
      {
        key: 'cargo',
        title: 'Перевозка',
        width: 6,
        grow: 0,
        cell: ({ cargoNumber }) => <CargoNumberLink number={cargoNumber} onOpen={onOpenCargo} />,
      },
      {
        key: 'status',
        title: 'Статус',
        width: 9.75,
        grow: 0,
        cell: ({ status }) => (
          <span className={styles.status}>
            <ClaimStatusBadge status={status} />
          </span>
        ),
      },
      {
        key: 'description',
        title: 'Суть',
        width: 13,
        cell: ({ description }) => <p className={styles.description}>{description || '—'}</p>,
      },
      { key: 'amount', title: 'Сумма', width: 7, grow: 0, figures: true, cell: amountText },
      {
        key: 'actions',
        title: 'Действия',
        below: true,
        cell: (claim) => <ClaimButtons claim={claim} {...operations} />,
      },
    ];
  }, [onOpenCargo, runningClaimIds, openClaimDetailModal, openDraftEditor, openClaimReplyModal, runClaimAction]);
}

function shareClaim(claim: Claim) {
  const number = claimNumberOf(claim);
  // Two entries may be something other than text: the date is falsy when the claim has none, and
  // the amount is false when it is null. The cargo number and the description keep their lines and
  // show a dash instead.
  return shareDocumentText(`Претензия ${number}`, [
    `Претензия: ${number}`,
    claim.createdAt && `Дата: ${claim.createdAt}`,
    `Перевозка: ${claim.cargoNumber || '—'}`,
    `Статус: ${claimStatusLook(claim.status).label}`,
    `Суть: ${claim.description || '—'}`,
    claim.requestedAmount !== null && `Сумма: ${formatRub(claim.requestedAmount)}`,
  ]);
}

function ClaimDialogs(props: ClaimsSectionProps) {
  const { claimDialog, claimsAuth, closeClaimDialog, lockUntilListed } = props;
  // A single value with a kind describes what is open, so two of these dialogs can't be open
  // together. With no dialog the kind is undefined and the default case applies.
  switch (claimDialog?.kind) {
    case 'editor':
      // The key gives each draft its own editor: going from draft 5 to draft 6 mounts a fresh form
      // and doesn't carry over what was typed. A new claim has null as its id, so its cargo number
      // takes that place.
      return (
        <ClaimEditorModal
          key={claimDialog.editingId ?? claimDialog.cargoNumber}
          auth={claimsAuth}
          editingId={claimDialog.editingId}
          cargoNumber={claimDialog.cargoNumber}
          claimCargoOptions={props.claimCargoOptions}
          perevozkiItems={props.claimCargoRows}
          onClose={closeClaimDialog}
          onSaved={props.onClaimSaved}
        />
      );
    // This dialog and the reply need an account and render nothing without one, while the editor
    // also accepts null.
    case 'detail':
      return claimsAuth && <ClaimDetailModal auth={claimsAuth} id={claimDialog.id} onClose={closeClaimDialog} />;
    case 'reply':
      return (
        claimsAuth && (
          <ClaimReplyModal
            auth={claimsAuth}
            id={claimDialog.id}
            onClose={closeClaimDialog}
            onSent={() => {
              // Closing comes first, so the dialog doesn't stay open while the call below is still
              // at work.
              closeClaimDialog();
              // The promise is not awaited here. The id comes from the claimDialog of this render,
              // so it is still at hand although the dialog has just been closed.
              void lockUntilListed(claimDialog.id);
            }}
          />
        )
      );
    default:
      return null;
  }
}
