import '@/ui/look/global.css';
import { dropSecondHalves } from '@/lib/browser/onePress';
import { ensureStaleChunkReload, isStaleChunkError } from '@/lib/bundles/staleChunks';
import { getApiBaseUrl } from '@/lib/http/origins';
import { installApiFetchRewrite } from './startup/apiFetchRewrite';
import { installDebugOverlay } from './startup/debugOverlay';
import { startApplication } from './startup/mountApplication';
import { markNativeShell } from './startup/nativeShellMarks';

installDebugOverlay();
markNativeShell();
dropSecondHalves();

const apiOrigin = getApiBaseUrl();
if (apiOrigin !== window.location.origin) installApiFetchRewrite(apiOrigin);

window.addEventListener('vite:preloadError', (event) => {
  // A cancelled event makes the import succeed without a module. That is safe only while the page is being replaced.
  if (ensureStaleChunkReload()) event.preventDefault();
});
window.addEventListener('unhandledrejection', (event) => {
  if (!isStaleChunkError(event.reason)) return;
  event.preventDefault();
  ensureStaleChunkReload();
});

if (document.readyState === 'loading') document.addEventListener('DOMContentLoaded', startApplication, { once: true });
else startApplication();
window.__quarnStarted = true;
