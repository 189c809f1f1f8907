namespace Vantor.SettingsData;

/// <summary>A week's scoring bonus.</summary>
public class SeasonModifierData
{
    public int season;
    public LeagueModifier type;

    /// <summary>The category, collection or rarity that counts more.</summary>
    public string subType = "";

    /// <summary>1.25 is 25 % more.</summary>
    public float multiplier;

    public int GetPercent() => (int)MathF.Floor((multiplier - 1) * 100);
}
