/*
 * Wraps dynamic imports in `lazyWithChunkReload`, giving screens, cards and a dialog that load on
 * demand. A loader awaits its module and returns one named export, so a rename in the page has to
 * be repeated here. The import paths are literals because the bundler has to see them at build
 * time to split the code. The results also carry `preload()`, with which startup fetches a bundle
 * before it is rendered: `prepareFirstScreen` for the first section, `mountApplication` for the
 * guest shell.
 */
import { lazyWithChunkReload } from '@/lib/bundles/staleChunks';

// Each screen is a bundle of its own, fetched when it is first needed.

export const GuestAuthShell = lazyWithChunkReload(
  async () => (await import('@/pages/guest/GuestAuthShell')).GuestAuthShell,
);
export const NotFoundPage = lazyWithChunkReload(async () => (await import('@/pages/guest/NotFoundPage')).NotFoundPage);
export const CMSStandalonePage = lazyWithChunkReload(
  async () => (await import('@/features/admin/CMSStandalonePage')).CMSStandalonePage,
);
/**
 * For accounts limited to returns `firstSection` picks this page before it looks at any tab.
 */
export const QuarnReturnsPage = lazyWithChunkReload(
  async () => (await import('@/pages/returns/QuarnReturnsPage')).QuarnReturnsPage,
);
export const PickupPage = lazyWithChunkReload(async () => (await import('@/pages/pickup/PickupPage')).PickupPage);

/**
 * Stands behind two tabs in the startup map, `home` and `dashboard`.
 */
export const DashboardPage = lazyWithChunkReload(
  async () => (await import('@/pages/dashboard/DashboardPage')).DashboardPage,
);
export const DocumentsPage = lazyWithChunkReload(
  async () => (await import('@/pages/documents/DocumentsPage')).DocumentsPage,
);
export const ProfilePage = lazyWithChunkReload(async () => (await import('@/pages/profile/ProfilePage')).ProfilePage);
export const ExpenseRequestsPage = lazyWithChunkReload(
  async () => (await import('@/pages/expenses/ExpenseRequestsPage')).ExpenseRequestsPage,
);
export const WildberriesPage = lazyWithChunkReload(
  async () => (await import('@/pages/marketplace/WildberriesPage')).WildberriesPage,
);

// Cards that open over any screen.
export const CargoDetailsModal = lazyWithChunkReload(
  async () => (await import('@/pages/cargo/details/CargoDetailsModal')).CargoDetailsModal,
);
export const InvoiceDetailModal = lazyWithChunkReload(
  async () => (await import('@/pages/documents/InvoiceDetailModal')).InvoiceDetailModal,
);
export const ActDetailModal = lazyWithChunkReload(
  async () => (await import('@/pages/documents/ActDetailModal')).ActDetailModal,
);

export const AccessCodeDialog = lazyWithChunkReload(
  async () => (await import('./layout/AccessCodeDialog')).AccessCodeDialog,
);

/** Comes with its card, which then opens at once. */
export const CargoPage = lazyWithChunkReload(async () => {
  // Both downloads run side by side, and if either fails the page's load fails too. Only the
  // page's module is used here; the result of the card's preload is dropped.
  const [page] = await Promise.all([import('@/pages/cargo/CargoPage'), CargoDetailsModal.preload()]);
  return page.CargoPage;
});
