import { Clock, Loader, type Sheet } from '../engine';
import { AtlasPart } from '../figures/parts/AtlasPart';

/** Milliseconds after which a sprite sheet that nothing shows is freed. */
const ANIMA_CLEAR_TIEM_GAP = 180_000;

/** Frees the sprite sheets that no figure or effect has shown for a while. Runs from time to time. */
export function releaseAtlases(): void {
  for (const [url, use] of AtlasPart.RES_DIC) {
    // Companions, pets and skill effects don't increase `count` when they show a sheet.
    const isShown = use.count > 0 || Loader.get<Sheet>(url)?.isShown;
    if (isShown) {
      use.idleSince = 0;
    } else if (use.idleSince === 0) {
      use.idleSince = Clock.now;
    } else if (Clock.now - use.idleSince >= ANIMA_CLEAR_TIEM_GAP && !Loader.isLoading(url)) {
      Loader.unload(url);
      AtlasPart.RES_DIC.delete(url);
    }
  }
}
