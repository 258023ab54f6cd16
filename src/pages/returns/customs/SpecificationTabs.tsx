/*
 * Holds the tabs of the specification and the proforma, each a form of texts above a table with a
 * summary row. The two papers share texts, so an edit in either tab works out both and hands them
 * over in a single `onDraftChange`. From the specification, the proforma is derived anew; from the
 * proforma, everything but the title is carried back. Both tables start from the same rows, which
 * `useFixRows` supplies.
 */
import { useMemo } from 'react';
import type { FixRow, ReturnsWorkbook, SpecificationDraft, TdDraft, TdPrepared } from '@/lib/returns/types';
import { CustomsDraftForm } from './CustomsDraftForm';
import { CustomsTableView } from './CustomsTableView';
import {
  PROFORMA_TABLE_COLUMNS,
  proformaSummary,
  SPECIFICATION_TABLE_COLUMNS,
  specificationSummary,
  sumCustomsRows,
} from './customsTables';
import { proformaView, updateProformaField, updateSpecificationField } from './customsTexts';
import { buildFixRows } from './prepareCustoms';

interface PaperProps {
  workbook: ReturnsWorkbook;
  prepared: TdPrepared;
  /** In force. */
  texts: TdDraft;
  onDraftChange: (texts: TdDraft) => void;
}

/**
 * Also the order on the screen, and the source of the type of fields that the proforma's `change`
 * accepts.
 */
const PROFORMA_FIELDS = ['productEaeu', 'exportPermit', 'zpu', 'fts', 'title'] as const;
const SPECIFICATION_FIELDS = [...PROFORMA_FIELDS, 'headerTd'] as const;

export function SpecificationTab({ workbook, prepared, texts, onDraftChange }: PaperProps) {
  const rows = useFixRows(workbook, prepared);
  const summary = useMemo(() => specificationSummary(sumCustomsRows(rows)), [rows]);
  const { specification: own = {}, proforma = {} } = texts;
  // The proforma is derived from the new `specification`, not from `own`; otherwise it would lag
  // one edit behind.
  const change = (field: keyof SpecificationDraft, value: string) => {
    const specification = updateSpecificationField(own, field, value);
    onDraftChange({ ...texts, specification, proforma: proformaView(specification, proforma) });
  };
  return (
    <>
      <CustomsDraftForm fields={SPECIFICATION_FIELDS} texts={own} onChange={change} />
      <CustomsTableView
        tableId="specification"
        label="Спецификация"
        columns={SPECIFICATION_TABLE_COLUMNS}
        rows={rows}
        summary={summary}
      />
    </>
  );
}

export function ProformaTab({ workbook, prepared, texts, onDraftChange }: PaperProps) {
  const fixRows = useFixRows(workbook, prepared);
  // The proforma counts its rows from 1, whatever numbers they had. The table uses `num` as row
  // key, so this also keeps the keys unique.
  const rows = useMemo(() => fixRows.map((row, index) => ({ ...row, num: index + 1 })), [fixRows]);
  const summary = useMemo(() => proformaSummary(sumCustomsRows(rows)), [rows]);
  const { specification = {}, proforma: own = {} } = texts;
  const change = (field: (typeof PROFORMA_FIELDS)[number], value: string) => {
    const proforma = updateProformaField(own, field, value);
    // For 'fts' the specification receives the text that `updateProformaField` has made, not the
    // raw input, so both papers work from the same one.
    const mark = field === 'fts' ? proforma.fts : value;
    onDraftChange({
      ...texts,
      proforma,
      specification: field === 'title' ? specification : updateSpecificationField(specification, field, mark),
    });
  };
  return (
    <>
      <CustomsDraftForm fields={PROFORMA_FIELDS} texts={proformaView(specification, own)} onChange={change} />
      <CustomsTableView
        tableId="proforma"
        label="Проформа"
        columns={PROFORMA_TABLE_COLUMNS}
        rows={rows}
        summary={summary}
      />
    </>
  );
}

/** As they were when the papers were prepared. */
function useFixRows(workbook: ReturnsWorkbook, { fixRows }: TdPrepared): readonly FixRow[] {
  // Prepared rows win; with none, they are built from the workbook. Depending on `sheets` keeps
  // the array the same while texts are typed, which spares the sums and the table's copies.
  // Whatever `buildFixRows` reads outside `sheets` would not refresh the rows.
  const { sheets } = workbook;
  // biome-ignore lint/correctness/useExhaustiveDependencies: typing a text makes a new workbook with the same sheets
  return useMemo(() => (fixRows.length > 0 ? fixRows : buildFixRows(workbook)), [fixRows, sheets]);
}
