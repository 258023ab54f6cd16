/*
 * Drives the whole public site in a real browser, from the address to what is shown, focused and
 * written into the head. A test sets the address first and then renders GuestAuthShell, which
 * reads its route from there. From then on it clicks, types or goes back, and checks both page and
 * address. Address and viewport belong to the browser and outlive a test, so hooks set them again
 * around each one.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { SITE_ORIGIN } from '@/lib/settings';
import { useBackend } from '@/testing/backend';
import { renderPart } from '@/testing/render';
import { GuestAuthShell } from './GuestAuthShell';

/**
 * Read while the module loads, before a test can replace it.
 */
const startAddress = window.location.href;

/**
 * The address must be in place before rendering, because the shell reads it for its first state.
 * replaceState fires no popstate, so calling it later would not move a shell that is already
 * shown.
 */
async function open(address: string) {
  window.history.replaceState(null, '', address);
  return renderPart(<GuestAuthShell />);
}

/**
 * Gives undefined while the tag is missing instead of throwing, so a poll can go on until it
 * appears.
 */
const head = (selector: string) => document.head.querySelector(selector)?.getAttribute('content');

// The promise is returned, so each test waits for the new size. Tests for other widths set their
// own before they open a page.
beforeEach(() => page.viewport(1280, 900));
afterEach(() => window.history.replaceState(null, '', startAddress));

describe('the public site', () => {
  it('moves between its pages without loading them, and back', async () => {
    await open('/');
    await page.getByLabelText('Быстрые действия').getByRole('link', { name: /FAQ/ }).click();
    // A locator searches anew at each check, so this one finds the heading of the new page and not
    // the one that has gone.
    const heading = page.getByRole('heading', { level: 1 });
    await expect.element(heading).toHaveTextContent('Как отправить груз');
    await expect.element(heading).toHaveFocus();
    expect(window.location.pathname).toBe('/faq');
    window.history.back();
    await expect.element(page.getByRole('heading', { level: 1 })).toHaveTextContent('Отправить груз между');
  });

  // The token goes in an effect after the first render, hence the poll.
  it('ends the console of this browser tab: whoever is asked to sign in is signed in nowhere', async () => {
    sessionStorage.setItem('quarn.adminToken', 'token');
    await open('/');
    await expect.poll(() => sessionStorage.getItem('quarn.adminToken')).toBeNull();
  });

  // Two links the site must not handle itself: the blog by a plain click, and an ordinary page
  // link while Control is held.
  it('leaves the blog and clicks with a key to the browser', async () => {
    await open('/');
    const left: string[] = [];
    // A click reaches window last, after the handlers below have had their chance to prevent it.
    // One not yet prevented was left to the browser and is noted with its link's path. Preventing
    // it here keeps the browser from really leaving the test page or opening a tab.
    const stop = (event: MouseEvent) => {
      if (!event.defaultPrevented && event.target instanceof Element)
        left.push(event.target.closest('a')?.pathname ?? '');
      event.preventDefault();
    };
    window.addEventListener('click', stop);
    const actions = page.getByLabelText('Быстрые действия');
    await actions.getByRole('link', { name: /Блог/ }).click();
    await actions.getByRole('link', { name: /Склады/ }).click({ modifiers: ['Control'] });
    window.removeEventListener('click', stop);
    expect(left).toEqual(['/blog', '/sklady']);
    expect(window.location.pathname).toBe('/');
  });

  it('writes the head of each page into the same tags', async () => {
    await open('/perevozka-kaliningrad-moskva?utm_source=x');
    await expect.poll(() => document.title).toContain('Калининград — Москва');
    // Checked without waiting, so the structured data has to be there by the time the title is.
    expect(document.querySelectorAll('#quarn-guest-jsonld')).toHaveLength(1);
    expect(document.head.querySelector('link[rel=canonical]')?.getAttribute('href')).toBe(
      `${SITE_ORIGIN}/perevozka-kaliningrad-moskva`,
    );
    // The sign-in page has the start page's entry with noindex added, which is why og:url becomes
    // the root and the landing's structured data must go.
    await page.getByLabelText('Подвал сайта').getByRole('link', { name: 'Войти в кабинет' }).click();
    await expect.poll(() => head('meta[name=robots]')).toBe('noindex, nofollow');
    await expect.poll(() => head('meta[property="og:url"]')).toBe(`${SITE_ORIGIN}/`);
    expect(document.querySelectorAll('#quarn-guest-jsonld')).toHaveLength(0);
    // Exactly one tag shows that the old one was rewritten and no second one added.
    expect(document.head.querySelectorAll('meta[name=robots]')).toHaveLength(1);
  });

  it('opens the calculator on the corridor that the page is about', async () => {
    await open('/perevozka-kaliningrad-moskva');
    await page.getByRole('link', { name: 'Рассчитать перевозку' }).click();
    expect(window.location.search).toBe('?direction=kgd_mow');
    await expect.element(page.getByRole('heading', { name: 'Расчёт доставки', level: 2 })).toBeVisible();
  });

  // Each case is a width and the number of cards expected per row, from the top down.
  it.each([
    [1024, [3, 3]],
    [1190, [3, 3]],
    [1280, [6]],
  ])('at %i px no quick action is left alone in its row', async (width, rows) => {
    await page.viewport(width, 900);
    await open('/');
    const cards = page.getByLabelText('Быстрые действия').getByRole('link').elements();
    const places = cards.map((card) => card.getBoundingClientRect().top);
    // Cards with the same top edge form a row. Tops of 400, 400, 400, 520, 520, 520 have two
    // distinct values with three cards each, so the result is [3, 3]; a card left alone would show
    // as [5, 1].
    expect([...new Set(places)].map((top) => places.filter((place) => place === top).length)).toEqual(rows);
  });

  // The whole query goes, not just the mark: tab=cargo must not survive in the address.
  it('leads from the console to the forgotten password', async () => {
    await open('/?forgot=1&tab=cargo');
    await expect.element(page.getByRole('heading', { name: 'Забыли пароль?' })).toBeVisible();
    expect(window.location.pathname + window.location.search).toBe('/forgot');
  });
});

