namespace Vantor;

/// <summary>
/// Adds the buttons for special auctions to the city's page. A button is visible while the player can enter the auction and still needs items of its
/// collection.
/// </summary>
public class SpecialAuctionIconsSpawner : Component
{
    const int MaxIcons = 2;

    readonly Listeners listeners = new();

    /// <summary>The parent object of the buttons.</summary>
    public SceneObject iconGroup = null!;
    public SettingsAuctionData[] specialAuctions = [];

    public static void Build(SceneObject column)
    {
        var group = column.AddColumn(spacing: Theme.SpacingS, name: "special auctions");
        group.Add<AutoSize>(static autoSize => autoSize.FitsHeightToContent = true);
        column.Add<SpecialAuctionIconsSpawner>(spawner => spawner.iconGroup = group);
    }

    protected override void OnStarted()
    {
        var auctions = GameData.Get<DatabaseAuctionsScriptable>();
        if (specialAuctions.Length == 0)
            specialAuctions = [.. GameData.MapPinSettings.gameplayPinsData
                .Where(static pin => pin is { mapPinType: MapPinType.SPECIAL, enableOnMap: true })
                .SelectMany(static pin => pin.auctionsData).Select(offer => auctions.GetAuctionById(offer.auctionId)).OfType<SettingsAuctionData>()];
        foreach (var auction in specialAuctions.Take(MaxIcons))
            AddIcon(auction);
        listeners.Add<OnLevelUp>(_ => UpdateIcons()).Add<TriggerChangePage>(change =>
        {
            if (change.pageState == CityPages.Main)
                UpdateIcons();
        });
        UpdateIcons();
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    void AddIcon(SettingsAuctionData auction)
    {
        using var _ = World.DelayComponentCreation();
        SpecialAuctionIcon icon = null!;
        var button = iconGroup.AddScreenEdgeButton("ribbon", new(TextTables.Map, "special"), () => icon.OpenInfo());
        icon = button.Object.Add<SpecialAuctionIcon>(one => one.iconImage = button.Object.GetAllInBranch<Image>()[0]);
        var newMark = NotificationUI.AddToButton(button, $"seen_{auction.id}");

        // removes the "new" mark from the button of this auction when the player enters the auction on the map
        listeners.Add<OnAuctionEnterButtonPressed>(entered =>
        {
            if (entered.auctionId == auction.id)
                newMark.TriggerOpenNotification();
        });
        icon.Init(auction);
    }

    void UpdateIcons()
    {
        var icons = iconGroup.GetAllInBranch<SpecialAuctionIcon>(withInactive: true);
        foreach (var icon in icons)
            icon.Object.SetActive(icon.auctionData!.IsPlayable() && HasMissingItems(icon.auctionData!));
        iconGroup.SetActive(icons.Exists(static icon => icon.Object.IsActiveSelf));
    }

    static bool HasMissingItems(SettingsAuctionData auction) =>
        GameData.MapPinSettings.GetPinByAuctionId(auction.id)?.GetFoundCollectionItemFlags()
            is not { Length: > 0 } foundItems
        || Array.Exists(foundItems, static isFound => !isFound);
}
