namespace Vantor.SettingsData;

/// <summary>The bonus that certain items get in one week of the league.</summary>
public class SeasonModifierData
{
    public int season;
    public LeagueModifier type;

    /// <summary>The category, collection or rarity of the items that get the bonus.</summary>
    public string subType = "";

    /// <summary>The factor by which the bonus multiplies the score of an item. 1.25 means 25 % more.</summary>
    public float multiplier;

    public int GetPercent() => (int)MathF.Floor((multiplier - 1) * 100);
}
