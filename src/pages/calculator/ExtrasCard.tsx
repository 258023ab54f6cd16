import type { CalcExtra } from '@/lib/calculator/records';
import { CalcCard } from '@/ui/calculator/CalcCard';
import { TapSwitch } from '@/ui/TapSwitch';
import styles from './ExtrasCard.module.css';

interface ExtrasCardProps {
  extras: CalcExtra[];
  chosen: string[];
  onChange: (codes: string[]) => void;
}

export function ExtrasCard({ extras, chosen, onChange }: ExtrasCardProps) {
  return (
    <CalcCard title="Может пригодиться">
      <ul className={styles.extras}>
        {extras.map(({ code, label, description }) => {
          const isChosen = chosen.includes(code);
          return (
            <li key={code} className={styles.extra}>
              <span>
                {label}
                {description && <small>{description}</small>}
              </span>
              <TapSwitch
                label={label}
                checked={isChosen}
                onToggle={() => onChange(isChosen ? chosen.filter((other) => other !== code) : [...chosen, code])}
              />
            </li>
          );
        })}
      </ul>
    </CalcCard>
  );
}
