namespace Vantor;

/// <summary>Applies the game-state blocks of every response to the player's data, or stores them until they can be shown.</summary>
public sealed class GameUpdateController : Component
{
    /// <summary>A stored block, with the response that contains it.</summary>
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

    /// <summary>Ignores further blocks after the player's data was cleared. Otherwise everything that the player owns would be displayed as a gain.</summary>
    public void ForgetPlayer() => isPlayerGone = true;

    /// <summary>Accepts blocks again after the player's full data was loaded. Stored blocks are older and therefore dropped.</summary>
    public void TakePlayer()
    {
        updatesForLater.Clear();
        isPlayerGone = false;
    }

    /// <summary>Sends the event one frame late, so that the request's caller has already handled the response.</summary>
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
        // replace stored blocks by newer ones from this response, even if its settings don't apply them
        foreach (var (type, held) in updatesForLater.ToArray())
            if (!settings.ContainsKey(type) && dicGameUpdates[type].IsIn(response))
                updatesForLater[type] = held with { Response = response };
        var boxes = response.HasMysteryBox() ? settings.GetValueOrDefault(GameUpdateType.MysteryBox) : null;
        foreach (var (type, one) in settings)
            if (type != GameUpdateType.MysteryBox)
                Apply(type, IsHeld(type) ? one with { saveForLater = true } : one, response);
        foreach (var (name, record) in response.records ?? [])
            if (records.TryGetValue(name, out var updater))
                Guard(() => updater.Take(record), $"Something went wrong while updating the values: {name}");
        if (boxes is null)
            return;
        foreach (var type in inBoxes)
            Apply(type, new UpdateSettings(saveForLater: true), response);
        if (boxes.saveForLater)
            Containers.Get<RuntimePlayerDataScriptable>().Data.mysteryboxData.AddRange(response.mysteryboxData);
        else
            OpenBoxes(response.mysteryboxData).Forget();

        // while boxes are being opened, all blocks wait, so that no display reveals their content; stored boxes only delay the blocks with their content
        bool IsHeld(GameUpdateType type) => boxes is not null && (!boxes.saveForLater || inBoxes.Contains(type));
    }

    /// <summary>
    /// Applies a block or stores it for later. Both replace an older stored block of the same type. The server time is always applied at once, because it would
    /// be wrong later.
    /// </summary>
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

    /// <summary>Opens the boxes one after another. When the last one has closed, the stored blocks are applied, even after an error.</summary>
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
