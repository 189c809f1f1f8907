namespace Vantor.SettingsData;

/// <summary>One season.</summary>
public class SeasonPassData : BaseData
{
    public DateTime startDate;

    /// <summary>The first moment after it.</summary>
    public DateTime endDate;

    /// <summary>None where the season has those that all share.</summary>
    public SeasonPassMilestone[] milestones = [];

    /// <summary>The skin that waits at the end of the shared milestones.</summary>
    public string skinId = "";

    /// <summary>The model of its house, which its rooms are named after.</summary>
    public string houseId = "";
    public RelicItem[] relicItems = [];
    public LastChancePurchaseProductId[] lastChancePurchase = [];

    /// <summary>The last chance of a player without premium.</summary>
    public string freePassLastChancePurchaseGameProductId = "";
    public string seasonNameLocalizationId = "";
    public SeasonIconData? openSeasonIcon;
    public SeasonIconData? premiumIcon;
    public SeasonIconData[] sidePremiumIcons = [];

    /// <summary>The points of the last milestone.</summary>
    [JsonIgnore] public int maxPoints;

    /// <summary>The place among all seasons, from 1.</summary>
    [JsonIgnore] public int seasonNumber;

    public bool IsRunning(DateTime now) => startDate <= now && now < endDate;

    /// <summary>Puts the milestones into their order.</summary>
    /// <param name="shared">For a season without milestones of its own.</param>
    public void Initialize(int number, SeasonPassMilestone[] shared)
    {
        seasonNumber = number;
        if (milestones.Length == 0)
            milestones = [.. shared.Select(static one => new SeasonPassMilestone { level = one.level, points = one.points, reward = one.reward, rewardPremium = one.rewardPremium, rewardForOwner = one.rewardForOwner })];
        if (milestones.Length == 0)
            return;
        milestones = [.. milestones.OrderBy(static milestone => milestone.level)];
        var last = milestones[^1];
        last.isLast = true;
        maxPoints = last.points;
        if (skinId.Length > 0)
            last.rewardPremium = new() { rewardType = EnumType.SKIN, rewardSubType = skinId, value = 1 };
    }

    /// <summary>The same season some years later, with an id of its own.</summary>
    internal SeasonPassData Repeat(int years)
    {
        var again = (SeasonPassData)MemberwiseClone();
        again.id = $"{id}_{startDate.Year + years}";
        (again.startDate, again.endDate) = (startDate.AddYears(years), endDate.AddYears(years));
        return again;
    }

    public SeasonPassMilestone? GetMilestoneByLevel(int level)
    {
        foreach (var milestone in milestones)
            if (milestone.level == level)
                return milestone;
        return null;
    }

    /// <summary>Those that a gain from the lower to the higher points reaches.</summary>
    public List<SeasonPassMilestone> GetMilestonesByPointsRange(int minPoints, int maxPoints) =>
        [.. milestones.Where(milestone => minPoints < milestone.points && milestone.points <= maxPoints)];

    /// <summary>What a player who came so far may still buy after the season; empty for nothing.</summary>
    public string GetChancePurchaseProductIdByLevel(int level, bool premium) => premium
        ? Array.Find(lastChancePurchase, one => one.levelRange is [var lowest, var highest] && lowest <= level && level <= highest)?.gameProductId ?? ""
        : freePassLastChancePurchaseGameProductId;
}
