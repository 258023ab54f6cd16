/*
 * Puts the Wildberries section together. Workplace takes view, rows and actions from useWbSection
 * and hands that one object to the filters, buttons, tables, totals and pager, so they all work on
 * the same state. It keeps only the merge switch and the two modals itself. Parcel cells get their
 * actions through WbParcelContext, past the tables in between. Forms and totals sit in Activity,
 * so a change of tab hides them and keeps their state, while the tables come and go with the tab.
 */
import { Activity, useMemo, useState } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import { useListPlace } from '@/ui/lists/listPlace';
import { PageBody, PageHead } from '@/ui/PageHead';
import { SectionTabs } from '@/ui/SectionTabs';
import { WbImportBlock, WbLogisticsBlock } from './changes/WbImportBlock';
import { WbManualEntry } from './changes/WbManualEntry';
import { useWbImports } from './changes/wbImports';
import styles from './marketplace.module.css';
import { type WbParcelActions, WbParcelContext } from './parcel/parcelContext';
import { useWbActDownload } from './parcel/useWbActDownload';
import { WbActDebugModal } from './parcel/WbActDebugModal';
import { WbShipmentTimelineModal } from './parcel/WbShipmentTimelineModal';
import { mergeWbRowsByShipment } from './summary/summaryRules';
import { WbSummaryTotals } from './summary/WbSummaryTotals';
import { useWbSection } from './useWbSection';
import { WbActionRow } from './WbActionRow';
import { WbFilterRow } from './WbFilterRow';
import { WbGroupTable } from './WbGroupTable';
import { WbListState } from './WbListState';
import { WbPager } from './WbPager';
import { WbSummaryTable } from './WbSummaryTable';
import type { WbStep } from './wbRecords';
import { WB_TABS } from './wbTabs';

export interface WildberriesPageProps {
  auth: AuthRecord;
  canUpload: boolean;
  saasAnalyticsShell?: boolean;
}

/** What became of every parcel that went to the marketplace: sent, returned, claimed, and the three together. */
export function WildberriesPage({ auth, canUpload }: WildberriesPageProps) {
  // Nothing of one login may be left for the next.
  return <Workplace key={JSON.stringify([auth.login, auth.password])} auth={auth} canUpload={canUpload} />;
}

/**
 * Holds the state of one login. Its key is a JSON array and not two strings joined, since "ab"
 * with "c" and "a" with "bc" would join to the same text. A change of login or password drops
 * everything below, half-typed entries included.
 */
function Workplace({ auth, canUpload }: Pick<WildberriesPageProps, 'auth' | 'canUpload'>) {
  const section = useWbSection(auth, canUpload);
  const { view, isAdmin, loading, items, total, report, actionError } = section;
  // Also the key of WbGroupTable, so inventories, returned cargo and claims each get a newly
  // mounted table instead of one that carries state across.
  const { tab } = view;
  const [isMerged, setIsMerged] = useState(false);
  // Null means closed. The steps that the cell already has go along with the number as the modal's
  // initial ones.
  const [timeline, setTimeline] = useState<{ number: string; steps: readonly WbStep[] } | null>(null);
  // The modal also needs lastAttempt, as does the button that opens it, so neither appears before
  // there is an attempt to show.
  const [showsDebug, setShowsDebug] = useState(false);
  // Called once for the page, so cells share one downloadingKey through the context and
  // lastAttempt is at hand for the debug modal.
  const { downloadWbAct, downloadingKey, lastAttempt } = useWbActDownload(auth, report);
  const imports = useWbImports(section);
  // The list's place is tied to the query whose rows are shown; listRef goes on the wrapper around
  // the list state and the table.
  const { listRef } = useListPlace([section.shownQuery]);

  // The switch keeps its position on other tabs but acts on the summary alone, so groups are never
  // run through the merge.
  const merges = tab === 'summary' && isMerged;
  // Merging works on the rows of the loaded page. If 20 rows become 12, the pager is given 12
  // instead of the section's total, while its number of pages still comes from the section.
  const rows = useMemo(() => (merges ? mergeWbRowsByShipment(items) : items), [merges, items]);
  const actions: WbParcelActions = {
    auth,
    openTimeline: (number, steps) => setTimeline({ number, steps }),
    // The row key travels with the number, so that a download can be matched to the row where it
    // began.
    downloadAct: (number, rowKey) => void downloadWbAct(number, rowKey),
    downloadingKey,
  };
  // Imports need both rights. canUpload by itself is enough for deleting groups, clearing the
  // summary and mounting the manual entry form.
  const canImport = canUpload && isAdmin;
  /** What was typed, chosen or folded away is still so when people come back to the tab. */
  const shownIf = (isShown: boolean) => (isShown ? 'visible' : 'hidden');
  return (
    <WbParcelContext value={actions}>
      <div className={styles.page}>
        <PageHead title="Wildberries">
          <SectionTabs
            label="Разделы Wildberries"
            tabs={WB_TABS.filter(({ key }) => isAdmin || key !== 'returned')}
            value={tab}
            onChoose={section.openTab}
          />
        </PageHead>
        <PageBody>
          <div className={styles.parts}>
            <WbFilterRow section={section} />
            <WbActionRow section={section} isMerged={isMerged} onMerge={setIsMerged} />
            {canImport && (
              <>
                <Activity mode={shownIf(tab === 'summary')}>
                  <WbLogisticsBlock imports={imports} loading={loading} />
                </Activity>
                <Activity mode={shownIf(tab !== 'summary')}>
                  <WbImportBlock imports={imports} />
                </Activity>
              </>
            )}
            {canUpload && (
              <Activity mode={shownIf(tab === 'returned')}>
                <WbManualEntry section={section} />
              </Activity>
            )}
            <Activity mode={shownIf(tab === 'summary')}>
              <WbSummaryTotals section={section} />
            </Activity>
            {canImport && tab === 'claims' && (
              <p>
                Импорт: в базу попадают только строки со статусом «Подтверждено», если в файле есть колонка «Статус».
                Остальные строки пропускаются.
              </p>
            )}
            <div className={styles.error}>
              {actionError && <p role="alert">{actionError}</p>}
              {lastAttempt && (
                <button
                  type="button"
                  title="Показать отладку последнего запроса АПП"
                  onClick={() => setShowsDebug(true)}
                >
                  Отладка АПП
                </button>
              )}
            </div>
            <div ref={listRef} className={styles.parts}>
              <WbListState section={section} />
              {items.length > 0 &&
                (tab === 'summary' ? (
                  <WbSummaryTable section={section} rows={rows} />
                ) : (
                  <WbGroupTable key={tab} section={section} tab={tab} />
                ))}
            </div>
            <WbPager section={section} rowCount={merges ? rows.length : total} />
          </div>
        </PageBody>
      </div>
      {timeline && (
        <WbShipmentTimelineModal
          auth={auth}
          number={timeline.number}
          initialSteps={timeline.steps}
          onClose={() => setTimeline(null)}
        />
      )}
      {showsDebug && lastAttempt && <WbActDebugModal payload={lastAttempt} onClose={() => setShowsDebug(false)} />}
    </WbParcelContext>
  );
}
