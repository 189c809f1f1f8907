namespace Vantor.UI;

/// <summary>One paper: the one that lies open, or one on the string.</summary>
public sealed class NewsEntry : Component
{
    public Text titleText = null!;
    public Text[] columns = [];
    public Text? dateText;
    public Image image = null!;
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
            (columns[0].Content, columns[1].Content) = Halve(words.description);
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

    /// <summary>At the blank nearest to the middle.</summary>
    static (string, string) Halve(string text)
    {
        var middle = text.IndexOf(' ', text.Length / 2);
        return middle < 0 ? (text, "") : (text[..middle], text[(middle + 1)..]);
    }
}
