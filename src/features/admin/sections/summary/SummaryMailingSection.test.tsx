/*
 * These browser tests render the section against a sandbox back end and check how it drives, shows
 * and stops a mailing, and how it saves rules that others may change meanwhile. Two things are
 * replaced for each test: fetch, which notes each request's action and may give a prepared answer,
 * and the interval timers, which run on a hand-driven clock. A typical test opens the section,
 * presses a button, moves the clock with pass() and waits in quiet() until the requests have
 * settled. Only then do its counts of requests hold. The maps and counters at module level are
 * shared by the tests.
 */
import { SAMPLE_LOGINS } from '@backend/sample/logins';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { authOfAccount } from '@/lib/accounts/accountRules';
import { hasUnsavedWork } from '@/lib/forms/unsavedWork';
import { holdAnswers } from '@/testing/backend';
import { later } from '@/testing/later';
import { renderPart } from '@/testing/render';
import { buildAdminSandboxAccount } from '../../sandboxAccount';
import { useCarryOn } from '../../useCarryOn';
import { SummaryMailingSection } from './SummaryMailingSection';
import { fetchSummaryStatus, saveSummaryCron } from './summaryMailingApi';
import type { SummaryRules } from './summaryRules';

const { login, password } = SAMPLE_LOGINS.admin;
const ACCOUNT = buildAdminSandboxAccount(login, password);

/** The section in the console, where another one may take its place. */
function Console({ tab = 'summary' }) {
  // The hook is called in the console and not in the section, so what it holds outlives the
  // section when the tab changes. The tests of a mailing that goes on unseen depend on this.
  const carryOn = useCarryOn();
  return tab === 'summary' && <SummaryMailingSection activeAccount={ACCOUNT} carryOn={carryOn} onBack={vi.fn()} />;
}
const open = () => renderPart(<Console />);

const button = (name: string) => page.getByRole('button', { name, exact: true });
const progress = page.getByRole('region', { name: 'Рассылка в процессе' });
const journalRow = (text: string) =>
  page.getByRole('table', { name: 'Рассылки' }).getByRole('row').filter({ hasText: text });
const rulesCard = page.getByRole('region', { name: 'Автоотправка' });
const period = page.getByLabelText('Период в письме');
/**
 * The spy stands for the browser's own dialog, which would block the page. Its return value is the
 * user's reply, and its last call shows which question was put.
 */
const ask = vi.spyOn(window, 'confirm');

/**
 * An answer receives the real request as a function. It may call it and pass the result on, call
 * it and hide the result, or never call it, in which case the back end hears nothing.
 */
type Answer = (request: () => Promise<Response>) => Promise<Response>;
/** Answers that a test gives in place of the back end's, by their actions. */
const answers = new Map<string, Answer>();
/** What was asked for, and how much of it is still to be answered. */
let asked: string[] = [];
let pending = 0;
const count = (action: string) => asked.filter((one) => one === action).length;

/** The section's intervals. Those of the test runner's own clock go on by themselves while it waits for something. */
const intervals = new Map<number, { run: () => void; every: number; due: number }>();
/**
 * The clock of the replaced intervals, in milliseconds. It is not set back between tests, which
 * does no harm because due times are reckoned from its current value.
 */
let now = 0;
let lastInterval = 0;

/**
 * Moves the clock second by second and runs what falls due. An interval of 4000 ms set at 0 runs
 * once during pass(4), at the fourth step, and five times during pass(20). The loop never awaits,
 * so no answer can arrive between two of its seconds; call quiet() afterwards to let the answers
 * in.
 */
function pass(seconds: number) {
  for (let second = 0; second < seconds; second += 1) {
    now += 1000;
    // Callbacks may set or clear intervals while the map is being walked. A cleared one is no
    // longer visited, and a new one is visited but is due later than now, so it is skipped.
    for (const interval of intervals.values()) {
      if (interval.due > now) continue;
      interval.due += interval.every;
      interval.run();
    }
  }
}

/** Every request has been answered, and nothing more follows from it. */
async function quiet() {
  // Nearly twenty timer turns in a row must find nothing pending, because an answer can lead to a
  // render that sends the next request. Any pending request starts the count again. While answers
  // are held back this would never end, so release them before calling it. setTimeout is not
  // replaced, so these turns are real.
  for (let turns = 0; turns < 20; turns += 1) {
    if (pending > 0) turns = 0;
    await new Promise((resolve) => setTimeout(resolve));
  }
}

