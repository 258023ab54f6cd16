/** Whose papers a tab shows. */
export interface DocumentsScope {
  inn: string;
  /** The papers of all customers, whichever company is chosen. */
  serviceMode: boolean;
}

/** The tax number of the company on the screen; "" in service mode, where the header hides the one that was chosen before. */
export const companyOnScreen = ({ inn, serviceMode }: DocumentsScope): string => (serviceMode ? '' : inn);
