import { Component, type ErrorInfo, type ReactElement, type ReactNode } from 'react';
import { forgetStoredAccounts } from '@/lib/accounts/accountsStorage';
import { askUser } from '@/lib/browser/ask';
import { randomId } from '@/lib/browser/randomId';
import { reloadPage } from '@/lib/browser/reload';
import { writeStored } from '@/lib/browser/storage';
import { forgetFailedBundles, isStaleChunkError } from '@/lib/bundles/staleChunks';
import { isPageInReach } from '@/lib/http/pageInReach';
import styles from './ErrorBoundary.module.css';

const RESET_QUESTION =
  'Будут удалены сохранённые аккаунты и фильтры. Потребуется войти заново. Неотправленные отметки и фото не отправятся автоматически. Продолжить?';

interface ErrorBoundaryProps {
  children: ReactNode;
  /** Shown in place of the default screen. `retry` draws the content again, and fetches its bundle where that had failed. */
  fallback?: ReactElement | ((error: Error, retry: () => void) => ReactNode);
  /** How its line in the browser's log begins. */
  logLabel?: string;
}

interface ErrorBoundaryState {
  hasError: boolean;
  /** Null when something other than an error was thrown. */
  error: Error | null;
  componentStack: string | null;
}

const NO_ERROR: ErrorBoundaryState = { hasError: false, error: null, componentStack: null };

/** Catches what fails while the screen below it is drawn, and offers a way on. */
export class ErrorBoundary extends Component<ErrorBoundaryProps, ErrorBoundaryState> {
  override state = NO_ERROR;

  /** Stays the same for the boundary's life, so that the user may read it out from any of its screens. */
  private readonly supportCode = `ui-${Date.now().toString(36)}-${randomId(6)}`;

  static getDerivedStateFromError(thrown: unknown): Partial<ErrorBoundaryState> {
    return { hasError: true, error: toError(thrown) };
  }

  override componentDidCatch(thrown: unknown, { componentStack = null }: ErrorInfo): void {
    const error = toError(thrown);
    this.setState({ componentStack });
    forgetFailedBundles();
    console.error(
      this.props.logLabel ?? '[ErrorBoundary]',
      this.supportCode,
      error?.message,
      error?.stack,
      componentStack,
    );
    window.__debugLog?.('ErrorBoundary', { error: error?.message, stack: error?.stack, componentStack });
  }

  private readonly retry = () => this.setState(NO_ERROR);

  private readonly retryScreen = async () => {
    // Out of reach, a reload would cost the page as well; else the bundle is gone, and only a new page helps.
    if (isStaleChunkError(this.state.error) && (await isPageInReach())) reloadPage();
    else this.retry();
  };

  override render(): ReactNode {
    const { hasError, error, componentStack } = this.state;
    const { children, fallback } = this.props;
    if (!hasError) return children;
    if (typeof fallback === 'function') {
      if (error) return fallback(error, this.retry);
    } else if (fallback) {
      return fallback;
    }
    return (
      <div className={styles.screen} role="alert">
        <h1>Что-то пошло не так</h1>
        <p className={styles.text}>
          Не удалось показать экран. Попробуйте открыть его ещё раз. Если ошибка повторяется, передайте поддержке код:{' '}
          <span className={styles.code}>{this.supportCode}.</span>
        </p>
        {(error?.stack || componentStack) && (
          <details className={styles.details}>
            <summary>Технические сведения для поддержки</summary>
            {error?.stack && <pre className={`${styles.stack} allow-text-select`}>{error.stack}</pre>}
            {componentStack && (
              <pre className={`${styles.stack} allow-text-select`} data-kind="components">
                {componentStack.trim()}
              </pre>
            )}
          </details>
        )}
        <div className={styles.buttons}>
          <button type="button" className={styles.button} data-primary onClick={this.retryScreen}>
            Попробовать снова
          </button>
          <button type="button" className={styles.button} data-one-press onClick={resetSignIn}>
            Сбросить вход и обновить
          </button>
        </div>
      </div>
    );
  }
}

function toError(thrown: unknown): Error | null {
  if (thrown instanceof Error) return thrown;
  return thrown === null || thrown === undefined ? null : new Error(String(thrown));
}

function resetSignIn(): void {
  if (!askUser(RESET_QUESTION)) return;
  writeStored('quarn.dateFilterState', null);
  forgetStoredAccounts();
  reloadPage();
}
