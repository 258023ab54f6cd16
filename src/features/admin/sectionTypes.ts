// What the console's shell and its sections tell each other. Sections import it from here: the shell loads them, so an
// import of the shell would close a circle.

/** Shows a text in the line under the tabs; null clears the line. */
export type ReportError = (text: string | null) => void;

/** Ends the administrator's session. "expired" when the back end no longer accepts it: the sign-in form then says so. */
export type EndSession = (reason?: 'expired') => void;

/**
 * Has the console take this step of a long work every 20 seconds, whichever tab is open, until the step gives false. Null when
 * there is nothing more to do.
 */
export type CarryOn = (step: (() => Promise<boolean>) | null) => void;

export type AccountingSubsection = 'expense_requests' | 'sverki' | 'claims';

/** A request for expenses from which the profit-and-loss workspace is to make a category. */
export interface PnlExpensePrefill {
  requestId: string;
  expenseCategoryId?: string;
  categoryName?: string;
  /** The id of a subdivision. */
  subdivision: string;
  type: 'OPEX';
}
