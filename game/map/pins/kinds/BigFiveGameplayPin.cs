namespace Vantor;

/// <summary>Pin on the map that sells the items of one Big 5 collection, one after another. Its sign shows the next item.</summary>
public class BigFiveGameplayPin : SingleCollectionGameplayPin
{
    protected override int? GetCurrentPinCountValue() => collectionData?.slotsData.Count(static slot => GameData.Catalog.HasDiscoveredItem(slot.itemConfigId));

    protected override void SaveProgress()
    {
        base.SaveProgress();
        gameplayPinSaveData.specificValues = [];
        foreach (var slot in collectionData?.slotsData ?? [])
            if (GameData.Catalog.HasDiscoveredItem(slot.itemConfigId))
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
/// Map pin whose auction sells items of a Big 5 collection. It is shown while the player is invited to this auction, near the player's latest pin on the main
/// trail.
/// </summary>
public class BigFiveCollectionGameplayPin : SingleCollectionGameplayPin
{
    public int pinTypeLimit = 1;

    static PlayerGameplayData PlayerGameplay => GameData.Player.playerGameplayData;

    static DateTime ServerTime => GameTimeController.GetServerCurrentTime();

    bool HasInvitation => PlayerGameplay.GetAuctionInvitePinId() == gameplayPinData.id && !PlayerGameplay.CheckAuctionInviteEndDateTime(ServerTime);

    public override List<(RequirementsType Type, bool Holds)> CheckSpecificPinRequirementsToShow() => [(RequirementsType.BIG_FIVE_TRIGGERED, HasInvitation)];

    public override List<(RequirementsType Type, bool Holds)> CheckSpecificPinRequirementsToHide() =>
        [.. base.CheckSpecificPinRequirementsToHide(), (RequirementsType.BIG_FIVE_TRIGGERED, PlayerGameplay.CheckAuctionInviteEndDateTime(ServerTime))];

    protected override void SetEnabledPinDate()
    {
        base.SetEnabledPinDate();
        if (HasInvitation)
            gameplayPinData.SetAuctionInviteHideRequirement(PlayerGameplay.GetAuctionInviteEndDate()!.Value);
    }

    protected override (PinTypeShowLimitData? ShowLimit, int Limit) GetLimitCanShow() =>
        base.GetLimitCanShow() is { ShowLimit: { } showLimit } ? (showLimit, pinTypeLimit) : (null, -1);

    protected override int? CheckFixedPositions() => GameData.MapPins.GetLastProgressionPinOnMap() is { } latestPin
        ? GameData.MapPins.mapController?.GetAvailablePositionNearPin(gameplayPinData.mapPinType, latestPin)
        : base.CheckFixedPositions();

    protected override void SetIcon()
    {
        if (gameplayPinData.auctionsData.Count > 0 && collectionData is not null)
            ShowIcon(HelperCity.GetStatueIconId(collectionData.collectionId, isBase: false));
    }
}
