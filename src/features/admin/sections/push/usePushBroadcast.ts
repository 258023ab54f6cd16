import { useState } from 'react';
import { useLatest } from '@/lib/async/latest';
import { useAction } from '@/lib/async/useAction';
import { isLostAnswer } from '@/lib/http/lostAnswer';
import type { ReportError } from '../../sectionTypes';
import {
  type AudienceType,
  audienceOf,
  type BroadcastDraft,
  broadcastRequest,
  EMPTY_BROADCAST,
  isMessageReady,
  limitDigits,
  NEW_VERSION_DRAFT,
  recipientLimit,
} from './broadcast';
import { type PushAudiencePreview, type PushSendResult, previewPushAudience, sendPushBroadcast } from './pushAdminApi';

/** No view shows them, so that none can tell whether they went out. */
const SENT_MESSAGES = 'sent push messages';

/** A notification that somebody writes, and what is known of its recipients. */
export function usePushBroadcast(adminToken: string, onError: ReportError) {
  const [draft, setDraft] = useState<BroadcastDraft>(EMPTY_BROADCAST);
  const [preview, setPreview] = useState<PushAudiencePreview | null>(null);
  const [result, setResult] = useState<PushSendResult | null>(null);
  const [confirming, setConfirming] = useState(false);
  const previewAction = useAction(onError);
  const sendAction = useAction(onError);
  const beginPreview = useLatest();
  const beginSend = useLatest();

  const change = (fields: Partial<BroadcastDraft>) => setDraft((old) => ({ ...old, ...fields }));
  /** The text on the screen has gone out. */
  const [isSent, setIsSent] = useState(false);

  /** What was found out about another audience no longer holds, nor does what is still on its way. */
  const changeAudience = (fields: Partial<BroadcastDraft>) => {
    change(fields);
    beginPreview();
    beginSend();
    setPreview(null);
    setResult(null);
  };

  const showPreview = async () => {
    const isCurrent = beginPreview();
    onError(null);
    setResult(null);
    try {
      const answer = await previewPushAudience(adminToken, audienceOf(draft));
      if (!isCurrent()) return;
      setPreview(answer);
      if (!answer.fcmConfigured) onError('FCM не настроен на сервере (FIREBASE_SERVICE_ACCOUNT_JSON)');
    } catch (failure) {
      if (!isCurrent()) return;
      setPreview(null);
      throw failure;
    }
  };

  const send = async (dryRun: boolean) => {
    const isCurrent = beginSend();
    onError(null);
    if (!dryRun) setIsSent(true);
    try {
      const answer = await sendPushBroadcast(adminToken, broadcastRequest(draft, dryRun));
      // What was really sent has to be told, whatever the form holds by now.
      if (!dryRun || isCurrent()) setResult(answer);
      if (!dryRun) setConfirming(false);
    } catch (failure) {
      setResult(null);
      if (!dryRun) setIsSent(isSent);
      // Whoever sends it again has to decide so.
      if (!dryRun && isLostAnswer(failure)) setConfirming(false);
      throw failure;
    }
  };

  return {
    draft,
    change,
    /** The next message is no news of a version, unless somebody says so again. */
    changeText: (fields: Partial<BroadcastDraft>) => {
      change({ ...fields, ...(isSent && { event: 'broadcast' }) });
      setIsSent(false);
    },
    setAudienceType: (audienceType: AudienceType) => {
      changeAudience({ audienceType });
      setConfirming(false);
    },
    setListText: (listText: string) => changeAudience({ listText }),
    setLimitText: (typed: string) => change({ limitText: limitDigits(typed) }),
    /** A second press takes it back. */
    announceNewVersion: () => {
      change(draft.event === 'app_update' ? { event: 'broadcast' } : NEW_VERSION_DRAFT);
      setConfirming(false);
      setIsSent(false);
    },
    ready: isMessageReady(draft),
    /** No more than so many get it. */
    limit: recipientLimit(draft),
    preview,
    previewing: previewAction.busyKey !== null,
    showPreview: () => previewAction.run('preview', showPreview, 'Ошибка предпросмотра'),
    result,
    /** A real send or a dry run is under way. */
    sending: sendAction.busyKey,
    checkSend: () => sendAction.run('check', () => send(true), 'Ошибка отправки'),
    send: () => sendAction.run('send', () => send(false), 'Ошибка отправки', SENT_MESSAGES),
    confirming,
    askToSend: () => setConfirming(true),
    cancelSend: () => setConfirming(false),
  };
}

export type PushBroadcast = ReturnType<typeof usePushBroadcast>;
