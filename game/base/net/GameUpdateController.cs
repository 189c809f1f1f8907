namespace Vantor;

/// <summary>Updates the player's data with every server response, or stores the changes until they can be shown.</summary>
public sealed class GameUpdateController : Component
{
    /// <summary>The parts of the game state that can contain the content of a mystery box.</summary>
    static readonly GameUpdateType[] boxContentTypes = [GameUpdateType.Wallet, GameUpdateType.Inventory, GameUpdateType.Skins];

    readonly Listeners listeners = new();
    readonly Dictionary<GameUpdateType, IGameUpdateData> dicGameUpdates =
        ImplementationFinder.CreateAll<IGameStateUpdateProvider>().SelectMany(static feature => feature.StateUpdatersByType).ToDictionary();
    readonly Dictionary<string, PlayerDataUpdater> recordUpdaters = ImplementationFinder.CreateAll<PlayerDataUpdater>()
        .ToDictionary(static updater => updater.PlayerRecordName);

    /// <summary>The updates that wait until <see cref="TriggerCheckAndUpdate"/> is sent, in the order in which they will be applied.</summary>
    readonly OrderedDictionary<GameUpdateType, StoredUpdate> updatesForLater = [];

    /// <summary>The number of responses whose mystery boxes are being opened.</summary>
    int responsesWithOpenBoxes;

    /// <summary>True if the player's data has changed. <see cref="OnStep"/> then sends <see cref="OnPlayerDataChanged"/>.</summary>
    bool mustSendPlayerDataChanged;
    bool isPaused;

    public bool HasStoredUpdates => updatesForLater.Count > 0;

    protected override void OnCreated() => listeners
        .Add<OnDeserializeGameResponse>(ApplyResponse)
        .Add<TriggerCheckAndUpdate>(ApplyStoredUpdates);

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>
    /// Ignores further updates. Called before the player's data is cleared, because everything that the player owns would then look like a new reward.
    /// </summary>
    public void IgnoreUpdates() => isPaused = true;

    /// <summary>Accepts updates again, after the player's full data was loaded. Drops the stored updates, because they are older.</summary>
    public void AcceptUpdates()
    {
        updatesForLater.Clear();
        isPaused = false;
    }

    /// <summary>Sends <see cref="OnPlayerDataChanged" /> one frame after a response, when the request's caller has already handled it.</summary>
    protected override void OnStep()
    {
        if (!mustSendPlayerDataChanged)
            return;

        mustSendPlayerDataChanged = false;
        Send(new OnPlayerDataChanged());
    }

    /// <summary>
    /// Updates the player's data with a response. Delays the updates that the request wants to delay, and those that would show the content of a mystery box
    /// before it opens.
    /// </summary>
    void ApplyResponse(OnDeserializeGameResponse message)
    {
        if (message.response is not { } response)
            return;

        mustSendPlayerDataChanged = true;
        var settingsByType = message.gameUpdateSettings.gameUpdateDictionary;
        RenewStoredUpdates(response, settingsByType);

        var boxHandling = response.HasMysteryBox() ? ChooseBoxHandling(settingsByType) : BoxHandling.Ignore;
        ApplyUpdates(response, settingsByType, boxHandling);
        UpdateRecords(response);
        if (boxHandling != BoxHandling.Ignore)
            ReceiveBoxes(response, boxHandling);
    }

    /// <summary>Returns what the request wants to do with the mystery boxes of its response.</summary>
    static BoxHandling ChooseBoxHandling(IReadOnlyDictionary<GameUpdateType, UpdateSettings> settingsByType)
    {
        if (!settingsByType.TryGetValue(GameUpdateType.MysteryBox, out var boxSettings))
            return BoxHandling.Ignore;

        return boxSettings.saveForLater ? BoxHandling.KeepClosed : BoxHandling.OpenNow;
    }

    /// <summary>Makes all updates that the request wants, or stores them for later. The mystery boxes themselves are handled afterwards.</summary>
    void ApplyUpdates(GameResponseBase response, IReadOnlyDictionary<GameUpdateType, UpdateSettings> settingsByType, BoxHandling boxHandling)
    {
        foreach (var (type, settings) in settingsByType)
            if (type != GameUpdateType.MysteryBox)
            {
                var mustWait = settings.saveForLater || MustWaitForBoxes(type, boxHandling);
                ApplyUpdate(type, settings with { saveForLater = mustWait }, response);
            }
    }

