namespace Vantor;

/// <summary>Updates the player's data with every server response, or stores the changes until they can be shown.</summary>
public sealed class GameUpdateController : Component
{
    static readonly GameUpdateType[] boxContentTypes = [GameUpdateType.Wallet, GameUpdateType.Inventory, GameUpdateType.Skins];

    readonly Listeners listeners = new();
    readonly Dictionary<GameUpdateType, IGameUpdateData> dicGameUpdates =
        ImplementationFinder.CreateAll<IGameStateUpdateProvider>().SelectMany(static feature => feature.StateUpdatersByType).ToDictionary();
    readonly Dictionary<string, PlayerDataUpdater> recordUpdaters = ImplementationFinder.CreateAll<PlayerDataUpdater>()
        .ToDictionary(static updater => updater.PlayerRecordName);
    readonly OrderedDictionary<GameUpdateType, StoredUpdate> updatesForLater = [];
    int responsesWithOpenBoxes;
    bool hasChanges, isPaused;

    protected override void OnCreated() => listeners
        .Add<OnDeserializeGameResponse>(ApplyResponse)
        .Add<TriggerCheckAndUpdate>(ApplyStoredUpdates);

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>
    /// Ignores further updates. Called before the player's data is cleared, because everything that the player owns would then look like a new reward.
    /// </summary>
    public void PauseUpdates() => isPaused = true;

    /// <summary>Accepts updates again, after the player's full data was loaded. Drops the stored updates, because they are older.</summary>
    public void ResumeUpdates()
    {
        updatesForLater.Clear();
        isPaused = false;
    }

    /// <summary>Sends <see cref="OnPlayerDataChanged" /> one frame after a response, when the request's caller has already handled it.</summary>
    protected override void OnStep()
    {
        if (!hasChanges)
            return;
        hasChanges = false;
        Send(new OnPlayerDataChanged());
    }

    void ApplyResponse(OnDeserializeGameResponse message)
    {
        if (message.response is not { } response)
            return;

        hasChanges = true;
        var settings = message.gameUpdateSettings.gameUpdateDictionary;

        // some updates wait until later; if this response contains newer data for one of them, that update must use the newer data
        foreach (var (type, stored) in updatesForLater.ToArray())
            if (!settings.ContainsKey(type) && dicGameUpdates[type].CanUpdateFrom(response))
                updatesForLater[type] = stored with { Response = response };
        var boxes = response.HasMysteryBox() ? settings.GetValueOrDefault(GameUpdateType.MysteryBox) : null;
        foreach (var (type, updateSettings) in settings)
            if (type != GameUpdateType.MysteryBox)
                ApplyUpdate(type, MustWait(type) ? updateSettings with { saveForLater = true } : updateSettings, response);
        foreach (var (name, record) in response.records ?? [])
            if (recordUpdaters.TryGetValue(name, out var updater))
                RunAndLogErrors(() => updater.UpdateFromRecord(record), $"Something went wrong while updating the values: {name}");
        if (boxes is null)
            return;

        foreach (var type in boxContentTypes)
            ApplyUpdate(type, new UpdateSettings(saveForLater: true), response);
        if (boxes.saveForLater)
            GameData.Player.mysteryboxData.AddRange(response.mysteryboxData);
        else
            OpenBoxes(response.mysteryboxData).Forget();

        // returns whether an update must wait, so that the screen doesn't reveal the content of a mystery box before the box opens
        bool MustWait(GameUpdateType type) => boxes is not null && (!boxes.saveForLater || boxContentTypes.Contains(type));
    }

    /// <summary>
    /// Applies an update or stores it for later. Replaces a stored update of the same
    /// type. The server time is never stored, because it would be outdated later.
    /// </summary>
    void ApplyUpdate(GameUpdateType type, UpdateSettings settings, GameResponseBase response)
    {
        var update = dicGameUpdates[type];
        var mustWait = settings.saveForLater && type != GameUpdateType.ServerTime;
        if (!update.CanUpdateFrom(response) || isPaused && type != GameUpdateType.ServerTime)
            return;

        if (mustWait)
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

    static void RunAndLogErrors(Action action, string message)
    {
        try
        {
            action();
        }
        catch (Exception failure)
        {
            Log.Exception(failure, message);
        }
    }

    void ApplyStoredUpdates(TriggerCheckAndUpdate _)
    {
        if (updatesForLater.Count == 0)
            return;

        var stored = updatesForLater.ToArray();
        updatesForLater.Clear();
        foreach (var (type, update) in stored)
            CheckChangesAndUpdate(type, update.Settings, update.Response);
        hasChanges = true;
        Send(new OnCheckAndUpdateFinished());
    }

    /// <summary>
    /// Opens mystery boxes one after another. Then applies the updates of the player's data that had to wait for the boxes, even after an error.
    /// </summary>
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

    /// <summary>An update of the player's data that is stored for later, with the response that contains the new data.</summary>
    readonly record struct StoredUpdate(UpdateSettings Settings, GameResponseBase Response);
}
