import { asText, type WireRecord } from '@/lib/wire/record';
import { rememberTexts } from '@/lib/wire/remember';
import { cargoRouteKey } from './places';
import { KALININGRAD_TERMINAL_POINT, MOSCOW_TERMINAL_POINT, type TerminalPoint } from './terminalPoints';

// The terminals at the two ends of a route. Shipments between other places use neither.
const TERMINALS = {
  'MSK-KGD': { from: MOSCOW_TERMINAL_POINT, to: KALININGRAD_TERMINAL_POINT },
  'KGD-MSK': { from: KALININGRAD_TERMINAL_POINT, to: MOSCOW_TERMINAL_POINT },
};

const plainName = rememberTexts((name) => name.toLowerCase().replaceAll('ё', 'е'));

// An unset fragment is "", which every name contains.
function namesTerminal(pointName: unknown, { nameFragment }: TerminalPoint): boolean {
  return nameFragment !== '' && plainName(asText(pointName)).includes(nameFragment);
}

/** The receiver collects the shipment at the carrier's terminal. */
export function isLastMileSelfPickup(row: WireRecord): boolean {
  const route = cargoRouteKey(row);
  if (!route) return false;
  const terminal = TERMINALS[route].to;
  const pointId = asText(row.PZV_Receiver_Id).toLowerCase();
  return (pointId !== '' && pointId === terminal.id) || namesTerminal(row.PZV_Receiver, terminal);
}

/** The sender brought the shipment to the carrier's terminal. */
export function isPickupViaTerminal(row: WireRecord): boolean {
  const route = cargoRouteKey(row);
  return route !== null && namesTerminal(row.PZV_Sender, TERMINALS[route].from);
}

export function lastMileLabel(row: WireRecord): string {
  return isLastMileSelfPickup(row) ? 'самовывоз' : 'доставка';
}

export function pickupLogisticsLabel(row: WireRecord): string {
  return isPickupViaTerminal(row) ? 'терминал' : 'пикап';
}

export function pickupLogisticsFilterLabel(filter: string): string {
  if (filter === 'pickup') return 'пикап';
  return filter === 'terminal_to' ? 'терминал' : 'Все';
}
