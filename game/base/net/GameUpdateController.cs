namespace Vantor;

/// <summary>Applies the game-state blocks of every answer to the player record, or keeps them until their time has come.</summary>
public sealed class GameUpdateController : Component
{
    /// <summary>A block that waits, with the answer it came in.</summary>
    readonly record struct Held(UpdateSettings Settings, GameResponseBase Response);

    static readonly GameUpdateType[] inBoxes = [GameUpdateType.Wallet, GameUpdateType.Inventory, GameUpdateType.Skins];

    readonly Listeners listeners = new();
    readonly Dictionary<GameUpdateType, IGameUpdateData> dicGameUpdates = Kinds.Make<IGameUpdates>().SelectMany(static part => part.All).ToDictionary();
    readonly Dictionary<string, AnswerRecord> records = Kinds.Make<AnswerRecord>().ToDictionary(static one => one.Name);
    readonly OrderedDictionary<GameUpdateType, Held> updatesForLater = [];
    int answersWithOpenBoxes;
    bool hasNews, isPlayerGone;

    protected override void OnCreated() => listeners
        .Add<OnDeserializeGameResponse>(Apply)
        .Add<TriggerCheckAndUpdate>(ApplyHeld);

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>The player's record is empty from now on: compared with it, all that he owns would be a gain.</summary>
    public void ForgetPlayer() => isPlayerGone = true;

    /// <summary>The player is there as a whole, with newer blocks than those that wait.</summary>
    public void TakePlayer()
    {
        updatesForLater.Clear();
        isPlayerGone = false;
    }

    /// <summary>By now whoever asked has taken over what the answer says to him alone.</summary>
    protected override void OnStep()
    {
        if (!hasNews)
            return;
        hasNews = false;
        Send(new OnRecordsChanged());
    }

    void Apply(OnDeserializeGameResponse answer)
    {
        if (answer.response is not { } response)
            return;
        hasNews = true;
        var settings = answer.gameUpdateSettings.gameUpdateDictionary;
        // what this answer leaves aside isn't taken back by an older block that still waits
        foreach (var (type, held) in updatesForLater.ToArray())
            if (!settings.ContainsKey(type) && dicGameUpdates[type].IsIn(response))
                updatesForLater[type] = held with { Response = response };
        var boxes = response.HasMysteryBox() ? settings.GetValueOrDefault(GameUpdateType.MysteryBox) : null;
        foreach (var (type, one) in settings)
            if (type != GameUpdateType.MysteryBox)
                Apply(type, IsHeld(type) ? one with { saveForLater = true } : one, response);
        foreach (var (name, record) in response.records ?? [])
            if (records.TryGetValue(name, out var taker))
                Guard(() => taker.Take(record), $"Something went wrong while updating the values: {name}");
        if (boxes is null)
            return;
        foreach (var type in inBoxes)
            Apply(type, new UpdateSettings(saveForLater: true), response);
        if (boxes.saveForLater)
            Containers.Get<RuntimePlayerDataScriptable>().Data.mysteryboxData.AddRange(response.mysteryboxData);
        else
            OpenBoxes(response.mysteryboxData).Forget();

        // until boxes are open, the displays must not show yet what was in them; while they only wait, all else goes on
        bool IsHeld(GameUpdateType type) => boxes is not null && (!boxes.saveForLater || inBoxes.Contains(type));
    }

    /// <summary>What comes newer than a held block of its type takes its place, whether it is held too or applied.
    /// The time is never held: it would be wrong later.</summary>
    void Apply(GameUpdateType type, UpdateSettings settings, GameResponseBase response)
    {
        var update = dicGameUpdates[type];
        var isHeld = settings.saveForLater && type != GameUpdateType.ServerTime;
        if (!update.IsIn(response) || isPlayerGone && type != GameUpdateType.ServerTime)
            return;
        if (isHeld)
        {
            updatesForLater[type] = new(settings, response);
            return;
        }
        updatesForLater.Remove(type);
        CheckChangesAndUpdate(type, settings, response);
    }

    void CheckChangesAndUpdate(GameUpdateType type, UpdateSettings settings, GameResponseBase response)
    {
        if (settings.checkChanges)
            Guard(() => dicGameUpdates[type].CheckChanges(response), $"Something went wrong while checking the update of the values: {type}");
        if (settings.updateValues)
            Guard(() => dicGameUpdates[type].Update(response), $"Something went wrong while updating the values: {type}");
    }

    static void Guard(Action step, string message)
    {
        try
        {
            step();
        }
        catch (Exception failure)
        {
            Log.Exception(failure, message);
        }
    }

    void ApplyHeld(TriggerCheckAndUpdate _)
    {
        if (updatesForLater.Count == 0)
            return;
        var held = updatesForLater.ToArray();
        updatesForLater.Clear();
        foreach (var (type, block) in held)
            CheckChangesAndUpdate(type, block.Settings, block.Response);
        hasNews = true;
        Send(new OnCheckAndUpdateFinished());
    }

    /// <summary>Opens box after box; whatever happens to them, the held blocks are released when the last one of all answers has closed.</summary>
    async Task OpenBoxes(List<MysteryBoxData> boxes)
    {
        answersWithOpenBoxes++;
        try
        {
            foreach (var box in boxes)
                await box.OpenBox();
        }
        finally
        {
            if (--answersWithOpenBoxes == 0)
            {
                EventManager.InstanceOrNone?.DispatchEvent(new TriggerCheckAndUpdate());
                EventManager.InstanceOrNone?.DispatchEvent(new OnAllMysteryBoxClose());
            }
        }
    }
}