describe('the footer', () => {
  it('opens the published offer, in the colours of the page and not in its own', async () => {
    await open('/');
    await page.getByRole('button', { name: 'Публичная оферта' }).click();
    const dialog = page.getByRole('dialog', { name: 'Публичная оферта' });
    await expect.element(dialog).toHaveTextContent(/Редакция \d/);
    // Compared with the body and not with a fixed value, so a new palette does not break the test.
    expect(getComputedStyle(dialog.element()).color).toBe(getComputedStyle(document.body).color);
  });
});

describe('the corridor board', () => {
  it('starts each direction at its first stage, by pointer and by keyboard', async () => {
    await open('/');
    const directions = page.getByRole('tablist', { name: 'Направление перевозки' });
    const stages = page.getByRole('tablist', { name: 'Этапы маршрута' });
    // Leaves the first stage on purpose; otherwise the change of direction would have nothing to
    // reset.
    await stages.getByRole('tab', { name: /^03/ }).click();
    await directions.getByRole('tab', { name: /^KGD/ }).click();
    await expect.element(stages.getByRole('tab', { selected: true })).toHaveTextContent('Что указать в заявке');
    // Keys go to whatever has the focus, here the direction clicked above. A click on a stage in
    // between would send them there.
    await userEvent.keyboard('{ArrowRight}');
    await expect.element(directions.getByRole('tab', { selected: true })).toHaveTextContent('MOW');
    await expect.element(stages.getByRole('tab', { selected: true })).toHaveTextContent('Какие данные подготовить');
    await userEvent.keyboard('{ArrowLeft}');
    await page.getByRole('link', { name: 'Рассчитать это направление' }).click();
    expect(window.location.search).toBe('?direction=kgd_mow');
  });
});

describe('the menu of a phone', () => {
  it('closes before it leads on, and gives the focus back', async () => {
    await page.viewport(390, 844);
    await open('/');
    const opener = page.getByRole('button', { name: 'Меню' });
    await opener.click();
    await expect.element(page.getByRole('dialog', { name: 'Меню' })).toBeVisible();
    await userEvent.keyboard('{Escape}');
    await expect.element(opener).toHaveFocus();
    await opener.click();
    await page
      .getByRole('dialog')
      .getByRole('button', { name: /Склады QUARN/ })
      .click();
    // Polled, since the menu closes first and the address may change only after the click has
    // returned.
    await expect.poll(() => window.location.pathname).toBe('/sklady');
  });
});

describe('the blog', () => {
  // Each shell is unmounted before the next is opened, or two pages would stand in the document
  // and the locators could match both.
  it('shows an article, a missing one and a failure', async () => {
    const article = await open('/blog/parom-ili-avto');
    await expect.element(page.getByRole('heading', { level: 1 })).toHaveTextContent('Паром или авто');
    await expect.poll(() => document.title).toBe('Статья QUARN');
    await article.unmount();

    const missing = await open('/blog/net-takoy');
    await expect.element(page.getByText('не проложен.')).toBeVisible();
    // The shell gives article addresses the fixed title "Статья QUARN", so the title of a missing
    // one has to replace it.
    await expect.poll(() => document.title).toBe('Страница не найдена — QUARN');
    await expect.poll(() => head('meta[name=robots]')).toBe('noindex, follow');
    await missing.unmount();

    // Set before opening, because the request starts with the page. The failure also covers the
    // list, so the button leads to a second alert.
    useBackend({ failing: ['/api/public-blog'] });
    await open('/blog/parom-ili-avto');
    await page.getByRole('button', { name: 'К списку статей' }).click();
    expect(window.location.pathname).toBe('/blog');
    await expect.element(page.getByRole('alert')).toBeVisible();
  });

  it('does not take a web page in place of the answer for an empty blog', async () => {
    // The response has status 200, so only its body tells that it is no answer. Each call builds a
    // new one, as a body can be read only once.
    const sent = vi.spyOn(window, 'fetch').mockImplementation(async () => new Response('<h1>Soon back</h1>'));
    await open('/blog');
    await expect.element(page.getByRole('alert')).toHaveTextContent('Ошибка загрузки');
    sent.mockRestore();
  });
});
