import {
  type BoxTariff,
  type CalculatorSettings,
  type CityTariffMatrix,
  currentTariffPayload,
  DEFAULT_BOX_TARIFF,
  DEFAULT_RIGID_PACKAGING,
  DEFAULT_SETTINGS,
  type ExtraService,
  type MainlineTariff,
  type RigidPackagingTariff,
  readBoxTariff,
  readCalculatorSettings,
  readCityMatrix,
  readExtraServices,
  readMainlineTariff,
  readRigidPackaging,
  type TariffSet,
} from './tariffModel';

/** What the pricing tabs show and change, each under the key of its tab. */
export interface TariffEdits {
  pickup: CityTariffMatrix | null;
  last_mile: CityTariffMatrix | null;
  /** By the codes of the sets. Two of one direction and mode share their figures. */
  mainline: Readonly<Record<string, MainlineTariff>>;
  extras: readonly ExtraService[];
  rigid_packaging: RigidPackagingTariff;
  boxes: BoxTariff;
  /** Undefined while a field is empty. */
  settings: Partial<CalculatorSettings>;
}

export const NO_TARIFFS: TariffEdits = {
  pickup: null,
  last_mile: null,
  mainline: {},
  extras: [],
  rigid_packaging: DEFAULT_RIGID_PACKAGING,
  boxes: DEFAULT_BOX_TARIFF,
  settings: DEFAULT_SETTINGS,
};

export const isMainline = ({ block }: TariffSet): boolean => block === 'mainline';

/** What the tabs show of these sets. */
export function editsOfSets(sets: readonly TariffSet[]): TariffEdits {
  const payloadOf = (code: string) => {
    const set = sets.find((known) => known.code === code);
    return set ? currentTariffPayload(set) : null;
  };
  const [pickup, lastMile, settings] = ['pickup_matrix', 'last_mile_matrix', 'calc_settings'].map(payloadOf);
  return {
    pickup: pickup ? readCityMatrix(pickup) : null,
    last_mile: lastMile ? readCityMatrix(lastMile) : null,
    mainline: Object.fromEntries(sets.filter(isMainline).map((set) => [set.code, readMainlineTariff(set)])),
    extras: readExtraServices(payloadOf('calc_extras')),
    rigid_packaging: readRigidPackaging(payloadOf('calc_rigid_packaging')),
    boxes: readBoxTariff(payloadOf('calc_boxes')),
    settings: settings ? readCalculatorSettings(settings) : DEFAULT_SETTINGS,
  };
}

const EDITED_TABS = ['pickup', 'last_mile', 'mainline', 'extras', 'rigid_packaging', 'boxes', 'settings'] as const;

/** The tabs on which something differs from what is stored. */
export function unsavedTabs(edits: TariffEdits, stored: TariffEdits): (keyof TariffEdits)[] {
  return EDITED_TABS.filter((tab) => JSON.stringify(edits[tab]) !== JSON.stringify(stored[tab]));
}
