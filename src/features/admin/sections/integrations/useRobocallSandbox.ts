/*
 * Holds the form, the key status and the last answer of the Zvonobot sandbox. The status loads by
 * token on its own, while actions run only when called and share one busy flag and one error. The
 * setters handed out clean what is typed before it is stored, so the state never holds the raw
 * input of the phone, record id and planned time fields.
 */
import { useState } from 'react';
import { useLatestLoad } from '@/lib/async/latest';
import { useAction } from '@/lib/async/useAction';
import type { WireRecord } from '@/lib/wire/record';
import { keepDigits } from '../../users/userSearch';
import { callRobocallSandbox, fetchRobocallSandboxStatus, type RobocallAction } from './robocall';

const PHONE_LENGTH = 11;
/**
 * Cuts after the digits are picked, so signs and spaces do not use up the length; a twelfth digit
 * is dropped.
 */
const phoneDigits = (typed: string) => keepDigits(typed).slice(0, PHONE_LENGTH);

export function useRobocallSandbox(token: string) {
  const status = useLatestLoad(token ? () => fetchRobocallSandboxStatus(token) : null, [token], []);
  // After a failed load the status counts as unknown, even if data is still at hand: configured
  // turns null and the hint empty.
  const known = status.error === null ? status.data : null;
  const [zvonobotResult, setZvonobotResult] = useState('');
  const [zvonobotPhone, setZvonobotPhone] = useState('');
  const [zvonobotOutgoingPhone, setZvonobotOutgoingPhone] = useState('');
  const [zvonobotRecordId, setZvonobotRecordId] = useState('');
  const [zvonobotRecordText, setZvonobotRecordText] = useState('');
  const [zvonobotRecordGender, setZvonobotRecordGender] = useState('0');
  const [zvonobotPlannedAt, setZvonobotPlannedAt] = useState('');
  const [zvonobotApiCallIds, setZvonobotApiCallIds] = useState('');
  const { busyKey, error, run } = useAction();

  // The action's name is also its busy key. The payload comes from the caller; the form fields
  // kept here are not added to it.
  const runZvonobotAction = async (action: RobocallAction, payload?: WireRecord) => {
    if (!token) return;
    const call = async () => {
      // Empties the field before the request, so that a failure does not leave the previous answer
      // looking like the new one.
      setZvonobotResult('');
      setZvonobotResult(JSON.stringify(await callRobocallSandbox(token, action, payload), null, 2));
    };
    await run(action, call, 'Ошибка запроса к Zvonobot');
  };

  return {
    /** null: not known yet. */
    zvonobotConfigured: known?.configured ?? null,
    zvonobotKeyHint: known?.keyHint ?? '',
    zvonobotStatusError: status.error,
    reloadZvonobotStatus: status.reload,
    zvonobotLoading: busyKey !== null,
    zvonobotError: error,
    /** The last answer as text. */
    zvonobotResult,
    zvonobotPhone,
    setZvonobotPhone: (typed: string) => setZvonobotPhone(phoneDigits(typed)),
    zvonobotOutgoingPhone,
    setZvonobotOutgoingPhone: (typed: string) => setZvonobotOutgoingPhone(phoneDigits(typed)),
    zvonobotRecordId,
    // Digits only, as for the phones, but of any length.
    setZvonobotRecordId: (typed: string) => setZvonobotRecordId(keepDigits(typed)),
    zvonobotRecordText,
    setZvonobotRecordText,
    zvonobotRecordGender,
    setZvonobotRecordGender,
    zvonobotPlannedAt,
    setZvonobotPlannedAt: (typed: string) => setZvonobotPlannedAt(keepDigits(typed)),
    zvonobotApiCallIds,
    setZvonobotApiCallIds,
    runZvonobotAction,
  };
}

export type RobocallSandbox = ReturnType<typeof useRobocallSandbox>;
