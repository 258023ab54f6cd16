/**
 * The not-found page brings its own styles, raw colours included: its static copy is sent for paths where nothing else
 * of the application can be relied on. Every class begins with `qn404`.
 */
export const NOT_FOUND_STYLES = `
.qn404 {
  box-sizing: border-box;
  display: grid;
  grid-template-rows: auto 1fr auto;
  min-height: 100vh;
  min-height: 100dvh;
  padding-inline: 5vw;
  background: #f1f3f8;
  color: #12182d;
  font: 400 1rem/1.45 "Golos Text Variable", "Golos Text", -apple-system, "Segoe UI", Roboto, "Noto Sans", Arial, sans-serif;
  -webkit-font-smoothing: antialiased;
}
.qn404 *, .qn404 *::before, .qn404 *::after { box-sizing: border-box; }
.qn404 :is(h1, p) { margin: 0; }
.qn404 a { color: inherit; text-decoration: none; }
.qn404 a:focus-visible { outline: 2px solid #3655ff; outline-offset: 4px; border-radius: 4px; }
.qn404-head, .qn404-foot { display: flex; align-items: center; justify-content: space-between; gap: 24px; font-size: .875rem; }
.qn404-head { min-height: 80px; border-bottom: 1px solid #cbd1e0; }
.qn404-foot { min-height: 72px; border-top: 1px solid #cbd1e0; color: #4c5572; }
.qn404-logo { display: inline-flex; align-items: center; gap: 8px; font-size: 1.5rem; font-weight: 900; line-height: 1; letter-spacing: -.01em; }
.qn404-logo span { display: grid; place-items: center; width: 24px; height: 24px; border-radius: 6px; background: #3655ff; color: #fff; font-size: .875rem; font-weight: 700; }
.qn404-slogan { color: #4c5572; font-size: .75rem; font-weight: 600; letter-spacing: .08em; }
.qn404-link { padding-block: 10px; border-bottom: 1px solid transparent; font-weight: 600; }
.qn404-link:hover { color: #2f4cf0; }
.qn404-main { display: grid; grid-template-columns: minmax(0, 1fr) minmax(0, 1.1fr); align-items: center; gap: clamp(32px, 5vw, 88px); padding-block: clamp(24px, 4vw, 56px); }
.qn404-code { display: flex; align-items: center; gap: 10px; color: #4c5572; font-size: .75rem; font-weight: 600; letter-spacing: .06em; }
.qn404-code::before { content: ""; width: 8px; height: 8px; border-radius: 50%; background: #3655ff; }
.qn404-text h1 { margin-block: 20px; font-size: clamp(2.25rem, 4.8vw, 4.5rem); font-weight: 700; letter-spacing: -.03em; line-height: 1.02; }
.qn404-text h1 span { display: block; }
.qn404-text h1 em { display: block; font-style: normal; text-decoration: underline dashed #3655ff .06em; text-underline-offset: .16em; }
.qn404-lead { max-width: 30em; color: #4c5572; font-size: 1.125rem; text-wrap: pretty; }
.qn404-actions { display: flex; flex-wrap: wrap; gap: 12px; margin-block: 28px 24px; }
.qn404-actions a { display: inline-flex; align-items: center; justify-content: center; gap: 10px; min-height: 52px; padding-inline: 24px; border: 1px solid #cbd1e0; border-radius: 8px; background: #fff; font-weight: 600; transition: background-color .12s; }
.qn404-actions a:hover { background: #eef1f9; }
.qn404-actions a:first-child { border-color: #3655ff; background: #3655ff; color: #fff; }
.qn404-actions a:first-child:hover { background: #2b45dc; }
.qn404-note { color: #616a87; font-size: .875rem; }
.qn404-map { position: relative; isolation: isolate; width: 100%; aspect-ratio: 6 / 5; max-height: 70vh; border-radius: 16px; background: linear-gradient(#ffffff0d 1px, transparent 1px) 0 0 / 100% 10%, linear-gradient(90deg, #ffffff0d 1px, transparent 1px) 0 0 / 8.3333% 100%, #1a2a80; color: #fff; overflow: hidden; font-size: .6875rem; font-weight: 600; letter-spacing: .06em; }
.qn404-map > * { position: absolute; }
.qn404-caption { top: 5%; left: 5%; }
.qn404-badge { top: 3.8%; right: 5%; padding: 6px 10px; border-radius: 6px; background: #3655ff; }
.qn404-digits { inset: 0; z-index: -1; display: grid; place-content: center; grid-auto-flow: column; color: #ffffff14; font-size: clamp(9rem, 22vw, 22rem); font-weight: 900; letter-spacing: -.04em; line-height: 1; }
.qn404-digits span { color: #ffffff0a; }
.qn404-map svg { inset: 0; width: 100%; height: 100%; }
.qn404-track { stroke: #9dadff; stroke-width: 2; stroke-dasharray: 4 7; }
.qn404-dash { stroke: #fff; stroke-width: 4; stroke-linecap: round; stroke-dasharray: 50 720; animation: qn404-run 9s linear infinite; }
.qn404-from { bottom: 11%; left: 7%; }
.qn404-to { top: 21%; right: 7%; text-align: right; }
.qn404-map small { display: block; margin-top: 2px; color: #c1ccff; font-size: .6875rem; font-weight: 400; letter-spacing: 0; }
.qn404-turn { right: 5%; bottom: 5%; color: #c1ccff; }
.qn404-foot nav { display: flex; gap: clamp(16px, 3vw, 40px); }
.qn404-foot nav a { padding-block: 12px; color: #12182d; font-weight: 600; }
.qn404-foot nav a:hover { color: #2f4cf0; }
@keyframes qn404-run { to { stroke-dashoffset: -770; } }
@media (min-width: 1700px) {
  .qn404 { padding-inline: calc((100% - 1500px) / 2); }
}
@media (max-width: 900px) {
  .qn404-slogan, .qn404-label { display: none; }
  .qn404-to small { max-width: 4.5rem; margin-left: auto; }
}
@media (max-width: 640px) {
  .qn404-head { min-height: 64px; }
  .qn404-main { grid-template-columns: minmax(0, 1fr); }
  .qn404-actions a { width: 100%; }
  .qn404-foot { flex-direction: column; align-items: stretch; gap: 0; padding-block: 16px; }
  .qn404-foot nav { justify-content: space-between; }
}
@media (prefers-reduced-motion: reduce) {
  .qn404-dash { animation: none; stroke-dashoffset: -330; }
}
`;
