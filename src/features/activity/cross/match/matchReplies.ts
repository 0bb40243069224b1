/*
 * Connects the replies to the guild match command with the model that keeps their data. Most
 * replies arrive as an object and pass through one shared filter, while the champions are read
 * from the text as a list.
 */
import { type JsonObject, parseList } from '../../../../core/parseJson';
import { M2666Server } from '../../../../net/M2666Server';
import { KuaFuMatchModel, MATCH } from './KuaFuMatchModel';

/** Registers the handlers for the server's sub-commands about the guild match. */
export function handleMatchReplies(): void {
  // The model is looked up when a reply arrives, not at registration. Sub-command 10 feeds the
  // same setter.
  onObject(2, (record) => KuaFuMatchModel.ins().setMatchTime(record));
  onObject(3, (record) => KuaFuMatchModel.ins().setPreparation(record));
  onObject(5, (record) => KuaFuMatchModel.ins().setMatchDes(record));
  onObject(6, (record) => KuaFuMatchModel.ins().setMatchSeaResult(record));
  onObject(8, (record) => KuaFuMatchModel.ins().setReportState(record));
  onObject(9, (record) => KuaFuMatchModel.ins().setReport(record));
  onObject(10, (record) => KuaFuMatchModel.ins().setMatchTime(record));
  onObject(15, (record) => KuaFuMatchModel.ins().setMatchGuess(record));
  M2666Server.ins().onReply(MATCH, 12, setChampions);
}

/** Sets the handler of a sub-command whose text is a JSON object. */
function onObject(sub: number, handler: (record: JsonObject) => void): void {
  M2666Server.ins().onReply(MATCH, sub, (_text, record) => {
    // A reply without an object is dropped, so the model keeps its earlier data.
    if (record) handler(record);
  });
}

function setChampions(text: string): void {
  // Empty text is never parsed and leaves the champions unchanged.
  const champions = text ? parseList(text) : null;
  if (champions) KuaFuMatchModel.ins().setChampions(champions);
}
