/*
 * Offers a switch for each optional figure and keeps the choices in the browser's storage. The
 * settings are read once into state; a switch changes the state, and an effect writes it back.
 */
import { useEffect, useState } from 'react';
import { writeStored } from '@/lib/browser/storage';
import { CheckBox } from '@/ui/forms/CheckBox';
import { CardStack } from '../../../controls/CardStack';
import { ConsoleCard } from '../../../controls/ConsoleCard';
import { ViewHead } from '../../../controls/ViewHead';
import { METRIC_SETTINGS, METRIC_SETTINGS_KEY, readMetricSettings } from './metricSettings';
import styles from './other.module.css';

/** Which further figures somebody wants to see; kept in this browser. */
export function MetricSettingsView() {
  // Passed uncalled, so storage is read for the first render only.
  const [settings, setSettings] = useState(readMetricSettings);
  // Also runs after the first render, so the defaults are stored even if nothing was switched. The
  // whole object is written, and with it keys that have no switch here.
  useEffect(() => writeStored(METRIC_SETTINGS_KEY, JSON.stringify(settings)), [settings]);
  return (
    <CardStack>
      <ViewHead title="Настройки метрик" note="Управляйте дополнительными показателями." />
      <ConsoleCard title="Метрики P&L и дашборда" note="Включите нужные показатели. Настройки сохраняются в браузере.">
        <ul className={styles.metrics}>
          {METRIC_SETTINGS.map(({ id, title, description }) => {
            // Stored text can hold anything: a missing value or a 1 counts as off.
            const isOn = settings[id] === true;
            return (
              <li key={id}>
                <div>
                  <b>{title}</b>
                  <p>{description}</p>
                </div>
                <CheckBox
                  name={`${title}: ${isOn ? 'Включено' : 'Выключено'}`}
                  checked={isOn}
                  onChange={(checked) => setSettings((old) => ({ ...old, [id]: checked }))}
                >
                  {isOn ? 'Включено' : 'Выключено'}
                </CheckBox>
              </li>
            );
          })}
        </ul>
      </ConsoleCard>
    </CardStack>
  );
}
