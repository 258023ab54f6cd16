/*
 * Puts the preset form and the list of saved presets on one card and lets both work on one object
 * from `usePermissionPresetForm`. So a button in a row can fill the form, and a save started in
 * the form locks the rows. The presets themselves belong to the parent; while they load, a spinner
 * stands in place of both parts.
 */
import { Spinner } from '@/ui/Spinner';
import { ConsoleCard } from '../../controls/ConsoleCard';
import { SteadyHeight } from '../../controls/SteadyHeight';
import { useFocusAfter } from '../../controls/useFocusAfter';
import type { PermissionPreset } from '../../permissions/permissionPresets';
import type { ReportError } from '../../sectionTypes';
import { PresetForm } from './PresetForm';
import { PresetList } from './PresetList';
import { usePermissionPresetForm } from './usePermissionPresetForm';

interface PresetsSectionProps {
  adminToken: string;
  isSuperAdmin: boolean;
  permissionPresets: readonly PermissionPreset[];
  presetsLoading: boolean;
  presetsError: string | null;
  /**
   * Loads the list anew: after a save, after a deletion, and when the user asks for another try.
   */
  fetchPresets: () => void;
  onError: ReportError;
}

/** Named sets of rights, to be given in one step. */
export function PresetsSection(props: PresetsSectionProps) {
  const { adminToken, isSuperAdmin, permissionPresets, presetsLoading, presetsError, fetchPresets } = props;
  // Held above the spinner: a renewed session loads the presets anew in the middle of somebody's work.
  const form = usePermissionPresetForm(adminToken, permissionPresets, fetchPresets, props.onError);
  // Form and list are taken off the page while the presets load, and a focus inside them goes with
  // them. The ref leads to the section of the list, which can take the focus by code.
  const list = useFocusAfter<HTMLElement>(form.formSaving || form.deleteLoading, presetsLoading);
  return (
    <ConsoleCard
      title="Пресеты ролей"
      note="Настройте наборы прав для быстрой подстановки при выдаче прав пользователям и при групповом изменении."
    >
      <SteadyHeight loading={presetsLoading}>
        {presetsLoading ? (
          <Spinner height="small" label="Загрузка..." />
        ) : (
          <>
            <PresetForm form={form} isSuperAdmin={isSuperAdmin} />
            <PresetList
              ref={list}
              presets={permissionPresets}
              error={presetsError}
              onRetry={fetchPresets}
              form={form}
            />
          </>
        )}
      </SteadyHeight>
    </ConsoleCard>
  );
}
