import { Button } from '@mantine/core';
import { type ReactNode, Suspense, useEffect, useState } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import { useAuth } from '@/lib/accounts/useAuth';
import { useLatestLoad } from '@/lib/async/latest';
import { isStaleChunkError } from '@/lib/bundles/staleChunks';
import { fetchCargoRow } from '@/lib/cargo/cargoDetail';
import { prefetchedCargoRow } from '@/lib/cargo/cargoRequests';
import { useCargoFavorites } from '@/lib/cargo/favorites';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { useAppNavigation } from '@/lib/shell/useAppNavigation';
import { ErrorBoundary } from '@/ui/ErrorBoundary';
import { InlineErrorAlert } from '@/ui/InlineErrorAlert';
import { BundleFailure } from '@/ui/LazyPart';
import { CardLayer } from '@/ui/layers/CardLayer';
import { Spinner } from '@/ui/Spinner';
import styles from './InPlaceCards.module.css';
import { ActDetailModal, CargoDetailsModal, InvoiceDetailModal } from './lazyScreens';

export interface CargoOpening {
  id: number;
  /** As it was passed: a message about a missing cargo repeats it letter by letter. */
  number: string;
  inn: string;
  /** A row that was handed in; without one the cargo is asked for. */
  row: Perevozka | null;
}

export interface DocumentOpening {
  /** Every opening has an id of its own: a card opened again is a new card, on top of the others. */
  id: number;
  row: unknown;
}

interface InPlaceCardsProps {
  useServiceRequest: boolean;
  cargo: CargoOpening | null;
  invoice: DocumentOpening | null;
  act: DocumentOpening | null;
  onCloseCargo: () => void;
  onCloseInvoice: () => void;
  onCloseAct: () => void;
}

/** Cargo, invoice and UPD cards over the open screen; the one opened last is on top. */
export function InPlaceCards(props: InPlaceCardsProps) {
  const { useServiceRequest, cargo, invoice, act, onCloseCargo, onCloseInvoice, onCloseAct } = props;
  const { activeAccount } = useAuth();
  const { openCargoInPlace, openInvoiceInPlace } = useAppNavigation();
  const auth = useCardAuth();
  if (!activeAccount || !auth) return null;
  const showSums = !activeAccount.isRegisteredUser || activeAccount.financialAccess !== false;
  return (
    <>
      {invoice && (
        <CardPlace key={invoice.id} onClose={onCloseInvoice}>
          <InvoiceDetailModal
            item={invoice.row}
            isOpen
            onClose={onCloseInvoice}
            onOpenCargo={openCargoInPlace}
            auth={auth}
            useServiceRequest={useServiceRequest}
            showSums={showSums}
          />
        </CardPlace>
      )}
      {act && (
        <CardPlace key={act.id} onClose={onCloseAct}>
          <ActDetailModal
            item={act.row}
            isOpen
            onClose={onCloseAct}
            onOpenInvoice={openInvoiceInPlace}
            onOpenCargo={openCargoInPlace}
            auth={auth}
            useServiceRequest={useServiceRequest}
            showSums={showSums}
          />
        </CardPlace>
      )}
      {cargo && (
        <CardPlace key={cargo.id} onClose={onCloseCargo}>
          <CargoInPlace
            opening={cargo}
            auth={auth}
            useServiceRequest={useServiceRequest}
            showSums={showSums}
            onClose={onCloseCargo}
          />
        </CardPlace>
      )}
    </>
  );
}

interface CardPlaceProps {
  onClose: () => void;
  children: ReactNode;
}

/** Each card loads and fails by itself: the screen and the other cards stay as they are. */
function CardPlace({ onClose, children }: CardPlaceProps) {
  return (
    <ErrorBoundary fallback={(error, retry) => <FailedCard error={error} onRetry={retry} onClose={onClose} />}>
      <Suspense fallback={<LoadingCard onClose={onClose} />}>{children}</Suspense>
    </ErrorBoundary>
  );
}

