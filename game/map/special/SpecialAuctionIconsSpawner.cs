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

    /// <summary>The auctions that can have a button. If it is empty, they are taken from the settings of the map.</summary>
    public SettingsAuctionData[] specialAuctions = [];

    public static void Build(SceneObject column)
    {
        var group = column.AddColumn(spacing: Theme.SpacingS, name: "special auctions");
        group.Add<AutoSize>(static autoSize => autoSize.FitsHeightToContent = true);
        column.Add<SpecialAuctionIconsSpawner>(spawner => spawner.iconGroup = group);
    }

    protected override void OnStarted()
    {
        if (specialAuctions.Length == 0)
            specialAuctions = FindSpecialAuctions();
        foreach (var auction in specialAuctions.Take(MaxIcons))
            AddIcon(auction);

        UpdateIcons();
        listeners.Add<OnLevelUp>(_ => UpdateIcons()).Add<TriggerChangePage>(UpdateIconsOnCityPage);
    }

    /// <summary>Returns the auctions of all special pins that can appear on the map.</summary>
    static SettingsAuctionData[] FindSpecialAuctions()
    {
        var auctions = GameData.Get<DatabaseAuctionsScriptable>();
        return
        [
            .. GameData.MapPinSettings.gameplayPinsData
                .Where(static pin => pin is { mapPinType: MapPinType.SPECIAL, enableOnMap: true })
                .SelectMany(static pin => pin.auctionsData)
                .Select(offer => auctions.GetAuctionById(offer.auctionId))
                .OfType<SettingsAuctionData>(),
        ];
    }

    void UpdateIconsOnCityPage(TriggerChangePage change)
    {
        if (change.pageState == CityPages.Main)
            UpdateIcons();
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Adds the button for an auction. Its components begin to work together, when all of them exist.</summary>
    void AddIcon(SettingsAuctionData auction)
    {
        using var _ = World.DelayComponentCreation();

        // this component exists before its button, because a tap on the button calls it
        var icon = new SpecialAuctionIcon();
        icon.Init(auction);
        var button = iconGroup.AddScreenEdgeButton("ribbon", new(TextTables.Map, "special"), action: icon.OpenInfo);

        icon.iconImage = button.Object.GetAllInBranch<Image>()[0];
        button.Object.AddExisting(icon);
        AddNewMark(button, auction.id);
    }

    /// <summary>Marks the button of an auction as new until the player taps it or enters the auction.</summary>
    void AddNewMark(Button button, string auctionId)
    {
        var newMark = NotificationUI.AddToButton(button, key: $"seen_{auctionId}");
        listeners.Add<OnAuctionEnterButtonPressed>(entered =>
        {
            if (entered.auctionId == auctionId)
                RemoveNewMark(newMark);
        });
    }

    static void RemoveNewMark(NotificationUI newMark) => newMark.TriggerOpenNotification();

    /// <summary>Shows the buttons of the auctions that the player can enter and whose items are still missing. Hides the others.</summary>
    void UpdateIcons()
    {
        var icons = iconGroup.GetAllInBranch<SpecialAuctionIcon>(withInactive: true);
        foreach (var icon in icons)
        {
            var auction = icon.auctionData!;
            icon.Object.SetActive(auction.IsPlayable() && HasMissingItems(auction));
        }

        iconGroup.SetActive(icons.Exists(static icon => icon.Object.IsActiveSelf));
    }

    /// <summary>Returns whether the player still needs items of the auction's collection. Also returns true if the auction has no collection.</summary>
    static bool HasMissingItems(SettingsAuctionData auction)
    {
        var pin = GameData.MapPinSettings.GetPinByAuctionId(auction.id);
        var foundItemFlags = pin?.GetFoundCollectionItemFlags() ?? [];
        return foundItemFlags.Length == 0 || foundItemFlags.Contains(false);
    }
}
