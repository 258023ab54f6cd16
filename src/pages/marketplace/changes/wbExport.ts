import { downloadBlobInBrowser } from '@/lib/download/saveFile';
import type { WbSection } from '../useWbSection';
import { buildWbQuery, fetchWbExport } from '../wbClient';

/** Saves the tab as a file. A refusal changes nothing on the screen. */
export async function exportWbBlock({ auth, view }: WbSection, format: 'csv' | 'xlsx'): Promise<void> {
  const { tab, filters, statusFilter } = view;
  const filterLogisticsStatus = tab === 'summary' ? statusFilter : undefined;
  const query = buildWbQuery({ block: tab, format, q: filters.q, filterLogisticsStatus });
  const file = await fetchWbExport(auth, query).catch(() => null);
  if (file) downloadBlobInBrowser(file, `wb_${tab}.${format}`);
}
