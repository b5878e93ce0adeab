import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { NavPages } from '~/models/ui/nav-pages';
import { PushArchiveSvc } from '~/services/analytics/push/push-archive-svc';
import { RootNavigation } from '~/services/ui/navigation/root-navigation';
import { provideTranslations } from '~/services/ui/translations';
import { MessageNotifierComponent } from './message-notifier';

describe('MessageNotifierComponent', () => {
  it('marks the bell while messages are unread, and leads to them', async () => {
    const notifier = new Subject<{ unread: number }>();
    const openPage = vi.fn();
    TestBed.configureTestingModule({
      providers: [
        provideTranslations(),
        { provide: PushArchiveSvc, useValue: { notifier } },
        { provide: RootNavigation, useValue: { openPage } },
      ],
    });
    const bell = TestBed.createComponent(MessageNotifierComponent);
    const button = (bell.nativeElement as HTMLElement).querySelector('button')!;
    const marks: boolean[] = [];
    for (const unread of [1, 0]) {
      notifier.next({ unread });
      await bell.whenStable();
      marks.push(button.classList.contains('dot-notify'));
    }
    expect(marks).toEqual([true, false]);

    button.click();
    expect(openPage).toHaveBeenCalledWith(NavPages.PUSH_ARCHIVE, undefined, { cleanHistory: false });
  });
});
