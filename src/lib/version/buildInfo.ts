export interface BuildInfo {
  /** Differs from build to build. */
  id: string;
  commit: string;
  builtAt: string;
}

/** Put here by the build. */
declare const __BUILD_INFO__: BuildInfo | undefined;

// Only the version view needs this. Imported by a shared file, the new id would give every chunk of every build a new name.
export const BUILD_INFO: BuildInfo =
  typeof __BUILD_INFO__ === 'undefined' ? { id: 'dev', commit: 'unknown', builtAt: '' } : __BUILD_INFO__;
