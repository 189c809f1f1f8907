namespace Vantor.UI;

/// <summary>Styles and interface parts that all pages of the newspaper "The Hammer" share.</summary>
static class NewspaperStyle
{
    public const float SheetMargin = 30;

    public static readonly Colour LineColour = Colour.FromHex("3A2E22");
    public static readonly BoxStyle SheetBackgroundStyle =
        new() { FillColour = Colour.FromHex("F6F0DF"), GradientBottomColour = Colour.FromHex("EADFC4"), CornerRadius = 3, ShadowWidth = 26, ShadowOffset = 10 };

    /// <summary>Background that is visible around the subject of each picture.</summary>
    public static readonly BoxStyle PictureBackgroundStyle = new() { FillColour = Colour.FromHex("5B6FA6"), GradientBottomColour = Colour.FromHex("F2B98A") };

    public static readonly TextStyle HeadlineTextStyle = Theme.Heading with { FontSize = 34, MinFontSize = 20, Align = TextAlign.Centre };

    public static SceneObject AddNewspaperSheet(SceneObject parent, Vector2 size, Vector2 offset)
    {
        var sheet = parent.AddChild("sheet").PinAt(Anchor.Centre, size: size, offset: offset);
        sheet.Add<CachedUiLayer>();
        sheet.AddBackground(SheetBackgroundStyle);
        return sheet;
    }

    /// <summary>Adds a horizontal line between the margins of the sheet.</summary>
    public static void AddHorizontalLine(this SceneObject sheet, float distanceFromTop, float height)
    {
        var line = sheet.AddChild("rule");
        PlaceBetweenMargins(line, sheet, distanceFromTop, height);
        line.AddBackground(new BoxStyle { FillColour = LineColour });
    }

    /// <summary>Adds a text between the margins of the sheet.</summary>
    public static Text AddTextLine(this SceneObject sheet, LocalizedText content, TextStyle style, float distanceFromTop, float height)
    {
        var text = sheet.AddText(content, style);
        PlaceBetweenMargins(text.Object, sheet, distanceFromTop, height);
        return text;
    }

    /// <summary>Adds an empty text between the margins of the sheet.</summary>
    public static Text AddEmptyTextLine(this SceneObject sheet, TextStyle style, float distanceFromTop, float height)
    {
        var text = sheet.AddEmptyText(style);
        PlaceBetweenMargins(text.Object, sheet, distanceFromTop, height);
        return text;
    }

    static void PlaceBetweenMargins(SceneObject part, SceneObject sheet, float distanceFromTop, float height)
    {
        var width = sheet.Rect!.SizeDelta.X - 2 * SheetMargin;
        part.PinAt(Anchor.Top, size: new(width, height), offset: new(0, -distanceFromTop));
    }
}
