/*
 * Fetches a period's report and its figures per kilogram, turns both into titled sections and
 * shows them in one card. reportSections has already worded the figures, so the markup only
 * decides which parts a section has. WholeView handles loading, errors and the empty case.
 */
import { acceptedAnswer, pnlGet } from '../../../pnl/pnlClient';
import { readPnlReport, readUnitEconomics } from '../../../pnl/pnlModel';
import { usePnlView } from '../usePnlView';
import styles from './analytics.module.css';
import { FigureLines } from './FigureLines';
import { type ReportSection, reportSections } from './reportSections';
import { WholeView } from './WholeView';

interface PnlReportProps {
  adminToken: string;
}

/** The statement of profit and loss of a period. */
export function PnlReport({ adminToken }: PnlReportProps) {
  const view = usePnlView(async (query) => {
    // Both requests start together, so the wait is that of the slower one; a rejected promise from
    // either still rejects the whole load.
    const [answer, economics] = await Promise.all([
      pnlGet(adminToken, '/api/pnl', query),
      pnlGet(adminToken, '/api/unit-economics', query),
    ]);
    // Without a readable report the result is null, for which WholeView shows its emptyText.
    const report = readPnlReport(acceptedAnswer(answer));
    // Refused figures per kilogram leave the rest of the report as it is.
    return report && reportSections(report, readUnitEconomics(economics));
  });
  return (
    <WholeView
      title="P&L отчёт"
      note="Структурированный отчёт о прибылях и убытках"
      view={view}
      emptyText="Нет данных для построения отчёта за выбранный период."
    >
      {(sections) => (
        <div className={`q-card ${styles.report}`}>
          {sections.map((section) => (
            <Section key={section.title} {...section} />
          ))}
        </div>
      )}
    </WholeView>
  );
}

/**
 * Figure, lines and emptyText don't exclude each other here: whichever a section carries is drawn.
 * An undefined isResult leaves the data-result attribute out.
 */
function Section({ title, figure, isResult, lines, total, emptyText }: ReportSection) {
  return (
    <section aria-label={title}>
      <h3>{title}</h3>
      {figure && (
        <p className={styles.figure} data-result={isResult}>
          {figure}
        </p>
      )}
      {lines && <FigureLines lines={lines} total={total} />}
      {emptyText && <p className={styles.none}>{emptyText}</p>}
    </section>
  );
}
