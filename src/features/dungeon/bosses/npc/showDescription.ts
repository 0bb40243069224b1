import type { UI_BossnpcView } from '../../../../gen/Bossnpc';

/** Pixels between two lines. */
const LINE_GAP = 6;

/**
 * Shows the description of a map. Each line of the text is a `<font>` element. The layout has a text field and a mark
 * for each of up to six lines.
 */
export function showDescription(view: UI_BossnpcView, text: string): void {
  const lines = text
    .replace(/<br\/?>/g, '')
    .replaceAll('</font>', '</font>,')
    .split(',')
    .slice(0, -1);
  const fields = [
    [view.m_des1, view.m_destBox1],
    [view.m_des2, view.m_destBox2],
    [view.m_des3, view.m_destBox3],
    [view.m_des4, view.m_destBox4],
    [view.m_des5, view.m_destBox5],
    [view.m_des6, view.m_destBox6],
  ] as const;
  let { y } = view.m_des1;
  for (const [i, [line, mark]] of fields.entries()) {
    const isUsed = i < lines.length;
    line.visible = isUsed;
    mark.visible = isUsed;
    line.text = lines[i] ?? '';
    line.y = y;
    mark.y = y + 2;
    y += line.height + LINE_GAP;
  }
}
