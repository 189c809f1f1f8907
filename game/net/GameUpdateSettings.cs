namespace Vantor;

/// <summary>Which game-state blocks of an answer are applied, how, and in which order.</summary>
public class GameUpdateSettings
{
    /// <summary>In the order in which the blocks are applied.</summary>
    public readonly OrderedDictionary<GameUpdateType, UpdateSettings> gameUpdateDictionary = [];

    /// <summary>Every block but the ad control.</summary>
    public GameUpdateSettings()
    {
        foreach (var type in Defaults)
            gameUpdateDictionary[type] = new UpdateSettings();
    }

    static readonly GameUpdateType[] Defaults =
    [
        GameUpdateType.Status, GameUpdateType.ServerTime, GameUpdateType.Wallet, GameUpdateType.HaulShop,
        GameUpdateType.Extras, GameUpdateType.MysteryBox, GameUpdateType.Mission, GameUpdateType.Skins,
        GameUpdateType.ChangedAuctions, GameUpdateType.Buffs, GameUpdateType.Tasks, GameUpdateType.SeasonPass,
        GameUpdateType.Surveys, GameUpdateType.Inventory, GameUpdateType.DailyTasks,
    ];
}
