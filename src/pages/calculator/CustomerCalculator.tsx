import { Button } from '@mantine/core';
import { Suspense, useEffect, useState } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import { useIsMobile } from '@/lib/browser/media';
import { lazyWithChunkReload } from '@/lib/bundles/staleChunks';
import type { Direction } from '@/lib/calculator/transportModes';
import { InlineErrorAlert } from '@/ui/InlineErrorAlert';
import { Spinner } from '@/ui/Spinner';
import { CalculatorScreen } from './CalculatorScreen';
import { OrderPlacedDialog } from './OrderPlacedDialog';
import { keepVisitorForm } from './savedCalcForm';
import { useCalculator } from './useCalculator';
import { useCustomerActions } from './useCustomerActions';

const OfferDialog = lazyWithChunkReload(async () => (await import('./OfferDialog')).OfferDialog);

interface CustomerCalculatorProps {
  auth: AuthRecord;
  onBack: () => void;
  restoreDraftId: string | null;
  onDraftConsumed: () => void;
  initialDirection: Direction | null;
}

export function CustomerCalculator(props: CustomerCalculatorProps) {
  const { auth, onBack, restoreDraftId, onDraftConsumed, initialDirection } = props;
  const calculator = useCalculator(auth, initialDirection);
  // Taken over once: the next calculation starts anew.
  useEffect(() => keepVisitorForm(null), []);
  const actions = useCustomerActions(calculator, restoreDraftId, onDraftConsumed);
  const isMobile = useIsMobile();
  const [offerOpen, setOfferOpen] = useState(false);
  const { busy, placed } = actions;

  const saveButton = (
    <Button key="save" variant="default" loading={busy === 'saving'} disabled={busy !== ''} onClick={actions.saveDraft}>
      {isMobile ? 'Черновик' : 'Сохранить черновик'}
    </Button>
  );
  const orderButton = (
    <Button
      key="order"
      loading={busy === 'ordering'}
      disabled={!calculator.order || busy !== ''}
      onClick={actions.placeOrder}
    >
      Оформить
    </Button>
  );

  if (actions.restoring) return <Spinner label="Загрузка черновика…" />;
  return (
    <>
      <CalculatorScreen
        calculator={calculator}
        heading="h1"
        onBack={onBack}
        withContacts
        notice={
          actions.restoreError && <InlineErrorAlert message={actions.restoreError} onRetry={actions.retryRestore} />
        }
        message={actions.message}
        error={actions.error}
        // The main button comes first below the price, and last in the bar of a phone, under the thumb.
        actions={isMobile ? [saveButton, orderButton] : [orderButton, saveButton]}
        moreActions={
          <Button variant="subtle" disabled={!calculator.order} onClick={() => setOfferOpen(true)}>
            Коммерческое предложение
          </Button>
        }
      />
      {offerOpen && calculator.order && (
        <Suspense>
          <OfferDialog
            account={calculator.account}
            order={calculator.order}
            form={calculator.form}
            draftId={actions.draftId}
            onDraft={actions.setDraftId}
            onClose={() => setOfferOpen(false)}
          />
        </Suspense>
      )}
      {placed && <OrderPlacedDialog number={placed.nomerZayavki} onClose={actions.startAnew} />}
    </>
  );
}
