/*
 * Describes the list of reconciliation acts for the shared accounting directory and adds a column
 * to download each act. A row's number and date become the download request, and an error from
 * downloading is handed to the directory to be shown above the table.
 */
import { useMemo } from 'react';
import { formatDisplayDate } from '@/lib/dates/format';
import { toDocumentDateParam } from '@/lib/documents/documentDate';
import type { Sverka } from '@/lib/documents/papers';
import type { DocumentDownloadRequest } from '@/lib/download/upstreamRequest';
import type { Column } from '@/ui/tables/columns';
import { ActionsInSight } from '../../controls/RowActions';
import { AccountingDirectory, type AccountingList } from './AccountingDirectory';
import { exampleRequest, fetchReconciliationActs } from './directoriesApi';
import { CUSTOMER, DATE, EDO, NUMBER, paperId, TAX_NUMBER } from './paperColumns';
import { useDownloadColumn } from './useDownloadColumn';

/**
 * One object for the life of the module, as the directory's load depends on its identity; built
 * during render, it would count as another list each time.
 */
const LIST: AccountingList<Sverka> = {
  title: 'Справочник Акты сверок',
  note: 'Данные загружаются из GETAPI?metod=GETsverki и обновляются кроном раз в 24 часа.',
  load: fetchReconciliationActs,
  refreshPath: '/api/admin-refresh-sverki-cache',
  countField: 'sverki_count',
  refreshFailure: 'Не удалось обновить справочник актов сверок',
  exampleRequest: exampleRequest('GETsverki'),
  idOf: paperId,
};

const COLUMNS: readonly Column<Sverka>[] = [
  NUMBER,
  DATE,
  {
    key: 'periodFrom',
    title: 'Период с',
    width: 8.5,
    grow: 0,
    cell: ({ periodFrom }) => formatDisplayDate(periodFrom),
  },
  { key: 'periodTo', title: 'Период по', width: 8.5, grow: 0, cell: ({ periodTo }) => formatDisplayDate(periodTo) },
  CUSTOMER,
  TAX_NUMBER,
  EDO,
];

/** An act that is still being written has no number or date yet, and no file. */
function actFile({ docNumber, docDate }: Sverka): DocumentDownloadRequest | null {
  // The converted date is what gets checked below, so a date that yields no parameter stops the
  // request just as an empty one does.
  const dateDoc = toDocumentDateParam(docDate);
  // Number and date are enough here, while a contract's request also carries the customer's tax
  // number.
  return docNumber && dateDoc ? { metod: 'АктСверки', number: docNumber, dateDoc } : null;
}

interface ReconciliationActsDirectoryProps {
  adminToken: string;
}

export function ReconciliationActsDirectory({ adminToken }: ReconciliationActsDirectoryProps) {
  const { downloadColumn, downloadError } = useDownloadColumn(adminToken, actFile);
  // Copied into a new array, so the shared constant stays without the download column, which
  // belongs to this component.
  const columns = useMemo(() => [...COLUMNS, downloadColumn], [downloadColumn]);
  return (
    <ActionsInSight>
      <AccountingDirectory adminToken={adminToken} list={LIST} columns={columns} downloadError={downloadError} />
    </ActionsInSight>
  );
}
