/*
 * Turns roubles, kilograms and plain numbers into Russian text for the screen. Each formatter
 * shows null and undefined as 0, so a caller need not check a value first, but a reader cannot
 * tell a missing figure from a real zero.
 */
import { formatWhole, ruNumber } from '@/lib/format/numbers';

type Amount = number | null | undefined;

const COMPACT = new Intl.NumberFormat('ru-RU', { notation: 'compact', maximumFractionDigits: 1 });

/** "1 235 ₽" */
export const formatRubPnl = (roubles: Amount): string => formatWhole(roubles ?? 0, '₽');

/** "12 ₽/кг" */
export const formatRubPerKg = (roubles: Amount): string => formatWhole(roubles ?? 0, '₽/кг');

export const formatKg = (kilograms: Amount): string => formatWhole(kilograms ?? 0, 'кг');

/** "1,2 млн", for the axis of a chart. */
export const formatCompactNumber = (value: Amount): string => COMPACT.format(value ?? 0);

export const formatNumber1 = (value: Amount): string => ruNumber(value ?? 0, 1);

export const formatNumber0 = (value: Amount): string => ruNumber(value ?? 0, 0);
