/*
 * Draws the buttons that choose users in bulk and tells how many are chosen. It keeps no state:
 * the count comes in and the presses go out to the parent.
 */
import { Button } from '@mantine/core';
import { BULK_PANEL_TITLE } from './BulkPermissionsPanel';
import styles from './users.module.css';

interface UserSelectionBarProps {
  selectedCount: number;
  onSelectAllOnPage: () => void;
  onSelectAllByFilter: () => void;
  onClearSelection: () => void;
}

export function UserSelectionBar(props: UserSelectionBarProps) {
  const { selectedCount, onSelectAllOnPage, onSelectAllByFilter, onClearSelection } = props;
  // With 0 chosen the status is there but empty; with 3 it holds a button 'Выбрано: 3'. Its press
  // moves the focus to the bulk panel's title, looked up by id at that moment, and does nothing if
  // the title is absent.
  return (
    <div className={styles.selection} data-chosen={selectedCount > 0}>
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
      <b role="status">
        {selectedCount > 0 && (
          <button
            type="button"
            title="К групповому изменению прав"
            onClick={() => document.getElementById(BULK_PANEL_TITLE)?.focus()}
          >
            {`Выбрано: ${selectedCount}`}
          </button>
        )}
      </b>
    </div>
  );
}
