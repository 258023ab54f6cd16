/*
 * Drives CarrierPanel in a browser through a refused save, a cancelled form and a save that is
 * held back. It shows that neither the typed name nor the refusal outlives the form, and that the
 * fields are locked while an answer is awaited.
 */
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { holdAnswers, useBackend } from '@/testing/backend';
import { renderPart, sampleAuth } from '@/testing/render';
import { CarrierPanel } from './CarrierPanel';

const ignore = () => undefined;
const dialog = page.getByRole('dialog');
const button = (name: string) => page.getByRole('button', { name, exact: true });

test('a form opened anew knows nothing of the refusal before, and takes no letters that would not be saved', async () => {
  await renderPart(
    <CarrierPanel
      auth={sampleAuth('returns')}
      carriers={[]}
      loading={false}
      error={null}
      onReload={ignore}
      sheetId="ul-12"
      carrierId={null}
      onChange={ignore}
      onError={ignore}
    />,
  );
  // A locator is looked up at each use, so it can be made before the dialog exists and serves both
  // openings.
  const name = dialog.getByLabelText('Название компании');
  useBackend({ failing: ['/api/quarn-returns/carriers'] });
  await button('Новый перевозчик').click();
  await name.fill('ООО «Борт»');
  await button('Сохранить').click();
  await expect.element(dialog.getByRole('alert')).toBeVisible();
  await expect.element(name).toHaveValue('ООО «Борт»');
  await button('Отмена').click();

  useBackend({});
  await button('Новый перевозчик').click();
  await expect.element(name).toHaveValue('');
  await expect.element(dialog.getByRole('alert')).not.toBeInTheDocument();
  await name.fill('ООО «Причал»');
  // Holding the answer keeps the save pending long enough to see the locked field.
  const answerNow = holdAnswers('carriers');
  await button('Сохранить').click();
  await expect.element(name).toBeDisabled();
  answerNow();
  await expect.element(dialog).not.toBeInTheDocument();
});
