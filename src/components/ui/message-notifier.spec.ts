import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { AppEvent } from '~/models/ui/app-event';
import { NavPages } from '~/models/ui/nav-pages';
import { PushArchiveSvc } from '~/services/analytics/push-archive-svc';
import { EventsMng } from '~/services/ui/events-mng';
import { provideTranslations } from '~/services/ui/translations';
import { MessageNotifierComponent } from './message-notifier';

describe('MessageNotifierComponent', () => {
  it('marks the bell while messages are unread, and leads to them', async () => {
    const notifier = new Subject<{ unread: number }>();
    TestBed.configureTestingModule({
      providers: [provideTranslations(), { provide: PushArchiveSvc, useValue: { notifier } }],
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

    const open = vi.fn();
    TestBed.inject(EventsMng).subscribe(AppEvent.SlideToPage, open);
    button.click();
    expect(open).toHaveBeenCalledWith({
      data: NavPages.PUSH_ARCHIVE,
      params: { navParams: null, cleanHistory: false },
    });
  });
});
