/*
 * Holds the state behind the form that registers a user, and the actions its buttons call.
 * Everything entered lives in one draft object, changed through one merging function, while the
 * rules that judge it and turn it into a request come from registrationRules. Sending checks the
 * draft first, then runs the request under a busy key; success empties the draft, closes the form
 * and reloads the list, and a failure leaves the draft for another try. That busy key also keeps a
 * reopened form from taking over a new address halfway.
 */
import { type SyntheticEvent, useMemo, useState } from 'react';
import { loginKey } from '@/lib/accounts/loginKey';
import type { PermissionKey } from '@/lib/accounts/types';
import { useAction } from '@/lib/async/useAction';
import { isEmail } from '@/lib/format/email';
import { holdPageDuring, useUnsavedWork } from '@/lib/forms/unsavedWork';
import { type CustomerDirectoryEntry, searchCustomerDirectory } from '../../customerDirectory';
import { isSuperadminPermission, togglePermission } from '../../permissions/permissionModel';
import type { PermissionPreset } from '../../permissions/permissionPresets';
import type { ReportError } from '../../sectionTypes';
import { userMatchesSearch } from '../../users/userSearch';
import { type AdminUser, registerUser } from '../../users/usersApi';
import {
  buildRegistration,
  EMAIL_NEEDED,
  EMPTY_REGISTRATION,
  findEmailFault,
  findRegistrationFault,
  needsCustomerToRegister,
  type RegistrationDraft,
  registrationFromPreset,
} from './registrationRules';

const PICKER_LIMIT = 200;

interface UserRegistrationOptions {
  adminToken: string;
  isSuperAdmin: boolean;
  users: readonly AdminUser[];
  usersSearchQuery: string;
  permissionPresets: readonly PermissionPreset[];
  onError: ReportError;
  fetchUsers: () => Promise<void>;
}

