/*
 * Renders a calculated quote as the subject and HTML body of an e-mail. Styles stand inline in the
 * tags, since mail programs often drop separate style sheets.
 */
import type { CalcQuote } from '@/lib/calculator/records';
import { cityLabel, directionCities } from '@/lib/calculator/transportModes';
import { amountText } from './cargoRow';

/** The commercial offer as the customer's customer gets it by e-mail. */
export function offerEmail({ direction, lines, totalRub, deliveryDays }: CalcQuote): { subject: string; html: string } {
  const { from, to } = directionCities(direction);
  const road = `${cityLabel(from)} – ${cityLabel(to)}`;
  // Informational lines get no row. The total is taken from the quote and not added up here, so
  // leaving them out doesn't change it.
  const rows = lines
    .filter((line) => !line.meta.informational)
    .map(({ label, amountRub }) => `<tr><td>${label}</td><td align="right">${amountText(amountRub, 0)} ₽</td></tr>`);
  return {
    subject: `Перевозка ${road}: ${amountText(totalRub, 0)} ₽`,
    html: `<!doctype html><html lang="ru"><body style="margin:0;padding:24px;font:16px sans-serif;color:#12182d">
<h1 style="font-size:22px">Коммерческое предложение</h1>
<p>${road}, срок около ${deliveryDays} дн.</p>
<table cellpadding="8" style="border-collapse:collapse;min-width:320px">${rows.join('')}
<tr style="font-weight:700;border-top:1px solid #c3cae0"><td>Итого</td><td align="right">${amountText(totalRub, 0)} ₽</td></tr>
</table></body></html>`,
  };
}
