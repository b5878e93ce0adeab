interface ParamItem {
  readonly type: string;
  readonly value?: unknown;
}

/** Checks links that lead out of the app, and reads lists of typed parameters. */
export class UrlHelper {
  /** Whether the text looks like the address of a web site: a host name in lower case, then only usual characters. */
  static IsValidExternalUrl(url: string | null | undefined, requireScheme = true): boolean {
    if (!url || (requireScheme && !/^https?:\/\//i.test(url))) return false;
    // Two simple steps instead of one pattern, which would take very long to refuse some long texts.
    const afterLastUnusual = url.split(/[^\w &%?=/:.#-]/).at(-1) ?? '';
    return /[\da-z.-]\.[a-z.]{2}/.test(afterLastUnusual);
  }

  /** The params of the given types, in their order. */
  static GetParamByTypes<P extends ParamItem>(types: readonly string[], params: readonly P[]): P[] {
    return params.filter((param) => types.includes(param.type));
  }

  /** The value of the first param of the type, else the fallback. */
  static GetValueByType<P extends ParamItem, T extends P['type'], F = null>(
    type: T,
    params: readonly P[],
    fallback: F = null as F,
  ): (P & { type: T })['value'] | F {
    const found = params.find((param): param is P & { type: T } => param.type === type);
    return found ? found.value : fallback;
  }

  /** Splits at every occurrence of the separator, in any letter case. */
  static SplitInsensitive(text: string, separator: string): string[] {
    const literal = separator.replace(/[.*+?^${}()|[\]\\]/g, '\\$&');
    return text.split(new RegExp(literal, 'i'));
  }
}
