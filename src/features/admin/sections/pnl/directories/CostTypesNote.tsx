/*
 * Shows a card with one list item for each cost type description, and a hint that the same article
 * may fall under different types.
 */
import { Card } from '@/ui/Card';
import { Hint } from '../../../controls/Hint';
import { COST_TYPE_DESCRIPTIONS } from './costTypeDescriptions';
import styles from './directories.module.css';

/** What the three kinds of costs mean. */
export function CostTypesNote() {
  // The type serves as the React key, so each description needs a type of its own.
  return (
    <Card title="Типы затрат в привязке к статьям">
      <ul className={styles.types}>
        {COST_TYPE_DESCRIPTIONS.map(({ type, title, text, articles }) => (
          <li key={type} data-type={type}>
            <h3>{title}</h3>
            <p>{text}</p>
            <p>
              <b>Типичные статьи:</b> {articles}
            </p>
          </li>
        ))}
      </ul>
      <Hint>
        Одна и та же статья может относиться к разным типам в зависимости от подразделения и назначения. Например,
        «Топливо» для магистрали — COGS; «Ремонт офиса» — OPEX.
      </Hint>
    </Card>
  );
}
