import { readQuery } from '@/lib/browser/address';
import { getWebApp } from '@/lib/platform/messengerHost';

/** The text with which a messenger link opened the application; "" without one, and always in a plain browser. */
export function readStartParam(): string {
  const webApp = getWebApp();
  if (!webApp) return '';
  return (
    webApp.startParam || webApp.initDataUnsafe?.start_param || readQuery('start_param') || readQuery('startapp') || ''
  );
}

/** The cargo that a messenger link names; "" when the link is of another kind. */
export function cargoNumberOfStartParam(param: string): string {
  const [, number = ''] = /^(?:invoice|upd|delivery)_(.*)$/s.exec(param) ?? [];
  if (number) return number;
  return param.startsWith('quarn_n_') ? (param.split('_')[2] ?? '') : '';
}
