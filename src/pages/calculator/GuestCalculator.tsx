/*
 * Offers the calculator to somebody without an account. It runs useCalculator with null for the
 * account, passes every new form to keepForm and names the direction in the address. Ordering goes
 * through GuestOrderDialog, which shares the same calculator, while the draft button on a phone
 * leads to signing in.
 */
import { Button } from '@mantine/core';
import { IconArrowLeft } from '@tabler/icons-react';
import { useEffect, useState } from 'react';
import { replaceAddress } from '@/lib/browser/address';
import { useIsMobile } from '@/lib/browser/media';
import type { Direction } from '@/lib/calculator/transportModes';
import frame from '@/ui/frame.module.css';
import { IconButton } from '@/ui/IconButton';
import { CalculatorScreen } from './CalculatorScreen';
import { createCalcForm } from './calcForm';
import styles from './GuestCalculator.module.css';
import { GuestOrderDialog } from './GuestOrderDialog';
import { isSomethingKept, keepForm } from './savedCalcForm';
import { useCalculator } from './useCalculator';

const USUAL_DIRECTION = 'mow_kgd';

interface GuestCalculatorProps {
  onBack: () => void;
  onRequireAuth?: () => void;
  initialDirection: Direction | null;
}

export function GuestCalculator({ onBack, onRequireAuth, initialDirection }: GuestCalculatorProps) {
  // Whoever comes back finds the route that belongs to what was entered.
  const [openingDirection] = useState<Direction | null>(() => (isSomethingKept('') ? null : USUAL_DIRECTION));
  // A direction given from outside wins. Otherwise the one worked out at the first render counts:
  // null when something was kept, 'mow_kgd' when nothing was. It sits in state because the effect
  // below calls keepForm, and asking again later could give another answer.
  const calculator = useCalculator(null, initialDirection ?? openingDirection);
  const { form } = calculator;
  useEffect(() => keepForm('', form), [form]);
  useDirectionInAddress(form.direction);
  const isMobile = useIsMobile();
  const [ordering, setOrdering] = useState(false);
  const [message, setMessage] = useState('');
  return (
    <>
      <div className={`${frame.frame} ${styles.head}`}>
        <IconButton title="Назад" onClick={onBack}>
          <IconArrowLeft size={20} stroke={1.75} />
        </IconButton>
        {/* The page around it has the first-level heading. */}
        <h2>Расчёт доставки</h2>
      </div>
      <CalculatorScreen
        calculator={calculator}
        withContacts={false}
        message={message}
        orderButton={
          <Button
            disabled={!calculator.order}
            onClick={() => {
              setMessage('');
              // takeOrder may return null, and then the dialog stays closed. The result serves as
              // a yes or no here; the dialog takes the order again when it is sent.
              setOrdering(calculator.takeOrder() !== null);
            }}
          >
            {isMobile ? 'Оформить' : 'Оформить заявку'}
          </Button>
        }
        draftButton={
          isMobile && (
            <Button
              variant="default"
              onClick={() => {
                // The message is set first, so the press has an answer even when no onRequireAuth
                // was passed.
                setMessage('Войдите в кабинет, чтобы сохранить черновик');
                onRequireAuth?.();
              }}
            >
              Черновик
            </Button>
          )
        }
      />
      {ordering && (
        <GuestOrderDialog
          calculator={calculator}
          onClose={() => setOrdering(false)}
          // A second press must not send the same order again.
          onOrdered={() => calculator.setForm(createCalcForm(form.direction))}
        />
      )}
    </>
  );
}

/** The address names the direction for a reload and for the browser's way back: a link decides it, and these are none. */
function useDirectionInAddress(direction: Direction): void {
  useEffect(
    () =>
      replaceAddress(({ searchParams }) => {
        // An address without the parameter counts as 'mow_kgd' and is left alone for that route.
        // Turning to 'kgd_mow' writes the parameter; turning back finds 'kgd_mow' there and writes
        // 'mow_kgd' over it.
        if ((searchParams.get('direction') ?? USUAL_DIRECTION) !== direction) searchParams.set('direction', direction);
      }),
    [direction],
  );
}