/** A new user on the way. */
export function useUserRegistration(options: UserRegistrationOptions) {
  const { adminToken, isSuperAdmin, users, usersSearchQuery, permissionPresets, onError, fetchUsers } = options;
  const [draft, setDraft] = useState(EMPTY_REGISTRATION);
  const [showAddUserForm, setShowAddUserForm] = useState(false);
  const [customerPickModalOpen, setCustomerPickModalOpen] = useState(false);
  const [formPasswordVisible, setFormPasswordVisible] = useState(false);
  /** The form was sent without an e-mail. */
  const [asksForEmail, setAsksForEmail] = useState(false);
  const [typedPassword, setTypedPassword] = useState<string | null>(null);
  const { busyKey, run } = useAction(onError);
  // Logins are compared in the form loginKey gives them, so the set has to be built with it too.
  const knownLogins = useMemo(() => new Set(users.map(({ login }) => loginKey(login))), [users]);

  // Rights and the e-mail switch do not count as begun work: only a customer, an address or a
  // password makes leaving ask.
  const isBegun = draft.selectedCustomers.length > 0 || draft.formEmail + draft.formPassword !== '';
  // A registration on its way goes on when the tab is left.
  useUnsavedWork(showAddUserForm && isBegun && busyKey === null);

  // Merges into the latest state, so two changes within one event both survive. Any change that
  // carries an address, even an empty one, withdraws the complaint about a missing one.
  const change = (changes: Partial<RegistrationDraft>) => {
    if (changes.formEmail !== undefined) setAsksForEmail(false);
    setDraft((old) => ({ ...old, ...changes }));
  };
  /** The rights are no longer those of the chosen preset. */
  const changeRights = (changes: Partial<RegistrationDraft>) => change({ ...changes, formSelectedPresetId: '' });

  /** Nobody gets the rights that were chosen for somebody else. */
  const forNextUser = { ...EMPTY_REGISTRATION, formSendEmail: draft.formSendEmail };

  const openAddUserForm = () => {
    const searched = loginKey(usersSearchQuery);
    // Whoever was searched for in vain is the one to be registered. While a registration runs the form keeps its own.
    const isUnknown = isEmail(searched) && !users.some((user) => userMatchesSearch(user, searched));
    // With first@ in the draft and second@ searched for, the draft is emptied before second@ goes
    // in. Rights ticked before any address was entered stay, as an empty formEmail spreads
    // nothing. Searching for the address already in the draft changes nothing.
    if (isUnknown && busyKey === null && searched !== loginKey(draft.formEmail)) {
      change({ ...(draft.formEmail && forNextUser), formEmail: searched });
    }
    setShowAddUserForm(true);
  };

  const choosePreset = (id: string) => {
    // An id that no preset has is still stored as the choice, but leaves the rights as they were.
    const preset = permissionPresets.find((known) => known.id === id);
    change({ formSelectedPresetId: id, ...(preset && registrationFromPreset(preset, isSuperAdmin)) });
  };

  const handleAddUser = async (event: SyntheticEvent) => {
    event.preventDefault();
    setTypedPassword(null);
    onError(null);
    const fault = findRegistrationFault(draft, knownLogins, isSuperAdmin);
    // This one fault is shown at the field itself; the others go to the section's error display.
    if (fault === EMAIL_NEEDED) return setAsksForEmail(true);
    if (fault) return onError(fault);
    const register = () => registerUser(adminToken, buildRegistration(draft, isSuperAdmin));
    if (!(await run('register', () => holdPageDuring(register), 'Ошибка регистрации'))) return;
    // The draft is the one captured on sending, so the password shown is the one that was sent,
    // even if the field changed meanwhile.
    if (!draft.formSendEmail) setTypedPassword(draft.formPassword);
    change(forNextUser);
    setCustomerPickModalOpen(false);
    setShowAddUserForm(false);
    void fetchUsers();
  };

  return {
    ...draft,
    showAddUserForm,
    openAddUserForm,
    /** What has been entered stays. */
    closeAddUserForm: () => setShowAddUserForm(false),
    setFormEmail: (formEmail: string) => change({ formEmail }),
    asksForEmail,
    formEmailError: asksForEmail ? EMAIL_NEEDED : findEmailFault(draft.formEmail, knownLogins),
    choosePreset,
    togglePerm: (key: PermissionKey) => {
      if (!isSuperAdmin && isSuperadminPermission(key)) return;
      changeRights({ formPermissions: togglePermission(draft.formPermissions, key) });
    },
    toggleFinancial: () => changeRights({ formFinancial: !draft.formFinancial }),
    // Service mode and access to all customers go on and off together. Switching on drops the
    // chosen customers, and switching off does not bring them back.
    setServiceMode: (on: boolean) =>
      changeRights({
        formPermissions: { ...draft.formPermissions, service_mode: on },
        formAccessAllInns: on,
        ...(on && { selectedCustomers: [] }),
      }),
    // A password typed by hand is dropped as soon as the e-mail is to carry one.
    setFormSendEmail: (on: boolean) => change({ formSendEmail: on, ...(on && { formPassword: '' }) }),
    setFormPassword: (formPassword: string) => change({ formPassword }),
    formPasswordVisible,
    setFormPasswordVisible,
    /** The password that the user registered last was given by hand; nobody else tells it to the user. */
    typedPassword,
    formSubmitting: busyKey !== null,
    handleAddUser,

    needsCustomer: needsCustomerToRegister(draft, isSuperAdmin),
    customerPickModalOpen,
    setCustomerPickModalOpen,
    addSelectedCustomer: (customer: CustomerDirectoryEntry) =>
      setDraft((old) => {
        // Customers are told apart by inn; choosing one again returns the same state object, so
        // the list keeps one entry for it.
        const isChosen = old.selectedCustomers.some(({ inn }) => inn === customer.inn);
        return isChosen ? old : { ...old, selectedCustomers: [...old.selectedCustomers, customer] };
      }),
    removeSelectedCustomer: (inn: string) =>
      change({ selectedCustomers: draft.selectedCustomers.filter((customer) => customer.inn !== inn) }),
    clearCustomerSelection: () => change({ selectedCustomers: [] }),
    fetchCustomersForModal: (text: string) => searchCustomerDirectory(adminToken, { q: text, limit: PICKER_LIMIT }),
  };
}

export type UserRegistration = ReturnType<typeof useUserRegistration>;
