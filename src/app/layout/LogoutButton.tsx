import { Loader } from '@mantine/core';
import { IconLogout } from '@tabler/icons-react';
import { useAction } from '@/lib/async/useAction';
import { IconButton } from '@/ui/IconButton';

/** Asking the other windows takes a moment, in which a second press does nothing. */
export function LogoutButton({ onLogout }: { onLogout: () => void }) {
  const { busyKey, run } = useAction();
  return (
    <IconButton title="Выход" aria-label="Выйти" onClick={() => run('signOut', onLogout)}>
      {busyKey ? <Loader size={20} color="currentColor" /> : <IconLogout size={20} stroke={1.75} />}
    </IconButton>
  );
}