/**
 * Taken when the module loads, before the first stub is in place. Read later, it would be the stub
 * itself, and the stub would call itself without end.
 */
const fetchFromBackend = window.fetch;
beforeEach(() => {
  ask.mockReset().mockReturnValue(true);
  answers.clear();
  intervals.clear();
  asked = [];
  // Only intervals are replaced. The callback is stored under a fresh number instead of being
  // scheduled, so intervals.size tells how many are still running.
  vi.stubGlobal('setInterval', (run: () => void, every: number) => {
    lastInterval += 1;
    intervals.set(lastInterval, { run, every, due: now + every });
    return lastInterval;
  });
  vi.stubGlobal('clearInterval', (id: number) => intervals.delete(id));
  vi.stubGlobal('fetch', async (path: string, init: RequestInit) => {
    // A request with a text body is known by the action in its JSON. One without such a body
    // counts as 'directory', the name under which tests refuse it.
    const action: string = typeof init.body === 'string' ? JSON.parse(init.body).action : 'directory';
    asked.push(action);
    pending += 1;
    const request = () => fetchFromBackend(path, init);
    // Without a prepared answer the request goes to the back end as usual. The finally part also
    // runs when the answer is a rejection; otherwise pending would stay above zero and quiet()
    // would hang.
    return await (answers.get(action)?.(request) ?? request()).finally(() => {
      pending -= 1;
    });
  });
});
afterEach(() => void vi.unstubAllGlobals());

const refuse: Answer = async () => Response.json({ error: 'Почта не отвечает' }, { status: 500 });

/**
 * Leaves the mailing started, its first requests answered and the clock unmoved, so the tests that
 * follow can count seconds from zero.
 */
async function startMailing() {
  await open();
  await button('Отправить сейчас').click();
  await expect.element(progress).toBeVisible();
  await quiet();
}

test('a mailing is driven on every 20 seconds, also while another section is open, and stopped', async () => {
  const { rerender } = await open();
  await button('Отправить сейчас').click();
  expect(ask).toHaveBeenLastCalledWith('Отправить сводки всем из выборки сейчас?');
  await expect.element(page.getByText(/^Рассылка запущена: 0 из \d\d\./)).toBeVisible();
  await quiet();
  // The first portion goes out at once, and no poll starts another.
  for (let polls = 1; polls <= 4; polls += 1) {
    // Each round moves 4 seconds and expects one more cron_logs request, while cron_continue stays
    // at 1. Four rounds make 16 seconds, still short of the 20 at which the next portion is due.
    const before = count('cron_logs');
    pass(4);
    await quiet();
    expect([count('cron_logs'), count('cron_continue')]).toEqual([before + 1, 1]);
  }
  // Reads the first number of the "sent / total" text. The size of a portion is measured rather
  // than written down, so the later checks are multiples of it.
  const done = () => Number(/(\d+) \/ \d+/.exec(progress.element().textContent)?.[1]);
  const portion = done();
  expect(portion).toBeGreaterThan(0);
  // These 4 seconds complete the 20, so the second portion goes out and the number doubles.
  pass(4);
  await expect.poll(done).toBe(2 * portion);
  await quiet();

  await rerender(<Console tab="users" />);
  // The section is closed now, yet each 20 seconds bring one more cron_continue: the third, fourth
  // and fifth. The mailing counts as unsaved work all the while.
  for (let portions = 3; portions <= 5; portions += 1) {
    pass(20);
    await quiet();
    expect(count('cron_continue')).toBe(portions);
  }
  expect(hasUnsavedWork()).toBe(true);
  await rerender(<Console />);
  // Five portions were asked for and the clock has not moved since. The sixth comes from opening
  // the section again.
  await expect.poll(done).toBe(6 * portion);
  await expect.element(journalRow('Идёт рассылка')).toHaveTextContent('Ручная');

  // While a mailing runs there are two buttons of this name, hence first().
  await button('Остановить рассылку').first().click();
  await expect.element(page.getByText(/^Рассылка остановлена: отправлено \d+ из \d\d\.$/)).toBeVisible();
  await quiet();
  expect([progress.query(), intervals.size, hasUnsavedWork()]).toEqual([null, 0, false]);
});

