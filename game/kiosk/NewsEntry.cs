namespace Vantor.UI;

/// <summary>Shows one issue of the newspaper: either the large open one, or a small one that hangs on the string beside it.</summary>
public sealed class NewsEntry : Component
{
    const float MaxFontSize = 24, MinFontSize = 16;

    public Text titleText = null!;

    /// <summary>The two columns of the article. Empty for a small newspaper, which shows only the title.</summary>
    public Text[] textColumns = [];
    public Text? dateText;
    public Image image = null!;

    /// <summary>How pictures from the game's own files fit into the frame. Pictures from the web always fill it, because they can have any shape.</summary>
    public PictureStyle gamePictureStyle = PictureStyle.Cover;

    /// <summary>Parts of a small newspaper: a stamp with the word "new", and a frame that marks the newspaper that is open.</summary>
    public SceneObject? newStamp, selectionFrame;
    public NewsData? newsData;

    public static bool IsWebAddress(string image) => image.Contains("://");

    /// <summary>Shows the texts and the picture of a newspaper. A picture from the web is set later with <see cref="SetTexture"/>.</summary>
    public void Fill(NewsData news, bool isNew)
    {
        newsData = news;
        newStamp?.SetActive(isNew);

        var texts = HelperCore.FindLanguageEntry(news.localization, GameData.PlayerConfigs.languageCode);
        titleText.Content = texts.title;
        dateText?.Content = news.dateTime.ToString("D", CultureInfo.CurrentCulture);
        if (textColumns.Length > 0)
            FillColumns(texts.description);

        // a picture from the web is hidden until it has been downloaded
        if (IsWebAddress(news.image))
            ShowPicture(picture: null, PictureStyle.Cover);
        else
            ShowPicture(FindGamePicture(news.image), gamePictureStyle);
    }

    void ShowPicture(Picture? picture, PictureStyle style)
    {
        image.Style = style;
        SetTexture(picture);
    }

    /// <summary>Returns a picture from the game's own files, or null if the newspaper has none.</summary>
    static Picture? FindGamePicture(string name) => name.Length > 0 ? Icons.GetModelPicture(name) : null;

    /// <summary>Shows a picture, or hides the picture if it is null.</summary>
    public void SetTexture(Picture? picture)
    {
        image.Object.SetActive(picture is not null);
        image.Picture = picture;
    }

    /// <summary>Marks a small newspaper as the one that is open, or removes this mark. An opened newspaper is no longer new.</summary>
    public void SetSelected(bool isSelected)
    {
        selectionFrame?.SetActive(isSelected);
        if (isSelected)
            newStamp?.SetActive(false);
    }

    /// <summary>Splits an article into two columns with the same number of lines, in the largest font size that fits.</summary>
    void FillColumns(string article)
    {
        var style = textColumns[0].Style with { FontSize = MaxFontSize };
        while (style.FontSize > MinFontSize && !FitsIntoColumns(article, style))
            style = style with { FontSize = style.FontSize - 1 };

        var secondColumnStart = FindSecondColumnStart(article, style);
        textColumns[0].Content = article[..secondColumnStart].TrimEnd();
        textColumns[1].Content = article[secondColumnStart..];
        foreach (var column in textColumns)
            column.Style = style;
    }

    /// <summary>Returns the index of the article's first letter in the second column. If this column stays empty, returns the length of the article.</summary>
    int FindSecondColumnStart(string article, TextStyle style)
    {
        var lineStarts = FindLineStarts(article, style);
        var firstColumnLineCount = CountFirstColumnLines(lineStarts.Length);
        var needsSecondColumn = firstColumnLineCount < lineStarts.Length;
        return needsSecondColumn ? lineStarts[firstColumnLineCount] : article.Length;
    }

    /// <summary>Breaks an article into lines with the width of a column. Returns for each line the index of its first letter.</summary>
    int[] FindLineStarts(string article, TextStyle style)
    {
        var columnWidth = textColumns[0].Rect.Size.X;
        var layout = TextLayout.Create(article, style, new Vector2(columnWidth, float.PositiveInfinity));

        // a line can consist of several pieces, which have the same baseline
        var firstPieces = layout.Runs.DistinctBy(static piece => piece.Baseline);
        return [.. firstPieces.Select(static piece => piece.FirstLetterIndex)];
    }

    bool FitsIntoColumns(string article, TextStyle style)
    {
        var lineCount = FindLineStarts(article, style).Length;
        var neededHeight = CountFirstColumnLines(lineCount) * style.FontSize * style.LineHeightFactor;
        var columnHeight = textColumns[0].Rect.Size.Y;
        return neededHeight <= columnHeight;
    }

    /// <summary>Returns the number of lines in the first column: half of them, and one more if their number is odd.</summary>
    static int CountFirstColumnLines(int lineCount) => (lineCount + 1) / 2;
}
