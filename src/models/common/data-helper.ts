import { md5 } from '@noble/hashes/legacy.js';
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js';
import { readXml } from './xml-reader';
import type { XmlOptions } from './xml-reader';

/** Reads the back end's content records, and makes digests. */
export class DataHelper {
  /** The bytes as UTF-8 text; a text comes back unchanged. */
  static ByteArray2Xml(data: string | ArrayLike<number>): string {
    return typeof data === 'string' ? data : new TextDecoder().decode(Uint8Array.from(data));
  }

  /**
   * An XML document as an object with one member, named after its root element.
   * @throws Error with the reader's message when the document is damaged
   */
  static ByteArray2Json<T = unknown>(data: string | ArrayLike<number>, isText = false, options: XmlOptions = {}): T {
    return readXml(isText ? (data as string) : DataHelper.ByteArray2Xml(data), options) as T;
  }

  /** Replaces entities such as "&#39;" by their character. */
  static DecodeHTMLEntities(text: string): string {
    return text.replace(/&#(\d+);/g, (_, code: string) => String.fromCharCode(Number(code)));
  }

  /** The MD5 digest of the text, as the back end and partners compare it. It protects nothing. */
  static Md5HashStr(text: string | null | undefined): string {
    return bytesToHex(md5(utf8ToBytes(text || '__string_empty__')));
  }
}
