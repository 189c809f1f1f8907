namespace Vantor.SettingsData;

/// <summary>The settings of all statues and of the squares on which they stand.</summary>
public class StatuesConfig
{
    public SettingsSquareStatueData statueSquare = new();
    public StatueBuildingData[] statues = [];
}

/// <summary>The net worth that a statue on a square produces in each cycle, and the length of a cycle.</summary>
public class SettingsSquareStatueData : BaseData
{
    public int timeToGenerateMins;
    public NwPerStatueLevel networthPerStatueLevel = new();

    public int GetNWPerLevel(StatuesLevel level) => networthPerStatueLevel.GetNWPerLevel(level);
}

public class NwPerStatueLevel
{
    public int BRONZE = 1000;
    public int SILVER = 2000;
    public int GOLD = 3000;

    public int GetNWPerLevel(StatuesLevel level) => level switch
    {
        StatuesLevel.BRONZE => BRONZE,
        StatuesLevel.SILVER => SILVER,
        StatuesLevel.GOLD => GOLD,
        _ => 0,
    };
}
