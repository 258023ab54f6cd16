import type { ReactNode } from 'react';
import { PageBody, PageHead } from '@/ui/PageHead';

interface ViewFrameProps {
  title: string;
  onBack: () => void;
  /** Stays in sight below the title. */
  notice?: ReactNode;
  children: ReactNode;
}

/** The frame of every view behind the main one. */
export function ViewFrame({ title, onBack, notice, children }: ViewFrameProps) {
  return (
    <>
      <PageHead title={title} onBack={onBack}>
        {notice}
      </PageHead>
      <PageBody>{children}</PageBody>
    </>
  );
}
