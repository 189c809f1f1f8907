namespace Vantor.SettingsData;

/// <summary>All news, in the order in which they are shown.</summary>
public class SettingsNewsData : BaseData
{
    /// <summary>How many news entries are shown at once, if the news are repeated every year.</summary>
    const int ShownYearlyNews = 4;

    /// <summary>The player level that is required to see the news.</summary>
    public int unlockLevel;

    /// <summary>True if all news are repeated every year. The year is then added to their ids, as in "lights_begins_2031".</summary>
    public bool isYearly;
    public List<NewsData> news = [];

    /// <summary>Returns the news that are published now, if the player has reached the level for the news.</summary>
    public List<NewsData> GetActiveNews(int level, DateTime now)
    {
        if (level < unlockLevel)
            return [];
        return isYearly ? GetNewestYearlyNews(now) : news.FindAll(entry => entry.IsActive(now));
    }

    /// <summary>Returns the newest few of the news that are repeated every year, starting with the newest.</summary>
    List<NewsData> GetNewestYearlyNews(DateTime now)
    {
        // at the beginning of a year, the newest news are still those of the previous year
        var lastYearsNews = news.Select(entry => entry.CopyToYear(now.Year - 1));
        var thisYearsNews = news.Select(entry => entry.CopyToYear(now.Year));
        var activeNews = lastYearsNews.Concat(thisYearsNews).Where(entry => entry.IsActive(now));
        return [.. activeNews.OrderByDescending(static entry => entry.dateTime).Take(ShownYearlyNews)];
    }
}

public class NewsData
{
    public string id = "";
    public bool enabled;

    /// <summary>The web address of the picture, or the name of a model of which the game has a picture. It may be empty.</summary>
    public string image = "";
    public DateTime dateTime;
    public List<NewsLocalization> localization = [];

    public bool IsActive(DateTime now) => enabled && dateTime <= now;

    /// <summary>Returns a copy of the news for another year. The year is added to its id.</summary>
    internal NewsData CopyToYear(int year)
    {
        var copy = (NewsData)MemberwiseClone();
        copy.id = $"{id}_{year}";
        copy.dateTime = dateTime.AddYears(year - dateTime.Year);
        return copy;
    }
}

public class NewsLocalization : LocalizationEntry
{
    public string title = "";
    public string description = "";
}
