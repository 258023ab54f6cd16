/*
 * Shows the dashboards of the console as tabs, one at a time, and gives the chosen one the admin
 * token. The table of tabs drives both the row of buttons and the content, so a new dashboard
 * needs one more entry there. The wrapper around the content is keyed by the tab, so choosing
 * another starts it afresh and what the left tab held in its state is lost.
 */
import { useState } from 'react';
import { lazyWithChunkReload } from '@/lib/bundles/staleChunks';
import { LazyPart } from '@/ui/LazyPart';
import { SectionTabs } from '@/ui/SectionTabs';
import { Spinner } from '@/ui/Spinner';
import { CardStack } from '../../controls/CardStack';
import { ConsoleCard } from '../../controls/ConsoleCard';
import { UserActivityReportView } from './activity/UserActivityReportView';
import { DispatchSummaryTab } from './DispatchSummaryTab';
import { LastMileVehicleReport } from './lastMile/LastMileVehicleReport';
import { PayrollPanel } from './payroll/PayrollPanel';

/**
 * Loaded only when its tab is first rendered. The named export is picked out because the loader is
 * to resolve to the component itself.
 */
const MainlineAnalysis = lazyWithChunkReload(
  async () => (await import('../mainline/AdminMagistralAnalysisSection')).AdminMagistralAnalysisSection,
);

const TABS = [
  { key: 'fot', text: 'ФОТ', Content: PayrollPanel },
  { key: 'last_mile', text: 'Последняя миля', Content: LastMileVehicleReport },
  { key: 'quarn_dispatch', text: 'Выдача грузов', Content: DispatchSummaryTab },
  { key: 'magistral', text: 'Анализ магистрали', Content: MainlineAnalysis },
  { key: 'user_activity', text: 'Активность пользователей', Content: UserActivityReportView },
] as const;

interface AdminDashboardsSectionProps {
  adminToken: string;
}

export function AdminDashboardsSection({ adminToken }: AdminDashboardsSectionProps) {
  // The type of the state comes from the keys of TABS, so a key that is missing there does not
  // compile.
  const [tab, setTab] = useState<(typeof TABS)[number]['key']>('fot');
  return (
    <CardStack>
      <ConsoleCard
        title="Дашборды"
        note="ФОТ по табелю (помесячно и по подразделениям), отчёт последней мили по ТС, сводка выдачи грузов, анализ скорости магистрали и активность пользователей. Доступно суперадминистратору CMS."
      >
        <SectionTabs label="Дашборды" tabs={TABS} value={tab} onChoose={setTab} />
      </ConsoleCard>
      <LazyPart key={tab} placeholder={<Spinner label="Загрузка раздела…" />}>
        {TABS.map(({ key, Content }) => key === tab && <Content key={key} adminToken={adminToken} />)}
      </LazyPart>
    </CardStack>
  );
}
