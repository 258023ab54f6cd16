/*
 * Renders the contracts section over its real catalog hook, in service mode and as a table, then
 * checks which rows offer a download and what name a saved file gets.
 */
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { catchDownloads } from '@/testing/downloads';
import { renderPart, sampleAuth } from '@/testing/render';
import { useDocFavorites } from '../useDocFavorites';
import { DogovorsSection } from './DogovorsSection';
import { useDogovorsCatalog } from './useDogovorsCatalog';

// Staff have chosen one company and look at the contracts of all.
const auth = { ...sampleAuth('staff'), inn: '3906204178' };
/**
 * Made once outside `Tab`, so every render hands the hook the same set.
 */
const ANY_STATE = new Set<string>();

function Tab() {
  const catalog = useDogovorsCatalog({
    active: true,
    auth,
    effectiveActiveInn: auth.inn,
    effectiveServiceMode: true,
    edoStatusFilterSet: ANY_STATE,
  });
  const frame = {
    ...useDocFavorites(),
    effectiveServiceMode: true,
    tableModeEffective: true,
    docsMotionEnabled: false,
  };
  return <DogovorsSection {...catalog} {...frame} />;
}

test('a contract is fetched for its own customer; one that names none has no button', async () => {
  const saved = catchDownloads();
  await renderPart(<Tab />);
  const row = (text: string) => page.getByRole('row', { name: text });
  const nobodys = row('Дополнительное соглашение').first();
  // This wait has to come first: the count of buttons below is read once, and it would also be 0
  // while no row is there.
  await expect.element(nobodys).toBeVisible();
  expect(nobodys.getByRole('button').all()).toHaveLength(0);
  await row('Балтийская мебель').getByRole('button', { name: 'Скачать' }).click();
  // Polled, because the click may return before the file is saved.
  await expect.poll(() => saved).toEqual(['Dogovor DTE-211.html']);
});
