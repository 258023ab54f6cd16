import { trackPublicPage } from '@/lib/analytics/publicAnalytics';

// A bundle of its own for pages that run without the application. Import nothing else here: readers would pay for it.
trackPublicPage(window.location.href, document.title);
