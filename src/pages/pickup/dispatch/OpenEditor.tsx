import { useCallback, useRef, useState } from 'react';
import { getDateInfo } from '@/lib/dates/format';
import type { PickupSnapshot } from '@/lib/pickup/records';
import { ModalDialog } from '@/ui/layers/ModalDialog';
import { Spinner } from '@/ui/Spinner';
import { PickupJobEditor } from '../job/PickupJobEditor';
import type { PickupCall } from '../pickupClient';
import { type PickupEditor, type PickupPageState, usePickupPage } from '../pickupContext';
import { RouteEditor } from '../route/RouteEditor';
import { ResourceEditor } from './ResourceEditor';

/**
 * The form over the page. It begins with its record as one's own last change has left it: with the one before, everything
 * would be typed in vain. What others change from then on shows only when it is saved.
 */
export function OpenEditor() {
  const page = usePickupPage();
  const { editor, settling, openEditor, snapshot } = page;
  const [begun, setBegun] = useState<{ asked: PickupEditor; form: PickupEditor } | null>(null);
  if (editor && editor !== begun?.asked && !(settling && recordOf(editor))) {
    setBegun({ asked: editor, form: asItIsNow(editor, snapshot) });
  }
  if (!editor) return null;
  if (editor === begun?.asked) return <EditorForm page={page} editor={begun.form} />;
  return (
    <ModalDialog title="Загрузка…" onClose={() => openEditor(null)}>
      <Spinner height="small" label="Загрузка…" />
    </ModalDialog>
  );
}

/** None for a blank form, which has nothing to wait for. */
function recordOf(editor: PickupEditor) {
  if (editor.kind === 'job') return editor.job ?? editor.copyFrom;
  return editor.kind === 'route' ? editor.route : editor.resource;
}

/** A record that is gone by now stays as it was: the refusal of its save says more than a form that never opens. */
function asItIsNow(editor: PickupEditor, { jobs, routes, resources }: PickupSnapshot): PickupEditor {
  const latest = <Entry extends { id: string }>(entries: readonly Entry[], seen: Entry | undefined) =>
    entries.find(({ id }) => id === seen?.id) ?? seen;
  switch (editor.kind) {
    case 'job':
      return { ...editor, job: latest(jobs, editor.job), copyFrom: latest(jobs, editor.copyFrom) };
    case 'route':
      return { ...editor, route: latest(routes, editor.route) };
    default:
      return { ...editor, resource: latest(resources, editor.resource) };
  }
}

/** Whether it was saved or given up, the day is asked for anew. */
function EditorForm({ page, editor }: { page: PickupPageState; editor: PickupEditor }) {
  const { openEditor, refresh, showOwnChange, snapshot, account, city, date, showNotice } = page;
  const hasSent = useRef(false);
  const call: PickupCall = useCallback(
    (command) => {
      // Also a save that was refused, or whose answer got lost, may have changed the record.
      if (command.requestId) hasSent.current = true;
      return page.call(command);
    },
    [page.call],
  );
  const done = () => {
    openEditor(null);
    void (hasSent.current ? showOwnChange() : refresh());
  };
  if (editor.kind === 'job') {
    return (
      <PickupJobEditor
        {...editor}
        account={account}
        call={call}
        city={city}
        date={date}
        done={done}
        onCreatedMany={(count) => showNotice(`Создано заборов по графику: ${count}`)}
        onSavedElsewhere={(sender, day) =>
          showNotice(`Забор сохранён на ${getDateInfo(day).text}: ${sender || 'без отправителя'}`)
        }
      />
    );
  }
  if (editor.kind === 'route') {
    return (
      <RouteEditor
        route={editor.route}
        city={city}
        date={date}
        resources={snapshot.resources}
        call={call}
        done={done}
      />
    );
  }
  return <ResourceEditor kind={editor.kind} resource={editor.resource} city={city} call={call} done={done} />;
}
