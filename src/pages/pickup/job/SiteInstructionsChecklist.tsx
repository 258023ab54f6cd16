/*
 * Shows the site instructions as rows that can be switched on, put in order and followed by a free
 * note. Order, switches and note live together in one state owned by the parent, and a change
 * sends back a whole new state with the other parts carried over. Dragging and the arrow keys come
 * from useRowDrag, which reports a finished move to the move function here.
 */
import { IconGripVertical } from '@tabler/icons-react';
import { use } from 'react';
import {
  SITE_INSTRUCTION_LABELS,
  type SiteInstructionId,
  type SiteInstructionsState,
} from '@/lib/pickup/siteInstructions';
import { TapSwitch } from '@/ui/forms/TapSwitch';
import { MarkChanged } from '../editor/EditorDialog';
import { FieldHint, LabeledTextArea } from '../editor/fields';
import { useRowDrag } from '../useRowDrag';
import styles from './SiteInstructionsChecklist.module.css';

interface SiteInstructionsChecklistProps {
  state: SiteInstructionsState;
  /**
   * Receives the complete next state, not a function of the old one, so it is built from the state
   * of the last render.
   */
  onChange: (state: SiteInstructionsState) => void;
}

/** What the driver has to mind at the sender's, in the order in which it is read. */
export function SiteInstructionsChecklist({ state, onChange }: SiteInstructionsChecklistProps) {
  const { order, on, note } = state;
  // A move is reported to the dialog by hand through this context. The switches and the note do
  // not call it here.
  const markChanged = use(MarkChanged);
  // Older texts may carry this mark; it keeps its place there, but is no longer offered.
  const rows: readonly SiteInstructionId[] = order.filter((id) => id !== 'entry');

  /** The row takes the place of the other one, which makes room towards the gap. */
  const move = (id: SiteInstructionId, target: SiteInstructionId) => {
    // The target's index is read from the old order, before the row is taken out, and this gives
    // the right place in both directions. In a, b, c, moving a onto c leaves b, c and inserts at
    // 2: b, c, a. Moving c onto a leaves a, b and inserts at 0: c, a, b. Working on order and not
    // on rows keeps the hidden entry in the list; toSpliced copies, so the old state stays
    // unchanged.
    onChange({ ...state, order: order.toSpliced(order.indexOf(id), 1).toSpliced(order.indexOf(target), 0, id) });
    markChanged();
  };
  // Gets the visible rows only, so the hidden mark can be neither dragged nor used as a target.
  const { listRef, gripProps, draggedId, overId } = useRowDrag({ ids: rows, onMove: move });

  return (
    <div className={styles.checklist}>
      <h3>Пропуск, доверенность, предварительный звонок</h3>
      <FieldHint>Включите нужное переключателями. Порядок строк — перетаскиванием (важно для водителя).</FieldHint>
      <ul ref={listRef}>
        {rows.map((id) => {
          // Both the grip and the switch carry this label in their accessible names, since
          // otherwise the buttons of all rows would sound the same. The switch names what a press
          // will do, not its present state.
          const label = SITE_INSTRUCTION_LABELS[id];
          return (
            <li key={id} data-row={id} data-dragged={draggedId === id} data-over={overId === id}>
              <button
                type="button"
                className={styles.grip}
                title="Перетащите или нажмите ↑ ↓"
                aria-label={`Переместить: ${label}`}
                {...gripProps(id)}
              >
                <IconGripVertical size={20} stroke={1.75} aria-hidden="true" />
              </button>
              <span>{label}</span>
              <TapSwitch
                variant="comfortable"
                label={`${on[id] ? 'Выключить' : 'Включить'}: ${label}`}
                checked={on[id]}
                onToggle={() => onChange({ ...state, on: { ...on, [id]: !on[id] } })}
              />
            </li>
          );
        })}
      </ul>
      <LabeledTextArea
        label="Дополнительно (текст для водителя)"
        placeholder="Уточнения: въезд, пропуск, кого спросить на КПП…"
        value={note}
        onChange={(text) => onChange({ ...state, note: text })}
      />
    </div>
  );
}
