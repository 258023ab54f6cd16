/*
 * Shows the tariff editor as soon as there is an admin token. TariffEditor calls
 * useCalculatorTariffs once, and the toolbar, the tabs and the messages draw on that one state;
 * the chosen tab is kept beside it. Two components share the tab panel and get the same tab key:
 * PricingTab mounts the chosen price tab and drops it on a change, while KeptTabs hides its tabs
 * and keeps them mounted. A tab key that neither of them knows leaves the panel empty.
 */
import { Button, TextInput } from '@mantine/core';
import { Activity, type ReactNode, useId, useState } from 'react';
import { FormError } from '@/ui/forms/FormError';
import { InlineErrorAlert } from '@/ui/InlineErrorAlert';
import { ListStateView } from '@/ui/lists/ListStateView';
import { BusyButton } from '../../controls/BusyButton';
import { ConsoleCard } from '../../controls/ConsoleCard';
import { Hint } from '../../controls/Hint';
import styles from './calculatorTariffs.module.css';
import { FieldLock } from './fieldLock';
import { TariffTabBar } from './TariffTabBar';
import { BoxesTab } from './tabs/BoxesTab';
import { CityTariffTab } from './tabs/CityTariffTab';
import { ExtrasTab } from './tabs/ExtrasTab';
import { HistoryTab } from './tabs/HistoryTab';
import { HubsTab } from './tabs/HubsTab';
import { ImportTab } from './tabs/ImportTab';
import { MainlineTab } from './tabs/MainlineTab';
import { RigidPackagingTab } from './tabs/RigidPackagingTab';
import { RingExitsTab } from './tabs/RingExitsTab';
import { SettingsTab } from './tabs/SettingsTab';
import type { TariffTab } from './tariffTabs';
import { type CalculatorTariffsState, useCalculatorTariffs } from './useCalculatorTariffs';

interface CalculatorTariffsSectionProps {
  adminToken: string;
}

/**
 * The token is checked here and not in TariffEditor, so that its hook does not run at all without
 * one.
 */
export function CalculatorTariffsSection({ adminToken }: CalculatorTariffsSectionProps) {
  return adminToken ? <TariffEditor adminToken={adminToken} /> : null;
}

/** The calculator's prices. They are never changed in place: each change is a version that holds from a day on. */
function TariffEditor({ adminToken }: CalculatorTariffsSectionProps) {
  // Edits live in this state and not in the price tabs, which are unmounted on a change of tab;
  // that is why a tab can be left and still be listed as unsaved.
  const tariffs = useCalculatorTariffs(adminToken);
  const { sets, isLoaded, loading, messages, refresh } = tariffs;
  // Asked without a key, for the error above the panel. Errors with a key, such as 'create' or the
  // code of a set, are shown beside the button they belong to.
  const loadError = messages.errorOf();
  const [tab, setTab] = useState<TariffTab>('pickup');
  const panelId = useId();
  // The first set speaks for all of them. It is undefined with no sets or with no active version
  // in the first one; the note above then shows a dash.
  const start = sets[0]?.active_version?.effective_from;
  return (
    <ConsoleCard
      title="Тарифы калькулятора QUARN"
      note={`Версии с датой вступления в силу. Тарифы на ${start ?? '—'} (актуальные).`}
      actions={<TariffToolbar {...tariffs} />}
    >
      <Hint>
        Данные из xlsx — вкладка «Импорт». Новые цены — выберите дату выше и «Сохранить версию…» на нужной вкладке (это
        не отдельный тариф, а версия с новой датой). Сейчас в БД: {isLoaded ? sets.length : '…'} наборов
        {isLoaded && structureNote(sets.length, start)}.
      </Hint>
      <TariffTabBar value={tab} unsaved={tariffs.unsaved} panelId={panelId} onChoose={setTab} />
      {/* Not in the grid around it, where the sign that floats over the fields would take the room of a gap. */}
      <div onPointerDownCapture={messages.markRead} onKeyDownCapture={messages.markRead}>
        {loading && <ListStateView loading error={null} emptyText={null} hasRows={isLoaded} />}
        <div className={styles.messages} data-news={messages.isNews}>
          {loadError && <InlineErrorAlert message={loadError} onRetry={isLoaded ? undefined : refresh} />}
          <div role="status" className={styles.success}>
            {messages.success}
          </div>
        </div>
        <div role="tabpanel" id={panelId} className={styles.panel}>
          <FieldLock value={tariffs.isLocked || !isLoaded}>
            <PricingTab tab={tab} tariffs={tariffs} />
          </FieldLock>
          <KeptTabs tab={tab} tariffs={tariffs} />
        </div>
      </div>
      <div className={styles.footer}>
        <Button variant="default" disabled={loading} onClick={refresh}>
          Обновить всё
        </Button>
      </div>
    </ConsoleCard>
  );
}

