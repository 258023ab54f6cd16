import type { ReturnsWorkbook, TdDraft, TdPrepared } from './types';

/** Field by field, later drafts over earlier ones; nothing when no draft has a document. */
export function mergeTdDrafts(...drafts: readonly (TdDraft | null | undefined)[]): TdDraft | undefined {
  const merged: TdDraft = {};
  for (const draft of drafts) {
    if (draft?.specification) merged.specification = { ...merged.specification, ...draft.specification };
    if (draft?.proforma) merged.proforma = { ...merged.proforma, ...draft.proforma };
    if (draft?.writeoff) merged.writeoff = { ...merged.writeoff, ...draft.writeoff };
    if (draft?.poruchenie) {
      const instructions = { ...merged.poruchenie };
      for (const [ulNumber, texts] of Object.entries(draft.poruchenie)) {
        instructions[ulNumber] = { ...instructions[ulNumber], ...texts };
      }
      merged.poruchenie = instructions;
    }
  }
  return Object.keys(merged).length ? merged : undefined;
}

export function mergeTdPrepared(
  earlier: TdPrepared | null | undefined,
  later: TdPrepared | null | undefined,
  draft?: TdDraft | null,
): TdPrepared | undefined {
  const newest = later ?? earlier;
  if (!newest) return undefined;
  // Rows are never taken from both: the later preparation lacks what was taken out.
  const { preparedAt = '', fixRows = [], writeoffs = [] } = newest;
  return {
    preparedAt,
    fixRows,
    writeoffs,
    draft: mergeTdDrafts(earlier?.draft, later?.draft, draft) ?? newest.draft ?? {},
  };
}

/** The next workbook with the customs data of both: what an operation does not carry along is not lost. */
export function mergeTdIntoWorkbook(current: ReturnsWorkbook | null, next: ReturnsWorkbook): ReturnsWorkbook {
  const draft = mergeTdDrafts(current?.tdPrepared?.draft, current?.tdDraft, next.tdPrepared?.draft, next.tdDraft);
  const tdPrepared = mergeTdPrepared(current?.tdPrepared, next.tdPrepared, draft);
  return { ...next, tdDraft: draft ?? tdPrepared?.draft, tdPrepared };
}
