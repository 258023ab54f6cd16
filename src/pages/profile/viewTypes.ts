import type { Icon } from '@tabler/icons-react';
import type { ComponentType } from 'react';
import type { Account } from '@/lib/accounts/types';
import type { useAccountActions } from '@/lib/accounts/useAccountActions';

type AccountActions = ReturnType<typeof useAccountActions>;

export interface ProfilePageProps {
  accounts: Account[];
  activeAccountId: string | null;
  onSwitchAccount: AccountActions['handleSwitchAccount'];
  onAddAccount: AccountActions['handleAddAccount'];
  onRemoveAccount: AccountActions['handleRemoveAccount'];
  onUpdateAccount: AccountActions['handleUpdateAccount'];
  onOpenOffer: () => void;
  onOpenPersonalConsent: () => void;
  /** Opens the frame's hidden access dialog. Nothing in the profile leads there. */
  onOpenNotifications: () => void;
  /** Absent where the user may see no shipments. */
  onOpenCargo?: (number: string) => void;
  onOpenDocumentsWithSection: (section: string) => void;
  /** Vessel to look up; cleared once the profile has taken it over. */
  aisOpenWithMmsi: string | null;
  setAisOpenWithMmsi: (mmsi: string | null) => void;
  onOpenTelegramBot: () => void;
  onOpenWildberries: () => void;
  profileSaasShellActive?: boolean;
}

/** The views behind the main one, in the order of their rows, as the address and the storage name them. */
export const PROFILE_VIEW_KEYS = [
  'companies',
  'addAccount',
  'twoFactor',
  'notifications',
  'push',
  'calculator',
  'calcRequests',
  'api',
  'quarn',
  'pickupDispatch',
  'pickupDriver',
  'quarnReturns',
  'quarnSendingsAnalysis',
  'quarnCargoTimeline',
  'quarnDeliveredWithoutApp',
  'version',
  'about',
  'ais',
] as const;

export type ProfileViewKey = (typeof PROFILE_VIEW_KEYS)[number];

/** What a view opens with. */
export interface ViewSubject {
  /** Saved calculation that the calculator is to put into its form. */
  draftId?: string;
  mmsi?: string;
}

/** Handed to every view; each names the few that it needs. */
export interface ProfileViewProps extends ProfilePageProps, ViewSubject {
  title: string;
  account: Account;
  onBack: () => void;
  onOpenView: (view: ProfileViewKey, subject?: ViewSubject) => void;
  /** The subject has done its work: a reload must not bring it again. */
  onSubjectTaken: () => void;
}

export interface ProfileView {
  title: string;
  /** Small views come with the profile; another section's page is a bundle of its own. */
  Screen: ComponentType<ProfileViewProps>;
  /** Who sees it; everybody when left out. */
  isOpenTo?: (account: Account) => boolean;
  /** Where its back button leads, and where those go who may not see it; the main view when left out. */
  parent?: ProfileViewKey;
  /** Its row in the main view or in the staff hub; without one it is opened from elsewhere. */
  row?: { group: RowGroupName; icon: Icon; state: string | ((account: Account) => string) };
}

/** The main view draws the first three, the staff hub the last one. */
export type RowGroupName = 'Аккаунт' | 'Перевозки' | 'Приложение' | 'Для сотрудников';
