import { IconSquare, IconSquareCheck } from '@tabler/icons-react';
import type { PermissionKey, Permissions } from '@/lib/accounts/types';
import {
  FINANCIAL_KEY,
  isHomeKeptOpen,
  isPermissionLocked,
  PERMISSION_LABELS,
  permissionButtonClass,
  ROLE_PERMISSION_KEYS,
  SECTION_PERMISSION_KEYS,
  SUPERADMIN_PERMISSION_KEYS,
} from './permissionModel';
import styles from './permissions.module.css';

const LOCKED_HINT = 'Сначала включите «Аналитика»';
/** Others don't have that switch. */
const RESERVED_HINT = 'Право «Аналитика» даёт суперадминистратор';

interface PermissionToggleRowsProps {
  permissions: Permissions;
  /** Whether the user sees sums. */
  financial: boolean;
  /** The mark for all customers, which is stored beside the right to the service mode; one switch stands for both. */
  serviceMode: boolean;
  /** Only a superadministrator sees the reserved rights. */
  isSuperAdmin: boolean;
  /** By the rights that will be saved, where these are others than the ones on the screen. */
  homeKeptOpen?: boolean;
  onToggle: (key: PermissionKey) => void;
  /** Gets the new state, for the right and for the mark. */
  onServiceMode: (on: boolean) => void;
  onFinancial: () => void;
}

/** All rights as switches, in three rows: the reserved ones, roles, sections of the portal. */
export function PermissionToggleRows(props: PermissionToggleRowsProps) {
  const { permissions, financial, serviceMode, isSuperAdmin, onToggle, onServiceMode, onFinancial } = props;
  const inServiceMode = serviceMode || permissions.service_mode === true;
  const isLocked = isPermissionLocked('dashboard', permissions);
  const { homeKeptOpen = isSuperAdmin && isHomeKeptOpen(permissions) } = props;
  const lockedHint = isSuperAdmin ? LOCKED_HINT : RESERVED_HINT;
  return (
    <fieldset className={styles.rights}>
      <legend>Разделы</legend>
      {isSuperAdmin && (
        <div className={styles.row}>
          {SUPERADMIN_PERMISSION_KEYS.map((key) => {
            const isService = key === 'service_mode';
            const on = isService ? inServiceMode : permissions[key] === true;
            return (
              <Toggle
                key={key}
                label={PERMISSION_LABELS[key]}
                on={on}
                look={permissionButtonClass(key, on)}
                onPress={() => (isService ? onServiceMode(!on) : onToggle(key))}
              />
            );
          })}
        </div>
      )}
      <div className={styles.row}>
        {ROLE_PERMISSION_KEYS.map((key) => {
          const isFinancial = key === FINANCIAL_KEY;
          const on = isFinancial ? financial : permissions[key] === true;
          return (
            <Toggle
              key={key}
              label={isFinancial ? 'Фин. показатели' : PERMISSION_LABELS[key]}
              on={on}
              look={on ? 'active active-warning' : ''}
              onPress={() => (isFinancial ? onFinancial() : onToggle(key))}
            />
          );
        })}
      </div>
      <div className={styles.row}>
        {SECTION_PERMISSION_KEYS.map((key) => {
          const on = permissions[key] === true;
          return (
            <Toggle
              key={key}
              label={PERMISSION_LABELS[key]}
              on={on}
              look={on ? 'active' : ''}
              lockedHint={isPermissionLocked(key, permissions) ? lockedHint : undefined}
              onPress={() => onToggle(key)}
            />
          );
        })}
      </div>
      {/* A tooltip alone would stay hidden from fingers and the keyboard. The line keeps its room. */}
      <p className={styles.hint}>
        {isLocked
          ? `«${PERMISSION_LABELS.dashboard}» не переключить. ${lockedHint}.`
          : homeKeptOpen && `«${PERMISSION_LABELS.analytics}» оставляет «Главную» открытой.`}
      </p>
    </fieldset>
  );
}

interface ToggleProps {
  label: string;
  on: boolean;
  /** The class names of its pressed look. */
  look: string;
  /** Why it cannot be pressed now. */
  lockedHint?: string;
  onPress: () => void;
}

function Toggle({ label, on, look, lockedHint, onPress }: ToggleProps) {
  const Mark = on ? IconSquareCheck : IconSquare;
  return (
    <button
      type="button"
      className={`${styles.toggle} ${look}`}
      aria-pressed={on}
      disabled={lockedHint !== undefined}
      title={lockedHint}
      onClick={onPress}
    >
      <Mark size={16} stroke={2} aria-hidden="true" />
      {label}
    </button>
  );
}
