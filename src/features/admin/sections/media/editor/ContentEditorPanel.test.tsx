/*
 * Runs the content editor in a real browser page against the sample back end. The tests follow a
 * material through editing, review, publication, restoring, a conflicting change and the
 * generation queue, mostly by what the user sees and can press. openEditor mounts the panel and
 * returns the onChanged mock, whose calls tell how many actions have gone through. The last test
 * renders FactChoice alone.
 */
import { issueConsoleToken } from '@backend/consoleToken';
import { SAMPLE_LOGINS } from '@backend/sample/logins';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { holdAnswers } from '@/testing/backend';
import { renderPart } from '@/testing/render';
import { ContentEditorPanel } from './ContentEditorPanel';
import { changeContentPlan, fetchContentPlan } from './contentEditorApi';
import { FactChoice } from './FactChoice';

const TOKEN = issueConsoleToken(SAMPLE_LOGINS.admin.login);
/** Materials of the sample: one that stands on the site, one that could, and one that the language model wrote. */
const PUBLISHED = 3;
const READY = 5;
const GENERATED = 6;

/**
 * Exact names keep a button from being confused with another whose name merely contains the same
 * words.
 */
const button = (name: string) => page.getByRole('button', { name, exact: true });
const field = (name: string) => page.getByLabelText(name, { exact: true });
const save = button('Сохранить черновик');
const preview = button('Предпросмотр и изменения');
const publish = button('Опубликовать сохранённую версию на сайт');
/**
 * Found by the start of its label, so the rest of the wording may change.
 */
const reviewed = page.getByRole('checkbox', { name: /^Проверил\(а\)/ });

/**
 * The heading waited for belongs to the queue section, which is rendered only after the material
 * has loaded. Once it is visible, the editor's fields can be used.
 */
async function openEditor(id: number) {
  const onChanged = vi.fn();
  await renderPart(<ContentEditorPanel adminToken={TOKEN} id={id} onChanged={onChanged} />);
  await expect.element(page.getByText('Источники и очередь', { exact: true })).toBeVisible();
  return onChanged;
}

test('a saved and reviewed article goes to the site, nothing else does', async () => {
  const onChanged = await openEditor(READY);
  const author = field('Автор');
  await author.fill('Анна');
  // An unsaved change blocks the review, since the tick would vouch for a text that the back end
  // does not have.
  await expect.element(reviewed).toBeDisabled();
  await expect.element(page.getByText('Сначала сохраните изменения.')).toBeVisible();
  // This is the author already saved, so typing it back leaves nothing to save.
  await author.fill('Редакция QUARN');
  await expect.element(save).toBeDisabled();

  await reviewed.click();
  // The tick alone is not enough: the preview has to be open as well.
  await expect.element(publish).toBeDisabled();
  await preview.click();
  await expect.element(publish).toBeEnabled();
  await author.fill('Анна');
  await author.fill('Редакция QUARN');
  // The text is again the saved one, but the edit in between has taken the tick away, so the
  // review has to be repeated.
  await expect.element(reviewed).not.toBeChecked();
  await reviewed.click();
  // The preview is still open from before, so this press closes it and publishing is blocked
  // although the review is ticked. The next press opens it again.
  await preview.click();
  await expect.element(publish).toBeDisabled();
  await preview.click();
  await publish.click();

  await expect.element(page.getByText(/На сайте опубликована версия 1\./)).toBeVisible();
  const link = page.getByRole('link', { name: 'Открыть опубликованную статью' });
  await expect.element(link).toHaveAttribute('href', '/blog/negabarit-na-parome');
  // Opening, typing, ticking and previewing do not report a change; the publication does, once.
  expect(onChanged).toHaveBeenCalledTimes(1);
});

// Unlike a text typed back to its saved value, a channel switched back leaves the draft unsaved,
// so saving stays possible.
test('a channel that is switched off and on again is a change', async () => {
  await openEditor(READY);
  const channel = page.getByRole('checkbox', { name: 'Сайт / блог' });
  await channel.click();
  await channel.click();
  await expect.element(channel).toBeChecked();
  await expect.element(save).toBeEnabled();
});

test('an older version comes back as a new draft', async () => {
  await openEditor(PUBLISHED);
  // Version 3 is the working one, so there is nothing to restore from it.
  await expect.element(button('Восстановить в черновик версию 3')).toBeDisabled();
  // Restoring does not turn the count back: the content of version 1 becomes version 4, and the
  // site keeps version 2.
  await button('Восстановить в черновик версию 1').click();
  await expect.element(page.getByText(/^Рабочая версия 4\. На сайте опубликована версия 2\./)).toBeVisible();
});

