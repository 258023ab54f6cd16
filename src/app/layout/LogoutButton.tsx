import { IconLogout } from '@tabler/icons-react';
import { IconButton } from '@/ui/IconButton';

export function LogoutButton({ onLogout }: { onLogout: () => void }) {
  return (
    <IconButton title="Выход" aria-label="Выйти" onClick={onLogout}>
      <IconLogout size={20} stroke={1.75} />
    </IconButton>
  );
}
