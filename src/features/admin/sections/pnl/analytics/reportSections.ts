/*
 * Turns a report and its figures per kilogram into eight sections, from revenue down to what lies
 * below EBITDA. Numbers become text here, so whoever draws the sections needs no formatting.
 * Totals are taken from the answers and not added up from the lines, so the two can differ.
 */
import { sortBy } from '@/lib/lists/sorting';
import { directionName, type PnlReportAnswer, type UnitEconomics } from '../../../pnl/pnlModel';
import { formatRubPerKg, formatRubPnl } from '../pnlFormat';
import { departmentCosts, departmentName } from './costsPerKg';

/**
 * The value is finished text, a figure with its unit or a dash, so sorting and sums have to be
 * done before this point.
 */
interface ReportLine {
  name: string;
  value: string;
}

export interface ReportSection {
  /**
   * PnlReport also uses it as React key and accessible name, so titles must differ.
   */
  title: string;
  /** The whole section in one figure. */
  figure?: string;
  /** What the business itself has earned. */
  isResult?: boolean;
  lines?: ReportLine[];
  total?: ReportLine;
  /** Stands in for lines and total. */
  emptyText?: string;
}

/** From what came in down to what was left of it. */
export function reportSections(report: PnlReportAnswer, economics: UnitEconomics | null): ReportSection[] {
  const { pnl } = report;
  return [
    {
      title: '1. Выручка',
      lines: report.revenueByDir.map((row) => ({ name: directionName(row), value: formatRubPnl(row.amount) })),
      total: { name: 'Итого', value: formatRubPnl(pnl.revenue) },
    },
    { title: '2. Затраты 1 кг по подразделениям', ...costsPerKg(economics) },
    { title: '3. Валовая прибыль', figure: formatRubPnl(pnl.grossProfit) },
    {
      title: '4. OPEX (статьи расходов периода)',
      lines: opexLines(report),
      total: { name: 'Итого OPEX', value: formatRubPnl(pnl.opex) },
    },
    { title: '5. EBITDA', figure: formatRubPnl(pnl.ebitda), isResult: true },
    { title: '6. CAPEX', figure: formatRubPnl(pnl.capex) },
    { title: '7. Валовая прибыль – OPEX – CAPEX', figure: formatRubPnl(pnl.netAfterCapex) },
    {
      title: '8. Ниже EBITDA',
      lines: [
        // Nobody counts these two apart; the total holds them.
        { name: 'Дивиденды', value: '—' },
        { name: 'Кредиты и лизинг', value: formatRubPnl(pnl.creditPayments) },
        { name: 'Транзит', value: '—' },
      ],
      total: { name: 'Итого', value: formatRubPnl(pnl.belowEbitda) },
    },
  ];
}

/**
 * Gives all of a section but its title: either lines with a total, or emptyText alone. Null
 * economics and an empty list of departments end in the same words.
 */
function costsPerKg(economics: UnitEconomics | null): Omit<ReportSection, 'title'> {
  const costs = economics ? departmentCosts(economics) : [];
  // The list is empty for null economics anyway; the extra check lets TypeScript know that
  // economics exists where cogsPerKg is read.
  if (!economics || costs.length === 0) return { emptyText: 'Нет данных о весе за выбранный период.' };
  // Costs are sorted as numbers before they become text: as strings, 7 would come ahead of 10.
  return {
    lines: sortBy(costs, ({ value }) => value, 'desc').map(({ name, value }) => ({
      name,
      value: formatRubPerKg(value),
    })),
    total: { name: 'Итого COGS / кг', value: formatRubPerKg(economics.cogsPerKg) },
  };
}

/** By articles where the back end knows them. */
function opexLines({ opexByCategory, opexByDept }: PnlReportAnswer): ReportLine[] {
  const costs =
    opexByCategory.length > 0
      ? opexByCategory.map(({ category, amount }) => ({ name: category, amount }))
      : opexByDept.map(({ dept, amount }) => ({ name: departmentName(dept), amount }));
  return costs.map(({ name, amount }) => ({ name, value: formatRubPnl(amount) }));
}
