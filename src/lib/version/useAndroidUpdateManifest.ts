import { useState } from 'react';
import { useAsyncEffect } from '@/lib/async/latest';
import { checkAndroidUpdate, type ReleaseManifest } from './releaseManifest';

/** The newer Android release to offer. Asked for once, each time `enabled` becomes true. */
export function useAndroidUpdateManifest(enabled: boolean): ReleaseManifest | null {
  const [manifest, setManifest] = useState<ReleaseManifest | null>(null);
  useAsyncEffect(
    async (isCurrent) => {
      if (!enabled) return;
      const update = await checkAndroidUpdate();
      if (isCurrent()) setManifest(update?.manifest ?? null);
    },
    [enabled],
  );
  return enabled ? manifest : null;
}
