/*
 * Checks the frame in a real browser, because focus, caret, scrolling and touches are what matters
 * here. Most tests draw `Frame`, which holds the state the header expects from its parent and
 * prints what would otherwise stay unseen. One test draws the whole `App`, and two use `PullArea`
 * to try the pull hook without any frame.
 */
import { type ReactNode, useState } from 'react';
import { afterEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { useAppShell } from '@/lib/shell/useAppShell';
import { renderPart } from '@/testing/render';
import { App } from '../App';
import { AppShellProvider } from '../AppShellProvider';
import { CargoPage, ProfilePage } from '../lazyScreens';
import { AppHeader } from './AppHeader';
import { AppTabBar } from './TabBar';
import { usePullToRefresh } from './usePullToRefresh';

const doNothing = () => undefined;

/**
 * `linked` is a search text that is there before the header mounts, as after following a link. The
 * extra button turns the list's searchability on and off, which otherwise depends on the section
 * shown.
 */
function Frame({ linked = '' }: { linked?: string }) {
  const [searchText, setSearchText] = useState(linked);
  const [serviceMode, setServiceMode] = useState(false);
  const { profileRootRequest, setHasSearchableList } = useAppShell();
  return (
    <>
      <button type="button" onClick={() => setHasSearchableList((old) => !old)}>
        Другой список
      </button>
      <AppHeader
        searchText={searchText}
        setSearchText={setSearchText}
        useServiceRequest={serviceMode}
        setUseServiceRequest={setServiceMode}
        serviceModeUnlocked
        onLogout={doNothing}
      />
      <AppTabBar />
      <output aria-label="Ищем">{searchText}</output>
      <output aria-label="Возвраты в профиль">{profileRootRequest}</output>
    </>
  );
}

/**
 * The provider must be around the frame, since `Frame`, the header and the tab bar all read the
 * shell. `as` picks the user, by default one with two companies.
 */
const openFrame = (frame: ReactNode, as: 'twoCompanies' | 'withoutSums' | 'driver' = 'twoCompanies') =>
  renderPart(<AppShellProvider>{frame}</AppShellProvider>, { as });

// One test makes the page small; without this its size would stay for the tests after it.
afterEach(() => page.viewport(1280, 800));

const tab = (name: string) => page.getByRole('navigation').getByRole('button', { name });
const searchField = () => page.getByRole('searchbox', { name: 'Поиск' });
const searchedFor = () => page.getByLabelText('Ищем');

test('the search writes small letters where the caret is, and lives as long as tabs have a search', async () => {
  await openFrame(<Frame />);
  await page.getByRole('button', { name: 'Поиск' }).click();
  await expect.element(searchField()).toHaveFocus();
  // The caret goes back behind the M, so the parent gets "mabsk". Were it thrown to the end after
  // the A, the result would be "maskb".
  await userEvent.keyboard('MSK{ArrowLeft}{ArrowLeft}AB');
  await expect.element(searchedFor()).toHaveTextContent('mabsk');

  await page.getByRole('switch', { name: 'Служебный режим' }).click();
  await tab('Документы').click();
  // The field holds the letters as typed, the style shows them small and the parent has them
  // small: three checks for three places.
  await expect.element(searchField()).toHaveValue('MABSK');
  await expect.element(searchField()).toHaveStyle({ textTransform: 'lowercase' });
  await expect.element(searchedFor()).toHaveTextContent('mabsk');

  // A list that can't be searched leaves the text to the others.
  const otherList = page.getByRole('button', { name: 'Другой список' });
  await otherList.click();
  await expect.element(searchField()).not.toBeInTheDocument();
  // Without its first letter the pattern fits both titles of the button, the one for opening and
  // the one for closing.
  expect(page.getByRole('button', { name: /оиск/ }).query()).toBeNull();
  await otherList.click();
  // The field was unmounted and has forgotten its typed capitals. What it shows now is the
  // parent's text, which is in small letters.
  await expect.element(searchField()).toHaveValue('mabsk');

  // The home tab ends the search: the text is emptied, and back in a section with a search the
  // field is folded.
  await tab('Главная').click();
  await expect.element(searchedFor()).toBeEmptyDOMElement();
  await tab('Грузы').click();
  await expect.element(page.getByRole('button', { name: 'Поиск' })).toHaveAttribute('aria-expanded', 'false');
});

test('letters of an input method follow one another from the first moment of the opening box on', async () => {
  await openFrame(<Frame />);
  await page.getByRole('button', { name: 'Поиск' }).click();
  // Holds the opening animation at its first frame, where the field is at its smallest. Letters
  // typed now must still arrive, all and in order.
  for (const unfolding of document.getAnimations()) {
    unfolding.pause();
    unfolding.currentTime = 0;
  }
  await userEvent.keyboard('МСК');
  await expect.element(searchedFor()).toHaveTextContent('мск');
});

test('a search set by a link shows on its closed button, opens unchanged and goes with the field', async () => {
  await openFrame(<Frame linked="АВ-5" />);
  const button = page.getByRole('button', { name: 'Поиск' });
  await expect.element(button).toHaveAccessibleDescription('Список сужен поиском «АВ-5»');
  await button.click();
  // Nothing has been typed yet, so the field shows the given text as it is, capitals included.
  await expect.element(searchField()).toHaveValue('АВ-5');
  await userEvent.keyboard('{Escape}');
  await expect.element(searchedFor()).toBeEmptyDOMElement();
  await expect.element(button).toHaveFocus();
});

test('of thousands of companies those in sight are drawn, wherever the list is scrolled to', async () => {
  // Login and inn are the same in all rows, so only the name tells their keys apart.
  const companies = Array.from({ length: 3000 }, (_, index) => ({
    login: 'x',
    inn: '',
    name: `Компания ${index + 1}`,
  }));
  // Taken before the spy is set. Other requests need the real answer, and calling `window.fetch`
  // inside the mock would lead back into the mock.
  const answer = window.fetch;
  const fetches = vi
    .spyOn(window, 'fetch')
    .mockImplementation(async (input, init) =>
      String(input).includes('/api/companies') ? Response.json({ companies }) : answer(input, init),
    );
  await openFrame(<Frame />);
  await page.getByTitle('Выбрать компанию').click();
  const list = page.getByRole('listbox', { name: 'Список компаний' });
  // Without `exact`, "Компания 1" would also fit "Компания 10" and others.
  await expect.element(list.getByRole('option', { name: 'Компания 1', exact: true })).toBeVisible();
  const box = list.element();
  // Asks which row is really seen halfway down the box, not which ones are in the document. Over
  // empty space it gives undefined.
  const nameInSight = () => {
    const { left, top, height } = box.getBoundingClientRect();
    return document.elementFromPoint(left + 20, top + height / 2)?.closest('[role="option"]')?.textContent;
  };
  for (const share of [0.3, 0.5, 0.7]) {
    box.scrollTop = box.scrollHeight * share;
    // Rows are drawn only after the scroll event, so the check repeats until one is in sight.
    await expect.poll(nameInSight).toMatch(/^Компания \d+$/);
    const place = Number(nameInSight()?.replace(/\D/g, '')) / companies.length;
    // One digit allows a difference below 0.05, which is 150 of 3000 rows. At 0.5 the row in the
    // middle must be near number 1500; the rest is room for half the box and for heights not yet
    // measured.
    expect(place).toBeCloseTo(share, 1);
  }
  fetches.mockRestore();
});

test('the list of companies closes as soon as somebody goes on by key, not with a press on the width of the page', async () => {
  await openFrame(<Frame />);
  const list = page.getByRole('listbox', { name: 'Список компаний' });
  await page.getByTitle('Выбрать компанию').click();
  // The button lies outside the list but stops the press from spreading, so the list stays open.
  await page.getByRole('button', { name: 'Расширить окно' }).click();
  await expect.element(list).toBeVisible();
  await userEvent.keyboard('{Escape}');
  await expect.element(list).not.toBeInTheDocument();

  await page.getByTitle('Выбрать компанию').click();
  const last = list.getByRole('option').last();
  // The last option is looked up anew on each turn, so rows that are drawn along the way count as
  // well.
  while (document.activeElement !== last.query()) await userEvent.tab();
  await expect.element(list).toBeVisible();
  // This step leaves the list. Its keyup arrives at the service switch, which closes the list and
  // keeps the focus.
  await userEvent.tab();
  await expect.element(list).not.toBeInTheDocument();
  await expect.element(page.getByRole('switch', { name: 'Служебный режим' })).toHaveFocus();
});

test('the marketplace leaves only what always applies in the header', async () => {
  // Address and remembered tab are set before drawing, so that the shell starts in the
  // marketplace.
  history.replaceState(null, '', '/wildberries');
  localStorage.setItem('quarn.lastTab', 'wildberries');
  await openFrame(<Frame />);
  const buttons = page.getByRole('banner').getByRole('button');
  // The full list of titles also proves what is absent: company, service switch, width and search.
  await expect
    .poll(() => buttons.elements().map((button) => button.getAttribute('title')))
    .toEqual(['Включить тёмный режим', 'Выход']);
});

test('the tab bar shows the documents to whoever may read some, and leads back to the top of the profile', async () => {
  const { unmount } = await openFrame(<Frame />, 'driver');
  expect(page.getByRole('navigation').getByRole('button').elements()).toHaveLength(3);
  // Two frames at once would give two navigations, and the lookups below expect one.
  await unmount();

  await openFrame(<Frame />, 'withoutSums');
  await expect.element(tab('Документы')).toBeVisible();
  const returns = page.getByLabelText('Возвраты в профиль');
  await tab('Профиль').click();
  await expect.element(returns).toHaveTextContent('0');
  await tab('Профиль').click();
  await expect.element(returns).toHaveTextContent('1');
});

test('a section opens at its top, however far down the last one was left', async () => {
  // With nothing to load, the new section is as high as the old one at once.
  await Promise.all([CargoPage.preload(), ProfilePage.preload()]);
  // A low page makes the section higher than its scroller.
  await page.viewport(390, 400);
  await openFrame(<App />);
  await tab('Грузы').click();
  const main = page.getByRole('main');
  // Before the rows are there, a `scrollTop` of 300 would be cut to what can be scrolled, and the
  // test would prove nothing.
  await expect.poll(() => main.element().scrollHeight).toBeGreaterThan(1000);
  main.element().scrollTop = 300;
  await tab('Профиль').click();
  await expect.element(main.getByRole('heading', { name: 'Профиль' })).toBeVisible();
  // Read once, without waiting: the position must already be right when the heading is visible.
  expect(main.element().scrollTop).toBe(0);
});

/**
 * An area 100 high holds a table 50 high with 100 of content, and filler below. Table and area can
 * thus be scrolled independently of each other.
 */
function PullArea({ refresh }: { refresh: () => unknown }) {
  const [scroller, setScroller] = useState<HTMLElement | null>(null);
  const { pullDistance, refreshing } = usePullToRefresh(scroller, refresh, true);
  return (
    <>
      <output>{`${pullDistance} ${refreshing}`}</output>
      <div ref={setScroller} data-testid="area" style={{ height: 100, overflow: 'auto' }}>
        <div data-testid="table" style={{ height: 50, overflow: 'auto' }}>
          <div style={{ height: 100 }} />
        </div>
        <div style={{ height: 1000 }} />
      </div>
    </>
  );
}

/** Sends a finger's move over the area; false when it was kept from scrolling the page. */
function touch(type: string, clientY: number, touched = 'area'): boolean {
  const target = page.getByTestId(touched).element();
  const touches = [new Touch({ identifier: 1, target, clientY })];
  // Only a cancelable event can be kept from scrolling. Otherwise the result would be true
  // whatever the hook does.
  return target.dispatchEvent(new TouchEvent(type, { touches, bubbles: true, cancelable: true }));
}

test('a table that scrolls back to its top refreshes nothing', async () => {
  const refresh = vi.fn();
  await renderPart(<PullArea refresh={refresh} />);
  const pull = () => {
    touch('touchstart', 100, 'table');
    touch('touchmove', 400, 'table');
    touch('touchend', 400, 'table');
  };
  // The area itself is at its top, but the finger starts in a table that can still scroll up by
  // 40. The same pull counts once the table is at its top too.
  page.getByTestId('table').element().scrollTop = 40;
  pull();
  expect(refresh).not.toHaveBeenCalled();
  page.getByTestId('table').element().scrollTop = 0;
  pull();
  expect(refresh).toHaveBeenCalledOnce();
});

test('a pull at the top refreshes from 72 pixels on, once at a time', async () => {
  let fail: (failure: Error) => void = doNothing;
  // Stays open until the test calls `fail`, so the refresh lasts as long as the steps below need
  // it to.
  const loading = new Promise<void>((_, reject) => {
    fail = reject;
  });
  const refresh = vi.fn(() => loading);
  await renderPart(<PullArea refresh={refresh} />);
  const shown = page.getByRole('status');

  touch('touchstart', 100);
  // A move of 17 pixels is still left to the page, one of 150 is kept from scrolling it.
  expect([touch('touchmove', 117), touch('touchmove', 250)]).toEqual([true, false]);
  // 150 pixels of finger give 67.5, a factor of 0.45. That is below 72, so letting go refreshes
  // nothing.
  await expect.element(shown).toHaveTextContent('67.5 false');
  touch('touchend', 250);
  await expect.element(shown).toHaveTextContent('0 false');
  expect(refresh).not.toHaveBeenCalled();

  touch('touchstart', 100);
  touch('touchmove', 400);
  // 300 pixels would give 135 by the same factor; the distance ends at 120.
  await expect.element(shown).toHaveTextContent('120 false');
  // Back to 160 pixels, which is exactly 72: the threshold itself already refreshes. What counts
  // is the distance on letting go, not the farthest one.
  touch('touchmove', 260);
  touch('touchend', 260);
  // A second full pull while the first refresh is running must not start another.
  touch('touchstart', 100);
  touch('touchmove', 400);
  touch('touchend', 400);
  await expect.element(shown).toHaveTextContent('72 true');
  expect(refresh).toHaveBeenCalledOnce();
  // A refresh that fails has to end the indicator as well.
  fail(new Error('Нет связи'));
  await expect.element(shown).toHaveTextContent('0 false');

  // Two pixels down is no longer the top: the move scrolls the page, and the count of refreshes
  // stays at one.
  page.getByTestId('area').element().scrollTop = 2;
  touch('touchstart', 100);
  expect(touch('touchmove', 400)).toBe(true);
  touch('touchend', 400);
  expect(refresh).toHaveBeenCalledOnce();
});

test('what is copied for support holds no launch data of a messenger', async () => {
  history.replaceState(null, '', '?tab=cargo&debug=1#tgWebAppData=signed');
  const copy = vi.spyOn(navigator.clipboard, 'writeText').mockResolvedValue();
  await openFrame(<Frame />);
  await page.getByRole('button', { name: 'Меню отладки' }).click();
  await page.getByRole('button', { name: 'Копировать инфо для отладки' }).click();
  // The quotation mark closes the JSON string right behind the query, which shows that nothing
  // after the "#" was copied.
  await expect.poll(() => copy.mock.lastCall?.[0]).toContain('?tab=cargo&debug=1"');
  copy.mockRestore();
});
