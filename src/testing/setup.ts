import '@/ui/look/global.css';
import { beforeEach } from 'vitest';
import { fetchFromBackend, useBackend } from './backend';

const platformFetch = window.fetch.bind(window);
const startAddress = window.location.href;

window.fetch = (input, init) => fetchFromBackend(input, init) ?? platformFetch(input, init);

beforeEach(() => {
  useBackend({});
  localStorage.clear();
  sessionStorage.clear();
  history.replaceState(null, '', startAddress);
  document.documentElement.className = '';
  document.body.className = '';
});
