import {
  KALININGRAD_TERMINAL_ID,
  KALININGRAD_TERMINAL_NAME,
  MOSCOW_TERMINAL_ID,
  MOSCOW_TERMINAL_NAME,
} from '@/lib/settings';

/** One of the carrier's own terminals among the collection points. */
export interface TerminalPoint {
  /** Id of the collection point, in lower case. Blank: the terminal is known by its name only. */
  id: string;
  /** What every point name of the terminal contains, in lower case. Blank: no name matches. */
  nameFragment: string;
}

function terminalPoint(id: string, name: string): TerminalPoint {
  return { id: plain(id), nameFragment: plain(name) };
}

function plain(text: string): string {
  return text.toLowerCase().replaceAll('ё', 'е');
}

export const KALININGRAD_TERMINAL_POINT = terminalPoint(KALININGRAD_TERMINAL_ID, KALININGRAD_TERMINAL_NAME);
export const MOSCOW_TERMINAL_POINT = terminalPoint(MOSCOW_TERMINAL_ID, MOSCOW_TERMINAL_NAME);