/** Credentials of the active account for its active company. */
function useCardAuth(): AuthRecord | null {
  const { auth, activeAccount } = useAuth();
  if (!auth || !activeAccount) return null;
  const inn = activeAccount.activeCustomerInn || activeAccount.customers?.[0]?.inn;
  return { ...auth, inn: inn || undefined };
}

interface CargoInPlaceProps {
  opening: CargoOpening;
  auth: AuthRecord;
  useServiceRequest: boolean;
  showSums: boolean;
  onClose: () => void;
}

function CargoInPlace({ opening, auth, useServiceRequest, showSums, onClose }: CargoInPlaceProps) {
  const { openInvoiceInPlace, openActInPlace } = useAppNavigation();
  const { isFavorite, toggleFavorite } = useCargoFavorites();
  // In service mode the header hides the company that was chosen before.
  const inn = opening.inn || (useServiceRequest ? undefined : auth.inn);
  const { activeAccount } = useAuth();
  // Staff see what the customer sees, whoever of its companies only receives.
  const isStaff = useServiceRequest || activeAccount?.accessAllInns === true;
  const companies = isStaff ? [] : (activeAccount?.customers ?? []);
  const { row, loading, error, reload } = useCargoRow(
    opening,
    { ...auth, inn },
    companies.map((company) => company.inn),
  );

  // The card's bundle and its row come side by side. When the bundle fails, drawing the card tells.
  useEffect(() => void CargoDetailsModal.preload().catch(() => undefined), []);

  if (loading) return <LoadingCard onClose={onClose} />;
  if (error) {
    return (
      <MessageCard label="Ошибка" onClose={onClose}>
        <InlineErrorAlert message={error} onRetry={reload} />
      </MessageCard>
    );
  }
  if (!row) {
    return (
      <MessageCard label="Перевозка не найдена" onClose={onClose}>
        <h2>Перевозка не найдена</h2>
        <p>№ {opening.number}</p>
      </MessageCard>
    );
  }
  return (
    <CargoDetailsModal
      item={row}
      isOpen
      onClose={onClose}
      auth={{ ...auth, inn }}
      showSums={showSums}
      useServiceRequest={useServiceRequest}
      isFavorite={isFavorite}
      onToggleFavorite={toggleFavorite}
      onOpenInvoice={openInvoiceInPlace}
      onOpenAct={openActInPlace}
    />
  );
}

/** The row of the card: the one handed in, else the back end's answer. */
function useCargoRow({ number, row: given }: CargoOpening, auth: AuthRecord, ownInns: readonly string[]) {
  const { login, password, inn, isRegisteredUser } = auth;
  const [handedIn] = useState(() => given && prefetchedCargoRow(given, number));
  const load = useLatestLoad(given ? null : () => fetchCargoRow(auth, number, ownInns), [
    number,
    login,
    password,
    inn,
    isRegisteredUser,
  ]);
  return { ...load, row: handedIn ?? load.data };
}

function LoadingCard({ onClose }: { onClose: () => void }) {
  return (
    <CardLayer label="Загрузка карточки" onClose={onClose} className={styles.loading}>
      <Spinner height="small" label="Загрузка карточки…" />
    </CardLayer>
  );
}

interface FailedCardProps {
  error: Error;
  onRetry: () => void;
  onClose: () => void;
}

function FailedCard({ error, onRetry, onClose }: FailedCardProps) {
  return (
    <MessageCard label="Ошибка" onClose={onClose}>
      {isStaleChunkError(error) ? (
        <BundleFailure error={error} onRetry={onRetry} />
      ) : (
        <InlineErrorAlert
          message="Не удалось показать карточку. Обновите страницу и откройте её снова."
          details={error.message}
        />
      )}
    </MessageCard>
  );
}

interface MessageCardProps {
  label: string;
  onClose: () => void;
  children: ReactNode;
}

/** In place of a card that can't be shown. */
function MessageCard({ label, onClose, children }: MessageCardProps) {
  return (
    <CardLayer label={label} onClose={onClose} className={styles.message}>
      {children}
      <Button fullWidth onClick={onClose}>
        Закрыть
      </Button>
    </CardLayer>
  );
}
