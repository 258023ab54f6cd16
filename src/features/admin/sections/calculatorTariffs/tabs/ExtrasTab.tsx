/*
 * Lists the extra services of the calculator for editing and deletion. Both actions copy the list
 * of edits, change the copy and hand it to the shared state, so nothing is final until SaveVersion
 * stores the list as the services of calc_extras. If that set does not exist, only a hint is
 * shown.
 */
import styles from '../calculatorTariffs.module.css';
import { ExtraServiceRow } from '../ExtraServiceRow';
import { SaveVersion } from '../SaveVersion';
import type { CalculatorTariffsState } from '../useCalculatorTariffs';

export function ExtrasTab({ tariffs }: { tariffs: CalculatorTariffsState }) {
  const { sets, edits, stored, edit } = tariffs;
  const services = edits.extras;
  if (!sets.some(({ code }) => code === 'calc_extras')) {
    return <p>Набор «Доп. услуги» не создан. Нажмите «Создать структуру тарифов».</p>;
  }
  // Edits go by index but stored values are found by code, because a deletion shifts the indexes:
  // once the first service is gone, the second sits at index 0 and still finds its own stored
  // figures.
  return (
    <>
      {services.length === 0 && (
        <p>Список услуг пуст. «Создать структуру тарифов» добавит стандартные дополнительные услуги.</p>
      )}
      <ul className={styles.services}>
        {services.map((service, index) => (
          <ExtraServiceRow
            // Nothing but the code tells services apart, and nobody can change it here.
            key={service.code}
            service={service}
            stored={stored.extras.find(({ code }) => code === service.code)}
            onChange={(changed) => edit('extras', services.with(index, changed))}
            onDelete={() => edit('extras', services.toSpliced(index, 1))}
          />
        ))}
      </ul>
      <SaveVersion tariffs={tariffs} tab="extras" code="calc_extras" payloadOf={({ extras }) => ({ services: extras })}>
        Сохранить доп. услуги
      </SaveVersion>
    </>
  );
}
