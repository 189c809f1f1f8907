namespace Vantor;

/// <summary>Selects which parts of the player's game state a server response updates, how, and in which order.</summary>
public class GameUpdateSettings
{
    static readonly GameUpdateType[] defaultTypes =
    [
        GameUpdateType.Status, GameUpdateType.ServerTime, GameUpdateType.Wallet, GameUpdateType.HaulShop,
        GameUpdateType.Extras, GameUpdateType.MysteryBox, GameUpdateType.Mission, GameUpdateType.Skins,
        GameUpdateType.ChangedAuctions, GameUpdateType.Buffs, GameUpdateType.Tasks, GameUpdateType.SeasonPass,
        GameUpdateType.Surveys, GameUpdateType.Inventory, GameUpdateType.DailyTasks, GameUpdateType.BigTasks,
    ];

    /// <summary>The settings of each part of the game state, in the order in which the parts are updated.</summary>
    public readonly OrderedDictionary<GameUpdateType, UpdateSettings> gameUpdateDictionary = [];

    /// <summary>The positions that removed parts had in the order of updates.</summary>
    readonly Stack<int> removedPositions = [];

    /// <summary>Creates settings that update all parts of the game state except <see cref="GameUpdateType.AdControl"/>.</summary>
    public GameUpdateSettings()
    {
        foreach (var type in defaultTypes)
            AddGameUpdate(type);
    }

    /// <summary>Creates settings that update only the given parts of the game state.</summary>
    public static GameUpdateSettings UpdateOnly(params ReadOnlySpan<GameUpdateType> types)
    {
        var settings = new GameUpdateSettings();
        settings.Clear();
        foreach (var type in types)
            settings.AddGameUpdate(type);
        return settings;
    }

    /// <summary>
    /// Keeps the mystery boxes of a response closed until the player is in the city. Otherwise, they would open as soon as the response arrives, on any page.
    /// Needed for the full game state, which can contain boxes of the previous day.
    /// </summary>
    public GameUpdateSettings DelayMysteryBoxes() => DelayUpdates(GameUpdateType.MysteryBox);

    /// <summary>Delays the given updates until <see cref="TriggerCheckAndUpdate"/> is sent.</summary>
    public GameUpdateSettings DelayUpdates(params ReadOnlySpan<GameUpdateType> types)
    {
        foreach (var type in types)
            AddGameUpdate(type, new UpdateSettings(saveForLater: true));
        return this;
    }

    /// <summary>Sets how one part of the game state is updated.</summary>
    public void AddGameUpdate(GameUpdateType type, UpdateSettings? settings = null)
    {
        settings ??= new UpdateSettings();
        var isNewPart = !gameUpdateDictionary.ContainsKey(type);

        // a new part takes the position of the part that was removed last. So a part that is removed and added again keeps its position
        if (isNewPart && removedPositions.TryPop(out var position))
            gameUpdateDictionary.Insert(position, type, settings);
        else
            gameUpdateDictionary[type] = settings;
    }

    /// <summary>Leaves one part of the game state as it is, even if the response contains new data for it.</summary>
    public void RemoveGameUpdate(GameUpdateType type)
    {
        var position = gameUpdateDictionary.IndexOf(type);
        if (position < 0)
            return;

        gameUpdateDictionary.RemoveAt(position);
        removedPositions.Push(position);
    }

    /// <summary>Updates all parts of the game state immediately.</summary>
    public void SetFullGameUpdate()
    {
        foreach (var type in Enum.GetValues<GameUpdateType>())
            AddGameUpdate(type);
    }

    /// <summary>Removes all parts, so that a response updates nothing.</summary>
    public void Clear()
    {
        gameUpdateDictionary.Clear();
        removedPositions.Clear();
    }
}
