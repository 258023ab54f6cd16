/*
 * Checks what a user sees when a screen throws, a lazy part fails to load or a request fails, and
 * how each of them recovers. The failures are steered from outside the components: a shared flag
 * makes Screen throw, and a mocked loader rejects a set number of times. Console errors are
 * silenced where a failure is expected, since React reports caught errors there too.
 */
import { type ReactNode, useState } from 'react';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { lazyWithChunkReload } from '@/lib/bundles/staleChunks';
import { addUnsavedSource } from '@/lib/forms/unsavedWork';
import { renderPart } from '@/testing/render';
import { ErrorBoundary } from './ErrorBoundary';
import { InlineErrorAlert } from './InlineErrorAlert';
import { LazyPart } from './LazyPart';

/**
 * Read by Screen at every render, so a test can repair the screen between two tries. It outlives a
 * test, hence the reset in beforeEach.
 */
let broken = true;

function Screen() {
  if (broken) throw new Error('Нет поля Number');
  return <p>Грузы</p>;
}

/**
 * Busy is never set back, which holds the alert in its loading state for the check.
 */
function Load() {
  const [busy, setBusy] = useState(false);
  return <InlineErrorAlert message="Нет связи" stale busy={busy} onRetry={() => setBusy(true)} />;
}

describe('ErrorBoundary', () => {
  beforeEach(() => {
    broken = true;
    vi.spyOn(console, 'error').mockImplementation(() => {});
  });

  it('keeps its support code over new tries until the screen works again', async () => {
    const screen = await renderPart(
      <ErrorBoundary>
        <Screen />
      </ErrorBoundary>,
    );
    const alert = screen.getByRole('alert');
    await expect.element(alert).toHaveTextContent(/передайте поддержке код: ui-[a-z\d]+-[a-z\d]{6}\./);
    // The whole text is kept, code included, to be compared after a try that fails again.
    const first = alert.element().textContent;

    await userEvent.click(screen.getByText('Попробовать снова'));
    await expect.element(alert).toBeVisible();
    expect(alert.element().textContent).toBe(first);

    // Must change before the click, as the retry renders Screen anew.
    broken = false;
    await userEvent.click(screen.getByText('Попробовать снова'));
    await expect.element(screen.getByText('Грузы')).toBeVisible();
  });

  it('removes nothing when the reset is declined', async () => {
    // Stands for stored state that a confirmed reset could remove; it must survive the refusal.
    localStorage.setItem('quarn.dateFilterState', '{}');
    const ask = vi.spyOn(window, 'confirm').mockReturnValue(false);
    const screen = await renderPart(
      <ErrorBoundary>
        <Screen />
      </ErrorBoundary>,
    );
    await userEvent.click(screen.getByText('Сбросить вход и обновить'));
    expect(ask).toHaveBeenCalledWith(expect.stringContaining('Потребуется войти заново.'));
    expect(localStorage.getItem('quarn.dateFilterState')).toBe('{}');
  });

  // Screen throws an ordinary error here, not a failed load, so LazyPart has to let it through to
  // the boundary outside.
  it('hands the error to a fallback of its own, also from a part that came in a bundle of its own', async () => {
    const screen = await renderPart(
      <ErrorBoundary fallback={(error) => <p>Ошибка: {error.message}</p>}>
        <LazyPart>
          <Screen />
        </LazyPart>
      </ErrorBoundary>,
    );
    await expect.element(screen.getByText('Ошибка: Нет поля Number')).toBeVisible();
  });
});

it('keeps the page while something is unsaved and a part of it cannot be had, and loads the part when asked again', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  // The source reports unsaved work for the whole test; the returned function is called at the
  // end.
  const save = addUnsavedSource(() => true);
  const load = vi.fn<() => Promise<() => ReactNode>>(async () => () => <p>Претензии</p>);
  const gone = new TypeError('Failed to fetch dynamically imported module: https://quarn.example/assets/Claims-x1.js');
  // Two refusals cover the first render and the first retry. The third call falls back to the
  // loader above and yields the component.
  load.mockRejectedValueOnce(gone).mockRejectedValueOnce(gone);
  const Claims = lazyWithChunkReload(load);
  const screen = await renderPart(
    <>
      <nav>Вкладки</nav>
      <LazyPart placeholder="Загрузка…">
        <Claims />
      </LazyPart>
    </>,
  );
  const retry = screen.getByRole('button', { name: 'Повторить загрузку' });
  await retry.click();
  // Waits for the first retry to reach the loader; only then can the second click stand for a
  // third call.
  await expect.poll(() => load).toHaveBeenCalledTimes(2);
  await expect.element(screen.getByText('Вкладки')).toBeVisible();
  await retry.click();
  await expect.element(screen.getByText('Претензии')).toBeVisible();
  save();
});

it('offers a retry that cannot be pressed twice', async () => {
  const screen = await renderPart(<Load />);
  await expect.element(screen.getByRole('alert')).toHaveTextContent(/Показаны ранее загруженные данные/);
  await userEvent.click(screen.getByRole('button', { name: 'Повторить загрузку' }));
  // The busy button changes its name as well, so it is looked up by the new one.
  await expect.element(screen.getByRole('button', { name: 'Загрузка…' })).toBeDisabled();
});
