namespace Vantor.UI.Kit;

/// <summary>Creates the postcards that represent the chapters of missions.</summary>
public static class MissionPostcardFactory
{
    /// <summary>Aspect ratio of the picture on a postcard: its width divided by its height.</summary>
    const float AspectRatio = 19 / 12.6f;

    static readonly BoxStyle cardStyle = new()
    {
        FillColour = Colour.White,
        GradientBottomColour = Colour.FromHex("F7F0E2"),
        CornerRadius = 6,
        ShadowWidth = 12,
        ShadowOffset = 4,
        ShadowColour = new(0.16f, 0.11f, 0.05f, 0.34f),
    };

    /// <summary>Returns the size of a whole postcard with the given width, including the text below the picture.</summary>
    public static Vector2 GetPostcardSize(float width) => new(width, (width - 2 * Theme.SpacingXS) / AspectRatio + 42);

    /// <summary>Adds the postcard of a chapter of missions, with a text below the picture.</summary>
    public static UIMissionChapter AddMissionChapterPostcard(this SceneObject parent, float width, Action<UIMissionChapter>? configure = null)
    {
        var size = GetPostcardSize(width);
        var body = parent.AddChild("postcard").SetSize(size.X, size.Y);
        body.Rect!.SizeDelta = size;
        body.Add<CachedUiLayer>();
        body.AddBackground(cardStyle);
        var picture = body.AddEmptyPicture(new Vector2(width - 2 * Theme.SpacingXS, size.Y - 42));
        picture.PinAt(Anchor.Top, size: new(width - 2 * Theme.SpacingXS, size.Y - 42), offset: new(0, -Theme.SpacingXS));
        var greeting = body.AddEmptyText(Theme.Note with { FontSize = 15, MinFontSize = 9, Align = TextAlign.Centre, Wraps = false });
        greeting.PinAt(Anchor.Bottom, size: new(width - 2 * Theme.SpacingXS, 26), offset: new(0, 4));
        return body.Add<UIMissionChapter>(chapter =>
        {
            chapter.chapterIcon = picture;
            chapter.chapterIconText = greeting;
            configure?.Invoke(chapter);
        });
    }
}
