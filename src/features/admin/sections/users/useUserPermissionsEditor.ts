import { type Dispatch, type SetStateAction, useEffect, useRef, useState } from 'react';
import { loginKey } from '@/lib/accounts/loginKey';
import type { PermissionKey } from '@/lib/accounts/types';
import { useLatest } from '@/lib/async/latest';
import { holdPageDuring, useUnsavedWork } from '@/lib/forms/unsavedWork';
import { failureText } from '@/lib/http/errorTexts';
import { asText, type WireRecord } from '@/lib/wire/record';
import type { CustomerDirectoryEntry } from '../../customerDirectory';
import { rememberPress } from '../../mergeEdits';
import { isHomeKeptOpen, isSuperadminPermission, needsCustomer } from '../../permissions/permissionModel';
import type { PermissionPreset } from '../../permissions/permissionPresets';
import type { ReportError } from '../../sectionTypes';
import { loadCustomerNames } from '../../users/useAdminUsersData';
import { normalizeAdminUser } from '../../users/userRules';
import { userMatchesSearch } from '../../users/userSearch';
import { type AdminUser, fetchAdminUsers, type UserUpdate, updateUser } from '../../users/usersApi';
import {
  draftAfterReload,
  draftFromPreset,
  draftOfUser,
  type EditorDraft,
  EMPTY_DRAFT,
  findDraftFault,
  rightsAfterPress,
  rightsToSave,
} from './editorRules';
import { describeChanges } from './permissionDiff';
import { usePasswordResets } from './usePasswordResets';
import { useUserJournal } from './useUserJournal';

const NOT_SAVED = 'Ошибка сохранения';

interface UserPermissionsEditorOptions {
  adminToken: string;
  isSuperAdmin: boolean;
  permissionPresets: readonly PermissionPreset[];
  onError: ReportError;
  users: readonly AdminUser[];
  fetchUsers: () => Promise<void>;
  setUsers: Dispatch<SetStateAction<readonly AdminUser[]>>;
  setCustomerDirectoryMap: Dispatch<SetStateAction<ReadonlyMap<string, string>>>;
  usersSearchQuery: string;
  setUsersSearchQuery: (text: string) => void;
}

type EditorAction = 'save' | 'reset' | 'login' | 'archive';

/**
 * The one user who is being changed. The administrator may move on to the next one before an answer is there: each
 * answer concerns the user it was asked for, whoever is open by then.
 */
