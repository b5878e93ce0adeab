/*
 * Shows a single item from the parameters it was opened with and requests nothing itself. The
 * signals below unpack `params` and put a default in place of each flag left out, and the template
 * reads only these signals. `ruleCTAVisibility` decides whether the item's button is there, and a
 * tap on it goes through `onContentClick` to the shared rule for actions.
 */
import { Component, computed, inject, input } from '@angular/core';
import { EditorialFrame } from '~/components/editorial/frame/editorial-frame';
import { EditorialMarkup } from '~/components/editorial/frame/editorial-markup';
import { EditorialPicture } from '~/components/editorial/frame/editorial-picture';
import { EditorialText } from '~/components/editorial/sections/editorial-text';
import type { CallToAction } from '~/models/api/content-server-messages';
import type { ContentDetailParams } from '~/models/editorial/content-detail';
import { EditorialCtaRule } from '~/services/editorial/editorial-cta-rule';
import { isForGuestsOnly } from '../editorial-screen';

declare module '~/services/ui/navigation/page-table' {
  interface PageParams {
    EditorialContentDetailPage: ContentDetailParams;
  }
}

/** One item of the operator's content in full. Whoever opens it hands the item over, and reports the screen. */
@Component({
  selector: 'page-editorial-content-detail',
  imports: [EditorialFrame, EditorialMarkup, EditorialPicture, EditorialText],
  template: `
    <editorial-frame [heading]="content()?.title ?? ''" [hasBell]="false">
      @if (content(); as item) {
        <editorial-picture class="tv-top-picture" [of]="item" [isTablet]="isTablet()" />
        <article>
          <h2 class="tv-title">{{ item.title }}</h2>
          @if (item.note) {
            <editorial-markup [html]="item.note" />
          }
          <editorial-text [of]="item" [actionHidden]="!ruleCTAVisibility(item)" (follow)="onContentClick(item)" />
        </article>
      }
    </editorial-frame>
  `,
  styles: `
    article {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      gap: var(--tv-2);
      padding: var(--tv-4);
    }
    article > editorial-markup {
      color: var(--tv-muted);
      font-weight: 600;
    }
  `,
})
export class EditorialContentDetailPage {
  /**
   * Empty by default, so the page also opens without parameters: it then has a frame with an empty
   * heading and no article.
   */
  readonly params = input<ContentDetailParams>({});

  private readonly ctaRule = inject(EditorialCtaRule);

  readonly content = computed(() => this.params().content);
  readonly isTablet = computed(() => this.params().isTablet ?? false);
  /**
   * Off unless the opener asks for it, and then even an action for guests only is shown to
   * everybody.
   */
  readonly applyCTARule = computed(() => this.params().applyCTAVisibilityRule ?? false);
  readonly isAnonymous = computed(() => this.params().isAnonymous ?? false);

  /**
   * With the rule on, a customer who is no guest and `anonymous_only` among the action's
   * parameters, all three terms are false and the button is hidden. A single true term is enough
   * to show it.
   */
  ruleCTAVisibility(item: CallToAction): boolean {
    return !this.applyCTARule() || this.isAnonymous() || !isForGuestsOnly(item);
  }

  /**
   * An item without a type has nowhere to lead, so a tap on it does nothing.
   */
  onContentClick(item: CallToAction): void {
    if (item.deeplink_type) this.ctaRule.follow(item);
  }
}
