import { Resvg } from '@resvg/resvg-js';

// Visible bounds of an SVG text: x, y, width, height in its own units
export function visibleBounds(text) {
  const [left, top] = text.match(/viewBox="([^"]+)"/)[1].split(' ').map(Number);
  // a small picture reaches a sixteenth less far than its frame
  const framed = text.replace(/<image [^>]*?x="(\S+)" y="(\S+)" width="(\S+)" height="(\S+)"\/>/g, (_, x, y, w, h) => `<rect x="${+x + w / 16}" y="${+y + h / 16}" width="${w * 0.875}" height="${h * 0.875}"/>`);
  const { width, height, pixels } = new Resvg(framed).render();
  let [x0, y0, x1, y1] = [width, height, 0, 0];
  for (let y = 0, i = 3; y < height; y++)
    for (let x = 0; x < width; x++, i += 4)
      if (pixels[i] > 1) [x0, y0, x1, y1] = [Math.min(x0, x), Math.min(y0, y), Math.max(x1, x), Math.max(y1, y)];
  return [left + x0, top + y0, x1 - x0 + 1, y1 - y0 + 1];
}
