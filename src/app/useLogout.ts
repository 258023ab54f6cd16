import { signOut } from '@/lib/accounts/signOut';
import { useAction } from '@/lib/async/useAction';

const PICKUP_TEXTS = {
  question:
    'На устройстве есть неотправленные отметки или черновики с фото. Нажмите «Отмена», чтобы остаться и отправить их. Продолжить выход и удалить эти данные?',
  failure: 'Не удалось проверить и очистить локальные данные. Выход отменён: повторите после восстановления хранилища.',
};

/** The sign-out of the header. Asking the other windows takes a moment, in which a second press does nothing. */
export function useLogout(): () => void {
  const { run } = useAction();
  return () => void run('signOut', () => signOut(PICKUP_TEXTS));
}
