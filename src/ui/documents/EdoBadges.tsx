import {
  type EdoDocType,
  type EdoStatusInfo,
  edoBadgeTitle,
  edoDocShortLabel,
  edoStatusText,
  edoStatusTextStyle,
  edoToneStyle,
} from '@/lib/documents/edoStatus';
import { AppBadge } from '@/ui/AppBadge';
import styles from './EdoBadges.module.css';

interface EdoStatusBadgeProps {
  info: EdoStatusInfo;
  /** Takes a second line where several stand side by side. */
  wraps?: boolean;
}

/** For table cells: the whole status as a coloured text. */
export function EdoStatusBadge({ info, wraps = false }: EdoStatusBadgeProps) {
  return (
    <span style={{ ...edoStatusTextStyle(info.tone), ...(wraps && { whiteSpace: 'normal' }) }} title={info.label}>
      {edoStatusText(info)}
    </span>
  );
}

interface EdoDocBadgeProps {
  info: EdoStatusInfo;
  docLabel?: EdoDocType;
  /** "УПД П" instead of the whole status. */
  compact?: boolean;
}

export function EdoDocBadge({ info, docLabel, compact = false }: EdoDocBadgeProps) {
  const type = docLabel === 'СЧЕТ' ? 'Счета' : docLabel;
  return (
    <AppBadge
      style={edoToneStyle(info.tone)}
      title={type ? `${type}: ${info.label}` : info.label}
      className={compact ? undefined : styles.wholeStatus}
    >
      {compact && docLabel ? edoDocShortLabel(docLabel, info) : edoBadgeTitle(info)}
    </AppBadge>
  );
}

/** Stands behind a customer who takes part in the electronic document interchange. */
export function EdoPartnerBadge() {
  return (
    <AppBadge tone="success" title="Работаем с контрагентом по ЭДО">
      ЭДО
    </AppBadge>
  );
}
