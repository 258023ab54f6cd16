/*
 * Sets up `SuggestField` for address suggestions. The caller's props are spread last, so they may
 * replace the search type and the placeholder, but not the three props omitted from the type.
 */
import type { AddressSuggestion } from '@/lib/calculator/records';
import { SuggestField, type SuggestFieldProps } from '../forms/SuggestField';

type AddressComboboxProps = Omit<SuggestFieldProps<AddressSuggestion>, 'keyOf' | 'textOf' | 'listLabel'>;

/**
 * Falls through on an empty string as well as on a missing value, ending with the address text.
 */
const keyOf = ({ id, uri, fullAddress }: AddressSuggestion) => id || uri || fullAddress;
const textOf = ({ fullAddress }: AddressSuggestion) => fullAddress;

/** A search field for addresses. */
export function AddressCombobox(props: AddressComboboxProps) {
  return (
    <SuggestField
      type="search"
      placeholder="Начните вводить адрес"
      keyOf={keyOf}
      textOf={textOf}
      listLabel="Подсказки адреса"
      {...props}
    />
  );
}