test('a mailing ends unseen, and is driven no more after signing out', async () => {
  const { rerender, unmount } = await open();
  await button('Отправить сейчас').click();
  await expect.element(progress).toBeVisible();
  await quiet();
  await rerender(<Console tab="users" />);
  // One lost connection must not end the driving: the single interval that is left while the
  // section is closed has to survive it.
  answers.set('cron_continue', goneConnection);
  pass(20);
  await quiet();
  expect(intervals.size).toBe(1);
  answers.clear();
  // What the mailing says of itself is enough.
  answers.set('cron_logs', refuse);
  // Twenty rounds of 20 seconds are meant to be more than the mailing needs. With the journal
  // refused, its end can be learned only from the other answers, and then the interval and the
  // unsaved work must both be gone.
  for (let portions = 0; portions < 20; portions += 1) {
    pass(20);
    await quiet();
  }
  expect([intervals.size, hasUnsavedWork()]).toEqual([0, false]);

  answers.clear();
  await rerender(<Console />);
  await button('Отправить сейчас').click();
  await expect.element(progress).toBeVisible();
  await quiet();
  // Unmounting takes away the console together with its useCarryOn, unlike a change of tab, so
  // here the driving has to stop although the mailing is not finished.
  await unmount();
  expect([intervals.size, hasUnsavedWork()]).toEqual([0, false]);
});

test('a slow back end is asked again only when it has answered', async () => {
  await startMailing();
  // From here answers are held until arrive(). The first 4 seconds send a poll, and the next 12
  // must send nothing, since that poll is still open. Together they make 16 seconds, so the
  // 20-second portion does not blur the count.
  const arrive = holdAnswers();
  pass(4);
  const before = asked.length;
  pass(12);
  expect(asked).toHaveLength(before);
  arrive();
  await quiet();
  pass(4);
  expect(asked.length).toBeGreaterThan(before);
});

const gatewayTimeout = () => new Response('<h1>504</h1>', { status: 504, headers: { 'content-type': 'text/html' } });
const goneConnection = () => Promise.reject(new TypeError('Failed to fetch'));

test.each([
  { answer: gatewayTimeout, told: 'HTTP 504 — проверяем, могла ли рассылка стартовать…' },
  { answer: goneConnection, told: 'Ответ не получен. Проверьте, выполнено ли действие.' },
])('a mailing whose start was not answered is found: $told', async ({ answer, told }) => {
  // The request does reach the back end and the mailing starts there; only the answer is lost. The
  // section therefore has to find the mailing by asking, and startMailing() waits until it shows
  // up.
  answers.set('cron_run', async (request) => {
    await request();
    return answer();
  });
  await startMailing();
  await expect.element(page.getByRole('alert')).toHaveTextContent(told);
});

test('a mailing that nothing but its start tells of gets its first portion', async () => {
  // The back end never hears of this start, so its status and journal know of no mailing. The
  // section must rely on the answer alone and still ask for one portion.
  answers.set('cron_run', async () => Response.json({ jobRunning: true, recipients: 12 }));
  await open();
  await button('Отправить сейчас').click();
  await expect.element(page.getByText(/^Рассылка запущена: 0 из 12\./)).toBeVisible();
  await quiet();
  expect(count('cron_continue')).toBe(1);
});

test('a mailing known from the journal only can be stopped, and a refusal is no success', async () => {
  await startMailing();
  // Empty answers from these two leave cron_logs as the source from which the progress can be
  // shown.
  for (const action of ['cron_get', 'cron_continue']) answers.set(action, async () => Response.json({}));
  pass(4);
  await quiet();
  await expect.element(progress).toHaveTextContent('ручная');

  // Its rows stay while they cannot be loaded anew.
  answers.set('cron_logs', refuse);
  pass(4);
  await expect.element(page.getByText('Почта не отвечает')).toBeVisible();
  await expect.element(journalRow('Идёт рассылка')).toBeVisible();

  // The status is 200, but ok is false. The section must treat that as a failure and keep both
  // stop buttons.
  answers.set('cron_stop', async () => Response.json({ ok: false }));
  await button('Остановить рассылку').first().click();
  await expect.element(page.getByRole('alert').filter({ hasText: 'Не удалось остановить' })).toBeVisible();
  expect(button('Остановить рассылку').elements()).toHaveLength(2);
});

