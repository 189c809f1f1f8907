namespace Vantor.UI;

/// <summary>One newspaper: the open one, or a small one on the string beside it.</summary>
public sealed class NewsEntry : Component
{
    const float MaxFontSize = 24, MinFontSize = 16;

    public Text titleText = null!;
    public Text[] columns = [];
    public Text? dateText;
    public Image image = null!;

    /// <summary>How the game's own pictures fit into the frame. Pictures from the web may have any shape, so they always fill it.</summary>
    public PictureStyle gamePictureStyle = PictureStyle.Cover;
    public SceneObject? notice, mark;
    public NewsData? newsData;

    public static bool IsWebAddress(string image) => image.Contains("://");

    public void Fill(NewsData news, bool showNotice)
    {
        newsData = news;
        notice?.SetActive(showNotice);
        var words = HelperCore.FindLanguageEntry(news.localization, DataContainers.Get<RuntimePlayerConfigsScriptable>().Data.languageCode);
        titleText.Content = words.title;
        dateText?.Content = news.dateTime.ToString("D", CultureInfo.CurrentCulture);
        if (columns.Length > 0)
            FitText(words.description);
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

    /// <summary>Splits a text into two columns of equal length, in the largest font size that fits.</summary>
    void FitText(string story)
    {
        var (style, room) = (columns[0].Style with { Size = MaxFontSize }, columns[0].Rect.Size);
        for (;; style = style with { Size = style.Size - 1 })
        {
            var lines = TextLayout.Make(story, style, new Vector2(room.X, float.PositiveInfinity)).Runs.GroupBy(static run => run.Baseline).ToArray();
            var first = (lines.Length + 1) / 2;
            if (style.Size > MinFontSize && first * style.Size * style.LineHeight > room.Y)
                continue;
            var end = lines.Length > first ? lines[first].First().First : story.Length;
            (columns[0].Content, columns[1].Content) = (story[..end].TrimEnd(), story[end..]);
            break;
        }
        foreach (var column in columns)
            column.Style = style;
    }
}
