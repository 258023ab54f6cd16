import { apiRequest } from '@/lib/http/request';
import { asText, isRecord } from '@/lib/wire/record';

/** When the vessel is expected in port; null when nobody knows or can be asked. */
export async function fetchVesselEta(mmsi: string): Promise<string | null> {
  try {
    const answer = await apiRequest(`/api/marinesia-ship?${new URLSearchParams({ mmsi })}`);
    const vessel = isRecord(answer) ? answer.vessel : null;
    return (isRecord(vessel) && asText(vessel.eta)) || null;
  } catch {
    return null;
  }
}
