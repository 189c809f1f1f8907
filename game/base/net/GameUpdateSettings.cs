namespace Vantor;

/// <summary>Which game-state blocks of an answer are applied, how, and in which order.</summary>
public class GameUpdateSettings
{
    static readonly GameUpdateType[] defaults =
    [
        GameUpdateType.Status, GameUpdateType.ServerTime, GameUpdateType.Wallet, GameUpdateType.HaulShop,
        GameUpdateType.Extras, GameUpdateType.MysteryBox, GameUpdateType.Mission, GameUpdateType.Skins,
        GameUpdateType.ChangedAuctions, GameUpdateType.Buffs, GameUpdateType.Tasks, GameUpdateType.SeasonPass,
        GameUpdateType.Surveys, GameUpdateType.Inventory, GameUpdateType.DailyTasks, GameUpdateType.BigTasks,
    ];

    /// <summary>In the order in which the blocks are applied.</summary>
    public readonly OrderedDictionary<GameUpdateType, UpdateSettings> gameUpdateDictionary = [];

    readonly Stack<int> freePlaces = [];

    /// <summary>Every block but the ad control.</summary>
    public GameUpdateSettings()
    {
        foreach (var type in defaults)
            AddGameUpdate(type);
    }

    /// <summary>Nothing but the given blocks.</summary>
    public static GameUpdateSettings Only(params ReadOnlySpan<GameUpdateType> types)
    {
        var settings = new GameUpdateSettings();
        settings.Clear();
        foreach (var type in types)
            settings.AddGameUpdate(type);
        return settings;
    }

    /// <summary>Lets the boxes of a day that is over, which come with the whole state, wait until the player is at home.</summary>
    public GameUpdateSettings KeepBoxes() => Keep(GameUpdateType.MysteryBox);

    /// <summary>Holds back what these blocks bring, until <see cref="TriggerCheckAndUpdate"/>.</summary>
    public GameUpdateSettings Keep(params ReadOnlySpan<GameUpdateType> types)
    {
        foreach (var type in types)
            AddGameUpdate(type, new UpdateSettings(saveForLater: true));
        return this;
    }

    /// <summary>Sets how a block is applied. A new one takes the place that was freed last, else it comes at the end.</summary>
    public void AddGameUpdate(GameUpdateType type, UpdateSettings? settings = null)
    {
        settings ??= new UpdateSettings();
        if (!gameUpdateDictionary.ContainsKey(type) && freePlaces.TryPop(out var place))
            gameUpdateDictionary.Insert(place, type, settings);
        else
            gameUpdateDictionary[type] = settings;
    }

    public void RemoveGameUpdate(GameUpdateType type)
    {
        if (gameUpdateDictionary.IndexOf(type) is >= 0 and var place)
        {
            gameUpdateDictionary.RemoveAt(place);
            freePlaces.Push(place);
        }
    }

    public void SetFullGameUpdate()
    {
        foreach (var type in Enum.GetValues<GameUpdateType>())
            AddGameUpdate(type);
    }

    public void Clear()
    {
        gameUpdateDictionary.Clear();
        freePlaces.Clear();
    }
}
