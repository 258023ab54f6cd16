import { IconArrowLeft } from '@tabler/icons-react';
import type { ReactNode } from 'react';
import { IconButton } from '@/ui/IconButton';
import { PageBody, PageHead } from '@/ui/PageHead';
import styles from './profile.module.css';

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
      <PageHead
        title={title}
        aside={
          <IconButton title="Назад" className={styles.back} onClick={onBack}>
            <IconArrowLeft size={20} stroke={1.75} />
          </IconButton>
        }
      >
        {notice}
      </PageHead>
      <PageBody>{children}</PageBody>
    </>
  );
}
