import { IconFerry, IconTruck } from '@tabler/icons-react';
import type { CargoStatusKey } from '@/lib/cargo/cargoStatus';
import type { ListFilterSets } from '@/lib/filters/sharedListFilters';
import { ruNumber } from '@/lib/format/numbers';
import { AppBadge, type BadgeTone } from '@/ui/AppBadge';
import { PlaneIcon } from '@/ui/PlaneIcon';
import type { SendingsInfographicData } from './sendingFigures';
import styles from './sendings.module.css';

interface SendingsInfographicProps {
  data: SendingsInfographicData;
  deliveryStatusFilterSet: ListFilterSets['statusFilterSet'];
  setDeliveryStatusFilterSet: (statuses: ListFilterSets['statusFilterSet']) => void;
}

const STATUS_TONES: Record<CargoStatusKey, BadgeTone> = {
  in_transit: 'info',
  ready: 'purple',
  delivering: 'warning',
  delivered: 'success',
};

/** How the sendings go, where and how far they have got. A press on a status shows those alone. */
export function SendingsInfographic(props: SendingsInfographicProps) {
  const { data, deliveryStatusFilterSet: chosen, setDeliveryStatusFilterSet } = props;
  return (
    <div className={styles.infographic}>
      <AppBadge tone="info" title="Паром">
        <IconFerry size={16} stroke={2} role="img" aria-label="Паром" /> {data.ferry}
      </AppBadge>
      <AppBadge tone="neutral" title="Авто">
        <IconTruck size={16} stroke={2} role="img" aria-label="Авто" /> {data.auto}
      </AppBadge>
      <AppBadge tone="info" title="Авиа">
        <PlaneIcon width={16} height={16} title="Авиа" /> {data.air}
      </AppBadge>
      {data.routes.map(({ route, count }) => (
        <AppBadge key={route} tone="neutral">
          {route}: {count}
        </AppBadge>
      ))}
      {data.statusBadges.map(({ key, label, count, percent }) => {
        const isChosen = chosen.has(key);
        return (
          <button
            key={key}
            type="button"
            className={styles.status}
            aria-pressed={isChosen}
            data-dimmed={chosen.size > 0 && !isChosen}
            onClick={() => setDeliveryStatusFilterSet(new Set(isChosen && chosen.size === 1 ? [] : [key]))}
          >
            <AppBadge tone={STATUS_TONES[key]}>
              {label}: {ruNumber(percent, 1)}% ({count})
            </AppBadge>
          </button>
        );
      })}
    </div>
  );
}
