import type { BackendOptions } from './app';

/** The settings with which a person starts the sample back end; blank ones leave the defaults. */
export function readBackendSettings(env: Readonly<Record<string, string | undefined>>): BackendOptions {
  const shipments = Number(env.QUARN_SHIPMENTS);
  return {
    ...(shipments > 0 && { shipments }),
    delayMs: Number(env.QUARN_DELAY) || 0,
    failing: (env.QUARN_FAIL ?? '').split(/[\s,]+/).filter(Boolean),
  };
}
