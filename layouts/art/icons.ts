// Icons that features paint for their windows, by the window's number, a line each.
export { welfareIcons } from './welfare';
