namespace Vantor;

/// <summary>Shortcut bar on the map: first the current invitation, then the promoted pins.</summary>
public partial class FeaturedPinIconsMenu : Component
{
    /// <summary>Shows only the invitation, without promoted pins.</summary>
    public bool onlyBig5;

    /// <summary>In the order in which they are shown.</summary>
    public FeaturedPinIconEntry[] pinEntries = [];

    readonly Listeners listeners = new();
    BaseGameplayPin[]? featuredPins;

    static PlayerMapLocalGameplayPinsData Map => DataContainers.Get<RuntimePlayerMapGameplaysPinsScriptable>().Data;

    protected override void OnCreated()
    {
        listeners.Add<OnMapPinsRefreshed>(_ => Refresh());
        // on the first visit the pins are created before this menu
        if (Map.gameplayPins.Count > 0)
            Refresh();
    }

    void Refresh()
    {
        FilterPinsData();
        Fill();
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    void FilterPinsData() => featuredPins ??= [.. Map.gameplayPins.Where(static pin => pin.gameplayPinData.promoted)
        .OrderByDescending(static pin => pin.gameplayPinData.pinPosition.X)];

    public void RefreshFeaturePin() => Fill();

    void Fill()
    {
        if (featuredPins is null)
            return;
        var filled = FillInvite() ? 1 : 0;
        foreach (var pin in onlyBig5 ? [] : featuredPins)
            if (filled < pinEntries.Length && pin is { isShow: true, isPlayable: true } && !HasWonAllItems(pin.gameplayPinData))
                pinEntries[filled++].Fill(pin.gameplayPinData);
        Object.SetActive(filled > 0);
        for (; filled < pinEntries.Length; filled++)
            pinEntries[filled].Object.SetActive(false);
    }

    /// <summary>Returns whether the player has won all items of a Big 5 pin.</summary>
    static bool HasWonAllItems(GameplayPinData pin) => pin.mapPinType == MapPinType.BIG_FIVE && Big5Item.GetNext(pin).IsWon;

    bool FillInvite()
    {
        var gameplay = DataContainers.Get<RuntimePlayerDataScriptable>().Data.playerGameplayData;
        if (pinEntries.Length == 0 || !gameplay.HasAuctionInvite(GameTimeController.GetServerCurrentTime()))
            return false;
        if (DataContainers.Get<SettingsMapGameplayPinsScriptable>().Data.GetGameplayPinDataById(gameplay.GetAuctionInvitePinId()!) is not { } pin)
        {
            VtrLogger.LogException("The pinConfigID on the Invite was not found on a pin on the map settings. Is this correct?");
            return false;
        }
        pinEntries[0].Fill(pin);
        pinEntries[0].FillTimer(true, gameplay.GetAuctionInviteEndDate(), RefreshFeaturePin);
        return true;
    }

    public static void ReturnToCity() => Send(new TriggerMapGoToCity());
}