test('rules that are being changed survive the polls, and the mailing says that it goes by others', async () => {
  await startMailing();
  await period.selectOptions('Последние N дней');
  // 150 is more than the field allows. The number that counts is 90, which the last check finds
  // after the save.
  await page.getByLabelText('Дней').fill('150');
  pass(4);
  await quiet();
  await expect.element(period).toHaveValue('custom_days');
  await button('Отправить сейчас').click();
  expect(ask).toHaveBeenLastCalledWith(
    'Отправить сводки всем из выборки сейчас? Рассылка пойдёт по сохранённым правилам.',
  );
  await quiet();

  // An answer from before the save must not bring the old rules back.
  const { answer: late, arrive } = later();
  // Catches one cron_get only: it clears the answers first, so later ones go straight through. The
  // request is made at once and so reads the rules from before the save, but its result is handed
  // over only after arrive().
  answers.set('cron_get', async (request) => {
    answers.clear();
    const old = await request();
    await late;
    return old;
  });
  pass(4);
  await button('Сохранить правила').click();
  await expect.element(page.getByText('Правила сохранены')).toBeVisible();
  arrive();
  await quiet();
  await expect.element(page.getByLabelText('Дней')).toHaveValue('90');
  expect(page.getByText('Правила изменены, но не сохранены').query()).toBeNull();
});

const auth = authOfAccount(ACCOUNT);
const storedRules = async () => (await fetchSummaryStatus(auth)).config?.rules;
/**
 * Saves past the section, which goes on believing in the rules it loaded earlier. Only the given
 * fields differ from what is stored.
 */
const changeAsColleague = async (fields: Partial<SummaryRules>) => {
  const rules = await storedRules();
  if (rules) await saveSummaryCron(auth, { ...rules, ...fields });
};

test('nothing is sent by rules that a colleague has changed before they were shown', async () => {
  await open();
  await button('Показать выборку').click();
  await expect.element(page.getByText(/^В выборке: \d+ писем/)).toBeVisible();
  await changeAsColleague({ criteria: { acceptance: false, delivery: false, unpaid_invoices: true } });
  await button('Отправить сейчас').click();
  const refusal = rulesCard.getByRole('alert');
  await expect.element(refusal).toHaveTextContent(/^Правила рассылки изменились, письма не отправлены. В выборке: \d+/);
  // The first number in the refusal is the size of the new selection. The second press, made with
  // the new rules on the screen, must start a mailing to exactly that many.
  const shown = Number(/\d+/.exec(refusal.element().textContent)?.[0]);
  await expect.element(page.getByLabelText('Доставки')).not.toBeChecked();
  expect(count('cron_run')).toBe(0);
  await button('Отправить сейчас').click();
  await expect.element(page.getByText(`Рассылка запущена: 0 из ${shown}.`)).toBeVisible();
  await quiet();
});

test('rules that a colleague has changed meanwhile stay; what both have changed is asked about', async () => {
  await open();
  await period.selectOptions('Прошлый месяц');
  // The two changes touch different fields, so the save must keep both: the colleague's enabled
  // and the user's periodMode.
  await changeAsColleague({ enabled: false });
  await button('Сохранить правила').click();
  await expect.element(page.getByText('Правила сохранены')).toBeVisible();
  expect(await storedRules()).toMatchObject({ enabled: false, periodMode: 'prev_month' });
  await expect.element(page.getByRole('switch', { name: 'Автоотправка включена' })).not.toBeChecked();

  await page.getByLabelText('Как часто').selectOptions('Раз в месяц');
  await changeAsColleague({ schedule: 'biweekly' });
  // Now both have changed the schedule, so the user is asked. Declining leaves 'biweekly' stored
  // and the user's choice unsaved on the screen; agreeing the second time stores 'monthly'.
  ask.mockReturnValue(false);
  await button('Сохранить правила').click();
  const clash = 'Как часто: «Раз в 2 недели», у вас «Раз в месяц»';
  await expect.poll(() => ask.mock.lastCall).toEqual([expect.stringContaining(clash)]);
  await quiet();
  expect(await storedRules()).toMatchObject({ schedule: 'biweekly' });
  await expect.element(page.getByText('Правила изменены, но не сохранены')).toBeVisible();
  ask.mockReturnValue(true);
  await button('Сохранить правила').click();
  await expect.poll(storedRules).toMatchObject({ schedule: 'monthly' });
  await quiet();

  // What is typed on during a save knows nothing of theirs either.
  await period.selectOptions('Прошлая неделя');
  await changeAsColleague({ schedule: 'weekly' });
  // The save is held so that a checkbox can be changed while it is under way. The next save must
  // send that change without putting the schedule back from the colleague's 'weekly' to the
  // 'monthly' last seen here.
  const arrive = holdAnswers();
  await button('Сохранить правила').click();
  await page.getByLabelText('Доставки').click();
  arrive();
  await expect.element(page.getByText('Правила изменены, но не сохранены')).toBeVisible();
  await button('Сохранить правила').click();
  await expect.poll(storedRules).toMatchObject({ criteria: { delivery: false }, schedule: 'weekly' });
});

