import { CheckBox } from '@/ui/forms/CheckBox';
import type { ContentFact } from './contentFactoryApi';
import { isFactConfirmed } from './contentFactoryRules';
import styles from './editor.module.css';

interface FactChoiceProps {
  facts: readonly ContentFact[];
  /** Ids, in the order in which they were ticked. */
  chosen: readonly string[];
  disabled: boolean;
  onChange: (chosen: string[]) => void;
}

/** Only what is confirmed today can carry an article. */
export function FactChoice({ facts, chosen, disabled, onChange }: FactChoiceProps) {
  return (
    <details className={styles.fold}>
      <summary>Выбрать факты ({chosen.length})</summary>
      {facts.map((fact) => {
        const { id, claim, valid_until } = fact;
        const isConfirmed = isFactConfirmed(fact);
        const isChosen = chosen.includes(id);
        return (
          <CheckBox
            key={id}
            checked={isChosen}
            // A confirmation may run out after the tick.
            disabled={disabled || !(isConfirmed || isChosen)}
            onChange={(on) => onChange(on ? [...chosen, id] : chosen.filter((other) => other !== id))}
          >
            <span>
              {claim}{' '}
              <small>
                ({id}; {isConfirmed ? `проверка до ${valid_until}` : 'нужно подтверждение'})
              </small>
            </span>
          </CheckBox>
        );
      })}
    </details>
  );
}
