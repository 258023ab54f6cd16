import { lazyWithChunkReload } from '@/lib/bundles/staleChunks';

// Each screen is a bundle of its own, fetched when it is first needed.

/** Loads further bundles by itself, so its own arrival proves nothing about them. */
export const GuestAuthShell = lazyWithChunkReload(
  async () => (await import('@/pages/guest/GuestAuthShell')).GuestAuthShell,
  { clearsCounter: false },
);
export const NotFoundPage = lazyWithChunkReload(async () => (await import('@/pages/guest/NotFoundPage')).NotFoundPage);
export const CMSStandalonePage = lazyWithChunkReload(
  async () => (await import('@/features/admin/CMSStandalonePage')).CMSStandalonePage,
);
export const QuarnReturnsPage = lazyWithChunkReload(
  async () => (await import('@/pages/returns/QuarnReturnsPage')).QuarnReturnsPage,
);
/** Leaves the counter alone: drivers open it where the network is weak, and it says little about the deployment. */
export const PickupPage = lazyWithChunkReload(async () => (await import('@/pages/pickup/PickupPage')).PickupPage, {
  clearsCounter: false,
});

export const DashboardPage = lazyWithChunkReload(
  async () => (await import('@/pages/dashboard/DashboardPage')).DashboardPage,
);
export const DocumentsPage = lazyWithChunkReload(
  async () => (await import('@/pages/documents/DocumentsPage')).DocumentsPage,
);
/** Opens further bundles by itself after a reload. */
export const ProfilePage = lazyWithChunkReload(async () => (await import('@/pages/profile/ProfilePage')).ProfilePage, {
  clearsCounter: false,
});
export const ExpenseRequestsPage = lazyWithChunkReload(
  async () => (await import('@/pages/expenses/ExpenseRequestsPage')).ExpenseRequestsPage,
);
export const WildberriesPage = lazyWithChunkReload(
  async () => (await import('@/pages/marketplace/WildberriesPage')).WildberriesPage,
);

// Cards that open over any screen. They open by a press, never by themselves after a reload.
export const CargoDetailsModal = lazyWithChunkReload(
  async () => (await import('@/pages/cargo/details/CargoDetailsModal')).CargoDetailsModal,
);
export const InvoiceDetailModal = lazyWithChunkReload(
  async () => (await import('@/pages/documents/InvoiceDetailModal')).InvoiceDetailModal,
);
export const ActDetailModal = lazyWithChunkReload(
  async () => (await import('@/pages/documents/ActDetailModal')).ActDetailModal,
);

/** Comes with its card: a list that opens one by itself after a reload must not have to fetch it then. */
export const CargoPage = lazyWithChunkReload(async () => {
  const [page] = await Promise.all([import('@/pages/cargo/CargoPage'), CargoDetailsModal.preload()]);
  return page.CargoPage;
});
