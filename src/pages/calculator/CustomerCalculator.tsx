/*
 * Puts the calculator in front of a customer with an account. The state of useCalculator is shared
 * with useCustomerActions, which restores a draft, saves, orders and opens the offer; both are
 * handed to CalculatorScreen as props and ready-made buttons. While a draft is being restored, a
 * spinner stands in for the whole form. A press comes back as a message or an error on the screen,
 * or as a placed number that opens OrderPlacedDialog. The offer dialog is rendered beside the
 * screen, so it does not depend on the form staying there.
 */
import { Button } from '@mantine/core';
import { useState } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import { useIsMobile } from '@/lib/browser/media';
import { lazyWithChunkReload } from '@/lib/bundles/staleChunks';
import type { CalcOrderRequest } from '@/lib/calculator/records';
import type { Direction } from '@/lib/calculator/transportModes';
import { useListContext } from '@/lib/shell/listContext';
import { InlineErrorAlert } from '@/ui/InlineErrorAlert';
import { PageHead } from '@/ui/PageHead';
import { Spinner } from '@/ui/Spinner';
import { CalculatorScreen } from './CalculatorScreen';
import { OrderPlacedDialog } from './OrderPlacedDialog';
import { useCalculator } from './useCalculator';
import { useCustomerActions } from './useCustomerActions';

/**
 * Loaded on demand. The press that opens the offer awaits preload() first, so the dialog is not
 * rendered before its code has arrived.
 */
const OfferDialog = lazyWithChunkReload(async () => (await import('./OfferDialog')).OfferDialog);

interface CustomerCalculatorProps {
  auth: AuthRecord;
  onBack: () => void;
  restoreDraftId: string | null;
  onDraftConsumed: () => void;
  /** Shows the saved calculations and orders. */
  onOpenRequests: () => void;
  initialDirection: Direction | null;
}

export function CustomerCalculator(props: CustomerCalculatorProps) {
  const { auth, onBack, restoreDraftId, onDraftConsumed, onOpenRequests, initialDirection } = props;
  const calculator = useCalculator(auth, initialDirection);
  const actions = useCustomerActions(calculator, restoreDraftId, onDraftConsumed);
  // busyKey is one lock for the buttons below: while it is 'save', the draft button shows the
  // loader and ordering and the offer are disabled. placedNumber is compared with null and not
  // tested for truth, because an empty number is also an order that was placed, and
  // OrderPlacedDialog has its own text for it.
  const { busyKey, placedNumber } = actions;
  const { form } = calculator;
  const isMobile = useIsMobile();
  const { useServiceRequest, activeCustomerName, activeInn } = useListContext();
  // The name wins over the INN; with neither, the value is falsy and the head gets no eyebrow,
  // even in service mode.
  const customer = activeCustomerName || (activeInn && `ИНН ${activeInn}`);
  /** What the open dialog offers; a price that fails meanwhile does not close it. */
  const [offered, setOffered] = useState<CalcOrderRequest | null>(null);

  return (
    <div>
      <PageHead
        title="Расчёт доставки"
        // In service mode the header doesn't say for whom something is ordered.
        eyebrow={useServiceRequest && customer ? `Заказчик: ${customer}` : undefined}
        onBack={() => {
          actions.leave();
          onBack();
        }}
      />
      {actions.restoring ? (
        <Spinner label="Загрузка черновика…" />
      ) : (
        <CalculatorScreen
          calculator={calculator}
          withContacts
          notice={
            actions.restoreError && <InlineErrorAlert message={actions.restoreError} onRetry={actions.retryRestore} />
          }
          message={actions.message}
          error={actions.error}
          orderButton={
            actions.isOrderLost ? (
              <Button data-one-press onClick={onOpenRequests}>
                Расчёты и заявки
              </Button>
            ) : (
              <Button
                loading={busyKey === 'order'}
                disabled={!calculator.order || busyKey !== null}
                data-one-press
                onClick={actions.placeOrder}
              >
                Оформить
              </Button>
            )
          }
          draftButton={
            <Button
              variant="default"
              loading={busyKey === 'save'}
              disabled={!actions.canSave || busyKey !== null}
              data-one-press
              onClick={actions.saveDraft}
            >
              {isMobile ? 'Черновик' : 'Сохранить черновик'}
            </Button>
          }
          moreActions={
            <Button
              variant="subtle"
              // The pressed one keeps the focus for the dialog to give back.
              disabled={!calculator.order || (busyKey !== null && busyKey !== 'offer')}
              onClick={() => {
                // The order is taken at the moment of the press. Loading the dialog can take a
                // while, and by then calculator.order may be another one or null; the offer has to
                // be for what was on the screen when it was asked for.
                const { order } = calculator;
                actions.openOffer(async () => {
                  await OfferDialog.preload();
                  setOffered(order);
                });
              }}
            >
              Коммерческое предложение
            </Button>
          }
        />
      )}
      {offered && (
        <OfferDialog account={calculator.account} order={offered} form={form} onClose={() => setOffered(null)} />
      )}
      {placedNumber !== null && <OrderPlacedDialog number={placedNumber} onClose={actions.closePlaced} />}
    </div>
  );
}
