/*
 * Switches the shell's theme between light and dark; icon and title show where a press leads, and
 * the updater starts from the latest theme even if two presses come before a render.
 */
import { IconMoon, IconSun } from '@tabler/icons-react';
import { useAppShell } from '@/lib/shell/useAppShell';
import { IconButton } from '@/ui/IconButton';

export function ThemeToggle() {
  const { theme, setTheme } = useAppShell();
  const light = theme === 'light';
  return (
    <IconButton
      title={light ? 'Включить тёмный режим' : 'Включить светлый режим'}
      onClick={() => setTheme((current) => (current === 'light' ? 'dark' : 'light'))}
    >
      {light ? <IconMoon size={20} stroke={1.75} /> : <IconSun size={20} stroke={1.75} />}
    </IconButton>
  );
}
