/*
 * Draws two cells of a summary row: one with the parcel's status badge, a refresh button and the
 * act download, the other with the shipment number alone. Both read the row through
 * useWbParcelStatus, so a lookup or a refresh by hand reaches them through the same store of
 * parcels. The login, the timeline and the download come from the shared context, which throws
 * when there is no provider above.
 */
import { IconFileText, IconRefresh } from '@tabler/icons-react';
import { useAction } from '@/lib/async/useAction';
import type { WireRecord } from '@/lib/wire/record';
import { AppBadge, type BadgeTone } from '@/ui/AppBadge';
import { IconButton } from '@/ui/IconButton';
import { CellSpinner } from '@/ui/Spinner';
import styles from './parcel.module.css';
import { useWbParcelActions } from './parcelContext';
import { refreshWbParcelStatus } from './parcelStatus';
import { useWbParcelStatus } from './useWbParcelStatus';

/**
 * The first match wins, so the order counts: "Отправлено на консолидацию" fits the second and the
 * third pattern and becomes a warning.
 */
const TONES: readonly [RegExp, BadgeTone][] = [
  [/доставлен/, 'success'],
  [/консолидац/, 'warning'],
  [/пути|доставк|отправ|упак|сортиров/, 'info'],
];

/**
 * The patterns are lower-case, hence the lowering here. An empty status is neutral, one that no
 * pattern knows gets the default tone.
 */
function statusTone(status: string): BadgeTone {
  if (!status) return 'neutral';
  return TONES.find(([pattern]) => pattern.test(status.toLowerCase()))?.[1] ?? 'default';
}

const NOT_IN_INVENTORY = 'По строке нет данных в описи';

/** The parcel's status at the partner, its timeline and its acceptance act. */
export function WbParcelStatusCell({ row, rowKey }: { row: WireRecord; rowKey: string }) {
  const { auth, openTimeline, downloadAct, downloadingKey } = useWbParcelActions();
  const { code, status, loading, steps, isHandedOver, isInInventory, shipment } = useWbParcelStatus(row, auth);
  const { busyKey, run } = useAction();
  const canOpen = isInInventory && isHandedOver;
  // The refresh asks by the parcel's code, so a shipment number alone is not enough for it.
  const canRefresh = canOpen && code !== '';
  // Empty for a row in the inventory, which lets the titles below fall through to the reason about
  // the missing number.
  const whyNot = isInInventory ? '' : NOT_IN_INVENTORY;

  // The inventory is checked first: a row without it reads "нет в описи" even when it has a
  // shipment number. While a lookup runs the status is still empty, so "…" stands in a neutral
  // badge.
  const [text, tone]: [string, BadgeTone] = !isInInventory
    ? ['нет в описи', 'danger']
    : isHandedOver
      ? [loading ? '…' : status || '—', statusTone(status)]
      : ['не передавалась', 'neutral'];
  // The key is common to all rows: only the matching row spins, but a running download disables
  // the act button in each of them.
  const isDownloading = downloadingKey === rowKey;
  return (
    <div className={styles.cell}>
      <button
        type="button"
        disabled={!canOpen}
        title={
          canOpen
            ? 'Открыть статусы перевозки'
            : whyNot || 'Нет номера в колонке «Перевозка QUARN»: статус не передавалась'
        }
        onClick={() => openTimeline(shipment, steps)}
      >
        <AppBadge tone={tone}>{text}</AppBadge>
      </button>
      <IconButton
        title={
          canRefresh
            ? 'Принудительно обновить статус посылки (GetPosilka, refresh=1)'
            : whyNot || 'Нельзя обновить без номера QUARN'
        }
        disabled={!canRefresh || busyKey !== null}
        onClick={() => void run('refresh', () => refreshWbParcelStatus(auth, code))}
      >
        {busyKey ? <CellSpinner /> : <IconRefresh size={16} stroke={2} />}
      </IconButton>
      {shipment && !status.toLowerCase().includes('консолидац') && (
        <button
          type="button"
          className={styles.act}
          title="Скачать АПП (GetFile, metod=АПП, номер из «Перевозка QUARN»)"
          disabled={downloadingKey !== null}
          onClick={() => downloadAct(shipment, rowKey)}
        >
          {isDownloading ? <CellSpinner /> : <IconFileText size={16} stroke={2} aria-hidden="true" />}
          {isDownloading ? '…' : 'АПП'}
        </button>
      )}
    </div>
  );
}

export function WbShipmentNumberCell({ row }: { row: WireRecord }) {
  // Without a shipment of our own the partner's number shows, which may appear only after the
  // lookup.
  return useWbParcelStatus(row, useWbParcelActions().auth).shipment || '—';
}