test('a slip whose save was not answered is taken back, and does not return while that is under way or fails', async () => {
  await open();
  // The back end stores the slip, but the section hears only of a lost connection. It cannot tell
  // which rules are stored now, so going back to the former period must still lead to a second
  // cron_save.
  answers.set('cron_save', async (request) => {
    await request();
    return goneConnection();
  });
  await period.selectOptions('Прошлый месяц');
  await button('Сохранить правила').click();
  await expect.element(rulesCard.getByRole('alert')).toBeVisible();
  await period.selectOptions('Прошлая неделя');
  const { answer: late, arrive } = later();
  // The second save is held first and refused later. The chosen period has to stay on the screen
  // in both phases.
  answers.set('cron_save', (request) => late.then(() => refuse(request)));
  await button('Сохранить правила').click();
  await expect.poll(() => count('cron_save')).toBe(2);
  await expect.element(period).toHaveValue('prev_week');
  arrive();
  await expect.element(rulesCard.getByRole('alert')).toHaveTextContent('Почта не отвечает');
  await expect.element(period).toHaveValue('prev_week');
  await expect.element(page.getByText('Правила изменены, но не сохранены')).toBeVisible();
  answers.clear();
  await button('Сохранить правила').click();
  await expect.poll(storedRules).toMatchObject({ periodMode: 'prev_week' });
});

test('no rules can be saved before the stored ones are known', async () => {
  // Both answers can bring the stored rules, so both are refused to keep them unknown.
  answers.set('cron_get', refuse);
  answers.set('directory', refuse);
  await open();
  await expect.element(rulesCard).toHaveTextContent('Почта не отвечает');
  await expect.element(button('Сохранить правила')).toBeDisabled();
  expect(page.getByRole('switch').query()).toBeNull();
  answers.clear();
  await rulesCard.getByRole('button', { name: 'Повторить' }).click();
  const automatic = page.getByRole('switch', { name: 'Автоотправка включена' });
  await expect.element(automatic).toBeChecked();

  answers.set('cron_save', refuse);
  await button('Сохранить правила').click();
  await expect.element(rulesCard.getByRole('alert')).toHaveTextContent('Почта не отвечает');
  // A refused save of untouched rules leaves nothing unsaved. The switch below does make a change,
  // and when its save is refused the change stays on the screen as unsaved.
  expect(page.getByText('Правила изменены, но не сохранены').query()).toBeNull();
  await automatic.click();
  await expect.element(page.getByText('Правила изменены, но не сохранены')).toBeVisible();
  await expect.element(automatic).not.toBeChecked();
});

test('the first rules can be saved where the back end holds none', async () => {
  for (const action of ['cron_get', 'directory']) {
    // The real answers are kept except for cronConfig, so the section sees a working back end
    // without stored rules and has to offer starting values.
    answers.set(action, async (request) => Response.json({ ...(await (await request()).json()), cronConfig: null }));
  }
  await open();
  await expect.element(period).toHaveValue('prev_week');
  await period.selectOptions('Прошлый месяц');
  await button('Сохранить правила').click();
  await expect.element(page.getByText('Правила сохранены')).toBeVisible();
});

test('the addresses of a finished mailing are loaded once, those of a running one each time', async () => {
  await open();
  const addresses = page.getByText(/^Адреса рассылки/);
  // Opens the addresses, closes them and opens them again, so one call shows them twice.
  const lookTwice = async () => {
    await addresses.click();
    await expect.element(page.getByRole('table', { name: 'Адреса рассылки' })).toBeVisible();
    await addresses.click();
    await addresses.click();
    await expect.element(page.getByRole('table', { name: 'Адреса рассылки' })).toBeVisible();
  };
  await journalRow('Частично').click();
  await lookTwice();
  expect(count('cron_dispatch_recipients')).toBe(1);
  await button('Отправить сейчас').click();
  await journalRow('Идёт рассылка').click();
  await lookTwice();
  // One request came from the finished mailing. The running one adds one for each of its two
  // openings, which makes 3. The clock stands still, so polls add nothing.
  await expect.poll(() => count('cron_dispatch_recipients')).toBe(3);
});
