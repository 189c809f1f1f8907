namespace Vantor;

/// <summary>Pin on the map that sells the items of one Big 5 collection, one after another. Its sign shows the next item.</summary>
public class BigFiveGameplayPin : SingleCollectionGameplayPin
{
    protected override int? GetCurrentPinCountValue() => collectionData?.slotsData.Count(HasDiscoveredItem);

    static bool HasDiscoveredItem(CollectionSlotData slot) => GameData.Catalog.HasDiscoveredItem(slot.itemConfigId);

    /// <summary>Saves which items of the collection the player has discovered, so that the sign shows the next one.</summary>
    protected override void SaveProgress()
    {
        base.SaveProgress();
        gameplayPinSaveData.specificValues = [];
        foreach (var slot in collectionData?.slotsData ?? [])
            if (HasDiscoveredItem(slot))
                gameplayPinSaveData.AddSpecificValue(slot.itemConfigId);
    }

    /// <summary>Shows the first item of the collection that the player hadn't discovered when the progress was saved.</summary>
    protected override void SetIcon()
    {
        if (gameplayPinData.auctionsData.Count == 0)
            return;

        // SaveProgress stores the IDs of the discovered items here
        var discoveredItemIds = gameplayPinSaveData.specificValues ?? [];
        var nextSlot = collectionData?.slotsData.FirstOrDefault(slot => !discoveredItemIds.Contains(slot.itemConfigId));
        if (nextSlot?.itemConfig is { } nextItem)
            ShowIcon(nextItem.Data.GetIconAddressableID());
    }
}

/// <summary>
/// Map pin whose auction sells items of a Big 5 collection. It is shown while the player is invited to this auction, near the player's latest pin on the main
/// trail.
/// </summary>
public class BigFiveCollectionGameplayPin : SingleCollectionGameplayPin
{
    /// <summary>The number of such pins that can be on the map at once.</summary>
    public int pinTypeLimit = 1;

    static PlayerGameplayData PlayerGameplay => GameData.Player.playerGameplayData;

    bool HasInvitation => PlayerGameplay.GetAuctionInvitePinId() == gameplayPinData.id && !HasInvitationEnded;

    bool HasInvitationEnded => PlayerGameplay.CheckAuctionInviteEndDateTime(GameTimeController.GetServerCurrentTime());

    public override List<(RequirementsType Type, bool Holds)> CheckSpecificPinRequirementsToShow() => [(RequirementsType.BIG_FIVE_TRIGGERED, HasInvitation)];

    public override List<(RequirementsType Type, bool Holds)> CheckSpecificPinRequirementsToHide() =>
        [.. base.CheckSpecificPinRequirementsToHide(), (RequirementsType.BIG_FIVE_TRIGGERED, HasInvitationEnded)];

    protected override void SetEnabledPinDate()
    {
        base.SetEnabledPinDate();
        if (HasInvitation)
            gameplayPinData.SetAuctionInviteHideRequirement(PlayerGameplay.GetAuctionInviteEndDate()!.Value);
    }

    /// <summary>Replaces the limit from the settings by <see cref="pinTypeLimit"/>.</summary>
    protected override (PinTypeShowLimitData? ShowLimit, int Limit) GetLimitCanShow()
    {
        var showLimit = base.GetLimitCanShow().ShowLimit;

        // -1 stands for no limit
        return showLimit is null ? (null, -1) : (showLimit, pinTypeLimit);
    }

    /// <summary>Returns the free position that is nearest to the player's latest pin on the main trail.</summary>
    protected override int? CheckFixedPositions()
    {
        var latestPin = GameData.MapPins.GetLastProgressionPinOnMap();
        return latestPin is null
            ? base.CheckFixedPositions()
            : GameData.MapPins.mapController?.GetAvailablePositionNearPin(gameplayPinData.mapPinType, latestPin);
    }

    protected override void SetIcon()
    {
        if (gameplayPinData.auctionsData.Count > 0 && collectionData is not null)
            ShowIcon(HelperCity.GetStatueIconId(collectionData.collectionId, isBase: false));
    }
}
