import type { UI_BossnpcView } from '../../../../gen/Bossnpc';

const LINE_GAP = 6;

/** Puts each line of a map's description below the one before it. */
export function showDescription(view: UI_BossnpcView, text: string): void {
  const lines = text
    .replace(/<br\/?>/g, '')
    .replaceAll('</font>', '</font>,')
    .split(',')
    .slice(0, -1);
  const boxes = [
    [view.m_des1, view.m_destBox1],
    [view.m_des2, view.m_destBox2],
    [view.m_des3, view.m_destBox3],
    [view.m_des4, view.m_destBox4],
    [view.m_des5, view.m_destBox5],
    [view.m_des6, view.m_destBox6],
  ] as const;
  let { y } = view.m_des1;
  for (const [i, [line, mark]] of boxes.entries()) {
    line.visible = mark.visible = i < lines.length;
    line.text = lines[i] ?? '';
    line.y = y;
    mark.y = y + 2;
    y += line.height + LINE_GAP;
  }
}
