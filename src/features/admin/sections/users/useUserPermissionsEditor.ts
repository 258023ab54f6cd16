import { type Dispatch, type SetStateAction, useState } from 'react';
import type { CustomerDirectoryEntry } from '../../customerDirectory';
import type { AdminUser } from '../../users/usersApi';

interface UserPermissionsEditorOptions {
  adminToken: string;
  isSuperAdmin: boolean;
  fetchUsers: () => Promise<void>;
  setUsers: Dispatch<SetStateAction<readonly AdminUser[]>>;
  setCustomerDirectoryMap: Dispatch<SetStateAction<ReadonlyMap<string, string>>>;
}

/** The one user who is being changed. */
export function useUserPermissionsEditor(_options: UserPermissionsEditorOptions) {
  const [selectedUser, setSelectedUser] = useState<AdminUser | null>(null);
  const [editorCustomerPickOpen, setEditorCustomerPickOpen] = useState(false);
  return {
    selectedUser,
    openPermissionsEditor: (user: AdminUser) => setSelectedUser(user),
    closePermissionsEditor: () => setSelectedUser(null),
    editorCustomerPickOpen,
    setEditorCustomerPickOpen,
    addEditorCustomer: (_customer: CustomerDirectoryEntry) => {},
  };
}

export type UserEditor = ReturnType<typeof useUserPermissionsEditor>;
