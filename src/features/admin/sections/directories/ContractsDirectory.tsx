/*
 * Describes the list of contracts for the shared accounting directory and adds a column to
 * download each contract's file. The constants say how to load, refresh, key and show the rows;
 * the component adds the download column, which needs the token.
 */
import { useMemo } from 'react';
import { toDocumentDateParam } from '@/lib/documents/documentDate';
import type { Dogovor } from '@/lib/documents/papers';
import type { DocumentDownloadRequest } from '@/lib/download/upstreamRequest';
import type { Column } from '@/ui/tables/columns';
import { ActionsInSight } from '../../controls/RowActions';
import { AccountingDirectory, type AccountingList } from './AccountingDirectory';
import { exampleRequest, fetchContracts } from './directoriesApi';
import { CUSTOMER, DATE, EDO, NUMBER, paperId, TAX_NUMBER } from './paperColumns';
import { useDownloadColumn } from './useDownloadColumn';

/**
 * Kept outside the component: the directory loads again and rebuilds its row keys when this object
 * changes identity.
 */
const LIST: AccountingList<Dogovor> = {
  title: 'Справочник Договоры',
  note: 'Данные загружаются из GETAPI?metod=GETdogovors и обновляются кроном раз в 24 часа.',
  load: fetchContracts,
  refreshPath: '/api/admin-refresh-dogovors-cache',
  countField: 'dogovors_count',
  refreshFailure: 'Не удалось обновить справочник договоров',
  exampleRequest: exampleRequest('GETdogovors'),
  idOf: paperId,
};

const COLUMNS: readonly Column<Dogovor>[] = [
  NUMBER,
  DATE,
  CUSTOMER,
  TAX_NUMBER,
  { key: 'title', title: 'Наименование', width: 16, cell: ({ title }) => title || '—' },
  EDO,
];

/**
 * The request needs number, date and tax number together; if one is empty, or the date can't be
 * turned into a parameter, the result is null.
 */
function contractFile({ docNumber, docDate, customerInn }: Dogovor): DocumentDownloadRequest | null {
  const dateDog = toDocumentDateParam(docDate);
  return docNumber && dateDog && customerInn
    ? { metod: 'Договор', number: docNumber, dateDog, inn: customerInn }
    : null;
}

interface ContractsDirectoryProps {
  adminToken: string;
}

export function ContractsDirectory({ adminToken }: ContractsDirectoryProps) {
  const { downloadColumn, downloadError } = useDownloadColumn(adminToken, contractFile);
  // The same array is kept until the download column itself changes.
  const columns = useMemo(() => [...COLUMNS, downloadColumn], [downloadColumn]);
  return (
    <ActionsInSight>
      <AccountingDirectory adminToken={adminToken} list={LIST} columns={columns} downloadError={downloadError} />
    </ActionsInSight>
  );
}