export function useUserPermissionsEditor(options: UserPermissionsEditorOptions) {
  const { adminToken, isSuperAdmin, permissionPresets, onError } = options;
  const { users, fetchUsers, setUsers, setCustomerDirectoryMap, usersSearchQuery, setUsersSearchQuery } = options;
  const [selectedUser, setSelectedUser] = useState<AdminUser | null>(null);
  const [draft, setDraft] = useState(EMPTY_DRAFT);
  const [editorError, setEditorError] = useState<{ action: EditorAction; text: string } | null>(null);
  const [busyUsers, setBusyUsers] = useState<ReadonlyMap<AdminUser['id'], EditorAction>>(new Map());
  const [editorSendPasswordToEmail, setEditorSendPasswordToEmail] = useState(true);
  /** What is typed as the new login; null while nobody changes it. */
  const [editorNewLogin, setEditorNewLogin] = useState<string | null>(null);
  const [editorCustomerPickOpen, setEditorCustomerPickOpen] = useState(false);
  const [asksToArchive, setAsksToArchive] = useState(false);
  const passwords = usePasswordResets(onError);
  const journal = useUserJournal(adminToken, selectedUser);

  // The open user may have been changed elsewhere, as one of many. Saved from the old record, that would be undone.
  const listedUser = selectedUser && users.find(({ id }) => id === selectedUser.id);
  if (listedUser && listedUser !== selectedUser) {
    setDraft(draftAfterReload(draft, selectedUser, listedUser));
    setSelectedUser(listedUser);
  }

  const beginNames = useLatest();

  /** Who is open when an answer comes. */
  const openId = useRef<AdminUser['id'] | null>(null);
  const running = useRef(new Set<AdminUser['id']>());
  useEffect(
    () => () => {
      openId.current = null;
    },
    [],
  );
  /** Whose row the keyboard goes on from, after the list has been drawn anew. */
  const [doneUser, setDoneUser] = useState<AdminUser | null>(null);
  useEffect(() => {
    const isElsewhere = openId.current !== null && openId.current !== doneUser?.id;
    if (doneUser && !isElsewhere && document.activeElement === document.body) focusUserRow(doneUser);
  }, [doneUser]);

  const refreshCustomerNames = async () => {
    const isCurrent = beginNames();
    const names = await loadCustomerNames(adminToken).catch(() => new Map<string, string>());
    if (isCurrent()) setCustomerDirectoryMap(names);
  };

  const openPermissionsEditor = (user: AdminUser) => {
    // A press beside the login gives the focus to nothing; the pressed row has to be known, and to stay in place.
    if (!document.activeElement?.matches('[aria-expanded]')) focusUserRow(user, { preventScroll: true });
    if (selectedUser && selectedUser.id !== user.id) passwords.leave(selectedUser.id);
    openId.current = user.id;
    setSelectedUser(user);
    setDraft(draftOfUser(user));
    setEditorError(null);
    setEditorNewLogin(null);
    journal.setUserChangeQuery(user.login.trim());
    void refreshCustomerNames();
  };

  const closePermissionsEditor = () => {
    if (selectedUser) passwords.leave(selectedUser.id);
    openId.current = null;
    setSelectedUser(null);
    setDraft(EMPTY_DRAFT);
    setEditorNewLogin(null);
    setEditorCustomerPickOpen(false);
    setAsksToArchive(false);
  };

  /** One thing at a time for each user. A failure that the editor can no longer show goes to the console's own line. */
  const run = async (
    action: EditorAction,
    fallback: string,
    job: (user: AdminUser, send: (update: UserUpdate) => Promise<WireRecord>) => Promise<void>,
  ) => {
    const user = selectedUser;
    if (!user || running.current.has(user.id)) return;
    running.current.add(user.id);
    setBusyUsers((all) => new Map(all).set(user.id, action));
    setEditorError(null);
    onError(null);
    try {
      await holdPageDuring(() => job(user, (update) => updateUser(adminToken, user.id, update, fallback)));
    } catch (failure) {
      const text = failureText(failure, fallback);
      if (openId.current === user.id) setEditorError({ action, text });
      else onError(`${user.login}: ${text}`);
    }
    running.current.delete(user.id);
    setBusyUsers((all) => new Map([...all].filter(([id]) => id !== user.id)));
  };

  const closeEditorOf = (user: AdminUser) => {
    if (openId.current === user.id) closePermissionsEditor();
  };

  const handleSaveUserPermissions = () => {
    const fault = selectedUser && findDraftFault(draft, selectedUser, isSuperAdmin);
    if (fault) return setEditorError({ action: 'save', text: fault });
    return run('save', NOT_SAVED, async (user, send) => {
      // Another administrator may have given or taken something since the list was loaded.
      const present = (await fetchAdminUsers(adminToken, NOT_SAVED)).users;
      setUsers(present);
      const now = present.find(({ id }) => id === user.id) ?? user;
      // Gone from the list, the user can show neither the editor nor a refusal in it.
      if (now === user) closeEditorOf(user);
      rememberPress(draftOfUser(user), draft);
      const merged = draftAfterReload(draft, user, now);
      const newFault = findDraftFault(merged, now, isSuperAdmin);
      if (newFault) throw new Error(newFault);
      const saved = rightsToSave(merged, now, isSuperAdmin);
      await send(saved);
      // The list may fail to load anew, and the old row would look as if nothing had been saved.
      const changed = normalizeAdminUser({ ...now, ...saved, companies: saved.customers, inn: '' });
      setUsers((all) => all.map((known) => (known.id === user.id ? changed : known)));
      await fetchUsers();
      closeEditorOf(user);
      setDoneUser({ ...user });
    });
  };

  const handleResetPassword = () =>
    run('reset', 'Ошибка сброса пароля', async (user, send) => {
      passwords.forget(user.id);
      const answer = await send({ reset_password: true, send_password_to_email: editorSendPasswordToEmail });
      passwords.keep(user, {
        password: asText(answer.password),
        emailSent: answer.emailSent === true,
        emailError: asText(answer.emailError),
      });
    });

  const saveEditorLogin = () => {
    const login = loginKey(editorNewLogin ?? '');
    if (!login) return;
    return run('login', 'Не удалось изменить логин', async (user, send) => {
      await send({ login });
      setUsers((all) => all.map((known) => (known.id === user.id ? { ...known, login } : known)));
      if (openId.current !== user.id) return;
      const renamed = { ...user, login };
      // Found by the old login, the user would be gone from the list.
      if (!userMatchesSearch(renamed, usersSearchQuery)) setUsersSearchQuery(login);
      openPermissionsEditor(renamed);
      setDoneUser(renamed);
    });
  };

  const archiveSelectedUser = () =>
    run('archive', 'Не удалось удалить', async (user, send) => {
      await send({ delete_profile: true });
      closeEditorOf(user);
      await fetchUsers();
      setDoneUser({ ...user });
    });

  const toSave = selectedUser && rightsToSave(draft, selectedUser, isSuperAdmin);
  /** What saving would change, in words. */
  const editorDiffItems = toSave ? describeChanges(selectedUser, toSave) : [];
  const isLoginTyped = editorNewLogin !== null && editorNewLogin !== selectedUser?.login;
  /** What runs for the open user. */
  const editorBusy = (selectedUser && busyUsers.get(selectedUser.id)) ?? null;
  // A save on its way goes on when the tab is left.
  useUnsavedWork((editorDiffItems.length > 0 && editorBusy !== 'save') || (isLoginTyped && editorBusy !== 'login'));

  const change = (changes: Partial<EditorDraft>) => setDraft((old) => ({ ...old, ...changes }));
  /** The rights are no longer those of the chosen preset. */
  const changeRights = (changes: Partial<EditorDraft>) => change({ ...changes, editorSelectedPresetId: '' });

  return {
    selectedUser,
    openPermissionsEditor,
    closePermissionsEditor,
    ...draft,
    choosePreset: (id: string) => {
      const preset = permissionPresets.find((known) => known.id === id);
      const loaded = preset && selectedUser && draftFromPreset(preset, selectedUser, isSuperAdmin);
      change({ ...loaded, editorSelectedPresetId: id });
    },
    handlePermissionsToggle: (key: PermissionKey) => {
      if (!selectedUser || (!isSuperAdmin && isSuperadminPermission(key))) return;
      changeRights({ editorPermissions: rightsAfterPress(draft.editorPermissions, key, selectedUser, isSuperAdmin) });
    },
    toggleFinancial: () => changeRights({ editorFinancial: !draft.editorFinancial }),
    setServiceMode: (on: boolean) => {
      if (!isSuperAdmin) return;
      changeRights({
        editorPermissions: { ...draft.editorPermissions, service_mode: on },
        editorAccessAllInns: on,
      });
    },

    isHomeKeptOpen: toSave !== null && isHomeKeptOpen(toSave.permissions),
    needsCustomer: toSave !== null && needsCustomer(toSave.permissions, toSave.access_all_inns),
    editorCustomerPickOpen,
    setEditorCustomerPickOpen,
    addEditorCustomer: (customer: CustomerDirectoryEntry) =>
      setDraft((old) => {
        const isChosen = old.editorCustomers.some(({ inn }) => inn === customer.inn);
        return isChosen ? old : { ...old, editorCustomers: [...old.editorCustomers, customer] };
      }),
    removeEditorCustomer: (inn: string) =>
      change({ editorCustomers: draft.editorCustomers.filter((customer) => customer.inn !== inn) }),
    clearEditorCustomers: () => change({ editorCustomers: [] }),

    editorDiffItems,
    editorBusy,
    /** What failed last for the open user. */
    editorError,
    handleSaveUserPermissions,

    editorSendPasswordToEmail,
    setEditorSendPasswordToEmail,
    resetPasswordInfo: (selectedUser && passwords.resets.get(selectedUser.id)) ?? null,
    markPasswordSeen: passwords.markSeen,
    handleResetPassword,
    editorNewLogin,
    setEditorNewLogin,
    saveEditorLogin,
    /** The question stands on the screen. */
    asksToArchive,
    askToArchive: () => {
      setEditorError(null);
      setAsksToArchive(true);
    },
    cancelArchive: () => setAsksToArchive(false),
    archiveSelectedUser,

    ...journal,
  };
}

function focusUserRow({ login }: AdminUser, options?: FocusOptions): void {
  const name = CSS.escape(`Права пользователя ${login}`);
  document.querySelector<HTMLElement>(`[aria-label=${name}]`)?.focus(options);
}

export type UserEditor = ReturnType<typeof useUserPermissionsEditor>;
