/*
 * A button that copies a text and then shows the result in place of its own words. The result is
 * stored with the text it belongs to, so a new `text` brings the words back with nothing to reset.
 */
import { Button } from '@mantine/core';
import { IconCopy } from '@tabler/icons-react';
import { useState } from 'react';
import { copyTextToClipboard } from '@/lib/browser/shareText';

interface CopyButtonProps {
  text: string;
  variant?: 'filled' | 'default';
  /** What it copies. */
  children: string;
}

/** Says how it went, until there is another text to copy. */
export function CopyButton({ text, variant = 'filled', children }: CopyButtonProps) {
  const [outcome, setOutcome] = useState({ text: '', copied: false });
  // `text` is the one of the render that was pressed. If the prop changes while copying runs, the
  // outcome belongs to the old text and is not shown.
  const copy = async () => setOutcome({ text, copied: await copyTextToClipboard(text) });
  const said = outcome.copied ? 'Скопировано' : 'Не удалось. Выделите текст и скопируйте его сами';
  return (
    <Button variant={variant} leftSection={<IconCopy size={18} />} onClick={() => void copy()}>
      {outcome.text === text ? said : children}
    </Button>
  );
}
