/*
 * Follows one summary through a reload and a change of grouping in a real browser page. A single
 * rendered tree is updated step by step, so the component keeps its state between the steps, and
 * their order matters.
 */
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { ListContextProvider } from '@/lib/shell/listContext';
import { renderPart } from '@/testing/render';
import { QuarnDispatchSummary } from './QuarnDispatchSummary';

/**
 * One customer with numbers 118001 to 118075 at 100 each, which makes the 7 500 ₽ expected in the
 * group's row.
 */
const ROWS = Array.from(
  { length: 75 },
  (_, index): Perevozka => ({ Number: String(118001 + index), Customer: 'Янтарный берег', State: 'В пути', Sum: 100 }),
);
const LIST = { useServiceRequest: true, searchText: '', activeInn: '', activeCustomerName: '' };

/**
 * While loading, the rows are empty as well, so nothing but the component's own state can remember
 * the open customer.
 */
function Summary({ loading = false, grouped = true }) {
  return (
    <ListContextProvider value={{ ...LIST, showCustomerColumn: grouped }}>
      <QuarnDispatchSummary
        auth={{ login: '', password: '' }}
        onOpenCargo={() => undefined}
        perevozkiItems={loading ? [] : ROWS}
        perevozkiLoading={loading}
        perevozkiError={null}
        perevozkiMutate={async () => undefined}
      />
    </ListContextProvider>
  );
}

test('a customer has all shipments of the tile, and stays open while they load anew', async () => {
  const { rerender } = await renderPart(<Summary />);
  const customer = page.getByRole('button', { name: 'Янтарный берег' });
  // 75 shipments less the 5 of the preview.
  const more = page.getByRole('button', { name: 'Ещё 70' });
  await expect.element(page.getByText('1 зак. · 75 пер.')).toBeVisible();
  await expect.element(page.getByRole('row', { name: /Янтарный берег/ }).first()).toHaveTextContent(/7\s500\s₽/);
  await customer.click();
  await expect.element(more).toBeVisible();

  // The spinner now takes the place of the table. The button coming back afterwards shows that the
  // open customer was remembered outside it.
  await rerender(<Summary loading />);
  await expect.element(more).not.toBeInTheDocument();
  await rerender(<Summary />);
  await expect.element(more).toBeVisible();

  // Without grouping the limit of 60 rows applies, and the note must name both numbers.
  await rerender(<Summary grouped={false} />);
  await expect.element(page.getByText('60 пер.')).toBeVisible();
  await expect.element(page.getByText('Показаны 60 из 75.')).toBeVisible();
});
