import { Button } from '@mantine/core';
import styles from './users.module.css';

interface UserSelectionBarProps {
  selectedCount: number;
  onSelectAllOnPage: () => void;
  onSelectAllByFilter: () => void;
  onClearSelection: () => void;
}

export function UserSelectionBar(props: UserSelectionBarProps) {
  const { selectedCount, onSelectAllOnPage, onSelectAllByFilter, onClearSelection } = props;
  return (
    <div className={styles.selection}>
      Выбрать:
      <Button variant="subtle" size="xs" onClick={onSelectAllOnPage}>
        Все на странице
      </Button>
      <Button variant="subtle" size="xs" onClick={onSelectAllByFilter}>
        Все по фильтру
      </Button>
      <Button variant="subtle" size="xs" onClick={onClearSelection}>
        Снять выделение
      </Button>
      {/* Always there, so that a screen reader hears its changes. */}
      <b role="status">{selectedCount > 0 && `Выбрано: ${selectedCount}`}</b>
    </div>
  );
}
