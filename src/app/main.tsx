/*
 * Runs as the page's entry script: it installs page-wide handlers, redirects API calls where
 * needed and then starts the application. `fetch` has to be replaced before `startApplication`
 * runs, or early requests would go to the page's own origin.
 */
import '@/ui/look/global.css';
import { keepFocusOfDisabled } from '@/lib/browser/keptFocus';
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
keepFocusOfDisabled();

const apiOrigin = getApiBaseUrl();
if (apiOrigin !== window.location.origin) installApiFetchRewrite(apiOrigin);

// Never cancelled: the import would then succeed without a module.
window.addEventListener('vite:preloadError', () => void ensureStaleChunkReload());
// Covers failed imports that surface as rejected promises; other rejections keep their default
// handling.
window.addEventListener('unhandledrejection', (event) => {
  if (!isStaleChunkError(event.reason)) return;
  event.preventDefault();
  void ensureStaleChunkReload();
});

// Once parsing is over, `DOMContentLoaded` may have fired already and a listener would wait
// forever.
if (document.readyState === 'loading') document.addEventListener('DOMContentLoaded', startApplication, { once: true });
else startApplication();
window.__quarnStarted = true;
