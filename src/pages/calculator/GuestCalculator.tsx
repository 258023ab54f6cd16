import { Button } from '@mantine/core';
import { useEffect, useState } from 'react';
import { useIsMobile } from '@/lib/browser/media';
import type { Direction } from '@/lib/calculator/transportModes';
import { CalculatorScreen } from './CalculatorScreen';
import { createCalcForm } from './calcForm';
import { GuestOrderDialog } from './GuestOrderDialog';
import { keepVisitorForm } from './savedCalcForm';
import { useCalculator } from './useCalculator';

interface GuestCalculatorProps {
  onBack: () => void;
  onRequireAuth?: () => void;
  initialDirection: Direction | null;
}

export function GuestCalculator({ onBack, onRequireAuth, initialDirection }: GuestCalculatorProps) {
  const calculator = useCalculator(null, initialDirection);
  useEffect(() => keepVisitorForm(calculator.form), [calculator.form]);
  const isMobile = useIsMobile();
  const [ordering, setOrdering] = useState(false);
  const [message, setMessage] = useState('');
  return (
    <>
      <CalculatorScreen
        calculator={calculator}
        heading="h2"
        onBack={onBack}
        withContacts={false}
        message={message}
        actions={
          <>
            {isMobile && (
              <Button
                variant="default"
                onClick={() => {
                  setMessage('Войдите в кабинет, чтобы сохранить черновик');
                  onRequireAuth?.();
                }}
              >
                Черновик
              </Button>
            )}
            <Button
              disabled={!calculator.order}
              onClick={() => {
                setMessage('');
                setOrdering(true);
              }}
            >
              {isMobile ? 'Оформить' : 'Оформить заявку'}
            </Button>
          </>
        }
      />
      {ordering && (
        <GuestOrderDialog
          calculator={calculator}
          onClose={() => setOrdering(false)}
          // A second press must not send the same order again.
          onOrdered={() => calculator.setForm(createCalcForm(calculator.form.direction))}
        />
      )}
    </>
  );
}
