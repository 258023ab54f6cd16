import { expect, it } from 'vitest';
import { safeExternalUrl, shownType } from './storedFile';

it.each([
  [' https://video.example/1?a=b ', 'https://video.example/1?a=b'],
  ['http://video.example', 'http://video.example/'],
  ['javascript:alert(1)', null],
  ['JaVaScRiPt://video.example/%0aalert(1)', null],
  ['data:text/html,<script>', null],
  ['https://bank.example@evil.example/', null],
  ['video.example/1', null],
  ['', null],
])('the link "%s" leads to %s', (typed, address) => {
  expect(safeExternalUrl(typed)).toBe(address);
});

it.each([
  ['image/JPG', 'image/jpeg'],
  ['text/plain; charset=windows-1251', 'text/plain;charset=utf-8'],
  ['image/svg+xml', null],
  ['text/html', null],
  ['', null],
])('a file of type "%s" opens as %s', (mimeType, type) => {
  expect(shownType(mimeType)).toBe(type);
});
