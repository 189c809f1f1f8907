namespace Vantor.SettingsData;

/// <summary>The news, in the order in which they show.</summary>
public class SettingsNewsData : BaseData
{
    /// <summary>As many hang at the kiosk of a paper that comes again each year.</summary>
    const int Hanging = 4;

    /// <summary>Below it nothing counts as published.</summary>
    public int unlockLevel;

    /// <summary>The news are those of one year, and come again in each: "lights_begins" is "lights_begins_2031" in that year.</summary>
    public bool isYearly;
    public List<NewsData> news = [];

    /// <summary>What is published; of news that come again each year the latest, the newest first.</summary>
    public List<NewsData> GetActiveNews(int level, DateTime now)
    {
        if (level < unlockLevel)
            return [];
        if (!isYearly)
            return news.FindAll(one => one.IsActive(now));
        var around = from year in (int[])[now.Year - 1, now.Year] from one in news select one.Repeat(year);
        return [.. around.Where(one => one.IsActive(now)).OrderByDescending(static one => one.dateTime).Take(Hanging)];
    }
}

public class NewsData
{
    public string id = "";
    public bool enabled;

    /// <summary>The picture's address, or the name of a portrait; may be empty.</summary>
    public string image = "";
    public DateTime dateTime;
    public List<NewsLocalization> localization = [];

    public bool IsActive(DateTime now) => enabled && dateTime <= now;

    /// <summary>The same in another year, with an id of its own.</summary>
    internal NewsData Repeat(int year)
    {
        var again = (NewsData)MemberwiseClone();
        (again.id, again.dateTime) = ($"{id}_{year}", dateTime.AddYears(year - dateTime.Year));
        return again;
    }
}

public class NewsLocalization : LocalizationEntry
{
    public string title = "";
    public string description = "";
}
