/*
 * Lists places from a sender's earlier pickups in the chosen city and passes the one that is
 * pressed to the parent, which fills the form from it. Loading depends on sender, city and call,
 * so a change of any of them asks again. After a pick, showWhatFollows closes the list and moves
 * the view, so that the filled-in fields come into sight.
 */
import { Button } from '@mantine/core';
import { useLatestLoad } from '@/lib/async/latest';
import type { CityKey } from '@/lib/calculator/transportModes';
import { asText, rowsOf, type WireRecord } from '@/lib/wire/record';
import { InlineErrorAlert } from '@/ui/InlineErrorAlert';
import { Spinner } from '@/ui/Spinner';
import { FieldHint } from '../editor/fields';
import { FoldedPart } from '../FoldedPart';
import type { PickupCall } from '../pickupClient';
import styles from './jobEditor.module.css';

interface SenderDefaultsPanelProps {
  senderInn: string;
  city: CityKey;
  call: PickupCall;
  /**
   * Gets the row as it came from the server, with its fields unchecked; reading them into the
   * draft is the receiver's work.
   */
  onApply: (earlier: WireRecord) => void;
}

/** Where drivers have been at this sender's before, to take over. */
export function SenderDefaultsPanel({ senderInn, city, call, onApply }: SenderDefaultsPanelProps) {
  // Null in place of a loader means there is nothing to load while no sender is chosen. The hook
  // has to stand above the early return below, because React needs the same hooks in the same
  // order on every render.
  const { data, error, loading, reload } = useLatestLoad(
    senderInn ? async () => rowsOf(await call({ action: 'sender_defaults', senderInn, city })) : null,
    [senderInn, city, call],
  );
  if (!senderInn) return null;
  // Is 0 also while no data is there, so the text about no earlier pickups further down has to
  // rule out loading and an error first.
  const count = data?.length ?? 0;
  return (
    <FoldedPart title={`Ранее использованные адреса отправителя${count > 0 ? ` · ${count}` : ''}`}>
      <FieldHint>
        Можно подставить адрес, контакты, часы склада и инструкции из предыдущего забора. Проверьте их актуальность.
      </FieldHint>
      {loading && <Spinner height="small" label="Загрузка адресов…" />}
      {error && <InlineErrorAlert message={error} onRetry={reload} retryText="Повторить" />}
      {!loading && !error && count === 0 && (
        <FieldHint>У этого отправителя пока нет сохранённых заборов в выбранном городе.</FieldHint>
      )}
      {data?.map((earlier, position) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the list is replaced as a whole
        <div key={position} className={styles.earlier}>
          <b>{asText(earlier.address)}</b>
          <p>
            {asText(earlier.windowFrom)}–{asText(earlier.windowTo)} ·{' '}
            {rowsOf(earlier.contacts).map(contactText).join('; ')}
          </p>
          <Button
            variant="default"
            onClick={({ currentTarget }) => {
              // Fills in the form first; the folding after it is only about what is seen.
              onApply(earlier);
              showWhatFollows(currentTarget);
            }}
          >
            Подставить адрес и контакты
          </Button>
        </div>
      ))}
    </FoldedPart>
  );
}

/** The list folds away, and what it has filled in stands right below it. */
function showWhatFollows(pressed: HTMLElement): void {
  // Finds the enclosing fold from the pressed button, so no ref has to be passed through
  // FoldedPart. If there is none, nothing is folded or scrolled, but the values are already
  // applied.
  const list = pressed.closest('details');
  if (!list) return;
  list.open = false;
  // The pressed button vanishes with the closed list, so the focus goes to the summary, which
  // stays visible. Without preventScroll the browser might scroll for the focus and compete with
  // the scrolling on the next line.
  list.querySelector('summary')?.focus({ preventScroll: true });
  list.scrollIntoView({ block: 'start' });
}

/**
 * Empty parts leave no separator behind: with no name, phone 555 and extension 12 the result is
 * "555 · доб. 12".
 */
function contactText({ name, phone, extension }: WireRecord): string {
  const inner = asText(extension);
  return [asText(name), asText(phone), inner && `доб. ${inner}`].filter(Boolean).join(' · ');
}