    /// <summary>Replaces the data of updates that were stored for later, if the response contains newer data.</summary>
    void RenewStoredUpdates(GameResponseBase response, IReadOnlyDictionary<GameUpdateType, UpdateSettings> settingsByType)
    {
        foreach (var (type, storedUpdate) in updatesForLater.ToArray())
        {
            // the request itself updates this type, so ApplyUpdates replaces the stored update
            if (settingsByType.ContainsKey(type))
                continue;

            var hasNewerData = dicGameUpdates[type].CanUpdateFrom(response);
            if (hasNewerData)
                updatesForLater[type] = storedUpdate with { Response = response };
        }
    }

    /// <summary>Returns whether an update must wait, so that the screen doesn't show the content of a mystery box before the box opens.</summary>
    static bool MustWaitForBoxes(GameUpdateType type, BoxHandling boxHandling) => boxHandling switch
    {
        // all updates are applied together when the boxes have opened
        BoxHandling.OpenNow => true,

        // the boxes open much later, so only their content stays hidden
        BoxHandling.KeepClosed => boxContentTypes.Contains(type),
        _ => false,
    };

    /// <summary>Updates the records that single features have added to the response. Ignores records of later versions of the server.</summary>
    void UpdateRecords(GameResponseBase response)
    {
        foreach (var (name, record) in response.records ?? [])
            if (recordUpdaters.TryGetValue(name, out var updater))
                RunAndLogErrors(() => updater.UpdateFromRecord(record), $"Something went wrong while updating the values: {name}");
    }

    /// <summary>Opens the mystery boxes of a response, or keeps them closed until the player is in the city.</summary>
    void ReceiveBoxes(GameResponseBase response, BoxHandling boxHandling)
    {
        // the player gets the content when the boxes have opened
        foreach (var type in boxContentTypes)
            StoreUpdateForLater(type, response);

        if (boxHandling == BoxHandling.KeepClosed)
            GameData.Player.mysteryboxData.AddRange(response.mysteryboxData);
        else
            OpenBoxes(response.mysteryboxData).Forget();
    }

    void StoreUpdateForLater(GameUpdateType type, GameResponseBase response) => ApplyUpdate(type, new UpdateSettings(saveForLater: true), response);

    /// <summary>Applies an update or stores it for later. Replaces a stored update of the same type. Ignores the update while updates are paused.</summary>
    void ApplyUpdate(GameUpdateType type, UpdateSettings settings, GameResponseBase response)
    {
        if (!dicGameUpdates[type].CanUpdateFrom(response))
            return;

        // the server time is always updated at once, because it would be outdated later
        var isServerTime = type == GameUpdateType.ServerTime;
        if (isPaused && !isServerTime)
            return;

        if (settings.saveForLater && !isServerTime)
        {
            updatesForLater[type] = new(settings, response);
            return;
        }

        updatesForLater.Remove(type);
        CheckChangesAndUpdate(type, settings, response);
    }

    /// <summary>Sends events about the changes of one part of the game state, and then updates it.</summary>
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

    /// <summary>Applies the updates that were stored for later.</summary>
    void ApplyStoredUpdates(TriggerCheckAndUpdate _)
    {
        if (updatesForLater.Count == 0)
            return;

        var storedUpdates = updatesForLater.ToArray();
        updatesForLater.Clear();
        foreach (var (type, storedUpdate) in storedUpdates)
            CheckChangesAndUpdate(type, storedUpdate.Settings, storedUpdate.Response);

        mustSendPlayerDataChanged = true;
        Send(new OnCheckAndUpdateFinished());
    }

    /// <summary>Opens the mystery boxes of one response, one after another.</summary>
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
            responsesWithOpenBoxes--;
            if (responsesWithOpenBoxes == 0)
                FinishOpeningBoxes();
        }
    }

    static void FinishOpeningBoxes()
    {
        // applies the updates that had to wait for the boxes
        EventManager.InstanceOrNull?.DispatchEvent(new TriggerCheckAndUpdate());
        EventManager.InstanceOrNull?.DispatchEvent(new OnAllMysteryBoxClose());
    }

    /// <summary>What happens to the mystery boxes of a response.</summary>
    enum BoxHandling
    {
        /// <summary>Nothing, because there are no boxes, or because the request ignores them.</summary>
        Ignore,
        OpenNow,

        /// <summary>The boxes stay closed until the player is in the city.</summary>
        KeepClosed,
    }

    /// <summary>An update of the player's data that is stored for later, with the response that contains the new data.</summary>
    readonly record struct StoredUpdate(UpdateSettings Settings, GameResponseBase Response);
}
