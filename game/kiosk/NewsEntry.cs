namespace Vantor.UI;

/// <summary>Shows one issue of the newspaper: either the large open one, or a small one that hangs on the string beside it.</summary>
public sealed class NewsEntry : Component
{
    const float MaxFontSize = 24, MinFontSize = 16;

    public Text titleText = null!;
    public Text[] textColumns = [];
    public Text? dateText;
    public Image image = null!;

    /// <summary>How pictures from the game's own files fit into the frame. Pictures from the web always fill it, because they can have any shape.</summary>
    public PictureStyle gamePictureStyle = PictureStyle.Cover;
    public SceneObject? newStamp, selectionFrame;
    public NewsData? newsData;

    public static bool IsWebAddress(string image) => image.Contains("://");

    public void Fill(NewsData news, bool showNotice)
    {
        newsData = news;
        newStamp?.SetActive(showNotice);
        var texts = HelperCore.FindLanguageEntry(news.localization, DataContainers.Get<RuntimePlayerConfigsScriptable>().Data.languageCode);
        titleText.Content = texts.title;
        dateText?.Content = news.dateTime.ToString("D", CultureInfo.CurrentCulture);
        if (textColumns.Length > 0)
            FillColumns(texts.description);
        image.Style = IsWebAddress(news.image) ? PictureStyle.Cover : gamePictureStyle;
        SetTexture(news.image.Length == 0 || IsWebAddress(news.image) ? null : Icons.GetPortrait(news.image));
    }

    public void SetTexture(Picture? picture)
    {
        image.Object.SetActive(picture is not null);
        image.Picture = picture;
    }

    public void SetSelected(bool isSelected)
    {
        selectionFrame?.SetActive(isSelected);
        if (isSelected)
            newStamp?.SetActive(false);
    }

    /// <summary>Splits an article into two columns of equal length, in the largest font size that fits.</summary>
    void FillColumns(string article)
    {
        var style = textColumns[0].Style with { FontSize = MaxFontSize };
        var columnSize = textColumns[0].Rect.Size;
        for (; ; style = style with { FontSize = style.FontSize - 1 })
        {
            var lines = TextLayout.Create(article, style, new Vector2(columnSize.X, float.PositiveInfinity)).Runs.GroupBy(static run => run.Baseline).ToArray();
            var firstColumnLines = (lines.Length + 1) / 2;
            if (style.FontSize > MinFontSize && firstColumnLines * style.FontSize * style.LineHeightFactor > columnSize.Y)
                continue;
            var splitIndex = lines.Length > firstColumnLines ? lines[firstColumnLines].First().FirstLetterIndex : article.Length;
            textColumns[0].Content = article[..splitIndex].TrimEnd();
            textColumns[1].Content = article[splitIndex..];
            break;
        }

        foreach (var column in textColumns)
            column.Style = style;
    }
}
