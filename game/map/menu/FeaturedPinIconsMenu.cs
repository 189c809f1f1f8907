namespace Vantor;

/// <summary>
/// Shortcut bar at the lower edge of the map. First comes the auction to which the player is invited, then the pins that the settings promote.
/// </summary>
public partial class FeaturedPinIconsMenu : Component
{
    /// <summary>True to show only the Big 5 auction to which the player is invited, without the map pins that are marked as promoted in the settings.</summary>
    public bool onlyBig5;

    /// <summary>The shortcuts from left to right.</summary>
    public FeaturedPinIconEntry[] pinEntries = [];

    readonly Listeners listeners = new();
    BaseGameplayPin[]? featuredPins;

    protected override void OnCreated()
    {
        listeners.Add<OnMapPinsRefreshed>(_ => UpdateMenu());
        // fills the bar now if the pins already exist, because they may have been created before this menu
        if (GameData.MapPins.gameplayPins.Count > 0)
            UpdateMenu();
    }

    void UpdateMenu()
    {
        FilterPinsData();
        Fill();
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Finds the pins that the settings promote, from east to west. Does nothing if they have already been found.</summary>
    void FilterPinsData() => featuredPins ??=
    [
        .. GameData.MapPins.gameplayPins
            .Where(static pin => pin.gameplayPinData.promoted)
            .OrderByDescending(static pin => pin.gameplayPinData.pinPosition.X),
    ];

    public void RefreshFeaturePin() => Fill();

    /// <summary>Fills the shortcuts from left to right, and hides those that remain empty. Hides the whole bar if all are empty.</summary>
    void Fill()
    {
        if (featuredPins is null)
            return;

        // the invitation comes first, followed by the promoted pins for which there is space
        var invitationCount = ShowInvitation() ? 1 : 0;
        var freeEntryCount = pinEntries.Length - invitationCount;
        BaseGameplayPin[] shownPins = onlyBig5 ? [] : [.. featuredPins.Where(CanEnterAuction).Take(freeEntryCount)];
        for (var index = 0; index < shownPins.Length; index++)
            pinEntries[invitationCount + index].Fill(shownPins[index].gameplayPinData);

        var filledCount = invitationCount + shownPins.Length;
        Object.SetActive(filledCount > 0);
        foreach (var emptyEntry in pinEntries.Skip(filledCount))
            emptyEntry.Object.SetActive(false);
    }

    /// <summary>Returns whether the pin is on the map and unlocked, and still has an auction for the player.</summary>
    static bool CanEnterAuction(BaseGameplayPin pin) => pin.isShow && pin.isPlayable && !HasWonAllBig5Items(pin.gameplayPinData);

    /// <summary>Returns whether the pin sells Big 5 items and the player has already won all of them.</summary>
    static bool HasWonAllBig5Items(GameplayPinData pin) => pin.mapPinType == MapPinType.BIG_FIVE && Big5CollectionItem.GetNextItem(pin).IsWon;

    /// <summary>Shows the auction to which the player is invited in the first shortcut. Returns false if there is no invitation.</summary>
    bool ShowInvitation()
    {
        var gameplay = GameData.Player.playerGameplayData;
        if (pinEntries.Length == 0 || !gameplay.HasAuctionInvite(GameTimeController.GetServerCurrentTime()))
            return false;

        var pin = GameData.MapPinSettings.GetGameplayPinDataById(gameplay.GetAuctionInvitePinId()!);
        if (pin is null)
        {
            VtrLogger.LogException("The pinConfigID on the Invite was not found on a pin on the map settings. Is this correct?");
            return false;
        }

        pinEntries[0].Fill(pin);
        pinEntries[0].FillTimer(show: true, gameplay.GetAuctionInviteEndDate(), RefreshFeaturePin);
        return true;
    }

    public static void ReturnToCity() => Send(new TriggerMapGoToCity());
}
