namespace Vantor.UI;

/// <summary>Styles and interface parts that all pages of the newspaper "The Hammer" share.</summary>
static class NewspaperStyle
{
    public const float Margin = 30;

    public static readonly Colour Line = Colour.FromHex("3A2E22");
    public static readonly BoxStyle Paper =
        new() { Fill = Colour.FromHex("F6F0DF"), FillBelow = Colour.FromHex("EADFC4"), Radius = 3, Shadow = 26, ShadowDrop = 10 };

    /// <summary>Background that is visible around the subject of each picture.</summary>
    public static readonly BoxStyle PictureBackground = new() { Fill = Colour.FromHex("5B6FA6"), FillBelow = Colour.FromHex("F2B98A") };

    public static readonly TextStyle Headline = Theme.Heading with { Size = 34, MinSize = 20, Align = TextAlign.Centre };

    public static SceneObject BuildSheet(SceneObject parent, Vector2 size, Vector2 offset)
    {
        var sheet = parent.Child("sheet").PinAt(new(0.5f), size, offset);
        sheet.Add<TextureLayer>();
        sheet.AddBackground(Paper);
        return sheet;
    }

    /// <summary>Adds a horizontal line across the whole width of the sheet.</summary>
    public static void AddLine(this SceneObject sheet, float distanceFromTop, float height) => sheet.Child("rule")
        .PinAt(new(0.5f, 1), new(sheet.Rect!.SizeDelta.X - 2 * Margin, height), new(0, -distanceFromTop)).AddBackground(new BoxStyle { Fill = Line });

    /// <summary>Places a text across the whole width of the sheet, at a distance from its upper edge. Returns the same text.</summary>
    public static Text FullWidth(this SceneObject sheet, Text text, float distanceFromTop, float height)
    {
        text.Object.PinAt(new(0.5f, 1), new(sheet.Rect!.SizeDelta.X - 2 * Margin, height), new(0, -distanceFromTop));
        return text;
    }
}
