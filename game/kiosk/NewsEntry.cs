namespace Vantor.UI;

/// <summary>Shows one issue of the newspaper: either the large open one, or a small one that hangs on the string beside it.</summary>
public sealed class NewsEntry : Component
{
    const float MaxFontSize = 24, MinFontSize = 16;

    public Text titleText = null!;
    public Text[] columns = [];
    public Text? dateText;
    public Image image = null!;

    /// <summary>How pictures from the game's own files fit into the frame. Pictures from the web always fill it, because they can have any shape.</summary>
    public PictureStyle gamePictureStyle = PictureStyle.Cover;
    public SceneObject? notice, mark;
    public NewsData? newsData;

    public static bool IsWebAddress(string image) => image.Contains("://");

    public void Fill(NewsData news, bool showNotice)
    {
        newsData = news;
        notice?.SetActive(showNotice);
        var texts = HelperCore.FindLanguageEntry(news.localization, DataContainers.Get<RuntimePlayerConfigsScriptable>().Data.languageCode);
        titleText.Content = texts.title;
        dateText?.Content = news.dateTime.ToString("D", CultureInfo.CurrentCulture);
        if (columns.Length > 0)
            FitText(texts.description);
        image.Style = IsWebAddress(news.image) ? PictureStyle.Cover : gamePictureStyle;
        SetTexture(news.image.Length == 0 || IsWebAddress(news.image) ? null : Icons.Portrait(news.image));
    }

    public void SetTexture(Picture? picture)
    {
        image.Object.SetActive(picture is not null);
        image.Picture = picture;
    }

    public void SetSelected(bool isSelected)
    {
        mark?.SetActive(isSelected);
        if (isSelected)
            notice?.SetActive(false);
    }

    /// <summary>Splits an article into two columns of equal length, in the largest font size that fits.</summary>
    void FitText(string article)
    {
        var (style, columnSize) = (columns[0].Style with { Size = MaxFontSize }, columns[0].Rect.Size);
        for (;; style = style with { Size = style.Size - 1 })
        {
            var lines = TextLayout.Make(article, style, new Vector2(columnSize.X, float.PositiveInfinity)).Runs.GroupBy(static run => run.Baseline).ToArray();
            var firstColumnLines = (lines.Length + 1) / 2;
            if (style.Size > MinFontSize && firstColumnLines * style.Size * style.LineHeight > columnSize.Y)
                continue;
            var splitIndex = lines.Length > firstColumnLines ? lines[firstColumnLines].First().First : article.Length;
            (columns[0].Content, columns[1].Content) = (article[..splitIndex].TrimEnd(), article[splitIndex..]);
            break;
        }
        foreach (var column in columns)
            column.Style = style;
    }
}
