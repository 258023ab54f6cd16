import { execFileSync } from 'node:child_process';
import { randomUUID } from 'node:crypto';
import type { Plugin } from 'vite';

/** Writes one record into the bundle and, as `build-info.json`, beside the start page, so that an open page can tell whether it is the newest. */
export function buildInfo(): Plugin {
  return {
    name: 'quarn:build-info',
    apply: 'build',
    config(config) {
      const record = JSON.stringify({
        id: randomUUID(),
        commit: commitOf(config.root ?? process.cwd()),
        builtAt: new Date().toISOString(),
      });
      return { define: { __BUILD_INFO__: record } };
    },
    generateBundle() {
      this.emitFile({
        type: 'asset',
        fileName: 'build-info.json',
        source: String(this.environment.config.define?.__BUILD_INFO__),
      });
    },
  };
}

function commitOf(folder: string): string {
  try {
    return execFileSync('git', ['rev-parse', '--short', 'HEAD'], {
      cwd: folder,
      encoding: 'utf8',
      stdio: 'pipe',
    }).trim();
  } catch {
    return 'unknown';
  }
}
