using System.Collections.Concurrent;
using System.Globalization;

namespace Vantor.SettingsData;

/// <summary>The settings of all seasons.</summary>
public class SettingsSeasonPassData : BaseData
{
    /// <summary>The years that the id of a season may contain. Dates in much later years can't be calculated.</summary>
    const int MinYear = 2000, MaxYear = 9000;

    /// <summary>The item ids of the relics of all seasons.</summary>
    readonly HashSet<string> relicIds = [];

    /// <summary>Caches the result of <see cref="GetSeasonsAroundYear" /> for each year.</summary>
    readonly ConcurrentDictionary<int, SeasonPassData[]> seasonsAroundYears = [];

    public bool isActive = true;
    public int unlockLevel;

    /// <summary>True if all seasons are repeated every year. The year is then added to their ids, as in "lights_2031".</summary>
    public bool isYearly;

    /// <summary>The store product with the premium pass. It is the same for all seasons.</summary>
    public string premiumGameproductId = "";

    /// <summary>The default milestones. They apply to each season that has no milestones of its own.</summary>
    public SeasonPassMilestone[] milestones = [];
    public SeasonPassData[] seasons = [];

    /// <summary>Sorts the seasons, and prepares their milestones and relics.</summary>
    public void Initialize()
    {
        seasons = [.. seasons.OrderBy(static season => season.startDate)];
        seasonsAroundYears.Clear();
        relicIds.Clear();
        for (var index = 0; index < seasons.Length; index++)
        {
            var season = seasons[index];
            season.Initialize(number: index + 1, milestones);
            foreach (var relic in season.relicItems)
                relicIds.Add(relic.itemConfigId);
        }
    }

    /// <summary>Returns the seasons of this year, the previous and the next year.
    /// They are needed together, because a season can continue into the next year.</summary>
    SeasonPassData[] GetSeasonsAroundYear(int year)
    {
        if (!isYearly || seasons.Length == 0)
            return seasons;
        return seasonsAroundYears.GetOrAdd(year, static (year, settings) => settings.CopySeasonsToYears([year - 1, year, year + 1]), this);
    }

    /// <summary>Returns a copy of all seasons for each of these years.</summary>
    SeasonPassData[] CopySeasonsToYears(int[] years)
    {
        var originalYear = seasons[0].startDate.Year;
        var copies = new List<SeasonPassData>();
        foreach (var year in years)
            foreach (var season in seasons)
                copies.Add(season.CopyYearsLater(year - originalYear));
        return [.. copies];
    }

    public bool IsRelicItem(string itemConfigId) => relicIds.Contains(itemConfigId);

    public SeasonPassData? GetCurrentSeason(DateTime now)
    {
        foreach (var season in GetSeasonsAroundYear(now.Year))
            if (season.IsRunning(now))
                return season;
        return null;
    }

    /// <summary>Returns the season that starts next, or null while a season is in progress.</summary>
    public SeasonPassData? GetNextSeason(DateTime now)
    {
        var sortedSeasons = GetSeasonsAroundYear(now.Year);
        for (var index = 0; index < sortedSeasons.Length; index++)
        {
            var season = sortedSeasons[index];
            var startsLater = now < season.startDate;
            var previousHasEnded = index == 0 || sortedSeasons[index - 1].endDate <= now;
            if (startsLater && previousHasEnded)
                return season;
        }

        return null;
    }

    /// <summary>Returns the season with this id, or null if there is none. If the seasons are repeated every year, the id must contain the year.</summary>
    public SeasonPassData? GetSeasonPassById(string seasonId)
    {
        SeasonPassData[] possibleSeasons;
        if (!isYearly)
            possibleSeasons = seasons;
        else if (TryGetYear(seasonId, out var year))
            possibleSeasons = GetSeasonsAroundYear(year);
        else
            return null;

        foreach (var season in possibleSeasons)
            if (season.id == seasonId)
                return season;
        return null;
    }

    /// <summary>Reads the year at the end of a season's id, as in "lights_2031".</summary>
    static bool TryGetYear(string seasonId, out int year)
    {
        var yearText = seasonId.AsSpan(seasonId.LastIndexOf('_') + 1);
        return int.TryParse(yearText, NumberStyles.None, CultureInfo.InvariantCulture, out year) && year is >= MinYear and <= MaxYear;
    }

    public SeasonStatusType GetSeasonStatus(int playerLevel, DateTime now)
    {
        if (!isActive)
            return SeasonStatusType.DISABLE;
        if (playerLevel < unlockLevel)
            return SeasonStatusType.LOCKED;
        if (GetCurrentSeason(now) is not null)
            return SeasonStatusType.IN_PROGRESS;

        return GetNextSeason(now) is null ? SeasonStatusType.NONE : SeasonStatusType.WAIT_NEXT;
    }
}
