import { lazyWithChunkReload } from '@/lib/bundles/staleChunks';

/** Guests don't pay for the frame. */
export const SignedInShells = lazyWithChunkReload(async () => (await import('./SignedInShells')).SignedInShells);
