using SkiaSharp;
using Svg.Skia;

// icons --list VARIANT          lists the icons in the package
// icons FOLDER OUT              draws all icons that FOLDER/icons.txt lists, and all FOLDER/*.svg, as OUT/NAME.webp
// icons FOLDER OUT --sheet PNG  also saves a picture that shows all of them

const int Side = 128;

if (args is ["--list", var variant])
{
    using var set = new SvgIconLibrary(variant);
    foreach (var name in set.IconClassesByName.Keys.Order())
        Console.WriteLine(name);
    return 0;
}
if (args is not [var folder, var target, ..])
{
    Console.Error.WriteLine("icons FOLDER OUT [--sheet PNG], or icons --list VARIANT");
    return 1;
}

var sets = new Dictionary<string, SvgIconLibrary>();
var drawn = new SortedDictionary<string, SKBitmap>(StringComparer.Ordinal);
Directory.CreateDirectory(target);
foreach (var file in Directory.EnumerateFiles(folder, "*.svg"))
    Draw(Path.GetFileNameWithoutExtension(file), File.ReadAllText(file));
foreach (var line in File.ReadLines(Path.Combine(folder, "icons.txt")))
{
    if (line.Split(' ', StringSplitOptions.RemoveEmptyEntries) is not [var name, var source, .. var drawingStyle] || name == "#")
        continue;
    var kind = source[..source.IndexOf('/')];
    var place = source[(source.IndexOf('/') + 1)..];
    if (!sets.TryGetValue(kind, out var set))
        sets[kind] = set = new SvgIconLibrary(kind);
    if (!set.IconClassesByName.TryGetValue(place, out var icon))
    {
        Console.Error.WriteLine($"icons.txt: there is no {source} for \"{name}\"");
        return 1;
    }

    var size = place[..place.IndexOf('/')];
    var fill = drawingStyle is [var hex, ..] ? hex : "000000";
    var stroke = drawingStyle is [_, var width] ? $"""stroke="#{fill}" stroke-width="{width}" stroke-linejoin="round" """ : "";
    Draw(name,
        $"""<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 {size} {size}" fill="#{fill}"><g fill="#{fill}" {stroke}>{set.GetSvg(icon)}</g></svg>""");
}
if (args is [_, _, "--sheet", var sheet])
    SaveSheet(sheet);
return 0;

void Draw(string name, string markup)
{
    using var svg = new SKSvg();
    if (svg.FromSvg(markup) is not { } picture)
        throw new InvalidDataException($"the icon \"{name}\" can't be drawn");
    var bitmap = new SKBitmap(Side, Side);
    using var canvas = new SKCanvas(bitmap);
    canvas.Clear();
    canvas.Scale(Side / Math.Max(picture.CullRect.Width, picture.CullRect.Height));
    canvas.DrawPicture(picture);
    drawn[name] = bitmap;
    using var file = File.Create(Path.Combine(target, name + ".webp"));
    bitmap.Encode(file, SKEncodedImageFormat.Webp, 100);
}

void SaveSheet(string path)
{
    const int Columns = 12, Cell = 104;
    using var bitmap = new SKBitmap(Columns * Cell, (drawn.Count + Columns - 1) / Columns * Cell);
    using var canvas = new SKCanvas(bitmap);
    canvas.Clear(new SKColor(0x4F, 0x7F, 0x8F));
    using var font = new SKFont(SKTypeface.Default, 11);
    using var ink = new SKPaint { Color = SKColors.White, IsAntialias = true };
    var index = 0;
    foreach (var (name, icon) in drawn)
    {
        var x = index % Columns * Cell;
        var y = index / Columns * Cell;
        using var image = SKImage.FromBitmap(icon);
        canvas.DrawImage(image, SKRect.Create(x + 18, y + 6, 68, 68), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        canvas.DrawText(name, x + Cell / 2, y + 92, SKTextAlign.Center, font, ink);
        index++;
    }
    using var file = File.Create(path);
    bitmap.Encode(file, SKEncodedImageFormat.Png, 100);
}
