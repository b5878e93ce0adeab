/*
 * Reads one page of editorial content, keeps the part meant for the reader in a signal and, when a
 * link carries a key, opens the matching card. A subclass gives the content name; its parameters
 * become deepLink, which readContent consults on every reading. A card can be opened only after
 * the new content is rendered, so that step waits for the next render.
 */
import { afterNextRender, computed, Directive, inject, Injector, input, signal, viewChildren } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { Observable } from 'rxjs';
import { tap } from 'rxjs';
import { EditorialFold } from '~/components/editorial/sections/editorial-fold';
import { EditorialFrame } from '~/components/editorial/frame/editorial-frame';
import { EditorialPicture } from '~/components/editorial/frame/editorial-picture';
import { EditorialMarkup } from '~/components/editorial/frame/editorial-markup';
import { OfferActions } from '~/components/editorial/sections/offer-actions';
import type { EditorialContent, EditorialPage } from '~/models/api/content-server-messages';
import { UrlHelper } from '~/models/common/url-helper';
import type { EditorialPageName } from '~/models/editorial/editorial-page-name';
import type { DeepLinkPageParams } from '~/models/ui/deep-link';
import { DeepLinkParam } from '~/models/ui/deep-link';
import { SentenceCasePipe } from '~/pipes/ui/sentence-case';
import { EditorialScreen } from '../editorial-screen';

export type OffersParams = Partial<DeepLinkPageParams>;

/** For the component of each page: all have the same template. */
export const OFFERS_PARTS = [
  EditorialFold,
  EditorialFrame,
  EditorialPicture,
  EditorialMarkup,
  OfferActions,
  SentenceCasePipe,
  TranslatePipe,
];

/** The base of the pages that show offers as cards to open. */
@Directive()
export abstract class OffersScreen<Params extends OffersParams = OffersParams> extends EditorialScreen {
  readonly params = input<Params>();
  protected readonly editorialData = signal<EditorialPage | undefined>(undefined);

  private readonly injector = inject(Injector);
  private readonly cards = viewChildren(EditorialFold);

  /**
   * Without parameters this works on an empty list of link values, as applyDeeplinkParams has
   * defaults for both levels.
   */
  protected readonly deepLink = computed(() => this.applyDeeplinkParams(this.params()));

  protected abstract readonly contentName: EditorialPageName;
  /** Whether a link can name the card to open. */
  protected readonly opensByKey: boolean = true;

  protected applyDeeplinkParams({ deeplinkParams = [] }: OffersParams = {}) {
    return {
      viewCtx: UrlHelper.GetValueByType(DeepLinkParam.ViewContext, deeplinkParams),
      contentKeyToShow: UrlHelper.GetValueByType(DeepLinkParam.ContentToShowByKey, deeplinkParams),
    };
  }

  protected override readContent(): Observable<unknown> {
    const { contentKeyToShow } = this.deepLink();
    return this.readPages(this.contentName).pipe(
      tap(([page]) => {
        // Without a page the signal keeps what an earlier reading put there.
        if (!page) return;
        // The search for the key must use this narrowed page, since positions in it have to agree
        // with the cards drawn.
        const shown = this.forReader(page);
        this.editorialData.set(shown);
        if (!this.opensByKey || !contentKeyToShow) return;
        // The folds exist only once the template has drawn the new contents. The injector is
        // passed because this callback runs outside an injection context.
        afterNextRender(() => this.showContentByKey(contentKeyToShow, shown.contents), { injector: this.injector });
      }),
    );
  }

  /** Editors name an item by "key=summer" among the parameters of its action. */
  private showContentByKey(key: string, contents: readonly EditorialContent[]): void {
    // Both sides are lowered, so the key SUMMER gives key=summer and is found in adt=2&key=Summer.
    const mark = `key=${key}`.toLowerCase();
    const index = contents.findIndex(({ deeplink_params: params }) => params?.toLowerCase().includes(mark));
    // With no match the index is -1, the lookup gives undefined and nothing opens.
    this.cards()[index]?.show();
  }
}
