import { IconChevronDown, IconChevronUp } from '@tabler/icons-react';
import { type ReactNode, useRef, useState } from 'react';
import { SuggestField } from '@/ui/forms/SuggestField';
import { IconButton } from '@/ui/IconButton';

interface CargoNumberFieldProps {
  value: string;
  options: readonly string[];
  error: ReactNode;
  autoFocus?: boolean;
  onType: (text: string) => void;
  onChoose: (cargoNumber: string) => void;
}

/** Nobody reads on further than this; with another digit there are fewer. */
const MOST_SHOWN = 100;

const itself = (cargoNumber: string) => cargoNumber;

/** Takes any text; the customer's own cargo numbers are offered. */
export function CargoNumberField({ value, options, error, autoFocus, onType, onChoose }: CargoNumberFieldProps) {
  const [open, setOpen] = useState(false);
  const input = useRef<HTMLInputElement>(null);
  const wanted = value.trim().toLowerCase();
  const found = options.filter((number) => number.toLowerCase().includes(wanted));
  // Without any of one's own there is nothing to offer unasked.
  const show = () => setOpen(options.length > 0);
  return (
    <SuggestField
      ref={input}
      label="Номер перевозки"
      placeholder="Начните вводить или выберите номер перевозки"
      error={error}
      autoFocus={autoFocus}
      query={value}
      onType={(text) => {
        onType(text);
        show();
      }}
      // Not by the focus alone: the dialog opens in this field, and the list would cover the next ones.
      onClick={show}
      onArrow={show}
      suggestions={found.slice(0, MOST_SHOWN)}
      keyOf={itself}
      textOf={itself}
      listLabel="Номера перевозок"
      note={found.length === 0 ? 'Нет совпадений' : ''}
      open={open}
      onClose={() => setOpen(false)}
      onChoose={(number) => {
        onChoose(number);
        setOpen(false);
      }}
      rightSection={
        <IconButton
          title={open ? 'Свернуть список' : 'Показать список'}
          // The field keeps the focus, or the list would close before the press is over.
          onMouseDown={(event) => event.preventDefault()}
          onClick={() => {
            input.current?.focus();
            setOpen(!open);
          }}
        >
          {open ? <IconChevronUp size={20} stroke={1.75} /> : <IconChevronDown size={20} stroke={1.75} />}
        </IconButton>
      }
    />
  );
}
