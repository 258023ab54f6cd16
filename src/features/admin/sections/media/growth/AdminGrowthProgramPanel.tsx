/*
 * Shows the programme once there is one, and until then either a spinner or the reason for the
 * failure with a button to try again. Data and view state come from two hooks that run before the
 * choice, and both are handed on whole to the workspace.
 */
import { Button } from '@mantine/core';
import { IconAlertTriangle } from '@tabler/icons-react';
import { Spinner } from '@/ui/Spinner';
import type { MediaDestination } from './GrowthTaskDetail';
import { GrowthWorkspace } from './GrowthWorkspace';
import styles from './GrowthWorkspace.module.css';
import { useGrowthUiState } from './growthUiState';
import { useGrowthProgram } from './useGrowthProgram';

interface AdminGrowthProgramPanelProps {
  adminToken: string;
  /** Opens another part of the media section. */
  onNavigateMedia?: (section: MediaDestination) => void;
}

/** The company's search and content programme: how far it is, and who does what. */
export function AdminGrowthProgramPanel({ adminToken, onNavigateMedia }: AdminGrowthProgramPanelProps) {
  const growth = useGrowthProgram(adminToken);
  const view = useGrowthUiState();
  const { program, loading, loadError, load } = growth;
  // Checked before `loading` and `loadError`, so a later load, running or failed, leaves the
  // workspace in place. `program` is passed again after the spreads because only this variable is
  // known not to be null.
  if (program) return <GrowthWorkspace {...growth} {...view} program={program} onNavigateMedia={onNavigateMedia} />;
  return (
    <div className={`q-card ${styles.first}`}>
      {loading ? (
        <>
          <Spinner height="small" label="Загружаем программу роста" />
          <p>Задачи, каналы и сохранённый прогресс</p>
        </>
      ) : (
        <>
          <IconAlertTriangle size={24} stroke={1.75} aria-hidden="true" />
          <h2>Не удалось загрузить программу</h2>
          <p role="alert">{loadError}</p>
          <Button variant="default" onClick={() => void load()}>
            Повторить
          </Button>
        </>
      )}
    </div>
  );
}
