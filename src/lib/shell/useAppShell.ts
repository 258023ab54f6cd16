import { createContext, type Dispatch, type SetStateAction, useContext } from 'react';
import type { ShellTab } from './tabs';

export type ThemeName = 'light' | 'dark';

export interface AppShellValue {
  /** The theme in force: the override when one is set, else the user's. */
  theme: ThemeName;
  setTheme: Dispatch<SetStateAction<ThemeName>>;
  setThemeOverride: (theme: ThemeName | null) => void;
  desktopExpanded: boolean;
  setDesktopExpanded: Dispatch<SetStateAction<boolean>>;
  activeTab: ShellTab;
  setActiveTab: Dispatch<SetStateAction<ShellTab>>;
  /** False while the open section shows a list that the header's search can't narrow; the section says so. */
  hasSearchableList: boolean;
  setHasSearchableList: Dispatch<SetStateAction<boolean>>;
  /** Grows with each request to return the profile to its main view. */
  profileRootRequest: number;
  requestProfileRoot: () => void;
  /** Grows with each request to open `requestedProfileView`. */
  profileViewRequest: number;
  requestedProfileView: string | null;
  requestProfileView: (view: string) => void;
}

export const AppShellContext = createContext<AppShellValue | null>(null);

export function useAppShell(): AppShellValue {
  const shell = useContext(AppShellContext);
  if (!shell) throw new Error('useAppShell must be used within AppShellProvider');
  return shell;
}
