import { editRuPhone } from '@/lib/format/phone';
import { MaskedInput, type MaskedInputProps } from './MaskedInput';

/** Writes a Russian phone number into its usual form while it is typed. */
export function RuPhoneInput(props: Omit<MaskedInputProps, 'edit' | 'type'>) {
  return (
    <MaskedInput
      type="tel"
      inputMode="tel"
      autoComplete="tel"
      placeholder="+7 (999) 123-45-67"
      {...props}
      edit={editRuPhone}
    />
  );
}
