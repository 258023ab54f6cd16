/**
 * Types the plain JavaScript module for TypeScript callers; null means that no program was found.
 */
export function findChromium(options?: { whole?: boolean }): string | null;
