/*
 * Shows the chosen city on a button and offers the others in a menu below it. The city belongs to
 * the parent: it comes in as a value and goes out through onChange, while only the open state is
 * kept here. The button's ref also goes to the portal, as its trigger.
 */
import { useRef, useState } from 'react';
import { type CityKey, cityLabel } from '@/lib/calculator/transportModes';
import { FilterButton } from '@/ui/filters/FilterButton';
import { FilterDropdownPortal } from '@/ui/filters/FilterDropdownPortal';
import { FilterMenu, FilterMenuItem } from '@/ui/filters/FilterMenu';

interface CityFilterButtonProps {
  value: CityKey;
  onChange: (city: CityKey) => void;
}

const CITIES: readonly CityKey[] = ['moscow', 'kaliningrad'];

export function CityFilterButton({ value, onChange }: CityFilterButtonProps) {
  const [open, setOpen] = useState(false);
  const buttonRef = useRef<HTMLButtonElement>(null);
  return (
    <>
      <FilterButton
        ref={buttonRef}
        label="Город"
        value={cityLabel(value)}
        active="always"
        open={open}
        onPress={() => setOpen(!open)}
      />
      <FilterDropdownPortal triggerRef={buttonRef} isOpen={open} onClose={() => setOpen(false)}>
        <FilterMenu label="Город">
          {CITIES.map((city) => (
            <FilterMenuItem
              key={city}
              chosen={city === value}
              onClick={() => {
                // Runs for the city already chosen as well, so the parent must bear a repeat.
                onChange(city);
                setOpen(false);
              }}
            >
              {cityLabel(city)}
            </FilterMenuItem>
          ))}
        </FilterMenu>
      </FilterDropdownPortal>
    </>
  );
}