function structureNote(count: number, start: string | undefined): string {
  // Has to come first: with no sets there is no start date either, and the other hint would be
  // shown instead.
  if (count === 0) return ' — сначала «Создать структуру тарифов»';
  // With a start of 2030-01-15 this adds ", актуально с 2030-01-15"; the date is printed as it
  // comes, not formatted.
  return start ? `, актуально с ${start}` : ' (нет версии на сегодня — нажмите «Создать структуру» или импорт)';
}

function TariffToolbar(tariffs: CalculatorTariffsState) {
  // The key 'create' ties the button's busy state to the error below it; both have to use the same
  // one.
  const { versionDate, setVersionDate, busyKeys, loading, createTariffStructure, messages } = tariffs;
  return (
    <div className={styles.toolbar}>
      <TextInput
        type="date"
        label="Новая версия с даты"
        value={versionDate}
        onChange={(event) => setVersionDate(event.currentTarget.value)}
      />
      <BusyButton
        variant="default"
        busy={busyKeys.has('create')}
        busyText="Создание…"
        disabled={loading}
        onClick={() => void createTariffStructure()}
      >
        Создать структуру тарифов
      </BusyButton>
      <FormError>{messages.errorOf('create')}</FormError>
    </div>
  );
}

interface TabProps {
  tab: TariffTab;
  tariffs: CalculatorTariffsState;
}

function PricingTab({ tab, tariffs }: TabProps) {
  // Stands before the check for loaded sets, so this tab is there from the start. Until the first
  // load is done, the FieldLock around it is on.
  if (tab === 'settings') return <SettingsTab tariffs={tariffs} />;
  // That there are no prices is known only after the first load.
  if (!tariffs.isLoaded) return null;
  switch (tab) {
    case 'pickup':
    case 'last_mile':
      // Both cases render the same component in the same place. Without the key React would carry
      // the state of one over to the other, such as a half-typed figure.
      return <CityTariffTab key={tab} tab={tab} tariffs={tariffs} />;
    case 'mainline':
      return <MainlineTab tariffs={tariffs} />;
    case 'extras':
      return <ExtrasTab tariffs={tariffs} />;
    case 'rigid_packaging':
      return <RigidPackagingTab tariffs={tariffs} />;
    case 'boxes':
      return <BoxesTab tariffs={tariffs} />;
    // The ring, hubs, import and history tabs end up here, as KeptTabs shows them.
    default:
      return null;
  }
}

function KeptTabs({ tab, tariffs }: TabProps) {
  // These tabs stand outside the FieldLock that TariffEditor puts around the price tabs, so its
  // value does not reach them.
  const { token, sets } = tariffs;
  const { success } = tariffs.messages.report;
  return (
    <>
      <KeptTab isShown={tab === 'ring'}>
        <RingExitsTab token={token} onSuccess={success} />
      </KeptTab>
      <KeptTab isShown={tab === 'hubs'}>
        <HubsTab token={token} onSuccess={success} />
      </KeptTab>
      <KeptTab isShown={tab === 'import'}>
        <ImportTab tariffs={tariffs} />
      </KeptTab>
      <KeptTab isShown={tab === 'history'}>
        <HistoryTab token={token} sets={sets} />
      </KeptTab>
    </>
  );
}

/** From its first opening on. What was loaded, chosen or typed is still there on the way back, while it loads anew. */
function KeptTab({ isShown, children }: { isShown: boolean; children: ReactNode }) {
  // Turns true once and never back, so a tab that nobody opens is not mounted and loads nothing.
  const [wasShown, setWasShown] = useState(isShown);
  // Set while rendering, not in an effect: React renders again at once, before an empty panel
  // could be painted. The check of wasShown keeps this from looping.
  if (isShown && !wasShown) setWasShown(true);
  // A hidden Activity keeps state and DOM but cleans up the effects of its children; they run
  // again when it is shown.
  return wasShown && <Activity mode={isShown ? 'visible' : 'hidden'}>{children}</Activity>;
}