test('a text that somebody else has changed meanwhile is not overwritten', async () => {
  await openEditor(READY);
  await field('Автор').fill('Анна');
  const { plan } = await fetchContentPlan(TOKEN, READY);
  // Saves past the open editor, which still holds the earlier revision. Its own save below must
  // therefore be refused.
  await changeContentPlan(TOKEN, plan, { action: 'save', plan: { ...plan, author_name: 'Борис' } });
  await save.click();
  await expect.element(page.getByRole('alert')).toHaveTextContent('Материал уже изменили');
  // The refusal leaves the typed text in place, so nothing is lost before the user decides.
  await expect.element(field('Автор')).toHaveValue('Анна');
  // The first answer declines and must keep the edits; the second, further down, accepts and
  // brings in the other author.
  const question = vi.spyOn(window, 'confirm').mockReturnValue(false);
  await button('Обновить с сервера').click();
  expect(question).toHaveBeenCalledWith('Несохранённые правки пропадут. Продолжить?');
  await expect.element(field('Автор')).toHaveValue('Анна');
  question.mockReturnValue(true);
  await button('Обновить с сервера').click();
  await expect.element(field('Автор')).toHaveValue('Борис');
});

test('a draft of the language model has to pass a check of its own', async () => {
  const onChanged = await openEditor(GENERATED);
  await expect.element(page.getByText(/^Версию 2 написала модель/)).toBeVisible();
  await field('Текст (Markdown)').fill('Коробки копятся на вашем складе, водитель забирает их раз в неделю.');
  // The queue works on saved versions, so it is blocked while the editor holds unsaved text.
  await expect.element(button('Обработать следующее задание')).toBeDisabled();
  await save.click();
  await expect.element(page.getByText(/^Рабочая версия 3\./)).toBeVisible();

  await page.getByText('Выбрать факты (0)').click();
  await expect.element(page.getByRole('checkbox', { name: /service\.air/ })).toBeDisabled();
  await page.getByRole('checkbox', { name: /service\.door/ }).click();
  await button('Поставить генерацию в очередь').click();
  await expect.element(page.getByText('№7 · Генерация · версия 3 · В очереди')).toBeVisible();
  // Two jobs of other materials come first.
  for (const calls of [3, 4, 5]) {
    // The save and the queueing have already reported twice, so the three runs bring the count to
    // 3, 4 and 5. Each is awaited before the next press, because the button is blocked while a run
    // is going on.
    await button('Обработать следующее задание').click();
    await expect.poll(() => onChanged.mock.calls.length).toBe(calls);
  }
  await expect.element(page.getByText('Сохранено в черновик версии 4. Обновите материал с сервера.')).toBeVisible();
  await expect.element(page.getByText(/^Версию 4 написала модель/)).toBeVisible();
  // The fact was chosen for version 3. The generated text is version 4, so the choice starts empty
  // again.
  await expect.element(page.getByText('Выбрать факты (0)')).toBeVisible();
});

test('nothing can be typed into a draft that the queue may replace', async () => {
  await openEditor(GENERATED);
  // Holds back the answer of the back end until answer() is called, which leaves time to see the
  // field locked.
  const answer = holdAnswers('admin-content-factory');
  await button('Обработать следующее задание').click();
  await expect.element(field('Текст (Markdown)')).toBeDisabled();
  answer();
  await expect.element(field('Текст (Markdown)')).toBeEnabled();
});

test('a fact that is confirmed no longer can be unticked', async () => {
  const facts = [{ id: 'service.door', claim: 'От двери', status: 'code_verified', valid_until: '2999-01-01' }];
  const onChange = vi.fn();
  const { rerender } = await renderPart(<FactChoice facts={facts} chosen={[]} disabled={false} onChange={onChange} />);
  await page.getByText(/^Выбрать факты/).click();
  const [fact] = facts;
  // Only the date changes, to one that has passed, while the fact stays chosen. This is the case
  // of a fact that runs out after it was ticked.
  await rerender(
    <FactChoice
      facts={fact ? [{ ...fact, valid_until: '2020-01-01' }] : []}
      chosen={['service.door']}
      disabled={false}
      onChange={onChange}
    />,
  );
  await page.getByRole('checkbox').click();
  // The click has to reach onChange with an empty choice; a disabled box would leave the outdated
  // fact stuck in it.
  expect(onChange).toHaveBeenCalledWith([]);
});
