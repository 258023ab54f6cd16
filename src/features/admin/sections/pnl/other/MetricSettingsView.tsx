import { useEffect, useState } from 'react';
import { writeStored } from '@/lib/browser/storage';
import { Card } from '@/ui/Card';
import { CheckBox } from '@/ui/CheckBox';
import { ViewHead } from '../../../controls/ViewHead';
import { METRIC_SETTINGS, METRIC_SETTINGS_KEY, readMetricSettings } from './metricSettings';
import styles from './other.module.css';

/** Which further figures somebody wants to see; kept in this browser. */
export function MetricSettingsView() {
  const [settings, setSettings] = useState(readMetricSettings);
  useEffect(() => writeStored(METRIC_SETTINGS_KEY, JSON.stringify(settings)), [settings]);
  return (
    <div className={styles.page}>
      <ViewHead title="Настройки метрик" note="Управляйте дополнительными показателями." />
      <Card title="Метрики P&L и дашборда">
        <p className={styles.note}>Включите нужные показатели. Настройки сохраняются в браузере.</p>
        <ul className={styles.metrics}>
          {METRIC_SETTINGS.map(({ id, title, description }) => {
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
      </Card>
    </div>
  );
}
