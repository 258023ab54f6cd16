/*
 * Renders the chart cards in a real browser and reads their figures where a user meets them: in
 * the table for screen readers, the legend, the axes and the tooltip. The drawings load lazily, so
 * the checks on the page wait for elements to appear.
 */
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { renderPart } from '@/testing/render';
import { BarChartCard } from './BarChartCard';
import { LineChartCard } from './LineChartCard';
import { RingChartCard } from './RingChartCard';

const rub = (value: number) => `${value} ₽`;
const MONTHS = [
  { month: 'Янв', sales: 1200, share: 12 },
  { month: 'Фев', sales: 1500, share: 9 },
  { month: 'Мар', sales: 900, share: null },
];

// The line names run against the alphabet, so sorting them anywhere would swap the table's columns
// and break the row texts below.
test('lines keep their order and their axes, and their figures can be read without the drawing', async () => {
  await renderPart(
    <LineChartCard
      title="Продажи"
      points={MONTHS}
      x="month"
      lines={[
        { key: 'sales', name: 'Я продажи', color: 'var(--q-chart-money)', format: rub },
        {
          key: 'share',
          name: 'А доля',
          color: 'var(--q-chart-volume)',
          format: (value) => `${value} %`,
          side: 'right',
        },
      ]}
      ticks={(value, side) => (side === 'left' ? `${value} р` : `${value} п`)}
    />,
  );
  const table = page.getByRole('table', { name: 'Продажи' });
  await expect.element(table.getByRole('row', { name: 'Фев' })).toHaveTextContent('Фев1500 ₽9 %');
  // The null share of March is worded as a dash, not as 0 %.
  await expect.element(table.getByRole('row', { name: 'Мар' })).toHaveTextContent('Мар900 ₽—');
  // The ending "п" comes from ticks called with the right side.
  await expect.element(page.getByText('0 п', { exact: true }).first()).toBeVisible();
  // The pointer lands in the middle of the card, nearest to the second of three months, hence the
  // figures of February.
  await userEvent.hover(page.getByRole('region', { name: 'Продажи' }));
  await expect.element(page.getByText('Я продажи: 1500 ₽')).toBeVisible();
  await expect.element(page.getByText('А доля: 9 %')).toBeVisible();
});

test('a ring names each part with its share, and an empty chart says so', async () => {
  const slices = [
    { name: 'IT', value: 100 },
    { name: 'Дирекция', value: 300 },
    { name: 'Возврат', value: -50 },
  ];
  await renderPart(
    <>
      <RingChartCard title="OPEX" slices={slices} format={rub} />
      <BarChartCard title="Этапы" layout="rows" bars={[]} tick={rub} format={rub} />
    </>,
  );
  const parts = page.getByRole('region', { name: 'OPEX' }).getByRole('listitem');
  // The negative part counts as 0, so the whole is 100 + 300 = 400 and the shares are 25, 75 and
  // 0.
  expect(parts.elements().map((part) => part.textContent)).toEqual(['IT 25%', 'Дирекция 75%', 'Возврат 0%']);
  await expect.element(page.getByRole('region', { name: 'Этапы' })).toHaveTextContent('Нет данных');
});
