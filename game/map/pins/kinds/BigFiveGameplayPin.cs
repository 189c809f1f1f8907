namespace Vantor;

/// <summary>Pin on the map that sells the items of one Big 5 collection, one after another. Its sign shows the next item.</summary>
public class BigFiveGameplayPin : OneCollectionGameplayPin
{
    protected override int? GetCurrentPinCountValue() => collectionData?.slotsData.Count(static slot => Catalog.HasDiscoveredItem(slot.itemConfigId));

    protected override void SaveProgress()
    {
        base.SaveProgress();
        gameplayPinSaveData.specificValues = [];
        foreach (var slot in collectionData?.slotsData ?? [])
            if (Catalog.HasDiscoveredItem(slot.itemConfigId))
                gameplayPinSaveData.AddSpecificValue(slot.itemConfigId);
    }

    protected override void SetIcon()
    {
        if (gameplayPinData.auctionsData.Count > 0 && collectionData
            ?.slotsData.FirstOrDefault(slot => gameplayPinSaveData.specificValues?.Contains(slot.itemConfigId) != true)?.itemConfig is { } next)
            ShowIcon(next.Data.GetIconAddressableID());
    }
}

/// <summary>
/// Pin on the map that sells items of a Big 5 collection while the player has an invitation to it. It appears near the player's latest pin on the main trail.
/// </summary>
public class BigFiveCollectionGameplayPin : OneCollectionGameplayPin
{
    public int pinTypeLimit = 1;

    static PlayerGameplayData Gameplay => Player.playerGameplayData;

    static DateTime Now => GameTimeController.GetServerCurrentTime();

    bool IsInvited => Gameplay.GetAuctionInvitePinId() == gameplayPinData.id && !Gameplay.CheckAuctionInviteEndDateTime(Now);

    public override List<(RequirementsType Type, bool Holds)> CheckSpecificPinRequirementsToShow() => [(RequirementsType.BIG_FIVE_TRIGGERED, IsInvited)];

    public override List<(RequirementsType Type, bool Holds)> CheckSpecificPinRequirementsToHide() =>
        [.. base.CheckSpecificPinRequirementsToHide(), (RequirementsType.BIG_FIVE_TRIGGERED, Gameplay.CheckAuctionInviteEndDateTime(Now))];

    protected override void SetEnabledPinDate()
    {
        base.SetEnabledPinDate();
        if (IsInvited)
            gameplayPinData.SetAuctionInviteHideRequirement(Gameplay.GetAuctionInviteEndDate()!.Value);
    }

    protected override (PinTypeShowLimitData? ShowLimit, int Limit) GetLimitCanShow() =>
        base.GetLimitCanShow() is { ShowLimit: { } showLimit } ? (showLimit, pinTypeLimit) : (null, -1);

    protected override int? CheckFixedPositions() => Map.GetLastProgressionPinOnMap() is { } latestPin
        ? Map.mapController?.GetAvailablePositionNearPin(gameplayPinData.mapPinType, latestPin)
        : base.CheckFixedPositions();

    protected override void SetIcon()
    {
        if (gameplayPinData.auctionsData.Count > 0 && collectionData is not null)
            ShowIcon(HelperCity.GetStatueIconId(collectionData.collectionId, isBase: false));
    }
}
