namespace Vantor.SettingsData;

/// <summary>The settings of one season.</summary>
public class SeasonPassData : BaseData
{
    public DateTime startDate;

    /// <summary>The end of the season. This moment itself no longer belongs to it.</summary>
    public DateTime endDate;

    /// <summary>The levels of the season pass. If this is empty, the milestones that all seasons share are used.</summary>
    public SeasonPassMilestone[] milestones = [];

    /// <summary>The skin that is the last premium reward of the season.</summary>
    public string skinId = "";

    /// <summary>The id of the house that shows the season's rewards in its rooms.</summary>
    public string houseId = "";
    public RelicItem[] relicItems = [];
    public LastChancePurchaseProductId[] lastChancePurchase = [];

    /// <summary>The store product with missed rewards that players without the premium pass can buy after the season.</summary>
    public string freePassLastChancePurchaseGameProductId = "";
    public string seasonNameLocalizationId = "";
    public SeasonIconData? openSeasonIcon;
    public SeasonIconData? premiumIcon;
    public SeasonIconData[] sidePremiumIcons = [];

    /// <summary>The points that are needed for the last milestone.</summary>
    [JsonIgnore]
    public int maxPoints;

    /// <summary>The number of the season, starting at 1.</summary>
    [JsonIgnore]
    public int seasonNumber;

    public bool IsRunning(DateTime now) => startDate <= now && now < endDate;

    /// <summary>Sorts the milestones, and makes the season's skin the premium reward of the last one.</summary>
    /// <param name="sharedMilestones">The milestones that are used if this season has none of its own.</param>
    public void Initialize(int number, SeasonPassMilestone[] sharedMilestones)
    {
        seasonNumber = number;

        // each season needs its own copies, because PrepareLastMilestone changes one of them
        if (milestones.Length == 0)
            milestones = Array.ConvertAll(sharedMilestones, static milestone => milestone.Copy());
        if (milestones.Length == 0)
            return;

        milestones = [.. milestones.OrderBy(static milestone => milestone.level)];
        PrepareLastMilestone(milestones[^1]);
    }

    void PrepareLastMilestone(SeasonPassMilestone milestone)
    {
        milestone.isLast = true;
        maxPoints = milestone.points;
        if (skinId.Length > 0)
            milestone.rewardPremium = new() { rewardType = EnumType.SKIN, rewardSubType = skinId, value = 1 };
    }

    /// <summary>Returns a copy of the season that takes place some years later. The year is added to its id.</summary>
    internal SeasonPassData CopyYearsLater(int years)
    {
        var copy = (SeasonPassData)MemberwiseClone();
        copy.startDate = startDate.AddYears(years);
        copy.endDate = endDate.AddYears(years);
        copy.id = $"{id}_{startDate.Year + years}";
        return copy;
    }

    public SeasonPassMilestone? GetMilestoneByLevel(int level)
    {
        foreach (var milestone in milestones)
            if (milestone.level == level)
                return milestone;
        return null;
    }

    /// <summary>Returns the milestones that a player reaches when the points rise from minPoints to maxPoints.</summary>
    public List<SeasonPassMilestone> GetMilestonesByPointsRange(int minPoints, int maxPoints) =>
        [.. milestones.Where(milestone => minPoints < milestone.points && milestone.points <= maxPoints)];

    /// <summary>Returns the id of the store product with missed rewards that the player can buy after the season. It is empty if there is none.</summary>
    /// <param name="level">The highest level of the season pass that the player has reached.</param>
    /// <param name="premium">True if the player has the premium pass.</param>
    public string GetChancePurchaseProductIdByLevel(int level, bool premium)
    {
        if (!premium)
            return freePassLastChancePurchaseGameProductId;

        var productForLevel = Array.Find(lastChancePurchase, product => product.IsForLevel(level));
        return productForLevel?.gameProductId ?? "";
    }
}
