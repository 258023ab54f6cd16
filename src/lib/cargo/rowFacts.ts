import { parseAmount } from '@/lib/payments/amounts';
import { readDayMs } from '@/lib/wire/instants';
import { asText, firstPresent, firstText } from '@/lib/wire/record';
import { rememberObjects } from '@/lib/wire/remember';
import { type CargoStatusKey, cargoStatusKey } from './cargoStatus';
import type { Perevozka } from './perevozka';
import { cargoTransportType, type TransportType } from './transport';

/** What figures need of a shipment, in plain values. */
export interface CargoFacts {
  /** The day of receipt as the row writes it, without its time; "" when there is none. */
  receivedDay: string;
  /** The same day at local midnight; null when it cannot be read. */
  receivedMs: number | null;
  status: CargoStatusKey | 'all';
  type: TransportType;
  /** Names as written; "" when there is none. */
  customer: string;
  sender: string;
  receiver: string;
  /** Roubles. */
  sum: number;
  /** Chargeable and actual weight in kg. */
  paidWeight: number;
  weight: number;
  /** Cubic metres. */
  volume: number;
  pieces: number;
}

/** Read once for each row: over 20,000 rows reading takes more time than thirty groupings of what was read. */
export const cargoFacts = rememberObjects((row: Perevozka): CargoFacts => {
  const received = asText(row.DatePrih);
  return {
    receivedDay: received.split('T', 1)[0]?.trim() ?? '',
    receivedMs: readDayMs(received),
    status: cargoStatusKey(row.State),
    type: cargoTransportType(row),
    customer: firstText(row, ['Customer', 'customer']),
    sender: asText(row.Sender),
    receiver: firstText(row, ['Receiver', 'receiver']),
    sum: parseAmount(row.Sum),
    paidWeight: parseAmount(row.PW),
    weight: parseAmount(row.W),
    volume: parseAmount(firstPresent(row, ['Value', 'Volume', 'V'])),
    pieces: parseAmount(row.Mest),
  };
});
