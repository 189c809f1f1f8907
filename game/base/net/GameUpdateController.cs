namespace Vantor;

/// <summary>Applies the game-state blocks of every response to the player's data, or stores them until they can be shown.</summary>
public sealed class GameUpdateController : Component
{
    /// <summary>A stored block, with the response that contains it.</summary>
    readonly record struct StoredUpdate(UpdateSettings Settings, GameResponseBase Response);

    static readonly GameUpdateType[] boxContentTypes = [GameUpdateType.Wallet, GameUpdateType.Inventory, GameUpdateType.Skins];

    readonly Listeners listeners = new();
    readonly Dictionary<GameUpdateType, IGameUpdateData> dicGameUpdates = Kinds.CreateAll<IGameUpdates>().SelectMany(static part => part.All).ToDictionary();
    readonly Dictionary<string, PlayerDataUpdater> records = Kinds.CreateAll<PlayerDataUpdater>().ToDictionary(static one => one.Name);
    readonly OrderedDictionary<GameUpdateType, StoredUpdate> updatesForLater = [];
    int responsesWithOpenBoxes;
    bool hasChanges, isPaused;

    protected override void OnCreated() => listeners
        .Add<OnDeserializeGameResponse>(Apply)
        .Add<TriggerCheckAndUpdate>(ApplyStored);

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Ignores further blocks after the player's data was cleared. Otherwise everything that the player owns would be displayed as a gain.</summary>
    public void PauseUpdates() => isPaused = true;

    /// <summary>Accepts blocks again after the player's full data was loaded. Stored blocks are older and therefore dropped.</summary>
    public void ResumeUpdates()
    {
        updatesForLater.Clear();
        isPaused = false;
    }

    /// <summary>Sends the event one frame late, so that the request's caller has already handled the response.</summary>
    protected override void OnStep()
    {
        if (!hasChanges)
            return;
        hasChanges = false;
        Send(new OnPlayerDataChanged());
    }

    void Apply(OnDeserializeGameResponse answer)
    {
        if (answer.response is not { } response)
            return;
        hasChanges = true;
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
                RunAndLogErrors(() => updater.Apply(record), $"Something went wrong while updating the values: {name}");
        if (boxes is null)
            return;
        foreach (var type in boxContentTypes)
            Apply(type, new UpdateSettings(saveForLater: true), response);
        if (boxes.saveForLater)
            DataContainers.Get<RuntimePlayerDataScriptable>().Data.mysteryboxData.AddRange(response.mysteryboxData);
        else
            OpenBoxes(response.mysteryboxData).Forget();

        // while boxes are being opened, all blocks wait, so that no display reveals their content; stored boxes only delay the blocks with their content
        bool IsHeld(GameUpdateType type) => boxes is not null && (!boxes.saveForLater || boxContentTypes.Contains(type));
    }

    /// <summary>
    /// Applies a block or stores it for later. Both replace an older stored block of the same type. The server time is always applied at once, because it would
    /// be wrong later.
    /// </summary>
    void Apply(GameUpdateType type, UpdateSettings settings, GameResponseBase response)
    {
        var update = dicGameUpdates[type];
        var isHeld = settings.saveForLater && type != GameUpdateType.ServerTime;
        if (!update.IsIn(response) || isPaused && type != GameUpdateType.ServerTime)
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
            RunAndLogErrors(() => dicGameUpdates[type].CheckChanges(response), $"Something went wrong while checking the update of the values: {type}");
        if (settings.updateValues)
            RunAndLogErrors(() => dicGameUpdates[type].Update(response), $"Something went wrong while updating the values: {type}");
    }

    static void RunAndLogErrors(Action step, string message)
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

    void ApplyStored(TriggerCheckAndUpdate _)
    {
        if (updatesForLater.Count == 0)
            return;
        var held = updatesForLater.ToArray();
        updatesForLater.Clear();
        foreach (var (type, block) in held)
            CheckChangesAndUpdate(type, block.Settings, block.Response);
        hasChanges = true;
        Send(new OnCheckAndUpdateFinished());
    }

    /// <summary>Opens the boxes one after another. When the last one has closed, the stored blocks are applied, even after an error.</summary>
    async Task OpenBoxes(List<MysteryBoxData> boxes)
    {
        responsesWithOpenBoxes++;
        try
        {
            foreach (var box in boxes)
                await box.OpenBox();
        }
        finally
        {
            if (--responsesWithOpenBoxes == 0)
            {
                EventManager.InstanceOrNull?.DispatchEvent(new TriggerCheckAndUpdate());
                EventManager.InstanceOrNull?.DispatchEvent(new OnAllMysteryBoxClose());
            }
        }
    }
}
