/*
 * Shows the media area of the admin console as a row of buttons with one visible part beneath it.
 * useMediaSubsection holds which part is chosen; the buttons change it, and the growth programme
 * panel can do so too through onNavigateMedia. Each part is wrapped in KeptPart, which mounts it
 * on its first showing and from then on hides it instead of removing it.
 */
import { Button } from '@mantine/core';
import { Activity, type ReactNode, useState } from 'react';
import { lazyWithChunkReload } from '@/lib/bundles/staleChunks';
import { LazyPart } from '@/ui/LazyPart';
import { Spinner } from '@/ui/Spinner';
import { CardStack } from '../../controls/CardStack';
import { AdPlacements } from './AdPlacements';
import { MediaPlan } from './MediaPlan';
import styles from './media.module.css';
import { SeoChecklist } from './SeoChecklist';
import { MEDIA_SUBSECTIONS, useMediaSubsection } from './useMediaSubsection';

/**
 * The module has a named export, so the loader picks the component out of it. The import runs when
 * the panel is first rendered, which KeptPart puts off until the programme part is opened.
 */
const AdminGrowthProgramPanel = lazyWithChunkReload(
  async () => (await import('./growth/AdminGrowthProgramPanel')).AdminGrowthProgramPanel,
);

interface MediaSectionProps {
  adminToken: string;
}

/** Everything that makes people find the company: the search programme, articles and advertising. */
export function MediaSection({ adminToken }: MediaSectionProps) {
  const { subsection, setSubsection } = useMediaSubsection();
  return (
    <CardStack>
      <nav className={styles.parts} aria-label="Разделы медиа">
        {MEDIA_SUBSECTIONS.map(({ id, label }) => (
          <Button
            key={id}
            variant={id === subsection ? 'filled' : 'default'}
            aria-current={id === subsection ? 'page' : undefined}
            onClick={() => setSubsection(id)}
          >
            {label}
          </Button>
        ))}
      </nav>
      <KeptPart shown={subsection === 'program'}>
        <LazyPart placeholder={<Spinner label="Загружаем центр программы…" />}>
          <AdminGrowthProgramPanel adminToken={adminToken} onNavigateMedia={setSubsection} />
        </LazyPart>
      </KeptPart>
      <KeptPart shown={subsection === 'checklist'}>
        <SeoChecklist adminToken={adminToken} />
      </KeptPart>
      <KeptPart shown={subsection === 'mediaplan'}>
        <MediaPlan adminToken={adminToken} />
      </KeptPart>
      <KeptPart shown={subsection === 'ads'}>
        <AdPlacements adminToken={adminToken} />
      </KeptPart>
    </CardStack>
  );
}

/** Begins when it is first shown. What was typed and chosen in it waits while another part is open. */
function KeptPart({ shown, children }: { shown: boolean; children: ReactNode }) {
  const [begun, setBegun] = useState(shown);
  // Set during render, so React renders again at once with begun true, before anything is painted.
  // It is never set back to false, because that would unmount the children and drop their state.
  if (shown && !begun) setBegun(true);
  // In hidden mode React keeps the state and the DOM of the children but cleans up their effects,
  // and runs the effects again on return.
  return begun && <Activity mode={shown ? 'visible' : 'hidden'}>{children}</Activity>;
}
