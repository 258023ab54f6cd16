export interface FerryRow {
  id: number;
  name: string;
  mmsi: string;
  /** Known once the service for vessel data has been asked, as the type. */
  imo?: string;
  vessel_type?: string;
  teu_capacity?: number;
  trailer_capacity?: number;
  operator?: string;
}

/** All invented, numbers included. */
export const FERRIES: readonly FerryRow[] = [
  {
    id: 1,
    name: 'Преголя',
    mmsi: '273900101',
    ...vesselData('273900101'),
    teu_capacity: 120,
    trailer_capacity: 85,
    operator: 'Балтийская паромная линия',
  },
  {
    id: 2,
    name: 'Самбия',
    mmsi: '273900244',
    ...vesselData('273900244'),
    // Carries trailers only.
    teu_capacity: 0,
    trailer_capacity: 110,
    operator: 'Балтийская паромная линия',
  },
  { id: 3, name: 'Янтарный путь', mmsi: '273900387', trailer_capacity: 64, operator: 'Северная паромная линия' },
  // Sails where the service sees no vessels.
  { id: 4, name: 'Полярный мост', mmsi: '419000512' },
];

/** What the service for vessel data knows; nothing of vessels that sail elsewhere. */
export function vesselData(mmsi: string): Pick<FerryRow, 'imo' | 'vessel_type'> | null {
  if (!mmsi.startsWith('27')) return null;
  return { imo: `9${mmsi.slice(-6)}`, vessel_type: 'Ro-Ro Cargo' };
}
