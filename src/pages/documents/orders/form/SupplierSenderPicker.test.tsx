import { useState } from 'react';
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { holdAnswers, useBackend } from '@/testing/backend';
import { renderPart, sampleAuth } from '@/testing/render';
import { SupplierSenderPicker } from './SupplierSenderPicker';

function Picker({ start = { inn: '', companyName: '' } }) {
  const [sender, setSender] = useState(start);
  return (
    <>
      <SupplierSenderPicker auth={sampleAuth('twoCompanies')} value={sender} onChange={setSender} />
      <output data-testid="sender">{`${sender.inn}|${sender.companyName}`}</output>
    </>
  );
}

const sender = () => page.getByTestId('sender');
const directory = () => page.getByRole('combobox', { name: 'Из справочника поставщиков' });
const inn = () => page.getByLabelText('ИНН отправителя');

test('a supplier is chosen by keyboard, once the directory has come', async () => {
  // The directory fails first, so the error and the empty list are seen before the retry. The
  // second call lifts the failure, and only then can the retry bring suppliers.
  useBackend({ failing: ['/api/expense-request-suppliers'] });
  await renderPart(<Picker />);
  await expect.element(page.getByRole('alert')).toHaveTextContent('Не удалось загрузить поставщиков');
  await directory().click();
  await expect.element(page.getByText('Справочник поставщиков пуст или не загружен')).toBeVisible();
  useBackend({});
  await page.getByRole('button', { name: 'Повторить' }).click();
  await expect.element(page.getByRole('alert')).not.toBeInTheDocument();
  await userEvent.fill(directory(), 'автосервис');
  await expect.element(page.getByRole('option').first()).toHaveTextContent(/Автосервис/);
  await userEvent.keyboard('{ArrowDown}{Enter}');
  await expect.element(sender()).toHaveTextContent(/^\d+\|.*Автосервис/);
  await page.getByRole('button', { name: 'Очистить отправителя' }).click();
  await expect.element(sender()).toHaveTextContent('|');
});

test('a sender entered before stays as it was, and only a typed number is looked up', async () => {
  await renderPart(<Picker start={{ inn: '5043917281', companyName: 'Склад, как его зовут у нас' }} />);
  await expect.element(inn()).toHaveValue('5043917281');
  // Six digits remain of this input, "504391", which is too few for a lookup. The name was entered
  // and not found by number, so it stays.
  await userEvent.fill(inn(), '50-43 91');
  await expect.element(page.getByRole('alert')).toHaveTextContent('ИНН: 10 цифр (ЮЛ) или 12 (ИП)');
  await expect.element(sender()).toHaveTextContent('504391|Склад, как его зовут у нас');
  // The complete number is looked up after the typing pause, and the name that is found replaces
  // the entered one.
  await userEvent.fill(inn(), '5043917281');
  await expect.element(sender()).toHaveTextContent('5043917281|ООО «ТехноСклад Подольск»');
  // The name that was found with the number goes with it.
  await userEvent.fill(inn(), '504391728');
  await expect.element(sender()).toHaveTextContent(/^504391728\|$/);

  // Back in the directory nobody is chosen, and its list is open.
  await page.getByRole('button', { name: 'Выбрать из справочника поставщиков' }).click();
  await expect.element(directory()).toHaveFocus();
  await expect.element(page.getByRole('listbox', { name: 'Поставщики' })).toBeVisible();
  await expect.element(sender()).toHaveTextContent('|');
  // With nobody chosen there is no clear button after the field, so one Tab reaches the button
  // that switches back to typing a number.
  await userEvent.keyboard('{Tab}{Enter}');
  await expect.element(inn()).toHaveFocus();
});

test('a name typed while the number is looked up stays', async () => {
  await renderPart(<Picker />);
  await page.getByRole('button', { name: 'Указать другой ИНН' }).click();
  // The answer is held back, so that the name is surely typed while the lookup is still running.
  const arrive = holdAnswers('party-by-inn');
  await userEvent.fill(inn(), '5043917281');
  await expect.element(page.getByText('Загружаем наименование…')).toBeVisible();
  await userEvent.fill(page.getByLabelText('Наименование', { exact: true }), 'Наш склад');
  arrive();
  await expect.element(page.getByText('Загружаем наименование…')).not.toBeInTheDocument();
  await expect.element(sender()).toHaveTextContent('5043917281|Наш склад');
});
