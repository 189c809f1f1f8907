namespace Vantor.UI;

/// <summary>One paper: the one that lies open, or one on the string.</summary>
public sealed class NewsEntry : Component
{
    const float LargestPrint = 24, SmallestPrint = 16;

    public Text titleText = null!;
    public Text[] columns = [];
    public Text? dateText;
    public Image image = null!;

    /// <summary>How the paper's own photographs lie in their frame; those that come from elsewhere may have any shape.</summary>
    public PictureStyle ownPhoto = PictureStyle.Cover;
    public SceneObject? notice, mark;
    public NewsData? newsData;

    public static bool IsAddress(string image) => image.Contains("://");

    public void Fill(NewsData news, bool showNotice)
    {
        newsData = news;
        notice?.SetActive(showNotice);
        var words = HelperCore.FindLanguageEntry(news.localization, Containers.Get<RuntimePlayerConfigsScriptable>().Data.languageCode);
        titleText.Content = words.title;
        dateText?.Content = news.dateTime.ToString("D", CultureInfo.CurrentCulture);
        if (columns.Length > 0)
            Print(words.description);
        image.Style = IsAddress(news.image) ? PictureStyle.Cover : ownPhoto;
        SetTexture(news.image.Length == 0 || IsAddress(news.image) ? null : Icons.Portrait(news.image));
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

    /// <summary>Both columns are set in one size, the largest in which the story fits.</summary>
    void Print(string story)
    {
        (columns[0].Content, columns[1].Content) = Halve(story);
        var (style, room) = (columns[0].Style with { Size = LargestPrint }, columns[0].Rect.Size);
        while (style.Size > SmallestPrint && !Array.TrueForAll(columns, column => TextLayout.Make(column.Content, style, room with { Y = float.PositiveInfinity }).Size.Y <= room.Y))
            style = style with { Size = style.Size - 1 };
        foreach (var column in columns)
            column.Style = style;
    }

    /// <summary>At the blank nearest to the middle.</summary>
    static (string, string) Halve(string text)
    {
        var middle = text.IndexOf(' ', text.Length / 2);
        return middle < 0 ? (text, "") : (text[..middle], text[(middle + 1)..]);
    }
}
