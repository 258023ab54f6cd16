const PATIENCE_MS = 10_000;

/**
 * Whether a reload would bring this page back. With Wi-Fi but no internet, and in the first seconds after the connection is
 * back, the browser calls itself online all the same.
 */
export async function isPageInReach(): Promise<boolean> {
  try {
    const { ok } = await fetch(window.location.href, { cache: 'no-store', signal: AbortSignal.timeout(PATIENCE_MS) });
    return ok;
  } catch {
    return false;
  }
}
