/*
 * Shows the 404 page in two layers. NotFoundPage changes the document's title and robots tag in an
 * effect, then passes its props on to NotFoundView, which only returns markup. Because the view
 * touches no document, it can be rendered to a string by itself. The route drawing beside the text
 * is decoration and comes from constants alone.
 */
import { useEffect } from 'react';
import { NOT_FOUND_STYLES } from './notFoundStyles';

interface NotFoundProps {
  /** Takes the place of the link to the start page. */
  onGoHome?: () => void;
}

/**
 * Drawn twice in the map, as a track and as a dashed line over it, so the two cannot drift apart.
 * It runs from (75, 380) to (525, 90), the points where the circles sit; moving an end means
 * moving its circle too.
 */
const ROUTE = 'M75 380 H160 Q200 380 200 340 V270 Q200 230 240 230 H380 Q420 230 420 190 V130 Q420 90 460 90 H525';

/** Marks the document as not found while it is shown, for search engines that run scripts. */
export function NotFoundPage(props: NotFoundProps) {
  // The empty dependency list ties the change to mounting and the cleanup to unmounting, so the
  // saved title is the one from before this page.
  useEffect(() => {
    const title = document.title;
    document.title = 'Страница не найдена — QUARN';
    // An existing robots tag is reused, so the head does not end up with two that disagree.
    const found = document.head.querySelector('meta[name="robots"]');
    const robots = found ?? document.createElement('meta');
    // Has to be read before the tag is overwritten below, or the cleanup would restore "noindex,
    // follow".
    const content = robots.getAttribute('content') ?? '';
    robots.setAttribute('name', 'robots');
    robots.setAttribute('content', 'noindex, follow');
    if (!found) document.head.append(robots);
    // Undoes just what was done: a tag that was there gets its old content back, and one added
    // here is removed. Otherwise the next screen of the app would still carry noindex.
    return () => {
      document.title = title;
      if (found) found.setAttribute('content', content);
      else robots.remove();
    };
  }, []);
  return <NotFoundView {...props} />;
}

const up = <span aria-hidden="true">↗</span>;

export function NotFoundView({ onGoHome }: NotFoundProps) {
  return (
    <div className="qn404">
      <style>{NOT_FOUND_STYLES}</style>
      <header className="qn404-head">
        <a className="qn404-logo" href="/" aria-label="QUARN — главная">
          QUARN<span>↗</span>
        </a>
        <span className="qn404-slogan">ЛОГИСТИКА. В НУЖНОМ НАПРАВЛЕНИИ.</span>
        <a className="qn404-link" href="/faq">
          Нужна помощь? {up}
        </a>
      </header>
      <main className="qn404-main">
        <section className="qn404-text" aria-labelledby="qn404-title">
          <p className="qn404-code"> ОШИБКА 404 · СТРАНИЦА НЕ НАЙДЕНА</p>
          <h1 id="qn404-title">
            <span>Кажется, этот </span>
            <span>маршрут ещё </span>
            <em>не проложен.</em>
          </h1>
          <p className="qn404-lead">
            Страница переехала или адрес оказался неточным. Вернёмся туда, где всё на своём месте.
          </p>
          <div className="qn404-actions">
            <a
              href="/"
              onClick={(event) => {
                // Without a handler the browser follows href="/" as usual. With one, the page load
                // is cancelled and the callback does the navigation.
                if (!onGoHome) return;
                event.preventDefault();
                onGoHome();
              }}
            >
              На главную {up}
            </a>
            <a href="/kalkulyator">
              Рассчитать перевозку <span aria-hidden="true">→</span>
            </a>
          </div>
          <p className="qn404-note">Адрес потерялся. Ваш груз — нет.</p>
        </section>
        <RouteMap />
      </main>
      <footer className="qn404-foot">
        <span>Продолжим по знакомому маршруту</span>
        <nav aria-label="Полезные страницы">
          <a href="/sklady">Склады {up}</a>
          <a href="/faq">Вопросы и ответы {up}</a>
          <a href="/blog">Блог {up}</a>
        </nav>
        <span className="qn404-label">QUARN / 404</span>
      </footer>
    </div>
  );
}

/**
 * The whole block is hidden from screen readers, so nothing a reader needs may be placed only
 * here.
 */
function RouteMap() {
  return (
    <div className="qn404-map" aria-hidden="true">
      <div className="qn404-digits">
        4<span>0</span>4
      </div>
      <svg viewBox="0 0 600 500" fill="none" aria-hidden="true">
        <path className="qn404-track" d={ROUTE} />
        <path className="qn404-dash" d={ROUTE} />
        {[
          [75, 380],
          [525, 90],
        ].map(([x, y]) => (
          <g key={x} stroke="#fff">
            <circle cx={x} cy={y} r="14" strokeOpacity=".4" />
            <circle cx={x} cy={y} r="6" fill="#fff" />
          </g>
        ))}
        <g transform="translate(278 198)">
          <rect width="64" height="64" rx="14" fill="#fff" />
          <path
            d="M32 14 48 23v18L32 50 16 41V23ZM32 32l16-9M32 32v18M32 32 16 23M40 18.500 24 27.500"
            stroke="#3655ff"
            strokeWidth="3"
            strokeLinejoin="round"
            strokeLinecap="round"
          />
        </g>
      </svg>
      <span className="qn404-caption">QUARN / ROUTE MAP</span>
      <span className="qn404-badge">В ПОИСКЕ ПУТИ</span>
      <span className="qn404-from">
        КАЛИНИНГРАД<small>54.71° N / 20.51° E</small>
      </span>
      <span className="qn404-to">
        МОСКВА<small>55.75° N / 37.62° E</small>
      </span>
      <span className="qn404-turn">НЕ КАЖДЫЙ ПОВОРОТ — ТУПИК ↗</span>
    </div>
  );
}
