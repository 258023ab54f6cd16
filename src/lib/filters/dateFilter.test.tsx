import { expect, test } from 'vitest';
import { renderHook } from 'vitest-browser-react';
import { DATE_FILTER_STORAGE_KEY, saveDateFilterState } from '@/lib/dates/dateFilterState';
import { useDateFilterState } from './dateFilter';
import { firePullRefresh } from './events';

test('a refresh leaves the period that was chosen here, and takes over one that another tab has stored', async () => {
  const { result, act } = await renderHook(() => useDateFilterState(DATE_FILTER_STORAGE_KEY));
  for (const chosen of ['все', 'год'] as const) {
    await act(() => result.current.setDateFilter(chosen));
    await act(firePullRefresh);
    expect(result.current).toMatchObject({ dateFilter: chosen, selectedYearForFilter: null });
  }
  saveDateFilterState({ ...result.current, dateFilter: 'вчера' });
  await act(firePullRefresh);
  expect(result.current.dateFilter).toBe('вчера');
});
