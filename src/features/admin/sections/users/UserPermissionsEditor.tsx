import { ComingSection } from '../../controls/ComingSection';
import type { PresetChoice } from '../../permissions/PresetSelect';
import type { AdminUser } from '../../users/usersApi';
import type { UserEditor } from './useUserPermissionsEditor';

interface UserPermissionsEditorProps {
  user: AdminUser;
  editor: UserEditor;
  isSuperAdmin: boolean;
  presetChoice: PresetChoice;
  /** Names of customers by tax number. */
  customerNames: ReadonlyMap<string, string>;
}

export function UserPermissionsEditor({ user }: UserPermissionsEditorProps) {
  return <ComingSection title={user.login} />;
}
