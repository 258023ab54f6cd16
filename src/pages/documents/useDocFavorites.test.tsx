/*
 * Checks in a browser that hearts for the same document stay in step through storage, that kinds
 * are kept apart, and that a number matches its text form.
 */
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { renderPart } from '@/testing/render';
import { DOC_FAVORITES_KEY, type DocFavoriteKind, useDocFavorites } from './useDocFavorites';

/**
 * A small stand for the hook; aria-pressed makes its answer visible to the role queries below.
 */
function Heart({ kind, id }: { kind: DocFavoriteKind; id: string | number }) {
  const { isDocFavorite, toggleDocFavorite } = useDocFavorites();
  return (
    <button type="button" aria-pressed={isDocFavorite(kind, id)} onClick={() => toggleDocFavorite(kind, id)}>
      {kind} {id}
    </button>
  );
}

const stored = () => JSON.parse(localStorage.getItem(DOC_FAVORITES_KEY) ?? 'null');

test('a favourite is one document of one kind, and all hearts show it at once', async () => {
  // Valid JSON but not an object of lists, so the favourites must read as empty and the first
  // click must replace it.
  localStorage.setItem(DOC_FAVORITES_KEY, '["сломано"]');
  await renderPart(
    <>
      <Heart kind="tariffs" id={7} />
      <Heart kind="tariffs" id="7" />
      <Heart kind="claims" id={7} />
    </>,
  );
  // A locator and not a result: each call of elements() looks at the page again.
  const pressed = page.getByRole('button', { pressed: true });
  expect(pressed.elements()).toHaveLength(0);
  await page.getByRole('button', { name: 'tariffs 7' }).first().click();
  await expect.poll(() => pressed.elements().map((heart) => heart.textContent)).toEqual(['tariffs 7', 'tariffs 7']);
  // One entry for two lit hearts, as the number 7 because the first heart was clicked. The claim
  // with the same id stays out.
  expect(stored()).toEqual({ tariffs: [7] });

  // The last heart carries the text "7" and still removes the stored number 7; the empty list of
  // the kind remains.
  await page.getByRole('button', { name: 'tariffs 7' }).last().click();
  await expect.poll(() => pressed.elements().length).toBe(0);
  expect(stored()).toEqual({ tariffs: [] });
});
