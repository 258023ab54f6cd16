/*
 * Lists the optional extras of the calculator as switches and writes the choice back into the form
 * as a list of codes. A failed load shows an error with a retry under the same title, and an empty
 * list hides the card altogether.
 */
import { CalcCard } from '@/ui/calculator/CalcCard';
import { SwitchRow } from '@/ui/calculator/SwitchRow';
import { InlineErrorAlert } from '@/ui/InlineErrorAlert';
import styles from './ExtrasCard.module.css';
import type { Calculator } from './useCalculator';

const TITLE = 'Может пригодиться';

export function ExtrasCard({ calculator }: { calculator: Calculator }) {
  const { form, change, extras, extrasError, retryExtras } = calculator;
  if (extrasError) {
    return (
      <CalcCard title={TITLE}>
        <InlineErrorAlert message={extrasError} onRetry={retryExtras} />
      </CalcCard>
    );
  }
  if (extras.length === 0) return null;
  const toggle = (code: string) => {
    // Removing the code tells whether it was chosen: ['a', 'b'] without 'b' is shorter, so ['a']
    // is kept; without 'c' it is as long as before, so 'c' is added at the end.
    const others = form.extraCodes.filter((chosen) => chosen !== code);
    change({ extraCodes: others.length < form.extraCodes.length ? others : [...others, code] });
  };
  return (
    <CalcCard title={TITLE}>
      <ul className={styles.extras}>
        {extras.map(({ code, label, description }) => (
          <li key={code}>
            <SwitchRow
              label={label}
              note={description}
              checked={form.extraCodes.includes(code)}
              onToggle={() => toggle(code)}
            />
          </li>
        ))}
      </ul>
    </CalcCard>
  );
}
