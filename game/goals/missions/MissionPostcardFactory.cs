namespace Vantor.UI.Kit;

/// <summary>Creates the postcards that represent the chapters of missions.</summary>
public static class MissionPostcardFactory
{
    /// <summary>Aspect ratio of the picture on a postcard: its width divided by its height.</summary>
    const float AspectRatio = 19 / 12.6f;

    /// <summary>Height of the area below the picture, which contains the text.</summary>
    const float TextAreaHeight = 42;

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
    public static Vector2 GetPostcardSize(float width) => new(width, GetPictureWidth(width) / AspectRatio + TextAreaHeight);

    /// <summary>Returns the width of the picture on a postcard, which has a white margin on both sides.</summary>
    static float GetPictureWidth(float postcardWidth) => postcardWidth - 2 * Theme.SpacingXS;

    /// <summary>Adds the postcard of a chapter of missions, with a text below the picture.</summary>
    /// <param name="chapterNumberText">A text outside the postcard that shows the number of the chapter.</param>
    /// <param name="chapterNameText">A text outside the postcard that shows the name of the chapter.</param>
    public static UIMissionChapter AddMissionChapterPostcard(this SceneObject parent, float width, Text chapterNumberText, Text chapterNameText)
    {
        var size = GetPostcardSize(width);
        var postcard = parent.AddChild("postcard").SetFixedSize(size.X, size.Y);
        postcard.Add<CachedUiLayer>();
        postcard.AddBackground(cardStyle);

        // the picture, and below it a greeting
        var pictureSize = new Vector2(GetPictureWidth(width), size.Y - TextAreaHeight);
        var picture = postcard.AddEmptyPicture(pictureSize);
        picture.PinAt(Anchor.Top, size: pictureSize, offset: new(0, -Theme.SpacingXS));
        var greeting = postcard.AddEmptyText(Theme.Note with { FontSize = 15, MinFontSize = 9, Align = TextAlign.Centre, Wraps = false });
        greeting.PinAt(Anchor.Bottom, size: new(pictureSize.X, 26), offset: new(0, 4));

        return postcard.Add<UIMissionChapter>(chapter =>
        {
            chapter.chapterIcon = picture;
            chapter.chapterIconText = greeting;
            chapter.chapterTitleText = chapterNumberText;
            chapter.chapterSubTtitleText = chapterNameText;
        });
    }
}
