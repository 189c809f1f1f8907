namespace Vantor;

/// <summary>
/// Shows buttons for special auctions at the edge of the city, as long as the player can enter them and still misses items of their collection.
/// </summary>
public class SpecialAuctionIconsSpawner : Component
{
    const int MaxIcons = 2;

    readonly Listeners listeners = new();

    /// <summary>Parent object of the icons.</summary>
    public SceneObject iconGroup = null!;
    public SettingsAuctionData[] specialAuctions = [];

    public static void Build(SceneObject column)
    {
        var group = column.Column(null, Theme.SpacingS, name: "special auctions");
        group.Add<AutoSize>(static fit => fit.Height = true);
        column.Add<SpecialAuctionIconsSpawner>(spawner => spawner.iconGroup = group);
    }

    protected override void OnStarted()
    {
        var auctions = DataContainers.Get<DatabaseAuctionsScriptable>();
        if (specialAuctions.Length == 0)
            specialAuctions = [.. DataContainers.Get<SettingsMapGameplayPinsScriptable>().Data.gameplayPinsData
                .Where(static pin => pin is { mapPinType: MapPinType.SPECIAL, enableOnMap: true })
                .SelectMany(static pin => pin.auctionsData).Select(one => auctions.GetAuctionById(one.auctionId)).OfType<SettingsAuctionData>()];
        foreach (var auction in specialAuctions.Take(MaxIcons))
            Spawn(auction);
        listeners.Add<OnLevelUp>(_ => UpdateIcons()).Add<TriggerChangePage>(change =>
        {
            if (change.pageState == CityPages.Main)
                UpdateIcons();
        });
        UpdateIcons();
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    void Spawn(SettingsAuctionData auction)
    {
        using var _ = World.BeginBuild();
        SpecialAuctionIcon icon = null!;
        var button = iconGroup.EdgeButton("ribbon", new(Texts.Map, "special"), () => icon.OpenInfo());
        icon = button.Object.Add<SpecialAuctionIcon>(one => one.iconImage = button.Object.GetAllInBranch<Image>()[0]);
        var mark = NotificationUI.AddTo(button, $"seen_{auction.id}");
        // the auction counts as seen however the player has entered it
        listeners.Add<OnAuctionEnterButtonPressed>(entered =>
        {
            if (entered.auctionId == auction.id)
                mark.TriggerOpenNotification();
        });
        icon.Init(auction);
    }

    void UpdateIcons()
    {
        var icons = iconGroup.GetAllInBranch<SpecialAuctionIcon>(withInactive: true);
        foreach (var icon in icons)
            icon.Object.SetActive(icon.auctionData!.IsPlayable() && HasMissingItems(icon.auctionData!));
        iconGroup.SetActive(icons.Exists(static icon => icon.Object.ActiveSelf));
    }

    static bool HasMissingItems(SettingsAuctionData auction) =>
        DataContainers.Get<SettingsMapGameplayPinsScriptable>().Data.GetPinByAuctionId(auction.id)?.GetFoundItems() is not { Length: > 0 } pieces
        || Array.Exists(pieces, static isFound => !isFound);
}
