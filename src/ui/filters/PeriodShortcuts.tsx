/*
 * Draws two buttons that pass a preset key to `onChoose`: "месяц", or "все", whose caption
 * promises half a year instead of all time when `useServiceRequest` is set in the list context.
 */
import { Button } from '@mantine/core';
import type { DateFilterKey } from '@/lib/dates/dateFilterState';
import { useListContext } from '@/lib/shell/listContext';

/** Longer periods, offered where the chosen one is empty. */
export function PeriodShortcuts({ onChoose }: { onChoose: (preset: DateFilterKey) => void }) {
  const { useServiceRequest } = useListContext();
  return (
    <>
      <Button variant="default" onClick={() => onChoose('месяц')}>
        За месяц
      </Button>
      <Button variant="default" onClick={() => onChoose('все')}>
        {useServiceRequest ? 'За полгода' : 'За всё время'}
      </Button>
    </>
  );
}
