namespace Vantor.SettingsData;

/// <summary>The news, in the order in which they show.</summary>
public class SettingsNewsData : BaseData
{
    public List<NewsData> news = [];
}

public class NewsData
{
    public string id = "";
    public bool enabled;

    /// <summary>The picture's address; may be empty.</summary>
    public string image = "";
    public DateTime dateTime;
    public List<NewsLocalization> localization = [];
}

public class NewsLocalization : LocalizationEntry
{
    public string title = "";
    public string description = "";
}
